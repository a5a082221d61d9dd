-- The portrait of the main player: window "PlayerFrameRoot". The window draws itself; this tells it when to.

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

local function tell(method)
  if not IsNil(frame.window) then frame.window.Object:Send(method, nil, false) end
end

-- A new character plays.
function frame.UpdateData() tell("UpdateData") end
function frame.ChangeLev() tell("ChangeLev") end

-- One message can change many numbers: they are drawn together.
local changed = false

Module("AtbChangedManager").OnAtbChangedHandeler = function(attribute)
  changed = changed or shown[attribute]
end

MainUpdateCallbacks.PlayerFrame = function()
  if changed then tell("UpdateBars") end
  changed = false
end
