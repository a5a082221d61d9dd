-- The guide: hints for newcomers. Each comes once to a hero, one after the other, when nothing else wants to be read. A touch on what it points
-- to leads on, and whoever knows better just goes his way.

-- Seconds.
local Patience = 14

local portrait = "PlayerFrameRoot(Clone)/Corner/FirstChild/Head"
local stick = "JoyStickRoot(Clone)/Corner/FirstChild/Ring/Stick"
local hand = "NewBieSkillBarRoot(Clone)/Corner/"
local bar = "KRMenuBar(Clone)/Bottom/FirstChild/Grid/"

-- By their number, which is also that of the GroupID of a mission. Each step: where it points, and a text of the dictionary. It may say which key does
-- the same, where the text stands when the usual place would cover other buttons, that a touch isn't all it asks for, and where on the ground a mark
-- stands meanwhile.
local groups = {
  [1] = { { "JoyStickRoot(Clone)/Corner/FirstChild/Bag/Button", 20351, key = "Bag", place = { 136, 128 } } },
  [2] = { { portrait, 20352 }, { bar .. "btn_Skill", 20355 } },
  [3] = { { portrait, 20353 }, { bar .. "btn_Forge", 20357 } },
  [4] = { { "JoyStickRoot(Clone)/Corner/FirstChild/Ride/Button", 20354, key = "Ride", place = { 204, 58 } } },
  [5] = { { "FunctionRoot(Clone)/Corner/FirstChild/Rewards", 20358 } },
  -- The first night.
  [35] = { { stick, 20211, stays = true } },
  [37] = { { stick, 20212, stays = true, goal = { 93, 76 } } },
  [38] = { { hand .. "AttackButton", 20213, key = "Attack", place = { -70, 222 } }, { hand .. "Skill1Button", 20214, key = "Skill1" } },
  [39] = { { hand .. "DodgeButton", 20215, key = "SideStep" } },
  [101] = { { "GroupInMain(Clone)/Left/FirstChild/Tracker/Rows/Grid/MissionItem0", 20350 } },
}

local Arrival, OpeningText, OpeningWords, Village = 101, 1, 3, 101

-- Whoever dreams is nobody yet whose hints could be remembered.
local function is_dreamt(group) return group >= 35 and group <= 39 end

Hints = { waiting = {} }

function Hints.Forget() Hints.waiting, Hints.group, Hints.calm = {}, nil, nil end

-- What a hero has seen is kept on this machine.
local function key(group) return "Hint" .. tostring(ClientCha.MainPlayerCharID) .. "_" .. group end

-- Chat belongs to the main screen, but covers it like a window. While there is no hero a picture lies over all.
local function is_covered()
  local windows = UIManager.Instance
  return IsNil(ObjManager.Instance.PlayerCha) or windows:IsPopUIShow() or windows:IsMenuPopUIShow() or windows:IsUIShow(UIInfo.PlayerSelector)
    or windows:IsUIShow(UIInfo.MessageBox) or windows:IsUIShow(UIInfo.ChatInfoRoot)
end

local function window() return UtilsForLua.GetUIPathData("Prefab/UI/Hint") end

local function is_calm()
  local windows = UIManager.Instance
  return not Talk.partner and not IsNil(windows) and not is_covered() and not windows.IsPlayerBusy and not windows:IsTipsUIShow()
    and not DramaAnimManager.isPlayingCutscene
end

function Hints.Fights()
  local hero = ClientCI.GetClientCI()
  return hero ~= nil and hero.IsInBattleStatus
end

local guide = Module("NewbieGuideManager")

local function finish()
  Hints.group, Hints.step = nil, nil
  UtilsForLua.HideMoveToTargetEffect()
  UIManager.CloseUI(window())
  UtilsForLua.SetHasGuideLogic(false)
end

local function point()
  local step = groups[Hints.group][Hints.step]
  if not step then return finish() end
  Hints.left, Hints.target = Patience, nil
  if step.goal then UtilsForLua.ShowMoveToTargetEffect(step.goal[1], step.goal[2]) end
end

-- A dream asks for one thing after the other: what it asked before no longer matters.
local function forget_dreams()
  for i = #Hints.waiting, 1, -1 do
    if is_dreamt(Hints.waiting[i]) then table.remove(Hints.waiting, i) end
  end
  if Hints.group and is_dreamt(Hints.group) then finish() end
end

function guide.StartGuideGroup(_, group)
  if is_dreamt(group) then forget_dreams() end
  if groups[group] and (is_dreamt(group) or Preferences.GetInt(key(group), 0) == 0) then table.insert(Hints.waiting, group) end
end

function guide.StopCurrentGuideGroup()
  forget_dreams()
  if Hints.group then finish() end
end

-- Also while one is still to come.
function guide.HasGuideLogic() return Hints.group ~= nil or #Hints.waiting > 0 or Hints.IsStoryDue() end

function guide.CheckIsOkAndStartGuideWithIndex(_, step)
  if Hints.group then
    Hints.step = step
    point()
  end
end

-- The opening words have been read, or touched away: perhaps so soon that hero and main screen are still on their way. The cutscene takes the dark away.
function guide.ClickEvent_Trigger(screen)
  if screen ~= OpeningWords then return end
  if GameManager.gameManager.RunningScene ~= Village then return DramaAnimManager.Instance:DisableBlackScreen() end
  Task.Start(function()
    if not Hints.calm then DramaAnimManager.Instance:EnableBlackScreen(true) end
    while not Hints.calm and #Hints.waiting > 0 do Task.Frame() end
    if Hints.calm then Cutscenes.Play(Cutscenes.Arrival) end
  end)
end

