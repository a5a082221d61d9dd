using Engine;

/// <summary>Tests for the start scene of packages that have to download their content first, as it appears before the download.</summary>
public class ExpansionSceneTests
{
    [Fact]
    public void The_download_prompt_is_visible()
    {
        GameStatics.Forget();
        using var window = DesktopWindow.Open("Client", 1280, 720, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        using var run = Headless.Create(new HeadlessOptions { Content = PackedContent.Folder });
        GameStart.Begin("Expansion");
        run.Step(5);
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(Path.Combine(PackedContent.Root, "artifacts", "pictures")).FullName, "expansion.png"), picture.ToPng());
        // Compare the background with the button in the centre.
        Assert.NotEqual(picture.Get(2, 2), picture.Get(600, 286));
    }
}
