/*
 * Plays one long session of the game against a server it starts itself, then logs in a second time
 * to check what was kept. The constructor must put the patch in place and start the server before
 * the client opens, and Dispose ends them in the opposite order. The test calls its steps in a
 * fixed sequence, since a step starts from the window or scene where the one before it stopped.
 * Steps wait with desk.Until for a state of the game and with desk.Wait before pictures. Game
 * state is read through static singletons, so only one client may run at a time.
 */
using System.Security.Cryptography;
using Connection;
using Engine;
using Server;

/// <summary>The game's main road, from the icon to the world and back, as a player walks it. Leaves a picture of every station.</summary>
public sealed class TourTests : IDisposable
{
    const string Login = "ServerChooseController/ServerTop/Box";
    const int Village = 101, Pass = 102;

    readonly string pictures = Directory.CreateDirectory(Path.Combine(Root(), "artifacts", "tour")).FullName;
    readonly string home = Directory.CreateTempSubdirectory("tour-").FullName;
    readonly ServerHost server;
    /// <summary>
    /// Not readonly, because the test replaces it for the second session; Dispose then closes
    /// whichever one is current.
    /// </summary>
    Desk desk;

    public TourTests()
    {
        // The folder outlives a run, so without this a picture from an earlier run could pass for
        // a station that was not reached.
        foreach (var old in Directory.GetFiles(pictures, "*.png")) File.Delete(old);
        Publish("Texture/greeting.txt", "New lanterns on the quay");
        // Two places are just enough for two other players to fill the server, which LogInAtLast
        // needs to reach the queue.
        server = ServerHost.TryStart(new ServerSettings { MaxPlayers = 2, PatchFolder = home + "/patches" })
            ?? throw new InvalidOperationException("The server's ports are taken: is a game open?");
        desk = new Desk(home, pictures);
    }

    public void Dispose()
    {
        // The client goes before the server, and the folder last, because the client was given it
        // as its home and the server reads patches from it.
        desk.Dispose();
        server.Dispose();
        Directory.Delete(home, true);
    }

    static ClientCha? Self => ObjManager.Instance.PlayerCha;

