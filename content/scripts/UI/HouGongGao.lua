-- The announcement after the login: window "HouGongGao". Nothing but this script runs it.

local notice = Module("HouGongGao")

local NewsText = 20001

-- While the game believes that nobody opened them, it closes the news as soon as the player looks at another window.
local RealOpen = 2
HouGongGaoActivityWatcher.isRealOpen = RealOpen

-- Opens it once after each login, unless the player has seen today's and wants no more. Tells whether it did.
function notice.Open()
  if notice.offered or not UtilsForLua.CheckCanShowHouGongGao() then return false end
  notice.offered = true
  UIManager.ShowUI(UIInfo.HouGongGao)
  return true
end

function notice.Offer()
  Hints.Wake()
  if not Hints.IsStoryDue() then notice.Open() end
end

-- The game says so as soon as the main screen is up.
Module("MissionManager").SetMissionLoginState = notice.Offer

-- Whoever logs in among monsters sees them as soon as they strike. In the middle of a fight the player opened it himself.
MainUpdateCallbacks.News = function()
  if notice.window and notice.atPeace and Hints.Fights() then UIManager.CloseUI(UIInfo.HouGongGao) end
end

function notice:Awake(window)
  self.window, self.atPeace = window, not Hints.Fights()
  window.List_Label[1].Text = UtilsForLua.GetDicText(NewsText)
  window.List_Toggle[0].Value = UtilsForLua.GetShowHouGongGaoOnceInDay()
end

function notice:OnClick()
  UtilsForLua.SetShowHouGongGaoOnceInDay(self.window.List_Toggle[0].Value)
  UIManager.CloseUI(UIInfo.HouGongGao)
end

function notice:OnDestroy()
  self.window = nil
end
