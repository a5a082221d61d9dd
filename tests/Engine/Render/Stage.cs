/*
 * Gives tests a real window and the engine together, with frames that run only on request. `Step`
 * handles events, runs a frame and presents it, while `Shoot` runs frames without reading events
 * and returns the last one as a picture. The window is opened before the engine starts and closed
 * after the engine has been disposed.
 */
using Engine;

namespace EngineTests;

/// <summary>An off-screen window with software rendering, whose frames are run by the tests.</summary>
public sealed class Stage : IDisposable
{
    readonly DesktopWindow window;
    public DesktopWindow Window => window;
    readonly Headless run;

    public Stage(int width = 320, int height = 180)
    {
        window = DesktopWindow.Open("Stage", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        run = Headless.Create();
    }

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            window.ReadEvents();
            run.Step();
            window.Present();
        }
    }

    public Picture Shoot(int frames = 1, string? saveAs = null)
    {
        for (var i = 0; i < frames; i++)
        {
            run.Step();
            // The last frame is not presented yet, because its pixels must be read from the screen
            // first. It is presented after `ReadScreen`.
            if (i < frames - 1) window.Present();
        }
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        window.Present();
        if (saveAs is not null) Save(picture, saveAs);
        return picture;
    }

    public void Dispose()
    {
        run.Dispose();
        window.Dispose();
    }

    /// <summary>Saves an image in artifacts/pictures.</summary>
    static void Save(Picture picture, string name)
    {
        // The search climbs from the test binaries to the folder with the solution file. If there
        // is none, the picture is not saved.
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Lanternlake.slnx"))) folder = folder.Parent;
        if (folder is null) return;
        var pictures = folder.CreateSubdirectory("artifacts/pictures");
        File.WriteAllBytes(Path.Combine(pictures.FullName, name + ".png"), picture.ToPng());
    }
}
