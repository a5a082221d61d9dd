-- Announcements that scroll across the top of the screen, one after another: window "KRRollNotice".

local news = Module("KRRollNotice")

local SPEED = 90 -- The scrolling speed in units per second.
local WIDTH = 310
local MAX_WAITING = 50

local waiting = {}

-- The first label scrolls through the first object, which is only visible while there are announcements.
function news:Awake(window)
  self.label, self.board = window.List_Label[0], window.List_Object[0]
  self.Next()
end

function news:OnDestroy()
  self.label, self.board, self.notice = nil, nil, nil
end

function news.AddNoticeStrForCS(text, times, first, special)
  if #waiting >= MAX_WAITING or not text or text == "" then return end
  table.insert(waiting, first and 1 or #waiting + 1, { text = text, times = math.max(1, times), special = special })
  if news.label and not news.notice then news.Next() end
end

news.AddNoticeForCS = news.AddNoticeStrForCS

function news.Next()
  local notice = table.remove(waiting, 1)
  news.notice, news.at = notice, WIDTH / 2
  news.board.Active = notice ~= nil
  if not notice then return end
  news.label.Text = notice.text
  news.label.Colour = notice.special and Colour.New(1, 0.78, 0.42, 1) or Colour.New(0.93, 0.88, 0.78, 1)
end

MainUpdateCallbacks.RollNotice = function(delta)
  local notice = news.notice
  if not notice then return end
  -- Completed achievements are shown in the same place, so announcements wait.
  news.board.Active = not AchievementNotice.shown
  if AchievementNotice.shown then return end
  news.at = news.at - SPEED * delta
  if news.at < -WIDTH / 2 - news.label.Width then
    news.at, notice.times = WIDTH / 2, notice.times - 1
    if notice.times == 0 then return news.Next() end
  end
  news.label.Transform.LocalPosition = Vector3.New(news.at, 0, 0)
end
