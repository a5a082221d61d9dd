using System.Diagnostics;
using Engine;
using WidgetKit;

namespace Tour;

/// <summary>
/// The complete game as players have it, with the real program in a real window and in real time. Tests control it with clicks and keys, and take
/// screenshots.
/// </summary>
public sealed class Desk : IDisposable
{
    const int Width = 1280, Height = 720;

    /// <summary>An off-screen window cannot become larger than its initial size.</summary>
    const int MaxWidth = 2560, MaxHeight = 1080;

    readonly DesktopWindow window;
    readonly Headless game;
    readonly Album pictures;
    long last = Stopwatch.GetTimestamp();
    double seconds;

    /// <param name="home">The folder for the game's files. Starting the game again with the same folder keeps them.</param>
    /// <param name="server">The address of the server that provides the server list.</param>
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

    /// <summary>Whether the game runs in a small window and with at least 0.1 s per frame, to reach the part being tested sooner.</summary>
    public bool IsFastForward
    {
        get;
        set
        {
            field = value;
            window.Resize(value ? Width / 4 : Width, value ? Height / 4 : Height);
            Frame();
        }
    }

    /// <summary>The game time that passes in each frame, in seconds, or <c>null</c> for real time. Fast effects need short frames.</summary>
    public float? FrameDuration { get; set; }

    public void Resize(int width, int height)
    {
        window.Resize(width, height);
        Frame();
    }

    public string[] TakeErrors() => game.TakeErrors();

    /// <summary>The elapsed game time in seconds.</summary>
    public double Time => seconds;

    public void Frame()
    {
        window.ReadEvents();
        var now = Stopwatch.GetTimestamp();
        var passed = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        if (IsFastForward) passed = Math.Max(passed, 0.1);
        if (FrameDuration is { } time) passed = time;
        game.Step((float)passed);
        ForgetSlowness();
        seconds += passed;
        last = now;
        window.Present();
    }

    /// <summary>
    /// Removes the component that suggests a lower quality level at low frame rates. Its message box could open at any moment and intercept a click.
    /// </summary>
    static void ForgetSlowness()
    {
        if (GameManager.gameManager != null && GameManager.gameManager.Object.Get<FPSWatcher>().Lives(out var watcher)) EngineObject.Destroy(watcher);
    }

    public void Wait(double time)
    {
        for (var end = seconds + time; seconds < end;) Frame();
    }

    /// <summary>Runs the game until the condition is met. Fails with a screenshot if that takes longer than <paramref name="timeout"/> seconds.</summary>
    public void Until(string what, Func<bool> condition, double timeout = 300) => Until(what, condition, Frame, timeout);

    /// <summary>Like the overload above, but repeats an action while waiting. On a busy machine, each attempt takes longer and achieves less.</summary>
    public void Until(string what, Func<bool> condition, Action attempt, double timeout = 300)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); attempt())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds < timeout) continue;
            Shoot("missing");
            Assert.Fail($"Timed out after {timeout} s waiting for: {what}. Errors in the log:\n{string.Join('\n', game.TakeErrors())}");
        }
    }

    /// <summary>Waits until a widget can be clicked, and clicks it unless it closes first.</summary>
    /// <param name="path">The path from the name of the window, such as "RoleCreate/Bottom/Create".</param>
    public void Tap(string path)
    {
        Until($"{path} can be clicked", () => Seen(path) != null);
        // Windows play an opening animation, and questions from other players ignore the first clicks.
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
        // At a low frame rate, the character does not start moving within a single frame.
        var (end, frames) = (seconds + time, 0);
        while ((seconds < end || frames < 3) && enough?.Invoke() != true)
        {
            Frame();
            frames++;
        }
        InputFeed.PointerUp(to);
        Frame();
    }

    /// <summary>Clicks the field, clears it and types the text.</summary>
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

    /// <summary>Returns the object at a path, or <c>null</c> if it is closed or hidden.</summary>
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

    /// <summary>Returns the position of a character's body on the screen.</summary>
    public static Vector2 PlaceOnScreen(ClientCha who) => GameManager.gameManager.ActiveScene!.MainCamera!.WorldToScreen(who.Transform.Position + Vector3.Up);

    /// <summary>Saves a numbered screenshot.</summary>
    public void Shoot(string name)
    {
        Frame();
        pictures.SaveScreenshot(name);
    }

    public void Dispose()
    {
        game.Dispose();
        GameStatics.Forget();
        window.Dispose();
    }
}
