-- The buttons beside the map: rewards from when they are open, and the one that no class of the game serves: what is new, to read again.

local buttons = Module("FunctionButtons")

function buttons:Awake(window) Functions.Bind(Functions.Rewards, window.Transform:Find("Corner/FirstChild/Rewards").Object) end

function buttons:OnClick(button)
  if button.Name == "News" then UIManager.ShowUI(UIInfo.HouGongGao) end
end
