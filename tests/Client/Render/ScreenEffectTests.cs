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
}
