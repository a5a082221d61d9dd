/*
 * Checks how server lists, server addresses and character names are read, without starting the
 * game. Entry and List build the JSON that ReadServerList sorts into the static lists of
 * LoginData, and the tests compare those lists or the server suggested from them.
 */
using Engine;

public sealed class ServerDataTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The text in more is inserted before the closing brace, so it has to begin with a comma.
    /// </summary>
    static string Entry(int id, int status = 2, int recommend = 0, string more = "") =>
        $$"""{"boNo": {{id}}, "serverName": "S{{id}}", "ip1": "10.0.0.{{id}}", "port1": "3100", "ip2": "", "port2": "0", "status": {{status}}, "recommend": {{recommend}}, "serverId": "{{id}}"{{more}}}""";

    static string List(params string[] entries) => $"[{string.Join(',', entries)}]";

    /// <summary>
    /// Numbers 100 to 199 are login servers and keep their order, while the others are game servers
    /// in reverse order. The result is true only if both kinds are present. Unusable entries are
    /// skipped, as is the one with status 1, and a repeated boNo counts with its last value.
    /// </summary>
    public static TheoryData<string, bool, string> Lists => new()
    {
        { List(Entry(1), Entry(100), Entry(2), Entry(199), Entry(200)), true, "200 2 1 | 100 199" },
        { List(Entry(1), Entry(100, status: 1)), false, "1 | " },
        { List(Entry(100)), false, " | 100" },
        { List("""{"boNo": "3"}""", "null", Entry(1), Entry(100)), true, "1 | 100" },
        { List(Entry(1, more: """, "boNo": 5, "serverName": "\ud83d", "\ud83d": 0"""), Entry(100)), true, "5 | 100" },
        { "{}", false, " | " },
        { "nonsense", false, " | " },
    };

    [Theory]
    [MemberData(nameof(Lists))]
    public void Login_servers_are_separated_from_game_servers(string list, bool fits, string expected)
    {
        Assert.Equal(fits, LoginUILogic.ReadServerList(list));
        Assert.Equal(expected, $"{Ids(LoginData.serverListData)} | {Ids(LoginData.loginserverListData)}");
    }

    static string Ids(List<LoginData.ServerListData> servers) => string.Join(' ', servers.Select(static s => s.m_id));

    /// <summary>
    /// Without a last server, both 3 and 4 are recommended. The list is stored in reverse, so 4
    /// comes first and is chosen.
    /// </summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(-1, 4)]
    public void The_last_server_is_suggested_or_else_a_recommended_one(int last, int expected)
    {
        LoginUILogic.ReadServerList(List(Entry(1), Entry(2), Entry(3, recommend: 1), Entry(4, recommend: 1), Entry(100)));
        PlayerPreferenceData.LastServer = last;
        Assert.Equal(expected, LoginData.GetRecommandServerID());
    }

    /// <summary>
    /// A semicolon separates the two addresses. A third part is ignored, and null gives two empty
    /// texts.
    /// </summary>
    [Theory]
    [InlineData("a", "a", "")]
    [InlineData("a;b;c", "a", "b")]
    [InlineData(null, "", "")]
    public void An_address_can_contain_a_fallback(string? value, string first, string second)
    {
        var region = new LoginData.ServerRegionData("h", "1", 0, value, value);
        Assert.Equal((first, second, first, second), (region.resource_url, region.resource_secondUrl, region.serverlist_url, region.serverlist_url_tx));
    }

    /// <summary>
    /// Six characters fit and seven give 2, counted in letters and not bytes, as the Polish name
    /// shows. The length is checked before the content: "badword" gives 2, although it contains the
    /// filtered "bad", while "abad" gives 3.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("\0", 1)]
    [InlineData("Willow", 0)]
    [InlineData("Willows", 2)]
    [InlineData("夜里起风了吗", 0)]
    [InlineData("Żółćęń", 0)]
    [InlineData("Żółćęńx", 2)]
    [InlineData("a b", 3)]
    [InlineData("a\u200bb", 3)]
    [InlineData("☕", 3)]
    [InlineData("\u3164", 3)] // An invisible letter.
    [InlineData("שלום", 3)] // The fonts do not include these letters.
    [InlineData("등불", 0)]
    [InlineData("a*b", 3)]
    [InlineData("灯😀", 3)]
    [InlineData("badword", 2)]
    [InlineData("abad", 3)]
    public void Character_names_are_validated(string name, int fault)
    {
        world.Tables["StrFilter"] = """[{"Id": 1, "SzString": "bad", "Type": [true, true]}]""";
        Assert.Equal(fault, RoleCreateController.CheckName(name));
    }
}
