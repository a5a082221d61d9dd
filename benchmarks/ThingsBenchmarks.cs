/*
 * Measures what a frame of the running game costs, mostly by timing frames before and after
 * something is added and reporting the difference. Run plays one session without drawing, for
 * plants, dropped items, and walkers on foot and then riding. ShowModels plays a second one with
 * drawing, for characters in windows. In the first session, timed frames pass through Step, which
 * moves the walkers and the server before it times the client alone.
 */
using Engine;
using Server.Net;
using Server.Tests;

namespace Benchmarks;

/// <summary>The cost of mounts, loot, plants to gather, and characters displayed in windows.</summary>
public sealed class ThingsBenchmarks : IBenchmark
{
    /// <summary>
    /// Plants and items both count their IDs up from FirstId, so the plants have to be removed
    /// before items are dropped. The report labels repeat 30, 40 and 50 as text and must change
    /// along with these numbers.
    /// </summary>
    const int Others = 50, Loot = 40, Herbs = 30, Frames = 120, Rounds = 8, FirstId = 60_000, MossStone = 311, Moonleaf = 1, Body = 1, Horse = 1;
    const float Speed = 5f, Far = 8f;

    readonly List<GameClient> walkers = [];
    int frame;

    public string Group => "things";

    public void Run(Results results)
    {
        using (var play = new Play(draws: false))
        {
            play.Enter("ada");
            var empty = Measure(play);
            for (var i = 0; i < Herbs; i++)
                ObjManager.Instance.CreateCollectObj(new Collect_Init_Data { m_ObjID = FirstId + i, m_AttrID = Moonleaf, m_fX = 100f + i % 6 * 3f, m_fZ = 44f + i / 6 * 3f });
            Wait(play, 60);
            results.Report("30 plants, per frame", Measure(play) - empty, "ms");
            for (var i = 0; i < Herbs; i++) ObjManager.Instance.RemoveObj(FirstId + i, 0f);

            results.Report("longest frame when 40 items drop at once", Results.Best(() =>
            {
                var longest = Drop(play);
                Wait(play, 300);
                return longest;
            }), "ms");

            for (var i = 0; i < Others; i++) walkers.Add(play.Join($"walker{i}"));
            play.Until("the walkers", static () => ObjManager.Instance.allClientChaIdInScene.Count >= Others);
            Wait(play, 120);
            var onFoot = Measure(play);
            foreach (var player in play.Server.Players.Skip(1))
            {
                player.Figure!.Mount = Horse;
                play.Server.FindScene(101)!.Broadcast(player.Figure, Messages.Mount(player.Figure));
            }
            Wait(play, 120);
            results.Report("frame with 50 players on foot", onFoot, "ms");
            results.Report("additional time when they ride", Measure(play) - onFoot, "ms");
        }
        // These clients belong to the session that has just ended, and Step would still move them
        // if Run were called again.
        walkers.Clear();
        ShowModels(results);
    }

    void Wait(Play play, int frames)
    {
        for (var i = 0; i < frames; i++) Step(play);
    }

    double Step(Play play)
    {
        for (var i = 0; i < walkers.Count; i++)
        {
            // Spreads the walking messages out, so that with 50 walkers only three or four send
            // one in the same frame.
            if ((frame + i) % 15 != 0) continue;
            // The distance runs from 0 to 16 and is folded back at 8. At frame 60 it is 10, so
            // walker 0 is 6 from the centre and faces 180 degrees, on its way back.
            var way = frame / 30f * Speed % (Far * 2f);
            var at = new Vector3(108f, 0f, 52f) + Quaternion.FromEuler(0f, i * 7.2f, 0f) * new Vector3(0f, 0f, way > Far ? Far * 2f - way : way);
            walkers[i].Walk(at.x, at.z, (i * 7.2f + (way > Far ? 180f : 0f)) % 360f);
        }
        frame++;
        play.StepServer();
        var from = ThreadClock.Milliseconds;
        play.Run.Step();
        return ThreadClock.Milliseconds - from;
    }

    /// <summary>Returns the mean time of a frame, from the best of several rounds.</summary>
    double Measure(Play play)
    {
        Results.Settle(() => Step(play));
        return Enumerable.Range(0, Rounds).Min(_ => Enumerable.Range(0, Frames).Average(_ => Step(play)));
    }

    double Drop(Play play)
    {
        var from = ThreadClock.Milliseconds;
        for (var i = 0; i < Loot; i++)
            ObjManager.Instance.CreateItem(new Obj_Init_Data { m_ObjID = FirstId + i, m_RoleAttrID = MossStone, m_Param1 = 1, m_fX = 104f + i % 8, m_fZ = 48f + i / 8 });
        // The time to create the items is added to the first step after it, as if both were one
        // frame. Later frames count only if one is longer.
        var longest = ThreadClock.Milliseconds - from;
        longest += Step(play);
        return Math.Max(longest, Enumerable.Range(0, 60).Max(_ => Step(play)));
    }

    /// <summary>Measures a character in a window, at each resolution.</summary>
    static void ShowModels(Results results)
    {
        using var play = new Play(draws: true);
        play.Enter("ada");
        // Hide the world behind the window, because drawing it would take much longer.
        Camera.Main!.CullingMask = 0;
        for (var i = 0; i < 60; i++) play.Step();
        var without = Draw(play);
        for (uint quality = 0; quality < 4; quality++)
        {
            var model = FakeModelObj.CreateFakeModelRT(new int[13], 1, Body, 2, "figure", 0, 0, quality, 0f)!;
            for (var i = 0; i < 60; i++) play.Step();
            results.Report($"character in a window, {model.FakeModelObjRT!.Width} pixels wide", Draw(play) - without, "ms");
            // Destroyed at once, so that the next resolution is not measured with this character
            // still there.
            EngineObject.DestroyNow(model.Object);
        }
    }

    static double Draw(Play play) => Results.Milliseconds(() => play.Step(), 100);
}
