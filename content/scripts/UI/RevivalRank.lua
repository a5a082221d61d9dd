-- Shows what a rebirth changes, which is only the way the level is displayed.

local rank = Module("RevivalRank")

local Attribute = GlobalDefine.CharAtb
local shown = { "Power", "Endurance", "Intelligence" }

function rank:Awake(window)
  local player, labels = ClientCI.GetClientCI(), window.List_Label
  if not player then return end
  local level = player:GetAtb(Attribute.ChgAtb_Level)
  labels[0].Text, labels[1].Text = GlobalFunction.GetRevivalLevel(level), GlobalFunction.GetRevivalLevel(level + 1)
  for i, name in ipairs(shown) do
    local value = tostring(player:GetAtb(Attribute["ChgAtb_" .. name]))
    labels[2 * i].Text, labels[2 * i + 1].Text = value, value
  end
end
