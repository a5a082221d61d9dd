-- Shows the player's ingots on the page for drawing cards.

local draw = Module("CardDraw")

function draw:Awake(window) self.ingots, self.shown = window.List_Label[0], nil end
function draw:OnDestroy() self.ingots = nil end

MainUpdateCallbacks.CardDraw = function()
  local player = ClientCI.GetClientCI()
  if IsNil(draw.ingots) or not player then return end
  local ingots = tostring(player:GetBigtAtb(GlobalDefine.CharBigAtb.ChgBigAtb_YuanBao))
  if ingots ~= draw.shown then draw.shown, draw.ingots.Text = ingots, ingots end
end
