/*
 * Tests the login controller and its windows one at a time, with small made-up tables and scenes
 * instead of a server and packed content. The constructor registers the scenes and the log
 * listener before it creates the controller, and the tests then step the fixture until a callback,
 * a log line or a text appears. Windows are assembled by hand with only the parts that a test
 * touches. Addresses point to local files, so a missing path stands for a failed request.
 */
using ClientTests.Net;
using Connection;
using Engine;
using WidgetKit;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>Tests for the login scene's controller without a complete launch.</summary>
public sealed class LoginSceneTests : IDisposable
{
    /// <summary>
    /// The texts are short and distinct, so a test can tell from the shown text which entry was
    /// used.
    /// </summary>
    readonly GameFixture world = new(new()
    {
        ["GameDefine"] = """[{"Id": 473, "DATA": "file:///nowhere/roles"}]""",
        ["StrDictionary"] =
        """[{"Id": 9701, "StrDictionary": "no roles"}, {"Id": 13583, "StrDictionary": "no servers"}, {"Id": 4984, "StrDictionary": "{0} {1}"}, {"Id": 4985, "StrDictionary": "title"}]""",
    });
    readonly List<string> log = [];
    readonly LoginUILogic login;

    public LoginSceneTests()
    {
        PlatformSettings.Set("HostAddress", "file:///nowhere/host");
        // For other names the source returns null, which is how "Nobody" becomes a scene that
        // cannot be loaded.
        Scenes.AddSource(static name => name is "Login_RenZu" or "Login_XianZu" or "Login_YaoZu" ? Build : null);
        Log.Received += Listen;
        login = new SceneObject("login").Add<LoginUILogic>();
    }

    public void Dispose()
    {
        Log.Received -= Listen;
        world.Dispose();
    }

    void Listen(string text, string trace, LogKind kind) => log.Add(text);

    static void Build(SceneRef scene)
    {
        // The new scene is active while its objects are created, so that they belong to it and
        // disappear with it. The scene that was active before must be restored, or later objects
        // would end up in the wrong one.
        var before = Scenes.Active;
        Scenes.SetActive(scene);
        foreach (var name in (string[])["renzu", "youxia", "xianzu", "yaozu"]) new SceneObject(name + "_xuanren_scene").Add<NewPlayerSceneInfo>();
        Scenes.SetActive(before);
    }

    /// <summary>
    /// The five extra steps after the callback give previews that are no longer needed time to
    /// unload. The result is null if there is no such preview.
    /// </summary>
    NewPlayerSceneInfo? Load(string name)
    {
        var isReady = false;
        login.StartLoadRoleChooseScene(name, _ => isReady = true);
        Assert.True(world.StepUntil(() => isReady, 60), $"{name} does not load.");
        world.Step(5);
        return login.PreviewOf(name);
    }

    [Fact]
    public void Previews_are_unloaded_with_their_scene_and_can_be_loaded_again()
    {
        LoginUILogic.maxLoadRoleSceneCount = 1;
        var first = Load("RenZu");
        Load("YouXia");
        Load("XianZu");
        Load("YaoZu");
        // The keys are in the order of loading, and with this limit the two latest previews
        // remain. Loading RenZu again therefore pushes out XianZu and leaves YaoZu and RenZu.
        Assert.Equal(["XianZu", "YaoZu"], login.m_LoginRoleInfoDic.Keys);
        Assert.True(first == null && Scenes.Get("Login_RenZu") is null);
        Assert.True(Load("RenZu") != null);
        Assert.Equal(["YaoZu", "RenZu"], login.m_LoginRoleInfoDic.Keys);
        world.TakeErrors();
    }

