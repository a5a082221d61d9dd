namespace Engine;

/// <summary>Marks a window that covers most of the screen. With software rendering, the scene behind it is then drawn less often.</summary>
public sealed partial class ScreenCover : Component
{
    static readonly List<ScreenCover> shown = [];

    /// <summary>Returns whether another camera draws a covering window on top of the given camera's image.</summary>
    internal static bool IsBefore(Camera scene)
    {
        for (var i = 0; i < shown.Count; i++)
            if (!shown[i].Object.IsDoomed && IsDrawnAfter(scene, 1 << shown[i].Object.Layer)) return true;
        return false;
    }

    static bool IsDrawnAfter(Camera scene, int layer)
    {
        for (var i = 0; i < Camera.All.Count; i++)
            if (Camera.All[i] is { ActiveAndEnabled: true } c && c.Depth > scene.Depth && (c.CullingMask & layer) != 0 && c.Target == null) return true;
        return false;
    }

    public override void OnEnabled() => shown.Add(this);
    public override void OnDisabled() => shown.Remove(this);
}
