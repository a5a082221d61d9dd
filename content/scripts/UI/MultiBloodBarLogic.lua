-- The health bar of strong enemies: window "MultiBloodBar". It has several layers in different colours, which are emptied one after another.

local LAYERS = 4

-- The colours of the layers, starting with the one that is emptied last.
local colours = { "fill_red", "fill_orange", "fill_jade", "fill_purple" }

local bar = TargetBar("MultiBloodBarLogic", function(self, share)
  local left = math.ceil(share * LAYERS)
  local fresh = left ~= self.left
  self.left = left
  if fresh then
    self.health.SpriteName, self.next.SpriteName = colours[math.max(1, left)], colours[math.max(1, left - 1)]
    self.next.FillAmount = left > 1 and 1 or 0
    self.layers.Text = left > 1 and "x" .. left or ""
  end
  return left > 0 and share * LAYERS - (left - 1) or 0, fresh
end)

-- Additional widgets: the number of remaining layers, the next layer, and the portrait.
function bar:Take(window)
  self.layers, self.next, self.head = window.List_Label[3], window.List_Sprite[3], window.List_Sprite[4]
end

function bar:ShowFace(character)
  self.left = nil
  self.head.SpriteName = GCGame.Utils.GetHeadNameBymodelID(character.objModelID)
end
