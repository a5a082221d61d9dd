using System.Diagnostics;
using Engine;

namespace EngineTests;

public sealed class WindowTests
{
    [Fact]
    public void ResizingMinimisingAndLosingTheFocusAreSurvived()
    {
        using var stage = new Stage(320, 180);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Clear = ClearMode.Colour;
        camera.Background = Colour.Red;
        camera.Object.Add<DemoScene.Bloom>();
        Assert.Equal(Colour.Red, stage.Shoot().Get(300, 100));
        var resized = 0;
        GameWindow.Resized += () => resized++;
        stage.Window.Resize(200, 120);
        stage.Step(3);
        Assert.Equal((200, 120, 1), (GameWindow.Width, GameWindow.Height, resized));
        Assert.Equal(200f / 120f, camera.ActualAspect, 0.001f);
        Assert.Equal(Colour.Red, stage.Shoot().Get(190, 110));
        App.SetPaused(true);
        App.SetFocus(false);
        stage.Step(2);
        App.SetPaused(false);
        App.SetFocus(true);
        Assert.Equal(Colour.Red, stage.Shoot().Get(100, 100));
    }

    /// <summary>The program itself, as a player without a display would start it.</summary>
    [Fact]
    public void WithoutADisplayTheProgramSaysSo()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Lanternlake.slnx"))) folder = folder.Parent;
        var program = Path.Combine(folder!.FullName, "src/Desktop/bin/Debug/net10.0/Desktop.dll");
        if (!OperatingSystem.IsLinux() || !File.Exists(program)) return;
        var start = new ProcessStartInfo("dotnet", [program]) { RedirectStandardError = true, RedirectStandardOutput = true };
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment["SDL_VIDEO_DRIVER"] = "x11";
        using var run = Process.Start(start)!;
        var said = run.StandardError.ReadToEnd();
        run.WaitForExit();
        Assert.Equal(1, run.ExitCode);
        Assert.StartsWith("There is no display to open a window on: ", said);
    }

    [Fact]
    public void DamagedAssetsAreReplacedByWhatNobodyOverlooks()
    {
        using var run = Headless.Create();
        var mesh = Mesh.Cube();
        mesh.Triangles[3] = 900;
        Assert.Equal(12, Mesh.Read(new AssetData("Tower", "town", mesh.Pack(), null!))!.Triangles.Length / 3);
        Assert.Equal(16, Picture.Read(new AssetData("Wall", "town", new Picture(40, 40).Pack().AsMemory(0, 200), null!))!.Width);
        Assert.Equal(["town: the mesh Tower can't be read: a triangle names corner 900 of 24.", "town: the picture Wall can't be read: an array of 6400 values is cut off."], run.TakeErrors());
        var picture = new Picture(4, 4);
        Assert.False(picture.Load([1, 2, 3]));
        Assert.Equal(4, picture.Width);
    }
}
