namespace Engine;

/// <summary>
/// A window as large as the screen: what this object's layer shows leaves hardly anything to see of the scene behind. Where the processor has
/// to draw, it saves itself most of that scene.
/// </summary>
public sealed partial class ScreenCover : Component
{
    static readonly List<ScreenCover> shown = [];

    /// <summary>Some camera draws one over what this one sees.</summary>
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
