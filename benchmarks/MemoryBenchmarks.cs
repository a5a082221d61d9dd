using Engine;

namespace Benchmarks;

/// <summary>
/// The memory of the whole process, including the server and a software renderer. Measured after logging in and creating a character, and again after
/// ten minutes of opening windows and travelling to the pass and back. Frames have long time steps, so this only takes a minute or two.
/// </summary>
public sealed class MemoryBenchmarks : IBenchmark
{
    const int Village = 101, Pass = 102, Minutes = 10, FramesPerMinute = 200, FramesToStand = 30;

    public string Group => "memory";

    public void Run(Results results)
    {
        GameBindings.Load();
        EarlyCompiler.Run(GameBindings.Assemblies);
        var console = Console.Error;
        Console.SetError(TextWriter.Null);
        using var world = new LaunchWorld(isDrawn: true);
        world.Start();
        world.LogIn("ada");
        world.EnterVillage("Ada");
        Stand(world, FramesPerMinute);
        results.Report("memory after entering the village", Megabytes, "MB");
        for (var minute = 1; minute <= Minutes; minute++)
        {
            UIManager.ShowUI(UIInfo.BackPackMenu);
            Stand(world, FramesPerMinute / 2);
            UIManager.CloseUI(UIInfo.BackPackMenu);
            Go(world, minute % 2 == 0 ? Village : Pass);
            Stand(world, FramesPerMinute / 2);
        }
        results.Report("memory after ten minutes", Megabytes, "MB");
        Console.SetError(console);
    }

    static double Megabytes => Environment.WorkingSet / 1048576.0;

    static void Go(LaunchWorld world, int scene)
    {
        ClientNetMng.EnterScene(scene);
        world.Await("the scene", () => GameManager.gameManager.RunningScene == scene && SceneObject.Find(scene == Village ? "LanternLake" : "MaplePass") != null);
    }

    /// <summary>Runs the game for a while. Shortly after a scene has loaded, unused memory is freed, as in the real game.</summary>
    static void Stand(LaunchWorld world, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            world.Step(60f / FramesPerMinute);
            if (i == FramesToStand) DesktopRun.Tidy();
        }
    }
}
