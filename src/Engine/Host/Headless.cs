using System.Globalization;

namespace Engine;

/// <summary>The options of a run. The defaults are for tests: a fixed machine, empty folders, and failure if errors are logged.</summary>
public sealed record HeadlessOptions
{
    /// <summary>Gets the options for normal play: the actual machine and the user's folders. Errors are only logged.</summary>
    public static HeadlessOptions Player => new() { ErrorsFail = false, UseHome = true };

    /// <summary>The folder for settings, or null for a temporary one. Ignored if <see cref="UseHome"/> is true.</summary>
    public string? Persistent { get; init; }
    /// <summary>The folder of the packaged content, or null for the default one.</summary>
    public string? Content { get; init; }
    public bool UseHome { get; init; }
    public int Seed { get; init; } = 1;
    /// <summary>Whether disposing of the run throws an exception if errors were logged and not taken with <see cref="Headless.TakeErrors"/>.</summary>
    public bool ErrorsFail { get; init; } = true;
}

/// <summary>
/// Runs the engine one frame at a time. It needs neither a display nor a sound device, and the caller determines how much time passes in each frame.
/// </summary>
public sealed class Headless : IDisposable
{
    readonly HeadlessOptions options;
    readonly List<string> errors = [];
    readonly string? ownFolder;

    Headless(HeadlessOptions options)
    {
        this.options = options;
        Log.Received += Note;
        if (options.Content is { } content) Folders.StreamingAssets = Folders.Clean(content);
        if (options.UseHome)
        {
            if (!Folders.TryUseHome(out var why))
            {
                Unsaved = $"You can play, but nothing will be saved. {why}";
                Log.Warning(Unsaved);
                ownFolder = UseOwnFolder();
            }
            Device.ReadFacts();
            Sounds.Device = OpenAlDevice.Open();
            return;
        }
        Dice.Seed(options.Seed);
        WebRequest.Patience = TimeSpan.FromMilliseconds(5);
        if (options.Persistent is { } folder) Folders.Use(folder, folder + "/Cache");
        else ownFolder = UseOwnFolder();
    }

    /// <summary>Gets the warning for the player if nothing can be saved, otherwise null.</summary>
    internal string? Unsaved { get; }

    static string UseOwnFolder()
    {
        var folder = Directory.CreateTempSubdirectory("run-").FullName;
        Folders.Use(folder, folder + "/Cache");
        return folder;
    }

    public static Headless Create(HeadlessOptions? options = null)
    {
        MainThread.Claim();
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        Rendering.Join();
        InputState.Clear();
        InputFeed.Clear();
        FrameLoop.Hook(FramePhase.Input, InputState.Frame.Take, -100);
        FrameLoop.Hook(FramePhase.FixedBegin, InputState.Step.Take, -100);
        FrameLoop.Hook(FramePhase.FixedEnd, Triggers.Run);
        FrameLoop.Hook(FramePhase.Last, Sounds.Run);
        return new Headless(options ?? new HeadlessOptions());
    }

    /// <summary>Runs exactly one frame.</summary>
    public void Step(float seconds = 1f / 30f) => FrameLoop.Step(seconds);

    public void Step(int frames, float seconds = 1f / 30f)
    {
        for (var i = 0; i < frames; i++) Step(seconds);
    }

    /// <summary>Runs frames until the condition is true. Returns false if that does not happen within the given number of frames.</summary>
    public bool StepUntil(Func<bool> condition, int frames = 600, float seconds = 1f / 30f)
    {
        for (var i = 0; i < frames && !condition(); i++) Step(seconds);
        return condition();
    }

    /// <summary>Simulates a click or tap. It is pressed in one frame and released in the next.</summary>
    public void Tap(Vector2 at)
    {
        InputFeed.PointerDown(at);
        Step();
        InputFeed.PointerUp(at);
        Step();
    }

    /// <summary>Simulates dragging at constant speed.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        InputFeed.PointerDown(from);
        Step();
        for (var i = 1; i <= frames; i++)
        {
            InputFeed.PointerMoved(Vector2.Lerp(from, to, (float)i / frames));
            Step();
        }
        InputFeed.PointerUp(to);
        Step();
    }

    public void PressKey(int code, int frames = 1)
    {
        InputFeed.KeyDown(code);
        Step(frames);
        InputFeed.KeyUp(code);
        Step();
    }

    public void Resize(int width, int height) => GameWindow.Resize(width, height);
    public void SetFocus(bool focused) => App.SetFocus(focused);
    public void SetPaused(bool paused) => App.SetPaused(paused);

    /// <summary>Returns and clears the logged errors so that they do not fail the run.</summary>
    public string[] TakeErrors()
    {
        var taken = errors.ToArray();
        errors.Clear();
        return taken;
    }

    public void Dispose()
    {
        FrameLoop.End();
        Rendering.Forget();
        Preferences.Close();
        AssetStore.Clear();
        InputState.Clear();
        InputFeed.Clear();
        Sounds.Clear();
        Sounds.Device?.Dispose();
        Sounds.Device = null;
        ColliderTree.Clear();
        Triggers.Clear();
        MainThread.Clear();
        PhoneCalls.Clear();
        WebRequest.Patience = TimeSpan.Zero;
        App.Reset();
        GameWindow.Reset();
        Device.Reset();
        Sensors.Reset();
        Gui.Reset();
        CameraPathAnimator.GroundHeight = null;
        Log.Received -= Note;
        if (ownFolder is not null) Directory.Delete(ownFolder, recursive: true);
        if (options.ErrorsFail && errors.Count > 0)
            throw new InvalidOperationException($"{errors.Count} unexpected errors in the log. The first one is: {errors[0]}");
    }

    void Note(string text, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception or LogKind.Assert) errors.Add(text);
    }
}
