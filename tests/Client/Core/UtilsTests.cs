/*
 * Checks static helpers for numbers, text, levels, directions, activity hours and GBK strings
 * against fixed answers. The field `world` supplies a few small tables; xunit builds a new
 * instance for each case, so a case starts with its own fixture and Dispose ends it. Many helpers
 * share one list of answers and functions, which a single theory calls and compares. Cases about
 * logged errors, exceptions, the server time or saved data have tests of their own.
 */
using Engine;
using GCGame;

public sealed class UtilsTests : IDisposable
{
    /// <summary>
    /// StrFilter repeats Id 1, and since "never" must not be found, the first row of a key wins.
    /// The "x" in the combination "1*x*5" is skipped, which leaves professions 1 and 5. Scene 58
    /// has a plain row like scene 2, yet it must not be a transfer target. In ActiveTime, "&amp;"
    /// separates periods and "*" separates start from end.
    /// </summary>
    readonly GameFixture world = new(new()
    {
        ["StrDictionary"] = """
            [{"Id":2224,"StrDictionary":"{0}w"},{"Id":5392,"StrDictionary":"L{0}"},{"Id":5393,"StrDictionary":"R{0}L{1}"},
             {"Id":5222,"StrDictionary":"L{0}"},{"Id":5133,"StrDictionary":"R{0}L{1}"},{"Id":9949,"StrDictionary":"none"},{"Id":1180,"StrDictionary":"guard"}]
            """,
        ["StrFilter"] = """
            [{"Id":1,"SzString":"bad","Type":[true,true]},{"Id":1,"SzString":"never","Type":[true,true]},
             {"Id":2,"SzString":"king","Type":[false,true]},{"Id":3,"SzString":"*a","Type":[true]}]
            """,
        ["PlayerCombination"] = """[{"Id":1,"Combination":"1*x*5","Display":"swords"}]""",
        ["SceneInfo"] = """[{"Id":58},{"Id":2},{"Id":3,"ScnNum":2},{"Id":4,"CannotGoOutScnFromClient":1,"CannotGoInScnFromClient":1}]""",
        ["ActiveValue"] = """[{"Id":1,"ActiveWeek":[4],"ActiveTime":"10:00*12:00&x*y&19:30*21:00"},{"Id":2,"ActiveWeek":[4],"ActiveTime":"-1"},{"Id":3,"ActiveWeek":[4]}]""",
    }, start: false);

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The second value is a function because xunit reads this static property before it creates
    /// the instance, so a direct call would run without the tables. Digit positions count from the
    /// right, starting at 0: in 123456, two digits from position 2 are 34, and setting them to 78
    /// gives 127856. A value that does not fit leaves the number alone, such as 100 in two digits.
    /// Server ticks are seconds shown eight hours ahead of UTC, so 57600 (16 hours) is already 2
    /// January.
    /// </summary>
    public static TheoryData<object?, Func<object?>> Answers => new()
    {
        { "999999", () => Utils.ConvertLargeNumToString(999_999) },
        { "123w", () => Utils.ConvertLargeNumToString(1_234_567) },
        { "10w", () => Utils.ConvertLargeNumToString_10w(100_000) },
        { "L100", () => Utils.GetLevelName(100) },
        { "R1L1", () => Utils.GetLevelName(101) },
        { "L-3", () => Utils.GetLevelName(-3) },
        { "R2L50", () => GlobalFunction.GetRevivalLevel(250) },
        { "00:00:00", () => Utils.GetTimeDiffFormatString(-5) },
        { "01:01:01", () => Utils.GetTimeDiffFormatString(3661) },
        { "100:00:00", () => Utils.GetTimeDiffFormatString(360_000) },
        { "bad", () => Utils.GetStrFilter("a bad king", 1) },
        { null, () => Utils.GetStrFilter("never", 1) },
        { null, () => Utils.GetStrFilter("bad", 2) },
        { "** king", () => Utils.StrFilter_Chat("badbad king") },
        // The masked word is "*a". Its replacement "*" forms the same word again with the next "a". Masking stops after 20 rounds.
        { "*" + new string('a', 10), () => Utils.StrFilter_Mail("*" + new string('a', 30)) },
        { 4, () => Utils.GetStrCharNum("ab字") },
        { 3, () => Utils.GetStrTextNum("abc字") },
        { 4, () => Utils.GetCharaterCount("ab") },
        { false, () => Utils.IsChineseCharater("字a") },
        { "1||x|--", () => string.Join("|", Utils.MySplit("1,,x,", ["int", "String", "int", "int"], ",")!) },
        { "1|b", () => string.Join("|", Utils.MySplit("1::b", ["int", "int"], "::")!) },
        { true, () => Utils.MySplit("1", ["int", "int"], ",")![1] == null },
        { "bc", () => Utils.Substring("abc", 1, 2) },
        { "", () => Utils.Substring("abc", 2, 2) },
        { "a||b", () => string.Join("|", Utils.GetStringArray("[aXxb]", 1, "x")) },
        { true, () => Utils.GetColorByString("[00FF80]") == Utils.GetColorByString("00ff80") },
        { Colour.Black, () => Utils.GetColorByString("abc") },
        { "#FF7F00FF;", () => Utils.Converter.Color2Str(new Colour(1f, 0.5f, 0f), "#", ";", true) },
        { 34, () => Utils.GetIntNumber(123_456, 2, 2) },
        { -1, () => Utils.GetIntNumber(1, 10, 1) },
        { 127_856, () => SetDigits(123_456, 2, 2, 78) },
        { 5, () => SetDigits(5, 0, 2, 100) },
        { 5, () => SetDigits(5, 9, 2, 1) },
        { 5, () => SetDigits(5, 9, 1, 9) },
        { "1234", () => Utils.Text.BytesToString([1, 23, 4], 0, 100) },
        { """{"a":[2.5,null,true],"b":"A"}""", () => JsonText.Read("""{"a": 1, "\ud83d": 1, "a": [2.5, "\ude00!", true], "b": "\u0041"}""")!.ToJsonString() },
        { "", () => Utils.Text.BytesToString([1, 2, 3], 2, 2) },
        { "a**b".Split('*').Length, () => GlobalFunction.StringToStringArray("a**b", "*x")!.Length },
        { null, () => GlobalFunction.StringToStringArray("a", "") },
        { (13, 13, 3), () => (Utils.GetProfessionID(13), Utils.GetProfessionID(97), Utils.GetProfessionID(1)) },
        { "guard", () => Utils.GetProfession(1) },
        { "none", () => Utils.GetProfessionNameForEquipItem(0) },
        { "swords", () => Utils.GetProfessionNameForEquipItem(1) },
        { (true, true, false, true), () => (Utils.CanBeUsedForProfession(0, 9), Utils.CanBeUsedForProfession(1, 5), Utils.CanBeUsedForProfession(1, 2), GlobalFunction.IsMale(0)) },
        { (false, true, false, false), () => (Utils.IsSceneCanTransfer(58), Utils.IsSceneCanTransfer(2), Utils.IsSceneCanTransfer(3), Utils.IsSceneCanTransfer(4)) },
        { (true, false, false), () => (Utils.IsSceneCanChange(-1), Utils.IsSceneCanChange(4), Utils.IsSceneCanChange(9)) },
        { "12.5%", () => GlobalFunction.GetAtbDataStr(1, 125, true) },
        { true, () => GlobalFunction.GetAtbName(GlobalDefine.CharAtb.ChgAtb_Level, false) == Captions.Of("未知屬性") },
        { "1970.1.1", () => GlobalFunction.ServerTickToTime(0) },
        { "1970.1.2", () => GlobalFunction.ServerTickToTime(57_600) },
        { "1970*1*1*8*0*0", () => GlobalFunction.ServerTickToDayTime(0) },
        { "4", () => GlobalFunction.ServerTickToDayInWeek(0) },
        { (0, 80, 300, 0), () => (Member(0), Member(1), Member(9), Member(10)) },
    };

