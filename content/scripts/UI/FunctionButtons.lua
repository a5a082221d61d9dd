-- The buttons beside the map. The rewards button appears when rewards are unlocked. The news button shows the news again.

local buttons = Module("FunctionButtons")

function buttons:Awake(window) Functions.Bind(Functions.Rewards, window.Transform:Find("Corner/FirstChild/Rewards").Object) end

function buttons:OnClick(button)
  if button.Name == "News" then UIManager.ShowUI(UIInfo.HouGongGao) end
end
