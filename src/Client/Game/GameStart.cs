using Engine;
using WidgetKit;

/// <summary>The first step of the program: everything else follows from the scene that it loads.</summary>
public static class GameStart
{
    static GameStart() => GameStatics.EndWithGame(static () => Connection.TcpTransport.Meanwhile = null);

    public const string FirstScene = "Login";

    /// <param name="openServer">Opens a server where none is open any more; the game calls it before it asks one for anything.</param>
    public static void Begin(string? scene = null, Action? openServer = null)
    {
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
