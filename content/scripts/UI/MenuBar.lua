-- The menu bar: deeds have no window yet, so their button stays away. Newcomers are told once how the bar comes.

local bar = Module("MenuBar")

local TOLD, SECONDS = "MenuBarTold", 12

function bar:Awake(window)
  self.window = window
  window.List_Object[0].Active = false
  if Preferences.GetInt(TOLD, 0) > 0 then return end
  self.telling = Task.Start(function()
    Task.Seconds(SECONDS)
    Preferences.Set(TOLD, 1)
    UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20131))
    Chat.AddSystem(UtilsForLua.GetDicText(20131))
  end)
end

function bar:OnDestroy()
  if self.telling then Task.Stop(self.telling) end
  self.window, self.telling = nil, nil
end

-- The game opens all windows but this one.
function bar:OnClick() UIManager.ShowUI(UIInfo.ForgeMenu) end
