/*
 * Runs the whole client inside a LaunchWorld and checks what the platform is told and what the
 * player sees while the game starts, including when something goes wrong. A test starts the world,
 * steps it with Until and then reads the client's singletons, so nothing happens in the game
 * between two calls that step it. Failures are provoked from outside: by leaving out or stopping
 * the server, by replacing the static ClientNetMng.OpenServer, by entering an unknown scene or by
 * blocking a folder.
 */
using Engine;

/// <summary>Tests for the platform calls during the launch, and for the notices that players see when the launch fails.</summary>
public sealed class LaunchTests
{
    /// <summary>
    /// Also requires the platform's token, which LaunchWorld.IsLoginOpen does not check, so this is
    /// true only after both the intro and the platform login are done.
    /// </summary>
    static bool IsLoginOpen => ServerTopWindow.Instance() is { isCGPlayOver: true } && !SDKCallback.Instance().isTokenNull();

    /// <summary>
    /// Null if the login controller does not exist or its notice is hidden, so one comparison with
    /// null tells whether the player sees a notice.
    /// </summary>
    static string? Notice => LoginUILogic.Instance().Lives(out var login) && login.m_ResDownloadTip is { Active: true } ? login.m_LabelResDownloadTip!.Text : null;

    [Fact]
    public void The_platform_is_notified_of_the_launch_milestones_in_order()
    {
        using var world = new LaunchWorld();
        world.Start();
        Assert.True(world.Until(() => IsLoginOpen));
        Assert.Equal(
            "initSDK() 10001 10002 10003 channelId() getHost() 10004 10005 10006 10008 10009 10010 10012 10013 10014 10023 10104 10105 10102 10026 login() 10027",
            string.Join(' ', Reported(world.Phone)));
        Assert.Empty(world.Run.TakeErrors());

        // The platform is not initialised again when the player returns to the login scene.
        GameManager.gameManager.ReLogin();
        // The recorder keeps the calls of the first launch, so only those after this count may be
        // searched for a second initialisation.
        var before = world.Phone.Calls.Count;
        world.Run.Step(3);
        Assert.True(world.Until(() => IsLoginOpen));
        Assert.DoesNotContain(world.Phone.Calls.Skip(before), static call => call.Contains("initSDK") || call.Contains("10001") || call.Contains("10010"));
    }

    /// <summary>
    /// Reduces the recorded calls to a short form, in the order of the calls. A game event keeps
    /// only the five characters before its closing bracket, so one that ends in "(10001)" becomes
    /// "10001". Other calls lose their class name, so "ConfigBridge.getHost()" becomes "getHost()".
    /// </summary>
    static IEnumerable<string> Reported(PhoneRecorder phone) =>
        from call in phone.Calls
        where call.StartsWith("GameBridge") || call.StartsWith("OrvaneChannel") || call.StartsWith("ConfigBridge")
        where !call.Contains("10103") // This event is only reported if there is a notice to read.
        select call.Contains("gameEvent") ? call[^6..^1] : call[(call.IndexOf('.') + 1)..];

    [Fact]
    public void Without_a_server_the_player_sees_a_notice_and_can_retry()
    {
        using var world = new LaunchWorld(withServer: false);
        world.Start();
        Assert.True(world.Until(() => Notice is not null));
        Assert.DoesNotContain("ERROR", Notice);
        Assert.True(LoginUILogic.Instance()!.OkButton!.Object.Active && LoginUILogic.Instance()!.cancleButton!.Active);

        // The text that OpenServer returns is the reason for the failure, and it must appear as
        // the last line of the next notice.
        ClientNetMng.OpenServer = static () => "Is the disk full?";
        LoginUILogic.Instance()!.OnCancelDownload();
        Assert.True(world.Until(() => Notice is not null));
        Assert.EndsWith("\nIs the disk full?", Notice);

        ClientNetMng.OpenServer = () =>
        {
            // The handler removes itself first, so later attempts to connect cannot start a second
            // server.
            ClientNetMng.OpenServer = null;
            world.StartServer();
            return "";
        };
        LoginUILogic.Instance()!.OnCancelDownload();
        Assert.Null(Notice);
        Assert.True(world.Until(() => IsLoginOpen));
    }

