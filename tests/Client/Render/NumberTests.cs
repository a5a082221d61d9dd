/*
 * Checks which digits the floating numbers show, by decoding the billboard mesh and by measuring
 * rendered pixels. Open builds a game with a camera and then calls Init on the static
 * GPUBillboardBuffer, which has to happen before a number is shown. Tests trigger numbers through
 * Hit, ShowAll or the buffer itself, and Read turns the vertex data into atlas cells. The pixel
 * tests open a Window before the game, and Clear renders some frames and counts the pixels that
 * pass Contrast.
 */
using Engine;

/// <summary>Tests for the floating damage numbers, in their mesh and on the screen.</summary>
public sealed class NumberTests
{
    /// <summary>
    /// Board indices, used as half-open ranges: 0 to 122 for damage, 123 to 126 for the combo count
    /// and 127 to 130 for its bonus. Reading from Damage to End also catches digits that land on a
    /// wrong board.
    /// </summary>
    const int Damage = 0, Combo = 123, Bonus = 127, End = 131;

    /// <summary>
    /// Looked up by name on each access, so it follows the object of the current game. Before Init
    /// has created that object, this throws.
    /// </summary>
    static Mesh Boards => SceneObject.Find("GPUBillboardBuffer")!.Get<MeshRenderer>()!.Mesh!;
    static bool IsDrawn => SceneObject.Find("GPUBillboardBuffer")!.Get<MeshRenderer>()!.Enabled;

    static GameFixture Open()
    {
        var game = new GameFixture(content: PackedContent.Folder);
        new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        GPUBillboardBuffer.Init();
        return game;
    }

    /// <summary>Returns the atlas cells, as column/row, of all digits that are currently visible.</summary>
    static string Read(int from, int to)
    {
        var seen = new List<string>();
        for (var board = from; board < to; board++)
        {
            // A board has four vertices and the first is enough here. Its tangent z holds the
            // start time and its second UV x the lifetime. A lifetime of 0 means nothing to show,
            // and a negative age means that the board has not started yet.
            var age = Clock.SinceSceneLoad - Boards.Tangents[board * 4].z;
            if (Boards.Uv2[board * 4].x <= 0f || age < 0f || age > Boards.Uv2[board * 4].x) continue;
            var cell = Boards.Uv[board * 4];
            // Cells are 96 pixels wide in an atlas of 1024, and rows count from the top, hence 1 -
            // y. An x of 0.375 is pixel 384, so column 4. One decimal is kept because the combo
            // digits lie off this grid, at row 9.7.
            seen.Add($"{MathF.Round(cell.x * 1024f / 96f, 1)}/{MathF.Round((1f - cell.y) * 1024f / 96f, 1)}");
        }
        return string.Join(' ', seen);
    }

    static void Hit(int number, bool isCritical = false, DisplayNum.DisplayType type = DisplayNum.DisplayType.HITENEMY) =>
        DisplayNum.Display(number, isCritical, false, false, type, new Vector3(0f, 0f, 10f), Vector2.One);

    [Theory]
    [InlineData(0, false, DisplayNum.DisplayType.HITENEMY, "")]
    [InlineData(0, true, DisplayNum.DisplayType.HITENEMY, "6/5")]
    [InlineData(-45, false, DisplayNum.DisplayType.HITENEMY, "4/0 5/0")]
    [InlineData(45, false, DisplayNum.DisplayType.BEHIT, "4/1 5/1")]
    [InlineData(45, true, DisplayNum.DisplayType.HITENEMY, "4/2 5/2 6/5")]
    [InlineData(45, true, DisplayNum.DisplayType.BEHIT, "4/1 5/1 6/5")]
    [InlineData(int.MinValue, false, DisplayNum.DisplayType.HITENEMY, "2/0 1/0 4/0 7/0 4/0 8/0 3/0 6/0 4/0 8/0")]
    public void Damage_is_shown_with_the_right_digits(int number, bool isCritical, DisplayNum.DisplayType type, string cells)
    {
        using var game = Open();
        // The sign is dropped, and the row depends on the hit: 0 for an enemy, 1 for BEHIT, 2 for
        // a critical hit on an enemy. A critical hit adds cell 6/5, even to 0, which has no
        // digits. int.MinValue has no positive counterpart in an int, yet must give 2147483648.
        Hit(number, isCritical, type);
        Assert.Equal(cells, Read(Damage, End));
    }

    [Theory]
    [InlineData(12, 5, "1/9.7 2/9.7", "0/6 5/6")]
    [InlineData(12345, 1234, "9/9.7 9/9.7 9/9.7 9/9.7", "2/5 3/5 4/5 5/6")]
    [InlineData(7, 0, "7/9.7", "5/6")]
    [InlineData(0, 50, "", "")]
    public void A_combo_shows_its_count_and_bonus(int combo, int bonus, string count, string percent)
    {
        using var game = Open();
        // This longer combo comes first so that any digit of it that stayed visible would spoil
        // the results below.
        GPUBillboardBuffer.DisplayComboDamage(3000, 100, Colour.White);
        game.Step(90);
        GPUBillboardBuffer.DisplayComboDamage(combo, bonus, Colour.White);
        // A count above 9999 becomes 9999, whereas a bonus keeps its last three digits, so 1234
        // gives 234. Cell 5/6 ends the bonus even if that is 0, but a count of 0 shows nothing at
        // all.
        Assert.Equal((count, percent), (Read(Combo, Bonus), Read(Bonus, End)));
    }

