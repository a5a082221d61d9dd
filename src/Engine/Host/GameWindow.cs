namespace Engine;

[Flags]
public enum ScreenRotations { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 4, LandscapeRight = 8, Landscape = 12 }

/// <summary>The window that the game is drawn in, or what stands for it without a display.</summary>
public static partial class GameWindow
{
    public const float ToastSeconds = 3f;

    /// <summary>A dialogue whose system has broken down never answers.</summary>
    const float LongestChoice = 300f;

    static double toastUntil;
    static string toast = "";

    public static int Width { get; internal set; } = 1280;
    public static int Height { get; internal set; } = 720;
    public static float Dpi { get; internal set; } = 96f;
    public static bool FullScreen { get; set; }
    /// <summary>How the picture may turn with a device. A desktop window never turns.</summary>
    public static ScreenRotations Rotations { get; set; } = ScreenRotations.Landscape;
    /// <summary>Seconds without a touch until the screen may go dark; -1 never, -2 as the system says.</summary>
    public static int SleepTimeout { get; set; } = -2;
    /// <summary>Brightness of our own window, 0 to 1; -1 restores it.</summary>
    public static float Dim { get; set; } = -1f;
    public static string Clipboard { get; set; } = "";
    public static bool PointerVisible { get; set; } = true;
    public static event Action? Resized;

    /// <summary>A short text over everything; it goes by itself.</summary>
    public static void ShowToast(string text)
    {
        toast = text;
        toastUntil = Clock.UnscaledNow + ToastSeconds;
    }

    /// <summary>What <see cref="ShowToast"/> shows at the moment; empty for nothing.</summary>
    public static string Toast => Clock.UnscaledNow < toastUntil ? toast : "";

    /// <summary>Opens the system's dialogue for a file. None without a display.</summary>
    internal static Action? PictureDialogue { get; set; }
    /// <summary>Somebody as long as a dialogue is open.</summary>
    static Action<string?>? pictureAsked;
    static float pictureLostAt;

    /// <summary>Lets the player choose a picture from his files.</summary>
    /// <param name="answer">
    /// Hears the path later: empty when he chose none, null when this system can't ask. Who asks while a dialogue is open takes its answer.
    /// </param>
    public static void AskForPicture(Action<string?> answer)
    {
        var isOpen = pictureAsked is not null && Clock.RealNow < pictureLostAt;
        pictureAsked = answer;
        if (isOpen) return;
        pictureLostAt = Clock.RealNow + LongestChoice;
        if (PictureDialogue is { } dialogue) dialogue();
        else MainThread.Post(static () => TakePicture(null));
    }

    internal static void TakePicture(string? path)
    {
        var answer = pictureAsked;
        pictureAsked = null;
        answer?.Invoke(path);
    }

    /// <summary>Unpacks films. None where nobody would watch: there each has ended at once.</summary>
    internal static string? FilmProgram { get; set; }

    /// <summary>Plays a film of the content over everything; any key, click or touch ends it.</summary>
    /// <returns>Is done when the film has ended. Its last picture stays until <see cref="HideMovie"/>.</returns>
    public static Operation PlayMovie(string file, float volume = 1f) =>
        (FilmProgram is { } program ? Film.Start(file, volume, program) : null) ?? (Operation)new FinishedOperation();

    public static void HideMovie() => Film.Leave();

    /// <summary>Changes the size and tells everybody who places things by it.</summary>
    internal static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        RaiseResized();
    }

    internal static void RaiseResized() => Listeners.Tell(Resized, static told => told());

    internal static void Reset()
    {
        (Width, Height, Dpi, FullScreen, Dim, Clipboard, PointerVisible) = (1280, 720, 96f, false, -1f, "", true);
        (toast, toastUntil) = ("", 0);
        (Rotations, SleepTimeout) = (ScreenRotations.Landscape, -2);
        (Resized, pictureAsked) = (null, null);
        FilmProgram = null;
        Film.Forget();
    }
}
