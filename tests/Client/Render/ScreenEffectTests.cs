using Engine;

/// <summary>What effects on a camera make of its picture.</summary>
public sealed class ScreenEffectTests
{
    [Theory]
    [InlineData(0f, 1f)]
    [InlineData(0.2f, 0.8f)]
    [InlineData(1f, 0f)]
    [InlineData(5f, 0f)]
    public void The_world_turns_grey(float blend, float colour)
    {
        using var window = DesktopWindow.Open("Grey", 64, 64, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        using var run = Headless.Create();
        var camera = new SceneObject("eye").Add<Camera>();
        (camera.Clear, camera.Background) = (ClearMode.Colour, Colour.Red);
        camera.Object.Add<AmplifyColorGreyScene>().BlendAmount = blend;
        run.Step();
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, 64f, 64f));
        var seen = picture.Get(32, 32);
        Assert.Equal(colour, seen.r - seen.g, 0.02f);
        Assert.True(seen.r > 0.2f);
    }

    /// <summary>A plain red picture, in sizes that no effect divides evenly.</summary>
    [Theory]
    [InlineData(typeof(ScreenBlurEffect), 1f, 0f)]
    [InlineData(typeof(RadialBlurEffect), 1f, 0f)]
    [InlineData(typeof(WaterWaveEffect), 1f, 0f)]
    [InlineData(typeof(AlphaOne), 1f, 0f)]
    [InlineData(typeof(ColorConfig), 1f, 0f)]
    [InlineData(typeof(ColourGrading), 1f, 0f)]
    [InlineData(typeof(HDREffect), 1f, 0f)]
    [InlineData(typeof(CustomBloomEffect), 1f, 0f)]
    public void A_plain_picture_keeps_its_colour(Type effect, float red, float green)
    {
        foreach (var (width, height) in ((int, int)[])[(1, 1), (333, 77)])
        {
            using var window = DesktopWindow.Open("Effect", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
            using var run = Headless.Create();
            var camera = new SceneObject("eye").Add<Camera>();
            (camera.Clear, camera.Background) = (ClearMode.Colour, Colour.Red);
            var component = (ImageEffect)camera.Object.Add(effect)!;
            component.Enabled = true;
            run.Step(3);
            var picture = new Picture();
            picture.ReadScreen(new Rect(0f, 0f, width, height));
            var seen = picture.Get(width / 2, height / 2);
            Assert.Equal((red, green), (MathF.Round(seen.r, 1), MathF.Round(seen.g, 1)));
            Assert.Empty(run.TakeErrors());
        }
    }
}
