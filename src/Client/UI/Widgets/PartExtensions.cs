using Engine;
using WidgetKit;

/// <summary>For parts that a window's template may leave out.</summary>
static class PartExtensions
{
    public static void SetText(this Label? label, string text)
    {
        if (label != null) label.Text = text;
    }

    public static void SetShown(this SceneObject? part, bool isShown)
    {
        if (part != null) part.Active = isShown;
    }

    public static void SetShown(this Component? part, bool isShown)
    {
        if (part != null) part.Object.Active = isShown;
    }
}
