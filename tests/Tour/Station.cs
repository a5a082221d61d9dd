using Engine;
using Server;
using Server.Accounts;

namespace Tour;

/// <summary>
/// A station of the tour begins in the world, with a hero of its own at a server of its own, and leaves pictures in artifacts/tour.
/// A new one is a class with steps; it is found by itself, and runs beside the others:
/// <code>
/// public sealed class PierStation() : Station(Village, x: 100, z: 60)
/// {
///     [Fact]
///     public void The_lake_lies_before_the_pier()
///     {
///         WalkTo(new Vector3(96f, 0f, 70f), near: 2f);
///         Desk.Shoot("lake");
///     }
/// }
/// </code>
/// </summary>
public abstract class Station : IDisposable
{
    protected const int Village = 101, Pass = 102;
    protected const string Account = "ada", Password = "lantern";
    const string Login = "ServerChooseController/ServerTop/Box";

    readonly string home = Directory.CreateTempSubdirectory("tour-").FullName;
    readonly ServerHost server;
    readonly Album album;

    /// <param name="level">The hero's.</param>
    /// <param name="experience">What he has gathered in that level.</param>
    /// <param name="isSkilled">He knows every skill that he can have at his level.</param>
    /// <param name="prepare">What the server knows besides him.</param>
    /// <param name="hasStory">There are missions for him.</param>
    /// <param name="model">Which of the figures that one can create.</param>
    protected Station(int scene, float x, float z, int level = 1, long experience = 0, bool isSkilled = false,
        Action<AccountStore>? prepare = null, bool hasStory = false, int model = 2)
        : this(new ServerSettings { HeroLevel = isSkilled ? level : 1, HasStory = hasStory }, accounts =>
        {
            accounts.AddHero(Account, Password, scene, x, z, level, model).Experience = experience;
            prepare?.Invoke(accounts);
        })
    {
        try
        {
            Desk.Hurries = true;
            LogIn(Password);
            Desk.Until("the hero", static () => RoleChooseController.Instance() is { IsLoadModelFinish: true });
            Desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
            Desk.Until("the world", () => IsIn(scene));
            // A crowded machine takes a minute from here on: nobody strikes him meanwhile.
            Fighter(Account).HelplessUntil = double.PositiveInfinity;
            // A newcomer's story comes first. Both wait for the end of a fight.
            Desk.Until("the news", static () => Desk.Seen("HouGongGao") != null || Desk.Seen("StoryGuideLogic") != null, () =>
            {
                Fighter(Account).FoughtAt = double.NegativeInfinity;
                Desk.Frame();
            });
            if (Desk.Seen("StoryGuideLogic") == null) ReadNews();
            Desk.Hurries = false;
            Desk.Wait(0.5);
            Fighter(Account).HelplessUntil = 0;
        }
        catch
        {
            Dispose(); // Nobody else does before a station stands.
            throw;
        }
    }

    /// <summary>Begins at the game's icon.</summary>
    /// <param name="prepare">What the server knows already.</param>
    protected Station(ServerSettings settings, Action<AccountStore>? prepare = null)
    {
        // The client takes the ports for granted: stations that run side by side differ in the address.
        var id = Environment.ProcessId;
        Address = $"127.{1 + (id >> 16)}.{(id >> 8) & 255}.{id & 255}";
        using (var accounts = new AccountStore(home + "/accounts.db"))
        {
            prepare?.Invoke(accounts);
            accounts.Save();
        }
        server = ServerHost.TryStart(settings with { WorldBossInterval = int.MaxValue, Address = Address, DataFile = home + "/accounts.db", PatchFolder = Patches })
            ?? throw new InvalidOperationException($"The server's ports at {Address} are taken.");
        album = new Album(GetType().Name.Replace(nameof(Station), "").ToLowerInvariant());
        Desk = new Desk(home, Address, album);
    }

    protected Desk Desk { get; private set; }
    protected string Address { get; }

    /// <summary>What the server offers as patches.</summary>
    protected string Patches => home + "/patches";

