using Engine;

namespace WidgetKit;

public enum AnchorUpdate { OnEnabled, EveryFrame, OnStart }

/// <summary>Anchors an edge to another object: a position relative to that object's size, plus an offset in units.</summary>
[Serializable]
public sealed class AnchorPoint
{
    public Transform? target;
    /// <summary>0 is the left or bottom edge, and 1 the right or top edge.</summary>
    public float relative;
    public int absolute;

    internal KitRect? Rect;

    public AnchorPoint() { }
    public AnchorPoint(float relative) => this.relative = relative;

    public void Set(Transform? to, float newRelative, float newAbsolute)
    {
        target = to;
        relative = newRelative;
        absolute = Maths.Nearest(newAbsolute);
    }
}

/// <summary>
/// The base class of panels and widgets: a rectangle whose edges can be anchored to other objects. Rectangles are not updated by the engine. The code
/// that sets <see cref="Shown"/> and <see cref="Hidden"/> has to update them.
/// </summary>
public abstract class KitRect : Component, ICustomTick
{
    readonly Vector3[] worldCorners = new Vector3[4], localCorners = new Vector3[4];
    int slot = -1;
    int updatedIn = -1;
    bool anchorsDue = true;

    /// <summary>Called when a rectangle is enabled or disabled. The game sets these and keeps the list of rectangles to update.</summary>
    public static Action<KitRect>? Shown, Hidden;

    public AnchorPoint leftAnchor = new(), rightAnchor = new(1f), bottomAnchor = new(), topAnchor = new(1f);

    public AnchorUpdate AnchorUpdate { get; set; }

    /// <summary>Gets the left, bottom, right and top edges in the object's space.</summary>
    public abstract Vector4 LocalEdges { get; }

    /// <summary>Gets the corners in the object's space, in the order bottom left, top left, top right, bottom right.</summary>
    public Vector3[] LocalCorners
    {
        get
        {
            var e = LocalEdges;
            localCorners[0] = new Vector3(e.x, e.y, 0f);
            localCorners[1] = new Vector3(e.x, e.w, 0f);
            localCorners[2] = new Vector3(e.z, e.w, 0f);
            localCorners[3] = new Vector3(e.z, e.y, 0f);
            return localCorners;
        }
    }

    /// <summary>Gets the corners in world space, in the same order as <see cref="LocalCorners"/>.</summary>
    public Vector3[] WorldCorners
    {
        get
        {
            var local = LocalCorners;
            ref readonly var world = ref Transform.World;
            for (var i = 0; i < 4; i++) worldCorners[i] = world.Point(local[i]);
            return worldCorners;
        }
    }

    public abstract float Alpha { get; set; }

    /// <summary>Gets the alpha multiplied by that of all rectangles above.</summary>
    public float FinalAlpha
    {
        get
        {
            var a = 1f;
            for (var t = Transform; t != null; t = t.Parent)
            {
                var rect = t.Object.Get<KitRect>();
                if (rect != null) a *= rect.Alpha;
            }
            return a;
        }
    }

    public bool IsAnchored => leftAnchor.target != null || rightAnchor.target != null || bottomAnchor.target != null || topAnchor.target != null;

    public void SetIndex(int index) => slot = index;
    public int GetIndex() => slot;

    public virtual void OnCustomUpdate()
    {
        if (updatedIn == Clock.Frame) return;
        updatedIn = Clock.Frame;
        if (anchorsDue || AnchorUpdate == AnchorUpdate.EveryFrame) UpdateAnchors();
        OnTick();
    }

    public virtual void OnCustomLateUpdate() { }

    /// <summary>Anchors all four edges to another object, keeping the current distances.</summary>
    public void AnchorTo(Transform? t)
    {
        if (t == null)
        {
            ClearAnchors();
            return;
        }
        var mine = EdgesIn(Transform.Parent, WorldCorners);
        var rect = t.Object.Get<KitRect>();
        var other = EdgesIn(Transform.Parent, rect != null ? rect.WorldCorners : CornersOf(t.Object));
        leftAnchor.Set(t, 0f, mine.x - other.x);
        rightAnchor.Set(t, 1f, mine.z - other.z);
        bottomAnchor.Set(t, 0f, mine.y - other.y);
        topAnchor.Set(t, 1f, mine.w - other.w);
        ForgetTargets();
        MarkAnchors();
    }

    public void AnchorTo(SceneObject o, int left, int bottom, int right, int top)
    {
        leftAnchor.Set(o.Transform, 0f, left);
        rightAnchor.Set(o.Transform, 1f, right);
        bottomAnchor.Set(o.Transform, 0f, bottom);
        topAnchor.Set(o.Transform, 1f, top);
        ForgetTargets();
        UpdateAnchors();
    }

