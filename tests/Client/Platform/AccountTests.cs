using System.Text.Json.Nodes;
using ClientTests.Net;
using Connection;
using Engine;

/// <summary>Tests for the responses of the account platform, and for the login that follows to a server.</summary>
public sealed class AccountTests : IDisposable
{
    const string Game = "10.0.0.1", Gate = "10.0.0.100";

    readonly GameFixture world = new();
    readonly PhoneRecorder phone = new();
    readonly List<string> log = [];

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
        Log.Received -= Listen;
        world.Dispose();
    }

    void Listen(string text, string trace, LogKind kind) => log.Add(text);

    static void Answer(int code, string message = "", object? data = null) => SDKCallback.Instance().onResult(new JsonObject
    {
        ["state_code"] = code, ["message"] = message, ["data"] = System.Text.Json.JsonSerializer.SerializeToNode(data),
    }.ToJsonString());

    static readonly object identity = new { validateInfo = "whisper", opcode = "hush", channel_id = "7" };

    int Told(string call) => phone.Calls.Count(c => c.Contains(call));

    [Fact]
    public void A_token_comes_from_the_platform_and_never_into_the_log()
    {
        SDKCallback.Instance().TokenLogin((int)SDKCallback.CONNECT_BILLING_TYPE.FRIST_LOGIN);
        Answer(300, data: identity);
        Assert.Equal(("""{"validateInfo":"whisper"}""", "7"), (SDKCallback.Instance().token, SDKCallback.Instance().channelId));
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.True(ClientNetLogic.GetInstance().IsInGame());
        Assert.Equal(("Ann", "Ann", "1"), (SDKCallback.Instance().gameUID, PlayerPreferenceData.LastAccount, GameManager.gameManager.PlayerDataPool.GetCurrentServerID()));
        Assert.Equal((1, 1), (Told("tokenVerify(True, Ann"), Told("enterServer(1")));
        Assert.StartsWith("#0,0,", SDKCallback.LoginErrMsg);
        Assert.EndsWith($",{Game},,{Game}*", SDKCallback.LoginErrMsg);
        Assert.DoesNotContain(log, static line => line.Contains("whisper") || line.Contains("hush") || line.Contains("secret"));
    }

    [Theory]
    [InlineData(Gate, "#0,0,")]
    [InlineData("10.9.9.9", "#1,0,")]
    public void Login_servers_have_addresses_too_and_unknown_ones_are_not_called(string address, string record)
    {
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", address);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.StartsWith(record, SDKCallback.LoginErrMsg);
        Assert.Equal(record != "#0,0,", SDKCallback.Instance().isTokenNull());
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("quay", 0)]
    [InlineData("99999999999", 0)]
    [InlineData("7", 1)]
    public void Only_a_server_with_a_number_is_reported_and_the_login_goes_on(string serverId, int reports)
    {
        ConnectionLibrary.Current = new RecordedLibrary { ServerId = serverId };
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.Equal((reports, true), (Told("enterServer("), ClientNetLogic.GetInstance().IsInGame()));
        Assert.Equal(SDKCallback.CONNECT_GAMESERVER_TYPE.UNKNOWN, SDKCallback.m_ConnectServer);
    }

    /// <summary>A second login would give up the player's place on the server. The button works again only if the characters never arrive.</summary>
    [Fact]
    public void The_login_button_does_nothing_while_the_characters_load()
    {
        SDKCallback.Instance().token = "x";
        var window = new SceneObject("login").Add<ServerTopWindow>();
        (window.CurServerIp, window.isCGPlayOver) = (Game, true);
        window.OnBtnOkClick();
        Assert.True(world.StepUntil(() => Told("tokenVerify(True") == 1), "The player is not logged in.");
        window.OnBtnOkClick();
        world.Step(100);
        Assert.Equal(1, Told("tokenVerify(True"));
        world.Step(200);
        window.OnBtnOkClick();
        Assert.True(world.StepUntil(() => Told("tokenVerify(True") == 2), "The button never works again.");
    }

    [Fact]
    public void A_wrong_password_costs_the_token()
    {
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "secret", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        ClientNetMng.SendLeaveGame();
        SDKCallback.Instance().token = "x";
        SDKCallback.Instance().Login("Ann", "wrong", Game);
        SDKCallback.Instance().LoginAndShowMessage();
        Assert.StartsWith("#-103,", SDKCallback.LoginErrMsg);
        Assert.True(SDKCallback.Instance().isTokenNull());
        Assert.Equal("secret", PlayerPreferenceData.LastPsw);
    }

    [Theory]
    [InlineData("nonsense")]
    [InlineData("[]")]
    [InlineData("{}")]
    [InlineData("""{"state_code": "300"}""")]
    [InlineData("""{"state_code": 300, "data": {}}""")]
    [InlineData("""{"state_code": 1101, "data": "x"}""")]
    [InlineData("""{"state_code": 300, "state_code": "300"}""")]
    public void Answers_that_make_no_sense_change_nothing(string answer)
    {
        SDKCallback.Instance().onResult(answer);
        Assert.True(SDKCallback.Instance().isTokenNull());
        Assert.Null(LoginData.serverRegionData);
    }

    [Theory]
    [InlineData("nonsense")]
    [InlineData("{}")]
    [InlineData("""{"state_code": 1101, "data": {}}""")]
    public void Whoever_asks_for_the_host_hears_of_senseless_answers(string answer)
    {
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(0, Told("showToast("));
            SDKCallback.Instance().GetHost();
            SDKCallback.Instance().onResult(answer);
        }
        Assert.Equal(1, Told("showToast("));
    }

    [Fact]
    public void What_the_platform_logs_is_masked()
    {
        SDKCallback.Instance().LogCallback("""{"list": [{"validateInfo": "whisper", "name": "Ann"}]}""");
        SDKCallback.Instance().LogCallback("whisper");
        Assert.Contains(log, static line => line.Contains("Ann"));
        Assert.DoesNotContain(log, static line => line.Contains("whisper"));
    }

    [Fact]
    public void A_refused_camera_is_told_twice()
    {
        Answer(1203, "no", new { denied = new[] { "android.permission.CAMERA" } });
        Assert.Equal(2, Told("showToast(no)"));
        Answer(1203, "never", new { denied = new[] { "android.permission.RECORD_AUDIO" } });
        Assert.Equal(1, Told("showToast(never)"));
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
        Assert.Equal(["10030", "10000", "10112"], phone.Calls.Select(static call => call[^6..^1]));
    }
}
