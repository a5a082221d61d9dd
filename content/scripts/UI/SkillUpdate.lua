-- The skills window, for learning and upgrading skills: window "SkillUpdate".

local book = Module("SkillUpdate")

local Attribute = GlobalDefine.CharAtb

local function text(id, ...)
  local values = { ... }
  for i, value in ipairs(values) do values[i] = tostring(value) end
  return UtilsForLua.GetDicTextWithArgs(id, values)
end

-- Objects: a row for each skill. Labels: the details of the selected skill.
function book:Awake(window)
  self.window = window
  self.skills = {}
  local models, player = GameManager.gameManager.MethodManager, ClientCI.GetClientCI()
  local own = player and models:GetModelPlayerLearnSkillsByID(player:GetAtb(Attribute.ChgAtb_Profesion))
  local ids = own and own.skillsListCached
  for i = 0, ids and ids.Length - 1 or -1 do
    local skill = models:GetModelPlayerSkillByID(ids[i])
    if skill and skill:IsCouldLearn() and #self.skills < window.List_Object.Length then table.insert(self.skills, skill) end
  end
  self.chosen = self.skills[1]
  self:Show()
end

function book:OnDestroy()
  self.window, self.skills, self.chosen = nil, nil, nil
end

function book:Show()
  if IsNil(self.window) or not self.chosen then return end
  local known = ClientCI.GetClientCI().SkillManager
  for i = 0, self.window.List_Object.Length - 1 do
    local row, skill = self.window.List_Object[i], self.skills[i + 1]
    row.Active = skill ~= nil
    if skill then self:ShowRow(row, skill, known:GetSkillLevel(skill.skillID)) end
  end
  self:ShowChosen(self.chosen, known:GetSkillLevel(self.chosen.skillID), known:GetSkillTalent(self.chosen.skillID))
end

function book:ShowRow(row, skill, level)
  local function part(name) return row.Transform:Find(name).Object end
  part("Label"):Get(typeof(Label)).Text = skill.skillName
  part("Level"):Get(typeof(Label)).Text = level > 0 and tostring(level) or "-"
  local icon = part("Icon"):Get(typeof(Sprite))
  icon.SpriteName = skill.skillIconID
  icon.Alpha = level > 0 and 1 or 0.5
  part("Mark").Active = skill == self.chosen
  part("Fire").Active = level == 0 and ClientCI.GetClientCI():GetAtb(Attribute.ChgAtb_Level) >= skill:getSkillNextLevelReq(1)
end

function book:ShowChosen(skill, level, talent)
  local window = self.window
  window.List_Sprite[0].SpriteName = skill.skillIconID
  window.List_Label[0].Text = skill.skillName
  window.List_Label[1].Text = level > 0 and text(20002, level, skill.skillLevelNum) or text(20003)
  window.List_Label[2].Text = skill.skillDesc
  window.List_Label[3].Text = self:Costs(skill, math.max(level, 1), talent)
  self:ShowNext(skill, level)
end

function book:Costs(skill, level, talent)
  local costs = {}
  local function add(id, value) if value > 0 then table.insert(costs, text(id, value)) end end
  add(20004, skill:getSkillManaCost(level, talent))
  add(20006, skill:getSkillRageCost(level, talent))
  add(20005, math.floor(skill:getSkillCoolDown(level, talent) * 10 + 0.5) / 10)
  return table.concat(costs, "\n")
end

-- Labels the button with its action, or with the reason why it is disabled.
function book:ShowNext(skill, level)
  local needed = skill:getSkillNextLevelReq(level + 1)
  local ready = ClientCI.GetClientCI():GetAtb(Attribute.ChgAtb_Level) >= needed
  local label
  if skill:IsSkillMaxed(level) then label, ready = text(20010), false
  elseif not ready then label = text(20009, needed)
  else label = text(level > 0 and 20008 or 20007) end
  self.window.List_Label[4].Text = label
  self.window.List_Button[0].Enabled = ready
end

function book:OnClick(button)
  if button.Name == "Close" then
    UIManager.CloseUI(UIInfo.SkillLearnUIRoot)
  elseif button.Name == "Learn" then
    if ClientCI.GetClientCI().SkillManager:IsCouldLevelUp(self.chosen, true) then Packets.Send("CG_Skill_learn", { nSkillID = self.chosen.skillID }) end
  else
    self.chosen = self.skills[tonumber(button.Name:match("%d+"))] or self.chosen
    self:Show()
  end
end

SkillBook.OnChange = function() book:Show() end
