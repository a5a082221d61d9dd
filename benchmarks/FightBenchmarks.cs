/*
 * Stages a fight between 50 players and 40 monsters on a server that the benchmark steps itself,
 * and measures only the client's part of each frame. Gather places everyone and sets battle, which
 * Strike and Foe need. Fight then advances the frames: every sixth one starts with Strike, which
 * makes the players attack, then the server steps, and then the client's step is timed with
 * ThreadClock. The frame counter runs on between calls of Fight, so the rhythm of attacks is never
 * interrupted. Draw repeats the measurement with rendering attached.
 */
using System.Runtime.InteropServices;
using Engine;
using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Combat;
using Server.Net;
using Server.Tests;
using Server.World;

namespace Benchmarks;

/// <summary>The CPU time of a frame while players and monsters fight in a meadow, excluding the server.</summary>
public sealed class FightBenchmarks : IBenchmark
{
    const int Village = 101, Players = 50, Monsters = 40, Mossback = 201, Rounds = 8;
    /// <summary>
    /// At 30 frames per second, asking every 6 frames makes five attacks per second.
    /// </summary>
    const int Stroke = 1, Whirl = 2, FramesPerSecond = 30, AsksEvery = 6, Tough = 20_000;
    const float Near = 1.8f;

    static readonly Vector2 meadow = new(108f, 112f);

    /// <summary>
    /// The 49 players who join in Gather, each with their fighter on the server. The hero is not
    /// among them and attacks through the client's own code.
    /// </summary>
    readonly List<(GameClient Client, Fighter Self)> others = [];
    readonly List<double> times = [];
    Battle battle = null!;
    int frame;

    public string Group => "fight";

    public void Run(Results results)
    {
        using var play = new Play(draws: false);
        play.Enter("ada");
        Gather(play);
        Results.Settle(() => Fight(play, 1));
        var rounds = Enumerable.Range(0, Rounds).Select(_ => Fight(play, 10)).ToList();
        // Each figure takes its own minimum, so the three may come from different rounds.
        results.Report("frame with 50 players fighting 40 monsters", rounds.Min(static r => r.Mean), "ms");
        results.Report("99th percentile of these frames", rounds.Min(static r => r.Slow), "ms");
        results.Report("bytes allocated per frame", rounds.Min(static r => r.Bytes), "bytes");
        results.Report("effects in the last frame", GameManager.gameManager.EffectManager!.GetEffectCount(), "");
        Draw(play, results);
    }

    /// <summary>Measures the client's share of the drawing cost. All driver functions are replaced by ones that do nothing.</summary>
    void Draw(Play play, Results results)
    {
        // The C library's abs reads no memory and changes nothing, so calling it in place of a
        // driver function does practically no work.
        var nothing = NativeLibrary.GetExport(NativeLibrary.Load(OperatingSystem.IsWindows() ? "ucrtbase" : "libc.so.6"), "abs");
        Rendering.Attach(_ => nothing);
        try
        {
            Results.Settle(() => Fight(play, 1));
            results.Report("frame including drawing", Fight(play, 10).Mean, "ms");
            results.Report("draw calls per frame", Rendering.Draws, "");
        }
        finally
        {
            Rendering.Detach();
        }
    }

    /// <summary>Places a player in front of each monster. The remaining players share monsters.</summary>
    void Gather(Play play)
    {
        battle = play.Server.FindScene(Village)!.Battle!;
        for (var i = 0; i < Monsters; i++) battle.Settle(new WandererPlan(Mossback, Place(i).x, Place(i).y, 1f));
        // Starts at 1 because the hero has already entered and counts as one of the 50.
        for (var i = 1; i < Players; i++)
        {
            var client = play.Join($"fighter{i}");
            // Relies on Join having put the new player at the end of the server's list.
            others.Add((client, play.Server.Players[^1].Figure!.Fighter!));
        }
        var all = play.Server.Players;
        for (var i = 0; i < all.Count; i++)
        {
            all[i].Character!.Skills[Whirl] = new LearnedSkill(1);
            // Players 0 to 39 stand 1.8 below their own monster in z. Players 40 to 49 wrap around
            // to monsters 0 to 9 and stand on the other side of them.
            var figure = all[i].Figure!;
            (figure.X, figure.Z) = (Place(i % Monsters).x, Place(i % Monsters).y - (i < Monsters ? Near : -Near));
            // The position was set directly on the server's figure, so the clients have to be told
            // about it.
            battle.Scene.Broadcast(figure, Messages.Move(figure, MoveType.PullBack, (figure.X, figure.Z)));
        }
        play.Until("the crowd", static () => ObjManager.Instance.allClientChaIdInScene.Count >= Players + Monsters);
    }

