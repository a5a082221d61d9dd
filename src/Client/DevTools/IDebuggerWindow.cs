/*
 * Organises developer pages as a tree. A group is itself a page, so groups can nest, and a path is
 * resolved one name per level, both when a page is registered and when it is looked up.
 * Registration creates the groups that a path needs. Enter, leave and update calls go only to the
 * selected page of a group, while shutdown reaches each page in it.
 */
namespace KRCommon;

/// <summary>A page of the developer window, or a group of pages.</summary>
public interface IDebuggerWindow
{
    void Initialize(params object?[] args);
    void Shutdown();
    void OnEnter();
    void OnLeave();
    void OnUpdate(float elapseSeconds, float realElapseSeconds);
    void OnDraw();
}

/// <summary>A group of named pages, one of which is selected.</summary>
public interface IDebuggerWindowGroup : IDebuggerWindow
{
    int DebuggerWindowCount { get; }
    int SelectedIndex { get; set; }
    IDebuggerWindow? SelectedWindow { get; }
    string[] GetDebuggerWindowNames();
    IDebuggerWindow? GetDebuggerWindow(string path);
    void RegisterDebuggerWindow(string path, IDebuggerWindow debuggerWindow);
}

/// <summary>Keeps pages in the order in which they were added. In paths, group names are separated by "/".</summary>
public class DebuggerWindowGroup : IDebuggerWindowGroup
{
    readonly List<KeyValuePair<string, IDebuggerWindow>> m_DebuggerWindows = [];
    int m_SelectedIndex;
    string[]? m_DebuggerWindowNames;

    public virtual int DebuggerWindowCount => m_DebuggerWindows.Count;

    public virtual int SelectedIndex
    {
        get => m_SelectedIndex;
        // Only the index is stored. OnLeave and OnEnter are not called here, so a caller that
        // wants them has to call them around the change.
        set => m_SelectedIndex = value;
    }

    /// <summary>
    /// An index at or beyond the count gives null, so in an empty group the forwarding calls below
    /// do nothing.
    /// </summary>
    public virtual IDebuggerWindow? SelectedWindow => m_SelectedIndex < m_DebuggerWindows.Count ? m_DebuggerWindows[m_SelectedIndex].Value : null;
    public virtual string[] GetDebuggerWindowNames() => m_DebuggerWindowNames ?? [];

    public virtual IDebuggerWindow? GetDebuggerWindow(string path)
    {
        if (string.IsNullOrEmpty(path)) return null;
        // For "A/B/C" the cut is 1: this group looks up "A" and asks it for "B/C". An unknown
        // group name gives null.
        return Split(path) is not { } cut ? InternalGetDebuggerWindow(path)
            : InternalGetDebuggerWindow(path[..cut]) is { } group ? ((IDebuggerWindowGroup)group).GetDebuggerWindow(path[(cut + 1)..]) : null;
    }

    public virtual void RegisterDebuggerWindow(string path, IDebuggerWindow debuggerWindow)
    {
        if (string.IsNullOrEmpty(path)) throw new ArgumentException("Path is invalid.");
        if (Split(path) is not { } cut)
        {
            if (InternalGetDebuggerWindow(path) is not null) throw new ArgumentException($"Debugger window '{path}' has been registered.");
            Add(path, debuggerWindow);
            return;
        }
        var name = path[..cut];
        var found = InternalGetDebuggerWindow(name);
        if (found is null) Add(name, found = new DebuggerWindowGroup());
        // A name is either a page or a group. If "A" is already a plain page, registering "A/B"
        // throws here.
        if (found is not IDebuggerWindowGroup group) throw new ArgumentException("Debugger window has been registered, can not create debugger window group.");
        group.RegisterDebuggerWindow(path[(cut + 1)..], debuggerWindow);
    }

    public virtual void Initialize(params object?[] args) { }

    public virtual void Shutdown()
    {
        foreach (var (_, window) in m_DebuggerWindows) window.Shutdown();
        m_DebuggerWindows.Clear();
    }

    public virtual void OnEnter() => SelectedWindow?.OnEnter();
    public virtual void OnLeave() => SelectedWindow?.OnLeave();
    public virtual void OnUpdate(float elapseSeconds, float realElapseSeconds) => SelectedWindow?.OnUpdate(elapseSeconds, realElapseSeconds);
    public virtual void OnDraw() { }

    /// <summary>Returns the position of the first "/", or null. A "/" at the end of the path is part of the name.</summary>
    static int? Split(string path) => path.IndexOf('/') is >= 0 and var cut && cut < path.Length - 1 ? cut : null;

    void Add(string name, IDebuggerWindow window)
    {
        m_DebuggerWindows.Add(new(name, window));
        RefreshDebuggerWindowNames();
    }

    void RefreshDebuggerWindowNames() => m_DebuggerWindowNames = [.. m_DebuggerWindows.Select(static pair => pair.Key)];

    /// <summary>
    /// When nothing matches, Find returns a default pair whose Value is null, and the callers take
    /// that null as "not registered". The comparison is case-sensitive.
    /// </summary>
    IDebuggerWindow? InternalGetDebuggerWindow(string name) => m_DebuggerWindows.Find(pair => pair.Key == name).Value;
}
