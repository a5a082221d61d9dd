namespace Engine;

/// <summary>
/// Base of everything that can be destroyed. A destroyed object equals null: statics outlive the objects they name,
/// and decisions hang on that comparison. Use <c>==</c> and <c>!=</c> only; <c>is null</c>, <c>?.</c> and <c>??</c> see the dead object.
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

    /// <summary>True when this reference counts as none. Overridden by objects that rest in a pool.</summary>
    public virtual bool IsNone => Destroyed;

    /// <summary>Marked for destruction at the end of this frame, or gone already.</summary>
    public bool IsDoomed { get; internal set; }

    /// <summary>Marked itself, not only as a part of something that is.</summary>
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

    /// <summary>The same question for references whose static type hides the operators: object, interfaces, unconstrained T.</summary>
    public static bool Alive(object? x) => x is EngineObject e ? !e.IsNone : x is not null;

    /// <summary>Destroys at the end of the frame, or after some game time. Until then the object is alive and marked.</summary>
    public static void Destroy(EngineObject? x, float seconds = 0f)
    {
        if (x is null || x.Destroyed) return;
        if (x is Transform) throw new InvalidOperationException("A transform goes with its object; destroy the object.");
        Graveyard.Add(x, seconds);
    }

    /// <summary>Destroys inside this call: child counts shrink at once and names are free.</summary>
    public static void DestroyNow(EngineObject? x)
    {
        if (x is null || x.Destroyed) return;
        if (x is Transform) throw new InvalidOperationException("A transform goes with its object; destroy the object.");
        x.Condemned = x.IsDoomed = true;
        x.Demolish();
    }

    /// <summary>What members of the engine say when they are used on a dead object.</summary>
    private protected InvalidOperationException Gone() => new($"The {GetType().Name} \"{Name}\" was destroyed and is still being used.");

    /// <summary>Bytes that it holds besides its own fields, as far as it knows.</summary>
    protected internal virtual long HeldBytes => 0;

    /// <summary>Takes the object apart. Called once.</summary>
    internal virtual void Demolish()
    {
        Destroyed = true;
        Released();
    }

    /// <summary>Gives back what the object holds outside managed memory.</summary>
    private protected virtual void Released() { }

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);
    public override int GetHashCode() => Id;
    public override string ToString() => Destroyed ? $"{GetType().Name} (destroyed)" : $"{Name} ({GetType().Name})";
}

/// <summary>What was marked for destruction, now or after some game time.</summary>
static class Graveyard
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

    public static void Bury()
    {
        for (var i = 0; i < later.Count; i++)
        {
            if (later[i].Due > Clock.Exact) continue;
            Add(later[i].Object, 0f);
            later.RemoveAt(i--);
        }
        // Callbacks may doom further objects: they go in the same pass.
        for (var i = 0; i < now.Count; i++)
        {
            try
            {
                if (!now[i].Destroyed) now[i].Demolish();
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

    /// <summary>A tree is doomed with its top; what moves out of it in time is not.</summary>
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
