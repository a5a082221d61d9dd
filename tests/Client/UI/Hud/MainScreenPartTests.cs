/*
 * Tests single parts of the main screen: the experience bar, the network icon, the cast bar, the
 * buff icons and the sign of the automatic mode. Each test builds the component by hand, attaches
 * only the widgets that it needs, and then calls the update method or OnFrame itself. The player's
 * data comes from a village world with small tables for levels and buffs. Several tests run a list
 * of cases through the same component, so a case may depend on what the previous one left behind.
 */
using Engine;
using WidgetKit;
using static GlobalDefine;

public sealed class MainScreenPartTests : IDisposable
{
    /// <summary>
    /// Level 4 needs 0 points, which covers the division by zero at the end of the table.
    /// </summary>
    const string Levels = """[{"Id": 3, "ExpNeed": "600"}, {"Id": 4, "ExpNeed": "0"}]""";
    const string Buffs = """[{"Id": 401, "AddType": 1, "ScreenShow": true, "BuffIcon": "buff_401", "BuffName": 41401}, {"Id": 4, "AddType": 1}]""";

    /// <summary>
    /// Buff 401 has ScreenShow set and a name in the dictionary. Buff 4 has neither, so it exists
    /// in the table without being meant for display.
    /// </summary>
    readonly VillageWorld world = new(more: [("WLPLevelup", Levels), ("BuffTable", Buffs), ("StrDictionary", """[{"Id": 41401, "StrDictionary": "Poisoned"}]""")]);
    readonly ClientCha self;