    /// <summary>
    /// Rows of eight, 3.2 apart in x and 4.2 in z. Monster 0 is at (97, 102) and monster 39 at
    /// (119.4, 118.8).
    /// </summary>
    static Vector2 Place(int i) => meadow + new Vector2(i % 8 * 3.2f - 11f, i / 8 * 4.2f - 10f);

    (double Mean, double Slow, double Bytes) Fight(Play play, int seconds)
    {
        long allocated = 0;
        // Clear keeps the capacity, so after the first long round the list no longer grows and
        // adds nothing to the measured bytes.
        times.Clear();
        for (var i = 0; i < seconds * FramesPerSecond; i++, frame++)
        {
            if (frame % AsksEvery == 0) Strike();
            play.StepServer();
            long before = GC.GetAllocatedBytesForCurrentThread();
            var from = ThreadClock.Milliseconds;
            play.Run.Step();
            times.Add(ThreadClock.Milliseconds - from);
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        var mean = times.Average();
        times.Sort();
        // In ten seconds there are 300 times, so this takes index 296 of the sorted list, and
        // three frames are slower. The list has to be sorted first.
        return (mean, times[times.Count * 99 / 100 - 1], (double)allocated / times.Count);
    }

    /// <summary>Makes all characters attack continuously. Nobody can die, because that would create new characters during the measurement.</summary>
    void Strike()
    {
        // Every 25th attack is a Whirl, which means at frames 0, 150, 300 and so on, once in five
        // seconds.
        var skill = frame / AsksEvery % 25 == 0 ? Whirl : Stroke;
        foreach (var fighter in battle.Fighters)
        {
            fighter[Atb.MaxHealth] = Tough;
            if (fighter.Atbs[Atb.Health] < Tough / 2) fighter.Recover();
        }
        foreach (var (client, self) in others)
        {
            // Takes in and drops what the server sent, so that packets don't pile up in clients
            // whose messages nobody reads.
            client.Receive();
            client.Packets.Clear();
            if (Foe(self) is not { } foe) continue;
            client.Send(new CG_Use_Skill { NSkillIndex = (uint)skill, NSkillDirection = Heading.ToMessage(Heading.Of(foe.Place - self.Place)) }, MessageID.PACKET_CG_USE_SKILL);
        }
        if (Play.Self.Lives(out var player) && TargetScan.FindNearestEnemy(player, 5f).Lives(out var near))
            player.SendSkill(skill, near.Transform.Position - player.Transform.Position, near.objID, -1);
    }

    /// <summary>
    /// Fighters without a player are the monsters. The result is null when none of them is alive,
    /// and the caller then skips the attack.
    /// </summary>
    Fighter? Foe(Fighter self) =>
        battle.Fighters.Where(static f => f.Player == null && !f.IsDead).MinBy(f => System.Numerics.Vector2.DistanceSquared(f.Place, self.Place));
}

/// <summary>The CPU time of the current thread, which is not affected by other load on the machine.</summary>
static partial class ThreadClock
{
    /// <summary>
    /// Linux's CLOCK_THREAD_CPUTIME_ID.
    /// </summary>
    const int ThisThread = 3;

    public static double Milliseconds
    {
        get
        {
            // On other systems this is elapsed time, which does include waiting and other load.
            // Callers only use differences between two readings, so the starting point doesn't
            // matter.
            if (!OperatingSystem.IsLinux()) return System.Diagnostics.Stopwatch.GetElapsedTime(0).TotalMilliseconds;
            clock_gettime(ThisThread, out var time);
            return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
        }
    }

    /// <summary>
    /// Has to match the C struct timespec: seconds first, then nanoseconds, both as wide as a
    /// pointer on 64-bit Linux.
    /// </summary>
    struct Time
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int clock_gettime(int clock, out Time time);
}
