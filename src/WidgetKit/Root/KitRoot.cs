using Engine;

namespace WidgetKit;

public enum Scaling
{
    /// <summary><see cref="KitRoot.manualHeight"/> units always fill the height.</summary>
    Constrained,
    /// <summary>One unit is one pixel, within the limits of the two heights.</summary>
    Flexible,
}

/// <summary>Top of a tree of widgets: its scale makes a fixed number of units fill the view, whatever the window's size.</summary>
public sealed class KitRoot : Component
{
    static readonly List<KitRoot> all = [];

    public int manualHeight = 640;
    public int minimumHeight = 320;
    public int maximumHeight = 1536;

    public static IReadOnlyList<KitRoot> All => all;

    public Scaling Scaling { get; set; }

    /// <summary>Units from the lower to the upper edge of the view.</summary>
    public int ActiveHeight => Scaling == Scaling.Flexible
        ? Maths.Clamp(GameWindow.Height, minimumHeight, maximumHeight)
        : Math.Max(manualHeight, 2);

    public float UnitsPerPixel => GameWindow.Height > 0 ? (float)ActiveHeight / GameWindow.Height : 1f;

    /// <summary>Pixels as they would look on an ordinary screen, for the density of this one.</summary>
    public static int AdjustByDpi(int height)
    {
        var dpi = GameWindow.Dpi;
        if (dpi <= 0f) dpi = 96f;
        var h = Maths.Nearest(height * (96f / dpi));
        return (h & 1) == 1 ? h + 1 : h;
    }

    /// <summary>The root above an object; without one, the first there is.</summary>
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

    /// <summary>Brings the scale in line with <see cref="manualHeight"/>. Also runs every frame.</summary>
    public void Fit()
    {
        var scale = 2f / ActiveHeight;
        if (Transform.LocalScale.x == scale && Transform.LocalScale.y == scale) return;
        Transform.LocalScale = new Vector3(scale, scale, scale);
    }

    /// <summary>Puts everything below into its place at once. A new window would else be drawn once as it lies in its template.</summary>
    public static void Place(SceneObject tree)
    {
        // Outer ones first: the others hang on them.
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
