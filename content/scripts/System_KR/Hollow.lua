-- The Moonlit Hollow: its warden comes into his ring, and after eight minutes the player is led out.

local Scene, Seconds = 103, 480

local clock, fight

local function watch(waves)
  Task.Frame()
  local functions = FunctionRootLogic.Instance()
  if not IsNil(functions) then functions.ExitTime = Seconds end
  for _ = 1, Seconds do
    Task.Seconds(1)
    if IsNil(waves) then return end
  end
  waves:OnTimeUpDelegate()
end

-- He walks to his place before everybody's eyes. Nobody strikes until he stands there.
local Warden, Entrance, WardensWave = 31, { 80, 131 }, 3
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

local player = Module("ClientCI")

-- Also called when the player gets up again.
function player.OnMainChaReady(scene)
  local waves = MonsterGenerator.Instance
  if fight == waves then return end
  if clock then Task.Stop(clock) end
  local functions = FunctionRootLogic.Instance()
  if clock and not IsNil(functions) then functions.ExitTime = 0 end
  clock, fight = nil, waves
  if scene == Scene and not IsNil(waves) then clock = Task.Start(function() watch(waves) end) end
end