    public void ClearAnchors()
    {
        leftAnchor.target = rightAnchor.target = bottomAnchor.target = topAnchor.target = null;
        ForgetTargets();
    }

    /// <summary>Updates the anchors in the next frame.</summary>
    public void MarkAnchors() => anchorsDue = true;

    /// <summary>Updates the anchors immediately.</summary>
    public void UpdateAnchors()
    {
        anchorsDue = false;
        if (!IsAnchored || IsDoomed) return;
        // The result depends on the positions of all rectangles above and of the anchor targets, so update those first.
        for (var above = Transform.Parent; above != null; above = above.Parent) PlaceIfDue(above.Object.Get<KitRect>());
        leftAnchor.Rect = Placed(leftAnchor);
        rightAnchor.Rect = Placed(rightAnchor);
        bottomAnchor.Rect = Placed(bottomAnchor);
        topAnchor.Rect = Placed(topAnchor);
        OnAnchor();
    }

    KitRect? Placed(AnchorPoint point)
    {
        if (point.target == null) return null;
        var rect = point.Rect != null && point.Rect.Transform == point.target ? point.Rect : point.target.Object.Get<KitRect>();
        PlaceIfDue(rect);
        return rect;
    }

    void PlaceIfDue(KitRect? rect)
    {
        if (rect != null && rect != this && rect.anchorsDue && rect.ActiveAndEnabled) rect.UpdateAnchors();
    }

    void ForgetTargets() => leftAnchor.Rect = rightAnchor.Rect = bottomAnchor.Rect = topAnchor.Rect = null;

    public override void OnEnabled()
    {
        anchorsDue = true;
        Shown?.Invoke(this);
    }

    public override void OnDisabled() => Hidden?.Invoke(this);

    public override void OnStart() => OnCustomUpdate();

    /// <summary>Called once per frame for derived classes.</summary>
    protected virtual void OnTick() { }

    /// <summary>Applies the position and size given by the anchors.</summary>
    protected abstract void OnAnchor();

    /// <summary>
    /// Returns the left, bottom, right and top edges given by the anchors, in the parent's space. Edges without an anchor keep their current value.
    /// </summary>
    protected Vector4 AnchoredEdges(Vector4 present)
    {
        var parent = Transform.Parent;
        if (leftAnchor.target != null) present.x = Edge(leftAnchor, parent, horizontal: true);
        if (rightAnchor.target != null) present.z = Edge(rightAnchor, parent, horizontal: true);
        if (bottomAnchor.target != null) present.y = Edge(bottomAnchor, parent, horizontal: false);
        if (topAnchor.target != null) present.w = Edge(topAnchor, parent, horizontal: false);
        return present;
    }

    static float Edge(AnchorPoint a, Transform? parent, bool horizontal)
    {
        var e = EdgesIn(parent, a.Rect != null ? a.Rect.WorldCorners : CornersOf(a.target!.Object));
        return a.absolute + (horizontal ? e.x + (e.z - e.x) * a.relative : e.y + (e.w - e.y) * a.relative);
    }

    /// <summary>Returns the left, bottom, right and top edges of four corners in another space.</summary>
    static Vector4 EdgesIn(Transform? space, Vector3[] corners)
    {
        Vector3 a = corners[0], b = corners[2];
        if (space != null)
        {
            var toLocal = space.World.Inverse;
            a = toLocal.Point(a);
            b = toLocal.Point(b);
        }
        return new Vector4(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Max(a.x, b.x), MathF.Max(a.y, b.y));
    }

    /// <summary>Returns the corners of an object without a rectangle: the view of a camera, or a single point.</summary>
    static Vector3[] CornersOf(SceneObject o)
    {
        var camera = o.Get<Camera>();
        if (camera != null && camera.Orthographic) return KitCamera.ViewCorners(camera);
        var p = o.Transform.Position;
        return [p, p, p, p];
    }

    /// <summary>Marks all widgets below for an update of their alpha.</summary>
    protected void MarkAlpha()
    {
        faded.Clear();
        Object.GetAllInTree(inactive: false, faded);
        foreach (var widget in faded) widget.MarkFaded();
        faded.Clear();
    }

    static readonly List<Widget> faded = [];

    internal static void MarkAllAnchors(SceneObject tree)
    {
        foreach (var rect in tree.GetAllInTree<KitRect>(inactive: true))
        {
            rect.MarkAnchors();
            // The game only checks the anchors of newly shown rectangles, so report them as hidden and shown again.
            if (!rect.ActiveAndEnabled || !rect.IsAnchored) continue;
            Hidden?.Invoke(rect);
            Shown?.Invoke(rect);
        }
    }
}
