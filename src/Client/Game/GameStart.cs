using Engine;
using WidgetKit;

/// <summary>The first step of the program: everything else follows from the scene that it loads.</summary>
public static class GameStart
{
    static GameStart() => GameStatics.EndWithGame(static () =>
    {
        Connection.TcpTransport.Meanwhile = null;
        IsForDevelopers = BeginsWithFirstNight = false;
    });

    public const string FirstScene = "Login";

    /// <summary>The program was started for developers: only then there is a way to their window. Scripts can't change it.</summary>
    public static bool IsForDevelopers { get; private set; }

    /// <summary>The next hero who is made dreams of the night when the lamps went out before he arrives.</summary>
    public static bool BeginsWithFirstNight { get; set; }

    /// <param name="scene">The first one; none for the login.</param>
    /// <param name="openServer">Opens a server where none is open any more, or says why not; called before the game asks one for anything.</param>
    /// <param name="forDevelopers">Shows the frame rate, and behind it the developers' window.</param>
    /// <param name="firstNight">See <see cref="BeginsWithFirstNight"/>.</param>
    public static void Begin(string? scene = null, Func<string>? openServer = null, bool forDevelopers = false, bool firstNight = false)
    {
        (IsForDevelopers, BeginsWithFirstNight) = (forDevelopers, firstNight);
        ClientNetMng.OpenServer = openServer;
        ComponentTypes.Offer(typeof(Panel).Assembly);
        ComponentTypes.Offer(typeof(GameManager).Assembly);
        AssetStore.PatchFolder = BundleManager.LocalPathRoot;
        Connection.TcpTransport.Meanwhile = App.KeepWaiting;
        AssetStore.PatchDamaged = UpdateHelper.InstallAgain;
        PhonePlatform.Register();
        Scenes.Load(scene ?? FirstScene);
    }
}
