using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Moves a character through the air, from one leap point to the next until the end of the chain.</summary>
public class QingGongControl : Component
{
    const float TakeOffSeconds = 3f;

    /// <summary>The names of the animations for the leap. If a name is empty, the model's own animation is used.</summary>
    public string animationBegin = "", animationFly = "", animationEnd = "";
    public bool bUpdating;
    public float gravity = -9.8f, mFlyTime = 3f, dTime;
    public Vector3 v0Speed, vGravity;
    public ClientCha? ownerCha;
    public int nextPointID;

    /// <summary>The direction along the chain: 1 for forwards, -1 for backwards.</summary>
    public int direction;

    /// <param name="height">The height of the arc. If it is 0, the time is used instead.</param>
    public void Begin(ClientCha cha, Vector3 destination, float height, float time, float tGravity, Vector3 tAddSpeed, int curPointID, int nextPointID, int direction)
    {
        var duration = height > 0f ? MathF.Sqrt(-2f * height / tGravity) : time;
        // With an invalid duration, the character's position would become invalid as well.
        if (!float.IsFinite(duration) || duration <= 0f) return;
        if (TableManager.GetQingGongPointByID(nextPointID, 0) is null || cha.stateManager?.CanChangeState(RoleState.STATE_QINGGONG_BEGIN) != true) return;
        var from = TableManager.GetQingGongPointByID(curPointID, 0);
        (animationBegin, animationFly, animationEnd) = (from?.AnimationBegin ?? "", from?.AnimationFly ?? "", from?.AnimationEnd ?? "");
        var joinsLate = height == 0f && from != null && duration != from.Time;
        if (joinsLate) animationBegin = animationFly;
        if (!cha.stateManager.ChangeState(RoleState.STATE_QINGGONG_BEGIN, 0f, false)) return;

        (ownerCha, this.nextPointID, this.direction) = (cha, nextPointID, direction);
        (gravity, mFlyTime, dTime, vGravity) = (tGravity, duration, 0f, Vector3.Zero);
        v0Speed = FirstSpeed(destination - cha.transCached.Position, duration, tGravity) + (height > 0f ? tAddSpeed : Vector3.Zero);
        bUpdating = true;
        if (!joinsLate && from is { TakeOffEffectID: > 0 } && GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(from.TakeOffEffectID, null, cha.transCached.Position, Quaternion.Identity, TakeOffSeconds, out _);
        cha.StopRun();
    }

    internal static Vector3 FirstSpeed(Vector3 way, float seconds, float gravity) =>
        new(way.x / seconds, way.y / seconds - gravity * seconds / 2f, way.z / seconds);

    public override void OnFrame()
    {
        if (!bUpdating || !ownerCha.Lives(out var cha)) return;
        cha.LastStopRunTime = Clock.Now;
        var step = MathF.Min(Clock.Delta, mFlyTime - dTime);
        dTime += step;
        cha.transCached.Position += (v0Speed + vGravity) * step;
        cha.SetChaRotation(Quaternion.Look(v0Speed), false, false);
        cha.ResetShadow();
        vGravity.y = gravity * dTime;
        if (dTime < mFlyTime && !cha.isDie) return;
        if (cha.isDie || !FlyOn(cha)) Stop();
    }

    /// <summary>Starts the next leap in the same frame. Returns false if there is none.</summary>
    bool FlyOn(ClientCha cha)
    {
        bUpdating = false;
        return cha.BeginQingGong(nextPointID, direction, 0f) && bUpdating;
    }

    /// <summary>Ends the leap and puts the character on the ground.</summary>
    public void Stop()
    {
        bUpdating = false;
        if (!ownerCha.Lives(out var cha)) return;
        if (cha.GetCurrStateType() == RoleState.STATE_QINGGONG_BEGIN) cha.stateManager!.ChangeState(RoleState.STATE_QINGGONG_END, QINGGONG_END_TIME, true);
        if (AutoSearchManager.instance.Lives(out var search)) search.ContinueRunToPos();
        var place = cha.transCached.Position;
        cha.transCached.Position = place with { y = PathFinder.GetHeight(place.x, place.z) };
        cha.ResetShadow();
        Listeners.Notify(cha.OnPlayerQiongGongEnded, static told => told());
        if (!cha.myPartner.Lives(out var partner)) return;
        partner.SetPositionWLP(place.x, place.z);
        partner.StopRun();
    }
}