    /// <summary>
    /// Level 1 gives 80 and level 9 gives 300, while 0 and 10 lie outside the range and give 0.
    /// </summary>
    static int Member(int level) => Games.GlobeDefine.GlobeVar.GetGuildMemberMax(level);

    /// <summary>
    /// Wraps the ref parameter, so that an entry in Answers can make the call in one expression and
    /// get the changed number.
    /// </summary>
    static int SetDigits(int number, int start, int length, int value)
    {
        Utils.SetIntNumber(ref number, start, length, value);
        return number;
    }

    [Theory]
    [MemberData(nameof(Answers))]
    public void Helper_functions_return_the_expected_values(object? answer, Func<object?> question) => Assert.Equal(answer, question());

    [Theory]
    [InlineData(15, "GetProfessionID Invalid AttrID 15")]
    [InlineData(84, "GetProfessionID Invalid AttrID 84")]
    public void An_unknown_role_has_no_profession(int role, string complaint)
    {
        Assert.Equal(0, Utils.GetProfessionID(role));
        Assert.Equal([complaint], world.TakeErrors());
    }

    /// <summary>
    /// The nested repeats can split 60 letters in exponentially many ways before the "!" rules out
    /// a match, so the call must end by its regex timeout. ThrowsAny also accepts subclasses such
    /// as RegexMatchTimeoutException.
    /// </summary>
    [Fact]
    public void A_slow_pattern_times_out() =>
        Assert.ThrowsAny<TimeoutException>(() => Utils.GetStringArray("[" + new string('a', 60) + "!]", 1, "^(a+)+$"));

