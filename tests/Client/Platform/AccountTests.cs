/*
 * Drives the account platform's callback object through its JSON responses and then through the
 * login to a game server. Answer feeds a response to SDKCallback as the platform would, Login
 * stores the name, password and address, and LoginAndShowMessage carries out the attempt. The
 * tests read the outcome from three places: the state of the SDKCallback singleton, the calls that
 * the phone recorder has collected, and the texts gathered from the log. The server lists filled
 * in the constructor decide which addresses count as known.
 */
using System.Text.Json.Nodes;
using ClientTests.Net;
using Connection;
using Engine;

/// <summary>Tests for the responses of the account platform, and for the subsequent login to a server.</summary>
public sealed class AccountTests : IDisposable
{
    const string Game = "10.0.0.1", Gate = "10.0.0.100";

    readonly GameFixture world = new();
    readonly PhoneRecorder phone = new();
    readonly List<string> log = [];

    /// <summary>
    /// The recorder and the log listener are attached before a test acts, so they also catch its
    /// first call. Server 1 is a game server and server 100 a login server, and the tests rely on
    /// their different addresses.
    /// </summary>
    public AccountTests()
    {
        PhoneCalls.Recorder = phone;
        Log.Received += Listen;
        LoginData.serverListData.Add(new LoginData.ServerListData("1", "Quay", Game, "3100", "2", "1", "1", "", "0"));
        LoginData.loginserverListData.Add(new LoginData.ServerListData("100", "Gate", Gate, "3101", "2", "1", "100", "", "0"));
        LoginData.loginServerData = LoginData.loginserverListData[0];
    }

    public void Dispose()
    {
        // The event belongs to the static Log, so a handler left attached would keep this instance
        // alive and go on collecting texts from later tests.
        Log.Received -= Listen;
        world.Dispose();
    }

    void Listen(string text, string trace, LogKind kind) => log.Add(text);

    static void Answer(int code, string message = "", object? data = null) => SDKCallback.Instance().onResult(new JsonObject
    {
        ["state_code"] = code, ["message"] = message, ["data"] = System.Text.Json.JsonSerializer.SerializeToNode(data),
    }.ToJsonString());

    static readonly object identity = new { validateInfo = "whisper", opcode = "hush", channel_id = "7" };

    /// <summary>
    /// Matches by substring, so a test can count calls by method name alone or narrow them down by
    /// the first arguments.
    /// </summary>
    int CallsOf(string call) => phone.Calls.Count(c => c.Contains(call));

    [Fact]
    public void The_platform_token_is_received_and_never_logged()
    {
        SDKCallback.Instance().TokenLogin((int)SDKCallback.CONNECT_BILLING_TYPE.FRIST_LOGIN);
        Answer(300, data: identity);
        // The token is a JSON object rebuilt from validateInfo alone: opcode is dropped and
        // channel_id goes to a property of its own.
        Assert.Equal(("""{"validateInfo":"whisper"}""", "7"), (SDKCallback.Instance().token, SDKCallback.Instance().channelId));
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.True(ClientNetLogic.GetInstance().IsInGame());
        Assert.Equal(("Ann", "Ann", "1"), (SDKCallback.Instance().gameUID, PlayerPreferenceData.LastAccount, GameManager.gameManager.PlayerDataPool.GetCurrentServerID()));
        Assert.Equal((1, 1), (CallsOf("tokenVerify(True, Ann"), CallsOf("enterServer(1")));
        Assert.StartsWith("#0,0,", SDKCallback.LoginErrMsg);
        Assert.EndsWith($",{Game},,{Game}*", SDKCallback.LoginErrMsg);
        Assert.DoesNotContain(log, static line => line.Contains("whisper") || line.Contains("hush") || line.Contains("secret"));
    }

    /// <summary>
    /// The gate is found in the list of login servers, so the record begins with 0 and the token is
    /// kept. The unlisted address gives 1 and clears the token, which forces a new platform login.
    /// </summary>
    [Theory]
    [InlineData(Gate, "#0,0,")]
    [InlineData("10.9.9.9", "#1,0,")]
    public void Login_servers_are_accepted_and_unknown_addresses_are_rejected(string address, string record)
    {
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", address);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.StartsWith(record, SDKCallback.LoginErrMsg);
        Assert.Equal(record != "#0,0,", SDKCallback.Instance().isTokenNull());
    }

    /// <summary>
    /// A server id is reported only if it can be read as a number in range: 99999999999 exceeds a
    /// 32-bit integer and is skipped like text. The missing report must not stop the login, so the
    /// player is in the game in all four cases.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("quay", 0)]
    [InlineData("99999999999", 0)]
    [InlineData("7", 1)]
    public void Only_numeric_server_ids_are_reported_and_the_login_continues(string serverId, int reports)
    {
        ConnectionLibrary.Current = new RecordedLibrary { ServerId = serverId };
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.Equal((reports, true), (CallsOf("enterServer("), ClientNetLogic.GetInstance().IsInGame()));
        Assert.Equal(SDKCallback.CONNECT_GAMESERVER_TYPE.UNKNOWN, SDKCallback.m_ConnectServer);
    }

