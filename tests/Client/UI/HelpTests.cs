/*
 * Checks the help page, the tips that open beside buttons, the help button of the top bar, the
 * slots of that bar and the medicine slider. Most cases call a static method or a single component
 * directly and compare its result, so no real window is loaded. The help text goes through two
 * stages: SplitStrBrackets cuts it into pairs of tag and content, and ShowHelpUIInfo turns such a
 * text into labels below a title. The help button is held in static state of HelpUILogic, so the
 * order of the calls within its test matters.
 */
using Engine;
using WidgetKit;

public sealed class HelpTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every case gets its own
    /// fixture and disposes it afterwards.
    /// </summary>
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("<title>Rules<text, fontSize=24>First#<1#> line<subtitle，spacingY=4>Part", "title:Rules|text, fontSize=24:First#<1#> line|subtitle，spacingY=4:Part")]
    [InlineData("No mark", "")]
    [InlineData("<title>Rules<text", "title:輸入的字符串括號不匹配")]
    [InlineData(">title<Rules", "title:輸入的字符串括號不匹配")]
    [InlineData("<a<b>>c", "title:輸入的字符串括號不匹配")]
    public void Text_is_split_at_its_tags(string text, string parts) =>
        Assert.Equal(parts, string.Join('|', HelpUILogic.SplitStrBrackets(text).Select(part => part.Key + ":" + part.Value)));

    /// <summary>
    /// Follows one text from its tags to the finished labels, including attributes with unusable
    /// values, a full-width comma as separator and a tag that has no label.
    /// </summary>
    [Fact]
    public void A_page_has_a_title_with_its_paragraphs_below()
    {
        // The local function Child reads page, so this assignment has to come before the first
        // call of Child. The two prefabs hang below the page and not below the table, which keeps
        // them out of the count of paragraphs.
        var page = new SceneObject("page").Add<HelpUILogic>();
        page.title = Child("title").Add<Label>();
        page.normalText_Prefab = Child("paragraph").Add<Label>();
        page.subTitle_Prefab = Child("subtitle").Add<Label>();
        page.uiTable = Child("table").Add<TableLayout>();
        // The second call must replace this paragraph. If the old label stayed in the table, the
        // list of texts below would have an extra entry.
        page.ShowHelpUIInfo("<text>What it said before");
        page.ShowHelpUIInfo("<title>Rules<text,fontSize=24,spacingY=many>1 #< 2<subtitle，spacingY=4,fontSize=-3>Part<song>La");
        Assert.Equal("Rules", page.title.Text);
        var parts = Enumerable.Range(0, page.uiTable.Transform.ChildCount).Select(i => page.uiTable.Transform.Child(i).Object.Get<Label>()!).ToList();
        // The escaped "#<" has become a plain "<", the first paragraph has received a colour code
        // in front, and the song tag has left no label.
        Assert.Equal(["[A8601A]1 < 2", "Part"], parts.Select(part => part.Text));
        Assert.Equal(24, parts[0].FontSize);
        // A font size of -3 is not accepted, so the subtitle keeps the size of its prefab, while
        // the spacing of 4 from the same tag is applied.
        Assert.Equal((page.subTitle_Prefab.FontSize, 4), (parts[1].FontSize, parts[1].SpacingY));
        Assert.All(parts, part => Assert.Equal(380, part.Width));
        Assert.True(parts[1].Transform.LocalPosition.y < parts[0].Transform.LocalPosition.y);

        SceneObject Child(string name)
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(page.Transform, false);
            return child;
        }
    }

    // A button of 40 × 40 and a tooltip of 200 × 100 units.
    [Theory]
    [InlineData(-500f, -300f, -370f, -270f)]
    [InlineData(500f, 300f, 370f, 270f)]
    public void A_tip_opens_towards_the_centre(float x, float y, float tipX, float tipY) =>
        Assert.Equal(new Vector3(tipX, tipY, 0f), HelpToolTipUILogic.PlaceBeside(new Vector3(x, y, 0f), new Vector2(40f, 40f), 200f, 100f));

    /// <summary>
    /// In x the centre moves by 120, which is half the button (20) plus half the bubble (100), so
    /// their edges touch: 640 - 120 = 520 and 100 + 120 = 220. In y it moves by 20, upwards from
    /// 300 and downwards from 700.
    /// </summary>
    [Theory]
    [InlineData(640f, 300f, 520f, 320f)]
    [InlineData(100f, 700f, 220f, 680f)]
    public void A_bubble_stays_on_the_screen(float x, float y, float bubbleX, float bubbleY) => Assert.Equal(new Vector3(bubbleX, bubbleY, 0f),
        BubbleTips.PlaceBeside(new Vector3(x, y, 0f), new Vector2(40f, 40f), new Vector2(200f, 100f), 720f));

    /// <summary>
    /// A bubble names its value by a path. "Label.Text" is read from the given object, whereas an
    /// unsupported path and a Lua function that does not exist both give "N/A".
    /// </summary>
    [Fact]
    public void Bubbles_can_only_read_supported_values()
    {
        var label = new SceneObject("label").Add<Label>();
        label.Text = "12 left";
        Assert.Equal("12 left", BubbleTips.GetInputValueStr(new BubbleTips.InputValue { path = "Label.Text", go = label.Object }));
        Assert.Equal("N/A", BubbleTips.GetInputValueStr(new BubbleTips.InputValue { path = "App.Quit" }));
        Assert.Equal("N/A", BubbleTips.GetInputValueStr(new BubbleTips.InputValue { path = "NoFunction", isLuaScript = true }));
    }

    [Fact]
    public void The_help_button_is_shown_if_the_window_has_a_help_text()
    {
        HelpUILogic.topBarBtn = new SceneObject("help");
        // An ID of 0 stands for a window without help and hides the button. The 7 set below is
        // still in force when the next window opens.
        HelpUILogic.SetHelpUIDictionaryID(0);
        Assert.False(HelpUILogic.topBarBtn.Active);
        HelpUILogic.SetHelpUIDictionaryID(7);
        Assert.True(HelpUILogic.topBarBtn.Active);

        // The next window has its own help button.
        SceneObject shared = HelpUILogic.topBarBtn, window = new("window") { Active = false }, own = new("its help");
        // HelpBtn is assigned while the window is inactive, so the button is already known when
        // the activation makes it take over from the shared one.
        window.Add<TopBarLogic>().HelpBtn = own;
        window.Active = true;
        Assert.Equal((false, true), (shared.Active, own.Active));
        HelpUILogic.ForgetHelp(7);
        Assert.Equal((false, false), (shared.Active, own.Active));
    }

    /// <summary>A template names the method that sets the value. Only certain methods may be called in this way.</summary>
    [Theory]
    [InlineData(nameof(TopBarItemLogic.SetResource01Content), "1234567890123")]
    [InlineData(nameof(TopBarItemLogic.SetCenterTitle), "")]
    [InlineData("InitSetter", "before")]
    [InlineData("", "before")]
    public void A_slot_of_the_top_bar_only_calls_known_methods(string way, string shown)
    {
        var slot = new SceneObject("slot").Add<TopBarItemLogic>();
        var label = new SceneObject("text").Add<Label>();
        (label.Text, slot.VisualComponent, slot.SetterFunctionName) = ("before", label.Object, way);
        // The number does not fit into 32 bits, so a setter that narrowed it to an int could not
        // show all 13 digits.
        slot.Set([1234567890123L, "wuhun"]);
        Assert.Equal(shown, label.Text);
        if (way == "InitSetter") game.TakeErrors();
    }

    /// <summary>Opening the window must not change a percentage that the player has not touched.</summary>
    [Fact]
    public void Every_percentage_survives_the_conversion_to_a_slider_value()
    {
        // The division by 99 is rounded to a float, so a conversion that cut off the fraction
        // could return one less than the original share. The range ends at 99, which corresponds
        // to a slider value of 1.
        for (var share = 1; share <= 99; share++) Assert.Equal(share, UITakeMedicine.ToSetting(share / 99f));
    }
}
