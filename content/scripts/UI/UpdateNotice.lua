-- The message from the developers before login: window "UpdateNotice". The text is a JSON object from their server.

local notice = Module("UpdateNotice")
local json = require("cjson")

local NoNews = 13007

function notice.Start(window)
  local known, news = pcall(json.decode, UpdateNoticeDataHodler.UpdateNotice)
  if not known or type(news) ~= "table" then news = {} end
  local function text(key)
    return type(news[key]) == "string" and news[key] or ""
  end
  local body = text("content") ~= "" and text("content") or text("reason")
  if text("title") ~= "" then window.List_Label[0].Text = text("title") end
  window.List_Label[1].Text = body ~= "" and body or UtilsForLua.GetDicText(NoNews)
  window.List_Label[2].Text = text("endDeclare")
end

function notice:OnClick()
  UIManager.CloseUI(UIInfo.UpdateNotice)
end
