/*
 * Checks the notice strip, the rank progress bar and the web page panel in a window world. Each
 * test builds bare scene objects, assigns the fields that the widget needs and calls it directly.
 * Templates load over several frames, so the strip test steps the game until a notice appears.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for the strip that shows notices one after another, and for the panel for web pages.</summary>
public sealed class NoticeStripTests : IDisposable
{
    readonly WindowWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Notices_queue_up_and_a_missing_template_does_not_block_them()
    {
        // SpaceSkin_1 is not packed. Its request comes between the other two and must be skipped.
        world.Pack(UIInfo.CastBar, UIInfo.KRRollNotice);
        var strip = new SceneObject("strip").Add<PlayerFrameUINotice>();
        strip.AttachObj = new SceneObject("place");
        string? Shown() => strip.AttachObj.Transform.ChildCount == 0 ? null : strip.AttachObj.Transform.Child(0).Name;
        strip.ShowPlayerFrameNotice(UIInfo.CastBar, null);
        strip.ShowPlayerFrameNotice(UIInfo.SpaceSkin_1, null);
        strip.ShowPlayerFrameNotice(UIInfo.KRRollNotice, null);
        Assert.True(world.Game.StepUntil(() => Shown() != null));
        Assert.StartsWith("CastBar", Shown());
        // The strip moves on when it is told that the animation has ended, so the test reports
        // that itself.
        strip.OnTweenFinish();
        Assert.True(world.Game.StepUntil(() => Shown() is { } next && !next.StartsWith("CastBar")));
        Assert.StartsWith("KRRollNotice", Shown());
        strip.OnTweenFinish();
        // With notices switched off, a new request must leave the place empty.
        PlayerPreferenceData.BShowNoticeUI = false;
        strip.ShowPlayerFrameNotice(UIInfo.CastBar, null);
        world.Step();
        Assert.Null(Shown());
        world.Game.TakeErrors();
    }

    [Fact]
    public void The_rank_progress_bar_is_empty_without_a_rank()
    {
        var page = new SceneObject("page").Add<UIAchievementTitleLogic>();
        page.ProgressBarLogic = new SceneObject("bar").Add<ProgressBar>();
        page.UpdateAchievementPoint();
        Assert.Equal(0f, page.ProgressBarLogic.Value);
    }

    [Theory]
    [InlineData("http://lake.example/news")]
    [InlineData("file:///etc/passwd")]
    [InlineData("javascript:alert(1)")]
    public void A_web_page_is_replaced_by_a_notice(string address)
    {
        var panel = new SceneObject("panel").Add<HouGongGaoPC>();
        (panel.webViewLogic, panel.emptyTips) = (new SceneObject("page").Add<WebPage>(), new SceneObject("tip") { Active = false });
        panel.LoadURL(address);
        panel.LoadURL(address);
        world.Step(2);
        // Only an address that starts with http reaches the page, but the tip replaces the page in
        // all three cases. After two calls there must still be one failure handler, or
        // subscriptions would pile up.
        Assert.Equal((false, true, address.StartsWith("http") ? address : ""), (panel.webViewLogic.Object.Active, panel.emptyTips.Active, panel.webViewLogic.Url));
        Assert.Single(panel.webViewLogic.FetchFailed!.GetInvocationList());
        // An area of 301 by 100 centred on (500, 300) starts at 500 - 150.5 = 349.5, expected as
        // 350, and at 300 - 50 = 250.
        Assert.Equal(new Rect(350f, 250f, 301f, 100f), HouGongGaoPC.AreaOver(new Vector3(500f, 300f, 0f), 301, 100, 1f, 600));
    }
}
