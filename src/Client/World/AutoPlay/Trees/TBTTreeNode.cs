namespace Quorvel;

/// <summary>The results of actions. Negative values are errors.</summary>
public static class TBTRunningStatus
{
    public const int EXECUTING = 0, FINISHED = 1, TRANSITION = 2, USER_EXECUTING = 100, USER_FINISHED = 1000;

    public static bool IsOK(int status) => status is FINISHED or >= USER_FINISHED;
    public static bool IsError(int status) => status < 0;
    public static bool IsFinished(int status) => IsOK(status) || IsError(status);
    public static bool IsExecuting(int status) => !IsFinished(status);
}

/// <summary>The base class of actions and conditions. Each tree is created once and shared by all characters that use it.</summary>
public class TBTTreeNode(int maxChildCount = TBTTreeNode.defaultChildCount)
{
    /// <summary>Means that the number of children is not limited.</summary>
    public const int defaultChildCount = -1;

    readonly int _maxChildCount = maxChildCount;
    protected readonly List<TBTTreeNode> _children = maxChildCount >= 0 ? new(maxChildCount) : [];

    public TBTTreeNode AddChild(TBTTreeNode node)
    {
        if (_maxChildCount >= 0 && _children.Count >= _maxChildCount) TLogger.WARNING("**BT** exceeding child count");
        else _children.Add(node);
        return this;
    }

    public int GetChildCount() => _children.Count;
    public bool IsIndexValid(int index) => (uint)index < (uint)_children.Count;
    public T? GetChild<T>(int index) where T : TBTTreeNode => IsIndexValid(index) ? (T)_children[index] : null;
}

/// <summary>The state of one character in a tree. Derived classes add their own data.</summary>
public class TBTWorkingData : TAny
{
    /// <summary>The contexts, keyed by node.</summary>
    internal readonly Dictionary<int, TBTActionContext> _context = [];
}

public class TAny
{
    public T As<T>() where T : TAny => (T)this;
}

/// <summary>The base class for the state of a node for one character.</summary>
public class TBTActionContext;
