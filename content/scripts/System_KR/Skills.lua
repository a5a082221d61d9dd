-- The player's skill book. The server says what is learned; the game asks its own manager, which is filled here.

SkillBook = {}

function SkillBook.Read(book)
  local skills = ClientCI.GetClientCI().SkillManager
  for _, item in ipairs(book.nSkillLevelItem or {}) do
    skills:SetSkillLevel(item.nSkillID, item.nSkillLevel)
    skills:SetSkillTalent(item.nSkillID, item.nSkillTalent)
    -- Each skill finds a slot of its own as soon as it is learned.
    GCGame.Utils.AddSkillConfig(item.nSkillID, 0, false)
  end
end

Packets.On("GC_Skill_level_Data", SkillBook.Read)
