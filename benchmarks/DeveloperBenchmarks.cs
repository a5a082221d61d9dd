using Engine;
using KRCommon;

namespace Benchmarks;

/// <summary>The developer window: its cost for players who never see it, and while it is open.</summary>
public sealed class DeveloperBenchmarks : IBenchmark
{
    const int Passes = 1000;

    public string Group => "developer";

    public void Run(Figures figures)
    {
        using (var play = new Play(draws: false))
        {
            play.Enter("ada");
            play.Until("the hero's own pages", static () => Play.Self!.Object.Get<InitTest>() != null);
            figures.Report("closed, in a player's frame", Closed(out var bytes), "ms");
            figures.Report("bytes allocated by it", bytes, "bytes");
        }
        using (var play = new Play(draws: false, forDevelopers: true))
        {
            play.Enter("ada");
            figures.Report("closed, beside the small button", Closed(out var bytes), "ms");
            figures.Report("bytes allocated by the button", bytes, "bytes");
            GameManager.Debugger.OnClickFpsButton();
            for (var i = 0; i < 300; i++) Log.Info($"Line {i} says what a line of the log usually says, and ends.");
            figures.Report("the console with 300 lines", Figures.Milliseconds(Gui.Pass, 50), "ms");
            var page = new DebuggerManager.RuntimeMemoryInformationWindow<EngineObject>();
            figures.Report("a sample of all objects in the village", Figures.Milliseconds(page.TakeSample), "ms");
            figures.Report("objects in it", page.Samples.Count, "");
        }
    }

    /// <summary>Measures everything that the developer tools do in a frame while the window is closed.</summary>
    static double Closed(out double bytes)
    {
        var watcher = GameManager.gameManager.Object.Get<FPSWatcher>()!;
        var time = Figures.Milliseconds(Run) / Passes;
        bytes = (double)Figures.AllocatedBytes(Run) / Passes;
        return time;

        void Run()
        {
            for (var i = 0; i < Passes; i++)
            {
                GameManager.Debugger.OnFrame();
                watcher.OnFrame();
                Gui.Pass();
            }
        }
    }
}
