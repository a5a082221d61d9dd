/*
 * Checks two decisions of the player's control: how it repeats a refused skill and at whom it
 * aims. The control runs against a Fighter that notes and refuses each skill, and against Scans
 * that find a given list of characters and count their calls. The characters stand at x = 50, so
 * only z differs between them.
 */
using Engine;
using static GlobalDefine;

/// <summary>What the skill buttons ask of the character, who refuses everything here.</summary>
public sealed class SkillButtonTests : IDisposable
{
    const int Enemy = 20, Other = 21;

    readonly MovementWorld world = new();
    readonly Fighter fighter;

    public SkillButtonTests()
    {
        fighter = Character<Fighter>(9, 2, 50f);
        // Frames would move the player on: the tests step the control themselves.
        Control.bIsInUse = false;
        Control.clientCha = fighter;
    }

    PlayerControl Control => world.Control;

    public void Dispose() => world.Dispose();

    static T Character<T>(int id, int group, float z) where T : ClientCha, new()
    {
        var cha = MovementWorld.Create<T>(id, ClientChaType.ClientCha_NPC, 50f, z);
        cha.GetGroup = group;
        return cha;
    }

    /// <summary>The number 4 means another skill in each place; so it must in the retry.</summary>
    [Theory]
    [InlineData("slot", 104)]
    [InlineData("skill", 204)]
    [InlineData("list", 304)]
    public void A_refused_press_is_tried_again_for_a_moment_as_what_it_was(string place, int group)
    {
        // The slot looks up its skill first: 4 gives skill 40 and so group 104. The skill button
        // takes 4 as the skill itself, group 204. The list asks the fighter, who answers 300 + 4.
        var skills = GameManager.gameManager.MethodManager.modelPlayerSkillPool;
        skills[40] = new ModelPlayerSkill { skillID = 40, skillGroupID = 104 };
        skills[4] = new ModelPlayerSkill { skillID = 4, skillGroupID = 204 };
        world.Data.SkillManager.OwnSkillInfo[4] = 40;
        Func<int, bool, bool, Vector3, bool> press = place switch { "slot" => Control.OnSkillButton, "skill" => Control.OnNewBieSkillButton, _ => Control.OnTestSkillButton };

        Assert.False(press(4, false, false, Vector3.Forward));
        Control.bIsInUse = true;
        for (var i = 0; i < 10; i++) Control.OnFixedStep();
        // The first press is counted too, so four or five retries fall within the ten fixed steps.
        // The index of -1 means that none is pending any more.
        Assert.InRange(fighter.Asked.Count, 5, 6);
        Assert.All(fighter.Asked, asked => Assert.Equal(group, asked));
        Assert.Equal(-1, Control.needReuseSkillIndex);
    }

    // How far the chosen enemy stands, whom the scans find before the player and around him, at whom the skill goes, and how many scans that took.
    [Theory]
    [InlineData(5f, new int[0], new int[0], Enemy, 0)]
    [InlineData(7f, new[] { Other, Enemy }, new int[0], Enemy, 1)]
    [InlineData(7f, new[] { Other }, new[] { Enemy }, Other, 1)]
    [InlineData(7f, new int[0], new[] { Other }, Other, 2)]
    [InlineData(7f, new int[0], new int[0], Enemy, 2)]
    public void A_skill_goes_at_an_enemy(float distance, int[] ahead, int[] around, int expected, int scans)
    {
        // Enemy stands ahead of the player by the distance and Other behind, at 46 - 50 = -4.
        Character<ClientCha>(Enemy, 3, 50f + distance);
        Character<ClientCha>(Other, 3, 46f);
        fighter.SetTargetChaID(Enemy);
        // At 5 the chosen enemy is taken without a scan. At 7 the sector is asked first, and the
        // circle only if the sector finds nobody. The chosen enemy is preferred to a closer one,
        // and kept if both scans are empty.
        var (sector, circle) = (new Scan(ahead), new Scan(around));
        (Control.scanSector, Control.scanCircle) = (sector, circle);
        var way = Control.GetUseSkillDirection(1, true);
        Assert.Equal((expected, scans), (fighter.GetTargetChaID(), sector.Count + circle.Count));
        Assert.Equal(expected == Enemy ? distance : -4f, way.z, 0.01f);
        // With false the skill goes straight ahead, although a target is chosen.
        Assert.Equal(Vector3.Forward, Control.GetUseSkillDirection(1, false));
    }

    sealed class Fighter : ClientCha
    {
        public readonly List<int> Asked = [];
        /// <summary>
        /// Lets each press get as far as SendSkill, where it is refused.
        /// </summary>
        public override bool CanUseSkill(int group, bool ignoreInterrupt) => true;
        public override int GetMethodGroupIDByIndex(int index) => 300 + index;

        public override bool SendSkill(int group, Vector3 direction, int targetId, int step)
        {
            Asked.Add(group);
            return false;
        }
    }

    sealed class Scan(int[] found) : TargetScan(Enemy_Filter.Instance, new Circle_Scaner(Vector3.Zero, 15f, 0f), null!)
    {
        public int Count;

        public override bool ScanTarget()
        {
            Count++;
            scanedTargetLength = found.Length;
            // The first id given becomes the closest target. Without ids the length is 0, but the
            // result is still true.
            for (var i = 0; i < found.Length; i++) scanedTarget[i] = new ScanedTarget(ObjManager.Instance.GetObj(found[i])!, i);
            closestTarget = scanedTarget[0];
            return true;
        }
    }
}
