/*
 * Passes run orders to the path finder and stores values for automatic movement and combat. RunTo
 * and RunToTarget drop an order while the MOVE flag is off, whereas the Sure methods pass it on
 * regardless. Runs end through StopRun, which leads to OnPathFinish, or through SureStopRun, which
 * also drops a waiting order.
 */
using Engine;
using static GlobalDefine;

// Running along paths, and values for automatic movement and combat.
public partial class ClientCha
{
    sealed class SteeringValues
    {
        public bool isDoingAI, isAutoMining;
        public float lastFindPathTime, lastUseSkillTime, fRadius, changeActionTime;
        public int lastUseSkillID;
        public Vector3 nextPatrolPos, bornPostion;
        public float PatrolDistance = 10f, SearchEnemDistance = 10f;
    }

    /// <summary>
    /// Holds the values behind the ref properties below. The capitalised properties, such as
    /// LastUseSkillTime, read and write the same fields, so both names stay in step.
    /// </summary>
    SteeringValues ofSteering = new();

    public ref bool isAutoMining => ref ofSteering.isAutoMining;
    public ref float lastFindPathTime => ref ofSteering.lastFindPathTime;
    public ref float lastUseSkillTime => ref ofSteering.lastUseSkillTime;
    public ref float changeActionTime => ref ofSteering.changeActionTime;
    public ref int lastUseSkillID => ref ofSteering.lastUseSkillID;
    public ref Vector3 nextPatrolPos => ref ofSteering.nextPatrolPos;
    public ref Vector3 bornPostion => ref ofSteering.bornPostion;
    public ref float fRadius => ref ofSteering.fRadius;
    public ref float PatrolDistance => ref ofSteering.PatrolDistance;
    public ref float SearchEnemDistance => ref ofSteering.SearchEnemDistance;
    public PathFinder PathFinderIns => mPathFinder!;
    /// <summary>
    /// Gives -1 if there is no path finder.
    /// </summary>
    public float BeginMoveTime => mPathFinder?.beginMoveTime ?? -1f;
    public ref bool IsDoingAI => ref ofSteering.isDoingAI;
    public float LastUseSkillTime { get => lastUseSkillTime; set => lastUseSkillTime = value; }
    public int LastUseSkillID { get => lastUseSkillID; set => lastUseSkillID = value; }
    public float ChangeActionTime { get => changeActionTime; set => changeActionTime = value; }
    public Vector3 NextPatrolPos { get => nextPatrolPos; set => nextPatrolPos = value; }
    public Vector3 BornPostion { get => bornPostion; set => bornPostion = value; }
    public float GetCollisionRadius() => chaCollisionRaduis;
    public void SetCollisionRadius(float radius) => chaCollisionRaduis = radius;
    public bool IsCanFindPath() => !isDie && GetSpeed() > 0f;
    public bool SetAnimationStatus() => true;

    /// <summary>
    /// The order is lost without notice if the character cannot move, for example during a forced
    /// movement, which switches MOVE off.
    /// </summary>
    public void RunTo(Vector3 point)
    {
        if (IsEnbleFlag(RoleFlagType.MOVE)) mPathFinder?.SetDestination(point);
    }

    public void TryRunTo(Vector3 point) => RunTo(point);

    public void RunToTarget(int id)
    {
        if (IsEnbleFlag(RoleFlagType.MOVE)) mPathFinder?.RunToTarget(id);
    }

    public void TryRunToTarget(int id) => RunToTarget(id);

    /// <summary>Runs to a position as soon as the character can move. Used for orders from the server, which must not be lost.</summary>
    public void SureRunToPosition(Vector3 point) => mPathFinder?.SureRunToPosition(point);
    public void SureRunToTarget(int id) => mPathFinder?.SureRunToTarget(id);

    /// <summary>
    /// Clears the waiting order as well as the current status, so the run does not start again
    /// later. Unlike StopRun, it does not itself stop the navigation unit or report to the server.
    /// </summary>
    public void SureStopRun()
    {
        mPathFinder?.ClearSureRunTo();
        mPathFinder?.ClearMoveStatus();
    }

    /// <summary>Stops the current run. If the main player was following a path, the server is notified.</summary>
    public void StopRun()
    {
        if (bMainPlayer) clientCI?.OnLongPathEnd();
        OnPathFinish();
    }

    public void OnPathFinish()
    {
        if (!isDie) Navigation.StopMove((uint)objID);
        // Must come before ClearMoveStatus, because IsAutoPath has to be read while the run is
        // still active. Without a path finder the value is false, and PlayerStoped sends nothing.
        if (bMainPlayer) PlayerStoped(mPathFinder?.IsAutoPath() == true);
        mPathFinder?.ClearMoveStatus();
    }

    /// <summary>
    /// Only the main player has automatic combat to stop here, but the shadow is reset for any
    /// character. This leaves no gap to the shadow, so another player rests instead of chasing an
    /// old position.
    /// </summary>
    public void StopAIAction()
    {
        if (bMainPlayer) clientCI?.StopAutoFight();
        ResetShadow();
    }

    public void OnPathComplete() { }
    public void OnPathFailed() { }
    public void FinishSearchPath() { }

    public void TriggerSpeech(SpeechBubbleManager.SpeechEvent speechEvent, float floatParam, int intParam1, int intParam2) =>
        speechBubbleManager?.TriggerEvent(speechEvent, floatParam, intParam1, intParam2);
}
