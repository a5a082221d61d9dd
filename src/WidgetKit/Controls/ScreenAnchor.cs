using Engine;

namespace WidgetKit;

/// <summary>Keeps its object at a side of the view, or of another widget, as long as it is enabled.</summary>
public sealed class ScreenAnchor : Component
{
    /// <summary>The camera that draws this layer when absent.</summary>
    public Camera? uiCamera;
    /// <summary>Instead of the view.</summary>
    public SceneObject? container;
    public Pivot side = Pivot.Centre;
    /// <summary>Shares of the view's size to move by.</summary>
    public Vector2 relativeOffset;
    /// <summary>Units to move by.</summary>
    public Vector2 pixelOffset;
    public bool runOnlyOnce;

    public override void OnStart() => Place();

    public override void OnFrame() => Place();

    public void Place()
    {
        var corners = Corners();
        if (corners is null) return;
        var at = side.Offset();
        Vector3 low = corners[0], high = corners[2];
        var root = KitRoot.Above(Object);
        var unit = root != null ? root.Transform.WorldScale.x : 1f;
        var p = Transform.Position;
        p.x = low.x + (high.x - low.x) * (at.x + relativeOffset.x) + pixelOffset.x * unit;
        p.y = low.y + (high.y - low.y) * (at.y + relativeOffset.y) + pixelOffset.y * unit;
        if (Transform.Position != p) Transform.Position = p;
        if (runOnlyOnce) Enabled = false;
    }

    Vector3[]? Corners()
    {
        if (container != null)
        {
            var rect = container.Get<KitRect>();
            if (rect != null) return rect.WorldCorners;
        }
        if (uiCamera == null)
        {
            var found = KitCamera.ForLayer(Object.Layer);
            if (found == null) return null;
            uiCamera = found.Camera;
        }
        return KitCamera.ViewCorners(uiCamera);
    }
}
