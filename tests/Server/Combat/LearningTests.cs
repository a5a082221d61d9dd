/*
 * Checks how a hero keeps, receives and pays for skills. The first test works on AccountStore
 * alone and reopens its file, while the others let a client enter an Arena. There a request is
 * sent, a pass of the arena lets the server handle it, and the result is read from the server's
 * character or from the packets sent back. Tables and settings are given to the arena before
 * anyone enters.
 */
using Server.Accounts;

namespace Server.Tests.Combat;

public class LearningTests
{
    [Fact]
    public void Skills_are_kept_after_a_restart()
    {
        var file = Path.Combine(Path.GetTempPath(), $"skills-{Guid.NewGuid():N}.json");
        try
        {
            using var store = new AccountStore(file);
            var hero = store.AddHero("ada", "secret", 1, 2, 3, level: 4);
            (hero.Experience, hero.Skills[2]) = (50, new LearnedSkill(3, 1));
            store.Save();
            // The first store must be closed before the second opens the same file, so that the
            // values can only come from disk. The using declaration disposes it once more at the
            // end of the block, so a second Dispose has to be harmless.
            store.Dispose();
            using var next = new AccountStore(file);
            hero = next.Find("ada")!.Characters.Single();
            Assert.Equal((4, 50, new LearnedSkill(3, 1)), (hero.Level, hero.Experience, hero.Skills[2]));
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>The second level of the first skill requires character level 2. The highest character level in the table is 3.</summary>
    [Theory]
    [InlineData(1, 1, "1:1")]
    [InlineData(2, 2, "1:2 2:1")]
    [InlineData(99, 3, "1:2 2:1")]
    public void Characters_have_at_least_the_level_in_the_settings(int wanted, int level, string skills)
    {
        // A wanted level of 99 ends at 3, the last one in the table. From level 2 on, the hero
        // also owns skill 2 without having asked for it.
        var arena = new Arena { HeroLevel = wanted };
        arena.Enter("ada");
        var hero = arena.Server.Players[0].Character!;
        Assert.Equal((level, skills), (hero.Level, string.Join(' ', hero.Skills.Select(static skill => $"{skill.Key}:{skill.Value.Level}"))));
        Assert.Equal(level, arena.FighterOf("ada").Atbs[Rules.Atb.Level]);
    }

    /// <summary>Scripts send these requests and get the answers on a separate route.</summary>
    [Fact]
    public void Scripts_can_learn_and_upgrade_skills_and_change_talents()
    {
        var arena = new Arena();
        var ada = arena.Enter("ada");
        Assert.Equal(("1:1", "1"), Book());

        Learn(2);
        Assert.Equal(("1:1 2:1", ""), Book());
        Learn(2); // The second level of this skill requires a higher character level.
        Learn(9); // This skill does not exist.
        // A refused request sends no skill list at all, so Book finds no frame and returns two
        // empty strings.
        Assert.Equal(("", ""), Book());

        var change = new CG_Skill_ChangeTalent();
        change.SetNSkillID(2);
        change.SetNTalent(1);
        ada.Send(change, MessageID.PACKET_CG_SKILL_CHANGETALENT, fromScript: true);
        arena.Pass(0);
        // Called only to empty the packets before the next skill is used.
        Book();
        Assert.Equal(new LearnedSkill(1, 1), arena.Server.Players[0].Character!.Skills[2]);
        Arena.Use(ada, 3);
        arena.Pass(0);
        Assert.Equal(3u, ada.Take<GC_Use_Skill>(MessageID.PACKET_GC_USE_SKILL).Single().NMethodGroupID);

        void Learn(uint skill) => LearningTests.Learn(arena, ada, skill);

        (string Skills, string Fresh) Book()
        {
            ada.Receive();
            // Packets for scripts start with 0xFC, and their message begins after four bytes. Only
            // the newest one counts, and clearing the list makes each call report just what came
            // since the last.
            var frame = ada.Packets.LastOrDefault(packet => packet[0] == 0xFC);
            ada.Packets.Clear();
            if (frame == null)
                return ("", "");
            var book = (GC_Skill_level_Data)new GC_Skill_level_Data().ParseFrom(frame.AsSpan(4));
            return (string.Join(' ', Enumerable.Range(0, book.nSkillLevelItemCount).Select(i => $"{book.GetNSkillLevelItem(i).NSkillID}:{book.GetNSkillLevelItem(i).NSkillLevel}")),
                string.Join(' ', Enumerable.Range(0, book.nNewSkillIdListCount).Select(book.GetNNewSkillIdList)));
        }
    }

    [Theory]
    [InlineData(9, 3, false)]
    [InlineData(10, 2, false)]
    [InlineData(10, 3, true)]
    public void Learning_costs_money_and_items(int coins, int herbs, bool isEnough)
    {
        // Career and ItemCost belong together by position. Career 1 is second, so the price is 10
        // coins and three of item 7.
        var arena = new Arena
        {
            ["ItemBase"] = """[{"Id": 7, "StackNum": 9}]""",
            ["PlayerSkillCost"] = """[{"SkillLevel": 1, "MoneyCost": 10, "Career": [4, 1], "ItemCost": ["8*1", "7*3"]}]"""
        };
        var ada = arena.Enter("ada");
        var hero = arena.Server.Players[0].Character!;
        hero.Goods.Earn(coins);
        hero.Goods.Add(arena.Server.Content!.Items[7], herbs);
        Learn(arena, ada, 2);
        // A refusal takes nothing: with 10 coins and 2 herbs, both amounts stay as they were.
        Assert.Equal(isEnough ? (true, 0, 0) : (false, coins, herbs), (hero.Skills.ContainsKey(2), (int)hero.Goods.Money, hero.Goods.Count(7)));
    }

    static void Learn(Arena arena, GameClient client, uint skill)
    {
        var request = new CG_Skill_learn();
        request.SetNSkillID(skill);
        client.Send(request, MessageID.PACKET_CG_SKILL_LEARN, fromScript: true);
        arena.Pass(0);
    }
}
