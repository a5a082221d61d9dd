-- Whom the player talks to, and what it leads to. What is said stands in the tables, and the windows are the game's own.

Talk = { windows = { UIInfo.MissionInfoController, UIInfo.OptionDialogRoot, UIInfo.StoryDialogRoot } }

-- Between two windows of one talk there may be a moment without any, which is longer while the server's answer is far. Whoever has just
-- sent a line may begin the next: the same key would answer somebody.
local Pause, LongestPause, Writes = 0.3, 1.5, 3

local function pause() return math.min(Pause + UtilsForLua.GetAnswerTime(), LongestPause) end

local function shown(window) return not IsNil(UIManager.Instance) and UIManager.Instance:IsUIShow(window) end

local function close_up()
  local camera = MainCameraControl.Instance()
  if not IsNil(camera) and not camera.IsCameraZoomIn then camera:CarryForwardCamera() end
end

-- Somebody has more than one thing to say: first what he waits for, then what he has to give, then what he always says.
local function speak(talker)
  local talk = NPCDialogManager.Instance
  if talk:PopCompletedMission() then return end
  -- He offers only what the hero has come to in the story.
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
  -- The hero may have come by himself, while the player was busy with something else.
  if not Talk.partner and UIManager.Instance.IsPlayerBusy then
    Talk.waiting, Talk.rest = talker, 0
    return
  end
  -- People remember the hero also while he is on his way to somebody else.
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

-- The other matters of somebody who has just offered a mission.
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

-- One window may lead to the next. Whoever has gone on meanwhile isn't spoken to.
local function begin_late(delta)
  if IsNil(Talk.waiting) or IsNil(UIManager.Instance) then
    Talk.waiting = nil
    return
  end
  Talk.rest = UIManager.Instance.IsPlayerBusy and 0 or Talk.rest + math.min(delta, Pause / 5)
  if Talk.rest > (shown(UIInfo.ChatInfoRoot) and Writes or Pause) then manager.Show(Talk.waiting) end
end

-- Whoever is led away from a talk, or loses his partner, has ended it.
MainUpdateCallbacks.Talks = function(delta)
  if Talk.waiting then begin_late(delta) end
  if not Talk.partner then return end
  -- Each story window that closes brings the main screen back.
  UtilsForLua.IsHideBaseLayer(true)
  local story, open = shown(UIInfo.StoryDialogRoot), false
  for _, window in ipairs(Talk.windows) do open = open or shown(window) end
  Talk.pause = open and 0 or Talk.pause + math.min(delta, Pause / 5)
  -- After a question nothing more comes.
  if open then Talk.limit = shown(UIInfo.OptionDialogRoot) and 0 or pause() end
  -- A story lets the camera go at its end, although the talk goes on.
  if Talk.story and not story and open then close_up() end
  Talk.story = story or Talk.story and not open
  MissionTalk:Refresh()
  local camera = MainCameraControl.Instance()
  Talk.away = open and not IsNil(camera) and not camera.IsCameraZoomIn and Talk.away + math.min(delta, Pause / 5) or 0
  if Talk.pause > Talk.limit or Talk.away > Pause or IsNil(Talk.partner) or IsNil(camera) then Talk.End() end
end

-- Whoever has taken something back may have the next thing to give, perhaps only a level later.
Missions.On(function(isDone, isOffered)
  local partner = Talk.partner
  if not (isDone or isOffered) or not partner or IsNil(partner) or shown(UIInfo.StoryDialogRoot) then return end
  -- What his window speaks of is over: an arrival ends a mission without him.
  if isDone and shown(UIInfo.MissionInfoController) then return speak(partner) end
  for i = 0, partner.MissionList.Length - 1 do
    local mission = partner.MissionList[i]
    if Missions.offered[mission] and Tables.MissionDictionary[mission].AcceptNpcDataID == partner.m_targetNPC.objAttrID then return speak(partner) end
  end
end)

-- Cutscenes and developers ask for stories by way of the scripts.
local stories = Module("StoryDialogLogic")
local game = getmetatable(stories).__index

function stories.ShowStory(story) return game.ShowStory(story) end
function stories.ShowStoryNoNetWorkCheck(story) return game.ShowStory(story) end
function stories.StopStory() game.StopStory() end
function stories.SetNoCameraMove(stays) game.NoCameraMove = stays end

-- The window of missions and plain words: whoever offers something also has other things to say.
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

-- The list of missions: all but talks can be given up.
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
  -- The last one is done, or given up.
  if not mission and Missions.Book():GetAllMissionID().Count == 0 then return UIManager.CloseUI(UIInfo.MissionList) end
  local text = mission and Tables.MissionDictionary[mission]
  book.window.List_Object[0].Active = text ~= nil and text.MissionType ~= Story
end
