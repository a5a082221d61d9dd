/*
 * Drives UIManager through opening, closing, pooling and reloading windows, and checks which layer
 * receives input. A test usually packs the templates it needs into the world, requests windows
 * through Open, and then steps frames so that the pending loads can finish. Outcomes arrive in the
 * told list through the callback, while world.Manager shows what is really on screen. UIInfo
 * entries and the window name table are static, so tests that change them put them back.
 */
using Engine;
using static UIPathData;

public sealed class UIManagerTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so the world and the told list
    /// start fresh each time and Dispose ends that world after the case.
    /// </summary>
    readonly WindowWorld world = new();
    readonly List<string> told = [];

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The result only says that the request was accepted: it is already true while the window is
    /// still loading. The outcome comes later as text in told, for example "first True" for who =
    /// "first " and a successful load.
    /// </summary>
    bool Open(UIPathData window, string who = "") => UIManager.ShowUI(window, (ok, _) => told.Add($"{who}{ok}"));

    [Fact]
    public void If_a_loading_window_is_opened_again_only_the_last_caller_is_notified()
    {
        world.Pack(UIInfo.CountUI);
        Assert.True(Open(UIInfo.CountUI, "first "));
        Assert.True(Open(UIInfo.CountUI, "second "));
        Assert.False(world.Manager.IsUIShow(UIInfo.CountUI));
        world.Step();
        Assert.Equal(["second True"], told);
        Assert.True(world.Manager.IsUIShow(UIInfo.CountUI));
    }

    /// <summary>
    /// One close takes back one request, not the whole load. After "open open close" the second
    /// caller still hears "2 True" and the window shows. After "open close" nobody is told
    /// anything, not even False.
    /// </summary>
    [Theory]
    [InlineData("open close", "")]
    [InlineData("open open close", "2 True")]
    [InlineData("open close open", "2 True")]
    public void Closing_a_loading_window_cancels_one_request(string steps, string heard)
    {
        world.Pack(UIInfo.CountUI);
        var opened = 0;
        foreach (var step in steps.Split(' '))
        {
            if (step == "open") Open(UIInfo.CountUI, $"{++opened} ");
            else UIManager.CloseUI(UIInfo.CountUI);
        }
        world.Step();
        Assert.Equal(heard, string.Join(",", told));
        Assert.Equal(heard != "", world.Manager.IsUIShow(UIInfo.CountUI));
    }

    [Fact]
    public void A_missing_template_is_reported_and_loaded_again_next_time()
    {
        // The template has not been packed yet, so this request fails and its caller hears False.
        // The failure must not be remembered, or the second request would fail too even though the
        // template exists by then.
        Open(UIInfo.ArenaUI);
        world.Step();
        Assert.Equal(["False"], told);
        world.Pack(UIInfo.ArenaUI);
        Open(UIInfo.ArenaUI);
        world.Step();
        Assert.Equal(["False", "True"], told);
        world.Game.TakeErrors();
    }

    [Fact]
    public void A_window_opens_in_a_later_frame_even_if_its_bundle_is_loaded()
    {
        foreach (var common in (string[])["font", "logincommon", "login", "main"]) InstalledBundle.Write(BundleManager.PathUICommon, common);
        BundleManager.AsyncLoadAsset = false;
        world.Pack(UIInfo.ArenaUI, UIInfo.ArenaAwardTips);
        Open(UIInfo.ArenaUI);
        world.Step();
        // With asynchronous loading off, the callback could easily run inside ShowUI. Callers rely
        // on it not doing so: told is unchanged right after the call and grows one frame later.
        Open(UIInfo.ArenaAwardTips);
        Assert.Equal(["True"], told);
        world.Step(1);
        Assert.Equal(["True", "True"], told);
    }

    /// <summary>
    /// With 0, the window is requested again without a frame in between, while the manager may
    /// still hold the object being destroyed. With 1, a frame has passed first.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_window_destroyed_by_other_code_is_loaded_again(int framesLater)
    {
        world.Pack(UIInfo.ReName);
        Open(UIInfo.ReName);
        world.Step();
        EngineObject.Destroy(world.Manager.GetUIGameObject(UIInfo.ReName));
        world.Step(framesLater);
        Open(UIInfo.ReName);
        world.Step();
        Assert.True(world.Manager.IsUIShow(UIInfo.ReName));
        // Closing the reloaded window must undo everything, including what the destroyed copy had
        // taken. A leftover reference would keep the "rename" bundle loaded, and a leftover layer
        // would keep input away from TYPE_BASE.
        UIManager.CloseUI(UIInfo.ReName);
        world.Step();
        Assert.Equal(UIType.TYPE_BASE, world.Manager.CurrentEventLayer);
        Assert.Null(Bundle.Find("rename"));
    }

    [Theory]
    [InlineData("closed")]
    [InlineData("refused")]
    [InlineData("without a root")]
    public void A_window_that_never_opens_does_not_keep_its_bundle_loaded(string why)
    {
        world.Pack(UIInfo.ReName, UIInfo.RestartRoot);
        // RestartRoot has to be fully open before ReName is requested, because its presence is
        // what makes the manager refuse ReName. The other two cases interrupt the load after the
        // request instead.
        if (why == "refused") Open(UIInfo.RestartRoot);
        world.Step();
        Open(UIInfo.ReName);
        if (why == "closed") UIManager.CloseUI(UIInfo.ReName);
        if (why == "without a root") EngineObject.DestroyNow(world.Manager.Object);
        world.Step();
        Assert.Null(world.Manager.GetUIGameObject(UIInfo.ReName));
        Assert.Null(Bundle.Find("rename"));
    }

    [Fact]
    public void Closed_windows_are_pooled_for_reuse()
    {
        var (first, second) = (UIInfo.ChatSetup, UIInfo.EquipGetUI);
        // The entries are shared by the whole process, so their closing modes are saved here and
        // restored in the finally block even if an assertion fails.
        var closing = (first.isDestroyOnUnload, second.isDestroyOnUnload);
        first.isDestroyOnUnload = second.isDestroyOnUnload = DestoryAndGCType.Destroy_UsePool;
        try
        {
            world.Pack(first, second);
            GameManager.gameManager.RunningScene = 101;
            foreach (var window in (UIPathData[])[first, second])
            {
                Open(window);
                world.Step();
            }
            UIManager.CloseUI(first);
            var pooled = world.Manager.GetUIGameObject(first);
            Assert.False(world.Manager.IsUIShow(first));
            // No frame is stepped here: a pooled window is shown again at once, and as the same
            // object.
            Open(first);
            Assert.Same(pooled, world.Manager.GetUIGameObject(first));
            Assert.True(world.Manager.IsUIShow(first));

            // The pool holds only one window.
            UIManager.CloseUI(first);
            // Closing the second window pushes the first out of the pool, so only the second can
            // still be found until the cache is released.
            UIManager.CloseUI(second);
            Assert.Null(world.Manager.GetUIGameObject(first));
            Assert.NotNull(world.Manager.GetUIGameObject(second));
            world.Manager.ReleaseAllCacheUI();
            Assert.Null(world.Manager.GetUIGameObject(second));
        }
        finally
        {
            (first.isDestroyOnUnload, second.isDestroyOnUnload) = closing;
        }
    }

    [Fact]
    public void Touches_go_to_the_topmost_modal_layer_until_it_closes()
    {
        var manager = world.Manager;
        manager.PushEventLayerMask(UIType.TYPE_MENUPOP);
        manager.PushEventLayerMask(UIType.TYPE_DEATH);
        Assert.Equal((UIType.TYPE_DEATH, Layers.Mask("UIDeath")), (manager.CurrentEventLayer, manager.UICamera!.EventMask));
        // TYPE_STORY was never pushed, yet this pop takes TYPE_DEATH off and uncovers
        // TYPE_MENUPOP. The last pop below finds no pushed layer, and the current layer must still
        // be TYPE_BASE afterwards.
        manager.PopEventLayerMask(UIType.TYPE_STORY);
        Assert.Equal(UIType.TYPE_MENUPOP, manager.CurrentEventLayer);
        manager.PopEventLayerMask(UIType.TYPE_MENUPOP);
        Assert.Equal(UIType.TYPE_BASE, manager.CurrentEventLayer);
        manager.PopEventLayerMask(UIType.TYPE_MENUPOP);

        manager.PushEventLayerMask(UIType.TYPE_TIP);
        Assert.Equal(["push event layer error TYPE_TIP"], world.Game.TakeErrors());
        Assert.Equal(UIType.TYPE_BASE, manager.CurrentEventLayer);
    }

    [Fact]
    public void The_death_window_keeps_the_input_when_a_story_closes()
    {
        world.Pack(UIInfo.CutSceneName, UIInfo.RestartRoot);
        Open(UIInfo.CutSceneName);
        world.Step();
        // Opening the death window also closes the story. The story's own clean-up must then not
        // remove the layer that the death window has just pushed.
        Open(UIInfo.RestartRoot);
        world.Step();
        Assert.Equal(UIType.TYPE_DEATH, world.Manager.CurrentEventLayer);
        Assert.False(world.Manager.IsStoryUIShow());
        Assert.True(world.Manager.IsHideLayer(UIType.TYPE_BASE));
    }

    /// <summary>
    /// The name is what follows the last slash, but a slash at the very start stays part of it.
    /// Pooling needs at least 768 of memory; at 767 the constructor replaces the pooled mode.
    /// </summary>
    [Theory]
    [InlineData("Prefab/UI/Sample", "Sample", 768, DestoryAndGCType.Destroy_UsePool)]
    [InlineData("Sample", "Sample", 767, DestoryAndGCType.Destory_UnloadUnusedAssets)]
    [InlineData("/Sample", "/Sample", 8192, DestoryAndGCType.Destroy_UsePool)]
    public void A_window_is_named_after_its_template_and_not_pooled_on_small_devices(string path, string name, int memory, DestoryAndGCType closing)
    {
        Device.Memory = memory;
        var window = new UIPathData(path, UIType.TYPE_POP, 0, null, false, DestoryAndGCType.Destroy_UsePool, true, false);
        Assert.Same(window, GetUIPathDataByPrefabStr(name));
        Assert.Equal(closing, window.isDestroyOnUnload);
        // The constructor registers the window under its name. Two rows use "Sample", and a second
        // registration of the same name would throw, so the entry is removed.
        m_DicUIName.Remove(name);
    }

    [Fact]
    public void Every_window_is_in_the_table_once()
    {
        // The table is keyed by template name, which can differ from the field name, as these two
        // entries show.
        Assert.Same(UIInfo.MessageBox, GetUIPathDataByPrefabStr("MessageBoxRoot"));
        Assert.Same(UIInfo.TopBarUILogic, GetUIPathDataByPrefabStr("TopBarUI"));
        // Counts the public fields of UIInfo, so adding or removing a window means changing this
        // number.
        Assert.Equal(427, typeof(UIInfo).GetFields().Length);
        Assert.Equal((86, UIType.TYPE_MESSAGE, DestoryAndGCType.Destory_None, null as string),
            (UIInfo.MessageBox.uiID, UIInfo.MessageBox.uiType, UIInfo.MessageBox.isDestroyOnUnload, UIInfo.MessageBox.uiGroupName));
        // The path is new, but its last part, "CountUI", is already taken, and names must be
        // unique across folders.
        Assert.Throws<ArgumentException>(static () => new UIPathData("Other/CountUI", UIType.TYPE_POP, 0, null, false, DestoryAndGCType.DontDestory, true, false));
    }
}
