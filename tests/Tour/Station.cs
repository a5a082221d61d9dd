using Engine;
using Server;
using Server.Accounts;

namespace Tour;

/// <summary>
/// Base class for the stations of the tour. Each station plays a part of the game with its own server and character, and saves screenshots in
/// artifacts/tour. To add one, write a class like this. It is found automatically and runs in parallel with the others.
/// <code>
/// public sealed class PierStation() : Station(Village, x: 100, z: 60)
/// {
///     [Fact]
///     public void The_lake_is_visible_from_the_pier()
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

    /// <param name="experience">The experience gained towards the next level.</param>
    /// <param name="isSkilled">Whether the character has all skills of its level.</param>
    /// <param name="prepare">Prepares the accounts on the server.</param>
    /// <param name="hasStory">Whether the character gets missions.</param>
    /// <param name="model">The role of the character, as chosen during character creation.</param>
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
            Desk.IsFastForward = true;
            LogIn(Password);
            Desk.Until("the character", static () => RoleChooseController.Instance() is { IsLoadModelFinish: true });
            Desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
            Desk.Until("the world", () => IsIn(scene));
            // The news can take up to a minute to appear on a busy machine, and the character must not be attacked during that time.
            Fighter(Account).HelplessUntil = double.PositiveInfinity;
            // New players see the story before the news. Neither appears until the fight has ended.
            Desk.Until("the news", static () => Desk.Seen("HouGongGao") != null || Desk.Seen("StoryGuideLogic") != null, () =>
            {
                Fighter(Account).FoughtAt = double.NegativeInfinity;
                Desk.Frame();
            });
            if (Desk.Seen("StoryGuideLogic") == null) ReadNews();
            Desk.IsFastForward = false;
            Desk.Wait(0.5);
            Fighter(Account).HelplessUntil = 0;
        }
        catch
        {
            Dispose(); // Dispose is not called if the constructor fails.
            throw;
        }
    }

    /// <summary>Starts with the program itself, before login.</summary>
    /// <param name="prepare">Prepares the accounts on the server.</param>
    protected Station(ServerSettings settings, Action<AccountStore>? prepare = null)
    {
        // The client requires fixed ports, so stations that run in parallel use different addresses.
        var id = Environment.ProcessId;
        Address = $"127.{1 + (id >> 16)}.{(id >> 8) & 255}.{id & 255}";
        using (var accounts = new AccountStore(home + "/accounts.db"))
        {
            prepare?.Invoke(accounts);
            accounts.Save();
        }
        server = ServerHost.TryStart(settings with { WorldBossInterval = int.MaxValue, Address = Address, DataFile = home + "/accounts.db", PatchFolder = Patches })
            ?? throw new InvalidOperationException($"The server could not open its ports at {Address}. They may be in use.");
        album = new Album(GetType().Name.Replace(nameof(Station), "").ToLowerInvariant());
        Desk = new Desk(home, Address, album);
    }

    protected Desk Desk { get; private set; }
    protected string Address { get; }

    /// <summary>Gets the folder of the patches that the server provides.</summary>
    protected string Patches => home + "/patches";

    /// <summary>Returns the server's data for a player's character, including all its attributes.</summary>
    protected Server.Combat.Fighter Fighter(string account) => server.Game.Players.First(player => player.Figure?.Name == account).Figure!.Fighter!;

    /// <summary>Gets the game on the server.</summary>
    protected GameServer World => server.Game;

    /// <summary>Starts the world boss event, which does not start automatically here.</summary>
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

    /// <summary>Closes the game and starts it again with the same files.</summary>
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
        Desk.Until("the news close", static () => Desk.Seen("HouGongGao") == null);
    }

    /// <summary>Skips the current cutscene.</summary>
    protected void SkipCutscene()
    {
        Desk.Tap("StoryUI/Side/Skip");
        Desk.Until("the world again", static () => DramaAnimManager.Instance is { cutSceneType: DramaAnimManager.DramaType.None } && Self != null);
    }

    static Cutscene? Running => SceneObject.Find("DramaAnimRoot/cutScnInit").Lives(out var told) ? told.Get<Cutscene>() : null;

    /// <summary>Jumps to a time in the current cutscene, in seconds, and takes a screenshot.</summary>
    protected void JumpTo(float second)
    {
        Desk.Until("the cutscene starts", static () => Running is { State: CutscenePlayer.CutsceneState.Playing });
        Running!.SetRunningTime(second);
        Desk.Wait(0.2);
        Desk.Shoot($"at-{second:00}");
    }

    /// <summary>Watches the current cutscene to its end, and takes a screenshot every three seconds.</summary>
    protected void Watch(string name)
    {
        const float every = 3f;
        Desk.Until(name, static () => Running is { State: CutscenePlayer.CutsceneState.Playing });
        for (var at = every / 2f; Running.Lives(out var told) && at < told.Duration; at += every)
        {
            Desk.Until($"{name} at {at:0}", () => Running is not { State: CutscenePlayer.CutsceneState.Playing } now || now.RunningTime >= at);
            Desk.Shoot($"{name}-{at:00}");
        }
        Desk.Until("the end of the cutscene", static () => Running == null);
    }

    /// <summary>Walks to a goal using the joystick.</summary>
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
        Assert.Fail($"The player did not reach {goal} and is at {Self!.Transform.Position}.");

        // This is checked every frame. Otherwise the player would run past the goal at a low frame rate.
        bool IsThere() => ended?.Invoke() == true || Self == null || Self.Transform.Position is var at && MathF.Abs(goal.x - at.x) + MathF.Abs(goal.z - at.z) < near;
    }
}
