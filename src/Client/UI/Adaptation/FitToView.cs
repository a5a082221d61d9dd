using Engine;

/// <summary>Scales a wide window down if the screen is too narrow for it.</summary>
public class FitToView : Component
{
    /// <summary>The width of the window, including its close button.</summary>
    public int width;

    public override void OnEnabled() => Fit();
    public override void OnFrame() => Fit();

    void Fit()
    {
        var scale = MathF.Min(1f, (float)UIRootAdapter.GetLogicWidth() / Math.Max(width, 1));
        if (scale > 0f && Transform.LocalScale.x != scale) Transform.LocalScale = new Vector3(scale, scale, scale);
    }
}
