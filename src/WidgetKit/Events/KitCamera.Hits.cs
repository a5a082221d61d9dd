using Engine;

namespace WidgetKit;

public sealed partial class KitCamera
{
    static readonly List<RayHit> hits = [];
    static readonly List<Widget> widgetsBelow = [];
    static readonly Vector3[] viewCorners = new Vector3[4];

    /// <summary>The layers that the camera currently draws. Only these receive touches and keys.</summary>
    int Shown => Camera.ActiveAndEnabled ? Camera.CullingMask : 0;

    /// <summary>Returns whether the object is active and its layer is drawn by any camera.</summary>
    public static bool Shows(SceneObject o)
    {
        if (o == null || !o.ActiveInTree) return false;
        foreach (var c in all)
            if ((c.Shown & 1 << o.Layer) != 0) return true;
        return false;
    }

    /// <summary>Returns the world corners of an orthographic camera's view, ignoring the camera's scale. The next call overwrites the array.</summary>
    public static Vector3[] ViewCorners(Camera camera)
    {
        var t = camera.Transform;
        Vector3 centre = t.Position, up = t.Up * camera.OrthographicSize, right = t.Right * (camera.OrthographicSize * camera.ActualAspect);
        viewCorners[0] = centre - right - up;
        viewCorners[1] = centre - right + up;
        viewCorners[2] = centre + right + up;
        viewCorners[3] = centre + right - up;
        return viewCorners;
    }

    /// <summary>Returns the object at a screen position. Picks the topmost camera first, then the topmost panel, then the topmost widget.</summary>
    public static SceneObject? Hit(Vector2 position, out KitCamera? camera)
    {
        camera = null;
        SceneObject? found = null;
        foreach (var c in all)
        {
            if (camera != null && c.Camera.Depth <= camera.Camera.Depth) continue;
            var hit = c.HitIn(position);
            if (hit == null) continue;
            found = hit;
            camera = c;
        }
        return found;
    }

    /// <summary>Returns whether a touch in the centre of the widget hits it, which means that nothing covers it.</summary>
    public static bool Reaches(Widget widget) => ForLayer(widget.Object.Layer).Lives(out var camera)
        && Hit(camera.Camera.WorldToScreen(widget.Transform.ToWorld(widget.LocalCentre)), out _) == widget.Object;

    SceneObject? HitIn(Vector2 position)
    {
        var mask = Shown & EventMask;
        if (mask == 0) return null;
        var ray = Camera.ScreenRay(position);
        SceneObject? best = null;
        (int Order, int Panel, int Widget, int Id) bestRank = default;
        Physics.RayAll(ray, hits, Camera.Far - Camera.Near, mask);
        foreach (var hit in hits)
        {
            var o = hit.Object;
            if (o.IsDoomed || !Answers(o, hit.Point)) continue;
            var rank = RankOf(o);
            if (best != null && rank.CompareTo(bestRank) <= 0) continue;
            best = o;
            bestRank = rank;
        }
        // Clear the list. Its objects would keep their windows in memory after closing.
        hits.Clear();
        return best;
    }

    static bool Answers(SceneObject o, Vector3 point)
    {
        var button = o.Get<Button>();
        if (button != null && !button.Enabled) return false;
        var scale = o.Transform.WorldScale;
        if (scale.x == 0f || scale.y == 0f) return false;
        // A fully transparent widget may exist only to be pressed, but a fully transparent panel counts as hidden.
        var panel = Panel.Find(o.Transform);
        return panel == null || panel.FinalAlpha > 0f && panel.Shows(point);
    }

    static (int Order, int Panel, int Widget, int Id) RankOf(SceneObject o)
    {
        var panel = Panel.Find(o.Transform);
        var widget = o.Get<Widget>();
        var depth = 0;
        if (widget != null)
        {
            depth = widget.Depth;
        }
        else
        {
            // A collider without a widget uses the depth of the lowest widget below it.
            o.GetAllInTree(inactive: false, widgetsBelow);
            if (widgetsBelow.Count > 0) depth = widgetsBelow.Min(static w => w.Depth);
            widgetsBelow.Clear();
        }
        return panel == null ? (0, int.MinValue, depth, o.Id) : (panel.SortingOrder, panel.Depth, depth, o.Id);
    }
}
