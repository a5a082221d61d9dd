using Server.Accounts;
using Server.Combat;
using Server.Net;

namespace Server;

// The player's skill book.
public sealed partial class Player
{
    IEnumerable<int> OwnSkills => scene?.Battle?.Content.SkillsOfProfession.GetValueOrDefault(Professions.OfRole(character!.Model))?.LearnSkill ?? [];

    void SendSkills(params IEnumerable<int> fresh) => Send(Messages.Skills(character!, fresh));

    /// <summary>Some skills come with their level.</summary>
    void LearnByItself()
    {
        var fresh = OwnSkills.Where(id => scene!.Battle!.Content.Skills.GetValueOrDefault(id) is { IsAutoLearn: not 0 } skill
            && LevelOf(id) == 0 && SkillBook.CanRise(skill, 0, character!.Level)).ToList();
        foreach (var id in fresh)
            character!.Skills[id] = new LearnedSkill(1);
        if (fresh.Count > 0)
            server.Accounts.MarkChanged(character!);
        SendSkills(fresh);
    }

    /// <summary>Makes a hero as strong as the settings want him.</summary>
    void Promote(int level)
    {
        if (level < 2 || scene?.Battle is not { } battle)
            return;
        if (character!.Level < level)
            (character.Level, character.Experience) = (Math.Min(level, battle.Content.Experience.Keys.DefaultIfEmpty(level).Max()), 0);
        while (OwnSkills.Count(Rise) > 0)
            ;
    }

    // Stand-in: nobody has money or things yet, so learning costs nothing.

    void Learn(int id)
    {
        if (Rise(id))
            SendSkills();
    }

    void LearnAll()
    {
        var risen = false;
        foreach (var id in OwnSkills)
            risen |= Rise(id);
        if (risen)
            SendSkills();
    }

    bool Rise(int id)
    {
        if (!OwnSkills.Contains(id) || scene!.Battle!.Content.Skills.GetValueOrDefault(id) is not { } skill)
        {
            NoteOddity($"wants to learn the skill {id}, which isn't his");
            return false;
        }
        var level = LevelOf(id);
        if (!scene.Battle.Content.SkillCosts.ContainsKey(level + 1) || !SkillBook.CanRise(skill, level, character!.Level))
            return false;
        character.Skills[id] = (character.Skills.GetValueOrDefault(id) ?? new LearnedSkill(0)) with { Level = level + 1 };
        server.Accounts.MarkChanged(character!);
        return true;
    }

    void ChangeTalent(int id, int talent)
    {
        if (scene?.Battle?.Content.Skills.GetValueOrDefault(id) is not { } skill || character!.Skills.GetValueOrDefault(id) is not { Level: > 0 } learned
            || talent < 0 || talent > skill.SkillTalentGroupIDsLength || talent > 0 && talent <= skill.SkillTalentLevelReqsLength && character.Level < skill.SkillTalentLevelReqs[talent - 1])
            return;
        character.Skills[id] = learned with { Talent = talent };
        server.Accounts.MarkChanged(character!);
        SendSkills();
    }
}
