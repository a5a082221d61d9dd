/*
 * Checks which text the notice handlers produce and where it appears. The constructor replaces the
 * Lua notice functions with ones that append each text in brackets to one global string, and Said
 * reads that string back. A missing, repeated or misdirected notice therefore changes the compared
 * string. The dictionary rows are worded differently, so the result also shows which row was used.
 */
using Google.Protobuf;
using SPacket.SocketInstance;

public sealed class NoticeTests : IDisposable
{
    readonly GameFixture game = new(new()
    {
        ["StrDictionary"] = """
            [{ "Id": 1, "StrDictionary": "{0} of {1}" }, { "Id": 5341, "StrDictionary": "{0} exp" }, { "Id": 7850, "StrDictionary": "{0} exp, {1} more" },
            { "Id": 14935, "StrDictionary": "{0} exp, {1} less, {2} yours" }, { "Id": 5338, "StrDictionary": "{0} coins" }]
            """,
        ["ServerExpBuff"] = """[{ "Id": 1, "ExpAddValue": 200 }, { "Id": 2, "ExpAddValue": 50 }, { "Id": 3, "ExpAddValue": 0 }]""",
    });

    public NoticeTests()
    {
        ClientNetMng.GetInstance().CreateMainClientCI();
        // Rolling notices get the prefix "rolls ", which separates them from those in the centre.
        // Their functions take the text as first argument, while the others receive the table
        // before it.
        LuaManager.GetInstance().DoString("""
            said = ""
            local function say(text) said = said .. "[" .. text .. "]" end
            UICenterNoticeLogic = { AddStrNotice = function(_, text) say(text) end, AddTypeNotice = function() end }
            KRRollNotice = { AddNoticeForCS = function(text) say("rolls " .. text) end, AddNoticeStrForCS = function(text) say("rolls " .. text) end }
            function OnEvent(_, args) say(args[1]) end
            """);
    }

    public void Dispose() => game.Dispose();

    static string Said => LuaManager.GetInstance().DoString<string>("return said")!;
    /// <summary>
    /// Null stays null, so the caller can leave the field out of the packet instead of sending an
    /// empty text.
    /// </summary>
    static ByteString? Text(string? text) => text is null ? null : ByteString.CopyFrom(ConverUtil.utf8ToGbkString(text));

    /// <summary>
    /// Type 1 goes to the centre, type 2 to the rolling notice and type 0 nowhere. With ID 1 the
    /// strings fill "{0} of {1}"; without an ID the first string is itself the text.
    /// </summary>
    [Theory]
    [InlineData(1, 1, "one", "many", "[one of many]")]
    [InlineData(2, 1, "one", "many", "[rolls one of many]")]
    [InlineData(1, null, "plain", null, "[plain]")]
    [InlineData(2, null, "plain", null, "[rolls plain]")]
    [InlineData(0, null, "plain", null, "")]
    [InlineData(1, null, null, null, "")]
    [InlineData(1, null, "#", null, "[#]")]
    public void A_notice_is_shown_in_the_right_place(int type, int? id, string? first, string? second, string shown)
    {
        var notice = new GC_Notice { NType = type };
        if (id is { } known) notice.NNoticeID = known;
        if (Text(first) is { } one) notice.SzStr = one;
        if (Text(second) is { } two) notice.SzStrEx1 = two;
        new GC_NOTICEHandler().Execute(notice);
        Assert.Equal(shown, Said);
    }

    /// <param name="type">0 for money, 1 for experience.</param>
    /// <param name="rate">The row of the server's experience rate, which is 200%, 50% or not set.</param>
    /// <param name="kind">1 if the player's own experience bonus is mentioned.</param>
    [Theory]
    [InlineData(0, 0, 0, 90, "[90 coins]")]
    [InlineData(1, 3, 0, 90, "[90 exp]")]
    [InlineData(1, 1, 0, 90, "[90 exp, 45 more]")]
    [InlineData(1, 2, 1, 90, "[90 exp, 90 less, 15 yours]")]
    [InlineData(0, 0, 0, 0, "")]
    public void Received_money_and_experience_are_reported_in_the_chat(uint type, uint rate, uint kind, ulong number, string told)
    {
        // The number already includes the server's rate. At 200%, 90 contain a base of 45, so 45
        // are more; at 50% the base is 180, so 90 are less. Row 3 has the rate 0 and gets the
        // plain text, and a number of 0 is not reported.
        new GC_ADDPIC_NOTICEHandler().Execute(new GC_AddPic_Notice { NType = type, NNums = number, NChatType = 5, NExpBuffID = rate, ExpBuffType = kind });
        Assert.Equal(told, Said);
    }
}
