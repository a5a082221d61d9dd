-- The menu bar. New players are told once how to open it.

local bar = Module("MenuBar")

local TOLD, SECONDS = "MenuBarTold", 12

function bar:Awake(window)
  self.window = window
  for place, kind in ipairs({ Functions.Bag, Functions.Forge, Functions.Mount, Functions.Skills }) do Functions.Bind(kind, window.List_Object[place - 1]) end
  SkillBook.AddMark(window.List_Object[4])
  if Preferences.GetInt(TOLD, 0) > 0 then return end
  self.telling = Task.Start(function()
    Task.Seconds(SECONDS)
    while not Hints.IsCalm() do Task.Seconds(1) end
    Preferences.Set(TOLD, 1)
    UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20131))
    Chat.AddSystem(UtilsForLua.GetDicText(20131))
  end)
end

-- Hides the bar while a window is open, because windows are not as tall as the screen and would leave part of the bar visible.
MainUpdateCallbacks.MenuBar = function()
  if not IsNil(bar.window) then bar.window.Object:Get(typeof(Panel)).Alpha = UIManager.Instance:IsPopUIShow() and 0 or 1 end
end

function bar:OnDestroy()
  if self.telling then Task.Stop(self.telling) end
  self.window, self.telling = nil, nil
end

-- The game itself opens the windows of all other buttons.
function bar:OnClick(button)
  if button.Name == "btn_Photos" then PhotoFeed.Open() else UIManager.ShowUI(UIInfo.ForgeMenu) end
end
