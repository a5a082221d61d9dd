using System.Diagnostics;
using Engine;
using Server.Tests;

namespace Benchmarks;

/// <summary>The CPU time of a frame in a village full of players, excluding drawing and the server.</summary>
public sealed class WorldBenchmarks : IBenchmark
{
    const int Players = 200, Frames = 120, ReportEvery = 15;

    public string Group => "world";

    public void Run(Results results)
    {
        using var play = new Play(draws: false);
        play.Enter("ada");
        FillTracker();
        results.Report("frame alone in the village", Measure(play, []).Time, "ms");

        List<Walker> others = [.. Enumerable.Range(0, Players).Select(i => new Walker(play.Join($"walker{i}"), i))];
        play.Until("the other players", static () => Seen() == Players);
        results.Report("frame with 200 standing players", Measure(play, others).Time, "ms");
        others.ForEach(static other => other.Walks = true);
        // When players come into view for the first time, their models are created. A single frame like this would distort the results, so run this
        // once before measuring.
        Measure(play, others);
        var (time, bytes) = Measure(play, others);
        results.Report("frame with 200 walking players", time, "ms");
        results.Report("bytes allocated per frame", bytes, "bytes");
        results.Report("players shown", AutoHideChaHandler.Instance.ShowModelListInView.Count, "");
    }

    static void FillTracker()
    {
        var book = GameManager.gameManager.MissionManager;
        book.bCanAutoDoNextMission = false;
        for (var mission = 1; mission <= 10; mission++) book.AddMissionToUser(mission, 0, (byte)Games.Mission.MissionState.Mission_Accepted);
    }

    static int Seen() => ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Count(static cha => cha != null && cha.IsPlayer() && !cha.IsMainPlayer());

    /// <summary>Returns the mean over several seconds, because each frame updates different things. The result is the best of several rounds.</summary>
    static (double Time, double Bytes) Measure(Play play, List<Walker> others)
    {
        var (time, bytes) = (double.MaxValue, double.MaxValue);
        var frame = 0;
        Results.Settle(() => Step());
        for (var round = 0; round < 8; round++)
        {
            var (ticks, allocated) = (0L, 0L);
            for (var i = 0; i < Frames; i++)
            {
                var (took, left) = Step();
                (ticks, allocated) = (ticks + took, allocated + left);
            }
            time = Math.Min(time, Stopwatch.GetElapsedTime(0, ticks).TotalMilliseconds / Frames);
            bytes = Math.Min(bytes, (double)allocated / Frames);
        }
        return (time, bytes);

        (long Ticks, long Bytes) Step()
        {
            others.ForEach(other => other.Step(frame));
            frame++;
            play.StepServer();
            long from = Stopwatch.GetTimestamp(), before = GC.GetAllocatedBytesForCurrentThread();
            play.Run.Step();
            return (Stopwatch.GetTimestamp() - from, GC.GetAllocatedBytesForCurrentThread() - before);
        }
    }

    /// <summary>A player who walks back and forth in their own direction, starting near the measured player.</summary>
    sealed class Walker(GameClient client, int number)
    {
        const float Far = 8f, Speed = 5f;

        readonly Vector3 home = Play.Self!.Transform.Position;
        readonly float yaw = number * 360f / Players;

        public bool Walks { get; set; }

        public void Step(int frame)
        {
            if ((frame + number) % ReportEvery != 0) return;
            // Read and discard all messages, because the server disconnects clients that do not read them.
            client.Receive();
            client.Packets.Clear();
            if (!Walks) return;
            var way = frame / 30f * Speed % (Far * 2f);
            var back = way > Far;
            var at = home + Quaternion.FromEuler(0f, yaw, 0f) * new Vector3(0f, 0f, back ? Far * 2f - way : way);
            client.Walk(at.x, at.z, (yaw + (back ? 180f : 0f)) % 360f);
        }
    }
}