    /// <summary>
    /// Yaw in degrees is 90 minus the server angle, which is in radians: 0 gives 90, and a quarter
    /// turn gives 0.
    /// </summary>
    [Theory]
    [InlineData(0f, 90f)]
    [InlineData(1.5707964f, 0f)]
    public void Server_directions_are_converted_to_yaw_and_back(float server, float yaw)
    {
        Assert.Equal(yaw, Utils.DirServerToClient(server).Euler.y, 3);
        Assert.Equal(server, Utils.DirClientToServer(Quaternion.FromEuler(0f, yaw, 0f)), 3);
    }

    /// <summary>
    /// Whole turns are added or removed: 7 - 2π is about 0.7168, and 13 needs two turns taken off.
    /// The ends differ: one full turn becomes 0, but minus one full turn becomes a full turn.
    /// </summary>
    [Theory]
    [InlineData(7f, 0.7168145f)]
    [InlineData(-3.1415927f, 3.1415927f)]
    [InlineData(13f, 0.433629f)]
    [InlineData(-6.2831855f, 6.2831855f)]
    [InlineData(6.2831855f, 0f)]
    public void Angles_are_normalised_to_one_turn(float angle, float expected) => Assert.Equal(expected, Utils.NormaliseDirection(angle), 4);

    /// <summary>
    /// The end of a period is exclusive, so 12:00 is closed. The malformed "x*y" must not stop the
    /// later period from being read, which 20:59 shows.
    /// </summary>
    [Theory]
    [InlineData(9, 59, false)]
    [InlineData(10, 0, true)]
    [InlineData(12, 0, false)]
    [InlineData(20, 59, true)]
    public void Activities_are_open_during_their_hours(int hour, int minute, bool open)
    {
        world.StartGame();
        // 1 January 2026 is a Thursday, which is day 4 in ActiveWeek.
        var thursday = new DateTime(2026, 1, 1, hour, minute, 0);
        GameManager.gameManager.TongMgr.Servertime = thursday;
        // Activity 2 has the time "-1" and is open at all four times. Activity 3 has no time and 4
        // has no row, so both are closed.
        Assert.Equal((open, true, false, false), (Open(1), Open(2), Open(3), Open(4)));
        GameManager.gameManager.TongMgr.Servertime = thursday.AddDays(1);
        Assert.False(Open(2));
        Assert.All(world.TakeErrors(), error => Assert.Contains("ActiveValue", error));

        static bool Open(int activity) => GlobalFunction.IsActivityBegin(activity);
    }

    [Fact]
    public void A_long_period_has_not_expired()
    {
        AIToolkit.GameTimer.instance.ServerTimeStamp = 1_780_000_000;
        Assert.False(GlobalFunction.IsOutOfTime(1_780_000_000, 5000));
        // With a period of 0 the limit is 28800 seconds, or eight hours, after the start. Exactly
        // at the limit it has not expired; one second later it has.
        Assert.False(GlobalFunction.IsOutOfTime(1_780_000_000 - 28_800, 0));
        Assert.True(GlobalFunction.IsOutOfTime(1_780_000_000 - 28_801, 0));
    }

    [Fact]
    public void Gbk_strings_end_at_their_padding_and_are_cut_between_characters()
    {
        // The text ends at the first zero, so the trailing 65 is not decoded.
        Assert.Equal("林夕", ConverUtil.gbkToUtf8String([0xC1, 0xD6, 0xCF, 0xA6, 0, 0, 65]));
        Assert.Equal([0xC1, 0xD6], ConverUtil.utf8ToGbkString("林"));
        // Letters such as ß and Ł do not exist in GBK, yet they must survive the round trip.
        Assert.Equal("Schöne Grüße, señor Łukasz", ConverUtil.gbkToUtf8String(ConverUtil.utf8ToGbkString("Schöne Grüße, señor Łukasz")));
        Assert.Empty(ConverUtil.gbkToUtf8(null));
        // 4000 characters of three UTF-8 bytes make 12000 bytes. The result stops at 10239 bytes,
        // which is 3413 whole characters.
        var cut = ConverUtil.gbkToUtf8(ConverUtil.utf8ToGbkString(new string('林', 4000)));
        Assert.Equal(10_239 / 3 * 3, cut.Length);
    }

    [Fact]
    public void The_last_login_day_is_stored_per_character()
    {
        Assert.True(Utils.IsNewDay("42"));
        Utils.SaveNewDay("42");
        Assert.False(Utils.IsNewDay("42"));
        // Moves the saved day back by one, which imitates a login on the day before without
        // changing the clock.
        ClientSaveManager.Instance().GetClentSaveDataItem("42")!.LastDayOfYear--;
        Assert.True(Utils.IsNewDay("42"));
    }
}
