namespace Engine;

/// <summary>
/// The base class of everything that can be destroyed. A destroyed object equals null when compared with <c>==</c> or <c>!=</c>. Do not use <c>is
/// null</c>, <c>?.</c> or <c>??</c>, because they do not recognise destroyed objects.
/// </summary>
public abstract class EngineObject
{
    static int lastId;
    string name = "";

    public int Id { get; } = Interlocked.Increment(ref lastId);

    public virtual string Name
    {
        get => name;
        set => name = value ?? "";
    }

    /// <summary>Whether this object counts as null. Overridden by objects that are kept in a pool.</summary>
    public virtual bool IsNone => Destroyed;

    /// <summary>Whether this object will be destroyed at the end of the frame, or already is.</summary>
    public bool IsDoomed { get; internal set; }

    /// <summary>Whether this object itself was marked for destruction, rather than one that contains it.</summary>
    internal bool Condemned { get; set; }

    internal bool Destroyed { get; set; }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b)) return true;
        bool noA = a is not { IsNone: false }, noB = b is not { IsNone: false };
        return noA && noB;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public static implicit operator bool(EngineObject? x) => x is { IsNone: false };

    /// <summary>
    /// Returns whether a reference is neither null nor destroyed. Use it for variables of type object, interfaces and unconstrained type parameters,
    /// because == does not recognise destroyed objects there.
    /// </summary>
    public static bool Alive(object? x) => x is EngineObject e ? !e.IsNone : x is not null;

    /// <summary>Destroys an object at the end of the frame, or after a delay in game time. It stays usable until then.</summary>
    public static void Destroy(EngineObject? x, float seconds = 0f)
    {
        if (x is null || x.Destroyed) return;
        if (x is Transform) throw new InvalidOperationException("A transform cannot be destroyed on its own. Destroy its object instead.");
        DestructionQueue.Add(x, seconds);
    }

    /// <summary>Destroys an object immediately so that it is no longer among its parent's children and its name is free.</summary>
    public static void DestroyNow(EngineObject? x)
    {
        if (x is null || x.Destroyed) return;
        if (x is Transform) throw new InvalidOperationException("A transform cannot be destroyed on its own. Destroy its object instead.");
        x.Condemned = x.IsDoomed = true;
        x.DestroyCore();
    }

    /// <summary>Returns the exception for using a destroyed object.</summary>
    private protected InvalidOperationException DestroyedError() => new($"The {GetType().Name} \"{Name}\" was destroyed and is still being used.");

    /// <summary>Gets the size of the data outside the object's own fields, in bytes, if known.</summary>
    protected internal virtual long HeldBytes => 0;

    /// <summary>Destroys the object. Called once.</summary>
    internal virtual void DestroyCore()
    {
        Destroyed = true;
        Released();
    }

    /// <summary>Called when the object is destroyed. Releases its resources and removes it from the lists that contain it.</summary>
    private protected virtual void Released() { }

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);
    public override int GetHashCode() => Id;
    public override string ToString() => Destroyed ? $"{GetType().Name} (destroyed)" : $"{Name} ({GetType().Name})";
}

/// <summary>The objects that are marked for destruction, now or after a delay.</summary>
static class DestructionQueue
{
    static readonly List<EngineObject> now = [];
    static readonly List<(EngineObject Object, double Due)> later = [];

    public static void Add(EngineObject x, float seconds)
    {
        if (seconds > 0f)
        {
            later.Add((x, Clock.Exact + seconds));
            return;
        }
        if (x.Condemned) return;
        x.Condemned = true;
        Refresh(x);
        now.Add(x);
    }

    public static void DestroyMarked()
    {
        for (var i = 0; i < later.Count; i++)
        {
            if (later[i].Due > Clock.Exact) continue;
            Add(later[i].Object, 0f);
            later.RemoveAt(i--);
        }
        // Callbacks may mark further objects, which are destroyed in the same pass.
        for (var i = 0; i < now.Count; i++)
        {
            try
            {
                if (!now[i].Destroyed) now[i].DestroyCore();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        now.Clear();
    }

    public static void Clear()
    {
        now.Clear();
        later.Clear();
    }

    /// <summary>Updates whether an object and everything below it will be destroyed. An object that is moved out of a marked parent in time survives.</summary>
    public static void Refresh(EngineObject x)
    {
        var doomed = x.Condemned || x is SceneObject { Transform.ParentObject.IsDoomed: true } || x is Component { Owner.IsDoomed: true };
        if (x.IsDoomed == doomed) return;
        x.IsDoomed = doomed;
        if (x is not SceneObject o) return;
        for (var i = 0; i < o.ComponentCount; i++) Refresh(o.ComponentAt(i));
        for (var i = 0; i < o.Transform.ChildCount; i++) Refresh(o.Transform.Child(i).Object);
    }
}
