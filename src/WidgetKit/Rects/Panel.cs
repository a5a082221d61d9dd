using Engine;

namespace WidgetKit;

public enum Clipping
{
    None,
    /// <summary>What lies outside the region is cut away, with soft edges if wanted.</summary>
    Clip,
    /// <summary>Nothing is cut, but scroll areas keep to the region.</summary>
    Constrain,
}

/// <summary>Collects the widgets below it and draws them in order of depth, cut to a region if it has one.</summary>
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

    /// <summary>Read by nothing any more; code still writes it around the update of all panels.</summary>
    public static bool msIsUpdatePartCircle;

    /// <summary>In the order of drawing.</summary>
    public static IReadOnlyList<Panel> All
    {
        get
        {
            if (orderDue) Sort();
            return all;
        }
    }

    /// <summary>Above everything in this panel: where effects that belong to it are drawn.</summary>
    public int panelEffectRenderQueue, panelEffectSortingOrder;
    /// <summary>What the lists above leave of an effect, in the world's space. The regions follow the panel.</summary>
    public ClipRegion[] EffectClips { get; private set; } = [];
    /// <summary>Raised when one of the two changed.</summary>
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

    /// <summary>Free for a widget that has to lie above all others in this panel.</summary>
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

    /// <summary>Centre x and y, width and height, in the panel's space.</summary>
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

    /// <summary>Moves the region. A scroll area takes off here what it adds to the panel's position.</summary>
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

    /// <summary>Width of the soft edges.</summary>
    public Vector2 ClipSoftness { get; set; } = new(4f, 4f);

    /// <summary>Base and offset together; the whole view for a panel without clipping.</summary>
    public Vector4 FinalClip
    {
        get
        {
            if (clipping != Clipping.None) return new Vector4(baseClip.x + clipOffset.x, baseClip.y + clipOffset.y, baseClip.z, baseClip.w);
            var size = ViewSize;
            return new Vector4(0f, 0f, size.x, size.y);
        }
    }

    /// <summary>Runs at every change of the region. A plain field: some code replaces it, other code adds to it.</summary>
    public Action<Panel>? OnClipMove;

    public float Width => FinalClip.z;
    public float Height => FinalClip.w;

    /// <summary>The whole view in the panel's units.</summary>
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

    /// <summary>The panel that holds this place in the tree; none outside any.</summary>
    public static Panel? Find(Transform? t)
    {
        for (; t != null; t = t.Parent)
        {
            var panel = t.Object.Get<Panel>();
            if (panel != null && !panel.IsDoomed) return panel;
        }
        return null;
    }

    /// <summary>True when the point (in the world) lies inside the region, and inside those of all panels above.</summary>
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

    /// <summary>How far an area must move to lie inside the region.</summary>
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
            // What is larger than the region covers it; what is smaller lies inside.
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
        // Widgets that go on living look for another panel.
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

    /// <summary>A panel added to a tree of widgets takes them over from the panel above.</summary>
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
