namespace Engine;

[Flags]
public enum ScreenRotations { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 4, LandscapeRight = 8, Landscape = 12 }

/// <summary>The state of the game window. In headless runs it exists only as these values.</summary>
public static partial class GameWindow
{
    public const float ToastSeconds = 3f;

    /// <summary>The time in seconds after which an open file dialog is considered lost, because some systems never respond.</summary>
    const float LongestChoice = 300f;

    static double toastUntil;
    static string toast = "";

    public static int Width { get; internal set; } = 1280;
    public static int Height { get; internal set; } = 720;
    public static float Dpi { get; internal set; } = 96f;
    public static bool FullScreen { get; set; }
    /// <summary>The orientations that the screen may rotate to. Has no effect on desktop systems.</summary>
    public static ScreenRotations Rotations { get; set; } = ScreenRotations.Landscape;
    /// <summary>The time in seconds without a touch after which the screen may turn off. -1 for never, -2 for the system's setting.</summary>
    public static int SleepTimeout { get; set; } = -2;
    /// <summary>The brightness of the game window, from 0 to 1. -1 for normal brightness.</summary>
    public static float Dim { get; set; } = -1f;
    public static string Clipboard { get; set; } = "";
    public static bool PointerVisible { get; set; } = true;
    public static event Action? Resized;

    /// <summary>Shows a short message on top of everything for a few seconds.</summary>
    public static void ShowToast(string text)
    {
        toast = text;
        toastUntil = Clock.UnscaledNow + ToastSeconds;
    }

    /// <summary>Gets the message of <see cref="ShowToast"/> while it is visible, otherwise an empty string.</summary>
    public static string Toast => Clock.UnscaledNow < toastUntil ? toast : "";

    /// <summary>Opens the system's file dialog. Null in headless runs.</summary>
    internal static Action? ImageDialogue { get; set; }
    /// <summary>The callback for the file dialog. Null unless a dialog is open.</summary>
    static Action<string?>? imageCallback;
    static float imageDialogueExpires;

    /// <summary>Lets the player choose an image file.</summary>
    /// <param name="answer">
    /// Receives the path, an empty string if the player cancelled, or null if the system has no file dialog. A call while a dialog is open
    /// replaces its callback.
    /// </param>
    public static void ChooseImage(Action<string?> answer)
    {
        var isOpen = imageCallback is not null && Clock.RealNow < imageDialogueExpires;
        imageCallback = answer;
        if (isOpen) return;
        imageDialogueExpires = Clock.RealNow + LongestChoice;
        if (ImageDialogue is { } dialogue) dialogue();
        else MainThread.Post(static () => FinishImageDialogue(null));
    }

    internal static void FinishImageDialogue(string? path)
    {
        var answer = imageCallback;
        imageCallback = null;
        answer?.Invoke(path);
    }

    /// <summary>The program that decodes videos. Null in headless and automated runs, where videos end immediately.</summary>
    internal static string? FilmProgram { get; set; }

    /// <summary>Plays a video from the packaged content in full screen. Any key, click or touch skips it.</summary>
    /// <returns>
    /// An operation that completes when the video has ended. The last frame stays visible until <see cref="HideMovie"/> is called, but for no more
    /// than five seconds.
    /// </returns>
    public static Operation PlayMovie(string file, float volume = 1f) =>
        (FilmProgram is { } program ? Film.Start(file, volume, program) : null) ?? (Operation)new FinishedOperation();

    public static void HideMovie() => Film.Leave();

    /// <summary>Changes the size and raises <see cref="Resized"/>.</summary>
    internal static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        RaiseResized();
    }

    internal static void RaiseResized() => Listeners.Notify(Resized, static told => told());

    internal static void Reset()
    {
        (Width, Height, Dpi, FullScreen, Dim, Clipboard, PointerVisible) = (1280, 720, 96f, false, -1f, "", true);
        (toast, toastUntil) = ("", 0);
        (Rotations, SleepTimeout) = (ScreenRotations.Landscape, -2);
        (Resized, imageCallback) = (null, null);
        FilmProgram = null;
        Film.Forget();
    }
}
