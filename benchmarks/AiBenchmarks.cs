using AIToolkit;
using Engine;

namespace Benchmarks;

/// <summary>Monsters who act by themselves in the dungeon, where the client alone decides: what their thoughts cost, and their arrival.</summary>
public sealed class AiBenchmarks : IBenchmark
{
    const int Pass = 102, Hollow = 103, Gate = 3, Mossback = 221, Monsters = 100, Wave = 20, Tough = 1_000_000, Rounds = 8, Frames = 150;

    static readonly Vector3 middle = new(80f, 0f, 34f);

    public string Group => "ai";

    public void Run(Figures figures)
    {
        using var play = new Play(draws: false, level: 5);
        play.Enter("ada");
        EnterHollow(play);
        figures.Report("the longest frame while 20 monsters appear", Appear(play, Wave), "ms");
        Appear(play, Monsters - Wave);

        // They think when told to, so that nothing else of the frame is counted.
        var updater = SceneObject.Find("SceneLogic")!.Get<GameUpdater>()!;
        updater.Enabled = false;
        Figures.Settle(() => Think(play, updater, 10));
        var rounds = Enumerable.Range(0, Rounds).Select(_ => Think(play, updater, Frames)).ToList();
        figures.Report("100 who search, chase and strike, in a frame", rounds.Min(static r => r.Time), "ms");
        figures.Report("bytes allocated by them", rounds.Min(static r => r.Bytes), "bytes");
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

    /// <summary>In one frame, as a wave does; their bodies follow in the next ones.</summary>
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

    static (double Time, double Bytes) Think(Play play, GameUpdater updater, int frames)
    {
        var (time, allocated) = (0.0, 0L);
        for (var i = 0; i < frames; i++)
        {
            Play.Self!.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_MaxHP, Tough, false);
            Play.Self!.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_HP, Tough, false);
            play.Step();
            var (from, before) = (ThreadClock.Milliseconds, GC.GetAllocatedBytesForCurrentThread());
            updater.OnFrame();
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            time += ThreadClock.Milliseconds - from;
        }
        return (time / frames, (double)allocated / frames);
    }
}
