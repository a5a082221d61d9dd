/*
 * Keeps a button's look and its ability to be hit in step: SetBtnEnabled colours it through Tint
 * and switches its collider, passing over a missing sprite, collider or label.
 */
using Engine;
using WidgetKit;

public static partial class GlobalFunction
{
    /// <summary>Enables or disables a button, including its colours, its label and its collider.</summary>
    public static void SetBtnEnabled(Transform btn, bool enabled)
    {
        Tint(btn, enabled);
        var collider = btn.Get<BoxCollider>();
        if (collider != null) collider.Enabled = enabled;
        // Reaches direct children, not deeper ones.
        for (var i = 0; i < btn.ChildCount; i++) Tint(btn.Child(i), enabled);
        var text = btn.Find("Label");
        var label = text != null ? text.Get<Label>() : null;
        if (label != null) label.Grey = !enabled;
    }

    static void Tint(Transform at, bool enabled)
    {
        var sprite = at.Get<Sprite>();
        if (sprite != null) sprite.Colour = enabled ? Colour.White : Colour.Black;
    }
}
