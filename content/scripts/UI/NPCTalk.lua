-- Talks with the people of the place, with the camera close: window "NPCTalk".

local talk = Module("NPCTalk")

-- What the server does for the player when he asks for it.
local Service = 1

-- By the talk that a role has: what is said, and two answers. An answer asks for something, opens a window, leads to another page or ends the talk.
local pages = {
  [1] = { "The lamps burn low tonight, traveller, and so do you. Sit down for a moment. I have light enough for two.",
    { "Please look at my wounds.", asks = Service }, { "Why do you light the lamps?", leads = "lamps" } },
  lamps = { "For those who went out on the lake and never came home. As long as one burns, they know where the shore is.",
    { "Please look at my wounds.", asks = Service }, { "May they find it." } },
  [2] = { "Boat's dry, oars are wet, and nobody asks me why I go up to the pass. They only ask how soon.",
    { "Take me to the pass.", asks = Service }, { "What waits up there?", leads = "pass" } },
  pass = { "Mossbacks. Stones that learned to walk, and never learned manners. The old one at the ruins is worse than all the others.",
    { "Take me there.", asks = Service }, { "Then I'd rather stay here." } },
  [3] = { "What lies on my shelves stays dry and stays yours. The lake takes enough as it is.",
    { "Show me my shelves.", opens = function() BackPackManager.ShowUI(GlobalDefine.BackPackActiveFuncType.WareHouse) end }, { "What do you keep there?", leads = "shelves" } },
  shelves = { "Oars, wedding dresses, three crates that nobody calls for. I don't ask, and I don't look. Much.",
    { "Then I'd rather look myself.", opens = function() BackPackManager.ShowUI(GlobalDefine.BackPackActiveFuncType.WareHouse) end }, { "Keep them well." } },
}

local manager = Module("NPCDialogManager")

function manager.Show(talker)
  local page = pages[talker.DefaultDialogID]
  if not page or IsNil(talker.m_targetNPC) then return end
  talk.partner, talk.page = talker.m_targetNPC, page
  MainCameraControl.Instance():CarryForwardCamera()
  UtilsForLua.PlayNpcDialogSound(talker.DefaultDialogID)
  if IsNil(talk.window) then UIManager.ShowUI(UtilsForLua.GetUIPathData("NPCTalk")) else talk:Fill() end
end

function talk:Awake(window)
  self.window = window
  UtilsForLua.IsHideBaseLayer(true)
  if self.partner then self:Fill() end
end

function talk:OnDestroy()
  self.window, self.partner = nil, nil
  UtilsForLua.IsHideBaseLayer(false)
  local camera = MainCameraControl.Instance()
  if not IsNil(camera) and camera.IsCameraZoomIn then camera:SetCameraZoomin(false) end
end

-- Labels: who speaks, what is said, the two answers.
function talk:Fill()
  local labels = self.window.List_Label
  labels[0].Text = self.partner.Name
  labels[1].Text = self.page[1]
  labels[2].Text = self.page[2][1]
  labels[3].Text = self.page[3][1]
end

function talk:OnClick(button)
  if button.Name == "Close" then return self:Close() end
  local answer = self.page[button.Name == "First" and 2 or 3]
  if answer.leads then
    self.page = pages[answer.leads]
    return self:Fill()
  end
  if answer.opens then answer.opens() end
  if answer.asks and not IsNil(self.partner) then Packets.Send("CG_Option_Dialog", { wID = self.partner.objID, optionId = 0, chooseid = answer.asks }) end
  self:Close()
end

function talk:HandleCloseUI() self:Close() end
function talk:Close() UIManager.CloseUI(UtilsForLua.GetUIPathData("NPCTalk")) end

-- Whoever is led away from a talk, or loses his partner, has ended it.
MainUpdateCallbacks.NPCTalk = function()
  if IsNil(talk.window) then return end
  local camera = MainCameraControl.Instance()
  if IsNil(camera) or not camera.IsCameraZoomIn or IsNil(talk.partner) then talk:Close() end
end
