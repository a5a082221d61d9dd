using Engine;

namespace WidgetKit;

/// <summary>The point of a widget that is at its object's position, or the side of the screen that an object is anchored to.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

public static class Pivots
{
    /// <summary>Returns the position relative to the size, from 0 to 1, starting at the bottom left.</summary>
    public static Vector2 Offset(this Pivot p) => new((int)p % 3 * 0.5f, 1f - (int)p / 3 * 0.5f);

    public static bool IsLeft(this Pivot p) => (int)p % 3 == 0;
    public static bool IsRight(this Pivot p) => (int)p % 3 == 2;
    public static bool IsTop(this Pivot p) => (int)p / 3 == 0;
    public static bool IsBottom(this Pivot p) => (int)p / 3 == 2;
}
