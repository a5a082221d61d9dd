/*
 * Measures what the developer tools add to a frame, in one session without the developer option
 * and one with it. Both sessions call Closed before anything opens the window. The second one then
 * opens it, fills the log, and times a pass of the GUI and a sample of all objects.
 */
using Engine;
using KRCommon;

namespace Benchmarks;

/// <summary>The cost of the developer window, both for players who never open it and while it is open.</summary>
public sealed class DeveloperBenchmarks : IBenchmark
{
    const int Passes = 1000;

    public string Group => "developer";

    public void Run(Results results)
    {
        using (var play = new Play(draws: false))
        {
            play.Enter("ada");
            play.Until("the hero's own pages", static () => Play.Self!.Object.Get<InitTest>() != null);
            // Closed runs while the arguments are evaluated, so bytes is set before the next line
            // reports it.
            results.Report("closed window, per frame", Closed(out var bytes), "ms");
            results.Report("bytes allocated by the closed window", bytes, "bytes");
        }
        using (var play = new Play(draws: false, forDevelopers: true))
        {
            play.Enter("ada");
            results.Report("closed window with its button shown, per frame", Closed(out var bytes), "ms");
            results.Report("bytes allocated with the button shown", bytes, "bytes");
            // Has to come after Closed, which measures the window while it is closed.
            GameManager.Debugger.OnClickFpsButton();
            for (var i = 0; i < 300; i++) Log.Info($"Line {i} says what a line of the log usually says, and ends.");
            results.Report("console with 300 lines, per frame", Results.Milliseconds(Gui.Pass, 50), "ms");
            var page = new DebuggerManager.RuntimeMemoryInformationWindow<EngineObject>();
            results.Report("sample of all objects in the village", Results.Milliseconds(page.TakeSample), "ms");
            // TakeSample has run many times by now, and this reads the list after the last of
            // them.
            results.Report("objects in the sample", page.Samples.Count, "");
        }
    }

    /// <summary>Measures everything that the developer tools do in a frame while the window is closed.</summary>
    static double Closed(out double bytes)
    {
        var watcher = GameManager.gameManager.Object.Get<FPSWatcher>()!;
        var time = Results.Milliseconds(Run) / Passes;
        // Without the cast, the division would drop fractions: 500 bytes in 1,000 passes are 0.5
        // per frame, not 0.
        bytes = (double)Results.AllocatedBytes(Run) / Passes;
        return time;

        void Run()
        {
            // Calls the tools directly instead of stepping the game, so the rest of the frame is
            // not counted.
            for (var i = 0; i < Passes; i++)
            {
                GameManager.Debugger.OnFrame();
                watcher.OnFrame();
                Gui.Pass();
            }
        }
    }
}
