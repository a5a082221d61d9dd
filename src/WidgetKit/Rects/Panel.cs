using Engine;

namespace WidgetKit;

public enum Clipping
{
    None,
    /// <summary>Content outside the region is cut off, optionally with soft edges.</summary>
    Clip,
    /// <summary>Nothing is cut off, but scroll areas keep their content within the region.</summary>
    Constrain,
}

/// <summary>Draws all widgets below it in order of their depth, optionally clipped to a region.</summary>
public sealed partial class Panel : KitRect
{
    static readonly List<Panel> all = [];
    static bool orderDue;

    readonly List<Widget> widgets = [];
    int depth, sortingOrder;
    float alpha = 1f;
    Clipping clipping;
    Vector4 baseClip = new(0f, 0f, 300f, 200f);
    Vector2 clipOffset;

    /// <summary>
    /// Set by existing scripts. While it is on, the name plates of hidden models are distributed evenly among their panels. It has no effect on when
    /// panels are updated.
    /// </summary>
    public static bool msIsUpdatePartCircle;

    /// <summary>Gets all panels in drawing order.</summary>
    public static IReadOnlyList<Panel> All
    {
        get
        {
            if (orderDue) Sort();
            return all;
        }
    }

    /// <summary>The render queue and sorting order for effects that belong to this panel. They are drawn on top of everything in it.</summary>
    public int panelEffectRenderQueue, panelEffectSortingOrder;
    /// <summary>Gets the clip regions for effects that belong to this panel, in world space. They are updated when the panel moves.</summary>
    public ClipRegion[] EffectClips { get; private set; } = [];
    /// <summary>Raised when the render queue, the sorting order or the number of clip regions for effects has changed.</summary>
    public event Action? TeXiaoChangedEvent;

    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value) return;
            depth = value;
            orderDue = true;
        }
    }

    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            if (sortingOrder == value) return;
            sortingOrder = value;
            orderDue = true;
        }
    }

    /// <summary>Gets a depth that is above all widgets in this panel.</summary>
    public int NextWidgetDepth => widgets.Count == 0 ? 0 : widgets.Max(static w => w.Depth) + 1;

    public override float Alpha
    {
        get => alpha;
        set
        {
            value = Maths.Clamp01(value);
            if (alpha == value) return;
            alpha = value;
            MarkAlpha();
        }
    }

    public IReadOnlyList<Widget> Widgets => widgets;

    public Clipping Clipping
    {
        get => clipping;
        set
        {
            if (clipping == value) return;
            clipping = value;
            MarkClip();
        }
    }

    /// <summary>Gets or sets the clip region in the panel's space: the centre (x and y), width and height.</summary>
    public Vector4 BaseClip
    {
        get => baseClip;
        set
        {
            if (baseClip == value) return;
            baseClip = value;
            MarkClip();
        }
    }

    /// <summary>Gets or sets the offset of the clip region. When a scroll area moves the panel, it changes this in the opposite direction.</summary>
    public Vector2 ClipOffset
    {
        get => clipOffset;
        set
        {
            if (clipOffset == value) return;
            clipOffset = value;
            MarkClip();
        }
    }

    /// <summary>Gets or sets the width of the soft edges.</summary>
    public Vector2 ClipSoftness { get; set; } = new(4f, 4f);

    /// <summary>Gets the clip region including its offset. If clipping is off, this is the whole view.</summary>
    public Vector4 FinalClip
    {
        get
        {
            if (clipping != Clipping.None) return new Vector4(baseClip.x + clipOffset.x, baseClip.y + clipOffset.y, baseClip.z, baseClip.w);
            var size = ViewSize;
            return new Vector4(0f, 0f, size.x, size.y);
        }
    }

    /// <summary>Called whenever the clip region changes. This is a field rather than an event, because some code replaces the callback.</summary>
    public Action<Panel>? OnClipMove;

    public float Width => FinalClip.z;
    public float Height => FinalClip.w;

    /// <summary>Gets the size of the whole view in the panel's units.</summary>
    public Vector2 ViewSize
    {
        get
        {
            var root = KitRoot.Above(Object);
            float h = root != null ? root.ActiveHeight : GameWindow.Height;
            return new Vector2(GameWindow.Height > 0 ? h * GameWindow.Width / GameWindow.Height : h, h);
        }
    }

    public override Vector4 LocalEdges
    {
        get
        {
            var r = FinalClip;
            return new Vector4(r.x - r.z * 0.5f, r.y - r.w * 0.5f, r.x + r.z * 0.5f, r.y + r.w * 0.5f);
        }
    }

    /// <summary>Returns the panel that a transform belongs to, or null.</summary>
    public static Panel? Find(Transform? t)
    {
        for (; t != null; t = t.Parent)
        {
            var panel = t.Object.Get<Panel>();
            if (panel != null && !panel.IsDoomed) return panel;
        }
        return null;
    }

    /// <summary>Returns whether a point in world space is inside the clip regions of this panel and all panels above.</summary>
    public bool Shows(Vector3 point)
    {
        for (var p = this; p != null; p = p.Transform.Parent != null ? Find(p.Transform.Parent) : null)
        {
            if (p.clipping != Clipping.Clip) continue;
            var local = p.Transform.ToLocal(point);
            var r = p.FinalClip;
            if (MathF.Abs(local.x - r.x) > r.z * 0.5f || MathF.Abs(local.y - r.y) > r.w * 0.5f) return false;
        }
        return true;
    }

    /// <summary>Returns how far an area has to move to be inside the region, or to cover the region if the area is larger.</summary>
    public Vector2 OffsetToShow(Vector2 min, Vector2 max)
    {
        var r = FinalClip;
        float halfW = r.z * 0.5f, halfH = r.w * 0.5f;
        if (clipping == Clipping.Clip)
        {
            halfW -= ClipSoftness.x;
            halfH -= ClipSoftness.y;
        }
        return new Vector2(Push(min.x, max.x, r.x - halfW, r.x + halfW), Push(min.y, max.y, r.y - halfH, r.y + halfH));

        static float Push(float lo, float hi, float from, float to)
        {
            // An area larger than the region has to cover it, and a smaller one has to fit inside it.
            if (hi - lo > to - from) (from, to) = (to - (hi - lo), from + (hi - lo));
            return lo < from ? from - lo : hi > to ? to - hi : 0f;
        }
    }

    public override void OnEnabled()
    {
        all.Add(this);
        orderDue = true;
        FrameLoop.Unhook(FramePhase.Draw, FollowLateMoves);
        FrameLoop.Hook(FramePhase.Draw, FollowLateMoves, order: -1);
        base.OnEnabled();
        TakeWidgetsBelow();
    }

    public override void OnDisabled()
    {
        base.OnDisabled();
        all.Remove(this);
        DropBatches();
    }

    public override void OnDestroyed()
    {
        // Widgets that are not destroyed together with this panel have to find another one.
        foreach (var widget in widgets.ToArray())
            if (!widget.IsDoomed && widget.ActiveAndEnabled) widget.JoinPanel();
    }

    protected override void OnAnchor()
    {
        if (clipping == Clipping.None) return;
        var p = Transform.LocalPosition;
        float x = p.x + baseClip.x + clipOffset.x, y = p.y + baseClip.y + clipOffset.y, w = baseClip.z * 0.5f, h = baseClip.w * 0.5f;
        var e = AnchoredEdges(new Vector4(x - w, y - h, x + w, y + h));
        BaseClip = new Vector4((e.x + e.z) * 0.5f - p.x - clipOffset.x, (e.y + e.w) * 0.5f - p.y - clipOffset.y, MathF.Max(e.z - e.x, 1f), MathF.Max(e.w - e.y, 1f));
    }

    internal void Add(Widget widget)
    {
        widgets.Add(widget);
        MarkOrder();
    }

    internal void Remove(Widget widget)
    {
        if (widgets.Remove(widget)) MarkOrder();
    }

    /// <summary>Takes over the widgets below this panel from the panel above.</summary>
    void TakeWidgetsBelow()
    {
        var above = Transform.Parent != null ? Find(Transform.Parent) : null;
        if (above == null) return;
        foreach (var widget in above.widgets.ToArray())
            if (widget.Transform.IsBelow(Transform)) widget.JoinPanel();
    }

    void MarkClip()
    {
        OnClipMove?.Invoke(this);
    }

    static void Sort()
    {
        orderDue = false;
        all.Sort(static (a, b) =>
            a.sortingOrder != b.sortingOrder ? a.sortingOrder.CompareTo(b.sortingOrder)
            : a.depth != b.depth ? a.depth.CompareTo(b.depth) : a.Id.CompareTo(b.Id));
    }
}