    [Fact]
    public void A_preview_that_cannot_be_loaded_does_not_block_others()
    {
        login.StartLoadRoleChooseScene("Nobody", null);
        Assert.True(Load("RenZu") != null);
        // An entry left here by the failed scene would mark it as still loading.
        Assert.Empty(login.isLoadingOrUnloadingList);
        Assert.Equal(["RenZu"], login.m_LoginRoleInfoDic.Keys);
        Assert.Contains("There is no scene Login_Nobody.", world.TakeErrors());
    }

    [Fact]
    public void Each_callback_receives_only_its_own_preview()
    {
        var heard = new List<string>();
        // The three requests are made without a step in between, so they are pending together. The
        // first has no callback, and its completion must not trigger those of the others.
        login.StartLoadRoleChooseScene("XianZu", null);
        login.StartLoadRoleChooseScene("RenZu", name => heard.Add("first: " + name));
        login.StartLoadRoleChooseScene("YaoZu", name => heard.Add("second: " + name));
        Assert.True(world.StepUntil(() => heard.Count > 1, 60));
        Assert.Equal(["first: RenZu", "second: YaoZu"], heard);
        world.TakeErrors();
    }

    [Fact]
    public void A_notice_appears_after_three_failed_requests_for_the_characters()
    {
        var other = Folders.Persistent + "/servers";
        File.WriteAllText(other, "[]");
        // The server list itself exists, so only the requests for the characters can fail. The log
        // must show exactly three of them before the notice appears.
        LoginData.serverRegionData = new LoginData.ServerRegionData("h", "1", 0, "", $"file://{other};file://{other}");
        AwaitNotice("no roles", () => login.StartTask(login.TryGetServerRoleList()));
        Assert.Equal(3, log.Count(static line => line.StartsWith("****wwwServerRoleList.error****")));
    }

    /// <summary>
    /// The cases are an empty list, an entry without the details of a server, and a reply that is
    /// not JSON at all. They must all end in the same notice.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("""[{"boNo": 1}]""")]
    [InlineData("<html></html>")]
    public void A_notice_appears_if_the_list_has_no_servers(string list)
    {
        var servers = Folders.Persistent + "/servers";
        File.WriteAllText(servers, list);
        LoginData.serverRegionData = new LoginData.ServerRegionData("h", "1", 0, "", "file://" + servers);
        AwaitNotice("no servers", login.SDKGetHostCallback);
    }

    void AwaitNotice(string text, Action cause)
    {
        login.m_ResDownloadTip = new SceneObject("notice") { Active = false };
        login.m_LabelResDownloadTip = new SceneObject("text").Add<Label>();
        // Starting the platform also shows notices, so wait for the last one.
        Assert.True(world.StepUntil(() => login.m_UpdateMessageType == LoginUILogic.UpdateMessageType.Notify_TVSDKGetHostFailed));
        cause();
        Assert.True(world.StepUntil(() => login.m_LabelResDownloadTip.Text == text));
        Assert.True(login.m_ResDownloadTip.Active);
    }

    [Fact]
    public void A_server_that_is_not_listed_has_no_status()
    {
        LoginData.serverListData.Add(new LoginData.ServerListData("1", "Quay", "10.0.0.1", "3100", "2", "1", "1", "", "0"));
        var window = new SceneObject("servers").Add<ServerTopWindow>();
        window.curServerState = new SceneObject("state").Add<Sprite>();
        window.m_ServerPopList = new SceneObject("choice").Add<PopupList>();
        window.serverListData = [new ServerTopWindow.ServerData("10.0.0.1", "Quay")];
        window.m_ServerPopList.Value = "Quay";
        // Selecting a listed server first gives the status a picture. Without this, the empty name
        // at the end would prove nothing, because it could have been empty from the start.
        window.PopListValueChangeHandler();
        Assert.NotEqual("", window.curServerState.SpriteName);
        window.SetServerData("10.0.0.2", "Gone");
        Assert.Equal(("10.0.0.2", "Gone", ""), (window.CurServerIp, ServerTopWindow.LoginServerName, window.curServerState.SpriteName));
    }

