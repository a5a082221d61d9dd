using Engine;

namespace WidgetKit;

/// <summary>Keeps an object at a side of the screen or of another widget.</summary>
public sealed class ScreenAnchor : Component
{
    /// <summary>The camera whose view to use. By default, this is the camera that draws the object's layer.</summary>
    public Camera? uiCamera;
    /// <summary>The widget to use instead of the screen.</summary>
    public SceneObject? container;
    public Pivot side = Pivot.Centre;
    /// <summary>An offset relative to the size of the screen or widget.</summary>
    public Vector2 relativeOffset;
    /// <summary>An offset in units.</summary>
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
