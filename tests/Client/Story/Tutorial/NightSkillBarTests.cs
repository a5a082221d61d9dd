/*
 * Builds the tutorial's skill bar from plain scene objects and checks which buttons it shows and
 * which skills its slots hold. The window stays inactive until the buttons and the rage sprite are
 * assigned, and is then activated and stepped once, so that the bar starts with complete fields.
 * The tests call the bar directly and read its buttons, its slots and the errors that the game
 * reported.
 */
using Engine;
using NewbieLogicScripts;
using WidgetKit;
using static NewBieSkillBarLogic;

/// <summary>Tests for the skill bar of the tutorial.</summary>
public sealed class NightSkillBarTests : IDisposable
{
    readonly NightWorld world;
    readonly NewBieSkillBarLogic bar;

    public NightSkillBarTests()
    {
        // One of the skills belongs to a different class.
        world = new NightWorld(null,
            ("PlayerSkill", $"[{string.Join(',', Enumerable.Range(40, 6).Select(static id => $$"""{ "SkillId": {{id}}, "SkillGroupID": {{id}}, "SkillIcon": "icon{{id}}" }"""))}]"),
            ("PlayerLearnSkill", """[{ "SkillId": 3, "LearnSkill": [40, 41, 42, 43, 45] }]"""));
        GameManager.gameManager.MethodManager.Init();
        var window = new SceneObject("bar") { Active = false };
        bar = window.Add<NewBieSkillBarLogic>();
        SceneObject Button(string name)
        {
            // Buttons start hidden, so one that is visible in a test was shown by the bar.
            var button = new SceneObject(name) { Active = false };
            button.Transform.SetParent(window.Transform, false);
            button.Add<Button>();
            return button;
        }
        (bar.m_Skill1Bt, bar.m_Skill2Bt, bar.m_Skill3Bt, bar.m_Skill4Bt) = (Button("Skill1Button"), Button("Skill2Button"), Button("Skill3Button"), Button("Skill4Button"));
        (bar.m_SkillAttackBt, bar.m_SkillBiSha1, bar.m_SideWays, bar.m_SkillQiBaoBt) = (Button("AttackButton"), Button("BiSha1Button"), Button("DodgeButton"), Button("QiBaoButton"));
        bar.m_nuqiSp = new SceneObject("rage").Add<Sprite>();
        window.Active = true;
        world.Game.Step();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void Buttons_appear_for_the_skills_of_the_profession()
    {
        // Skill 44 is missing from the learned skills, so slot 3 stays at -1 and the fourth button
        // stays hidden. Skill 45 is learned, but slot 11 is empty as well until it is opened
        // explicitly.
        Assert.Equal([41, 42, 43, -1, 40, -1], new[] { 0, 1, 2, 3, 8, 11 }.Select(slot => bar.MySkillBarInfo[slot].SkillIndex));
        Assert.Equal((true, false, false), (bar.m_Skill1Bt!.Active, bar.m_Skill4Bt!.Active, bar.m_SideWays!.Active));
        bar.OpenSkillBySkillButtonId(11);
        Assert.Equal((45, true), (bar.MySkillBarInfo[11].SkillIndex, bar.m_SideWays.Active));
        // Button 7 cannot be opened, which is reported as an error instead of being thrown.
        bar.OpenSkillBySkillButtonId(7);
        Assert.Contains(world.Game.TakeErrors(), static error => error.StartsWith("OpenSkillBySkillButtonId error"));
    }

    /// <param name="wasTreasure">Whether the treasure skill was available before.</param>
    /// <param name="finisher">Whether the button of the finisher is shown.</param>
    /// <param name="treasure">Whether the button of the treasure skill is shown.</param>
    [Theory]
    [InlineData(1999, false, false, false)]
    [InlineData(2000, false, true, false)]
    [InlineData(2000, true, false, true)]
    [InlineData(1000, true, false, true)]
    [InlineData(999, true, false, false)]
    public void Enough_rage_unlocks_the_finisher_or_the_treasure_skill(int rage, bool wasTreasure, bool finisher, bool treasure)
    {
        // The available treasure skill decides which limit applies. Without it, the finisher
        // appears from 2000 rage and not at 1999. With it, the treasure button stays from 1000 and
        // is hidden at 999, and even 2000 rage does not bring up the finisher.
        bar.ShowQiBaoButton(wasTreasure);
        NightWorld.Player.ragePoint = rage;
        bar.CheckBiShaAndQiBao();
        Assert.Equal((finisher, treasure), (bar.m_SkillBiSha1!.Active, bar.m_SkillQiBaoBt!.Active));
    }

    [Theory]
    [InlineData(500, 2000, 0.25f)]
    [InlineData(500, 0, 0f)]
    public void The_rage_bar_shows_the_current_share(int has, int max, float share)
    {
        // A share of 500 out of 2000 is 0.25. A maximum of 0 must give an empty bar, where a plain
        // division would give infinity.
        bar.ChangeRage(has, max);
        Assert.Equal(share, bar.m_nuqiSp!.FillAmount);
    }

    [Fact]
    public void The_guide_finds_its_buttons()
    {
        // Asking for a button has effects: the fourth button, hidden until now, is shown, and the
        // step of the guide is remembered as 5.
        Assert.Same(bar.m_Skill4Bt, bar.GetGuideObj((int)NewPlayerGuideEnum.Skill4));
        Assert.Equal((true, 5), (bar.m_Skill4Bt!.Active, bar.NewPlayerGuide_Step));
        // An unknown index gives null and an error, but leaves the remembered step alone.
        Assert.Null(bar.GetGuideObj(0));
        Assert.Equal(5, bar.NewPlayerGuide_Step);
        Assert.Contains(world.Game.TakeErrors(), static error => error.EndsWith("NewPlayerGuide index 0 is error"));
        // An index of -1 also gives null, but it replaces the remembered step, unlike 0.
        Assert.Null(bar.GetGuideObj(-1));
        Assert.Equal(-1, bar.NewPlayerGuide_Step);
    }
}
