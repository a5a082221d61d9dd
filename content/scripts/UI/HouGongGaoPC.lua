-- Shows a web page: HouGongGaoPC.Open(address). If the game cannot display it, players can copy the address.

local page = Module("HouGongGaoPC")

function page.Open(address)
  page.address = address
  UIManager.ShowUI(UIInfo.HouGongGaoPC)
end

function page:Start()
  self.window.List_Label[0].Text = self.address or ""
  self.window.Object:Get(typeof(HouGongGaoPC)):LoadURL(self.address or "")
end

function page:Awake(window) self.window = window end

function page:OnClick(button)
  if button.Name == "Copy" then
    UtilsForLua.CopyDataToClipBoard(self.address or "")
    UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20621))
    return
  end
  UIManager.CloseUI(UIInfo.HouGongGaoPC)
end

function page:OnDestroy() self.window = nil end
