-- The notice about a completed achievement. Each window has a table of its own, because the next one can open before the previous one closes.

local notice = Module("AchievementNotice")

function notice.New() return setmetatable({}, { __index = notice }) end

function notice:Awake(window) self.labels, notice.shown = window.List_Label, self end

function notice:Refresh(achievement)
  self.labels[0].Text, self.labels[1].Text = achievement.Name, tostring(achievement.Point)
end

function notice:OnDestroy()
  self.labels = nil
  if notice.shown == self then notice.shown = nil end
end
