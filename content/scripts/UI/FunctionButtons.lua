-- The button beside the map that no class of the game serves: what is new, to read again.

local buttons = Module("FunctionButtons")

function buttons:OnClick(button)
  if button.Name == "News" then UIManager.ShowUI(UIInfo.HouGongGao) end
end