    public MainScreenPartTests()
    {
        // The world has to be open before the player's character can be created in it.
        world.Open();
        self = VillageWorld.CreateSelf();
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Creates a widget on its own object below the window, so that hiding or fading one part
    /// leaves the others alone.
    /// </summary>
    static T Part<T>(Component window, string name) where T : Component, new()
    {
        var part = new SceneObject(name);
        part.Transform.SetParent(window.Transform, false);
        return part.Add<T>();
    }

    static ClientCI Data => ClientCI.GetClientCI()!;

    [Fact]
    public void The_experience_bar_shows_its_progress_and_the_numbers_when_pressed()
    {
        var bar = new SceneObject("ExpRoot").Add<ExpLogic>();
        (bar.m_ExpProgress, bar.m_ExpLabel) = (Part<ProgressBar>(bar, "Bar"), Part<Label>(bar, "Numbers"));
        // Experience above the need fills the bar but is printed as it is (900/600), and a need of
        // 0 also counts as full. Levels 0 and 4000 are not in the table, so the bar keeps "7/0"
        // from the case before them. The last case shows that it recovers from this.
        foreach (var (level, experience, share, numbers) in ((int, long, float, string)[])
            [(3, 150, 0.25f, "150/600"), (3, 900, 1f, "900/600"), (4, 7, 1f, "7/0"), (0, 9, 1f, "7/0"), (4000, 9, 1f, "7/0"), (3, 300, 0.5f, "300/600")])
        {
            Data.SetAtb((int)CharAtb.ChgAtb_Level, level, level);
            Data.SetBigtAtb((int)CharBigAtb.ChgBigAtb_CurExp, experience);
            bar.UpdateExp();
            Assert.Equal((share, numbers, 0f), (bar.m_ExpProgress.Value, bar.m_ExpLabel.Text, bar.m_ExpLabel.Alpha));
        }
        // The numbers have been invisible so far. The press takes effect on the label in the next
        // frame, hence the call of OnFrame.
        bar.OnPressExpHandler();
        bar.OnFrame();
        Assert.Equal(1f, bar.m_ExpLabel.Alpha);
    }

    [Fact]
    public void The_network_icon_shows_the_latency()
    {
        var bar = new SceneObject("ExpRoot").Add<ExpLogic>();
        bar.sp_Wifi = Part<Sprite>(bar, "Wifi");
        // A latency of exactly 80 still has the first picture and 80.5 has the second. Negative
        // values and NaN hide the icon, and the 0 between them proves that it comes back.
        foreach (var (speed, shown, picture) in ((float, bool, string)[])
            [(80f, true, "mainui_wifi"), (80.5f, true, "mainui_wifi_good"), (161f, true, "wifi-hui"), (-1f, false, ""), (0f, true, "mainui_wifi"), (float.NaN, false, "")])
        {
            bar.GetWifiInfo(speed);
            Assert.Equal(shown, bar.sp_Wifi.Object.Active);
            if (shown) Assert.Equal(picture, bar.sp_Wifi.SpriteName);
        }
    }

    [Fact]
    public void The_cast_bar_shows_the_progress()
    {
        var bar = new SceneObject("CastBar").Add<CastBarLogic>();
        // The bar hides itself as soon as it is added, before any widget has been assigned.
        Assert.False(bar.Object.Active);
        (bar.castSprite, bar.progressBar, bar.castTimeText, bar.showHideTween) =
            (Part<Sprite>(bar, "Fill"), Part<ProgressBar>(bar, "Bar"), Part<Label>(bar, "Time"), Part<TweenPlayer>(bar, "Tween"));
        bar.StartCast();
        // The bar's value stays between 0 and 1, while the text shows the raw times: 9 of 3
        // seconds is a full bar with "9.0/3.0", and a duration of 0 gives an empty bar instead of
        // a division by zero.
        foreach (var (now, whole, value, text) in ((float, float, float, string)[])[(1.5f, 3f, 0.5f, "1.5/3.0"), (1f, 0f, 0f, "1.0/0.0"), (9f, 3f, 1f, "9.0/3.0")])
        {
            bar.ChangeCastTime(now, whole);
            Assert.Equal((value, text, true), (bar.progressBar.Value, bar.castTimeText.Text, bar.Object.Active));
        }
        bar.EndCast();
        Assert.False(bar.Object.Active);
        // A scene change activates the cast bar, which must be hidden again if no cast is running.
        bar.Object.Active = true;
        world.Game.Step();
        Assert.False(bar.Object.Active);
    }

    [Theory]
    [InlineData(59.94f, "59.9S")]
    [InlineData(0.04f, "0.0S")]
    [InlineData(60f, "1M0S")]
    [InlineData(3599f, "59M59S")]
    [InlineData(3600f, "1H0M")]
    [InlineData(90000f, "1D1H")]
    public void Buff_times_are_shown_in_their_two_largest_units(float seconds, string text) => Assert.Equal(text, new SceneObject("Buff").Add<UIBuffStateItem>().Format(seconds));

    [Fact]
    public void Buffs_are_shown_in_their_order_and_count_down()
    {
        UIBuffStateItem[] places = [.. Enumerable.Range(0, 3).Select(static i =>
        {
            var place = new SceneObject($"{i}").Add<UIBuffStateItem>();
            (place.BuffSprite, place.BuffTimeLabel, place.BuffNameLabel) = (place.Object.Add<Sprite>(), Part<Label>(place, "Time"), Part<Label>(place, "Name"));
            return place;
        })];
        // Four buffs are requested but two places are filled. Kind 4 is not marked for the screen,
        // and 999 is missing from the table and only logs an error. The 401 with -1 seconds is
        // shown with an empty time.
        foreach (var (kind, seconds) in ((int, float)[])[(4, 9f), (401, 1.2f), (999, 9f), (401, -1f)]) self.buffManager!.AddBuff(BuffFactory.CreateBuff(kind, self, seconds));
        Assert.Single(world.Game.TakeErrors(), "buff 999 is not in buff table");
        for (var i = 0; i < places.Length; i++) places[i].ShowBuff(i);
        Assert.Equal("True True False", string.Join(' ', places.Select(static place => place.Object.Active)));
        Assert.Equal(("buff_401", "Poisoned", "1.0S", ""),
            (places[0].BuffSprite!.SpriteName, places[0].BuffNameLabel!.Text, places[0].BuffTimeLabel!.Text, places[1].BuffTimeLabel!.Text));
        // The label counts down by itself here, since ShowBuff is not called again: 18 frames
        // later, 0.6 of the 1.2 seconds are left.
        world.Game.Step(18);
        Assert.Equal("0.6S", places[0].BuffTimeLabel!.Text);
        // Far more buffs than places must simply fill every place.
        for (var i = 0; i < 1000; i++) self.buffManager!.AddBuff(BuffFactory.CreateBuff(401, self, 5f));
        for (var i = 0; i < places.Length; i++) places[i].ShowBuff(i);
        Assert.All(places, static place => Assert.True(place.Object.Active));
    }

    [Fact]
    public void Only_the_icon_of_the_most_important_mode_is_shown()
    {
        var window = new SceneObject("SceneNotice").Add<SceneUILogic>();
        window.AutoLabel = Part<Label>(window, "Text");
        window.AutoFightSprite = Part<Sprite>(window, "Sign");
        (window.AutoFightOn, window.AutoFightOff) = (Part<Sprite>(window, "On"), Part<Sprite>(window, "Off"));
        (window.AutoFight, window.AutoSearch, window.AutoMini, window.AutoFollow) = (new("fight"), new("search"), new("gather"), new("follow"));
        SceneObject[] signs = [window.AutoFight, window.AutoSearch, window.AutoMini, window.AutoFollow];
        foreach (var sign in signs) sign.Active = false;
        // The cases fix the order of importance: following comes before fighting, and fighting
        // comes before gathering.
        foreach (var (fights, gathers, follows, shown) in ((bool, bool, bool, string)[])[(false, true, false, "gather"), (true, true, false, "fight"),
            (true, false, true, "follow"), (false, false, false, "")])
        {
            (Data.isAutoFighting, self.isAutoMining, Data.isAutoFollowing) = (fights, gathers, follows);
            window.OnFrame();
            // Without a mode the sign is scaled to zero rather than deactivated. The icons may
            // then keep their old state, so the next line checks them only when a mode is shown.
            Assert.Equal(shown == "" ? Vector3.Zero : Vector3.One, window.AutoFightSprite.Transform.LocalScale);
            if (shown != "") Assert.Equal(shown, string.Join(' ', signs.Where(static sign => sign.Active).Select(static sign => sign.Name)));
            // The button for switching on is visible while the player does not fight
            // automatically, and the one for switching off while he does.
            Assert.Equal((!fights, fights), (window.AutoFightOn.Object.Active, window.AutoFightOff.Object.Active));
        }
    }
}
