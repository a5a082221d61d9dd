namespace Engine;

/// <summary>An object in a scene. It has a name, a position in the hierarchy and components that define its behaviour.</summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    readonly Transform transform;
    bool active = true;
    int layer;

    public SceneObject(string name = "") : this(name, dormant: false) => Scenes.Adopt(this);

    SceneObject(string name, bool dormant)
    {
        MainThread.Assert("A scene object");
        Name = name;
        Dormant = dormant;
        ActiveInTree = !dormant;
        transform = new Transform();
        transform.Attach(this);
        transform.Life = ComponentState.Woken | ComponentState.On | ComponentState.Started;
        components.Add(transform);
    }

    public Transform Transform => Destroyed ? throw DestroyedError() : transform;
    public string Tag { get; set; } = "";

    /// <summary>The scene that this object is unloaded with. Objects that survive scene changes are in a scene of their own.</summary>
    public SceneRef Scene { get; internal set; } = Scenes.None;

    public int Layer
    {
        get => layer;
        set => layer = Maths.Clamp(value, 0, 31);
    }

    /// <summary>Whether the object itself is active, regardless of its parents.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            RefreshActivity();
        }
    }

    /// <summary>Whether the object and all its parents are active.</summary>
    public bool ActiveInTree { get; private set; }

    /// <summary>The template that this object represents, or null. Such an object never wakes, and copying it copies the template.</summary>
    internal Template? Origin { get; set; }

    /// <summary>Whether the object is still being built. Its components do not wake until <see cref="Awaken()"/> is called.</summary>
    internal bool Dormant { get; private set; }

    /// <summary>The objects that were activated or deactivated, and whose components have not all been notified yet.</summary>
    static readonly List<SceneObject> changed = [];

    public void SetActive(bool value) => Active = value;

    public void SetLayer(int newLayer, bool wholeTree)
    {
        Layer = newLayer;
        if (!wholeTree) return;
        for (var i = 0; i < Transform.ChildCount; i++) Transform.Child(i).Object.SetLayer(newLayer, true);
    }

    /// <summary>Keeps this object and everything below it when the scene changes.</summary>
    public void Survive()
    {
        if (Transform.Parent != null) Transform.SetParent(null, true);
        Scenes.Move(this, Scenes.Survivors);
    }

    public static SceneObject? Copy(EngineObject? template, Transform? parent = null, Vector3? position = null, string? name = null) =>
        Copies.Make(template, parent, position, name);

    /// <summary>Creates an object whose components do not wake yet so that their fields can be set before the first callback.</summary>
    internal static SceneObject CreateDormant(string name) => new(name, dormant: true);

    /// <summary>Adds the object to the hierarchy and wakes its components and those below it.</summary>
    internal void Awaken(Transform? parent, Vector3? position)
    {
        if (parent != null) Transform.SetParent(parent, false);
        else Scenes.Adopt(this);
        if (position is { } p) Transform.Position = p;
        Awaken();
    }

    /// <summary>Wakes an object that is already in the hierarchy.</summary>
    internal void Awaken()
    {
        EndDormancy();
        RefreshActivity();
    }

    /// <summary>Wakes several objects at once.</summary>
    internal static void Awaken(List<SceneObject> roots)
    {
        var from = changed.Count;
        foreach (var root in roots)
        {
            root.EndDormancy();
            root.MarkActivity();
        }
        NotifyChanged(from);
    }

    void EndDormancy()
    {
        Dormant = false;
        for (var i = 0; i < Transform.ChildCount; i++) Transform.Child(i).Object.EndDormancy();
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component? Add(Type type)
    {
        if (!typeof(Component).IsAssignableFrom(type) || type.IsAbstract || type == typeof(Transform))
        {
            Log.Error($"Cannot add {type}: it is not a component type.");
            return null;
        }
        return Add((Component)Activator.CreateInstance(type, nonPublic: true)!);
    }

    /// <summary>Adds a component by type name. Only registered component types can be created.</summary>
    public Component? Add(string typeName)
    {
        if (ComponentTypes.Find(typeName) is { } type) return Add(type);
        Log.Error($"There is no component type {typeName}.");
        return null;
    }

    public T? Get<T>() where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found) return found;
        return null;
    }

    public Component? Get(Type type)
    {
        for (var i = 0; i < components.Count; i++)
            if (type.IsInstanceOfType(components[i])) return components[i];
        return null;
    }

    public Component? Get(string typeName)
    {
        for (var i = 0; i < components.Count; i++)
            for (var t = components[i].GetType(); t is not null && t != typeof(Component); t = t.BaseType)
                if (t.Name == typeName || t.FullName == typeName) return components[i];
        return null;
    }

    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Transform.ParentObject)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Returns the first match in this object or below it, depth first.</summary>
    public T? GetInTree<T>(bool inactive = false) where T : class
    {
        if (!inactive && !ActiveInTree) return null;
        if (Get<T>() is { } own) return own;
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.Child(i).Object.GetInTree<T>(inactive) is { } found) return found;
        return null;
    }

    public void GetAll<T>(List<T> into) where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found) into.Add(found);
    }

    /// <summary>Adds all matches to the given list, depth first. Objects come before their children.</summary>
    public void GetAllInTree<T>(bool inactive, List<T> into) where T : class
    {
        if (!inactive && !ActiveInTree) return;
        GetAll(into);
        for (var i = 0; i < Transform.ChildCount; i++) Transform.Child(i).Object.GetAllInTree(inactive, into);
    }

    public T[] GetAllInTree<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInTree(inactive, found);
        return [.. found];
    }

    public Component[] GetAllInTree(Type type, bool inactive = false) => [.. GetAllInTree<Component>(inactive).Where(type.IsInstanceOfType)];
    public Component? GetInTree(Type type, bool inactive = false) => GetAllInTree<Component>(inactive).FirstOrDefault(type.IsInstanceOfType);

    public Component? GetInParents(Type type)
    {
        for (var at = this; at is not null; at = at.Transform.ParentObject)
            if (at.Get(type) is var found && found != null) return found;
        return null;
    }

    public static Component[] FindAll(Type type, bool inactive = false) => [.. FindAll<Component>(inactive).Where(type.IsInstanceOfType)];

    /// <summary>Returns the first active object with the given name or path ("a/b"), or null.</summary>
    public static SceneObject? Find(string nameOrPath) => Scenes.Find(nameOrPath, inactive: false);

    /// <summary>Like <see cref="Find"/>, but falls back to inactive objects.</summary>
    public static SceneObject? FindIncludingInactive(string nameOrPath) => Find(nameOrPath) ?? Scenes.Find(nameOrPath, inactive: true);

    public static SceneObject? FindTagged(string tag) => Scenes.FindTagged(tag, null);

    public static SceneObject[] FindAllTagged(string tag)
    {
        var found = new List<SceneObject>();
        Scenes.FindTagged(tag, found);
        return [.. found];
    }

    public static T[] FindAll<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in Scenes.AllRoots()) root.GetAllInTree(inactive, found);
        return [.. found];
    }

    public static T? FindFirst<T>(bool inactive = false) where T : class
    {
        foreach (var root in Scenes.AllRoots())
            if (root.GetInTree<T>(inactive) is { } found) return found;
        return null;
    }

    /// <summary>Calls the method on every component of this object that has it.</summary>
    public void Send(string method, object? arg = null, bool needReceiver = true)
    {
        if (!Deliver(method, arg) && needReceiver) Log.Error($"No component of {Name} has the method {method}.");
    }

    bool Deliver(string method, object? arg)
    {
        var received = false;
        for (var i = 0; i < components.Count && !Destroyed; i++)
        {
            if (NamedMethods.Find(components[i].GetType(), method) is null) continue;
            received = true;
            NamedMethods.Call(components[i], method, arg);
        }
        return received;
    }

    public void SendUp(string method, object? arg = null, bool needReceiver = true)
    {
        var received = false;
        for (var at = this; at is not null; at = at.Transform.ParentObject) received |= at.Deliver(method, arg);
        if (!received && needReceiver) Log.Error($"No component of {Name} or its parents has the method {method}.");
    }

    public void SendDown(string method, object? arg = null, bool needReceiver = true)
    {
        Send(method, arg, needReceiver);
        for (var i = 0; i < Transform.ChildCount; i++) Transform.Child(i).Object.SendDown(method, arg, false);
    }

    internal Component Add(Component c)
    {
        c.Attach(this);
        components.Add(c);
        if (ActiveInTree) Lifecycle.Wake(c);
        return c;
    }

    internal void Forget(Component c) => components.Remove(c);

    internal int ComponentCount => components.Count;
    internal Component ComponentAt(int i) => components[i];

    /// <summary>Updates the activity of this object and everything below it, and notifies the components that are affected.</summary>
    internal void RefreshActivity()
    {
        var from = changed.Count;
        MarkActivity();
        NotifyChanged(from);
    }

    /// <summary>Updates the activity of the whole tree before any component is notified so that searches in callbacks see a consistent state.</summary>
    void MarkActivity()
    {
        var parent = Transform.ParentObject;
        var now = active && !Dormant && !Destroyed && (parent is null || parent.ActiveInTree);
        if (now == ActiveInTree) return;
        ActiveInTree = now;
        changed.Add(this);
        for (var i = 0; i < transform.ChildCount; i++) transform.Child(i).Object.MarkActivity();
    }

    /// <summary>Notifies the objects from the given index on, parents first, and removes them from the list.</summary>
    static void NotifyChanged(int from)
    {
        var end = changed.Count;
        for (var i = from; i < end; i++) changed[i].Notify(changed[i].ActiveInTree);
        changed.RemoveRange(from, end - from);
    }

    void Notify(bool now)
    {
        // Callbacks may add, remove and move components. Only advance if the same component is still at this index.
        for (var i = 0; i < components.Count && ActiveInTree == now;)
        {
            var c = components[i];
            if (!ReferenceEquals(c, transform)) Change(c, now);
            if (i < components.Count && ReferenceEquals(components[i], c)) i++;
        }

        static void Change(Component c, bool on)
        {
            if (on)
            {
                Lifecycle.Wake(c);
                return;
            }
            Tasks.StopAll(c);
            Lifecycle.Refresh(c);
        }
    }

    /// <summary>Destroys the object. Its own components end before those of its children. Children that a callback moves elsewhere survive.</summary>
    internal override void DestroyCore()
    {
        for (var i = 0; i < components.Count;)
        {
            var c = components[i];
            Lifecycle.End(c);
            if (i < components.Count && ReferenceEquals(components[i], c)) i++;
        }
        while (transform.ChildCount > 0)
        {
            var child = transform.Child(0).Object;
            child.IsDoomed = true;
            child.DestroyCore();
        }
        // A callback may have destroyed this object already.
        if (Destroyed) return;
        if (transform.ParentObject is null) Scenes.Forget(this);
        else transform.Leave();
        Destroyed = true;
        ActiveInTree = false;
        foreach (var c in components)
        {
            c.IsDoomed = c.Destroyed = true;
            c.ReleaseAfterTree();
        }
    }
}
