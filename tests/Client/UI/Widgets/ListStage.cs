using Engine;
using WidgetKit;

/// <summary>A UI root with a camera and a clipped list of 200 × 400 units, or 400 × 200 if it scrolls sideways.</summary>
sealed class ListStage : IDisposable
{
    const int Layer = 14;

    public ListStage(bool sideways = false, float length = 400f)
    {
        Run = Headless.Create();
        Run.Resize(1280, 640);
        Root = new SceneObject("UI Root") { Layer = Layer };
        Root.Add<KitRoot>();
        var camera = Child(Root, "Camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far, camera.CullingMask) = (true, 1f, -10f, 10f, 1 << Layer);
        camera.Object.Add<KitCamera>();
        var panel = Child(Root, "View").Add<Panel>();
        (panel.Clipping, panel.BaseClip, panel.ClipSoftness) = (Clipping.Clip, sideways ? new Vector4(0f, 0f, length, 200f) : new Vector4(0f, 0f, 200f, length), default);
        Area = panel.Object.Add<ScrollArea>();
        Area.Movement = sideways ? Movement.Horizontal : Movement.Vertical;
        Content = Child(panel.Object, "Content");
    }

    public Headless Run { get; }
    public SceneObject Root { get; }
    public ScrollArea Area { get; }
    public SceneObject Content { get; }

    public static SceneObject Child(SceneObject parent, string name, float x = 0f, float y = 0f)
    {
        var o = new SceneObject(name) { Layer = Layer };
        o.Transform.SetParent(parent.Transform, false);
        o.Transform.LocalPosition = new Vector3(x, y, 0f);
        return o;
    }

    /// <summary>Adds objects that can be touched and dragged.</summary>
    public List<SceneObject> Fill(int count, float stepX, float stepY, int size = 100)
    {
        var made = Enumerable.Range(0, count).Select(i => Child(Content, $"item{i}", i * stepX, i * stepY)).ToList();
        foreach (var o in made)
        {
            o.Add<Widget>().SetSize(size, size);
            o.Add<BoxCollider>();
        }
        return made;
    }

    /// <summary>Scrolls the content in small steps, as a finger would.</summary>
    public void Scroll(float way, float bit = 30f)
    {
        for (var left = way; left != 0f;)
        {
            var by = Maths.Clamp(left, -bit, bit);
            Area.MoveRelative(Area.CanMoveHorizontally ? new Vector3(by, 0f, 0f) : new Vector3(0f, by, 0f));
            left -= by;
        }
        Run.Step();
    }

    /// <summary>Returns the position of an object on the screen, in pixels.</summary>
    public static Vector2 At(SceneObject o) => KitCamera.ForLayer(Layer)!.Camera.WorldToScreen(o.Transform.Position);

    /// <summary>
    /// Whether any part of an item is visible. From its position, the item extends to the left or up by <paramref name="before"/>, and to the right
    /// or down by <paramref name="after"/>.
    /// </summary>
    public bool Shows(Transform item, float before, float after)
    {
        var view = Area.Panel.FinalClip;
        var at = Area.Transform.ToLocal(item.Position);
        return Area.CanMoveHorizontally
            ? at.x + after > view.x - view.z / 2f && at.x - before < view.x + view.z / 2f
            : at.y + before > view.y - view.w / 2f && at.y - after < view.y + view.w / 2f;
    }

    public void Dispose() => Run.Dispose();
}
