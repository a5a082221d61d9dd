using Engine;
using GCGame.Table;
using static GlobalDefine;

// Bodies that are thrown or shattered by the final hit.
public partial class ClientCha
{
    const float BreakUpSeconds = 2f, MinThrow = 0.8f, MaxThrow = 2f, FastestSpin = 200f;

    static readonly int thrownLayer = Layers.Number("CollisionCha");

    /// <summary>The state of a body before it was thrown. It is restored before the character is used again.</summary>
    sealed record BeforeFlight(int Layer, WeaponInHand? Weapon);

    sealed class WeaponInHand(Transform weapon)
    {
        readonly Transform? hand = weapon.Parent;
        readonly Vector3 position = weapon.LocalPosition, scale = weapon.LocalScale;
        readonly Quaternion rotation = weapon.LocalRotation;

        /// <summary>Puts the weapon back in the hand, unless either of them has been destroyed by a model change.</summary>
        public void PutBack()
        {
            if (weapon == null || hand == null) return;
            weapon.SetParent(hand, false);
            weapon.SetLocal(position, rotation, scale);
        }
    }

    /// <summary>Whether the body would be thrown if the character died now.</summary>
    public bool IsDeadFloat() => bIsDeadFloat && EngineEffectsInterface.IsRagdollEnable() && isNeedShowInCamera() && GetInTree<Body>() != null;

    /// <summary>Shatters or throws the body, depending on the final hit.</summary>
    /// <returns>The time until the body is removed, in seconds.</returns>
    float FallBy(MethodBase? method)
    {
        if (method?.GetModelMethodMainCopyFirst() is { hitDeadType: HitDeadType.HITDEADTYPE_BREAKUP } && attackCrit && Dice.Range(1, 101) <= DEAD_BREAK_UP_RANDNUM)
        {
            HandleDeadBreakUp();
            return 0f;
        }
        var stays = GetDestroyDelayTime();
        HandleDeadFloat_Client(method);
        return stays;
    }

    public void HandleDeadBreakUp()
    {
        var place = GlobalFunction.FindClientChaChildByName(this, "HitPos", false).Lives(out var middle) ? middle : transCached;
        PlayInWorld(DEAD_BREAK_UP_EFFECTID, place, place.Rotation, BreakUpSeconds);
    }

    public void HandleDeadFloat_Client(MethodBase? method)
    {
        if (method?.GetModelMethodMainCopyFirst() is not { } blow) return;
        HandleDeadFloat(blow, GetHitMoveSpeed(method, new Vector3(blow.hitMove.moveSpeed.x, 0f, blow.hitMove.moveSpeed.y)).Normalised);
    }

    /// <summary>Throws the body as a ragdoll.</summary>
    public void HandleDeadFloat(ModelMethodMain? blow, Vector3 direction)
    {
        if (blow is null || blow.hitForceZ == 0f || ragdollEnabler == null || !IsDeadFloat()) return;
        ragdollEnabler.ActivateRagdoll();
        if (animationController != null) animationController.EnableAnimation(false);
        direction = direction.Normalised;
        var turn = Quaternion.Look(direction) * blow.hitTorque;
        foreach (var body in Object.GetAllInTree<Body>())
        {
            var strength = Dice.Range(MinThrow, MaxThrow);
            body.MaximumSpin = FastestSpin;
            body.Force((direction * blow.hitForceZ + Vector3.Up * blow.hitForceY) * strength);
            body.Torque(turn * strength);
        }
        ofHits.beforeFlight ??= new BeforeFlight(Object.Layer, LoseWeapon());
        Object.SetLayer(thrownLayer, true);
        m_MaterialeffectController?.DisableSimpleShadow();
        isDeadFloating = true;
    }

    WeaponInHand? LoseWeapon()
    {
        if (TableManager.GetRoleModelByID(GetObjModelIDIncludeChangeModel(), 0) is not { WeaponHangingPoint: { Length: > 0 } name }
            || !GlobalFunction.FindClientChaChildByName(this, name, false).Lives(out var weapon)) return null;
        var held = new WeaponInHand(weapon);
        weapon.SetParent(transCached, true);
        return held;
    }

    /// <summary>Restores a thrown body so that the character can stand again.</summary>
    public void EndDeadFloat()
    {
        if (ofHits.beforeFlight is not { } before) return;
        ofHits.beforeFlight = null;
        if (ragdollEnabler != null) ragdollEnabler.DeactiveRagdoll();
        if (animationController != null) animationController.EnableAnimation(true);
        before.Weapon?.PutBack();
        Object.SetLayer(before.Layer, true);
    }
}
