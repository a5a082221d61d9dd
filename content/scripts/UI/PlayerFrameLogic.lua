-- The player's portrait: window "PlayerFrameRoot". The window draws itself. This script refreshes it.

local frame = Module("PlayerFrameLogic")

local Attribute = GlobalDefine.CharAtb
local shown = {}
for _, name in ipairs { "HP", "MaxHP", "MP", "MaxMP", "Dander", "MaxDander", "PZ", "MaxPZ" } do shown[Attribute["ChgAtb_" .. name]] = true end

function frame:Awake(window)
  self.window = window
end

function frame:OnDestroy()
  self.window = nil
end

-- Shows or hides the menu, the combat mode and combat power, which are hidden during the prologue.
local function show_world(is_shown)
  if IsNil(frame.window) then return end
  local parts = frame.window.Object.Transform:Find("Corner/FirstChild")
  for _, name in ipairs { "Bars/Mode", "Bars/Power" } do parts:Find(name).Object.Active = is_shown end
  parts:Find("Head").Object:Get("Button").Enabled = is_shown
end

-- Shows or hides the bag, the mount and the Rest and Home buttons, which are hidden during the prologue. The joystick window may still be loading.
local things = { Pause = true, Bag = Functions.Bag, Ride = Functions.Mount }

local function show_things(is_shown)
  Task.Start(function()
    for _ = 1, is_shown and 1 or 150 do
      local stick = SceneObject.Find("JoyStickRoot(Clone)")
      if not IsNil(stick) then
        for name, kind in pairs(things) do
          stick.Transform:Find("Corner/FirstChild/" .. name).Object.Active = is_shown and (kind == true or Functions.IsOpen(kind))
        end
        return
      end
      Task.Frame()
    end
  end)
end

function frame.NewbieSceneHideUI()
  Hints.Wake()
  show_world(false)
  show_things(false)
end

function frame.NewbieSceneShowUI()
  show_world(true)
  show_things(true)
end

local function tell(method)
  if not IsNil(frame.window) then frame.window.Object:Send(method, nil, false) end
end

-- Called when the player's character has been created.
function frame.UpdateData() tell("UpdateData") end

local Grows, Arrives = { "MaxHP", "MaxMP", "AP", "DP" }, 0.5

-- Attributes before the first level-up that has not been announced yet, and after the last one.
local untold

function frame.Forget() untold = nil end

local function strength(player)
  local all = {}
  for i, name in ipairs(Grows) do all[i] = player:GetAtb(Attribute["ChgAtb_" .. name]) end
  return all
end

-- Announces what a level-up has improved. The new attributes arrive a moment later. The notice waits until no window is open, and combines several
-- level-ups.
local function praise()
  local player, is_first = ClientCI.GetClientCI(), not untold
  untold = untold or { before = strength(player), coming = 0 }
  local news = untold
  news.coming = news.coming + 1
  Task.Start(function()
    Task.Seconds(Arrives)
    news.coming = news.coming - 1
    news.now, news.level = strength(player), player:GetAtb(Attribute.ChgAtb_Level)
    if not is_first then return end
    while news == untold and (news.coming > 0 or not Hints.IsCalm()) do Task.Seconds(Arrives) end
    if news ~= untold then return end
    untold = nil
    local parts = { UtilsForLua.GetDicTextWithArgs(5222, { tostring(news.level) }) }
    for i, name in ipairs(Grows) do
      local more = news.now[i] - news.before[i]
      if more > 0 then table.insert(parts, GlobalFunction.GetAtbName(Attribute["ChgAtb_" .. name], false) .. " +" .. more) end
    end
    UICenterNoticeLogic:AddStrNotice(table.concat(parts, "   "))
  end)
end

-- Called at a level-up. Sparks fly from the level.
function frame.ChangeLev()
  tell("ChangeLev")
  praise()
  if not IsNil(frame.window) then frame.window.Object.Transform:Find("Corner/FirstChild/Level/Sparks").Object:Send("Play", nil, false) end
end

-- One message can change many attributes, so the bars are redrawn once per frame.
local changed, grown = false, false

Module("AtbChangedManager").OnAtbChangedHandeler = function(attribute)
  changed = changed or shown[attribute]
end

-- Combat power consists of four flags.
Module("FlagChangedManager").OnFlagChangedHandeler = function(flag)
  local first = GlobalDefine.WlpFlag.BattlePower
  grown = grown or flag >= first and flag < first + 4
end

MainUpdateCallbacks.PlayerFrame = function()
  if grown then
    tell("UpdateData")
    BackPackManager.ShowPower()
  end
  if changed then tell("UpdateBars") end
  changed, grown = false, false
end
