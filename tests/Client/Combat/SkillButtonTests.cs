/*
 * Drives the player control with buttons, keys, joystick clicks and target scans, and checks which
 * skill group it requests and in which direction. The nested Fighter stands in for the player's
 * character and notes each request, while Scan returns a fixed list of characters in place of a
 * real search. The control is switched off during normal frames and called by hand, so that each
 * request can be counted. Skills are added as table rows, which are reloaded after each change.
 */
using Engine;
using static GlobalDefine;

/// <summary>Tests for skill buttons and keys. The character in these tests records each requested skill and rejects it.</summary>
public sealed class SkillButtonTests : IDisposable
{
    const int Enemy = 20, Other = 21;

    readonly MovementWorld world = new();
    readonly Fighter fighter;
    readonly List<string> skills = [];

    public SkillButtonTests()
    {
        fighter = Character<Fighter>(9, 2, 50f);
        // Disable the player control, which would otherwise move the player every frame. The tests update it themselves.
        Control.bIsInUse = false;
        Control.clientCha = fighter;
    }

    PlayerControl Control => world.Control;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Characters share x = 50 and differ only in z, so directions between them run along z.
    /// Different group numbers make them enemies.
    /// </summary>
    static T Character<T>(int id, int group, float z) where T : ClientCha, new()
    {
        var cha = MovementWorld.Create<T>(id, ClientChaType.ClientCha_NPC, 50f, z);
        cha.GetGroup = group;
        return cha;
    }

    /// <summary>The number 4 stands for a different skill depending on the type of button. The retry must use the same skill as the first attempt.</summary>
    [Theory]
    [InlineData("slot", 104)]
    [InlineData("skill", 204)]
    [InlineData("list", 304)]
    public void A_rejected_skill_is_retried_for_a_moment(string place, int group)
    {
        // The three meanings of 4 get different groups: slot 4 leads to 104, skill 4 to 204, and
        // the fighter's own list to 300 + 4 = 304.
        AddToBar(4, 104);
        AddSkill(4, 204);
        Func<int, bool, bool, Vector3, bool> press = place switch { "slot" => Control.OnSkillButton, "skill" => Control.OnNewBieSkillButton, _ => Control.OnTestSkillButton };

        Assert.False(press(4, false, false, Vector3.Forward));
        // Retries happen in the fixed step and need the control in use, which the constructor has
        // switched off.
        Control.bIsInUse = true;
        for (var i = 0; i < 10; i++) Control.OnFixedStep();
        // The first attempt is included in the count. Ten steps bring only a few retries, and the
        // index of -1 below shows that the control has given up.
        Assert.InRange(fighter.Requests.Count, 5, 6);
        Assert.All(fighter.Requests, asked => Assert.Equal(group, asked));
        Assert.Equal(-1, Control.needReuseSkillIndex);
    }

    [Theory]
    [InlineData(KeyBoardManager.keyIndexEnum.SKILL_CONFIG_1, 0)]
    [InlineData(KeyBoardManager.keyIndexEnum.SKILL_CONFIG_8, 7)]
    [InlineData(KeyBoardManager.keyIndexEnum.SKILL_NORMAL_ATTACK, 8)]
    [InlineData(KeyBoardManager.keyIndexEnum.SKILL_QIBAO_BISHA, 10)]
    [InlineData(KeyBoardManager.keyIndexEnum.SKILL_SIDEWAY, 11)]
    public void A_held_key_uses_the_skill_in_its_slot_and_shows_one_error(KeyBoardManager.keyIndexEnum key, int slot)
    {
        AddToBar(slot, 100);
        world.Game.Tables["StrDictionary"] = """[{ "Id": 6340, "StrDictionary": "Not enough mana" }]""";
        GCGame.Table.TableManager.Reset();
        // Replaces the notice window with a counter. The fighter reports too little mana, so each
        // failed use could add a notice.
        LuaManager.GetInstance().DoString("notices = 0 UICenterNoticeLogic = { AddStrNotice = function() notices = notices + 1 end }");
        KeyBoardManager.Instance().CleanKeyDatas();
        KeyBoardManager.Instance().SetKeyData((int)key, 'k');

        InputFeed.KeyDown('k');
        for (var i = 0; i < 3; i++)
        {
            world.Game.Step();
            // The control is in use only for this call. Otherwise the game's own step would handle
            // the held key too and double the requests.
            Control.bIsInUse = true;
            Control.UpdateKeyBoard(Clock.Delta);
            Control.bIsInUse = false;
        }
        InputFeed.KeyUp('k');
        Assert.Equal([100, 100, 100], fighter.Requests);
        Assert.Equal(1, LuaManager.GetInstance().DoString<int>("return notices"));
    }

    /// <summary>Puts a skill into a slot of the skill bar.</summary>
    void AddToBar(int slot, int group)
    {
        // The id is the same on each call, so a test can fill only one slot this way.
        const int skill = 40;
        AddSkill(skill, group);
        world.Data.SkillManager.OwnSkillInfo[slot] = skill;
    }

