-- The announcement after the login: window "HouGongGao". Nothing but this script runs it.

local notice = Module("HouGongGao")

local text = [[
欢迎来到灯湖。

· 按 W、A、S、D 行走，或拖动左下角的摇杆。
· 靠近敌人，按 J 出招，按 1 至 8 施展技能。
· 湖边的守灯人会告诉你第一件要做的事。

夜里点一盏灯，路上的人就不会迷路。]]

-- Opens it once after each login, unless the player has seen today's and wants no more.
function notice.Offer()
  if notice.offered or not UtilsForLua.CheckCanShowHouGongGao() then return end
  notice.offered = true
  UIManager.ShowUI(UIInfo.HouGongGao)
end

-- The game says so as soon as the main screen is up.
Module("MissionManager").SetMissionLoginState = notice.Offer

function notice:Awake(window)
  self.window = window
  window.List_Label[1].Text = text
  window.List_Toggle[0].Value = UtilsForLua.GetShowHouGongGaoOnceInDay()
end

-- Both buttons close it.
function notice:OnClick()
  UtilsForLua.SetShowHouGongGaoOnceInDay(self.window.List_Toggle[0].Value)
  UIManager.CloseUI(UIInfo.HouGongGao)
end

function notice:OnDestroy()
  self.window = nil
end
