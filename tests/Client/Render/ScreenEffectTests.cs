/*
 * Renders a plain background through one image effect at a time and compares the resulting pixel
 * with an expected colour. The table of cases pairs a function that adds and configures an effect
 * with the colours before and after it; the theory looks them up by name. Further tests cover the
 * photo filters, read through Seen, and the full-screen flash of the game's UI. Each test opens an
 * offscreen window before the game, so that the game is disposed first, and lets some frames pass
 * before it reads the screen.
 */
using Engine;

public sealed class ScreenEffectTests
{
    sealed record Case(Func<SceneObject, ImageEffect> Add, Colour From, Colour To);

    /// <summary>
    /// Must stay above cases, since static fields are initialised in order and the table copies
    /// these values. The channels of clay differ, so a swap or mix-up is visible, and they are
    /// multiples of 1/15, so they hit entries of the lookup table exactly.
    /// </summary>
    static readonly Colour clay = new(0.8f, 0.4f, 0.2f), grey = new(0.4f, 0.4f, 0.4f);

    /// <summary>Creates a lookup table that swaps red and green.</summary>
    static Picture Table()
    {
        var table = new Picture(256, 16) { Wrap = TextureWrap.Clamp };
        // The table consists of 16 tiles, one for each blue value, with red along x and green
        // along y. Clay is 12, 6, 3 in fifteenths, so it reads x = 3 * 16 + 12 = 60 and y = 6,
        // which yields 0.4, 0.8, 0.2. The division x / 16 has to remain an integer one to give the
        // tile.
        for (var x = 0; x < 256; x++)
            for (var y = 0; y < 16; y++) table.Set(x, y, new Colour(y / 15f, x % 16 / 15f, x / 16 / 15f));
        table.Apply();
        return table;
    }

    /// <summary>
    /// Expected colours follow from clay where possible. Its grey value is 0.299 * 0.8 + 0.587 *
    /// 0.4 + 0.114 * 0.2 = 0.497, and a quarter of that plus three quarters of clay gives the 0.724
    /// of the fallen. Blur, wave and focus mix neighbouring pixels, which are all equal here, so
    /// they must change nothing. The curve of the dark screen is constant at 0.5, so the result
    /// does not depend on the time.
    /// </summary>
    static readonly Dictionary<string, Case> cases = new()
    {
        ["half as bright"] = new(static eye => With<ColorConfig>(eye, static effect => effect.brightness = 0.5f), clay, new(0.4f, 0.2f, 0.1f)),
        ["without colour"] = new(static eye => With<ColorConfig>(eye, static effect => effect.saturation = 0f), clay, new(0.497f, 0.497f, 0.497f)),
        ["without contrast"] = new(static eye => With<ColorConfig>(eye, static effect => effect.contrast = 0f), clay, new(0.5f, 0.5f, 0.5f)),
        ["for the fallen"] = new(static eye => With<AmplifyColorGreyScene>(eye, static effect => effect.BlendAmount = 0.25f), clay, new(0.724f, 0.424f, 0.274f)),
        ["for the living"] = new(static eye => With<AmplifyColorGreyScene>(eye, static _ => { }), clay, clay),
        ["red for green"] = new(static eye => With<ColourGrading>(eye, static effect => (effect.LutBlendTexture, effect.BlendAmount) = (Table(), 1f)), clay, new(0.4f, 0.8f, 0.2f)),
        ["half of red for green"] = new(static eye => With<ColourGrading>(eye, static effect => (effect.LutBlendTexture, effect.BlendAmount) = (Table(), 0.5f)), clay,
        new(0.6f, 0.6f, 0.2f)),
        ["bloom"] = new(static eye => With<CustomBloomEffect>(eye, static _ => { }), clay, new(1f, 0.5125f, 0.2f)),
        ["bloom without blur"] = new(static eye => With<CustomBloomEffect>(eye, static effect => effect.blurIterations = 0), clay, new(1f, 0.5125f, 0.2f)),
        // Nothing is brighter than its surroundings, so the image only gets slightly darker.
        ["glow"] = new(static eye => With<HDREffect>(eye, static _ => { }), grey, new(0.352f, 0.352f, 0.352f)),
        ["glow that is too weak"] = new(static eye => With<HDREffect>(eye, static effect => effect.bloomFactor = 0.1f), grey, grey),
        ["blur"] = new(static eye => With<ScreenBlurEffect>(eye, static _ => { }), clay, clay),
        ["radial blur"] = new(static eye => With<RadialBlurEffect>(eye, static _ => { }), clay, clay),
        ["wave"] = new(static eye => With<WaterWaveEffect>(eye, static _ => { }), clay, clay),
        ["out of focus"] = new(static eye => With<DepthOfFiled>(eye, static _ => { }), clay, clay),
        ["half in the dark"] = new(static eye => With<BlackScreenEffect>(eye, static effect =>
            (effect._BlackType, effect._IsLoop, effect._AnimationCurve) = (BlackScreenEffect.BlackType.EditCurve, true, Curve.Linear(0f, 0.5f, 1f, 0.5f))), clay,
            new(0.4f, 0.2f, 0.1f)),
        ["solid"] = new(static eye => With<AlphaOne>(eye, static _ => { }), clay, clay),
    };

