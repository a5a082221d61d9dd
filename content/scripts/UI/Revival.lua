-- The choices after a defeat: window "RestartRoot".

local revival = Module("Revival")

-- The revival types of the server.
local OnTheSpot, AtTheEntry = 1, 2

-- In seconds: the delay before the window opens after a defeat, and before it opens again if the player closes it without choosing.
local SecondsBefore, SecondsBetween = 1.8, 0.5

local manager = Module("ReviveManager")

-- Whether the player is still dead. The body may already be gone.
local function Lies()
  local player = ObjManager.Instance.PlayerCha
  if IsNil(player) then return GameManager.gameManager.RunningScene == manager.scene end
  return player:IsDie()
end

local function Ask(seconds)
  manager.opening = Task.Start(function()
    Task.Seconds(seconds)
    manager.opening = nil
    if Lies() then UIManager.ShowUI(UIInfo.RestartRoot) end
  end)
end

function manager.ShowUI()
  manager.CloseUI()
  manager.isAsking, manager.scene = true, GameManager.gameManager.RunningScene
  Ask(SecondsBefore)
end

function manager.CloseUI()
  manager.isAsking = false
  if manager.opening then Task.Stop(manager.opening) end
  manager.opening = nil
  if not IsNil(revival.window) then UIManager.CloseUI(UIInfo.RestartRoot) end
end

-- Closes the window if the player is revived in another way, for example by leaving the dungeon.
MainUpdateCallbacks.Revival = function()
  if manager.isAsking and not Lies() then manager.CloseUI() end
end

function revival:Awake(window) self.window = window end

function revival:OnDestroy()
  self.window = nil
  if manager.isAsking then Ask(SecondsBetween) end
end

-- The window closes when the server answers.
function revival:OnClick(button)
  Packets.Send("CG_Char_Revive_Req", { nType = button.Name == "Here" and OnTheSpot or AtTheEntry })
end
