using Engine;

namespace WidgetKit;

/// <summary>The point of a widget that lies on its object, or the side of the screen that an anchor keeps to.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

public static class Pivots
{
    /// <summary>0 to 1 from the bottom left.</summary>
    public static Vector2 Offset(this Pivot p) => new((int)p % 3 * 0.5f, 1f - (int)p / 3 * 0.5f);

    public static bool IsLeft(this Pivot p) => (int)p % 3 == 0;
    public static bool IsRight(this Pivot p) => (int)p % 3 == 2;
    public static bool IsTop(this Pivot p) => (int)p / 3 == 0;
    public static bool IsBottom(this Pivot p) => (int)p / 3 == 2;
}
