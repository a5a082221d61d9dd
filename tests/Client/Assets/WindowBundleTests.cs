/*
 * Checks when window bundles and the bundles they depend on are loaded and unloaded. The
 * constructor packs two item windows, one dependency for each, and a manifest that links them,
 * then puts the manifest into the static BundleManager. The tests load windows, step the world so
 * that pending work runs, and look up open bundles by name.
 */
using System.Text;
using Engine;

public sealed class WindowBundleTests : IDisposable
{
    readonly WindowWorld world = new();

    public WindowBundleTests()
    {
        world.Pack(UIInfo.CountUI, UIInfo.HeadInfoItem);
        foreach (var needed in (string[])["pictures", "signs"]) WindowWorld.PackFile(needed, (needed, """{ "name": "atlas" }"""));
        const string needs = """{ "prefab/countui.assetbundle": ["prefab/pictures.assetbundle"], "prefab/headinfoitem.assetbundle": ["prefab/signs.assetbundle"] }""";
        using var packed = new MemoryStream();
        BundleFormat.Write(packed, "needs", [], [PackedAsset.Pack("needs", "manifest", Encoding.UTF8.GetBytes(needs))]);
        BundleManager.manifest = Bundle.Open(packed.ToArray())!.Read<BundleManifest>("needs");
    }

    public void Dispose() => world.Dispose();

    static bool AreOpen(params string[] names) => names.All(static name => Bundle.Find(name) != null);

    [Fact]
    public void A_shared_dependency_stays_loaded_until_both_items_are_closed()
    {
        UIManager.LoadItem(UIInfo.CountUI, static (_, _) =>
        {
            UIManager.ShowItemUI(UIInfo.CountUI);
            UIManager.ShowItemUI(UIInfo.CountUI);
        });
        world.Step();
        UIManager.CloseItemUI(UIInfo.CountUI);
        world.Step();
        Assert.True(AreOpen("countui", "pictures"));
        // Two items were shown, so the first close left one that still needed the bundles; this
        // second one releases them.
        UIManager.CloseItemUI(UIInfo.CountUI);
        world.Step();
        // Two calls, because AreOpen with both names would also be false if just one of them were
        // closed.
        Assert.False(AreOpen("countui") || AreOpen("pictures"));
    }

    [Fact]
    public void The_main_windows_are_loaded_once_even_if_requested_twice()
    {
        world.Pack(UIInfo.JoyStickRoot);
        for (var i = 0; i < 2; i++) GameManager.gameManager.StartTask(BundleManager.LoadMainBaseUI());
        world.Step();
        Assert.True(AreOpen("mainbaseui"));
        // One release is enough, so the second request did not add another hold on the bundle.
        BundleManager.ReleaseMainBaseUI();
        Assert.False(AreOpen("mainbaseui"));
    }

    [Fact]
    public void Returning_to_the_login_unloads_everything_but_name_plates()
    {
        foreach (var item in (UIPathData[])[UIInfo.CountUI, UIInfo.HeadInfoItem]) UIManager.LoadItem(item, null, null, false);
        world.Step();
        Assert.True(AreOpen("countui", "pictures", "headinfoitem", "signs"));
        BundleManager.ReturnLoginUIBundleHandle();
        Assert.True(AreOpen("headinfoitem", "signs"));
        Assert.False(AreOpen("countui") || AreOpen("pictures"));
    }
}
