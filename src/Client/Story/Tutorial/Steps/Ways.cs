/*
 * Leads the player through the tutorial with guides and marked places, and moves characters
 * directly where the story needs it. Some steps start a guide and end at once, so the guide stays
 * visible during later steps until one of them calls StopGuideGroup. Others wait, either for a
 * sensor or by checking the player's position each frame, and then pop themselves. Positions on
 * the ground are two-dimensional here: the y of a Vector2 is the z of the world.
 */
using System.Collections;
using Engine;
using static NewbieLogicScripts.Environment_Sensor;
using static UserBehaviorDefine;

namespace NewbieLogicScripts;

// Steps that guide the player, and steps that change the player's position.

public class GuidePlayerMoveToPosition : ILogicImpl
{
    public enum GuideType { MoveToQiongGongPoint = 0, MoveToShiJian = 1, MoveToYuanTai = 2, MoveInShiJian = 3 }

    const int ToLantern = 35, ToTerrace = 36, IntoCourt = 37;

    public GuideType guideType;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        switch (guideType)
        {
            case GuideType.MoveToShiJian:
                NewbieLogic.Report(EnumIndex.MainPlayerTriggerDaoJu);
                NewBieGuideManager.Instance.StartGuideGroup(ToLantern);
                // The step does not wait for the player to arrive. The guide keeps running while
                // the next step, such as a TickPlayerToEnterRegion, watches the movement and stops
                // it.
                logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
                break;
            case GuideType.MoveInShiJian:
                NewbieLogic.Report(EnumIndex.GuideMainPlayerToShiJian);
                NewBieGuideManager.Instance.StartGuideGroup(IntoCourt);
                logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
                break;
            case GuideType.MoveToYuanTai:
                NewBieGuideManager.Instance.StartGuideGroup(ToTerrace);
                // This is the case that waits: OnEvent stops the guide and pops the step when the
                // sensor fires.
                logicOwner.Register_Environment_Sensor(Environment_Sensor_Type.Sensor_PlayerStartUseQingGong);
                break;
        }
        return true;
    }

    public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type)
    {
        if (guideType != GuideType.MoveToYuanTai || sensor_type != Environment_Sensor_Type.Sensor_PlayerStartUseQingGong) return;
        NewBieGuideManager.Instance.StopGuideGroup();
        logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        logicOwner.UnRegister_Environment_Sensor(Environment_Sensor_Type.Sensor_PlayerStartUseQingGong);
    }
}

/// <summary>Waits until the player crosses a line that runs from west to east. If the destination was marked, several light effects follow.</summary>
public class TickPlayerToEnterRegion : ILogicImpl
{
    const int Ring = 236, Spark = 235, Glow = 234;
    const float Endless = 2147483648f, Beyond = 1f, ShortSeconds = 2f, GlowSeconds = 5f;

    static readonly Vector3 glowPlace = new(93.27f, 62.713f, 75.82f);

