using Engine;

namespace WidgetKit;

/// <summary>Something that a panel draws: a rectangle with a size in whole units, a colour and a depth.</summary>
public partial class Widget : KitRect
{
    int width = 100, height = 100, depth;
    Pivot pivot = Pivot.Centre;
    Colour colour = Colour.White;
    bool visible = true;
    Material? material;
    Action<Material>? onRender;

    /// <summary>Gets or sets the width in units, which is at least <see cref="MinimumWidth"/>.</summary>
    public virtual int Width
    {
        get => width;
        set => SetSize(value, height);
    }

    public virtual int Height
    {
        get => height;
        set => SetSize(width, value);
    }

    public virtual int MinimumWidth => 2;
    public virtual int MinimumHeight => 2;

    /// <summary>Gets or sets the ratio of width to height to keep when anchors resize the widget, or 0 for none.</summary>
    public float AspectRatio { get; set; }

    /// <summary>
    /// Gets or sets the drawing order within the panel. Higher values are on top. Widgets with the same value are drawn in order of creation.
    /// </summary>
    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value) return;
            depth = value;
            if (panel != null) panel.MarkOrder();
        }
    }

    public Pivot Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value) return;
            pivot = value;
            MarkChanged();
            FitCollider();
        }
    }

    public Colour Colour
    {
        get => colour;
        set
        {
            if (colour.Equals(value)) return;
            var alphaChanged = colour.a != value.a;
            colour = value;
            MarkChanged();
            if (alphaChanged) MarkAlpha();
        }
    }

    /// <summary>Gets or sets the alpha, which also applies to all widgets below.</summary>
    public override float Alpha
    {
        get => colour.a;
        set
        {
            if (colour.a != value) Colour = new Colour(colour.r, colour.g, colour.b, value);
        }
    }

    /// <summary>Whether the widget is drawn while its object is active.</summary>
    public bool Visible
    {
        get => visible;
        set
        {
            if (visible == value) return;
            visible = value;
            if (panel != null) panel.MarkOrder();
        }
    }

    public Vector2 LocalSize => new(Width, Height);

    public sealed override Vector4 LocalEdges
    {
        get
        {
            var offset = pivot.Offset();
            int w = Width, h = Height;
            float x = -offset.x * w, y = -offset.y * h;
            return new Vector4(x, y, x + w, y + h);
        }
    }

    public Vector3 LocalCentre
    {
        get
        {
            var e = LocalEdges;
            return new Vector3((e.x + e.z) * 0.5f, (e.y + e.w) * 0.5f, 0f);
        }
    }

    /// <summary>Gets or sets the material, or null for the default one.</summary>
    public virtual Material? Material
    {
        get => material != null ? material : null;
        set
        {
            if (material == value) return;
            material = value;
            if (panel != null) panel.MarkOrder();
        }
    }

    public virtual Texture? Texture { get; set; }

    [NotCopied]
    public virtual Shader? Shader
    {
        get => Material != null ? Material.Shader : null;
        set
        {
            if (value == null) Material = null;
            else if (Material == null) Material = new Material(value);
            else Material.Shader = value;
        }
    }

    /// <summary>Gets the draw call that contains this widget, or null if it is not drawn.</summary>
    public DrawCall? DrawCall { get; internal set; }

    /// <summary>Gets or sets a callback that receives the material before the widget is drawn.</summary>
    public Action<Material>? OnRender
    {
        get => onRender;
        set
        {
            if ((onRender is null) != (value is null) && panel != null) panel.MarkOrder();
            onRender = value;
        }
    }

    /// <summary>
    /// Gets or sets a callback that runs after <see cref="OnFill"/>. It receives the widget, the index of its first corner, and the vertex lists,
    /// which it can change.
    /// </summary>
    public Action<Widget, int, List<Vector3>, List<Vector2>, List<Colour>>? AfterFill { get; set; }

    public void SetSize(int newWidth, int newHeight)
    {
        newWidth = Math.Max(newWidth, MinimumWidth);
        newHeight = Math.Max(newHeight, MinimumHeight);
        if (newWidth == width && newHeight == height) return;
        width = newWidth;
        height = newHeight;
        MarkChanged();
        FitCollider();
        OnSizeChanged();
    }

    /// <summary>Rounds the position to whole units. Derived widgets also take the natural size of their content.</summary>
    public virtual void MakePixelPerfect()
    {
        var p = Transform.LocalPosition;
        Transform.LocalPosition = new Vector3(Maths.Nearest(p.x), Maths.Nearest(p.y), Maths.Nearest(p.z));
    }

    /// <summary>Adds four corners per quad, in the object's space: bottom left, top left, top right, bottom right.</summary>
    public virtual void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours) { }

    protected virtual void OnSizeChanged() { }

    protected override void OnAnchor()
    {
        var p = Transform.LocalPosition;
        var own = LocalEdges;
        var edges = AnchoredEdges(new Vector4(own.x + p.x, own.y + p.y, own.z + p.x, own.w + p.y));
        int w = Maths.Nearest(edges.z - edges.x), h = Maths.Nearest(edges.w - edges.y);
        if (AspectRatio > 0f)
        {
            if (leftAnchor.target != null && rightAnchor.target != null) h = Maths.Nearest(w / AspectRatio);
            else w = Maths.Nearest(h * AspectRatio);
        }
        SetSize(w, h);
        var offset = pivot.Offset();
        var place = new Vector3(edges.x + (edges.z - edges.x) * offset.x, edges.y + (edges.w - edges.y) * offset.y, p.z);
        if (place != p) Transform.LocalPosition = place;
    }

    /// <summary>Returns the bounds of all widgets on an object and below it, in the space of another transform.</summary>
    public static Bounds BoundsOf(Transform tree, Transform relativeTo, bool inactive = false)
    {
        var toLocal = relativeTo.World.Inverse;
        Bounds? bounds = null;
        Include(tree, toLocal, inactive, ref bounds);
        return bounds ?? default;
    }

    public static Bounds BoundsOf(Transform tree, bool inactive = false) => BoundsOf(tree, tree, inactive);

    static void Include(Transform t, in Matrix4 toLocal, bool inactive, ref Bounds? bounds)
    {
        if (t.Object.IsDoomed || !(inactive || t.Object.ActiveInTree)) return;
        var widget = t.Object.Get<Widget>();
        if (widget != null && (inactive || widget.Enabled))
        {
            foreach (var corner in widget.WorldCorners)
            {
                var p = toLocal.Point(corner);
                if (bounds is { } b)
                {
                    b.Include(p);
                    bounds = b;
                }
                else
                {
                    bounds = new Bounds(p, default);
                }
            }
        }
        for (var i = 0; i < t.ChildCount; i++) Include(t.Child(i), toLocal, inactive, ref bounds);
    }
}
