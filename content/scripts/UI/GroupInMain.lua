-- The health bars in the team panel on the main screen. The game draws the rest of each row.

local rows = Module("GroupInMain")

function rows:Awake(window)
  self.window = window
  self:Show()
  self:ShowNext()
end

function rows:OnDestroy() self.window = nil end

function rows:Show()
  if IsNil(self.window) then return end
  local shown = 0
  for place = 1, self.window.List_Sprite.Length do
    local member = Team.members[place]
    if member then
      -- The health of members in a dungeon is unknown, so their health bars are hidden.
      self.window.List_Sprite[place - 1].FillAmount = member.most > 0 and member.health / member.most or 0
      self.window.List_Object[4 + place].Active = member.most > 0
      if not Team.IsMe(member.id) then shown = shown + 1 end
    end
  end
  local board = self.window.List_Object[0]
  board.Active = shown > 0
  board:Get(typeof(Sprite)).Height = 14 + shown * 42
  self:Place(shown)
  self.window.List_Object[1].Active = #Team.members > 0 and Team.IsMe(Team.members[1].id)
end

-- Places the missions below the team members. The more members there are, the fewer rows fit above the joystick.
function rows:Place(others)
  local height = others == 0 and 156 or others == 1 and 104 or 52
  self.window.List_Object[2].Transform.LocalPosition = Vector3.New(0, -20 - (others > 0 and 14 + others * 42 or 0), 0)
  self.window.List_Object[3]:Get(typeof(Panel)).BaseClip = Vector4.New(0, -height / 2, 240, height)
end

-- Shows the next available mission below the current ones while the player has no story mission.
function rows:ShowNext()
  if IsNil(self.window) then return end
  local own, first = Missions.Own(), nil
  for mission in pairs(Missions.offered) do
    if not first or mission < first then first = mission end
  end
  for _, mission in ipairs(own) do
    if Missions.Book():GetMissionType(mission) == 1 then first = nil end
  end
  self.next = #own < 3 and first or nil
  local row = self.window.List_Object[4]
  row.Active = self.next ~= nil
  if not self.next then return end
  row.Transform.LocalPosition = Vector3.New(0, -27 - 52 * #own, 0)
  self.window.List_Label[0].Text = Tables.MissionDictionary[first].MissionName:gsub("{%d}", "")
end

function rows:OnClick()
  if self.next then Missions.Book():MissionPathFinder(self.next, true) end
end

Missions.On(function() rows:ShowNext() end)
Team.OnChange(function() rows:Show() end)
