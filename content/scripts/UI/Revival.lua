-- What the fallen are asked: window "Revival".

local revival = Module("Revival")

-- Ways back into life, as the server knows them.
local OnTheSpot, AtTheEntry = 1, 2

-- The fall is seen first.
local SecondsBefore = 1.8

local manager = Module("ReviveManager")

function manager.ShowUI()
  manager.CloseUI()
  manager.opening = Task.Start(function()
    Task.Seconds(SecondsBefore)
    manager.opening = nil
    UIManager.ShowUI(UIInfo.RevivalMenu)
  end)
end

function manager.CloseUI()
  if manager.opening then Task.Stop(manager.opening) end
  manager.opening = nil
  if not IsNil(revival.window) then UIManager.CloseUI(UIInfo.RevivalMenu) end
end

function revival:Awake(window) self.window = window end
function revival:OnDestroy() self.window = nil end

-- The server answers, and its answer closes the window.
function revival:OnClick(button)
  Packets.Send("CG_Char_Revive_Req", { nType = button.Name == "Here" and OnTheSpot or AtTheEntry })
end
