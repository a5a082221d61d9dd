-- Hints for new players. Each character sees each hint once. Hints are shown one at a time, and only while no other window is open. Clicking the
-- button that a hint points to continues with the next step. Players can ignore hints.

-- Seconds after which a hint disappears.
local Patience = 14

local portrait = "PlayerFrameRoot(Clone)/Corner/FirstChild/Head"
local stick = "JoyStickRoot(Clone)/Corner/FirstChild/Ring/Stick"
local hand = "NewBieSkillBarRoot(Clone)/Corner/"
local bar = "KRMenuBar(Clone)/Bottom/FirstChild/Grid/"

-- Hint groups, keyed by id, which is also the GroupID of a mission. Each step contains the path of the button and the id of its text. Optional: "key"
-- is a key that does the same as the button, "place" is the position of the text if the default one would cover other buttons, "stays" means that a
-- click does not end the step, and "goal" marks a place on the ground.
local groups = {
  [1] = { { "JoyStickRoot(Clone)/Corner/FirstChild/Bag/Button", 20351, key = "Bag", place = { 136, 128 } } },
  [2] = { { portrait, 20352 }, { bar .. "btn_Skill", 20355 } },
  [3] = { { portrait, 20353 }, { bar .. "btn_Forge", 20357 } },
  [4] = { { "JoyStickRoot(Clone)/Corner/FirstChild/Ride/Button", 20354, key = "Ride", place = { 204, 58 } } },
  [5] = { { "FunctionRoot(Clone)/Corner/FirstChild/Rewards", 20358 } },
  -- The prologue.
  [35] = { { stick, 20211, stays = true } },
  [37] = { { stick, 20212, stays = true, goal = { 93, 76 } } },
  [38] = { { hand .. "AttackButton", 20213, key = "Attack", place = { -70, 222 } }, { hand .. "Skill1Button", 20214, key = "Skill1" } },
  [39] = { { hand .. "DodgeButton", 20215, key = "SideStep" } },
  [101] = { { "GroupInMain(Clone)/Left/FirstChild/Tracker/Rows/Grid/MissionItem0", 20350 } },
}

local Arrival, OpeningText, OpeningWords, Village = 101, 1, 3, 101

-- Hints of the prologue are not saved, because there is no character yet.
local function is_dreamt(group) return group >= 35 and group <= 39 end

Hints = { waiting = {} }

function Hints.Forget() Hints.waiting, Hints.group, Hints.calm = {}, nil, nil end

-- Preferences on this machine store which hints a character has seen.
local function key(group) return "Hint" .. tostring(ClientCha.MainPlayerCharID) .. "_" .. group end

-- Returns whether something covers the main screen. This includes the open chat and, until there is a character, the loading image.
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

-- The prologue gives the player one task after another, so earlier hints no longer matter.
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

-- Returns whether a hint is visible or waiting, or the opening text has not been shown yet.
function guide.HasGuideLogic() return Hints.group ~= nil or #Hints.waiting > 0 or Hints.IsStoryDue() end

function guide.CheckIsOkAndStartGuideWithIndex(_, step)
  if Hints.group then
    Hints.step = step
    point()
  end
end

-- Called when the player has read the opening text or skipped it. The character and the main screen may still be loading at this point. The cutscene
-- removes the black screen.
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

-- Continues when the player clicks the button that the hint points to, or a part of it.
function guide.HandleClick(touched)
  if not Hints.group or IsNil(Hints.target) or IsNil(touched) or touched ~= Hints.target and not touched.Transform:IsBelow(Hints.target.Transform) then return end
  go_on()
end

-- Screens that hints can point to.
local screens = Module("functionGroupType")
function screens.RegisterFunctionGroup(_, kind, screen) screens[kind] = screen end

local hint = Module("Hint")

function hint:Awake(window) self.window = window end
function hint:OnDestroy() self.window = nil end

-- Places the hint beside its target, on the side with enough space.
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
    -- The target has slid off the screen with its part of the main screen, so move the hint away as well.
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

-- Returns whether a new character has not seen the opening text yet. The daily news is only shown afterwards.
function Hints.IsStoryDue()
  return ClientCI.GetClientCI() ~= nil and Preferences.GetInt(key(Arrival), 0) == 0 and Missions.Book():IsHaveMission(1)
end

-- Shows the opening text, and then the way to the first mission. The screen stays black until the cutscene begins so that players first see the
-- village from the boat.
Module("ClientCI").ClientEnterScn = function()
  -- Do nothing if the text is already open or has been read, because this is also called when the cutscene enters its scene.
  if Hints.waiting[1] == Arrival or not Hints.IsStoryDue() then return end
  table.insert(Hints.waiting, 1, Arrival)
  Hints.calm = nil
  DramaAnimManager.Instance:EnableBlackScreen(false)
  UIManager.ShowUI(UIInfo.StoryGuideLogic, function() StoryGuideLogic.Instance:NewPlayerGuide(OpeningText) end)
end

-- The first step of a prologue hint ends when its target disappears, or with the prologue itself. Other hints end after a while.
local function is_over()
  if is_dreamt(Hints.group) and Hints.step == 1 then return Hints.target ~= nil and IsNil(Hints.target) end
  return Hints.left <= 0
end

-- Called when the main screen is ready and the daily news is about to open.
function Hints.Wake() Hints.calm = 0 end

local Every, untilLook, Rest = 0.25, 1, 1

-- Returns whether no window has been open for at least a second.
function Hints.IsCalm() return Hints.calm ~= nil and Hints.calm >= Rest and is_calm() end

MainUpdateCallbacks.Hints = function(delta)
  local key = Hints.group and groups[Hints.group][Hints.step].key
  if key and not IsNil(Hints.target) and Settings.IsPressed(key) then go_on() end
  untilLook = untilLook - delta
  -- Closes the hint at once when a window opens or the scene changes.
  if untilLook > 0 and not (Hints.group and is_covered()) then return end
  untilLook = Every
  if Hints.group then
    if not is_covered() then Hints.left = Hints.left - Every end
    if is_over() or Talk.partner then finish() else place() end
    return
  end
  -- While the news is open, the character ignores keys, so hints have to wait.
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

-- Explains each button of the prologue when it is first needed.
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
