using System.Diagnostics;
using Engine;

namespace Benchmarks;

/// <summary>How long players wait when the scene changes, with a software renderer, and how much memory remains in use after many changes.</summary>
public sealed class SceneBenchmarks : IBenchmark
{
    const int Rounds = 20;

    static readonly (int Id, string Root, string Name)[] ways =
        [(101, "LanternLake", "from the login to the village"), (102, "MaplePass", "from the village to the pass"), (0, "DengLuRoot", "from the pass back to the login")];

    public string Group => "scenes";

    public void Run(Results results)
    {
        using var play = new Play(draws: true);
        // If there is no server, the login shows a message after a while. This creates a font texture that stays in memory. Show a message now so
        // that the texture is not counted.
        GameWindow.ShowToast("On the way");
        for (var i = 0; i < 3; i++) Round(play);
        var before = Left.Now();
        var longest = new double[ways.Length];
        for (var i = 0; i < Rounds; i++) longest = [.. longest.Zip(Round(play), Math.Max)];
        var after = Left.Now();

        for (var i = 0; i < ways.Length; i++) results.Report(ways[i].Name, longest[i], "ms");
        results.Report($"objects left after {Rounds} rounds", after.Objects - before.Objects, "");
        results.Report($"assets left after {Rounds} rounds", after.Assets - before.Assets, "");
        results.Report($"memory left after {Rounds} rounds", (after.Bytes - before.Bytes) / 1e6, "MB");
        results.Report($"script memory left after {Rounds} rounds", after.ScriptKilobytes - before.ScriptKilobytes, "kB");
    }

    static double[] Round(Play play) => [.. ways.Select(way => Change(play, way.Id, way.Root))];

    /// <summary>Returns the time from the request to the first frame of the new scene, in milliseconds.</summary>
    static double Change(Play play, int scene, string root)
    {
        var start = Stopwatch.GetTimestamp();
        ClientNetMng.EnterScene(scene);
        // The old scene still exists for one frame, so skip that frame before looking for the new scene.
        play.Step();
        play.Until(root, () => GameManager.gameManager.RunningScene == scene && SceneObject.Find(root) != null);
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        for (var i = 0; i < 5; i++) play.Step();
        return time;
    }

    readonly record struct Left(int Objects, int Assets, long Bytes, double ScriptKilobytes)
    {
        public static Left Now()
        {
            // Objects that were only referenced by scripts are not freed until the second collection.
            var scripts = 0.0;
            for (var i = 0; i < 2; i++) scripts = LuaManager.GetInstance()!.DoString<double>("collectgarbage() return collectgarbage('count')");
            var bytes = GC.GetTotalMemory(forceFullCollection: true);
            return new Left(SceneObject.FindAll<Transform>(inactive: true).Length, AssetStore.All(typeof(EngineObject)).Count(), bytes, scripts);
        }
    }
}
