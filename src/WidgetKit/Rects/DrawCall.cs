/*
 * Collects the corners of widgets in one array and hands them to the engine as a single batch.
 * Begin takes the texture and material from the first widget, Accepts tests whether another may
 * join, and Add appends its corners. Upload then sends the array, and Place sets where and how the
 * batch is drawn. The index array and the default material are static, so all calls share them.
 */
using Engine;

namespace WidgetKit;

/// <summary>Consecutive widgets in a panel that use the same texture and material and are drawn together.</summary>
public sealed class DrawCall
{
    static ushort[] quadTriangles = [];
    static Material? plain;

    readonly DrawBatch batch = new("Widgets");
    BatchVertex[] corners = [];
    int count;
    /// <summary>
    /// The first widget's material is kept even if null, because batch.Material then holds a
    /// substitute that Accepts could not compare.
    /// </summary>
    Material? given, own;

    internal readonly List<Widget> Widgets = [];

    /// <summary>The maximum number of corners in a call, limited by 16-bit indices. A multiple of four.</summary>
    internal const int MaxCorners = 65532;

    public Material? Material => batch.Material;
    public Texture? Texture => batch.Texture;
    public int RenderQueue => batch.Queue;
    public int Corners => count;

    /// <summary>Returns the position of a corner in the panel's space.</summary>
    public Vector3 CornerAt(int i) => corners[i].Position;

    internal void Begin(Widget first)
    {
        var material = first.Material;
        Widgets.Clear();
        count = 0;
        given = material;
        batch.Texture = first.Texture;
        if (material == null && first.OnRender is not null)
        {
            // The callback changes the material, so use one that is not shared with other widgets.
            if (own == null) own = new Material(Plain);
            material = own;
        }
        batch.Material = material != null ? material : Plain;
    }

    /// <summary>
    /// A widget with a callback cannot join a call, only start one. A call using its private
    /// material takes no second widget, which would otherwise show the callback's changes too.
    /// </summary>
    internal bool Accepts(Widget w) =>
        ReferenceEquals(batch.Texture, w.Texture) && ReferenceEquals(given, w.Material)
        && w.OnRender is null && !ReferenceEquals(batch.Material, own) && count + w.CornerCount <= MaxCorners;

    internal void Add(Widget w)
    {
        if (corners.Length < count + w.CornerCount) Array.Resize(ref corners, Math.Max(count + w.CornerCount, corners.Length * 2));
        w.BatchStart = count;
        w.DrawCall = this;
        Widgets.Add(w);
        count += w.CornerCount;
        Copy(w);
    }

    /// <summary>
    /// Overwrites the widget's corners from BatchStart on, so CornerCount must not have grown since
    /// Add, or the next widget's corners are overwritten. The batch receives them at the next
    /// Upload.
    /// </summary>
    internal void Copy(Widget w) => w.Corners.AsSpan(0, w.CornerCount).CopyTo(corners.AsSpan(w.BatchStart));

    internal void Upload()
    {
        var indices = count / 4 * 6;
        if (quadTriangles.Length < indices) GrowTriangles(indices);
        batch.Fill(corners.AsSpan(0, count), quadTriangles.AsSpan(0, indices));
    }

    internal void Place(in Matrix4 place, int layer, int queue, int sortingOrder, ClipRegion[] clips, bool visible)
    {
        batch.Place = place;
        batch.Layer = layer;
        batch.Queue = queue;
        batch.SortingOrder = sortingOrder;
        batch.Clips = clips;
        batch.Visible = visible;
        if (!visible || batch.Material == null) return;
        foreach (var w in Widgets) w.OnRender?.Invoke(batch.Material);
    }

    internal void Hide() => batch.Visible = false;

    internal void Destroy()
    {
        // A widget may have joined another call since, and that link has to stay.
        foreach (var w in Widgets)
            if (ReferenceEquals(w.DrawCall, this)) w.DrawCall = null;
        Widgets.Clear();
        EngineObject.DestroyNow(batch);
        EngineObject.DestroyNow(own);
    }

    static Material Plain
    {
        get
        {
            if (plain == null) plain = new Material(Shader.Find("Engine/Widget")) { Name = "Widgets", Queue = 3000 };
            return plain;
        }
    }

    static void GrowTriangles(int indices)
    {
        // Length / 3 is twice the present number of quads, at 6 indices each. With 10 quads and 72
        // indices needed, this gives max(12, 20) = 20. The cap of 16383 quads keeps the highest
        // index at 65531, which fits a ushort.
        var quads = Math.Min(Math.Max(indices / 6, quadTriangles.Length / 3), MaxCorners / 4);
        quadTriangles = new ushort[quads * 6];
        for (int q = 0, i = 0, v = 0; q < quads; q++, v += 4)
        {
            quadTriangles[i++] = (ushort)v;
            quadTriangles[i++] = (ushort)(v + 1);
            quadTriangles[i++] = (ushort)(v + 2);
            quadTriangles[i++] = (ushort)(v + 2);
            quadTriangles[i++] = (ushort)(v + 3);
            quadTriangles[i++] = (ushort)v;
        }
    }
}