    [Fact]
    public void Numbers_disappear_and_new_ones_replace_the_oldest()
    {
        using var game = Open();
        Assert.Equal("", Read(Damage, End));
        game.Step();
        GPUBillboardBuffer.Update();
        Assert.False(IsDrawn);
        // Forty hits with three digits write 120 boards, which brings the write position back to
        // board 0. The 2 must replace the oldest digit there.
        for (var i = 0; i < 40; i++) Hit(111);
        Hit(2);
        GPUBillboardBuffer.Update();
        Assert.Equal(("2/0", true), (Read(0, 1), IsDrawn));
        game.Step(60);
        GPUBillboardBuffer.Update();
        Assert.False(IsDrawn);
    }

    static void ShowAll()
    {
        Hit(5);
        GPUBillboardBuffer.DisplayMoney(5);
        GPUBillboardBuffer.DisplayExp(5);
        GPUBillboardBuffer.DisplayComboDamage(5, 5, Colour.White);
        GPUBillboardBuffer.Update();
    }

    [Fact]
    public void Hits_are_accepted_even_if_numbers_cannot_be_shown()
    {
        using (var game = Open())
        {
            PlayerPreferenceData.BShowNoticeUI = false;
            ShowAll();
            Assert.Equal("", Read(Damage, End));
            // Switched on again, so that the next calls are not skipped merely because of the
            // preference.
            PlayerPreferenceData.BShowNoticeUI = true;
            GPUBillboardBuffer.OnLeaveStage();
            ShowAll();
        }
        // The texture and its measurements are missing in this game.
        using var bare = new GameFixture(start: false, content: Directory.CreateTempSubdirectory("bare-").FullName);
        new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        GPUBillboardBuffer.Init();
        // There is no assertion: the test passes if none of these calls throws.
        ShowAll();
    }

    [Fact]
    public void Many_numbers_allocate_no_memory()
    {
        using var game = Open();
        // Warms up first, so that one-time allocations are not counted.
        for (var i = 0; i < 100; i++) ShowAll();
        Assert.Equal(0, Allocations.Of(() =>
        {
            for (var i = 0; i < 1000; i++) ShowAll();
        }));
    }

    /// <summary>White numbers would be invisible on snow, and dark ones at night, so each number has an outline.</summary>
    [Theory]
    [InlineData("F4F7FA")]
    [InlineData("D9C08A")]
    [InlineData("10141F")]
    public void Numbers_are_readable_on_any_background(string ground)
    {
        using var window = Window(640);
        using var game = Open();
        Camera.Main!.Background = Colour.Parse(ground)!.Value;
        Camera.Main.Clear = ClearMode.Colour;
        Assert.Equal(0, Clear(game, 0, 640));
        Hit(1284, isCritical: true);
        // The lower bound demands a legible number, the upper one rules out a large filled area.
        Assert.InRange(Clear(game, 0, 640), 300, 3000);
    }

    [Fact]
    public void A_narrow_window_shows_the_whole_combo()
    {
        const int Width = 450, Edge = 20;
        using var window = Window(Width);
        using var game = Open();
        Camera.Main!.Background = Colour.Black;
        Camera.Main.Clear = ClearMode.Colour;
        GPUBillboardBuffer.DisplayComboDamage(1234, 100, Colour.White);
        // The right-hand strip, columns 430 to 449, must stay empty; a combo cut off by the window
        // would reach into it.
        Assert.Equal((true, 0), (Clear(game, 0, Width) > 300, Clear(game, Width - Edge, Edge)));
    }

    static DesktopWindow Window(int width) =>
        DesktopWindow.Open("Numbers", width, 360, out var why, offscreen: true) ?? throw new InvalidOperationException(why);

    /// <summary>Counts the pixels whose contrast with the background is high enough for text.</summary>
    static int Clear(GameFixture game, int left, int width)
    {
        // Numbers need rendered frames before they can be read, so each call also advances the
        // game by 8 steps.
        game.Step(8);
        var picture = new Picture();
        picture.ReadScreen(new Rect(left, 0f, width, 360f));
        var clear = 0;
        for (var y = 0; y < 360; y++)
            for (var x = 0; x < width; x++)
                if (Contrast(picture.Get(x, y), Camera.Main!.Background) >= 4.5f) clear++;
        return clear;
    }

    /// <summary>
    /// Ratio of the brighter to the darker luminance, in either argument order. White on black
    /// gives 1.05 / 0.05 = 21, and equal colours give 1.
    /// </summary>
    static float Contrast(Colour a, Colour b)
    {
        float x = Light(a), y = Light(b);
        return (MathF.Max(x, y) + 0.05f) / (MathF.Min(x, y) + 0.05f);

        static float Light(Colour c) => 0.2126f * MathF.Pow(c.r, 2.2f) + 0.7152f * MathF.Pow(c.g, 2.2f) + 0.0722f * MathF.Pow(c.b, 2.2f);
    }
}
