-- The player's skill book. The server says what is learned; the game asks its own manager, which is filled here.

-- OnChange: called after each change.
SkillBook = { OnChange = function() end }

function SkillBook.Read(book)
  local skills = ClientCI.GetClientCI().SkillManager
  for _, item in ipairs(book.nSkillLevelItem or {}) do
    skills:SetSkillLevel(item.nSkillID, item.nSkillLevel)
    skills:SetSkillTalent(item.nSkillID, item.nSkillTalent)
    -- An automatic fight uses whatever the player could use.
    skills:SetAutoFightSkillConfig(item.nSkillID, true)
    -- Each skill finds a slot of its own as soon as it is learned.
    GCGame.Utils.AddSkillConfig(item.nSkillID, 0, false)
  end
  local bar = SkillBarLogic.Instance()
  if bar then bar:ResetSkillUpdate() end
  for _, id in ipairs(book.nNewSkillIdList or {}) do SkillBook.Greet(id) end
  SkillBook.OnChange()
end

-- On the buttons that open the book: shown while something can be learned or raised.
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

-- A skill that came by itself is told.
function SkillBook.Greet(id)
  local skill = GameManager.gameManager.MethodManager:GetModelPlayerSkillByID(id)
  if skill then UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicTextWithArgs(20011, { skill.skillName })) end
end

Packets.On("GC_Skill_level_Data", SkillBook.Read)
