namespace Engine;

/// <summary>A loaded scene with its name and root objects.</summary>
public sealed class SceneRef
{
    internal readonly List<SceneObject> RootList = [];

    internal SceneRef(string name) => Name = name;

    public string Name { get; }
    public bool Loaded { get; internal set; }
    public IReadOnlyList<SceneObject> Roots => RootList;
    public override string ToString() => Name;
}

/// <summary>Loads and unloads scenes.</summary>
public static class Scenes
{
    internal static readonly SceneRef None = new("");
    internal static readonly SceneRef Survivors = new("Survivors") { Loaded = true };

    static readonly List<SceneRef> loaded = [];
    static readonly List<SceneLoad> pending = [];

    /// <summary>The functions that find scenes. Each takes a name and returns the function that builds the scene's objects, or null.</summary>
    internal static readonly List<Func<string, Action<SceneRef>?>> Sources = [];

    /// <summary>Adds a function that finds scenes. The functions are called in the order in which they were added until one of them finds the scene.</summary>
    public static void AddSource(Func<string, Action<SceneRef>?> source) => Sources.Add(source);

    public static SceneRef Active { get; private set; } = None;

    public static int Count => loaded.Count;

    /// <summary>Raised when the objects of a scene have woken.</summary>
    public static event Action<SceneRef>? SceneLoaded;

    /// <summary>Replaces the current scene at the beginning of the next frame.</summary>
    public static void Load(string name) => Ask(new SceneLoad(name, add: false));

    public static SceneLoad LoadAsync(string name, bool add = false)
    {
        var load = new SceneLoad(name, add) { Gradual = true };
        Ask(load);
        return load;
    }

    public static Operation Unload(string name) => new SceneUnload(name);

    /// <summary>Returns the loaded scene with the given name, or null. If there are several, returns the one loaded last.</summary>
    public static SceneRef? Get(string name) => loaded.FindLast(s => s.Name == name);

    public static void SetActive(SceneRef scene)
    {
        if (scene.Loaded) Active = scene;
    }

    internal static void SwapPending()
    {
        for (var i = 0; i < pending.Count; i++)
        {
            var load = pending[i];
            if (!load.MaySwap) continue;
            pending.RemoveAt(i--);
            Swap(load);
        }
    }

    internal static void UnloadNow(SceneRef scene)
    {
        // Objects may create others while they are destroyed, so this can take a few rounds.
        for (var round = 0; scene.RootList.Count > 0; round++)
        {
            if (round == 10)
            {
                Log.Error($"Cannot clear the scene {scene.Name}: {scene.RootList[0].Name} is created again whenever it is destroyed.");
                break;
            }
            foreach (var root in scene.RootList.ToArray())
                if (!root.Destroyed && root.Scene == scene && root.Transform.ParentObject is null) EngineObject.DestroyNow(root);
        }
        scene.RootList.Clear();
        scene.Loaded = false;
        loaded.Remove(scene);
        if (Active == scene) Active = loaded.Count > 0 ? loaded[^1] : None;
    }

    internal static void Adopt(SceneObject o, SceneRef? scene = null)
    {
        if (scene is null)
        {
            if (Active == None && !loaded.Contains(None)) loaded.Add(None);
            scene = Active;
        }
        Move(o, scene);
    }

    internal static void Move(SceneObject o, SceneRef scene)
    {
        if (o.Transform.ParentObject is null) Forget(o);
        scene.RootList.Add(o);
        o.Transform.SetScene(scene);
    }

    internal static void Forget(SceneObject o)
    {
        // Objects under construction are not in the list of roots, because most of them will get a parent. Skip the search.
        if (!o.Dormant) o.Scene.RootList.Remove(o);
    }

    internal static int IndexOf(SceneObject o) => o.Scene.RootList.IndexOf(o);

    internal static void SetIndex(SceneObject o, int index)
    {
        var roots = o.Scene.RootList;
        if (roots.Remove(o)) roots.Insert(Maths.Clamp(index, 0, roots.Count), o);
    }

    internal static IEnumerable<SceneObject> AllRoots()
    {
        foreach (var scene in loaded.ToArray())
            foreach (var root in scene.RootList.ToArray()) yield return root;
        foreach (var root in Survivors.RootList.ToArray()) yield return root;
    }

    internal static SceneObject? Find(string nameOrPath, bool inactive)
    {
        if (string.IsNullOrEmpty(nameOrPath)) return null;
        var path = nameOrPath.TrimStart('/');
        var cut = path.IndexOf('/');
        var name = cut < 0 ? path : path[..cut];
        foreach (var root in AllRoots())
        {
            if (FindBelow(root, name, inactive) is not { } found) continue;
            if (cut < 0) return found;
            if (found.Transform.Find(path[(cut + 1)..]) is { } end && (inactive || end.Object.ActiveInTree)) return end.Object;
        }
        return null;
    }

