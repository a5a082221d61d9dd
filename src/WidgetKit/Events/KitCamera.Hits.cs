using Engine;

namespace WidgetKit;

public sealed partial class KitCamera
{
    /// <summary>The widget below a point of the screen: topmost camera first, then panels, then widgets by depth.</summary>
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

    private SceneObject? HitIn(Vector2 position)
    {
        var mask = Camera.CullingMask & EventMask;
        if (mask == 0) return null;
        var ray = Camera.ScreenRay(position);
        SceneObject? best = null;
        (int Order, int Panel, int Widget, int Id) bestRank = default;
        // Stand-in: looks at every box until rays meet colliders.
        foreach (var box in SceneObject.FindAll<BoxCollider>())
        {
            var o = box.Object;
            if ((mask & 1 << o.Layer) == 0 || !box.ActiveAndEnabled || !box.Bounds.Hit(ray, out var distance) || !Answers(o, ray.At(distance))) continue;
            var rank = RankOf(o);
            if (best != null && rank.CompareTo(bestRank) <= 0) continue;
            best = o;
            bestRank = rank;
        }
        return best;
    }

    private static bool Answers(SceneObject o, Vector3 point)
    {
        var button = o.Get<Button>();
        if (button != null && !button.Enabled) return false;
        var scale = o.Transform.WorldScale;
        if (scale.x == 0f || scale.y == 0f) return false;
        var panel = Panel.Find(o.Transform);
        return panel == null || panel.Shows(point);
    }

    private static (int Order, int Panel, int Widget, int Id) RankOf(SceneObject o)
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
            // A bare box stands where the lowest widget below it stands.
            var below = o.GetAllInTree<Widget>();
            if (below.Length > 0) depth = below.Min(static w => w.Depth);
        }
        return panel == null ? (0, int.MinValue, depth, o.Id) : (panel.SortingOrder, panel.Depth, depth, o.Id);
    }
}
