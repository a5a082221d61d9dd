using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The command-line options.</summary>
public sealed class RunOptions
{
    /// <summary>Whether to run without a window or sound.</summary>
    public bool Headless { get; init; }
    /// <summary>The number of frames after which the game quits. 0 for no limit.</summary>
    public int Frames { get; init; }
    /// <summary>The file to which the last frame is saved as PNG, or null.</summary>
    public string? Screenshot { get; init; }
    /// <summary>The scene to load instead of the default one.</summary>
    public string? Scene { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>The arguments that are not options of the engine. The game parses them.</summary>
    public IReadOnlyList<string> Others { get; init; } = [];

    /// <exception cref="FormatException">An argument is invalid. The message can be shown to the user.</exception>
    public static RunOptions Parse(string[] args)
    {
        var headless = false;
        int frames = 0, width = 1280, height = 720;
        string? screenshot = null, scene = null;
        var others = new List<string>();
        for (var i = 0; i < args.Length; i++)
        {
            switch (args[i])
            {
                case "--headless": headless = true; break;
                case "--frames": frames = Number(Next()); break;
                case "--screenshot": screenshot = Next(); break;
                case "--scene": scene = Next(); break;
                case "--size":
                    var size = Next().Split('x');
                    if (size.Length != 2) throw new FormatException("--size needs a width and a height, for example 1280x720.");
                    (width, height) = (Number(size[0]), Number(size[1]));
                    break;
                default: others.Add(args[i]); break;
            }

            string Next() => ++i < args.Length ? args[i] : throw new FormatException($"{args[i - 1]} needs a value.");
        }
        return new RunOptions { Headless = headless, Frames = frames, Screenshot = screenshot, Scene = scene, Width = width, Height = height, Others = others };

        static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var n) && n > 0 ? n : throw new FormatException($"\"{text}\" is not a whole number above 0.");
    }
}

/// <summary>Runs the frame loop until the game quits, either in a window or headless.</summary>
public static class DesktopRun
{
    /// <summary>
    /// The number of frames between loading a scene and the memory clean-up. By then, the scene's textures have been uploaded. The clean-up delays a
    /// frame, but this is not noticeable because nothing moves yet.
    /// </summary>
    const int FramesToStand = 2;

    /// <summary>
    /// The delay in seconds before memory is returned to the system a second time. By then, the sounds and windows of the loading screen have been
    /// freed too.
    /// </summary>
    const float SecondsToSettle = 15f;

    /// <param name="start">Creates the first objects. Called once, after the engine has been initialised.</param>
    /// <returns>The program's exit code.</returns>
    public static int Run(RunOptions options, Action start)
    {
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        if (options.Headless)
        {
            using var headless = Headless.Create(HeadlessOptions.Player);
            start();
            for (var frame = 0; !App.QuitRequested && (options.Frames == 0 || frame < options.Frames); frame++) headless.Step();
            return 0;
        }
        using var window = DesktopWindow.Open(App.Title, options.Width, options.Height, out var why);
        if (window is null)
        {
            Console.Error.WriteLine(why);
            // Show a message box, because players who start the game from its icon see no console. Skip it in automated runs, which limit the frames,
            // because nobody could close it.
            if (options.Frames == 0) DesktopWindow.ShowError(App.Title, why);
            return 1;
        }
        using var loop = Headless.Create(HeadlessOptions.Player);
        if (options.Frames == 0)
        {
            if (loop.Unsaved is { } unsaved) DesktopWindow.ShowError(App.Title, unsaved);
            GameWindow.FilmProgram = "ffmpeg";
        }
        start();
        RunFrames(options, window, loop);
        return 0;
    }

    /// <summary>Quits as if the player had closed the window, so that everything is saved. A second signal ends the process immediately.</summary>
    static void End(PosixSignalContext signal)
    {
        signal.Cancel = !App.QuitRequested;
        App.Quit();
    }

    static void RunFrames(RunOptions options, DesktopWindow window, Headless loop)
    {
        var last = Stopwatch.GetTimestamp();
        var tidyIn = 0;
        var returnAt = float.PositiveInfinity;
        Scenes.SceneLoaded += scene =>
        {
            if (scene == Scenes.Active) tidyIn = Clock.Frame + FramesToStand;
        };
        window.Held = () =>
        {
            WaitFor(last);
            Step();
            window.Present();
        };
        App.DrawIntermediateFrame = () => window.ShowIntermediateFrame(() =>
        {
            var now = Stopwatch.GetTimestamp();
            FrameLoop.DrawIntermediateFrame((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        });
        for (var frame = 1; !App.QuitRequested; frame++)
        {
            // Wait before reading the events so that keys pressed during the wait count for this frame.
            WaitFor(last);
            window.ReadEvents();
            Step();
            if (frame == options.Frames)
            {
                if (options.Screenshot is { } file) SaveScreen(file);
                App.Quit();
            }
            window.Present();
        }

        void Step()
        {
            var now = Stopwatch.GetTimestamp();
            loop.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            if (Clock.Frame == tidyIn)
            {
                Tidy();
                returnAt = Clock.RealNow + SecondsToSettle;
            }
            if (Clock.RealNow < returnAt) return;
            returnAt = float.PositiveInfinity;
            ThreadPool.QueueUserWorkItem(static _ => DesktopWindow.ReturnNativeMemory());
        }
    }

    /// <summary>Frees the memory that is no longer needed after loading, both managed memory and that of the graphics driver.</summary>
    public static void Tidy()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        Rendering.Device?.ForgetPasses();
        Rendering.Device?.BeginFrame();
        DesktopWindow.ReturnNativeMemory();
    }

    /// <summary>Waits until the next frame is due. The last 2 ms are spent spinning, because sleeping is not precise enough.</summary>
    static void WaitFor(long last)
    {
        if (App.TargetFrameRate <= 0 || App.VerticalSync > 0) return;
        var wanted = 1.0 / App.TargetFrameRate;
        while (Stopwatch.GetElapsedTime(last).TotalSeconds is var spent && spent < wanted)
        {
            if (wanted - spent > 0.002) Thread.Sleep(1);
            else Thread.SpinWait(50);
        }
    }

    static void SaveScreen(string file)
    {
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        File.WriteAllBytes(file, picture.ToPng());
        EngineObject.DestroyNow(picture);
    }
}
