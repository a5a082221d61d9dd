/*
 * Tests what a hit does to its target: state, balance, rage, combo, damage and death. Most tests
 * go through Strike, which starts a step of skill 1 and applies its hit to the target at once,
 * without waiting for the hit frame. Invalid_hit_messages_do_not_stop_the_fight instead passes
 * messages to the handler, as if the server had resolved the hit. The wolf stands three units in
 * front of the player and is created anew for each case.
 */
using Engine;
using Server.Tests.Combat;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for hits and their effects, resolved by the client or by the server.</summary>
public sealed class HitTests : IDisposable
{
    /// <summary>
    /// These are the ids of the rows in MethodMain. Group 1 lists them in ascending order without
    /// gaps, so an id minus Plain is the index of the step in the skill: Throws is 14 - 10 = 4. A
    /// new step has to keep that order.
    /// </summary>
    const int Plain = 10, ThrowsUnbalanced = 11, Fells = 12, FellsUnbalanced = 13, Throws = 14, BreaksGuard = 15, Pulls = 16, GoesByAttack = 17;
    const int Wolf = 20;

    /// <summary>
    /// HitType runs from 0 to 4 in the order of the first five constants. The Combohit rows for 1
    /// and 1000 have a huge increase, so that using either by mistake shows clearly in the damage.
    /// </summary>
    readonly FightWorld world = new(
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [10, 11, 12, 13, 14, 15, 16, 17] }]"""),
        ("MethodMain", """
            [{ "MethodId": 10, "GroupId": 1, "MethodFrame": 250, "HitType": 0, "HitFrame": 25, "HitPZ": 10, "HitComboNum": 3, "HitPhysicDamage": 100 },
             { "MethodId": 11, "GroupId": 1, "MethodFrame": 250, "HitType": 1, "HitFrame": 25 },
             { "MethodId": 12, "GroupId": 1, "MethodFrame": 250, "HitType": 2, "HitFrame": 25 },
             { "MethodId": 13, "GroupId": 1, "MethodFrame": 250, "HitType": 3, "HitFrame": 25 },
             { "MethodId": 14, "GroupId": 1, "MethodFrame": 250, "HitType": 4, "HitFrame": 25 },
             { "MethodId": 15, "GroupId": 1, "MethodFrame": 250, "HitType": 0, "HitFrame": 25, "BreakDef": 1 },
             { "MethodId": 16, "GroupId": 1, "MethodFrame": 250, "HitMoveFrame": 50, "HitMoveSpeedZ": -4, "HitMoveDirection": 3 },
             { "MethodId": 17, "GroupId": 1, "MethodFrame": 250, "HitPhysicDamageCent": 100 }]
            """),
        ("MethodTrigger", """[{ "TriggerId": 1, "ShortData": [1, 0, 5] }]"""),
        ("Combohit", """[{ "Id": 1, "DamageIncreaseCent": 9 }, { "Id": 2, "DamageIncreaseCent": 0.5 }, { "Id": 1000, "DamageIncreaseCent": 9 }]"""));

    readonly ClientCha wolf;

    public HitTests() => wolf = FightWorld.Monster(Wolf, 0f, 3f);

    ClientCha Player => world.Player;
    static ObjManager Registry => ObjManager.Instance;

    public void Dispose() => world.Dispose();

    /// <summary>Hits the wolf with the given step of the player's skill.</summary>
    bool Strike(int step) => Strike(Player, step, wolf);

    /// <summary>
    /// The skill is used without a target, and the struck character is passed only to the hit
    /// itself. currMethod must be read after UseSkill, because that call sets it. The result is
    /// that of the hit, which is false when the target blocks it.
    /// </summary>
    static bool Strike(ClientCha striker, int step, ClientCha struck)
    {
        Assert.True(striker.UseSkill(1, Quaternion.Identity, 0, step - Plain));
        return struck.SetBeAttack_Client(striker.currMethod, FightWorld.Models.GetTriggerByID(1)!);
    }

    /// <summary>A ThrowsUnbalanced hit throws normal monsters at any time, but bosses and players only when they are off balance.</summary>
    [Theory]
    [InlineData(Plain, false, false, RoleState.STATE_BEHIT)]
    [InlineData(Plain, false, true, RoleState.STATE_TRUE_BEHIT)]
    [InlineData(ThrowsUnbalanced, false, false, RoleState.STATE_FLOAT)]
    [InlineData(ThrowsUnbalanced, true, false, RoleState.STATE_BEHIT)]
    [InlineData(ThrowsUnbalanced, true, true, RoleState.STATE_FLOAT)]
    [InlineData(Fells, true, false, RoleState.STATE_HITDOWN)]
    [InlineData(FellsUnbalanced, false, false, RoleState.STATE_BEHIT)]
    [InlineData(FellsUnbalanced, false, true, RoleState.STATE_HITDOWN)]
    [InlineData(Throws, true, false, RoleState.STATE_FLOAT)]
    public void The_effect_of_a_hit_depends_on_its_target(int step, bool isBoss, bool offBalance, RoleState state)
    {
        wolf.bIsBoss = isBoss;
        // Adding 100 points at once unbalances the wolf before the blow, so the strike itself
        // meets a target that is already off balance.
        if (offBalance) wolf.ChangePZPoint_Client(100f);
        Assert.True(Strike(step));
        Assert.Equal(state, wolf.GetCurrStateType());
        // Characters that are thrown or knocked down face their attacker.
        if (state is RoleState.STATE_FLOAT or RoleState.STATE_HITDOWN) Assert.Equal(180f, wolf.chaRotation.Euler.y, 0.1f);
    }

    [Fact]
    public void A_boss_is_launched_in_the_same_way_as_on_the_server()
    {
        wolf.bIsBoss = true;
        // The blow is a step index, so Plain is added to get the id that Strike expects. The other
        // callbacks advance the fight by one skill frame and turn the wolf's state into a letter,
        // so that the whole flight can be compared with the expected course as a sequence.
        Assert.Equal(LaunchedMonster.Course, LaunchedMonster.Play(blow => Strike(Plain + blow), () => world.Step(), () => wolf.GetCurrStateType() switch
        {
            RoleState.STATE_FLOAT => 'f',
            RoleState.STATE_GROUND_STANDUP => 'l',
            _ => '.',
        }));
    }

    [Theory]
    [InlineData(Fells, RoleFlagType.HITDOWN)]
    [InlineData(Throws, RoleFlagType.FLOAT)]
    public void Characters_that_cannot_be_knocked_down_only_flinch(int step, RoleFlagType flag)
    {
        // With the flag off, the wolf must fall back to the ordinary flinch and also keep its
        // balance.
        wolf.EnableFlag(flag, false);
        Strike(step);
        Assert.Equal((RoleState.STATE_BEHIT, false), (wolf.GetCurrStateType(), wolf.IsPZ()));
    }

    [Fact]
    public void Characters_lose_their_balance_for_a_while()
    {
        // At 95 points a single Plain hit, with a HitPZ of 10, is enough to unbalance the wolf.
        // The points then return to 0, and the hit's HitComboNum of 3 is counted.
        wolf.pzPoint = 95f;
        Strike(Plain);
        Assert.Equal((true, 0f, 3), (wolf.IsPZ(), wolf.pzPoint, wolf.bePZComboHitNum));
        // After 48 steps of 0.1 seconds, 4.8 seconds have passed and the wolf is still off
        // balance. Three more make 5.1 seconds, so the effect must end in between.
        world.Game.Step(48, 0.1f);
        Assert.True(wolf.IsPZ());
        world.Game.Step(3, 0.1f);
        Assert.False(wolf.IsPZ());
    }

    [Fact]
    public void A_blocked_hit_does_no_damage_but_adds_rage()
    {
        var (health, place) = (wolf.hitPoint, wolf.Transform.Position);
        wolf.EnableFlag(RoleFlagType.INVINCIBLE_DEFEND, true);
        Assert.False(Strike(Plain));
        // The block keeps the health and causes no hit pause, but the rage and the balance points
        // still rise.
        Assert.Equal((health, 6f, 20f, 0f), (wolf.hitPoint, wolf.ragePoint, wolf.pzPoint, wolf.lockFrameTime));
        Assert.Equal((RoleState.STATE_DEF_BEHIT, place), (wolf.GetCurrStateType(), wolf.Transform.Position));
        // This step has BreakDef set, so it gets through although the wolf is still allowed to
        // block, and it leaves the wolf in the flinch of an unbalanced character.
        Assert.True(Strike(BreaksGuard));
        Assert.Equal((true, RoleState.STATE_TRUE_BEHIT), (wolf.attackBreakDef, wolf.GetCurrStateType()));
        Assert.True(wolf.hitPoint < health);
    }

    /// <summary>The target is 3 units away and is pulled at 4 units per second. Both characters have a radius of half a unit.</summary>
    [Fact]
    public void A_pull_ends_before_the_characters_meet()
    {
        // FightWorld.Monster already gives the wolf its radius, so only the player's is missing.
        Player.SetRadius(0.5f);
        Strike(Pulls);
        // The gap is 3 - 0.5 - 0.5 = 2 units, which takes 2 / 4 = 0.5 seconds. The 50 frames in
        // the table would last 2 seconds and pull the wolf 8 units, far past the player, so the
        // time has to be cut.
        Assert.InRange(wolf.forceMoveParam.totalTime, 0.3f, 0.5f);
        Assert.True(wolf.forceMoveParam.moveSpeed.y < 0f);
    }

    [Fact]
    public void A_combo_ends_when_it_is_too_long_or_too_slow()
    {
        // Each Plain hit counts 3: 98 + 3 = 101 is still shown, the next hit resets the count to
        // 0, and the one after that starts again at 3. At the end, 1.1 seconds without a hit also
        // clear it.
        Player.comboHitNum = 98;
        Strike(Plain);
        Assert.Equal(101, Player.comboHitNum);
        Strike(Plain);
        Assert.Equal(0, Player.comboHitNum);
        Strike(Plain);
        Assert.Equal(3, Player.comboHitNum);
        world.Game.Step(11, 0.1f);
        Assert.Equal(0, Player.comboHitNum);
    }

    [Theory]
    [InlineData(1, 100)]
    [InlineData(2, 150)]
    [InlineData(1000, 100)]
    public void Combos_increase_the_damage(int combo, int damage)
    {
        // The step deals 100 percent of the attack value, so an attack of 100 gives 100. A combo
        // of 2 adds half of that, 100 * 1.5 = 150. If the rows for 1 or 1000 were applied, the
        // result would be 1000.
        Assert.True(Player.UseSkill(1, Quaternion.Identity, 0, GoesByAttack - Plain));
        Player.SetChaAtb((int)CharAtb.ChgAtb_AP, 100, false);
        // The count is set directly and no hit is made, because a hit would change the combo
        // before the damage is calculated.
        Player.comboHitNum = combo;
        Assert.Equal(damage, wolf.CaculateSkillDamage(Player.currMethod));
        Assert.Equal(damage > 100, wolf.attackDoubleHit);
    }

    [Fact]
    public void Hits_resolved_by_the_client_do_not_kill_the_player()
    {
        wolf.SetChaAtb((int)CharAtb.ChgAtb_HP, 50, false);
        Player.SetChaAtb((int)CharAtb.ChgAtb_MaxHP, 1001, false);
        // A Plain hit does 100 damage, so 50 points would not survive it. The player ends up with
        // 500 instead, which is half of 1001 rounded down.
        Player.SetChaAtb((int)CharAtb.ChgAtb_HP, 50, false);
        var bear = FightWorld.Monster(Wolf + 1, 2f, 2f);
        Strike(bear, Plain, Player);
        Assert.Equal((500f, false), (Player.hitPoint, Player.IsDie()));
        // The wolf must be the current target, or its death would not have to select another one.
        Player.SendTargetChaID(Wolf);
        Strike(Plain);
        Assert.True(wolf.IsDie());
        // Another enemy nearby becomes the target.
        Assert.Equal((null, Wolf + 1), (Registry.GetObj(Wolf), Player.GetTargetChaID()));
        // A second hit in the same frame finds the target already dead.
        Strike(Plain);
        Assert.True(wolf.IsDie());
    }

    /// <summary>
    /// The defaults describe a valid hit of the player on the wolf, so a test can spoil one value
    /// at a time and knows which one it is testing.
    /// </summary>
    static GC_AttackImpact Impact(uint damage = 10, uint striker = MovementWorld.PlayerId, uint struck = Wolf, uint result = 0, uint combo = 1, uint step = Plain) => new()
    {
        NDamageNumber = damage, NSrcID = striker, NDesID = struck, NAttckType = result, NComboHitNumber = combo, NMethodMainID = step, NAttackDir = 11570,
    };

    /// <summary>Sends hits on dead or missing characters, hits with unknown steps, and hits with invalid values.</summary>
    [Fact]
    public void Invalid_hit_messages_do_not_stop_the_fight()
    {
        var dead = FightWorld.Monster(Wolf + 1, 2f, 2f);
        // The dead bear stays registered, so the message about it reaches a real character that
        // must remain in STATE_DIE.
        dead.SetDie(true, false);
        GC_AttackImpact[] messages =
        [
            Impact(damage: uint.MaxValue), Impact(striker: 9999), Impact(struck: 9999), Impact(struck: uint.MaxValue), Impact(struck: Wolf + 1),
            Impact(result: uint.MaxValue), Impact(combo: uint.MaxValue), Impact(step: 9999), Impact(step: uint.MaxValue), new(),
        ];
        // Repeating the ten messages 300 times gives 3000 calls. Each must report success, and
        // only two errors may be logged in total, so a repeated fault must not fill the log.
        for (var round = 0; round < 300; round++)
            foreach (var message in messages) Assert.Equal(2u, new GC_ATTACKIMPACTHandler().Execute(message));
        Assert.Equal(2, world.Game.TakeErrors().Length);
        Assert.Equal((RoleState.STATE_DIE, 1600f), (dead.GetCurrStateType(), wolf.hitPoint));
        // The result is a set of bits. 4 | 16 = 20 combines two of them, so both flags must be set
        // while the guard break stays off.
        new GC_ATTACKIMPACTHandler().Execute(Impact(result: 4 | 16));
        Assert.Equal((true, true, false), (wolf.attackDef, wolf.attackCrit, wolf.attackBreakDef));
    }
}
