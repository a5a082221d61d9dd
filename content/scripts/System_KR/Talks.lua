-- Conversations with villagers. The lines are in the tables, and the game provides the windows.

Talk = { windows = { UIInfo.MissionInfoController, UIInfo.OptionDialogRoot, UIInfo.StoryDialogRoot } }

-- There can be a short gap between two windows of a conversation. The gap is longer on a slow connection. Players who have just sent a chat message
-- get more time, because the key that starts the next message would also answer the villager.
local Pause, LongestPause, Writes = 0.3, 1.5, 3

local function pause() return math.min(Pause + UtilsForLua.GetAnswerTime(), LongestPause) end

local function shown(window) return not IsNil(UIManager.Instance) and UIManager.Instance:IsUIShow(window) end

local function close_up()
  local camera = MainCameraControl.Instance()
  if not IsNil(camera) and not camera.IsCameraZoomIn then camera:CarryForwardCamera() end
end

-- Villagers with several topics start with a mission to turn in, then offer a new mission, and then say their usual lines.
local function speak(talker)
  local talk = NPCDialogManager.Instance
  if talk:PopCompletedMission() then return end
  -- Offers only the missions that the player has reached in the story.
  local all = talker.MissionList
  talker:ClearMissionList()
  for i = 0, all.Length - 1 do
    if Missions.offered[all[i]] then talker:AddMissionToList(all[i]) end
  end
  local offers = talk:PopCanAcceptedMission()
  talker:ClearMissionList()
  for i = 0, all.Length - 1 do talker:AddMissionToList(all[i]) end
  if not offers then talk:Show(talker) end
end

local manager = Module("NPCDialogManager")

function manager.Show(talker)
  Talk.waiting = nil
  if IsNil(talker.m_targetNPC) then return end
  -- If the character arrives automatically while the player is busy with something else, the conversation has to wait.
  if not Talk.partner and UIManager.Instance.IsPlayerBusy then
    Talk.waiting, Talk.rest = talker, 0
    return
  end
  -- Clear the current mission, because it may be one for which the player is on the way to somebody else.
  Missions.Book().CurMissionID = -1
  local talk = manager.Instance
  talk.CareNPC, talk.CareCha = talker, talker.m_targetNPC
  if not talk:IsInDialogArea() then return end
  Talk.partner, Talk.pause, Talk.away, Talk.limit = talker, 0, 0, pause()
  UtilsForLua.IsHideBaseLayer(true)
  HeadInfoManager.ShowOrHideNameBoard(false)
  close_up()
  UtilsForLua.PlayNpcDialogSound(talker.DefaultDialogID)
  speak(talker)
end

-- Shows the other topics of a villager who has just offered a mission.
function Talk.AboutElse()
  UIManager.CloseUI(UIInfo.MissionInfoController)
  if not IsNil(Talk.partner) then NPCDialogManager.Instance:Show(Talk.partner) end
end

function Talk.End()
  Talk.partner = nil
  for _, window in ipairs(Talk.windows) do
    if shown(window) then UIManager.CloseUI(window) end
  end
  UtilsForLua.IsHideBaseLayer(false)
  HeadInfoManager.ShowOrHideNameBoard(true)
  local camera = MainCameraControl.Instance()
  if not IsNil(camera) and camera.IsCameraZoomIn then camera:SetCameraZoomin(false) end
end

-- Starts a waiting conversation once no window is open. It is dropped if the player has moved away from the villager.
local function begin_late(delta)
  if IsNil(Talk.waiting) or IsNil(UIManager.Instance) then
    Talk.waiting = nil
    return
  end
  Talk.rest = UIManager.Instance.IsPlayerBusy and 0 or Talk.rest + math.min(delta, Pause / 5)
  if Talk.rest > (shown(UIInfo.ChatInfoRoot) and Writes or Pause) then manager.Show(Talk.waiting) end
end

