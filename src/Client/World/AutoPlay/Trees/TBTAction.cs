namespace Quorvel;

/// <summary>
/// An action in a behaviour tree. On each update, the root is evaluated first. Then it is either updated or, if it no longer applies, cancelled with
/// <see cref="Transition"/>.
/// </summary>
public class TBTAction : TBTTreeNode
{
    static int sUNIQUEKEY;

    readonly int _uniqueKey = genUniqueKey();
    TBTPrecondition? _precondition;

    public TBTAction(int maxChildCount = defaultChildCount) : base(maxChildCount) { }

    static int genUniqueKey() => sUNIQUEKEY = sUNIQUEKEY == int.MaxValue ? 0 : sUNIQUEKEY + 1;

    public TBTAction SetPrecondition(TBTPrecondition precondition)
    {
        _precondition = precondition;
        return this;
    }

    /// <summary>Returns the key of the node's context.</summary>
    public override int GetHashCode() => _uniqueKey;
    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public bool Evaluate(TBTWorkingData wData) => _precondition?.IsTrue(wData) != false && onEvaluate(wData);
    public int Update(TBTWorkingData wData) => onUpdate(wData);
    public void Transition(TBTWorkingData wData) => onTransition(wData);

    protected virtual bool onEvaluate(TBTWorkingData wData) => true;
    protected virtual int onUpdate(TBTWorkingData wData) => TBTRunningStatus.FINISHED;

    /// <summary>Called when the action is cancelled.</summary>
    protected virtual void onTransition(TBTWorkingData wData) { }

    protected T getContext<T>(TBTWorkingData wData) where T : TBTActionContext, new()
    {
        if (wData._context.TryGetValue(GetHashCode(), out var known)) return (T)known;
        var made = new T();
        wData._context.Add(GetHashCode(), made);
        return made;
    }

    /// <summary>Returns the child at an index, or null if it is out of range.</summary>
    protected TBTAction? Child(int index) => GetChild<TBTAction>(index);
}

/// <summary>An action without children. It is entered, executed on each update until it has finished, and then exited.</summary>
public class TBTActionLeaf() : TBTAction(0)
{
    public const int ACTION_READY = 0, ACTION_RUNNING = 1, ACTION_FINISHED = 2;

    public class TBTActionLeafContext : TBTActionContext
    {
        internal int status = ACTION_READY;
        internal bool needExit;
        internal object? _userData;
    }

    protected T getUserContexData<T>(TBTWorkingData wData) where T : class, new() => (T)(getContext<TBTActionLeafContext>(wData)._userData ??= new T());

    protected sealed override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<TBTActionLeafContext>(wData);
        if (context.status == ACTION_READY)
        {
            onEnter(wData);
            (context.needExit, context.status) = (true, ACTION_RUNNING);
        }
        var status = onExecute(wData);
        if (TBTRunningStatus.IsFinished(status)) Leave(wData, context, status);
        return status;
    }

    protected sealed override void onTransition(TBTWorkingData wData) => Leave(wData, getContext<TBTActionLeafContext>(wData), TBTRunningStatus.TRANSITION);

    void Leave(TBTWorkingData wData, TBTActionLeafContext context, int status)
    {
        if (context.needExit) onExit(wData, status);
        (context.needExit, context.status) = (false, ACTION_READY);
    }

    protected virtual void onEnter(TBTWorkingData wData) { }
    protected virtual int onExecute(TBTWorkingData wData) => TBTRunningStatus.FINISHED;
    protected virtual void onExit(TBTWorkingData wData, int runningStatus) { }
}