    /// <summary>Returns the first active match. If a list is given, adds all matches to it instead and returns null.</summary>
    internal static SceneObject? FindTagged(string tag, List<SceneObject>? into)
    {
        foreach (var root in AllRoots())
            if (Tagged(root, tag, into) is { } found) return found;
        return null;
    }

    internal static void Clear()
    {
        pending.Clear();
        foreach (var scene in loaded.ToArray()) UnloadNow(scene);
        UnloadNow(Survivors);
        Survivors.Loaded = true;
        Active = None;
        Sources.Clear();
        SceneLoaded = null;
    }

    static void Ask(SceneLoad load)
    {
        // A new request to replace the scene cancels an earlier one that is still pending.
        if (!load.Adds) pending.RemoveAll(p => !p.Adds && p.Abandon());
        pending.Add(load);
    }

    static void Swap(SceneLoad load)
    {
        load.Prepare();
        if (load.Build is not { } build)
        {
            Log.Error($"There is no scene {load.SceneName}.");
            load.End(null);
            return;
        }
        if (!load.Adds)
        {
            foreach (var scene in loaded.ToArray()) UnloadNow(scene);
            Clock.SceneReplaced();
        }
        var next = new SceneRef(load.SceneName) { Loaded = true };
        loaded.Add(next);
        if (!load.Adds || Active == None) Active = next;
        try
        {
            build(next);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        load.End(next);
        Listeners.Notify(SceneLoaded, told => told(next));
    }

    static SceneObject? FindBelow(SceneObject o, string name, bool inactive)
    {
        if (!inactive && !o.ActiveInTree) return null;
        if (o.Name == name) return o;
        for (var i = 0; i < o.Transform.ChildCount; i++)
            if (FindBelow(o.Transform.Child(i).Object, name, inactive) is { } found) return found;
        return null;
    }

    static SceneObject? Tagged(SceneObject o, string tag, List<SceneObject>? into)
    {
        if (!o.ActiveInTree) return null;
        if (o.Tag == tag)
        {
            if (into is null) return o;
            into.Add(o);
        }
        for (var i = 0; i < o.Transform.ChildCount; i++)
            if (Tagged(o.Transform.Child(i).Object, tag, into) is { } found) return found;
        return null;
    }
}

/// <summary>A scene that is being loaded. While its activation is not allowed, the progress stops at 0.9.</summary>
public sealed class SceneLoad : Operation
{
    readonly int askedIn = Clock.Frame;
    PackedScene? packed;
    bool ended;

    internal SceneLoad(string name, bool add)
    {
        SceneName = name;
        Adds = add;
        foreach (var source in Scenes.Sources)
            if ((Build = source(name)) is not null) return;
        // Open the built-in bundle so that its scenes are found too.
        _ = BuiltIn.Store;
        packed = Bundle.FindScene(name);
    }

    public string SceneName { get; }
    public bool AllowActivation { get; set; } = true;

    /// <summary>Gets the loaded scene, or null if it is not loaded yet or loading failed.</summary>
    public SceneRef? Scene { get; private set; }

    public override float Progress => ended ? 1f : Clock.Frame > askedIn ? 0.9f * (packed?.Ahead ?? 1f) : 0f;

    internal bool Adds { get; }
    internal Action<SceneRef>? Build { get; private set; }
    /// <summary>Whether to read the assets over several frames while the old scene is still running, instead of all at once.</summary>
    internal bool Gradual { get; init; }
    internal bool MaySwap => AllowActivation && Clock.Frame > askedIn && (!Gradual || packed is null);
    protected override bool WorkDone => ended;

    protected internal override void Advance()
    {
        if (!Gradual || packed is null || ended) return;
        if (packed.Ahead < 1f) packed.ReadAhead();
        else Prepare();
    }

    internal void Prepare()
    {
        if (packed is not { } scene) return;
        packed = null;
        if (scene.Read() is var template && template != null) Build = template.Fill;
    }

    /// <summary>Releases the scene's data, because callers may keep the load operation.</summary>
    internal void End(SceneRef? scene)
    {
        Scene = scene;
        (Build, packed) = (null, null);
        ended = true;
    }

    internal bool Abandon()
    {
        End(null);
        return true;
    }
}

sealed class SceneUnload(string name) : Operation
{
    bool ended;
    protected override bool WorkDone => ended;

    protected internal override void Advance()
    {
        if (ended) return;
        if (Scenes.Get(name) is { } scene) Scenes.UnloadNow(scene);
        ended = true;
    }
}
