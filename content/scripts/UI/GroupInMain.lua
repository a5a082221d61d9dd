-- How the others of the team fare: bars on the main screen's rows. The game draws the rest of each row.

local rows = Module("GroupInMain")

function rows:Awake(window)
  self.window = window
  self:Show()
end

function rows:OnDestroy() self.window = nil end

function rows:Show()
  if IsNil(self.window) then return end
  local shown = 0
  for place = 1, self.window.List_Sprite.Length do
    local member = Team.members[place]
    if member then
      self.window.List_Sprite[place - 1].FillAmount = member.most > 0 and member.health / member.most or 1
      if not Team.IsMe(member.id) then shown = shown + 1 end
    end
  end
  local board = self.window.List_Object[0]
  board.Active = shown > 0
  board:Get(typeof(Sprite)).Height = 14 + shown * 42
  self.window.List_Object[1].Active = #Team.members > 0 and Team.IsMe(Team.members[1].id)
end

Team.OnChange(function() rows:Show() end)
