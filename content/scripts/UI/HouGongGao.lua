-- The news that is shown after login: window "HouGongGao".

local notice = Module("HouGongGao")

local NewsText = 20001

-- Marks the news as opened by the player. Otherwise, the game closes it as soon as another window opens.
local RealOpen = 2
HouGongGaoActivityWatcher.isRealOpen = RealOpen

-- Opens the news once per login, unless the player has chosen not to see it again today. Returns whether it was opened.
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

-- Called by the game when the main screen is ready.
Module("MissionManager").SetMissionLoginState = notice.Offer

-- Closes the news when a fight begins, unless the player opened it during the fight.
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
