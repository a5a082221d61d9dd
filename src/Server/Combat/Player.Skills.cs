/*
 * Raises a character's skills and switches their talents, by request, on level-up or by promotion.
 * Learn, LearnAll and Promote all go through Rise, which checks the skill, its cost row and the
 * level, takes payment unless the raise is free, and stores the new level. LearnByItself bypasses
 * Rise and writes level 1 directly, without payment. Changes to skills are marked for the account
 * store, and every path except Promote also sends the skill list to the client.
 */
using System.Globalization;
using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Combat;
using Server.Net;

namespace Server;

// Learning skills and changing talents.
public sealed partial class Player
{
    /// <summary>
    /// Empty while the player has no scene or battle, so methods that find a skill in this list may
    /// then use the scene without a null check.
    /// </summary>
    IEnumerable<int> OwnSkills => scene?.Battle?.Content.SkillsOfProfession.GetValueOrDefault(Professions.OfRole(character!.Model))?.LearnSkill ?? [];

    void SendSkills(params IEnumerable<int> fresh) => Send(Messages.Skills(character!, fresh));

    /// <summary>Learns the skills that the character gets automatically at this level.</summary>
    void LearnByItself()
    {
        // The list must be complete before the loop below. A lazy query would run again for
        // SendSkills and find nothing, because LevelOf would already return 1.
        var fresh = OwnSkills.Where(id => scene!.Battle!.Content.Skills.GetValueOrDefault(id) is { IsAutoLearn: not 0 } skill
            && LevelOf(id) == 0 && SkillBook.CanRise(skill, 0, character!.Level)).ToList();
        foreach (var id in fresh)
            character!.Skills[id] = new LearnedSkill(1);
        if (fresh.Count > 0)
            server.Accounts.MarkChanged(character!);
        SendSkills(fresh);
    }

    /// <summary>Raises the character to at least the given level and teaches all skills available at that level.</summary>
    void Promote(int level)
    {
        if (level < 2 || scene?.Battle is not { } battle)
            return;
        // The level stops at the highest one in the experience table: with rows up to 40, a
        // request for 50 gives 40. An empty table sets no limit.
        if (character!.Level < level)
            (character.Level, character.Experience) = (Math.Min(level, battle.Content.Experience.Keys.DefaultIfEmpty(level).Max()), 0);
        // Each pass raises a skill by one level at most, so passes repeat until none rises. Count
        // is needed because Any would stop at the first success.
        while (OwnSkills.Count(id => Rise(id, isFree: true)) > 0)
            ;
    }

    void Learn(int id)
    {
        if (Rise(id))
            SendSkills();
    }

    void LearnAll()
    {
        var risen = false;
        // The operator |= still calls Rise after an earlier success, so each skill gets one
        // attempt, in list order, while the money lasts.
        foreach (var id in OwnSkills)
            risen |= Rise(id);
        if (risen)
            SendSkills();
    }

    bool Rise(int id, bool isFree = false)
    {
        if (!OwnSkills.Contains(id) || scene!.Battle!.Content.Skills.GetValueOrDefault(id) is not { } skill)
        {
            LogInvalidRequest($"requested to learn the skill {id}, which is not available to the character");
            return false;
        }
        var level = LevelOf(id);
        // Cost rows are keyed by the level to reach, so a skill at level 3 needs row 4, even when
        // it is free. Payment comes last so that a failed check costs nothing.
        if (!scene.Battle.Content.SkillCosts.TryGetValue(level + 1, out var cost) || !SkillBook.CanRise(skill, level, character!.Level) || !isFree && !PayFor(cost))
            return false;
        character.Skills[id] = (character.Skills.GetValueOrDefault(id) ?? new LearnedSkill(0)) with { Level = level + 1 };
        server.Accounts.MarkChanged(character!);
        return true;
    }

    /// <summary>
    /// Pays for a skill with money and, for some professions, with items. The table lists these as "301*5", which is the item ID and the quantity.
    /// </summary>
    bool PayFor(Tab_PlayerSkillCost cost)
    {
        var goods = character!.Goods;
        // An unlisted profession gives -1, for which ElementAtOrDefault returns null. The text is
        // then empty, does not split in two, and only money is charged.
        var at = Array.IndexOf(cost.Career ?? [], (short)Professions.OfRole(character.Model));
        var things = (cost.ItemCost?.ElementAtOrDefault(at) ?? "").Split('*');
        if (things.Length != 2 || !int.TryParse(things[0], CultureInfo.InvariantCulture, out var kind)
            || !int.TryParse(things[1], CultureInfo.InvariantCulture, out var count) || count < 1)
            return goods.Pay(cost.MoneyCost);
        // The items are counted before Pay, so a player who lacks them loses no money.
        return goods.Count(kind) >= count && goods.Pay(cost.MoneyCost) && goods.Remove(kind, count);
    }

    void ChangeTalent(int id, int talent)
    {
        // Talents count from 1, so talent 2 reads the level requirement at index 1. Talent 0 has
        // no requirement, nor does one beyond the end of the requirement list.
        if (scene?.Battle?.Content.Skills.GetValueOrDefault(id) is not { } skill || character!.Skills.GetValueOrDefault(id) is not { Level: > 0 } learned
            || talent < 0 || talent > skill.SkillTalentGroupIDsLength
            || talent > 0 && talent <= skill.SkillTalentLevelReqsLength && character.Level < skill.SkillTalentLevelReqs[talent - 1])
            return;
        character.Skills[id] = learned with { Talent = talent };
        server.Accounts.MarkChanged(character!);
        SendSkills();
    }
}
