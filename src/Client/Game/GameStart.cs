using Engine;
using WidgetKit;

/// <summary>The entry point of the game. It loads the first scene, which starts everything else.</summary>
public static class GameStart
{
    static GameStart() => GameStatics.EndWithGame(static () =>
    {
        Connection.TcpTransport.WhileWaiting = null;
        IsForDevelopers = BeginsWithFirstNight = false;
    });

    public const string FirstScene = "Login";

    /// <summary>Whether the program was started in developer mode, which gives access to the developer window. Scripts cannot change it.</summary>
    public static bool IsForDevelopers { get; private set; }

    /// <summary>Whether the next character to be created starts with the tutorial ("the first night") rather than in the server's world.</summary>
    public static bool BeginsWithFirstNight { get; set; }

    /// <param name="scene">The first scene to load, or null for the login.</param>
    /// <param name="openServer">
    /// Starts a local server if none is running. Returns an error message, or an empty string on success. Called before the game contacts a server.
    /// </param>
    /// <param name="forDevelopers">Whether to show the frame rate button, which opens the developer window.</param>
    /// <param name="firstNight">See <see cref="BeginsWithFirstNight"/>.</param>
    public static void Begin(string? scene = null, Func<string>? openServer = null, bool forDevelopers = false, bool firstNight = false)
    {
        (IsForDevelopers, BeginsWithFirstNight) = (forDevelopers, firstNight);
        ClientNetMng.OpenServer = openServer;
        ComponentTypes.Offer(typeof(Panel).Assembly);
        ComponentTypes.Offer(typeof(GameManager).Assembly);
        AssetStore.PatchFolder = BundleManager.LocalPathRoot;
        Connection.TcpTransport.WhileWaiting = App.KeepWaiting;
        AssetStore.PatchDamaged = UpdateHelper.InstallAgain;
        PhonePlatform.Register();
        Scenes.Load(scene ?? FirstScene);
    }
}
