using AIToolkit;
using Engine;

namespace Benchmarks;

/// <summary>Monsters in the dungeon, where their AI runs on the client: the cost of updating their AI, and of creating them.</summary>
public sealed class AiBenchmarks : IBenchmark
{
    const int Pass = 102, Hollow = 103, Gate = 3, Mossback = 221, Monsters = 100, Wave = 20, Tough = 1_000_000, Rounds = 16, Frames = 300, Unseen = 30;

    [Flags]
    enum Behaviour { None = 0, Search = 1, Chase = 2, Strike = 4, All = Search | Chase | Strike }

    static readonly Vector3 middle = new(80f, 0f, 34f);

    readonly Dictionary<AIEntity, Behaviour> behaviours = [];
    int frame;

    public string Group => "ai";

    public void Run(Results results)
    {
        using var play = new Play(draws: false, level: 5);
        play.Enter("ada");
        EnterHollow(play);
        results.Report("longest frame while 20 monsters appear", Appear(play, Wave), "ms");
        // Some monsters already exist, so only create the rest.
        Appear(play, Monsters - MonsterGenerator.Instance!.monsterDic.Count);

        // From here on, the AI is updated manually so that nothing else in the frame is measured.
        var updater = SceneObject.Find("SceneLogic")!.Get<GameUpdater>()!;
        updater.Enabled = false;
        Results.Settle(() => Think(play, updater, 10));
        behaviours.Clear();
        var rounds = Enumerable.Range(0, Rounds).Select(_ => Think(play, updater, Frames)).ToList();
        results.Report("AI of 100 monsters per frame", rounds.Min(static r => r.Time), "ms");
        // This is not 0, because monsters that would block the player's view move to another position, which allocates a little memory.
        results.Report("bytes allocated by the AI per frame", rounds.Min(static r => r.Bytes), "bytes");
        results.Report("monsters that searched, chased and attacked", behaviours.Values.Count(static done => done == Behaviour.All), "");
    }

    static void EnterHollow(Play play)
    {
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, Pass, 0, -1, true);
        play.Until("the pass", static () => GameManager.gameManager.RunningScene == Pass && Play.Self != null);
        (play.Server.Players[0].Figure!.X, play.Server.Players[0].Figure!.Z) = (106, 58);
        var request = CG_Teleport_Trigger.Take();
        request.SetTeleportID(Gate);
        request.SendPacket();
        play.Until("the hollow", static () => GameManager.gameManager.RunningScene == Hollow && Play.Self.Lives(out var self) && self.GetIsModelShow());
        for (var i = 0; i < 90; i++) play.Step();
        Play.Self!.SetPositionWLP(middle.x, middle.z);
    }

    /// <summary>
    /// Creates monsters in a single frame, like a wave does. Their models load over the following frames. Returns the duration of the longest frame.
    /// </summary>
    static double Appear(Play play, int count)
    {
        var longest = 0.0;
        for (var frame = 0; frame < 90; frame++)
        {
            var from = ThreadClock.Milliseconds;
            if (frame == 0)
                for (var i = 0; i < count; i++)
                    MonsterGenerator.Instance!.GenMonster(new GenMonsterInfo(Mossback,
                        middle + Quaternion.FromEuler(0f, i * 137.5f, 0f) * new Vector3(0f, 0f, 3f + i % 8), Quaternion.Identity, 2, false, false));
            play.Run.Step();
            longest = Math.Max(longest, ThreadClock.Milliseconds - from);
            play.StepServer();
        }
        return longest;
    }

    (double Time, double Bytes) Think(Play play, GameUpdater updater, int frames)
    {
        var (time, allocated) = (0.0, 0L);
        for (var i = 0; i < frames; i++, frame++)
        {
            Play.Self!.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_MaxHP, Tough, false);
            Play.Self!.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_HP, Tough, false);
            HideAndSeek(Play.Self!);
            play.Step();
            var (from, before) = (ThreadClock.Milliseconds, GC.GetAllocatedBytesForCurrentThread());
            updater.OnFrame();
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            time += ThreadClock.Milliseconds - from;
            foreach (var monster in MonsterGenerator.Instance!.monsterDic.Values) Watch(monster.Get<AIEntity>()!);
        }
        return (time / frames, (double)allocated / frames);
    }

    /// <summary>Every ten seconds, prevents monsters from targeting the player for one second, and then moves the player to another position.</summary>
    void HideAndSeek(ClientCha player)
    {
        player.bIsCanSelect = frame % Frames >= Unseen;
        if (frame % Frames != Unseen) return;
        var place = middle + Quaternion.FromEuler(0f, frame / Frames * 137.5f, 0f) * new Vector3(0f, 0f, 4f);
        player.SetPositionWLP(place.x, place.z);
    }

    void Watch(AIEntity monster)
    {
        var does = monster.AITargetObjID == 0 ? Behaviour.Search : monster.clientCha.IsMoving ? Behaviour.Chase : monster.clientCha.currMethod != null ? Behaviour.Strike : Behaviour.None;
        behaviours[monster] = behaviours.GetValueOrDefault(monster) | does;
    }
}
