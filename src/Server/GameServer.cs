using Connection;
using Server.Accounts;
using Server.Activities;
using Server.Items;
using Server.Net;
using Server.Social;
using Server.World;

namespace Server;

/// <summary>
/// The whole server. It does nothing by itself: whoever holds it hands it links and steps its time, in a loop by the
/// clock or from within a test.
/// </summary>
public sealed class GameServer : ILinkHost
{
    /// <summary>Links that nobody has logged in on yet.</summary>
    const int MaxPendingConnections = 1000;

    readonly List<Doorman> doormen = [];
    readonly List<Player> players = [];
    readonly Dictionary<int, Scene> scenes;
    readonly List<Scene> privateScenes = [];
    readonly Random random;
    readonly FigureIds ids = new();
    readonly TimeProvider clock;

    /// <param name="settings">How it is run.</param>
    /// <param name="world">What is where; by default what the settings name.</param>
    /// <param name="seed">Makes its chances come alike each time.</param>
    /// <param name="content">Decides fights; by default the game's own, if the world is.</param>
    /// <param name="clock">Tells the day.</param>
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
        Beasts = [.. (content?.Beasts.Values ?? Enumerable.Empty<GCGame.Table.Tab_WorldBoss>()).Select(row => new GreatBeast(this, row))];
        Accounts = new AccountStore(settings.DataFile); // The last, so that nothing that fails leaves it open.
    }

    public ServerSettings Settings { get; }
    public WorldPlan World { get; }
    public AccountStore Accounts { get; }

    /// <summary>None where nobody fights or owns anything.</summary>
    public GameContent? Content { get; }

    internal Forge? Forge { get; }
    internal GreatBeast[] Beasts { get; }

    /// <summary>For trying things out: the great beast comes in the next step, whatever the clock says.</summary>
    public bool CallsBeast { get; set; }
    internal Rankings Rankings { get; }

    /// <summary>None where there are no cards.</summary>
    internal CardDealer? Cards { get; }

    /// <summary>Seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Seconds since 1970, right also after the machine has slept.</summary>
    public uint CalendarTime => (uint)clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Where the server stands.</summary>
    public DateOnly Today => DateOnly.FromDateTime(clock.GetLocalNow().DateTime);

    public uint Milliseconds => (uint)(long)(Now * 1000);
    public IReadOnlyList<Player> Players => players;
    public bool IsStopped { get; private set; }

    internal LoginQueue Queue { get; } = new();
    internal int Room => Settings.MaxPlayers - players.Count;

    /// <summary>A scene for all. Dungeons and stages are none.</summary>
    public Scene? FindScene(int id) => scenes.GetValueOrDefault(id);

    /// <summary>A scene of one's own, as nobody has entered it yet.</summary>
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
        if (doormen.Count >= MaxPendingConnections)
        {
            // Whoever holds many links can't keep others out with them.
            doormen[0].Link.Close();
            doormen.RemoveAt(0);
        }
        doormen.Add(new Doorman(this, link, port));
        return true;
    }

    public void Step(double seconds)
    {
        if (IsStopped)
            return;
        Now += seconds;
        for (var i = doormen.Count - 1; i >= 0; i--)
        {
            doormen[i].Step(seconds);
            if (doormen[i].IsDone)
                doormen.RemoveAt(i);
        }
        Queue.Step(seconds);

        Each(players, player => player.Step(seconds), static (player, why) => player.LetGo(why));
        Each(scenes.Values.Concat(privateScenes), scene => scene.Step(seconds), Renew);
        Each(Beasts, beast => beast.Step(CallsBeast), static (beast, why) => ServerLog.Error($"{beast.Row.BossName} stays away: {why}"));
        CallsBeast = false;
        // Saved first, then told: what a player has seen of his characters and things outlives any crash.
        var isSaved = Accounts.Save();
        Each(players, player => player.EndStep(isSaved), static (player, why) => player.LetGo(why));
    }

    /// <summary>One's trouble must not end the game for everyone: who fails is let go, and the others go on.</summary>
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

    /// <summary>Nobody knows what is wrong in it. Everybody leaves, and a scene for all begins anew.</summary>
    void Renew(Scene scene, Exception why)
    {
        ServerLog.Error($"The scene {scene.Plan.Id} ends: {why}");
        foreach (var player in players.Where(player => player.IsIn(scene)).ToArray())
            player.LetGo(why);
        if (scene.Plan.IsPrivate)
            Close(scene);
        else
            scenes[scene.Plan.Id] = new Scene(scene.Plan, ids, random, Content);
    }

    /// <summary>Sends everyone home and saves. The server takes no links afterwards.</summary>
    public void Stop()
    {
        Each(players, static player => player.Dismiss(), static (player, why) => player.LetGo(why));
        foreach (var doorman in doormen)
            doorman.Link.Close();
        doormen.Clear();
        Accounts.Save();
        Accounts.Dispose();
        IsStopped = true;
    }

    internal uint NewFigureId() => ids.Take();

    internal Player? FindSession(long id) => players.Find(player => player.Session.Id == id);

    /// <summary>Whose login gave out this token.</summary>
    internal Player? FindToken(string token) => players.Find(player => Credentials.IsAccessToken(player.Session.Key, token));

    /// <summary>Who plays this character now.</summary>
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
        // A login server only confirms who one is.
        if (port != Settings.LoginPort)
            player.SendCharacters();
    }

    internal void Forget(Player player) => players.Remove(player);
}
