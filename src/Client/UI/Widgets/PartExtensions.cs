using Engine;
using WidgetKit;

/// <summary>Extension methods for parts that may be missing from a window's template.</summary>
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