    static ClientCha? Find(string name) =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name);

    /// <summary>
    /// Asks for the player's character as well as the scene number, so code that has waited for
    /// this can use Self at once.
    /// </summary>
    static bool IsIn(int scene) => GameManager.gameManager.RunningScene == scene && Self != null;

    [Fact]
    public void From_the_icon_to_the_world_and_back()
    {
        SecondPlayer bea = new("bea"), carl = new("carl");
        // Enters this account with its password first, so that LogInAtLast has something to be
        // refused against. It leaves at once and takes up neither of the two places.
        new SecondPlayer("ada", "lantern").Enter().Leave();

        Patch();
        // The arguments are evaluated before the call, so both others have entered before the
        // first login is sent.
        LogInAtLast(bea.Enter(), carl.Enter());
        EnterTheVillage();
        WalkToAFigure();
        MeetAnother(bea.Enter());
        ChangeTheScene();
        var left = Self!.Transform.Position;
        Assert.Equal("", string.Join('\n', desk.TakeErrors()));

        desk.Press(Keys.Escape);
        desk.Tap("MessageBoxRoot/Body/OK");
        desk.Until("the game ends", () => App.QuitAsked);
        // The first client must be closed before the next one is made. The second uses the same
        // home folder and takes over the value of Shots.
        desk.Dispose();

        desk = new Desk(home, pictures, desk.Shots);
        LogIn("lantern");
        desk.Until("the roles", () => Desk.Seen("RoleChoosenew") != null);
        desk.Wait(2);
        desk.Shoot("roles-again");
        desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
        desk.Until("the pass again", () => IsIn(Pass));
        Assert.InRange(Vector3.Distance(left, Self!.Transform.Position), 0f, 1f);
        desk.Wait(2);
        desk.Shoot("pass-again");
    }

    void Patch()
    {
        desk.Until("the login window", () => Desk.Seen(Login + "/Login") != null);
        // The server offers the file with a version suffix, but the client stores it under the
        // plain path.
        Assert.Equal("New lanterns on the quay", File.ReadAllText(Folders.Persistent + "/ResData/Texture/greeting.txt"));
        desk.Wait(1);
        desk.Shoot("login");
    }

    /// <summary>First with a wrong password, then into the queue, since others fill the server.</summary>
    void LogInAtLast(params SecondPlayer[] others)
    {
        LogIn("wrong");
        desk.Until("the refusal", () => Desk.Seen("MessageBoxRoot") != null);
        desk.Wait(0.5);
        desk.Shoot("wrong-password");
        desk.Tap("MessageBoxRoot/Body/OK");

        LogIn("lantern");
        desk.Until("the queue", () => Desk.Seen("QueueUpMessage") != null);
        desk.Wait(0.5);
        desk.Shoot("queue");
        // They leave only after the queue has been seen and photographed. That frees the place
        // with which EnterTheVillage can go on.
        foreach (var other in others) other.Leave();
    }

    void EnterTheVillage()
    {
        desk.Until("the roles", () => Desk.Seen("RoleChoosenew") != null);
        desk.Wait(1);
        desk.Shoot("roles");
        desk.Tap("RoleChoosenew/Panel/Left/1/Board/Create");
        desk.Until("the creation of a role", () => Desk.Seen("RoleCreate") != null);
        desk.Wait(2);
        desk.Shoot("create");
        desk.Type("RoleCreate/Bottom/Name/Input", "Ada");
        desk.Tap("RoleCreate/Bottom/Create");
        desk.Until("the village", () => IsIn(Village));
        desk.Until("the news", () => Desk.Seen("HouGongGao") != null);
        desk.Wait(1);
        desk.Shoot("news");
        desk.Tap("HouGongGao/OK");
        desk.Until("the news go", () => Desk.Seen("HouGongGao") == null);
        desk.Shoot("village");
    }

    void WalkToAFigure()
    {
        var oda = Find("Lamplighter Oda")!;
        WalkTo(oda.Transform.Position, 3f);
        // Running out of tries does not fail here; the wait for the target frame below does that.
        for (var tries = 0; tries < 5 && Self!.GetTargetCha() != oda; tries++) // she strolls about
        {
            desk.TapAt(Camera.Main!.WorldToScreen(oda.Transform.Position + Vector3.Up));
            desk.Wait(0.5);
        }
        desk.Until("the frame of the figure", () => Desk.Seen("TargetFrameRoot") != null);
        desk.Wait(0.5);
        desk.Shoot("figure");
    }

    void MeetAnother(SecondPlayer bea)
    {
        desk.Until("bea appears", () => Find("bea") != null);
        var her = Find("bea")!.Transform.Position;
        for (var i = 1; i <= 8; i++)
        {
            bea.Walk(her.x - i * 0.8f, her.z, 270, i == 8);
            desk.Wait(0.3);
        }
        // Eight steps of 0.8 lead 6.4 towards smaller x: from x = 100 the goal is 93.6, and 93.5
        // passes.
        desk.Until("bea has walked", () => MathF.Abs(Find("bea")!.Transform.Position.x - her.x + 6.4f) < 0.2f);
        WalkTo(Find("bea")!.Transform.Position, 3f);
        desk.Shoot("second-player");
    }

    void ChangeTheScene()
    {
        // The change of scene should end this walk, so the stick is let go as soon as the village
        // is no longer running.
        WalkTo(new Vector3(108f, 0f, 145f), 1f, static () => GameManager.gameManager.RunningScene != Village);
        desk.Until("the pass", () => IsIn(Pass));
        desk.Wait(2);
        desk.Shoot("pass");
    }

    /// <summary>
    /// Only sends the form. The caller waits for the outcome, which may be a refusal, the queue or
    /// the roles.
    /// </summary>
    void LogIn(string password)
    {
        desk.Type(Login + "/UserName", "ada");
        desk.Type(Login + "/Password", password);
        desk.Tap(Login + "/Login");
    }

    /// <summary>Steers with the stick at the lower left.</summary>
    void WalkTo(Vector3 goal, float near, Func<bool>? ended = null)
    {
        // Read once, before the first push, because the pushes below are measured from this place.
        var stick = Desk.PlaceOf(Desk.Seen("JoyStickRoot/Corner/FirstChild/Ring/Stick")!);
        var route = new Route(goal);
        for (var tries = 0; tries < 150; tries++)
        {
            // Self can be missing during a change of scene, so a return does not prove arrival.
            if (ended?.Invoke() == true || Self == null) return;
            Vector3 at = Self.Transform.Position, way = route.Ahead(at) - at;
            // Adds the distances along x and z and ignores height: with near = 3, a gap of 2 and
            // 0.9 is enough, but 2 and 2 is not.
            if (MathF.Abs(goal.x - at.x) + MathF.Abs(goal.z - at.z) < near) return;
            // Turns the way on the ground into a direction on the screen. With right = (1, 0, 0),
            // ahead is (0, 0, 1), and a way of (3, 0, 4) becomes a push of (30, 40) pixels.
            Vector3 right = Camera.Main!.Transform.Right, ahead = new(-right.z, 0f, right.x);
            var push = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, ahead)).Normalised * 50f;
            desk.Hold(stick, stick + push, 0.3, ended);
        }
        desk.Shoot("lost");
        Assert.Fail($"Never near {goal}: still at {Self!.Transform.Position}.");
    }

    /// <summary>A patch of one file, where the server offers it.</summary>
    void Publish(string path, string text)
    {
        const string Version = ".10000.5";
        string folder = home + "/patches/lanternlake_android", file = $"{folder}/StreamingAssets/{path}{Version}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        var md5 = Convert.ToHexString(MD5.HashData(File.ReadAllBytes(file)));
        // The size counts characters, which equals the bytes on disk for ASCII text. The hash is
        // taken from the written file.
        File.WriteAllText($"{folder}/update.info{Version}", $$"""{ "FileList": [ { "path": "{{path}}", "hash": "1", "md5": "{{md5}}", "size": {{text.Length}} } ] }""");
        File.WriteAllText(folder + "/ResVersion.txt", "1.0.0\n5.7\n");
    }

    static string Root()
    {
        // Climbs from the build output to the folder that holds the solution. If there is none
        // above, the path ends as null and GetFiles throws.
        var at = AppContext.BaseDirectory;
        while (Directory.GetFiles(at, "*.slnx").Length == 0) at = Path.GetDirectoryName(at)!;
        return at;
    }
}
