namespace Engine;

/// <summary>The position of an object in the hierarchy and in space. World values are calculated on demand.</summary>
public sealed class Transform : Component
{
    /// <summary>The maximum depth of the hierarchy. It is processed recursively, so a deeper one could overflow the stack.</summary>
    const int MaxLevels = 1000;

    readonly List<Transform> children = [];
    Transform? parent;
    Vector3 localPosition, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity, worldRotation = Quaternion.Identity;
    Matrix4 world = Matrix4.Identity;
    bool stale;
    List<Collider>? colliders;

    /// <summary>Set whenever the world transform changes. Readers reset it themselves.</summary>
    public bool Changed { get; set; } = true;

    /// <summary>Increases whenever any object is moved to a different parent.</summary>
    public static int Rearrangements { get; private set; }

    /// <summary>Increases when the world transform changes after it has been read.</summary>
    internal int Version { get; private set; }

    public Transform? Parent
    {
        get => parent;
        set => SetParent(value, true);
    }

    public Transform Root
    {
        get
        {
            var at = this;
            while (at.parent is { } p) at = p;
            return at;
        }
    }

    public int ChildCount => children.Count;

    int Levels
    {
        get
        {
            var below = 0;
            foreach (var child in children) below = Math.Max(below, child.Levels);
            return below + 1;
        }
    }