    /// <summary>
    /// Only y matters for the crossing, as the world's z of the line; x just places the effects.
    /// </summary>
    public Vector2 targetPosition;
    public int effectId;
    /// <summary>
    /// ID of the effect started last. The marker's ID must be used to stop it before the later
    /// effects overwrite this field.
    /// </summary>
    public uint effectGlobalId;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        if (effectId > 0) effectGlobalId = StepTools.PlayEffect(effectId, Mark, Endless);
        NewbieLogic.instance!.StartTask(WaitForPlayer(logicOwner));
        return true;
    }

    /// <summary>
    /// Lies 1 unit behind the line, so the player crosses before reaching the marker. For
    /// targetPosition (90, 70) the marker is at x 90 and z 71, while the wait ends at z 70. The
    /// height is taken on the line itself.
    /// </summary>
    Vector3 Mark => new(targetPosition.x, PathFinder.GetHeight(targetPosition.x, targetPosition.y), targetPosition.y + Beyond);

    /// <summary>
    /// Waits for the crossing, then plays the effects. Counted from the crossing, the ring comes at
    /// 0 seconds, the scene objects at 1.5, the sparks at 2 and 3.5, and the glow at 3.9. Without
    /// the lantern the sparks are left out and the glow comes at 2. The wait also ends if the
    /// player no longer exists.
    /// </summary>
    IEnumerator WaitForPlayer(ILogicOwner owner)
    {
        while (NewbieLogic.Player.Lives(out var player) && player.Transform.LocalPosition.z < targetPosition.y) yield return Wait.Frame;
        if (effectId > 0 && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(effectGlobalId);
        NewBieGuideManager.Instance.StopGuideGroup();
        // Popped before the effects, so the next step starts while they are still playing.
        owner.PopCurrentLogicImplAndExcuteNextImpl();
        if (effectId < 1) yield break;

        effectGlobalId = StepTools.PlayEffect(Ring, Mark, ShortSeconds);
        yield return Wait.Seconds(1.5f);
        SceneObjHolder.Show(4, true);
        SceneObjHolder.Show(5, true);
        yield return Wait.Seconds(0.5f);
        if (Environment_Handler.Tagged(Guide_Shijian.tagName).Lives(out var lantern))
        {
            var place = lantern.Transform.Position;
            Spray(place);
            yield return Wait.Seconds(1.5f);
            Spray(place);
            yield return Wait.Seconds(0.4f);
        }
        effectGlobalId = StepTools.PlayEffect(Glow, glowPlace, GlowSeconds);
    }

    void Spray(Vector3 place)
    {
        for (var i = 0; i < 2; i++) effectGlobalId = StepTools.PlayEffect(Spark, place, ShortSeconds);
    }
}

public class Guide_MoveToSecondFloor() : WaitForSensor(Environment_Sensor_Type.Sensor_StartLastQingGong);

public class Guide_ImmediateMoveMainPlayer : ShortStep
{
    public Vector3 targetPos;
    public Quaternion targetRotation;

    protected override void Do()
    {
        if (!NewbieLogic.Player.Lives(out var player)) return;
        // Only x and z are used; the y of targetPos has no effect.
        player.SetPositionWLP(targetPos.x, targetPos.z);
        player.SetChaRotation(targetRotation, false, false);
    }
}

/// <summary>Pushes all characters away from the centre of the court.</summary>
public class Guide_MoveCha : ILogicImpl
{
    const float Speed = 300f, PushSeconds = 0.5f, Seconds = 3f;

    static readonly Vector2 centre = new(89.5f, 84.8f);

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        foreach (var cha in StepTools.Everybody)
        {
            var place = cha.Transform.Position;
            // Normalising gives each push the same speed, whatever the distance. A character at x
            // 92.5 and z 88.8 has the way (3, 4), which becomes (0.6, 0.8) and then a push of
            // (180, 240).
            var way = new Vector2(place.x, place.z) - centre;
            cha.SetForceMove(way.Normalised * Speed, PushSeconds, false, GlobalDefine.ForceMoveLevel.FORCEMOVELEVEL_MAX, true, 0f);
        }
        NewbieLogic.instance!.StartTask(WaitTime(logicOwner));
        return true;
    }

    static IEnumerator WaitTime(ILogicOwner owner)
    {
        // Longer than the push of 0.5 seconds, so the next step starts 2.5 seconds after the push
        // time is over.
        yield return Wait.Seconds(Seconds);
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

public class Guide_StartGuideGroup : ShortStep
{
    public int guideGroupId;
    protected override void Do() => NewBieGuideManager.Instance.StartGuideGroup(guideGroupId);
}

public class Guide_StopGuideGroup : ShortStep
{
    protected override void Do() => NewBieGuideManager.Instance.StopGuideGroup();
}

public class Guide_StartSecondGroup : ShortStep
{
    /// <summary>
    /// Only switches a flag on the shared NewbieLogic; Guide_StopSecondGroup switches it back.
    /// </summary>
    protected override void Do() => NewbieLogic.instance!.secondGroupStart = true;
}

public class Guide_StopSecondGroup : ShortStep
{
    protected override void Do() => NewbieLogic.instance!.secondGroupStart = false;
}