    /// <summary>
    /// A second login would close the connection of the first one. If the characters do not arrive, the button is enabled again after a while.
    /// </summary>
    [Fact]
    public void The_login_button_is_disabled_while_the_characters_load()
    {
        SDKCallback.Instance().token = "x";
        var window = new SceneObject("login").Add<ServerTopWindow>();
        (window.CurServerIp, window.isCGPlayOver) = (Game, true);
        window.OnBtnOkClick();
        Assert.True(world.StepUntil(() => CallsOf("tokenVerify(True") == 1), "The player is not logged in.");
        window.OnBtnOkClick();
        // The second click still has no effect 100 steps later. After 200 more the third click has
        // to work, because a click on a disabled button would be lost and the wait below would run
        // out.
        world.Step(100);
        Assert.Equal(1, CallsOf("tokenVerify(True"));
        world.Step(200);
        window.OnBtnOkClick();
        Assert.True(world.StepUntil(() => CallsOf("tokenVerify(True") == 2), "The button stays disabled.");
    }

    [Fact]
    public void A_wrong_password_clears_the_token()
    {
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        ClientNetMng.SendLeaveGame();
        // Setting the token again ensures that the null at the end is caused by the rejected login
        // and not by the earlier one.
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "wrong", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.StartsWith("#-103,", SDKCallback.LoginErrMsg);
        Assert.True(SDKCallback.Instance().isTokenNull());
        // The rejected password must not replace the one stored by the successful login.
        Assert.Equal("secret", PlayerPreferenceData.LastPsw);
    }

    /// <summary>
    /// The cases cover text that is not JSON, an array instead of an object, a missing code, a code
    /// given as a string, data that is empty or of the wrong type, and a repeated key. None of them
    /// may throw or set any state.
    /// </summary>
    [Theory]
    [InlineData("nonsense")]
    [InlineData("[]")]
    [InlineData("{}")]
    [InlineData("""{"state_code": "300"}""")]
    [InlineData("""{"state_code": 300, "data": {}}""")]
    [InlineData("""{"state_code": 1101, "data": "x"}""")]
    [InlineData("""{"state_code": 300, "state_code": "300"}""")]
    public void Invalid_platform_responses_change_nothing(string answer)
    {
        SDKCallback.Instance().onResult(answer);
        Assert.True(SDKCallback.Instance().isTokenNull());
        Assert.Null(LoginData.serverRegionData);
    }

    [Theory]
    [InlineData("nonsense")]
    [InlineData("{}")]
    [InlineData("""{"state_code": 1101, "data": {}}""")]
    public void Invalid_host_responses_cause_a_notice_after_three_attempts(string answer)
    {
        for (var i = 0; i < 3; i++)
        {
            // Checked before each attempt, so the notice can only come from the third answer and
            // not from an earlier one.
            Assert.Equal(0, CallsOf("showToast("));
            SDKCallback.Instance().GetHost();
            SDKCallback.Instance().onResult(answer);
        }
        Assert.Equal(1, CallsOf("showToast("));
    }

    [Fact]
    public void Secrets_in_platform_logs_are_masked()
    {
        SDKCallback.Instance().LogCallback("""{"list": [{"validateInfo": "whisper", "name": "Ann"}]}""");
        // Text that cannot be parsed has no field names to mask by, so it must not reach the log
        // as it is.
        SDKCallback.Instance().LogCallback("whisper");
        Assert.Contains(log, static line => line.Contains("Ann"));
        Assert.DoesNotContain(log, static line => line.Contains("whisper"));
    }

    [Fact]
    public void A_denied_camera_permission_is_reported_twice()
    {
        Answer(1203, "no", new { denied = new[] { "android.permission.CAMERA" } });
        Assert.Equal(2, CallsOf("showToast(no)"));
        // The number of notices depends on the permission: a denied microphone gives one where the
        // camera gives two.
        Answer(1203, "never", new { denied = new[] { "android.permission.RECORD_AUDIO" } });
        Assert.Equal(1, CallsOf("showToast(never)"));
        Answer(700, "unknown");
        Assert.Equal(["unknown"], world.TakeErrors());
    }

    [Fact]
    public void Milestones_are_reported_by_number_or_name()
    {
        var platform = SDKCallback.Instance();
        platform.gameEventWithSymbol("LoginSuccess");
        platform.gameEventWithSymbol("loginsuccess");
        platform.gameEvent((UserBehaviorDefine.EnumIndex)112);
        // The five characters before the closing bracket are the reported number, which is 10000
        // plus the index: 112 becomes 10112. Names are matched by case, so LoginSuccess gives
        // 10030 while the lower-case spelling falls back to 10000.
        Assert.Equal(["10030", "10000", "10112"], phone.Calls.Select(static call => call[^6..^1]));
    }
}