    /// <summary>Another instance of the game may still be starting the server.</summary>
    [Fact]
    public void The_client_waits_without_a_notice_for_a_server_that_is_starting()
    {
        using var world = new LaunchWorld(withServer: false);
        world.Start();
        var asked = new List<double>();
        var wasTold = false;
        ClientNetMng.OpenServer = () =>
        {
            asked.Add(Clock.Now);
            if (asked.Count == 4) world.StartServer();
            return "";
        };
        Assert.True(world.Until(() => (wasTold |= Notice is not null) && IsLoginOpen));
        Assert.Null(Notice);
        // The server starts at the fourth request, so three pauses lie between asked[0] and
        // asked[3]. The range therefore allows about 1 to 1.7 seconds of game time for a pause.
        Assert.InRange(asked[3] - asked[0], 3.0, 5.0);
    }

    [Fact]
    public void If_a_scene_cannot_be_loaded_the_player_returns_to_the_login_with_a_message()
    {
        using var world = new LaunchWorld();
        world.Start();
        Assert.True(world.Until(() => IsLoginOpen));
        ClientNetMng.EnterScene(999);
        Assert.True(world.Until(static () => GameManager.gameManager.RunningScene == -1));
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }));
        Assert.True(world.Until(() => IsLoginOpen));
        // The message must survive the opening of the login window, so the game runs on for a
        // while before the text is checked.
        world.Run.Step(60);
        Assert.StartsWith("This area could not be loaded", MessageBoxLogic.Instance()!.labelText!.Text);
        Assert.False(ClientNetMng.IsLoadingScene);
    }

    /// <summary>
    /// Windows that open at the same moment, such as character selection, close all message boxes. The notice about the lost connection must stay
    /// open.
    /// </summary>
    [Fact]
    public void A_lost_connection_is_shown_until_the_player_confirms_it()
    {
        using var world = new LaunchWorld();
        world.Start();
        world.LogIn("Ada");
        Assert.True(MessageBoxLogic.Instance() == null);
        world.StopServer();
        // The first round closes the message in the way that an opening window does, and the
        // second round expects it to come back. Only the confirmation after the loop may end it.
        for (var i = 0; i < 2; i++)
        {
            Assert.True(world.Until(static () => MessageBoxLogic.Instance() is { labelText.Text.Length: > 0 }), "There is no message about the lost connection.");
            Assert.False(ClientNetLogic.GetInstance().IsInGame());
            if (i == 0) MessageBoxLogic.CloseBox();
        }
        MessageBoxLogic.Instance()!.MessageBoxOK();
        Assert.True(world.Until(static () => RoleCreateController.Instance() == null));
    }

    [Fact]
    public void Tables_that_cannot_be_unpacked_cause_a_notice_and_can_be_retried()
    {
        using var world = new LaunchWorld();
        world.Start();
        // A file with the name of the folder makes it impossible to create the folder, so
        // unpacking fails until the file is deleted. It is put there after Start but before the
        // first step, so the first attempt already meets it.
        var inTheWay = Folders.Persistent + "/ResData";
        File.WriteAllText(inTheWay, "");
        Assert.True(world.Until(() => Notice is not null));
        Assert.Contains("The update failed", Notice);
        // A version file left by a failed attempt would claim that the tables are there.
        Assert.False(File.Exists(Folders.Persistent + "/VersionData/ResVersion.txt"));

        File.Delete(inTheWay);
        LoginUILogic.Instance()!.OnDoDownload();
        Assert.True(world.Until(() => IsLoginOpen));
    }
}
