-- Help beside full windows. A window says by HelpUILogic.SetHelpUIDictionaryID what there is to read about it.

local bar = Module("TopBarUILogic")

function bar:Awake(window) self.help = window.List_Object[0] end
function bar:OnDestroy() self.help = nil end

-- Another full window is open.
function bar.SetUIDataID()
  if not IsNil(bar.help) then bar.help.Active = HelpUILogic.GetHelpUIDictionaryID() > 0 end
end
