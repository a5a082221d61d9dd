/*
 * Runs a timed dissolve by feeding shader values to a list of widgets. Play only sets a flag;
 * OnFrameEnd picks it up, restarts the timer and adds up Clock.Delta until _Time is reached. Show
 * is attached to the widgets' OnRender in OnStart and passes the timer on as a share of _Time.
 */
using Engine;
using WidgetKit;

/// <summary>Dissolves widgets with a glowing edge.</summary>
public class UITextureDissolve : Component
{
    public List<Widget> UIWidgets = [];
    public Colour dissolveColor = new(1f, 0.6f, 0.2f, 1f);
    public Texture? dissolveMap;
    public float dissolveEdgeWidth = 0.01f, dissolveBrightness = 40f, dissolveDensity = 0.5f, dissolveColorPower = 3f, _Time = 1f;
    public Vector2 WidthHeight = new(2f, 1f);
    public bool trigger;
    float amount;
    bool run;

    /// <summary>Gives each widget its own draw call, because the values are set on the material.</summary>
    public override void OnStart()
    {
        foreach (var widget in UIWidgets)
        {
            if (widget == null) continue;
            if (widget.Shader == null || !widget.Material!.Has("_Amount")) widget.Shader = Shader.Find("Engine/WidgetEffects");
            widget.OnRender += Show;
        }
    }

    public override void OnDestroyed()
    {
        foreach (var widget in UIWidgets)
            if (widget != null) widget.OnRender -= Show;
    }

    void Show(Material material)
    {
        material.Set("_DissolveInfo", new Vector4(dissolveEdgeWidth, dissolveBrightness, dissolveDensity, dissolveColorPower));
        material.Set("_DissolveColor", dissolveColor);
        if (dissolveMap != null) material.Set("_DissolveSrc", dissolveMap);
        material.Set("_DissolveSrc_ST", new Vector4(WidthHeight.x, WidthHeight.y, 0f, 0f));
        // With _Time 2 and amount 0.5 the share is 0.25. A _Time of 0 or less skips the division
        // and gives 1 once the amount is above 0.
        material.Set("_Amount", amount <= 0f ? 0f : _Time > 0f ? amount / _Time : 1f);
    }

    public override void OnFrameEnd()
    {
        if (trigger) (run, trigger, amount) = (true, false, 0f);
        if (!run) return;
        amount += Clock.Delta;
        // The amount is kept at the end, so the widgets hold their final state until Recover or
        // Play resets it.
        if (amount >= _Time) run = false;
    }

    public void Play() => trigger = true;
    public void Recover() => (trigger, run, amount) = (false, false, 0f);
}
