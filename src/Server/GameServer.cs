using Connection;
using Server.Accounts;
using Server.Activities;
using Server.Items;
using Server.Net;
using Server.Social;
using Server.World;

namespace Server;

/// <summary>
/// The game server without sockets, web pages or a clock. Its owner passes it connections and calls <see cref="Step"/>, either in a loop or from a
/// test.
/// </summary>
public sealed class GameServer : ILinkHost
{
    /// <summary>The maximum number of connections that have not logged in yet.</summary>
    const int MaxPendingConnections = 1000;

    readonly List<Handshake> handshakes = [];
    readonly List<Player> players = [];
    readonly Dictionary<int, Scene> scenes;
    readonly List<Scene> privateScenes = [];
    readonly Random random;
    readonly FigureIds ids = new();
    readonly TimeProvider clock;

    /// <param name="world">The scenes and the figures in them. Loaded from the world file in the settings by default.</param>
    /// <param name="seed">The seed for random numbers. With 0, they differ in each run.</param>
    /// <param name="content">
    /// The game's tables, which fights depend on. Loaded from the content folder by default, unless <paramref name="world"/> is given.
    /// </param>
    /// <param name="clock">The source of the date and time.</param>
    public GameServer(ServerSettings settings, WorldPlan? world = null, int seed = 0, GameContent? content = null, TimeProvider? clock = null)
    {
        this.clock = clock ?? TimeProvider.System;
        content ??= world == null ? GameContent.Load(settings.ContentFolder) : null;
        (Settings, Content) = (settings, content);
        World = (world ?? WorldPlan.Load(settings.WorldFile)).WithPlaces(content);
        random = seed == 0 ? new Random() : new Random(seed);
        Forge = content == null ? null : new Forge(content, random);
        Rankings = new Rankings(this);
        Cards = content is not { Cards.Count: > 0 } ? null : new CardDealer(content, random);
        scenes = World.Scenes.Where(static plan => !plan.IsPrivate).ToDictionary(plan => plan.Id, plan => new Scene(plan, ids, random, content));
        WorldBosses = [.. (content?.WorldBosses.Values ?? Enumerable.Empty<GCGame.Table.Tab_WorldBoss>()).Select(row => new WorldBoss(this, row))];
        Accounts = new AccountStore(settings.DataFile); // Opened last so that no other failure leaves the file open.
    }

    public ServerSettings Settings { get; }
    public WorldPlan World { get; }
    public AccountStore Accounts { get; }

    /// <summary>The game's tables, or null for a server without fights and items.</summary>
    public GameContent? Content { get; }

    internal Forge? Forge { get; }
    internal WorldBoss[] WorldBosses { get; }

    /// <summary>Whether the world boss appears in the next step, regardless of the time. For testing.</summary>
    public bool SpawnsWorldBoss { get; set; }
    internal Rankings Rankings { get; }

    /// <summary>Null if the content has no cards.</summary>
    internal CardDealer? Cards { get; }

    /// <summary>The time since the server started, in seconds.</summary>
    public double Now { get; private set; }

    /// <summary>The Unix time in seconds. Unlike <see cref="Now"/>, it stays correct if the machine sleeps.</summary>
    public uint CalendarTime => (uint)clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>The date in the server's time zone.</summary>
    public DateOnly Today => DateOnly.FromDateTime(clock.GetLocalNow().DateTime);

    public uint Milliseconds => (uint)(long)(Now * 1000);
    public IReadOnlyList<Player> Players => players;
    public bool IsStopped { get; private set; }

    internal LoginQueue Queue { get; } = new();
    internal int FreePlaces => Settings.MaxPlayers - players.Count;

    /// <summary>Returns a shared scene, or null if there is none with this ID. The scenes of dungeons and cutscenes are private.</summary>
    public Scene? FindScene(int id) => scenes.GetValueOrDefault(id);

    /// <summary>Creates a private scene, such as a dungeon. Returns null if the ID is not that of a private scene.</summary>
    internal Scene? OpenPrivate(int id)
    {
        if (Array.Find(World.Scenes, plan => plan.Id == id && plan.IsPrivate) is not { } plan)
            return null;
        var scene = new Scene(plan, ids, random, Content);
        privateScenes.Add(scene);
        return scene;
    }

