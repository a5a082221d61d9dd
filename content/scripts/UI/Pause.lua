-- The Rest and Home actions. Pressing the button again cancels them.

local pause = Module("Pause")

local Cast = 1                                            -- The game's action type for casts.
local casts = { Rest = 1, Home = 2 }                      -- The server's numbers for the casts, keyed by the names of their buttons and keys.

-- The server rejects both actions while the player is running.
local function stop_running()
  local search, player = AutoSearchManager.instance, ObjManager.Instance.PlayerCha
  if not IsNil(search) then search:StopSearch() end
  if not IsNil(player) then player:StopRun() end
end

local function begin(name)
  stop_running()
  Packets.Send("CG_NormalAction", { actionType = Cast, actionValue = casts[name] })
end

function pause:Awake(window) self.window = window end
function pause:OnDestroy() self.window = nil end
function pause:OnClick(button) begin(button.Name) end

MainUpdateCallbacks.Pause = function()
  if IsNil(pause.window) or not UIManager.HeroHearsKeys(pause.window.Object) then return end
  for name in pairs(casts) do
    if Settings.IsPressed(name) then begin(name) end
  end
end
