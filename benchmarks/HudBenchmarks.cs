using System.Diagnostics;
using Engine;
using WidgetKit;

namespace Benchmarks;

/// <summary>The CPU time of the HUD during a fight, excluding drawing. It is the difference between frames with and without the HUD.</summary>
public sealed class HudBenchmarks : IBenchmark
{
    const int Level = 40, Frames = 90, Rounds = 12, CoolsAgainEvery = 15, BarFrames = 3;

    public string Group => "hud";

    public void Run(Results results)
    {
        using var play = new Play(draws: false, Level);
        play.Enter("ada");
        play.Until("the skills", static () => SkillBarLogic.Instance() != null && Book.OwnSkillInfo[7] > 0);
        // The news window hides the HUD, so close it.
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        for (var i = 0; i < 120; i++) play.Step();

        Fight(play);
        Results.Settle(() => play.Step());

        // All windows of the HUD have the same parent, so deactivating the parent hides the whole HUD.
        var screen = SkillBarLogic.Instance()!.Transform.Parent!.Object;
        var (with, without) = (new List<double>(), new List<double>());
        var (litter, other) = (new List<long>(), new List<long>());
        for (var round = 0; round < Rounds; round++)
        {
            screen.Active = true;
            Measure(play, with, litter);
            screen.Active = false;
            Measure(play, without, other);
        }
        screen.Active = true;
        play.Step();
        results.Report("frame without the HUD", without.Min(), "ms");
        results.Report("HUD during a fight, per frame", with.Min() - without.Min(), "ms");
        results.Report("bytes allocated by the HUD if no text changes",
            Enumerable.Range(0, BarFrames).Max(frame => Median(litter, frame) - Median(other, frame)), "bytes");
        results.Report("draw calls of the HUD", screen.GetAllInTree<Panel>().Sum(static p => p.DrawCalls.Count), "");
    }

    /// <summary>Starts a fight, with ten buffs on the player, a strong enemy in front of them, and a spell being cast.</summary>
    static void Fight(Play play)
    {
        var self = Play.Self!;
        foreach (var kind in (int[])[2, 8, 65, 401, 402, 403, 404, 405, 401, 402])
        {
            // Buffs last over an hour so that the text of their timers rarely changes.
            var buff = BuffFactory.CreateBuff(kind, self, 4000f);
            buff.buffAddType = GlobalDefine.BuffAddType.Independent;
            self.buffManager!.AddBuff(buff);
        }
        UIManager.ShowUI(UIInfo.MultiBloodBar);
        play.Until("the bar of a strong enemy", static () => MultiBloodBarLogic.Instance() != null);
        MultiBloodBarLogic.Instance()!.ChangeTarget(self);
        MultiBloodBarLogic.Instance()!.ChangeHP(700, 1000);
        CastBarLogic.Instance!.StartCast();
        CastBarLogic.Instance!.ChangeCastTime(1f, 3f);
        for (var i = 0; i < 60; i++) play.Step();
    }

    static SkillLogicManager Book => ClientCI.GetClientCI()!.SkillManager;

    /// <summary>
    /// Returns the median memory allocated in one frame of the skill bar's cycle. The skill bar only updates in one of every three frames, so each
    /// frame of the cycle has its own median. Updates of timer text affect fewer than half of the frames, so they do not change the median.
    /// </summary>
    static long Median(List<long> bytes, int frame) =>
        bytes.Where((_, i) => i % BarFrames == frame).Order().ElementAt(bytes.Count / BarFrames / 2);

    /// <summary>Measures the mean time of a frame, and the memory that each one allocates.</summary>
    static void Measure(Play play, List<double> times, List<long> bytes)
    {
        // The skill bar resumes its cycle of three frames where it stopped, so complete one cycle first.
        for (var i = 0; i < BarFrames; i++) play.Step();
        long ticks = 0;
        for (var i = 0; i < Frames; i++)
        {
            if (i % CoolsAgainEvery == 0) CoolAll();
            play.StepServer();
            long from = Stopwatch.GetTimestamp(), before = GC.GetAllocatedBytesForCurrentThread();
            play.Run.Step();
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            ticks += Stopwatch.GetTimestamp() - from;
        }
        times.Add(Stopwatch.GetElapsedTime(0, ticks).TotalMilliseconds / Frames);
    }

    static void CoolAll()
    {
        foreach (var id in Book.OwnSkillInfo)
            if (GameManager.gameManager.MethodManager.GetModelPlayerSkillByID(id)?.GetModelMethodGroup(0) is { } group)
                Book.SetCoolDown(group.coolDownIndex, group.GetMethodGroupCoolDown(1));
    }
}