    internal void Close(Scene scene) => privateScenes.Remove(scene);

    public bool Accept(ILink link, int port)
    {
        if (IsStopped)
            return false;
        if (handshakes.Count >= MaxPendingConnections)
        {
            // Drop the oldest connection so that nobody can lock others out by opening many of them.
            handshakes[0].Link.Close();
            handshakes.RemoveAt(0);
        }
        handshakes.Add(new Handshake(this, link, port));
        return true;
    }

    public void Step(double seconds)
    {
        if (IsStopped)
            return;
        Now += seconds;
        for (var i = handshakes.Count - 1; i >= 0; i--)
        {
            handshakes[i].Step(seconds);
            if (handshakes[i].IsDone)
                handshakes.RemoveAt(i);
        }
        Queue.Step(seconds);

        Each(players, player => player.Step(seconds), static (player, why) => player.LetGo(why));
        Each(scenes.Values.Concat(privateScenes), scene => scene.Step(seconds), Renew);
        Each(WorldBosses, boss => boss.Step(SpawnsWorldBoss), static (boss, why) => ServerLog.Error($"The world boss {boss.Row.BossName} failed: {why}"));
        SpawnsWorldBoss = false;
        // Save before sending anything so that the characters and items that players have seen survive a crash.
        var isSaved = Accounts.Save();
        Each(players, player => player.EndStep(isSaved), static (player, why) => player.LetGo(why));
    }

    /// <summary>Calls a step for each element. If one throws an exception, <paramref name="letGo"/> handles it, and the other elements continue.</summary>
    static void Each<T>(IEnumerable<T> all, Action<T> step, Action<T, Exception> letGo)
    {
        foreach (var one in all.ToArray())
        {
            try
            {
                step(one);
            }
            catch (Exception e)
            {
                letGo(one, e);
            }
        }
    }

    /// <summary>
    /// Handles an exception in a scene. The scene may be in an invalid state, so everyone in it is disconnected, and a shared scene is created again.
    /// </summary>
    void Renew(Scene scene, Exception why)
    {
        ServerLog.Error($"Scene {scene.Plan.Id} failed and was closed: {why}");
        foreach (var player in players.Where(player => player.IsIn(scene)).ToArray())
            player.LetGo(why);
        if (scene.Plan.IsPrivate)
            Close(scene);
        else
            scenes[scene.Plan.Id] = new Scene(scene.Plan, ids, random, Content);
    }

    /// <summary>Disconnects all players and saves. The server accepts no connections afterwards.</summary>
    public void Stop()
    {
        Each(players, static player => player.Dismiss(), static (player, why) => player.LetGo(why));
        foreach (var handshake in handshakes)
            handshake.Link.Close();
        handshakes.Clear();
        Accounts.Save();
        Accounts.Dispose();
        IsStopped = true;
    }

    internal uint NewFigureId() => ids.Take();

    internal Player? FindSession(long id) => players.Find(player => player.Session.Id == id);

    /// <summary>Returns the player whose session this access token belongs to.</summary>
    internal Player? FindToken(string token) => players.Find(player => Credentials.IsAccessToken(player.Session.Key, token));

    /// <summary>Returns the player who is in the game with this character.</summary>
    internal Player? FindCharacter(long id) => players.Find(player => player.IsPlaying && player.Character!.Id == id);

    internal Player? FindPlayer(Account account) => players.Find(player => player.Account == account);

    internal void Welcome(Account account, Session session, int port)
    {
        if (FindPlayer(account) is { } former)
        {
            ServerLog.Info($"{account.Name} logs in again and replaces the earlier login.");
            former.Dismiss(isReplaced: true);
        }
        var player = new Player(this, account, session);
        players.Add(player);
        // Clients use the login port only to verify the account, so do not send the characters there.
        if (port != Settings.LoginPort)
            player.SendCharacters();
    }

    internal void Forget(Player player) => players.Remove(player);
}
