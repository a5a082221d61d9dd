/*
 * Checks the controls for entering numbers: the buttons for plus and minus, the placing of number
 * pad and tip, and the limits of a counter. The two PlaceBeside methods are plain calculations,
 * while the choosers and the counter need a running game fixture. Choosers made here run from 1 to
 * 45.
 */
using Engine;

public sealed class NumberEntryTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Plus goes to a multiple and does not simply add: 1 becomes 10, not 11. From 40 it stops at
    /// the maximum of 45.
    /// </summary>
    [Theory]
    [InlineData(10, 1, 10)]
    [InlineData(10, 10, 20)]
    [InlineData(10, 40, 45)]
    [InlineData(1, 1, 2)]
    public void Plus_jumps_to_the_next_multiple_of_the_step(int step, int from, int to) => Assert.Equal(to, Chooser(step).NextAbove(from));

    /// <summary>
    /// From 5 the next multiple would be 0, so it stops at the minimum of 1. Only from there does
    /// it wrap to 45.
    /// </summary>
    [Theory]
    [InlineData(10, 45, 40)]
    [InlineData(10, 20, 10)]
    [InlineData(10, 5, 1)]
    [InlineData(10, 1, 45)]
    public void Minus_jumps_to_the_previous_multiple_and_wraps_around(int step, int from, int to) => Assert.Equal(to, Chooser(step).NextBelow(from));

    /// <summary>The number changes every 0.1 s while the button is held down. A shorter click must also count, but only once.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(8)]
    public void Every_click_on_plus_counts_once(int framesHeld)
    {
        var chooser = Chooser(1);
        chooser.inputNum = new SceneObject("input").Add<WidgetKit.InputField>();
        chooser.inputNum.Value = "1";
        game.Step(1, 0.01f);
        for (var i = 0; i < 3; i++)
        {
            chooser.AddOnPress();
            game.Step(framesHeld, 0.01f);
            chooser.AddOnRelease();
            // These 0.2 s would reveal a repetition that goes on after the release.
            game.Step(20, 0.01f);
        }
        Assert.Equal("4", chooser.inputNum.Value);
    }

    static NumChooseController Chooser(int step)
    {
        var chooser = new SceneObject("chooser").Add<NumChooseController>();
        (chooser.m_minValue, chooser.m_maxValue, chooser.m_stepValue) = (1, 45, step);
        return chooser;
    }

    // Labels in the centre and near each edge of a screen that is 1280 pixels wide, and a pad that is too wide.
    [Theory]
    [InlineData(640f, 200f, 470f)]
    [InlineData(100f, 200f, 270f)]
    [InlineData(255f, 200f, 100f)]
    [InlineData(640f, 700f, null)]
    public void The_number_pad_opens_beside_its_label(float label, float pad, float? x) => Assert.Equal(x, NumPadManager.PlaceBeside(label, 50f, pad, 1280f, 20f));

    /// <summary>
    /// The tip is 400 wide and begins or ends at the anchor: 100 + 200 = 300, or 1000 - 200 = 800.
    /// The space beside it must fit as well, and 1000 - 400 - 700 is below zero.
    /// </summary>
    [Theory]
    [InlineData(100f, 126f, 300f)]
    [InlineData(1000f, 126f, 800f)]
    [InlineData(1000f, 700f, null)]
    public void A_tip_opens_where_there_is_space(float anchor, float beside, float? x) => Assert.Equal(x, ToolTipsManager.PlaceBeside(anchor, 1280f, 400f, beside));

    [Fact]
    public void A_counter_stays_within_its_limits()
    {
        var counter = new SceneObject("counter").Add<UINumberCounter>();
        var answer = 0;
        // With fewer than ten arguments, string.Format throws on "{9}", so the counter must cope
        // with such a text.
        counter.SetUp(int.MaxValue, 2_000_000_000, num => answer = (int)num, null, "", "{0} coins {9}", 2f, "");
        counter.OnAdd();
        // Another 2,000,000,000 would make 4,000,000,000, which does not fit into an int. The
        // number must stay where it is.
        counter.OnAdd();
        counter.OnOKClick();
        Assert.Equal(2_000_000_000, answer);
        counter.OnSub();
        Assert.Equal(0, counter.CurrentNumber);
    }
}