    /// <summary>Somebody's health and strength, as the server knows them.</summary>
    protected Server.Combat.Fighter Fighter(string account) => server.Game.Players.First(player => player.Figure?.Name == account).Figure!.Fighter!;

    /// <summary>The server's side of it.</summary>
    protected GameServer World => server.Game;

    /// <summary>Here it comes only when it is called.</summary>
    protected void CallBeast() => server.Game.SpawnsWorldBoss = true;

    protected static ClientCha? Self => ObjManager.Instance.PlayerCha;

    protected static ClientCha? Find(string name) =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name);

    protected static bool IsIn(int scene) => GameManager.gameManager != null && GameManager.gameManager.RunningScene == scene && Self != null;

    public void Dispose()
    {
        var errors = Desk.TakeErrors();
        Desk.Dispose();
        server.Dispose();
        Directory.Delete(home, true);
        Assert.True(errors.Length == 0, string.Join('\n', errors));
    }

    /// <summary>Closes the game and starts it again, on the same machine.</summary>
    protected void Reopen()
    {
        Desk.Dispose();
        Desk = new Desk(home, Address, album);
    }

    protected void LogIn(string password)
    {
        Desk.Type(Login + "/UserName", Account);
        Desk.Type(Login + "/Password", password);
        Desk.Tap(Login + "/Login");
    }

    protected void ReadNews()
    {
        Desk.Tap("HouGongGao/OK");
        Desk.Until("the news go", static () => Desk.Seen("HouGongGao") == null);
    }

    /// <summary>Whatever is told to the player now.</summary>
    protected void SkipCutscene()
    {
        Desk.Tap("StoryUI/Side/Skip");
        Desk.Until("the world again", static () => DramaAnimManager.Instance is { cutSceneType: DramaAnimManager.DramaType.None } && Self != null);
    }

    static Cutscene? Running => SceneObject.Find("DramaAnimRoot/cutScnInit").Lives(out var told) ? told.Get<Cutscene>() : null;

    /// <summary>Jumps to a second of what is told now, and keeps the picture: camera work needs no sitting through.</summary>
    protected void JumpTo(float second)
    {
        Desk.Until("something is told", static () => Running is { State: CutscenePlayer.CutsceneState.Playing });
        Running!.SetRunningTime(second);
        Desk.Wait(0.2);
        Desk.Shoot($"at-{second:00}");
    }

    /// <summary>Looks on to the end, with a picture every three seconds: to be seen side by side, as an audience would.</summary>
    protected void Watch(string name)
    {
        const float every = 3f;
        Desk.Until(name, static () => Running is { State: CutscenePlayer.CutsceneState.Playing });
        for (var at = every / 2f; Running.Lives(out var told) && at < told.Duration; at += every)
        {
            Desk.Until($"{name} at {at:0}", () => Running is not { State: CutscenePlayer.CutsceneState.Playing } now || now.RunningTime >= at);
            Desk.Shoot($"{name}-{at:00}");
        }
        Desk.Until("the end", static () => Running == null);
    }

    /// <summary>Steers with the stick at the lower left.</summary>
    protected void WalkTo(Vector3 goal, float near, Func<bool>? ended = null)
    {
        var stick = Desk.PlaceOf(Desk.Seen("JoyStickRoot/Corner/FirstChild/Ring/Stick")!);
        var route = new Route(goal);
        for (var tries = 0; tries < 150; tries++)
        {
            if (IsThere()) return;
            Vector3 at = Self!.Transform.Position, way = route.Ahead(at) - at;
            Vector3 right = Camera.Main!.Transform.Right, ahead = new(-right.z, 0f, right.x);
            var push = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, ahead)).Normalised * 50f;
            Desk.Hold(stick, stick + push, 0.3, IsThere);
        }
        Desk.Shoot("lost");
        Assert.Fail($"Never near {goal}: still at {Self!.Transform.Position}.");

        // Looked at in every frame: where frames take long, he would run past it again and again.
        bool IsThere() => ended?.Invoke() == true || Self == null || Self.Transform.Position is var at && MathF.Abs(goal.x - at.x) + MathF.Abs(goal.z - at.z) < near;
    }
}
