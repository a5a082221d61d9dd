-- The news of a completed achievement, each with a table of its own.

local notice = Module("AchievementNotice")

function notice.New() return setmetatable({}, { __index = notice }) end

function notice:Awake(window) self.labels, notice.shown = window.List_Label, self end

function notice:Refresh(achievement)
  self.labels[0].Text, self.labels[1].Text = achievement.Name, tostring(achievement.Point)
end

-- The next one may stand there already.
function notice:OnDestroy()
  self.labels = nil
  if notice.shown == self then notice.shown = nil end
end