    void AddSkill(int id, int group)
    {
        // Rows are collected because the table is written as a whole. Writing only the new row
        // would drop the skills added before.
        skills.Add($$"""{ "SkillId": {{id}}, "SkillGroupID": {{group}} }""");
        world.Game.Tables["PlayerSkill"] = $"[{string.Join(',', skills)}]";
        GCGame.Table.TableManager.Reset();
    }

    /// <summary>
    /// A double click dodges towards the clicked side of the joystick. Near the centre, it dodges in the direction that the player is facing.
    /// </summary>
    [Theory]
    [InlineData(40f, 0f, 1f, 0f)]
    [InlineData(0f, -40f, 0f, -1f)]
    [InlineData(1f, 0f, 0f, 1f)]
    public void A_double_click_on_the_joystick_is_a_sidestep(float x, float y, float toX, float toZ)
    {
        var middle = new Vector2(600f, 300f);
        var camera = UIManager.Instance!.UICamera!.Camera;
        camera.OrthographicSize = 1f;
        var ring = new SceneObject("ring") { Layer = Layers.Number("UIBase") };
        ring.Transform.SetParent(UIManager.Instance.Transform, false);
        ring.Transform.Position = camera.ScreenToWorld(new Vector3(middle.x, middle.y, 1f));
        ring.Add<BoxCollider>().Size = new Vector3(200f, 200f, 1f);
        ring.Add<WidgetKit.Sprite>();
        ring.Add<UIJoyStick>().targetSprites = ring;
        AddToBar(11, 150);
        // Lets the new ring start up before it is clicked.
        world.Game.Step(2);

        for (var i = 0; i < 2; i++) world.Game.Run.Tap(middle + new Vector2(x, y));
        Assert.Equal([150], fighter.Requests);
        // Rounding reduces the direction to whole axes. The click 1 beside the centre gives (0,
        // 1), the way the player faces, and not the clicked side.
        Assert.Equal((toX, toZ), (MathF.Round(fighter.Direction.x), MathF.Round(fighter.Direction.z)));
    }

    // The distance of the selected enemy, the characters found in front of and around the player, the expected target, and the number of scans.
    [Theory]
    [InlineData(5f, new int[0], new int[0], Enemy, 0)]
    [InlineData(7f, new[] { Other, Enemy }, new int[0], Enemy, 1)]
    [InlineData(7f, new[] { Other }, new[] { Enemy }, Other, 1)]
    [InlineData(7f, new int[0], new[] { Other }, Other, 2)]
    [InlineData(7f, new int[0], new int[0], Enemy, 2)]
    public void A_skill_is_aimed_at_an_enemy(float distance, int[] ahead, int[] around, int expected, int scans)
    {
        Character<ClientCha>(Enemy, 3, 50f + distance);
        // This enemy stands 4 behind the player, so aiming at it gives a z of -4.
        Character<ClientCha>(Other, 3, 46f);
        fighter.SetTargetChaID(Enemy);
        var (sector, circle) = (new Scan(ahead), new Scan(around));
        (Control.scanSector, Control.scanCircle) = (sector, circle);
        // A selected enemy at 5 is near enough to need no scan. At 7 the sector is scanned first,
        // and the circle only if the sector is empty. The selected enemy is kept if it is among
        // those found, even behind a closer one, or if nobody is found.
        var direction = Control.GetUseSkillDirection(1, true);
        Assert.Equal((expected, scans), (fighter.GetTargetChaID(), sector.Count + circle.Count));
        Assert.Equal(expected == Enemy ? distance : -4f, direction.z, 0.01f);
        Assert.Equal(Vector3.Forward, Control.GetUseSkillDirection(1, false));
    }

    /// <summary>
    /// Allows each skill but rejects it when sent, so that the control reaches the request and then
    /// has a reason to retry.
    /// </summary>
    sealed class Fighter : ClientCha
    {
        public readonly List<int> Requests = [];
        public Vector3 Direction;
        public override bool CanUseSkill(int group, bool ignoreInterrupt) => true;
        public override bool IsUseSkillManaPointOk(int group) => false;
        public override int GetMethodGroupIDByIndex(int index) => 300 + index;

        public override bool SendSkill(int group, Vector3 direction, int targetId, int step)
        {
            Requests.Add(group);
            Direction = direction;
            return false;
        }
    }

    /// <summary>
    /// The shape given to the base class has no effect, because the search itself is overridden.
    /// </summary>
    sealed class Scan(int[] found) : TargetScan(Enemy_Filter.Instance, new Circle_Scaner(Vector3.Zero, 15f, 0f), null!)
    {
        public int Count;

        public override bool ScanTarget()
        {
            Count++;
            // The length says how many entries count. With an empty list it is 0, although the
            // method still returns true.
            scanedTargetLength = found.Length;
            // The index serves as the distance, so the order of the list decides who is closest.
            // The characters must exist before the scan.
            for (var i = 0; i < found.Length; i++) scanedTarget[i] = new ScanedTarget { targetCha = ObjManager.Instance.GetObj(found[i])!, sqrDistance = i };
            closestTarget = scanedTarget[0];
            return true;
        }
    }
}
