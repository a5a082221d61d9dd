using System.Diagnostics;
using Engine;
using WidgetKit;

namespace Tour;

/// <summary>
/// Somebody sits before the game: the real program in a real window with the machine's clock. He sees the screen, touches it and
/// types; the test looks over his shoulder.
/// </summary>
public sealed class Desk : IDisposable
{
    const int Width = 1280, Height = 720;

    /// <summary>A window that nobody sees can't grow beyond what it began with.</summary>
    const int MaxWidth = 2560, MaxHeight = 1080;

    readonly DesktopWindow window;
    readonly Headless game;
    readonly Album pictures;
    long last = Stopwatch.GetTimestamp();
    double seconds;

    /// <param name="home">Where the game keeps what is his: a second start finds it again.</param>
    /// <param name="server">The address of the server that the game asks for all others.</param>
    internal Desk(string home, string server, Album pictures)
    {
        this.pictures = pictures;
        GameNames.Register();
        GameBindings.Load();
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", home);
        Environment.SetEnvironmentVariable("XDG_PICTURES_DIR", home + "/pictures");
        window = DesktopWindow.Open(App.Title, MaxWidth, MaxHeight, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        window.Resize(Width, Height);
        game = Headless.Create(HeadlessOptions.Player);
        File.WriteAllText(Folders.Persistent + "/Platform.txt", $"HostAddress = http://{server}:3180/host");
        GameStart.Begin();
    }

    /// <summary>On the way to what is of interest time passes faster for the game than for the machine, and a small window does.</summary>
    public bool Hurries
    {
        get;
        set
        {
            field = value;
            window.Resize(value ? Width / 4 : Width, value ? Height / 4 : Height);
            Frame();
        }
    }

    /// <summary>What each frame counts for the game, in seconds. None: as long as the machine takes. What comes and goes fast needs short ones.</summary>
    public float? FrameLasts { get; set; }

    public void Resize(int width, int height)
    {
        window.Resize(width, height);
        Frame();
    }

    /// <summary>What the log called an error.</summary>
    public string[] TakeErrors() => game.TakeErrors();

    /// <summary>Seconds since the start, as the game counts them.</summary>
    public double Time => seconds;

    public void Frame()
    {
        window.ReadEvents();
        var now = Stopwatch.GetTimestamp();
        var passed = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        if (Hurries) passed = Math.Max(passed, 0.1);
        if (FrameLasts is { } time) passed = time;
        game.Step((float)passed);
        ForgetSlowness();
        seconds += passed;
        last = now;
        window.Present();
    }

    /// <summary>Without a graphics card the game is slow. It would say so at any moment, and take a touch that is meant for something else.</summary>
    static void ForgetSlowness()
    {
        if (GameManager.gameManager != null && GameManager.gameManager.Object.Get<FPSWatcher>().Lives(out var watcher)) EngineObject.Destroy(watcher);
    }

    public void Wait(double time)
    {
        for (var end = seconds + time; seconds < end;) Frame();
    }

    /// <summary>Goes on until it is so; what isn't so in time is a fault, with a picture of the moment.</summary>
    public void Until(string what, Func<bool> condition, double patience = 300) => Until(what, condition, Frame, patience);

    /// <summary>Tries again and again until it is so. On a crowded machine each attempt takes long, and achieves less.</summary>
    public void Until(string what, Func<bool> condition, Action attempt, double patience = 300)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); attempt())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds < patience) continue;
            Shoot("missing");
            Assert.Fail($"Not within {patience} s: {what}. The log's errors:\n{string.Join('\n', game.TakeErrors())}");
        }
    }

    /// <summary>Waits until a widget can be touched, and touches it as a finger would, unless it goes meanwhile.</summary>
    /// <param name="path">From the window's name down: "RoleCreate/Bottom/Create".</param>
    public void Tap(string path)
    {
        Until($"{path} can be touched", () => Seen(path) != null);
        // Windows unfold first, and questions of others don't listen at once.
        Wait(path.StartsWith("MessageBoxRoot", StringComparison.Ordinal) ? 0.6 : 0.25);
        if (Seen(path).Lives(out var target)) TapAt(PlaceOf(target));
    }

    public void TapAt(Vector2 at)
    {
        InputFeed.PointerDown(at);
        Frame();
        Frame();
        InputFeed.PointerUp(at);
        Frame();
        Frame();
    }

    public void Hold(Vector2 from, Vector2 to, double time, Func<bool>? enough = null)
    {
        InputFeed.PointerDown(from);
        Frame();
        InputFeed.PointerMoved(to);
        // Where frames take long, one of them is too little to set off.
        var (end, frames) = (seconds + time, 0);
        while ((seconds < end || frames < 3) && enough?.Invoke() != true)
        {
            Frame();
            frames++;
        }
        InputFeed.PointerUp(to);
        Frame();
    }

    /// <summary>Touches the field, clears what stands there and types.</summary>
    public void Type(string path, string text)
    {
        Tap(path);
        var before = Seen(path)!.GetInTree<InputField>().Lives(out var field) ? field.Value.Length : 0;
        for (var i = 0; i < before; i++) Press(Keys.Backspace);
        InputFeed.Text(text);
        Frame();
        Frame();
    }

    public void Press(int key)
    {
        InputFeed.KeyDown(key);
        Frame();
        InputFeed.KeyUp(key);
        Frame();
    }

    /// <summary>None while it is closed or hidden.</summary>
    public static SceneObject? Seen(string path)
    {
        var parts = path.Split('/', 2);
        var window = parts[0] + "(Clone)";
        return SceneObject.Find(parts.Length == 1 ? window : $"{window}/{parts[1]}").Lives(out var found) && found.ActiveInTree ? found : null;
    }

    public static Vector2 PlaceOf(SceneObject target)
    {
        var centre = target.Get<Widget>().Lives(out var widget) ? widget.Transform.ToWorld(widget.LocalCentre) : target.Transform.Position;
        return KitCamera.ForLayer(target.Layer)!.Camera.WorldToScreen(centre);
    }

    /// <summary>Where a figure's body is seen.</summary>
    public static Vector2 PlaceOnScreen(ClientCha who) => GameManager.gameManager.ActiveScene!.MainCamera!.WorldToScreen(who.Transform.Position + Vector3.Up);

    /// <summary>Keeps the screen as a numbered picture.</summary>
    public void Shoot(string name)
    {
        Frame();
        pictures.KeepScreen(name);
    }

    public void Dispose()
    {
        game.Dispose();
        GameStatics.Forget();
        window.Dispose();
    }
}
