using System.Diagnostics;
using Engine;
using WidgetKit;

namespace Benchmarks;

/// <summary>What the main screen costs the processor in the middle of a fight, drawing aside: a frame with it, less one without.</summary>
public sealed class HudBenchmarks : IBenchmark
{
    const int Level = 40, Frames = 90, Rounds = 12, CoolsAgainEvery = 15, BarFrames = 3;

    public string Group => "hud";

    public void Run(Figures figures)
    {
        using var play = new Play(draws: false, Level);
        play.Enter("ada");
        play.Until("the skills", static () => SkillBarLogic.Instance() != null && Book.OwnSkillInfo[7] > 0);
        // They hide the main screen.
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        for (var i = 0; i < 120; i++) play.Step();

        Fight(play);
        Figures.Settle(() => play.Step());

        // All windows of the main screen hang side by side.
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
        figures.Report("a frame without the main screen", without.Min(), "ms");
        figures.Report("the main screen in a fight", with.Min() - without.Min(), "ms");
        figures.Report("bytes allocated by it while no text changes",
            Enumerable.Range(0, BarFrames).Max(frame => Median(litter, frame) - Median(other, frame)), "bytes");
        figures.Report("its draw calls", screen.GetAllInTree<Panel>().Sum(static p => p.DrawCalls.Count), "");
    }

    /// <summary>Ten buffs on the player, a strong enemy before him, and a cast.</summary>
    static void Fight(Play play)
    {
        var self = Play.Self!;
        foreach (var kind in (int[])[2, 8, 65, 401, 402, 403, 404, 405, 401, 402])
        {
            // Their effects are not measured here, and a time of minutes rarely changes its text.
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

    /// <summary>The skill bar works in one of three frames, so each has a median of its own. Clocks change their text in fewer than half.</summary>
    static long Median(List<long> bytes, int frame) =>
        bytes.Where((_, i) => i % BarFrames == frame).Order().ElementAt(bytes.Count / BarFrames / 2);

    /// <summary>The mean time of a frame, and what each one allocates.</summary>
    static void Measure(Play play, List<double> times, List<long> bytes)
    {
        // The bar goes on counting where it stopped.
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
