/*
 * Gives three ways to run one child at a time: by choice, in order or repeatedly. onEvaluate picks
 * or checks the child, onUpdate runs it, and onTransition passes a cancellation on to it and
 * resets the progress. The progress is kept in a context for each character, because the nodes are
 * shared. In the selectors and the sequence, Evaluate must come before Update, since onUpdate
 * relies on the index that onEvaluate has stored; -1 means that no child is selected.
 */
namespace Quorvel;

/// <summary>Runs the first child that applies. A child with a higher priority interrupts the current one.</summary>
public class TBTActionPrioritizedSelector : TBTAction
{
    public class TBTActionPrioritizedSelectorContext : TBTActionContext
    {
        /// <summary>
        /// The first is the choice of the latest evaluation, the second the child being run, which
        /// must be cancelled if the choice changes.
        /// </summary>
        internal int currentSelectedIndex = -1, lastSelectedIndex = -1;
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionPrioritizedSelectorContext>(wData);
        context.currentSelectedIndex = -1;
        for (var i = 0; i < _children.Count; i++)
        {
            if (!Child(i)!.Evaluate(wData)) continue;
            context.currentSelectedIndex = i;
            return true;
        }
        return false;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionPrioritizedSelectorContext>(wData);
        if (context.currentSelectedIndex != context.lastSelectedIndex)
        {
            // If child 2 was running and child 0 now applies, child 2 is cancelled before child 0
            // starts. Child(-1) is null, so nothing is cancelled if none was running.
            Child(context.lastSelectedIndex)?.Transition(wData);
            context.lastSelectedIndex = context.currentSelectedIndex;
        }
        if (Child(context.lastSelectedIndex) is not { } child) return TBTRunningStatus.FINISHED;
        var status = child.Update(wData);
        // A child that has ended by itself must not be cancelled later.
        if (TBTRunningStatus.IsFinished(status)) context.lastSelectedIndex = -1;
        return status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        var context = getContext<TBTActionPrioritizedSelectorContext>(wData);
        Child(context.lastSelectedIndex)?.Transition(wData);
        context.lastSelectedIndex = -1;
    }
}

/// <summary>Like the base class, but keeps running the current child for as long as it applies.</summary>
public class TBTActionNonPrioritizedSelector : TBTActionPrioritizedSelector
{
    /// <summary>
    /// currentSelectedIndex still holds the previous choice here. The base method resets it and
    /// searches from the first child.
    /// </summary>
    protected override bool onEvaluate(TBTWorkingData wData) =>
        Child(getContext<TBTActionPrioritizedSelectorContext>(wData).currentSelectedIndex)?.Evaluate(wData) == true || base.onEvaluate(wData);
}

/// <summary>Runs its children one after another.</summary>
public class TBTActionSequence : TBTAction
{
    public class TBTActionSequenceContext : TBTActionContext
    {
        internal int currentSelectedIndex = -1;
    }

    bool _continueIfErrorOccors;

    public TBTActionSequence SetContinueIfErrorOccors(bool v)
    {
        _continueIfErrorOccors = v;
        return this;
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionSequenceContext>(wData);
        // Only the child whose turn it is gets evaluated.
        var candidate = IsIndexValid(context.currentSelectedIndex) ? context.currentSelectedIndex : 0;
        if (Child(candidate)?.Evaluate(wData) != true) return false;
        context.currentSelectedIndex = candidate;
        return true;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionSequenceContext>(wData);
        var status = Child(context.currentSelectedIndex)!.Update(wData);
        if (TBTRunningStatus.IsExecuting(status)) return status;
        // With three children, the index becomes 2 after child 1, and the sequence goes on. After
        // child 2 it becomes 3, which is invalid, so it is reset and the last child's status is
        // the result.
        if (TBTRunningStatus.IsError(status) && !_continueIfErrorOccors) context.currentSelectedIndex = -1;
        else if (IsIndexValid(++context.currentSelectedIndex)) return TBTRunningStatus.EXECUTING;
        else context.currentSelectedIndex = -1;
        return status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        var context = getContext<TBTActionSequenceContext>(wData);
        Child(context.currentSelectedIndex)?.Transition(wData);
        context.currentSelectedIndex = -1;
    }
}

/// <summary>Repeats its only child, either a set number of times or without end.</summary>
public class TBTActionLoop() : TBTAction(1)
{
    public const int INFINITY = -1;

    public class TBTActionLoopContext : TBTActionContext
    {
        internal int currentCount;
    }

    int _loopCount = INFINITY;

    public TBTActionLoop SetLoopCount(int count)
    {
        _loopCount = count;
        return this;
    }

    /// <summary>
    /// With a count of 3, the values 0, 1 and 2 go on and 3 ends the loop. A count of 0 never runs
    /// the child.
    /// </summary>
    bool GoesOn(TBTActionLoopContext context) => _loopCount == INFINITY || context.currentCount < _loopCount;

    protected override bool onEvaluate(TBTWorkingData wData) => GoesOn(getContext<TBTActionLoopContext>(wData)) && Child(0)?.Evaluate(wData) == true;

    protected override int onUpdate(TBTWorkingData wData)
    {
        if (Child(0) is not { } child) return TBTRunningStatus.FINISHED;
        var status = child.Update(wData);
        if (TBTRunningStatus.IsExecuting(status)) return status;
        var context = getContext<TBTActionLoopContext>(wData);
        // A round that ends in an error counts as well.
        context.currentCount++;
        return GoesOn(context) ? TBTRunningStatus.EXECUTING : status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        Child(0)?.Transition(wData);
        // Finishing does not reset the count, so a loop that has used it up does not apply again
        // until it is cancelled.
        getContext<TBTActionLoopContext>(wData).currentCount = 0;
    }
}
