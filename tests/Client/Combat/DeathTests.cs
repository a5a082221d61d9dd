/*
 * Checks what happens to a monster or the player from the moment of death until the body is
 * revived or removed. The constructor puts a wolf three units in front of the player in a fight
 * that the client resolves, and gives it the model whose weapon is the sword. The tests then call
 * the death and revival methods directly, or feed revive messages to the handler, and read the
 * state back from the character. Tests about thrown bodies call AddRagdoll before the death,
 * because the weapon has to be in the hand before it can come loose.
 */
using Engine;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for death, revival, and the reuse of dead characters.</summary>
public sealed class DeathTests : IDisposable
{
    /// <summary>
    /// Wolf is an object id, while Dissolving is the Id of the RoleAttr row that has DeadDissolve
    /// set.
    /// </summary>
    const int Wolf = 20, Dissolving = 2;

    /// <summary>
    /// The hanging point "sword" of model 3 is the name that AddRagdoll gives to the weapon object,
    /// so the two must change together. Step 10 supplies the force for the thrown body.
    /// </summary>
    readonly FightWorld world = new(
        ("RoleAttr", """[{ "Id": 1 }, { "Id": 2, "DeadDissolve": 1 }]"""),
        ("RoleModel", """[{ "Id": 3, "WeaponHangingPoint": "sword" }]"""),
        ("MethodMain", """[{ "MethodId": 10, "HitForceZ": 100 }]"""));

    readonly ClientCha wolf;

    public DeathTests()
    {
        wolf = FightWorld.Monster(Wolf, 0f, 3f);
        wolf.objModelID = 3;
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Characters thrown into the air fall to the ground before they lie down. Characters that are already dead when they come into view keep their
    /// state, because they are lying down from the start.
    /// </summary>
    [Theory]
    [InlineData(RoleState.STATE_IDLE, false, RoleState.STATE_DIE)]
    [InlineData(RoleState.STATE_FLOAT, false, RoleState.STATE_FLOAT)]
    [InlineData(RoleState.STATE_HITDOWN, false, RoleState.STATE_HITDOWN)]
    [InlineData(RoleState.STATE_IDLE, true, RoleState.STATE_IDLE)]
    public void Dead_characters_lie_down(RoleState before, bool wasDead, RoleState after)
    {
        ClientCha? reported = null;
        wolf.onDeadDelegate += dead => reported = dead;
        wolf.stateManager!.ChangeState(before, 1f, true);
        wolf.SetDie(true, wasDead);
        // The delegate has to fire for each death that happens in view, including the two airborne
        // cases where the state does not change yet. It must stay silent when wasDead is true.
        Assert.Equal((after, !wasDead), (wolf.GetCurrStateType(), reported != null));
    }

    [Theory]
    [InlineData(Wolf, 0, true)]
    [InlineData(Wolf, 1, false)]
    [InlineData(MovementWorld.PlayerId, 0, false)]
    public void Revived_characters_stand_up_and_can_act(int id, uint type, bool staysDead)
    {
        var cha = ObjManager.Instance.GetObj(id)!;
        // Nothing has killed the character before this. The message with NIsDing set must by
        // itself put a living character into STATE_DIE and take away its ability to move.
        new GC_CHAR_REVIVEHandler().Execute(new GC_Char_Revive { NID = id, NIsDing = 1 });
        Assert.Equal((RoleState.STATE_DIE, false), (cha.GetCurrStateType(), cha.IsEnbleFlag(RoleFlagType.MOVE)));
        // NIsDing is left at 0 here, so the type decides. Type 0 brings back the player but leaves
        // the monster dead, and type 1 brings back the monster.
        new GC_CHAR_REVIVEHandler().Execute(new GC_Char_Revive { NID = id, NType = (int)type });
        AssertStands();
        // A model that loads later starts in the last state sent by the server.
        cha.InitStateManager((int)cha.stateBeforeInit, 0f);
        AssertStands();

        void AssertStands() => Assert.Equal((staysDead, staysDead ? RoleState.STATE_DIE : RoleState.STATE_IDLE, !staysDead),
            (cha.IsDie(), cha.GetCurrStateType(), cha.IsEnbleFlag(RoleFlagType.USESKILL)));
    }

    [Fact]
    public void Revived_characters_have_a_shadow_again()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        wolf.InitMaterialEffectController(false);
        wolf.materialeffectController!.bCanUseShadow = true;
        wolf.materialeffectController.SetQualityLevel(QualityLevel.Medium);
        // The spot is looked up once while it is visible, so both checks below read the same
        // object being switched off and on.
        var spot = wolf.Transform.Find("SimpleShadowPanelObject")!.Object;
        wolf.SetDie(true, false);
        Assert.False(spot.Active);
        wolf.QuotaRevive();
        Assert.True(spot.Active);
    }

    /// <summary>
    /// The expected times add up from 1 second for a plain body, 1.5 more for a role that dissolves
    /// and 1 more for a thrown body: 1 + 1.5 + 1 = 3.5 when both apply.
    /// </summary>
    [Theory]
    [InlineData(1, false, 1f)]
    [InlineData(Dissolving, false, 2.5f)]
    [InlineData(1, true, 2f)]
    [InlineData(Dissolving, true, 3.5f)]
    public void Dead_bodies_stay_for_a_while(int role, bool isThrown, float seconds)
    {
        wolf.objAttrID = role;
        if (isThrown) AddRagdoll();
        Assert.Equal(seconds, wolf.GetDestroyDelayTime());
    }

    /// <summary>The name plate disappears a second after death, when the object may have been reused for another character.</summary>
    [Fact]
    public void Delayed_calls_for_a_dead_character_do_not_affect_the_next_one()
    {
        wolf.SetDie(true, false);
        // Without this check the last one would also pass if the death had never scheduled a call.
        Assert.True(wolf.IsCallPending(nameof(ClientCha.DeadHideHeadInfo)));
        ObjManager.Instance.RemoveObj(Wolf, 0f);
        Assert.False(wolf.IsCallPending());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_thrown_body_gets_its_weapon_back(bool isRevived)
    {
        var (hand, sword) = AddRagdoll();
        wolf.SetDie(true, false);
        wolf.HandleDeadFloat(FightWorld.Models.GetModelMethodMainByID(10), Vector3.Forward);
        Assert.Equal((true, wolf.Transform), (wolf.isDeadFloating, sword.Parent));
        // Moving the loose sword makes the last check meaningful: putting it back under the hand
        // is not enough, its local position must be restored as well.
        sword.Position += Vector3.Up;
        // Revival and removal are the two ways in which the same object goes back into use, and
        // both have to undo the throw.
        if (isRevived) wolf.QuotaRevive();
        else ObjManager.Instance.RemoveObj(Wolf, 0f);
        Assert.Equal((hand, Vector3.Right), (sword.Parent, sword.LocalPosition));
    }

    /// <summary>Gives the wolf a ragdoll and a sword in its hand.</summary>
    (Transform Hand, Transform Sword) AddRagdoll()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        SceneObject hand = new("hand"), sword = new("sword");
        hand.Add<Body>().Kinematic = true;
        hand.Transform.SetParent(wolf.Transform, false);
        sword.Transform.SetParent(hand.Transform, false);
        // This offset is the local position that A_thrown_body_gets_its_weapon_back expects at the
        // end.
        sword.Transform.LocalPosition = Vector3.Right;
        wolf.bIsDeadFloat = true;
        wolf.ragdollEnabler = wolf.Object.Add<RagdollEnabler>();
        return (hand.Transform, sword.Transform);
    }
}
