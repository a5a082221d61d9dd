/*
 * Plays through the login as a player would, from the login window to the village, and covers
 * queues, refused logins and the way back to the character selection. Helper methods perform
 * single steps on the client's singleton windows, and most of them expect the window that the
 * previous step has left open. Conditions given to Until are checked once per frame, and some of
 * them click a button as a side effect to imitate an impatient player. The queue tests use a
 * second world with a single place and a bare ConnectionLibrary as the rival player.
 */
using Connection;
using Engine;
using Microsoft.Data.Sqlite;
using WidgetKit;

/// <summary>Tests for everything from starting the program to entering the game, with the real windows and over real connections.</summary>
public sealed class LoginFlowTests : IDisposable
{
    // Use new(isDrawn: true) to save a screenshot of each step.
    readonly LaunchWorld world = new();

    /// <summary>
    /// The test framework creates a new instance of this class for each test, so each has its own
    /// server and folders. Disposing also works for tests that never start this world.
    /// </summary>
    public void Dispose() => world.Dispose();

    /// <summary>
    /// One long journey, because each stage needs the state left by the one before: the account,
    /// the character, the saved preferences and finally a second run of the program with the same
    /// files. Moving a step usually means moving those that prepare it.
    /// </summary>
    [Fact]
    public void A_new_player_creates_a_character_and_finds_it_again()
    {
        world.Start();
        OpenLogin();
        world.Shoot("road-login");
        PressEscape();
        KeepClickingNews();
        KeepClickingLogin("Willow", "secret");
        Assert.True(world.Until(() => RoleCreateController.Instance() is { m_ChooseIndex: >= 0 }), "The character creation does not open.");
        RoleCreateController.Instance()!.OnCloseClick();
        // The window object may outlive its closing, so this asks the UI manager whether it is
        // still shown.
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleCreate), "The window still accepts clicks.");
        OpenLogin();
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleCreate));
        LogIn("Willow", "secret");
        Assert.True(world.Until(() => RoleCreateController.Instance() is { m_ChooseIndex: >= 0 }), "The character creation does not open after the second login.");
        Assert.True(world.Until(() => RoleCreateController.Instance()!.inputName!.Value.Length > 0), "No name is suggested.");
        world.Run.Step(60);
        world.Shoot("road-create");
        TouchTheFigure();
        ChangeProfessions();
        ChangeSex("Rowan");
        ShortenTheName("Willowherb", "Willow");
        FindTheDiskFull();
        // The name field still contains "Willow" from ShortenTheName, and FindTheDiskFull has
        // removed its obstacle, so the same click now succeeds.
        RoleCreateController.Instance()!.OnNameOkClick();
        Enter("Willow");
        world.Shoot("road-village");

        GoBackToTheHeroes();
        ChooseRole("Willow");
        world.Shoot("road-choose");
        // The name of the clicked object selects the slot. The only character is in slot 0, so "1"
        // is an empty one and leads to the creation window.
        RoleChooseController.Instance()!.OnRoleBandClick(new SceneObject("1"));
        Assert.True(world.Until(() => RoleCreateController.Instance() is { m_ChooseIndex: >= 0 }), "A second character cannot be created.");
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleChoose));
        RoleCreateController.Instance()!.OnCloseClick();
        ChooseRole("Willow");
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleCreate));
        world.Run.PressKey(Keys.Escape);
        OpenLogin();
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleChoose));

        // Saved before quitting to prove that preferences reach the next run. The value is a
        // percentage, so 40 must come back as a volume of 0.4.
        Preferences.Set("MusicLoudness", 40);
        world.Quit();
        SecondGameTests.AssertNothingIsLeft();
        world.Start();
        OpenLogin();
        Assert.Equal(0.4f, GameManager.gameManager.SoundManager.m_bgmVolume);
        Assert.Equal(("Willow", "secret"), (ServerTopWindow.Instance()!.UserName!.Value, ServerTopWindow.Instance()!.UserPassword!.Value));
        // An empty name, an empty password and a wrong password must each lead to a message, and
        // after its confirmation the login window must be usable again.
        foreach (var (name, password) in new[] { ("", "secret"), ("Willow", ""), ("Willow", "wrong") })
        {
            LogIn(name, password);
            Assert.True(world.Until(() => MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }), $"\"{name}\" can log in with the password \"{password}\".");
            world.Shoot("road-refused");
            MessageBoxLogic.Instance()!.MessageBoxOK();
            Assert.True(world.Until(static () => MessageBoxLogic.Instance() == null));
        }
        world.Run.Step(2);
        // Only the password is corrected, because the name is still "Willow" from the last refused
        // attempt. Enter must then log in just as the button does.
        ServerTopWindow.Instance()!.UserPassword!.Value = "secret";
        world.Run.PressKey(Keys.Enter);
        ChooseRole("Willow");
        RoleChooseController.Instance()!.OnEnterClick();
        Enter("Willow");
    }

    /// <summary>
    /// Presses Escape three times. The first press deselects the text field, the second asks whether to quit the game, and the third cancels that.
    /// </summary>
    void PressEscape()
    {
        ServerTopWindow.Instance()!.UserName!.IsSelected = true;
        world.Run.Step(2);
        world.Run.PressKey(Keys.Escape);
        world.Run.Step(20);
        Assert.True(MessageBoxLogic.Instance() == null);
        world.Run.PressKey(Keys.Escape);
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }), "There is no question about quitting the game.");
        world.Run.PressKey(Keys.Escape);
        world.Run.Step(5);
        Assert.True(MessageBoxLogic.Instance() == null);
        Assert.False(App.QuitRequested);
    }

    void KeepClickingNews()
    {
        // The world is started with ErrorsFail set to false, so errors would pass unnoticed here
        // unless they were collected. Clicking in every frame until the news opens must not log
        // one.
        var errors = new List<string>();
        void Listen(string text, string trace, LogKind kind)
        {
            if (kind == LogKind.Error) errors.Add(text);
        }
        Log.Received += Listen;
        Assert.True(world.Until(static () =>
        {
            ServerChooseController.Instance()!.NoticeBtnHandle();
            return UIManager.Instance!.IsUIShow(UIInfo.UpdateNotice);
        }), "The news does not open.");
        world.Run.Step(30);
        Log.Received -= Listen;
        Assert.Empty(errors);
        UIManager.CloseUI(UIInfo.UpdateNotice);
    }

    /// <summary>
    /// Clicks the login button repeatedly until the characters appear. This must cause only one login, which starts as soon as the connecting window
    /// is shown.
    /// </summary>
    void KeepClickingLogin(string name, string password)
    {
        // Searches the calls of the whole run, so this method only works for the first successful
        // login of a world. After an earlier one, the wait would end at once and the count below
        // would be too high.
        bool IsLoggedIn() => world.Phone.Calls.Any(static call => call.Contains("tokenVerify(True"));
        LogIn(name, password);
        // Continues as soon as the connecting window is shown, even if the login has not started
        // yet. The five steps that follow are all the time it gets.
        Assert.True(world.Until(() => IsLoggedIn() || UIManager.Instance!.IsUIShow(UIInfo.ServerMessage)));
        world.Run.Step(5);
        Assert.True(IsLoggedIn(), "The login does not start.");
        Assert.True(world.Until(static () =>
        {
            // The login window disappears during the login while the condition is still being
            // checked, so it may be missing here.
            if (ServerTopWindow.Instance() != null) ServerTopWindow.Instance()!.OnBtnOkClick();
            return RoleCreateController.Instance() != null;
        }), "The characters do not appear.");
        Assert.Single(world.Phone.Calls, static call => call.Contains("tokenVerify(True"));
    }

    /// <summary>Switches between the classes. Each character must play its whole entrance animation, and only one camera may render the scene.</summary>
    void ChangeProfessions()
    {
        var creation = RoleCreateController.Instance()!;
        // Goes back to classes that have been shown before, because a preview that is reused must
        // start its animation again.
        foreach (var profession in new[] { "YouXia", "RenZu", "YouXia", "RenZu" })
        {
            creation.OnClickProfession(profession);
            world.Run.Step(10);
            // A time near the start shows that the animation was restarted and is running. If it
            // had been left at its end or had not begun, the time would be outside the range.
            Assert.InRange(creation.m_currentModel!.GetInTree<ClipPlayer>()!["chuchang_01"]!.Time, 0.1f, 0.5f);
            // Single fails both if the camera of the previous class is still there and if no
            // camera is left.
            var shown = Assert.Single(Camera.All, static camera => camera.Object.Name.StartsWith("Scene", StringComparison.Ordinal));
            Assert.Equal(creation.m_CurrentCreateCamera, shown.Object);
        }
    }

    /// <summary>Changes the sex of the character, which must not change the name that the player has typed.</summary>
    static void ChangeSex(string typed)
    {
        var creation = RoleCreateController.Instance()!;
        creation.inputName!.Value = typed;
        creation.SwitchFemale();
        creation.SwitchMale();
        Assert.Equal(typed, creation.inputName.Value);
    }

    /// <summary>Enters a name that is too long. It must be shortened, and a message must be shown.</summary>
    void ShortenTheName(string typed, string taken)
    {
        // With "Willowherb" typed, the field must keep the first six letters, "Willow". Enter then
        // confirms the message, and the shortened name stays in the field for the steps that
        // follow.
        var field = RoleCreateController.Instance()!.inputName!;
        field.Value = typed;
        field.Submit();
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }), "There is no message about the shortened name.");
        Assert.Equal(taken, field.Value);
        world.Run.Step(2);
        world.Run.PressKey(Keys.Enter);
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() == null));
    }

    /// <summary>Tries to create a character while the server cannot save it. The player must see the reason and be able to try again.</summary>
    void FindTheDiskFull()
    {
        // Opens the server's database a second time while the server is using it. Without pooling,
        // disposing the connection really closes the file, so it does not prevent the folder from
        // being deleted at the end.
        using var disk = new SqliteConnection($"Data Source={world.Settings.DataFile};Pooling=False");
        disk.Open();
        // The trigger aborts each new row in the table of characters with this error, which
        // imitates a full disk without affecting the other tables.
        new SqliteCommand("CREATE TRIGGER full BEFORE INSERT ON characters BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END", disk).ExecuteNonQuery();
        RoleCreateController.Instance()!.OnNameOkClick();
        Assert.True(world.Until(static () => MessageBoxLogic.Instance().Lives(out var box) && box.labelText!.Text.StartsWith("Your progress cannot be saved.", StringComparison.Ordinal)), "There is no message about the full disk.");
        world.Shoot("road-full");
        MessageBoxLogic.Instance()!.MessageBoxOK();
        world.Run.Step(10);
        // The character was not saved, so confirming the message must not lead to the selection.
        // The creation window has to stay usable for the next attempt.
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleChoose));
        new SqliteCommand("DROP TRIGGER full", disk).ExecuteNonQuery();
    }

    /// <summary>
    /// Returns to character selection. The character list arrives before the login scene has loaded, but must not be shown until the intro has ended.
    /// </summary>
    void GoBackToTheHeroes()
    {
        // Builds the end of the recorded call from the enum value, padded to four digits after a
        // 1. A value of 7, for example, would give "(10007)".
        static bool IsFilmEnd(string call) => call.EndsWith($"(1{(int)UserBehaviorDefine.EnumIndex.Play_CG_End:D4})", StringComparison.Ordinal);
        var films = world.Phone.Calls.Count(IsFilmEnd);
        GameManager.gameManager.ReChooseRole();
        Assert.True(world.Until(static () => RoleChooseController.Instance() != null), "The character selection does not open.");
        // Exactly one more intro must have ended by the time the selection appears. An equal count
        // would mean that the selection was shown too early.
        Assert.Equal(films + 1, world.Phone.Calls.Count(IsFilmEnd));
    }

    /// <summary>Drags the character to rotate it, and clicks it to play its animation. The click must work even after a drag during the entrance.</summary>
    void TouchTheFigure()
    {
        var login = LoginUILogic.Instance()!;
        Assert.True(login.IsPlayingChuChangAni());
        // Drags while the entrance is still playing. A drag that was remembered from this moment
        // could spoil the click further down.
        world.Run.Drag(new Vector2(640f, 360f), new Vector2(700f, 360f));
        Assert.True(world.Until(() => !login.IsPlayingIdleAni()), "The entrance animation does not end.");
        world.Run.Step(30);
        var figure = RoleCreateController.Instance()!.m_currentModel!;
        // The point lies one unit above the figure's position and is converted with the camera
        // that is showing it, so the tap hits the figure wherever the scene places it.
        Vector2 at = RoleCreateController.Instance()!.m_CurrentIdleCamera!.Get<Camera>()!.WorldToScreen(figure.Transform.Position + Vector3.Up);
        world.Run.Tap(at);
        world.Run.Step(2);
        Assert.True(login.IsPlayingIdleAni(), "The click does not start an animation.");
        Assert.True(world.Until(() => !login.IsPlayingIdleAni()));
        // Starts at the point that has just reacted to a tap, so only the movement can be the
        // reason that no animation starts this time.
        world.Run.Drag(at, at + new Vector2(60f, 0f));
        world.Run.Step(2);
        Assert.False(login.IsPlayingIdleAni());
    }

    /// <summary>
    /// Logs in a second player without a game around it. Depending on whether the only place is
    /// taken, the result is Success or Queued, which the callers check.
    /// </summary>
    static int LogInElsewhere(ConnectionLibrary other, LaunchWorld world) =>
        other.Login("Moth", "secret", world.Settings.Address, world.Settings.GamePort, 1, "device", 8);

    /// <summary>
    /// The window must have exactly two tips, and the second must have its text. The window can
    /// exist before that text arrives, so its existence alone is not enough.
    /// </summary>
    static void AwaitQueue(LaunchWorld world) =>
        Assert.True(world.Until(static () => QueueUpUIMessageController.Instance() is { m_QueueUpTips: [_, { Text.Length: > 0 }] }), "The queue window does not open.");

    [Fact]
    public void Players_wait_in_a_queue_if_the_server_is_full()
    {
        using var full = new LaunchWorld(places: 1);
        var other = new ConnectionLibrary(new TcpTransport());
        full.Start();
        OpenLogin(full);
        // The rival has to log in first, because whoever comes second has to wait.
        Assert.Equal(LoginResult.Success, LogInElsewhere(other, full));
        other.SetClientToBack(1, 301_000);
        LogIn("Willow", "secret");
        AwaitQueue(full);
        Assert.Contains("1", QueueUpUIMessageController.Instance()!.m_QueueUpTips![1]!.Text);
        full.Run.Step(10);
        full.Shoot("road-queue");
        // The login fields still exist behind the queue window, so Enter could start another login.
        full.Run.PressKey(Keys.Enter, 5);
        Assert.False(ServerTopWindow.Instance()!.isSendMsg, "Enter starts another login.");

        // Gives up the only place, which must let the waiting player in without another click.
        other.ReleaseNetWork();
        Assert.True(full.Until(() => RoleCreateController.Instance() != null), "The queue does not end.");
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.QueueUpMessage));
    }

    [Fact]
    public void Returning_to_the_character_selection_may_require_queuing_and_reports_a_refusal()
    {
        using var full = new LaunchWorld(places: 1);
        full.Start();
        full.LogIn("Willow");
        full.EnterVillage("Willow");
        var other = new ConnectionLibrary(new TcpTransport());
        // The roles are reversed here: the player in the village holds the only place and the
        // rival waits. Leaving for the character selection hands the place to the rival, so the
        // player has to queue.
        Assert.Equal(LoginResult.Queued, LogInElsewhere(other, full));
        GameManager.gameManager.ReChooseRole();
        AwaitQueue(full);
        full.Run.Step(10);
        full.Shoot("road-queue-again");
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleChoose));
        other.ReleaseConnection();
        Assert.True(full.Until(static () => RoleChooseController.Instance() is { IsLoadModelFinish: true }), "The character selection does not open at the end of the queue.");
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.QueueUpMessage) || UIManager.Instance.IsUIShow(UIInfo.ServerChoose));

        // The queue may end while the login window below it is still opening.
        Assert.Equal(LoginResult.Queued, LogInElsewhere(other, full));
        GameManager.gameManager.ReChooseRole();
        Assert.True(full.Until(static () => LoginUILogic.LoginSelectType != LoginUILogic.LoginSelect.RoleChoose));
        other.ReleaseConnection();
        // No frame is stepped during this wait, so the login window makes no progress while the
        // queue ends. A negative result means that there is no more waiting.
        Assert.True(SpinWait.SpinUntil(static () => ClientNetMng.TryLoginWhenWait() < 0, 10_000));
        Assert.True(full.Until(static () => RoleChooseController.Instance() is { IsLoadModelFinish: true }), "The login covers the character selection.");
        full.Run.Step(60);
        Assert.False(UIManager.Instance.IsUIShow(UIInfo.ServerChoose));

        // If the player leaves the queue while the login scene is loading, the login window opens.
        Assert.Equal(LoginResult.Queued, LogInElsewhere(other, full));
        GameManager.gameManager.ReChooseRole();
        Assert.True(full.Until(static () => LoginUILogic.Instance() != null));
        ClientNetMng.TryLoginWhenWait();
        AwaitQueue(full);
        QueueUpUIMessageController.Instance()!.OnClickCancelQueue(null);
        OpenLogin(full);
        other.ReleaseConnection();

        // The first case has the right address and a wrong password. The second has the right
        // password, since LaunchWorld.LogIn uses the name for both, but no test server can be at
        // its address: LaunchWorld picks at least 1 for the second number, and here it is 0.
        foreach (var (address, password) in new[] { (full.Settings.Address, "outdated"), ("127.0.0.9", "Willow") })
        {
            (PlayerPreferenceData.LastServerIP, PlayerPreferenceData.LastPsw) = (address, password);
            // Logs in with the stored address and password rather than with the login fields,
            // which is why the preferences were changed.
            GameManager.gameManager.ReChooseRole();
            Assert.True(full.Until(static () => LaunchWorld.IsLoginOpen() && MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }), "There is no message about the refused login.");
            full.Shoot("road-refused-" + password);
            Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RoleChoose));
            MessageBoxLogic.Instance()!.MessageBoxOK();
            full.Run.Step(5);
        }
    }

    [Fact]
    public void Switching_accounts_cancels_the_queue_of_the_old_account()
    {
        using var full = new LaunchWorld(places: 1);
        var other = new ConnectionLibrary(new TcpTransport());
        full.Start();
        OpenLogin(full);
        Assert.Equal(LoginResult.Success, LogInElsewhere(other, full));
        LogIn("Willow", "secret");
        AwaitQueue(full);
        // The place becomes free just before the account is switched, with no frame in between. If
        // the queue were not cancelled, the old account would now be let in and its characters
        // would appear.
        other.ReleaseNetWork();
        ServerChooseController.Instance()!.AccountBtnHandle();
        full.Run.Step(300);
        Assert.False(RoleCreateController.Instance() != null || UIManager.Instance!.IsUIShow(UIInfo.QueueUpMessage));
    }

    /// <summary>The login scene that is being left may still open its login window.</summary>
    [Fact]
    public void Losing_the_connection_on_the_way_back_leads_to_the_login()
    {
        world.Start();
        OpenLogin();
        // Keeps the controller of the scene that is about to be left, so that its late call can be
        // made after ReLogin. The call must not stop the new login window from opening.
        var left = LoginUILogic.Instance()!;
        GameManager.gameManager.ReLogin();
        left.EnterServerChoose();
        OpenLogin();
    }

    void OpenLogin() => OpenLogin(world);

    static void OpenLogin(LaunchWorld world)
    {
        Assert.True(world.Until(LaunchWorld.IsLoginOpen), "The login window does not open.");
        // The window counts as open before it has settled, so it gets some more frames before
        // anyone clicks.
        world.Run.Step(30);
    }

    /// <summary>
    /// Returns without waiting for an answer, so callers must wait for the result they expect. It
    /// uses the singleton window and therefore works for whichever world is running.
    /// </summary>
    static void LogIn(string name, string password)
    {
        var login = ServerTopWindow.Instance()!;
        login.UserName!.Value = name;
        login.UserPassword!.Value = password;
        login.OnBtnOkClick();
    }

    void ChooseRole(string name)
    {
        Assert.True(world.Until(() => RoleChooseController.Instance() is { IsLoadModelFinish: true }), "The character is not shown.");
        world.Run.Step(30);
        // Checks the first name board, so the character has to be in the first slot.
        Assert.Equal(name, RoleChooseController.Instance()!.labelNameBoard[0]!.Transform.Find("LabelName")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// Waits only for the scene and the player object, not for the model, and leaves the news open.
    /// LaunchWorld.EnterVillage does more.
    /// </summary>
    void Enter(string name)
    {
        Assert.True(world.Until(() => GameManager.gameManager.RunningScene == 101 && ObjManager.Instance.PlayerCha != null), "The village does not open.");
        Assert.Equal(name, GameManager.gameManager.PlayerDataPool.RoleName);
        world.Run.Step(60);
    }
}
