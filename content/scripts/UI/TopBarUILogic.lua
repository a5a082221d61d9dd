-- Help beside full windows. A window says by HelpUILogic.SetHelpUIDictionaryID what there is to read about it.

local bar = Module("TopBarUILogic")

function bar:Awake(window) self.help = window.List_Object[0] end
function bar:OnDestroy() self.help = nil end

-- Another full window is open. Some have a button for help in their own frame.
function bar.SetUIDataID()
  if IsNil(bar.help) then return end
  local button = HelpUILogic.topBarBtn
  if IsNil(button) or not button.Transform.Parent.Object.ActiveInTree then HelpUILogic.topBarBtn = bar.help end
  bar.help.Active = HelpUILogic.topBarBtn == bar.help and HelpUILogic.GetHelpUIDictionaryID() > 0
end

function RankingListUICtl_Hide() HelpUILogic.SetHelpUIDictionaryID(-1) end
