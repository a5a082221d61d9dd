using System.Diagnostics;
using Engine;

namespace Benchmarks;

/// <summary>
/// What the whole process takes with the village drawn by the processor, the server included: after the start, and after ten minutes with
/// open windows and ways to the pass and back. Frames are long, so that it takes a minute or two.
/// </summary>
public sealed class MemoryBenchmarks : IBenchmark
{
    const string Alone = "MEMORY_ALONE";
    const int Village = 101, Pass = 102, Minutes = 10, FramesPerMinute = 200, FramesToStand = 30;

    public string Group => "memory";

    public void Run(Figures figures)
    {
        // Other groups leave much behind in their process.
        if (Environment.GetEnvironmentVariable(Alone) is null)
        {
            var own = new ProcessStartInfo(Environment.ProcessPath!, [typeof(MemoryBenchmarks).Assembly.Location, Group]) { Environment = { [Alone] = "1" } };
            using var process = Process.Start(own)!;
            process.WaitForExit();
            return;
        }
        using var play = new Play(draws: true);
        play.Enter("ada");
        Stand(play, FramesPerMinute);
        figures.Report("the village after the start", Megabytes, "MB");
        for (var minute = 1; minute <= Minutes; minute++)
        {
            UIManager.ShowUI(UIInfo.BackPackMenu);
            Stand(play, FramesPerMinute / 2);
            UIManager.CloseUI(UIInfo.BackPackMenu);
            Go(play, minute % 2 == 0 ? Village : Pass);
            Stand(play, FramesPerMinute / 2);
        }
        figures.Report("after ten minutes", Megabytes, "MB");
    }

    static double Megabytes => Environment.WorkingSet / 1048576.0;

    static void Go(Play play, int scene)
    {
        ClientNetMng.EnterScene(scene);
        play.Step();
        play.Until("the scene", () => GameManager.gameManager.RunningScene == scene && SceneObject.Find(scene == Village ? "LanternLake" : "MaplePass") != null);
    }

    /// <summary>The program tidies up soon after a scene has opened.</summary>
    static void Stand(Play play, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            play.Step(60f / FramesPerMinute);
            if (i == FramesToStand) DesktopRun.Tidy();
        }
    }
}
