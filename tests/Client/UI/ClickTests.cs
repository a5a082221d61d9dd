/*
 * Checks which clicks close a window that is registered with UIEventDefaultHandler. The
 * constructor opens one window, and a test registers it under a kind of closing. Clicks on objects
 * then go through HandlerUICameraOnClickCallBack, and clicks on nothing through OnClick. The
 * registrations are static, so they are emptied before and after each test.
 */
using Engine;
using static UIEventDefaultHandler;
using static UIEventDefaultHandler.ClickEmptyAreaToCloseUIType;
using static UIPathData;

public sealed class ClickTests : IDisposable
{
    readonly WindowWorld world = new();
    readonly UIPathData window = UIInfo.CountUI;

    public ClickTests()
    {
        allNeedClickEmptyAreaToCloseUI.Clear();
        world.Pack(window);
        UIManager.ShowUI(window, null);
        world.Step();
    }

    public void Dispose()
    {
        allNeedClickEmptyAreaToCloseUI.Clear();
        world.Dispose();
    }

    static UIEventDefaultHandler Handler => UIEventDefaultHandler.Instance!;
    bool Open => world.Manager.IsUIShow(window);

    [Theory]
    [InlineData(ClickUIEmptyArea, true, false)]
    [InlineData(ClickUIEmptyAreaAndNotHitClientCha, true, false)]
    [InlineData(ClickOtherUIOrUIEmptyArea, true, true)]
    [InlineData(ClickOtherUIOrUIEmptyAreaAndNotHitClientCha, true, true)]
    public void A_window_closes_on_a_click_outside(ClickEmptyAreaToCloseUIType kind, bool onNothing, bool onWidget)
    {
        RegisterClickEmptyAreaToCloseUI(kind, window);
        RegisterClickEmptyAreaToCloseUI(kind, window);
        Assert.Single(allNeedClickEmptyAreaToCloseUI[kind]);

        // Neither the handler's own object nor the window itself counts as another widget, so both
        // clicks leave the window open.
        Handler.HandlerUICameraOnClickCallBack(Handler.Object);
        Handler.HandlerUICameraOnClickCallBack(world.Manager.GetUIGameObject(window)!);
        Assert.True(Open);

        Handler.HandlerUICameraOnClickCallBack(new SceneObject("button"));
        Assert.Equal(!onWidget, Open);
        // The window is already closed here, so the click on nothing is played only for the kinds
        // that ignore widgets.
        if (onWidget) return;
        Handler.OnClick();
        Assert.Equal(!onNothing, Open);
        Assert.Empty(allNeedClickEmptyAreaToCloseUI[kind]);
    }

    [Fact]
    public void A_window_can_handle_its_own_closing()
    {
        var itself = world.Manager.GetUIGameObject(window)!.Add<ClosesItself>();
        RegisterClickEmptyAreaToCloseUI(ClickUIEmptyAreaAndLetMeHandleCloseUI, window);
        Handler.OnClick();
        // The first click uses up the registration, so the second does not ask again.
        Handler.OnClick();
        Assert.Equal((1, true), (itself.Asked, Open));
    }

    [Fact]
    public void A_click_on_a_higher_layer_keeps_the_window_open_except_on_a_model()
    {
        RegisterClickEmptyAreaToCloseUI(ClickOtherUIOrUIEmptyArea, window);
        // This click must also keep the registration, because the click on the model relies on it.
        Handler.HandlerUICameraOnClickCallBack(new SceneObject("above") { Layer = (int)window.uiType + 1 });
        Assert.True(Open);
        Handler.HandlerUICameraOnClickCallBack(new SceneObject("model") { Layer = Layers.Number("FakeModel") });
        Assert.False(Open);
    }

    sealed class ClosesItself : Component
    {
        public int Asked;
        /// <summary>
        /// The handler has to find this method by its name, as no interface declares it.
        /// </summary>
        public void HandleCloseUI() => Asked++;
    }
}
