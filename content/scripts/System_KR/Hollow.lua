-- Dungeons: the time limit, and the entrance of the Moonlit Hollow's boss.

local functions = Module("FunctionRootLogic")

-- The dictionary id of the countdown until players leave the dungeon.
local CLOSES = 5247

-- Shows the remaining time, and ends the fight when the time is up.
local function watch(seconds, text)
  local scene, ending = GameManager.gameManager.RunningScene, Clock.RealNow + seconds
  while IsNil(FunctionRootLogic.Instance()) do Task.Frame() end
  local buttons = FunctionRootLogic.Instance()
  buttons.ExitStrKey, buttons.ExitTime = tostring(text), seconds
  while Clock.RealNow < ending do
    Task.Seconds(1)
    if IsNil(buttons) then return end
    if GameManager.gameManager.RunningScene ~= scene then
      buttons.ExitTime = 0
      return
    end
    -- The displayed countdown stops while the buttons are hidden, so set it to the time that is really left.
    buttons.ExitTime = math.min(buttons.ExitTime, math.ceil(ending - Clock.RealNow))
  end
  if text == CLOSES and not IsNil(MonsterGenerator.Instance) then MonsterGenerator.Instance:OnTimeUpDelegate() end
end

-- Some messages pass an additional number before the time.
function functions.SetExitTimeData(seconds, text, last)
  if last then seconds, text = text, last end
  if functions.clock then Task.Stop(functions.clock) end
  functions.clock = Task.Start(function() watch(seconds, text) end)
end

-- The boss walks to its place while everyone watches. Nobody can attack until it arrives.
local Scene, Warden, Entrance, WardensWave = 103, 31, { 80, 131 }, 3
local guarded

local function show_warden(waves)
  local warden, drama, player = waves:GetFirstMonster(), DramaAnimManager.Instance, ClientCI.GetClientCI()
  if IsNil(warden) or IsNil(drama) then return end
  local place, wasAutomatic = warden.BornPostion, player.isAutoFighting
  if wasAutomatic then player:StopAutoFight() end
  warden.IsDoingAI = false
  warden:SetPositionWLP(Entrance[1], Entrance[2])
  warden:RunTo(place)
  drama:SetDramaAnimData(Warden, 0)
  drama.OnSetDramaAnimEnded = function()
    if not IsNil(warden) then
      warden:StopRun()
      warden.IsDoingAI = true
    end
    if wasAutomatic then player:BeginAutoFight(nil) end
  end
end

MainUpdateCallbacks.Warden = function()
  if GameManager.gameManager.RunningScene ~= Scene then return end
  local waves = MonsterGenerator.Instance
  if IsNil(waves) then return end
  if waves.currentActiveHeap ~= WardensWave or guarded == waves then return end
  guarded = waves
  show_warden(waves)
end
