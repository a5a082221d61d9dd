using Engine;
using WidgetKit;

/// <summary>The first step of the program: everything else follows from the scene that it loads.</summary>
public static class GameStart
{
    public const string FirstScene = "Login";

    public static void Begin(string? scene = null)
    {
        ComponentTypes.Offer(typeof(Panel).Assembly);
        ComponentTypes.Offer(typeof(GameManager).Assembly);
        AssetStore.PatchFolder = BundleManager.LocalPathRoot;
        AssetStore.PatchDamaged = UpdateHelper.InstallAgain;
        PhonePlatform.Register();
        Scenes.Load(scene ?? FirstScene);
    }
}
