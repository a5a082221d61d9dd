/*
 * Updates a character once per frame, unless it is IsNone. OnFrame splits the time: the state
 * machine and forced moves only get what a hit pause leaves over, while buffs, casts, turning and
 * shaking get the whole frame. SetLockFrameTime and SetCollisionShake merely store a duration,
 * which the following frames use up. OnFrameEnd then finishes the path finder's frame and checks
 * the visibility.
 */
using Engine;
using static GlobalDefine;

public partial class ClientCha
{
    const float SmallestScale = 0.1f;

    /// <summary>The rotation that the model turns towards.</summary>
    public Quaternion chaRotation = Quaternion.Identity;

    /// <summary>
    /// The direction of the current step, and the position in the previous frame. At the end of the update, the direction becomes the movement since
    /// the previous frame.
    /// </summary>
    public Vector3 moveDir, lastFramePosition;

    /// <summary>How much longer a hit pauses the character, in seconds.</summary>
    public float lockFrameTime;
    public float collisionShakeCurrTime, collisionShakeTotalTime;
    public Vector3 collisionShakeDirection, collisionShakeOffset;

    public override void OnFrame()
    {
        if (IsNone) return;
        var delta = Clock.Delta;
        // With a pause of 0.05 and frames of 0.03 seconds, the first frame gives -0.02: UpdateLock
        // is skipped and 0.02 of the pause remain. The second gives 0.01, which goes to
        // UpdateLock, and the pause is over.
        var rest = delta - lockFrameTime;
        lockFrameTime = MathF.Max(0f, -rest);
        if (rest > 0f) UpdateLock(rest);
        UpdateNoLock(delta);
    }

    public override void OnFrameEnd()
    {
        if (IsNone) return;
        mPathFinder?.OnFrameEnd();
        CheckVisible();
    }

    /// <summary>Updates everything that stands still while a hit pauses the character.</summary>
    void UpdateLock(float delta)
    {
        stateManager?.OnUpdate(delta);
        UpdateForceMove(delta);
    }

    void UpdateNoLock(float delta)
    {
        if (IsOtherPlayer)
        {
            if (IsEnbleFlag(RoleFlagType.MOVE)) UpdateNetAsynOtherPlayer();
            CarryOutModelCommand();
        }
        if (GetIsModelShow())
        {
            if (m_MaterialeffectController != null) m_MaterialeffectController.Update();
            buffManager?.OnUpdate(delta);
            castManager?.OnUpdate(delta);
        }
        else
        {
            buffManager?.PassTime(delta);
        }
        speechBubbleManager?.OnUpdate(delta);
        if (bMainPlayer) UpdateComboHit(delta);
        UpdateBeAttackFlash(delta);
        UpdateChaTarget(delta);
        UpdateChaRotation(delta);
        // The offset has to be drawn before UpdateChaLocalPosition, which applies it in the same
        // frame.
        UpdateCollisionShake(delta);
        UpdateChaLocalPosition();
        UpdatePartnerPosition(delta);
        var at = transCached.Position;
        moveDir = at - lastFramePosition;
        lastFramePosition = at;
    }

    void CarryOutModelCommand()
    {
        if (ModelCommand is not (ModelCommandType.ShowCommand or ModelCommandType.HideCommand) || !IsInScene) return;
        // The command stays until HideOrShowModel reports success, so a failed attempt is repeated
        // in the next frame.
        if (HideOrShowModel(ModelCommand == ModelCommandType.ShowCommand)) ModelCommand = ModelCommandType.None;
    }

    public void SetLockFrameTime(float seconds)
    {
        if (seconds <= 0f) return;
        // A new pause replaces the remaining one instead of adding to it, even if the remaining
        // one is longer.
        lockFrameTime = seconds;
        if (animationController != null) animationController.SetLockFrameTime(seconds);
        currMethod?.SetLockFrameTime(seconds);
    }

    /// <summary>
    /// A mount without a rotation speed of its own turns as fast as its rider.
    /// </summary>
    public float GetRotationVel() => mountManager is { isOnMount: true, RotationSpeed: > 0f } mount ? mount.RotationSpeed : chaRotationVel;

    void UpdateChaRotation(float delta)
    {
        var transform = transCached;
        if (isClickNpc || Quaternion.Angle(transform.Rotation, chaRotation) <= 0f) return;
        // The speed is per second, so the step depends on the frame time: 1500 over 0.02 seconds
        // allows a turn of up to 30 degrees.
        transform.Rotation = Quaternion.RotateTowards(transform.Rotation, chaRotation, GetRotationVel() * delta);
    }

    public void SetCollisionShake(Vector3 direction, float time)
    {
        if (!IsEnbleFlag(RoleFlagType.SHAKE)) return;
        collisionShakeCurrTime = collisionShakeTotalTime = time;
        collisionShakeDirection = direction;
        collisionShakeOffset = Vector3.Zero;
    }

    void UpdateCollisionShake(float delta)
    {
        if (delta <= 0f) return;
        if (collisionShakeCurrTime > 0f && collisionShakeTotalTime > 0f)
        {
            var most = collisionShakeDirection;
            // Each axis gets its own random share, between minus and plus the given amount. An
            // axis with an amount of 0 does not shake.
            collisionShakeOffset = new Vector3(Dice.Range(-1f, 1f) * most.x, Dice.Range(-1f, 1f) * most.y, Dice.Range(-1f, 1f) * most.z);
            collisionShakeCurrTime -= delta;
            return;
        }
        collisionShakeCurrTime = collisionShakeTotalTime = 0f;
        collisionShakeOffset = Vector3.Zero;
    }

    /// <summary>Applies the model's height above the ground and its shaking.</summary>
    void UpdateChaLocalPosition()
    {
        if (isDeadFloating || modelObj == null) return;
        var scale = transCached.LocalScale.x;
        // The model's local position is multiplied by the character's scale, so the height is
        // divided by it first: a height of 2 at a scale of 0.5 becomes 4 locally and 2 in the
        // world. The smallest scale prevents a division by zero.
        var height = (chaForceMoveHeight + chaFloatHeight) / (scale <= 0f ? SmallestScale : scale);
        var model = modelObj.Transform;
        var wanted = new Vector3(0f, float.IsNaN(height) ? 0f : height, 0f);
        // This also removes the shake offset of the previous frame. Without it, the offsets added
        // below would pile up and the model would drift away.
        if (!model.LocalPosition.Equals(wanted)) model.LocalPosition = wanted;
        if (collisionShakeOffset != Vector3.Zero) model.Position += collisionShakeOffset;
    }
}