local function go_on()
  if groups[Hints.group][Hints.step].stays then return end
  Hints.step = Hints.step + 1
  point()
end

-- A touch on what the hint means, or on a part of it.
function guide.HandleClick(touched)
  if not Hints.group or IsNil(Hints.target) or IsNil(touched) or touched ~= Hints.target and not touched.Transform:IsBelow(Hints.target.Transform) then return end
  go_on()
end

-- Screens that want to be pointed to.
local screens = Module("functionGroupType")
function screens.RegisterFunctionGroup(_, kind, screen) screens[kind] = screen end

local hint = Module("Hint")

function hint:Awake(window) self.window = window end
function hint:OnDestroy() self.window = nil end

-- Beside its target, on the side where there is room.
local place
function place()
  local target = Hints.group and SceneObject.Find(groups[Hints.group][Hints.step][1])
  if not target or IsNil(target) or not target.ActiveInTree or is_covered() then return UIManager.CloseUI(window()) end
  if IsNil(hint.window) or not hint.window.Object.ActiveInTree then return UIManager.ShowUI(window(), place) end
  Hints.target = target
  local parts = hint.window.List_Object
  local label = hint.window.List_Label[0]
  label.Text = UtilsForLua.GetDicText(groups[Hints.group][Hints.step][2])
  parts[0].Transform.Position = target.Transform.Position
  local at = parts[0].Transform.LocalPosition
  local height = UIRootAdapter.GetLogicHeight()
  if math.abs(at.y) > height / 2 or math.abs(at.x) > UIRootAdapter.GetLogicWidth() / 2 then
    -- It has slid out with its part of the main screen.
    parts[0].Transform.LocalPosition = Vector3.New(0, 2 * height, 0)
    return
  end
  local right, up = at.x < 0, at.y < 0
  parts[1].Transform.LocalPosition = Vector3.New(right and 34 or -34, up and 34 or -34, 0)
  parts[1].Transform.LocalEuler = Vector3.New(0, 0, (up and 45 or 135) * (right and -1 or 1))
  local free = groups[Hints.group][Hints.step].place or { right and 190 or -190, up and 84 or -84 }
  parts[2].Transform.LocalPosition = Vector3.New(free[1], free[2], 0)
end

local function begin(group)
  Preferences.Set(key(group), 1)
  Preferences.Save()
  Hints.group, Hints.step = group, 1
  UtilsForLua.SetHasGuideLogic(true)
  point()
end

-- Whoever hasn't arrived yet first hears the story: the news of the day wait for its end.
function Hints.IsStoryDue()
  return ClientCI.GetClientCI() ~= nil and Preferences.GetInt(key(Arrival), 0) == 0 and Missions.Book():IsHaveMission(1)
end

-- The words before the first steps, and then where to go. It is dark before they come: a newcomer's first look at the village is from the boat.
Module("ClientCI").ClientEnterScn = function()
  -- The cutscene, too, enters a scene.
  if Hints.waiting[1] == Arrival or not Hints.IsStoryDue() then return end
  table.insert(Hints.waiting, 1, Arrival)
  Hints.calm = nil
  DramaAnimManager.Instance:EnableBlackScreen(false)
  UIManager.ShowUI(UIInfo.StoryGuideLogic, function() StoryGuideLogic.Instance:NewPlayerGuide(OpeningText) end)
end

-- What a dream asks for first waits until it is done, or until the dream is over.
local function is_over()
  if is_dreamt(Hints.group) and Hints.step == 1 then return Hints.target ~= nil and IsNil(Hints.target) end
  return Hints.left <= 0
end

-- The main screen stands, and the news of the day are about to come.
function Hints.Wake() Hints.calm = 0 end

local Every, untilLook, Rest = 0.25, 1, 1

-- For a moment already the player has seen the world, and nothing else.
function Hints.IsCalm() return Hints.calm ~= nil and Hints.calm >= Rest and is_calm() end

MainUpdateCallbacks.Hints = function(delta)
  local key = Hints.group and groups[Hints.group][Hints.step].key
  if key and not IsNil(Hints.target) and Settings.IsPressed(key) then go_on() end
  untilLook = untilLook - delta
  -- What opens, or leads to another scene, never shows with a hint over it.
  if untilLook > 0 and not (Hints.group and is_covered()) then return end
  untilLook = Every
  if Hints.group then
    if not is_covered() then Hints.left = Hints.left - Every end
    if is_over() or Talk.partner then finish() else place() end
    return
  end
  -- While news are open the hero hears no keys.
  if not Hints.calm or Hints.Fights() then return end
  Hints.calm = is_calm() and Hints.calm + Every or 0
  if Hints.calm < Rest then return end
  if #Functions.news > 0 then
    Hints.calm = 0
    return TempCodeForLua.OpenFunction(table.remove(Functions.news, 1))
  end
  if #Hints.waiting == 0 then return end
  if Hints.waiting[1] == Arrival and HouGongGao.Open() then return end
  begin(table.remove(Hints.waiting, 1))
end

-- In the first night each button is explained when it is first needed.
local FirstNight, FirstFight = 14, 1
local explained = {}

MainUpdateCallbacks.NightHints = function()
  if GameManager.gameManager.RunningScene ~= FirstNight then
    if next(explained) then explained = {} end
    return
  end
  local waves = MonsterGenerator.Instance
  local function explain(group, button)
    local target = not explained[group] and SceneObject.Find(hand .. button)
    if not target or IsNil(target) or not target.ActiveInTree then return end
    explained[group] = true
    guide.StartGuideGroup(guide, group)
  end
  if not IsNil(waves) and waves.currentActiveHeap >= FirstFight then explain(38, "AttackButton") end
  explain(39, "DodgeButton")
end
