-- Daily rewards, and rewards for online time and levels: window "RewardUIRoot". It never opens by itself. New rewards light up the dot beside the
-- map, and refresh the window if it is open.

local rewards = Module("RewardUI")

-- The server's numbers for the kinds of rewards, and the reward ID for a missed day.
local Days, Time, Levels, Missed = 1, 3, 4, 1
local kinds = { Days, Time, Levels }

local function managers()
  local kind = Games.KRReward
  return kind.RewardSignInItemManager.Instance, kind.RewardOnlieItemManager.Instance, kind.RewardLevelItemManager.Instance
end

-- The dictionary id of the first month's name. The other months follow.
local JANUARY = 20627

local function minutes(seconds) return string.format("%d:%02d", math.floor(seconds / 60), seconds % 60) end

local function part(row, name, kind) return row.Transform:Find(name).Object:Get(typeof(kind)) end

local function fillCell(cell, item)
  cell.Object.Active = item ~= nil
  if not item then return end
  cell:SetData(item)
  cell:UpdateCell()
end

-- Objects: pages, tabs, the buttons for today and for missed days, templates for a day and a step. Grids: month, online time, levels.
function rewards:Awake(window)
  self.window, self.rows = window, { {}, {}, {} }
  self:Turn(self.page or 1)
end

function rewards:Start()
  self:Refresh()
  self.ticking = Task.Start(function()
    while true do
      Task.Seconds(1)
      if ClientCI.GetClientCI() then self:ShowSteps(2) end
      self:ShowDots()
    end
  end)
end

function rewards:OnDestroy()
  if self.ticking then Task.Stop(self.ticking) end
  self.window, self.rows, self.ticking = nil, nil, nil
end

function rewards:Turn(page)
  self.page = page
  for i = 1, 3 do
    local tab = self.window.List_Object[i + 2].Transform
    self.window.List_Object[i - 1].Active = i == page
    tab:Find("HighLight").Object.Active, tab:Find("Normal").Object.Active = i == page, i ~= page
  end
end

function rewards:Refresh()
  if IsNil(self.window) or not ClientCI.GetClientCI() then return end
  self:ShowMonth()
  self:ShowSteps(2)
  self:ShowSteps(3)
  self:ShowDots()
end

function rewards:ShowDots()
  local month, time, levels = managers()
  for i, manager in ipairs { month, time, levels } do
    self.window.List_Object[i + 2].Transform:Find("Dot").Object.Active = manager:IsHaveNotice()
  end
end

-- Returns a row, which is created once and then reused.
function rewards:Row(page, index, template)
  local rows = self.rows[page]
  if not rows[index] then
    local row = SceneObject.Copy(template, self.window.List_Grid[page - 1].Transform)
    row.Name, row.Active = string.format("%02d", index), true
    rows[index] = row
    self.window.List_Grid[page - 1].RepositionNow = true
    return row, true
  end
  return rows[index]
end

function rewards:ShowMonth()
  local month = managers()
  for i = 0, month.items.Count - 1 do
    local entry, day = month.items[i], self:Row(1, i + 1, self.window.List_Object[8])
    fillCell(part(day, "Cell", ItemCell), entry.itemData1)
    part(day, "Number", Label).Text = tostring(i + 1)
    day.Transform:Find("Taken").Object.Active = entry.isGet
    day.Transform:Find("Today").Object.Active = not month.IsTodaySigned and i == month.SignInCounts
  end
  self.window.List_Label[0].Text = month.SignInMonth > 0 and UtilsForLua.GetDicText(JANUARY + month.SignInMonth - 1) or ""
  self.window.List_Label[1].Text = UtilsForLua.GetDicText(month.IsTodaySigned and 20639 or 20640)
  self.window.List_Object[6].Active = not month.IsTodaySigned
  local missed = self.window.List_Object[7]
  missed.Active = month.IsTodaySigned and month.LeftAddSignInCounts > 0
  part(missed, "Label", Label).Text = UtilsForLua.GetDicTextWithArgs(20641, { tostring(month.LeftAddSignInCounts) })
end

function rewards:ShowSteps(page)
  local _, time, levels = managers()
  local manager = page == 2 and time or levels
  local level = ClientCI.GetClientCI():GetAtb(GlobalDefine.CharAtb.ChgAtb_Level)
  for i = 0, manager.items.Count - 1 do
    local entry = manager.items[i]
    local step, isNew = self:Row(page, i + 1, self.window.List_Object[9])
    local left = page == 2 and entry.value - time.OnlineTimes or entry.value - level
    part(step, "Name", Label).Text = page == 2 and UtilsForLua.GetDicTextWithArgs(20642, { tostring(math.floor(entry.value / 60)) })
      or UtilsForLua.GetDicTextWithArgs(5222, { tostring(entry.value) })
    if isNew then
      for cell = 1, 3 do fillCell(part(step, "Cell" .. cell, ItemCell), entry["itemData" .. cell]) end
    end
    step.Transform:Find("Take").Object.Active = not entry.isGet and left <= 0
    part(step, "State", Label).Text = entry.isGet and UtilsForLua.GetDicText(20643) or left <= 0 and ""
      or page == 2 and UtilsForLua.GetDicTextWithArgs(20644, { minutes(math.ceil(left)) }) or ""
  end
end

function rewards:OnClick(button)
  local tab = button.Name:match("^Tab(%d)$")
  if tab then return self:Turn(tonumber(tab)) end
  local wish = { rewardType = kinds[self.page] }
  if button.Name == "Missed" then
    wish.rewardId = Missed
  elseif self.page > 1 then
    local _, time, levels = managers()
    wish.rewardId = (self.page == 2 and time or levels).items[tonumber(button.Transform.Parent.Object.Name) - 1].id
  end
  Packets.Send("CG_REWARD_GET", wish)
end

Events.On("ShowRewardUI", function() rewards:Refresh() end)
