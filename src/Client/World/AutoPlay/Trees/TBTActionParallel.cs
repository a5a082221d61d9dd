/*
 * Updates several children in one pass and combines their results. onEvaluate records in
 * evaluationStatus which children apply, and onUpdate reads that list, so Evaluate must come
 * before Update. runningStatus remembers across updates which children have ended, until the whole
 * action finishes or is cancelled. Both lists hold one entry per child and live in the character's
 * context, because the node itself is shared.
 */
namespace Quorvel;

/// <summary>On each update, runs all children that apply.</summary>
public class TBTActionParallel : TBTAction
{
    public enum ECHILDREN_RELATIONSHIP { AND = 0, OR = 1 }

    public class TBTActionParallelContext : TBTActionContext
    {
        internal readonly List<bool> evaluationStatus = [];
        internal readonly List<int> runningStatus = [];
    }

    ECHILDREN_RELATIONSHIP _evaluationRelationship = ECHILDREN_RELATIONSHIP.AND, _runningStatusRelationship = ECHILDREN_RELATIONSHIP.OR;

    /// <summary>Sets whether all children must apply, or at least one.</summary>
    public TBTActionParallel SetEvaluationRelationship(ECHILDREN_RELATIONSHIP v)
    {
        _evaluationRelationship = v;
        return this;
    }

    /// <summary>Sets whether all children must finish, or at least one.</summary>
    public TBTActionParallel SetRunningStatusRelationship(ECHILDREN_RELATIONSHIP v)
    {
        _runningStatusRelationship = v;
        return this;
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var applies = getContext<TBTActionParallelContext>(wData).evaluationStatus;
        // Entries that an early return does not reach must not keep the result of an earlier
        // update.
        SetAll(applies, false);
        var any = false;
        for (var i = 0; i < _children.Count; i++)
        {
            applies[i] = Child(i)!.Evaluate(wData);
            if (!applies[i] && _evaluationRelationship == ECHILDREN_RELATIONSHIP.AND) return false;
            any |= applies[i];
        }
        return any;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionParallelContext>(wData);
        if (context.runningStatus.Count != _children.Count) SetAll(context.runningStatus, TBTRunningStatus.EXECUTING);
        bool anyEnded = false, anyRuns = false;
        for (var i = 0; i < _children.Count; i++)
        {
            // With OR, children that do not apply are skipped and count neither as ended nor as
            // running.
            if (!context.evaluationStatus[i]) continue;
            // A child that has ended is not updated again, but still counts as ended.
            if (!TBTRunningStatus.IsFinished(context.runningStatus[i])) context.runningStatus[i] = Child(i)!.Update(wData);
            if (TBTRunningStatus.IsFinished(context.runningStatus[i])) anyEnded = true;
            else anyRuns = true;
        }
        // If one of three children has ended, OR finishes now, while AND goes on until none is
        // running.
        if (_runningStatusRelationship == ECHILDREN_RELATIONSHIP.OR ? !anyEnded : anyRuns) return TBTRunningStatus.EXECUTING;
        SetAll(context.runningStatus, TBTRunningStatus.EXECUTING);
        return TBTRunningStatus.FINISHED;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        for (var i = 0; i < _children.Count; i++) Child(i)!.Transition(wData);
        SetAll(getContext<TBTActionParallelContext>(wData).runningStatus, TBTRunningStatus.EXECUTING);
    }

    void SetAll<T>(List<T> list, T value)
    {
        // True on first use, when the list is empty, and after children were added.
        if (list.Count != _children.Count)
        {
            list.Clear();
            for (var i = 0; i < _children.Count; i++) list.Add(value);
        }
        else
        {
            for (var i = 0; i < list.Count; i++) list[i] = value;
        }
    }
}
