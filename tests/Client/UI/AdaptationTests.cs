/*
 * Checks the left margin that AdaptiveUILogic derives from a row of the Adaptive table, and how
 * UIRootAdapter turns a window size into logical units. The tests set the row, platform or size
 * before they query, because the results depend on them.
 */
using Engine;

/// <summary>Tests for the screen margins of phones with notches and of unusual screens. The screen is 1280 pixels wide.</summary>
public sealed class AdaptationTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose()
    {
        // App.Kind is static, so the change made by the desktop test would otherwise carry over to
        // later tests.
        App.Kind = PlatformKind.Phone11;
        world.Dispose();
    }

    [Theory]
    [InlineData("""{ "Seg1CmpType": 1, "Seg1Width": [1280], "Seg1LeftOffset": 7 }""", 7)]
    [InlineData("""{ "Seg1CmpType": 4, "Seg1Width": [1000], "Seg1LeftOffset": 7, "Seg2CmpType": 2, "Seg2Width": [1200], "Seg2LeftOffset": 8 }""", 8)]
    [InlineData("""{ "Seg3CmpType": 3, "Seg3Width": [1500, 1280], "Seg3LeftOffset": 9 }""", 9)]
    [InlineData("""{ "Seg3CmpType": 5, "Seg3Width": [0], "Seg3LeftOffset": 9 }""", 0)]
    [InlineData("""{ "ModelKey": "tablet", "Seg1CmpType": 5, "Seg1Width": [1], "Seg1LeftOffset": 7 }""", 0)]
    [InlineData("""{ "PlatformType": 1, "Seg1CmpType": 5, "Seg1Width": [1], "Seg1LeftOffset": 7 }""", 0)]
    public void The_table_defines_the_margin_of_a_device(string row, float left)
    {
        // Rows without a PlatformType get 2. Both replacements insert after the opening brace, so
        // the third row begins with "Id": 1, "PlatformType": 2, "Seg3CmpType": 3.
        row = row.Contains("PlatformType") ? row : row.Replace("{ ", """{ "PlatformType": 2, """);
        world.Tables["Adaptive"] = $"[{row.Replace("{ ", """{ "Id": 1, """)}]";
        Assert.Equal(left, AdaptiveUILogic.LeftAdaptiveValue());
        Assert.Equal(left > 0f, AdaptiveUILogic.IsNeedAdaptive());
    }

    /// <summary>
    /// The units keep the window's proportions and drop fractions: 640 * 1920 / 1080 = 1137.8 gives
    /// 1137.
    /// </summary>
    [Theory]
    [InlineData(2048, 1536, 960, 720)]
    [InlineData(1920, 1080, 1137, 640)]
    [InlineData(2436, 1125, 1385, 640)]
    [InlineData(960, 1080, 800, 900)]
    public void Windows_use_logical_units(int width, int height, int unitsWide, int unitsHigh)
    {
        world.Run.Resize(width, height);
        Assert.Equal((unitsWide, unitsHigh), (UIRootAdapter.GetLogicWidth(), UIRootAdapter.GetLogicHeight()));
    }

    [Fact]
    public void A_desktop_has_no_notch()
    {
        App.Kind = PlatformKind.DesktopPlayer;
        world.Tables["Adaptive"] = """[{ "Id": 1, "Seg1CmpType": 5, "Seg1Width": [1] }]""";
        Assert.False(AdaptiveUILogic.IsNeedAdaptive());
    }
}
