/*
 * Finds out whether the device and its screen width need an offset, and by how much.
 * GetDeviceAdaptive looks up the device's table row once and caches it, while the width is
 * compared again on each call. Widgets with an anchor are shifted in OnStart; for the others,
 * callers read the offsets through the GetPixelOffest methods.
 */
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>Moves a widget away from the notch of the screen on devices that are listed in the <c>Adaptive</c> table.</summary>
public class AdaptiveUILogic : Component
{
    const int Ios = 1, Android = 2;

    public ScreenAnchor? anchor;
    public int pixelOffsetX, pixelOffsetY;

    static Tab_Adaptive? mDeviceAdaptive;
    static bool mInited;

    public static bool IsNeedAdaptive() => GetAdaptiveSegIndex() >= 0;

    /// <summary>Returns the index of the first of the three width segments in the device's row that matches the screen, or -1 if none does.</summary>
    public static int GetAdaptiveSegIndex()
    {
        if (GetDeviceAdaptive() is not { } row) return -1;
        if (Matches(row.Seg1CmpType, row.Seg1WidthLength, row.GetSeg1Width)) return 0;
        if (Matches(row.Seg2CmpType, row.Seg2WidthLength, row.GetSeg2Width)) return 1;
        return Matches(row.Seg3CmpType, row.Seg3WidthLength, row.GetSeg3Width) ? 2 : -1;
    }

    /// <summary>
    /// An index of 0 or more means that the row was found and cached, so mDeviceAdaptive is not
    /// null in those cases.
    /// </summary>
    public static float LeftAdaptiveValue() => GetAdaptiveSegIndex() switch
    {
        0 => mDeviceAdaptive!.Seg1LeftOffset,
        1 => mDeviceAdaptive!.Seg2LeftOffset,
        2 => mDeviceAdaptive!.Seg3LeftOffset,
        _ => 0f,
    };

    public static float RightAdaptiveValue() => GetAdaptiveSegIndex() switch
    {
        0 => mDeviceAdaptive!.Seg1RightOffset,
        1 => mDeviceAdaptive!.Seg2RightOffset,
        2 => mDeviceAdaptive!.Seg3RightOffset,
        _ => 0f,
    };

    /// <summary>
    /// Gives 0 if there is an anchor, because OnStart already adds the offset there.
    /// </summary>
    public int GetPixelOffestX() => anchor == null && IsNeedAdaptive() ? pixelOffsetX : 0;
    public int GetPixelOffestY() => anchor == null && IsNeedAdaptive() ? pixelOffsetY : 0;

    public override void OnStart()
    {
        if (anchor == null) return;
        if (IsNeedAdaptive())
        {
            // An anchor is shifted only along an axis on which it sits at an edge: Left moves in
            // x, Top in y, a corner in both and Centre in neither.
            if (anchor.side is not (Pivot.Top or Pivot.Centre or Pivot.Bottom)) anchor.pixelOffset.x += pixelOffsetX;
            if (anchor.side is not (Pivot.Left or Pivot.Centre or Pivot.Right)) anchor.pixelOffset.y += pixelOffsetY;
        }
        // Enabled last, after the offsets are final, and also on devices that need no change.
        anchor.Enabled = true;
    }

    static AdaptiveUILogic() => GameStatics.EndWithGame(static () => (mDeviceAdaptive, mInited) = (null, false));

    static Tab_Adaptive? GetDeviceAdaptive()
    {
        if (mInited) return mDeviceAdaptive;
        // Set before the search, so that a device without a row is remembered too and the table is
        // not searched again.
        mInited = true;
        if (App.Kind is not (PlatformKind.Phone8 or PlatformKind.Phone11)) return null;
        var platform = App.Kind == PlatformKind.Phone8 ? Ios : Android;
        var model = Utils.GetDeviceModel().ToLowerInvariant();
        foreach (var rows in TableManager.GetAdaptive().Values)
            if (rows is [var row, ..] && row.PlatformType == platform && model.Contains((row.ModelKey ?? "").ToLowerInvariant(), StringComparison.Ordinal))
                return mDeviceAdaptive = row;
        return null;
    }

    /// <summary>
    /// Compares the screen width with the widths of one segment, including the limits. Comparison 3
    /// accepts its two widths in either order: 2300 and 2100 match a screen from 2100 to 2300. A
    /// comparison or count of 0, or a first width that is not positive, never matches, even for
    /// comparison 5, which otherwise accepts any screen.
    /// </summary>
    static bool Matches(int comparison, int count, Func<int, int> widthAt)
    {
        if (comparison == 0 || count == 0 || widthAt(0) is not (> 0 and var first)) return false;
        var width = GameWindow.Width;
        return comparison switch
        {
            1 => width == first,
            2 => width >= first,
            3 => count > 1 && width >= Math.Min(first, widthAt(1)) && width <= Math.Max(first, widthAt(1)),
            4 => width <= first,
            5 => true,
            _ => false,
        };
    }
}
