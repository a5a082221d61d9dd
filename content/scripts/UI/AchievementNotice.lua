-- The news of a completed achievement, each with a table of its own.

local notice = Module("AchievementNotice")

function notice.New() return setmetatable({}, { __index = notice }) end

function notice:Awake(window) self.labels = window.List_Label end

function notice:Refresh(achievement)
  self.labels[0].Text, self.labels[1].Text = achievement.Name, tostring(achievement.Point)
end

function notice:OnDestroy() self.labels = nil end