    /// <summary>
    /// The indices -1 and 14 select no character and 0 does. The table entry "{0} {1}" reduces the
    /// message to its two inserted values, hence "6 4". The request must be sent exactly when there
    /// is no message.
    /// </summary>
    [Theory]
    [InlineData(-1, "6 4")]
    [InlineData(14, "6 4")]
    [InlineData(0, "")]
    public void A_character_cannot_be_created_without_a_selection(int choice, string told)
    {
        var sent = new RecordedLibrary();
        ConnectionLibrary.Current = sent;
        var box = new SceneObject("box").Add<MessageBoxLogic>();
        box.labelText = new SceneObject("text").Add<Label>();
        var window = new SceneObject("creation").Add<RoleCreateController>();
        window.inputName = new SceneObject("name").Add<InputField>();
        window.inputName.Value = "Willow";
        window.m_ChooseIndex = choice;
        window.OnNameOkClick();
        Assert.Equal((told, told.Length == 0), (box.labelText.Text, sent.Calls.Any(static call => call.StartsWith("CreateReq"))));
    }

    [Theory]
    [InlineData(MessageBoxLogic.PASSWORD.INVALID, false)]
    [InlineData(MessageBoxLogic.PASSWORD.SERVER, true)]
    public void A_message_does_not_answer_the_question_below_it(MessageBoxLogic.PASSWORD asker, bool isAnswered)
    {
        var box = new SceneObject("box").Add<MessageBoxLogic>();
        var answers = 0;
        // The question opens first and the login message comes on top of it. If the asker is
        // INVALID, OK must leave the counter at 0, and if it is SERVER, OK must raise it to 1.
        MessageBoxLogic.OpenOKBox("Leave?", "", () => answers++, asker);
        box.RemoveOneBox();
        LoginMessage.ShowLoginMessageBox(1, LoginMessage.EventInvalidOperation, MESSAGEBOX_TYPE.TYPE_OK, LoginMessage.DIC_ID.TITLE);
        box.MessageBoxOK();
        Assert.Equal(isAnswered, answers == 1);
    }

    [Fact]
    public void A_missing_preview_scene_causes_a_message()
    {
        var window = new SceneObject("creation").Add<RoleCreateController>();
        var box = new SceneObject("box").Add<MessageBoxLogic>();
        box.labelText = new SceneObject("text").Add<Label>();
        login.StartLoadRoleChooseScene("Nobody", window.OnCreateRoleSceneFinish);
        Assert.True(world.StepUntil(() => log.Contains("There is no scene Login_Nobody.")));
        world.TakeErrors();
        // Brings the waiting message into the box, so that its text can be read.
        box.RemoveOneBox();
        Assert.Contains("cannot be shown", box.labelText.Text);
    }

    [Fact]
    public void The_news_can_have_several_lines_and_contain_an_incomplete_character()
    {
        var file = Path.GetTempFileName();
        // The flag appears twice and the last value must win. "#r" must become a line break. The
        // complete surrogate pair must survive, while the single half at the end must become a
        // space.
        File.WriteAllText(file, """{ "flag": "false", "flag": "true", "content": "One line.#rAnother \ud83d\ude00\ud83d" }""");
        world.Tables["GameDefine"] = $$"""[{ "Id": 474, "DATA": "file://{{file}}" }]""";
        // Makes the tables load again, so that the entry added above is found.
        GCGame.Table.TableManager.Reset();
        var load = login.StartTask(UpdateNoticeDataHodler.LoadUpdateNoticeData());
        Assert.True(world.StepUntil(() => load.Done, 300));
        Assert.True(UpdateNoticeDataHodler.IsCanShowUpdateNotice());
        Assert.Equal("One line.\nAnother \ud83d\ude00 ", JsonText.Read(UpdateNoticeDataHodler.UpdateNotice)!["content"]!.GetValue<string>());
        File.Delete(file);
    }
}