    /// <summary>
    /// Passes just the names, as a test runner can display and store them, unlike the functions in
    /// a Case.
    /// </summary>
    public static TheoryData<string> Cases => [.. cases.Keys];

    static T With<T>(SceneObject eye, Action<T> set) where T : ImageEffect, new()
    {
        var effect = eye.Add<T>();
        set(effect);
        return effect;
    }

    /// <summary>A plain image in sizes that no effect can divide evenly.</summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void A_plain_image_gets_the_expected_colour(string name)
    {
        var (add, from, to) = cases[name];
        // At 1 by 1 a halved size would round down to 0, which effects with smaller buffers must
        // survive.
        foreach (var (width, height) in ((int, int)[])[(1, 1), (333, 77)])
        {
            using var window = DesktopWindow.Open("Effect", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
            using var run = Headless.Create();
            var camera = new SceneObject("eye").Add<Camera>();
            (camera.Clear, camera.Background) = (ClearMode.Colour, from);
            add(camera.Object).Enabled = true;
            run.Step(3);
            var picture = new Picture();
            picture.ReadScreen(new Rect(0f, 0f, width, height));
            var seen = picture.Get(width / 2, height / 2);
            // The tolerance is about three steps of an 8-bit channel.
            Assert.Equal(to.r, seen.r, 0.012f);
            Assert.Equal(to.g, seen.g, 0.012f);
            Assert.Equal(to.b, seen.b, 0.012f);
            // Needed because many cases expect an unchanged colour, which an effect that failed to
            // run could produce as well.
            Assert.Empty(run.TakeErrors());
        }
    }

    /// <summary>The colours come from the game's own lookup tables.</summary>
    [Theory]
    [InlineData("WarmToned", true)]
    [InlineData("ColdToned", false)]
    public void Photo_filters_make_the_image_warmer_or_colder(string filter, bool isWarm)
    {
        using var window = DesktopWindow.Open("Photo", 64, 64, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        using var game = new GameFixture(start: false);
        var camera = new SceneObject("eye").Add<Camera>();
        (camera.Clear, camera.Background) = (ClearMode.Colour, grey);
        var filters = camera.Object.Add<ImageFilterEffect>();
        filters.OpenEffect(filter);
        game.Step(3);
        var warm = Seen();
        // Grey has equal channels, so any difference between red and blue comes from the filter. A
        // filter without effect fails one of the two checks.
        Assert.Equal(isWarm, warm.r > warm.b + 0.03f);
        Assert.Equal(!isWarm, warm.b > warm.r + 0.03f);
        // With all parameters at 0 the filter must leave the image as it was.
        filters.SetEffectParameter(filter, "", 0f, 0f, 0f, 0f);
        game.Step();
        Assert.Equal(grey.b, Seen().b, 0.01f);
    }

    /// <summary>
    /// The area matches the 64 by 64 window of the tests that call this; the default is its centre.
    /// </summary>
    static Colour Seen(int x = 32, int y = 32)
    {
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, 64f, 64f));
        return picture.Get(x, y);
    }

    [Fact]
    public void A_flash_colours_the_whole_screen()
    {
        using var window = DesktopWindow.Open("Flash", 64, 64, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        using var game = new GameFixture(content: PackedContent.Folder);
        var camera = new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Clear, camera.Background) = (ClearMode.Colour, grey);
        ClientNetMng.GetInstance().CreateMainClientCI().ShowScreenFlash(255, 0, 0, 255);
        // The flash may need time to build up, so this waits for red instead of counting frames.
        // The grey background cannot meet the condition by itself.
        Assert.True(game.StepUntil(static () => Seen() is { r: > 0.95f, b: < 0.05f }));
        // A pixel next to a corner shows that the flash reaches the edges.
        Assert.InRange(Seen(1, 62).r, 0.95f, 1f);
    }
}
