-- The player's learned skills. The server sends them, and the game reads them from its SkillLogicManager, which is filled here.

SkillBook = { OnChange = function() end }

function SkillBook.Read(book)
  local skills = ClientCI.GetClientCI().SkillManager
  for _, item in ipairs(book.nSkillLevelItem or {}) do
    skills:SetSkillLevel(item.nSkillID, item.nSkillLevel)
    skills:SetSkillTalent(item.nSkillID, item.nSkillTalent)
    -- Allow auto-combat to use every learned skill.
    skills:SetAutoFightSkillConfig(item.nSkillID, true)
    -- Puts the skill into a free slot when it is learned.
    GCGame.Utils.AddSkillConfig(item.nSkillID, 0, false)
  end
  local bar = SkillBarLogic.Instance()
  if bar then bar:ResetSkillUpdate() end
  for _, id in ipairs(book.nNewSkillIdList or {}) do SkillBook.Greet(id) end
  SkillBook.OnChange()
end

-- Marks on the buttons that open the skills window. They are visible while a skill can be learned or upgraded.
local marks, pause = {}, 0

function SkillBook.AddMark(object) table.insert(marks, object) end

MainUpdateCallbacks.SkillBook = function(delta)
  pause = pause - delta
  if pause > 0 then return end
  pause = 0.5
  local player = ClientCI.GetClientCI()
  local hasNews = player ~= nil and player.isHaveSkillLearnOrUp
  for i = #marks, 1, -1 do
    if IsNil(marks[i]) then table.remove(marks, i) else marks[i].Active = hasNews end
  end
end

-- Announces a skill that was learned automatically.
function SkillBook.Greet(id)
  local skill = GameManager.gameManager.MethodManager:GetModelPlayerSkillByID(id)
  if skill then UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicTextWithArgs(20011, { skill.skillName })) end
end

Packets.On("GC_Skill_level_Data", SkillBook.Read)
