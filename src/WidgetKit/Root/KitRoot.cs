using Engine;

namespace WidgetKit;

public enum Scaling
{
    /// <summary>The height of the view is always <see cref="KitRoot.manualHeight"/> units.</summary>
    Constrained,
    /// <summary>One unit is one pixel, within the minimum and maximum height.</summary>
    Flexible,
}

/// <summary>The root of a widget hierarchy. It is scaled so that the view is always <see cref="ActiveHeight"/> units high.</summary>
public sealed class KitRoot : Component
{
    static readonly List<KitRoot> all = [];

    public int manualHeight = 640;
    public int minimumHeight = 320;
    public int maximumHeight = 1536;

    public static IReadOnlyList<KitRoot> All => all;

    public Scaling Scaling { get; set; }

    /// <summary>Gets the height of the view in units.</summary>
    public int ActiveHeight => Scaling == Scaling.Flexible
        ? Maths.Clamp(GameWindow.Height, minimumHeight, maximumHeight)
        : Math.Max(manualHeight, 2);

    public float UnitsPerPixel => GameWindow.Height > 0 ? (float)ActiveHeight / GameWindow.Height : 1f;

    /// <summary>Converts a height in pixels to its size on a 96 DPI screen, as an even number.</summary>
    public static int AdjustByDpi(int height)
    {
        var dpi = GameWindow.Dpi;
        if (dpi <= 0f) dpi = 96f;
        var h = Maths.Nearest(height * (96f / dpi));
        return (h & 1) == 1 ? h + 1 : h;
    }

    /// <summary>Returns the root above an object, or the first root if there is none above.</summary>
    public static KitRoot? Above(SceneObject o)
    {
        var found = o.GetInParents<KitRoot>();
        return found != null ? found : all.Count > 0 ? all[0] : null;
    }

    public override void OnEnabled()
    {
        all.Add(this);
        GameWindow.Resized += OnResized;
        Fit();
    }

    public override void OnDisabled()
    {
        all.Remove(this);
        GameWindow.Resized -= OnResized;
    }

    public override void OnFrame() => Fit();

    /// <summary>Updates the scale. This also happens every frame.</summary>
    public void Fit()
    {
        var scale = 2f / ActiveHeight;
        if (Transform.LocalScale.x == scale && Transform.LocalScale.y == scale) return;
        Transform.LocalScale = new Vector3(scale, scale, scale);
    }

    /// <summary>
    /// Positions everything below an object immediately. Without this, a new window would be drawn for one frame with the positions from its
    /// template.
    /// </summary>
    public static void Place(SceneObject tree)
    {
        // Parents come first, because the positions of their children depend on them.
        foreach (var part in tree.GetAllInTree<Component>(inactive: false))
        {
            if (part is KitRect rect) rect.UpdateAnchors();
            else if (part is ScreenAnchor anchor) anchor.Place();
        }
    }

    void OnResized()
    {
        Fit();
        KitRect.MarkAllAnchors(Object);
    }
}