    internal SceneObject? ParentObject => parent is { } p ? p.Object : null;

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            Touch();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            Touch();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            Touch();
        }
    }

    public Vector3 LocalEuler
    {
        get => localRotation.Euler;
        set => LocalRotation = Quaternion.FromEuler(value);
    }

    public Vector3 Position
    {
        get => World.Translation;
        set => LocalPosition = parent is { } p ? p.World.Inverse.Point(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            if (stale) Refresh();
            return worldRotation;
        }
        set => LocalRotation = parent is { } p ? p.Rotation.Inverse * value : value;
    }

    public Vector3 Euler
    {
        get => Rotation.Euler;
        set => Rotation = Quaternion.FromEuler(value);
    }

    /// <summary>Gets the scale in world space. It is only approximate if a parent is both rotated and scaled unevenly.</summary>
    public Vector3 WorldScale
    {
        get
        {
            ref readonly var m = ref World;
            return new Vector3(new Vector3(m.m00, m.m10, m.m20).Length, new Vector3(m.m01, m.m11, m.m21).Length, new Vector3(m.m02, m.m12, m.m22).Length);
        }
    }

    public Vector3 Forward
    {
        get => Rotation * Vector3.Forward;
        set => Rotation = Quaternion.Look(value);
    }

    public Vector3 Up => Rotation * Vector3.Up;
    public Vector3 Right => Rotation * Vector3.Right;

    /// <summary>Gets the matrix from local to world space.</summary>
    public ref readonly Matrix4 World
    {
        get
        {
            if (stale) Refresh();
            return ref world;
        }
    }

    /// <summary>Gets or sets the index among the siblings.</summary>
    public int Index
    {
        get => parent is { } p ? p.children.IndexOf(this) : Scenes.IndexOf(Object);
        set
        {
            if (parent is not { } p)
            {
                Scenes.SetIndex(Object, value);
                return;
            }
            p.children.Remove(this);
            p.children.Insert(Maths.Clamp(value, 0, p.children.Count), this);
        }
    }

    public Transform Child(int i) => children[i];

    public void SetParent(Transform? newParent, bool keepWorldPose)
    {
        if (newParent is { IsNone: true }) newParent = null;
        if (ReferenceEquals(newParent, parent)) return;
        var levels = Levels;
        for (var at = newParent; at is not null; at = at.parent, levels++)
        {
            if (!ReferenceEquals(at, this)) continue;
            Log.Error($"Cannot move {Name} below itself.");
            return;
        }
        if (levels > MaxLevels)
        {
            Log.Error($"Cannot move {Name} below {newParent!.Name}: the hierarchy would have {levels} levels, but the maximum is {MaxLevels}.");
            return;
        }
        var (position, rotation, scale) = keepWorldPose ? (Position, Rotation, WorldScale) : default;
        Rearrangements++;
        if (parent is null) Scenes.Forget(Object);
        else Leave();
        if (newParent is null)
        {
            // Keep the object in its current scene.
            if (!Object.Dormant) Scenes.Adopt(Object, Object.Scene.Loaded ? Object.Scene : null);
        }
        else
        {
            parent = newParent;
            newParent.children.Add(this);
            SetScene(newParent.Object.Scene);
        }
        if (keepWorldPose)
        {
            var outer = parent is { } p ? p.WorldScale : Vector3.One;
            localScale = new Vector3(Ratio(scale.x, outer.x), Ratio(scale.y, outer.y), Ratio(scale.z, outer.z));
            Touch();
            Position = position;
            Rotation = rotation;
        }
        else
        {
            Touch();
        }
        DestructionQueue.Refresh(Object);
        Object.RefreshActivity();

        static float Ratio(float a, float b) => b == 0f ? a : a / b;
    }

    public void DetachChildren()
    {
        while (children.Count > 0) children[0].SetParent(null, true);
    }

    /// <summary>Finds a child by name, or one further down by path ("a/b"). Inactive objects are included.</summary>
    public Transform? Find(string path) => string.IsNullOrEmpty(path) ? null : Find(path.AsSpan());

    Transform? Find(ReadOnlySpan<char> path)
    {
        var cut = path.IndexOf('/');
        var first = cut < 0 ? path : path[..cut];
        foreach (var child in children)
        {
            if (!first.SequenceEqual(child.Name)) continue;
            if (cut < 0) return child;
            if (child.Find(path[(cut + 1)..]) is { } found) return found;
        }
        return null;
    }

    public bool IsBelow(Transform other)
    {
        for (var at = this; at is not null; at = at.parent)
            if (ReferenceEquals(at, other)) return true;
        return false;
    }

    public void LookAt(Vector3 point) => Rotation = Quaternion.Look(point - Position);

    /// <summary>Rotates by Euler angles, about the world's or the object's own axes.</summary>
    public void Rotate(Vector3 euler, bool world)
    {
        var turn = Quaternion.FromEuler(euler);
        if (world) Rotation = turn * Rotation;
        else LocalRotation = localRotation * turn;
    }

    public Vector3 ToWorld(Vector3 p) => World.Point(p);
    public Vector3 ToLocal(Vector3 p) => World.Inverse.Point(p);
    public Vector3 DirectionToWorld(Vector3 d) => Rotation * d;
    public Vector3 DirectionToLocal(Vector3 d) => Rotation.Inverse * d;

    /// <summary>Sets all local values at once so that the children are only updated once.</summary>
    public void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        localPosition = position;
        localRotation = rotation;
        localScale = scale;
        Touch();
    }

    internal void Leave()
    {
        if (parent is not { } p) return;
        p.children.Remove(this);
        parent = null;
    }

    internal void SetScene(SceneRef scene)
    {
        Object.Scene = scene;
        foreach (var child in children) child.SetScene(scene);
    }

    /// <summary>Notifies a collider whenever the world transform changes after it has been read.</summary>
    internal void Watch(Collider c) => (colliders ??= []).Add(c);
    internal void Unwatch(Collider c) => colliders?.Remove(c);

    void Touch()
    {
        Changed = true;
        if (stale) return;
        stale = true;
        Version++;
        if (colliders is not null)
            foreach (var c in colliders) ColliderTree.MarkMoved(c);
        for (var i = 0; i < children.Count; i++) children[i].Touch();
    }

    void Refresh()
    {
        stale = false;
        var local = Matrix4.Pose(localPosition, localRotation, localScale);
        if (parent is { } p)
        {
            world = p.World * local;
            worldRotation = p.worldRotation * localRotation;
        }
        else
        {
            world = local;
            worldRotation = localRotation;
        }
    }
}
