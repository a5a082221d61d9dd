using System.Reflection;
using Benchmarks;
using Connection;
using Engine;
using Xunit.Abstractions;

/// <summary>Long runs in the real scenes with the server's monsters. Environment variables make them longer.</summary>
public sealed class LongPlayTests(ITestOutputHelper output) : IDisposable
{
    const int Village = 101, Pass = 102, FramesPerSecond = 30, Window = 10, MaxRequests = 5, OnTheSpot = 1;

    /// <summary>
    /// The permitted growth in the number of objects, bundles, assets, textures and kilobytes of script memory in the second half of a run. Some
    /// growth is normal, because pools fill up and the player finds new items.
    /// </summary>
    static readonly int[] maxGrowth = [400, 20, 120, 40, 1000];

    readonly Play play = new(draws: false, level: 6);

    static int Setting(string name, int defaultValue) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : defaultValue;

    public void Dispose() => play.Dispose();

    void Enter()
    {
        play.Enter("ada");
        play.Until("the village", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());
    }

    void Stand(float x, float z)
    {
        var figure = play.Server.Players[0].Figure!;
        (figure.X, figure.Z) = (x, z);
        Play.Self!.SetPositionWLP(x, z);
    }

    /// <summary>Set AUTO_MINUTES=60 to run for an hour.</summary>
    [Fact]
    public void Auto_combat_keeps_running_without_flooding_the_server_or_leaking_memory()
    {
        var counted = (CountedLibrary)(object)DispatchProxy.Create<INativeLibrary, CountedLibrary>();
        Enter();
        counted.Inner = ConnectionLibrary.Current;
        ConnectionLibrary.Current = (INativeLibrary)(object)counted;
        Stand(104f, 114f);
        ClientCI.GetClientCI()!.BeginAutoFight(null);
        var minutes = Setting("AUTO_MINUTES", 2);
        int deaths = 0, busiest = 0;
        int[] before = [];
        for (var minute = 0; minute < minutes; minute++)
        {
            var progress = Progress();
            for (var second = 0; second < 60; second += Window)
            {
                counted.Sent = 0;
                for (var frame = 0; frame < Window * FramesPerSecond; frame++) play.Step();
                busiest = Math.Max(busiest, counted.Sent / Window);
                if (Play.Self is not { isDie: true }) continue;
                deaths++;
                Revive();
            }
            Assert.True(Progress() > progress, $"No monster died in minute {minute}, at {Play.Self!.Transform.Position}.");
            if (minute == minutes / 2 - 1) before = GetUsage();
        }
        var after = GetUsage();
        output.WriteLine($"{deaths} deaths, {Progress()} experience, {busiest} requests a second; left: {string.Join(' ', before)}, then {string.Join(' ', after)}");
        Assert.InRange(busiest, 0, MaxRequests);
        Assert.All(after.Zip(before, maxGrowth), static pair => Assert.True(pair.First <= pair.Second + pair.Third, $"{pair.First} after {pair.Second}"));
    }

    /// <summary>Returns a number that grows with experience. A higher level counts more than any experience gained in the current one.</summary>
    long Progress() => play.Server.Players[0].Character!.Level * 1_000_000_000L + play.Server.Players[0].Character!.Experience;

    static int[] GetUsage()
    {
        var usage = ResourceUsage.Now();
        return [usage.Objects, usage.Bundles, usage.Assets, usage.Textures, (int)usage.ScriptKilobytes];
    }

    void Revive()
    {
        var request = CG_Char_Revive_Req.Take();
        request.NType = OnTheSpot;
        request.SendPacket();
        play.Until("the player", static () => Play.Self is { isDie: false } self && self.GetIsModelShow());
        ClientCI.GetClientCI()!.BeginAutoFight(null);
    }

    /// <summary>Set RUN_PLACES=200 to try more starting points.</summary>
    [Fact]
    public void Auto_navigation_reaches_a_character_in_another_scene_from_anywhere()
    {
        Enter();
        var goal = new Vector3(80f, 0f, 36f);
        var dice = new Random(7);
        List<string> lost = [];
        for (var left = Setting("RUN_PLACES", 3); left > 0; left--)
        {
            Stand(108f, 50f);
            var place = SomePlace(dice);
            Stand(place.x, place.z);
            play.Step();
            AutoSearchManager.instance!.SearchToTarget(Pass, goal, -1, -1, -1, GlobalDefine.ObjType.OBJTYPE_CHA, 1f, true, null, null, null);
            for (var i = 0; i < 4000 && !Arrived(); i++) play.Step();
            if (!Arrived()) lost.Add($"{place} to {Play.Self!.Transform.Position} in {GameManager.gameManager.RunningScene}");
            ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, Village, 0, -1, true);
            play.Until("the village", static () => GameManager.gameManager.RunningScene == Village && Play.Self.Lives(out var self) && self.GetIsModelShow());
        }
        Assert.Empty(lost);

        bool Arrived() => GameManager.gameManager.RunningScene == Pass && Play.Self.Lives(out var self) && GlobalFunction.GetDistance2D(goal, self.Transform.Position) < 0.5f;
    }

    /// <summary>Returns a random place that can be reached on foot from the village square. This excludes the rocks in the lake.</summary>
    static Vector3 SomePlace(Random dice)
    {
        HashSet<(int X, int Z)> reached = [(108, 50)];
        var open = new Queue<(int X, int Z)>(reached);
        while (open.TryDequeue(out var at))
            foreach (var near in ((int X, int Z)[])[(at.X - 1, at.Z), (at.X + 1, at.Z), (at.X, at.Z - 1), (at.X, at.Z + 1)])
                if (SceneMng.Instance.IsPass(near.X, near.Z) && reached.Add(near)) open.Enqueue(near);
        var all = reached.Order().ToArray();
        var (x, z) = all[dice.Next(all.Length)];
        return new Vector3(x + 0.5f, 0f, z + 0.5f);
    }
}

/// <summary>Wraps the connection and counts the messages that are sent.</summary>
public class CountedLibrary : DispatchProxy
{
    public INativeLibrary Inner { get; set; } = null!;
    public int Sent { get; set; }

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        if (method!.Name == nameof(INativeLibrary.SendCmd)) Sent++;
        return method.Invoke(Inner, arguments);
    }
}
