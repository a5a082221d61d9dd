-- The first script that the game runs. It loads the other scripts. After that, the game calls Main once, MainUpdate and MainLateUpdate every frame,
-- and MainFixedUpdate at each fixed time step.

-- Functions to be called every frame: MainUpdateCallbacks[name] = function(delta, unscaled) ... end
MainUpdateCallbacks = {}

require("System_KR/Modules")
require("System_KR/Tables")
require("System_KR/Settings")
require("System_KR/Packets")
require("System_KR/Skills")
require("System_KR/Login")
require("System_KR/Things")
require("System_KR/Chat")
require("System_KR/Team")
require("System_KR/Guild")
require("System_KR/Guide")
require("System_KR/Hollow")
require("System_KR/Reminders")
require("System_KR/Functions")
require("System_KR/Missions")
require("System_KR/Talks")
require("System_KR/Hints")
require("System_KR/Cutscenes")
require("UI/UICenterNoticeLogic")
require("UI/HouGongGao")
require("UI/HouGongGaoPC")
require("UI/UpdateNotice")
require("UI/TargetBar")
require("UI/TargetFrameLogic")
require("UI/MultiBloodBarLogic")
require("UI/PlayerFrameLogic")
require("UI/UIBuffState")
require("UI/KRRollNotice")
require("UI/SpeechBubble")
require("UI/Revival")
require("UI/SkillUpdate")
require("UI/FinisherName")
require("UI/Pause")
require("UI/Ride")
require("UI/ChatWindow")
require("UI/ChatStrip")
require("UI/FunctionButtons")
require("UI/ClickMenu")
require("UI/Group")
require("UI/FlagPreview")
require("UI/FlagEditor")
require("UI/GuildWindow")
require("UI/OtherPlayer")
require("UI/SystemSetting")
require("UI/TopBarUILogic")
require("UI/Gains")
require("UI/ItemCellLuaExt")
require("UI/BackPackManager")
require("UI/ForgeUI")
require("UI/RewardUI")
require("UI/AchievementNotice")
require("UI/PhotoMode")
require("UI/PhotoFeed")
require("UI/CutSceneSkipLogic")
require("UI/CutSceneDialogLogic")
require("UI/CutSceneNameLogic")
-- Load Names last, because it adds empty functions for everything that the other scripts do not define.
require("System_KR/Names")

-- The game aborts functions that take too long, but freezes for several seconds each time. A function that has been aborted this many times is
-- disabled until the next login. Aborting a function also aborts MainUpdate, so the next call finds the function's name in atWork.
local MaxStops = 3
local atWork, stops = nil, {}

function Main() Settings.BindKeys() end

-- Called when the player returns to the login screen.
function ReLogin()
  stops = {}
  HouGongGao.offered = nil
  Chat.Forget()
  Team.Forget()
  Guild.Forget()
  Missions.Forget()
  Hints.Forget()
  Functions.Forget()
  PlayerFrameLogic.Forget()
end

-- Called when the player returns to character selection.
function ReChooseRole() ReLogin() end

-- Called once at start-up. Register windows here that only scripts use.
function GameManagerLuaInitUIInfo()
  local Pop, Message, Keep, Destroy = 15, 19, 0, 1
  -- If the scripts have been restarted in the same process, the windows are already registered.
  local function describe(path, layer, closing, bundle)
    if not UtilsForLua.GetUIPathData(path) then UtilsForLua.CreateUIPath(path, layer, 0, bundle, true, closing) end
  end
  for _, passing in ipairs({ "Prefab/UI/Hint", "Prefab/UI/Gains" }) do
    describe(passing, Message, Keep)
    -- Opening these windows does not interrupt movement or combat.
    UtilsForLua.GetUIPathData(passing).isReleasePress = false
  end
  describe("Prefab/UI/PhotoFeed", Pop, Destroy, "Photos")
end

function MainUpdate(delta, unscaled)
  if IsNil(GameManager.gameManager) then return end
  if atWork then stops[atWork] = (stops[atWork] or 0) + 1 end
  for name, update in pairs(MainUpdateCallbacks) do
    if (stops[name] or 0) < MaxStops then
      atWork = name
      local isDone, fault = xpcall(update, debug.traceback, delta, unscaled)
      atWork = nil
      if not isDone then error(fault, 0) end
    end
  end
end

function MainFixedUpdate(delta)
end

function MainLateUpdate()
end
