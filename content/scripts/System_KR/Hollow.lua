-- The Moonlit Hollow: after eight minutes the player is led out.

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

local player = Module("ClientCI")

-- Also called when the player gets up again.
function player.OnMainChaReady(scene)
  local waves = MonsterGenerator.Instance
  if fight == waves then return end
  if clock then Task.Stop(clock) end
  clock, fight = nil, waves
  if scene == Scene and not IsNil(waves) then clock = Task.Start(function() watch(waves) end) end
end