-- The conversation ends when the player is moved away or the villager disappears.
MainUpdateCallbacks.Talks = function(delta)
  if Talk.waiting then begin_late(delta) end
  if not Talk.partner then return end
  -- Closing a story window shows the main screen again, so it has to be hidden every frame.
  UtilsForLua.IsHideBaseLayer(true)
  local story, open = shown(UIInfo.StoryDialogRoot), false
  for _, window in ipairs(Talk.windows) do open = open or shown(window) end
  Talk.pause = open and 0 or Talk.pause + math.min(delta, Pause / 5)
  -- No other window follows a question, so the conversation ends as soon as the question is closed.
  if open then Talk.limit = shown(UIInfo.OptionDialogRoot) and 0 or pause() end
  -- A story resets the camera when it ends, so zoom in again if the conversation continues.
  if Talk.story and not story and open then close_up() end
  Talk.story = story or Talk.story and not open
  MissionTalk:Refresh()
  local camera = MainCameraControl.Instance()
  Talk.away = open and not IsNil(camera) and not camera.IsCameraZoomIn and Talk.away + math.min(delta, Pause / 5) or 0
  if Talk.pause > Talk.limit or Talk.away > Pause or IsNil(Talk.partner) or IsNil(camera) then Talk.End() end
end

-- Once a mission has been turned in, the same villager may offer the next one, perhaps only after a level-up.
Missions.On(function(isDone, isOffered)
  local partner = Talk.partner
  if not (isDone or isOffered) or not partner or IsNil(partner) or shown(UIInfo.StoryDialogRoot) then return end
  -- Arriving somewhere can complete the mission in the open window, so continue with the next topic.
  if isDone and shown(UIInfo.MissionInfoController) then return speak(partner) end
  for i = 0, partner.MissionList.Length - 1 do
    local mission = partner.MissionList[i]
    if Missions.offered[mission] and Tables.MissionDictionary[mission].AcceptNpcDataID == partner.m_targetNPC.objAttrID then return speak(partner) end
  end
end)

-- Cutscenes and the developer window start stories through these functions.
local stories = Module("StoryDialogLogic")
local game = getmetatable(stories).__index

function stories.ShowStory(story) return game.ShowStory(story) end
function stories.ShowStoryNoNetWorkCheck(story) return game.ShowStory(story) end
function stories.StopStory() game.StopStory() end
function stories.SetNoCameraMove(stays) game.NoCameraMove = stays end

-- The window for missions and simple lines. If a mission is offered, it also has a button for other topics.
local window = Module("MissionTalk")

function window:Awake(shown) self.parts = shown.List_Object end
function window:OnDestroy() self.parts = nil end

function window:Refresh()
  if not self.parts then return end
  local offers = self.parts[0].Active
  self.parts[1].Active, self.parts[2].Active = offers, not offers
end

function window:OnClick(button)
  if button.Name == "Else" then Talk.AboutElse() else Talk.End() end
end

-- The mission list. All missions except those of the story can be abandoned.
local book = Module("MissionBookWindow")
local Story = 1

function book:Awake(shown) self.window = shown end
function book:OnDestroy() self.window = nil end

local function chosen(window)
  local rows = window.List_Grid[0].Transform
  for i = 0, rows.ChildCount - 1 do
    local row = rows:Child(i).Object:Get(typeof(MissionListItemLogic))
    if not IsNil(row) and row.Object.Active and row.sp_HighLight.Object.Active then return row.MissionID end
  end
end

function book:OnClick()
  local mission = chosen(self.window)
  if not mission then return end
  MessageBoxLogic.OpenOKCancelBox(UtilsForLua.GetDicText(20356), "", function() Missions.Book():AbandonMission(mission) end)
end

MainUpdateCallbacks.MissionBook = function()
  if IsNil(book.window) then return end
  local mission = chosen(book.window)
  -- Close the window once the last mission in the list has been completed or abandoned.
  if not mission and Missions.Book():GetAllMissionID().Count == 0 then return UIManager.CloseUI(UIInfo.MissionList) end
  local text = mission and Tables.MissionDictionary[mission]
  book.window.List_Object[0].Active = text ~= nil and text.MissionType ~= Story
end
