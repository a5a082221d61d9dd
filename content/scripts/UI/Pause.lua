-- What takes its time: to sit down and gather strength, and the way home. A second press breaks it off, and so does whatever the server says.

local pause = Module("Pause")

local Cast = 1                                            -- of the game's plain actions
local casts = { Rest = 1, Home = 2 }                      -- as the server knows them, and called like their keys

-- The server refuses both while the player is running.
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
