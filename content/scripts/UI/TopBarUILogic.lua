-- The help button beside full windows. Each window sets its help text with HelpUILogic.SetHelpUIDictionaryID.

local bar = Module("TopBarUILogic")

function bar:Awake(window) self.help = window.List_Object[0] end
function bar:OnDestroy() self.help = nil end

-- Called when another full window opens. If that window has a help button of its own, this one is hidden.
function bar.SetUIDataID()
  if IsNil(bar.help) then return end
  local button = HelpUILogic.topBarBtn
  if IsNil(button) or not button.Transform.Parent.Object.ActiveInTree then HelpUILogic.topBarBtn = bar.help end
  bar.help.Active = HelpUILogic.topBarBtn == bar.help and HelpUILogic.GetHelpUIDictionaryID() > 0
end

function RankingListUICtl_Hide() HelpUILogic.SetHelpUIDictionaryID(-1) end
