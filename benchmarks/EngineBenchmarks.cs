/*
 * Measures the engine without the game, in a headless run. Run times an empty frame first and
 * subtracts it from frames with 10,000 components and with 1,000 tasks. Each load is destroyed
 * before the next is created, so that they don't add up. Rays and Copies then time ray casts and
 * the copying of objects directly, without stepping frames.
 */
using System.Collections;
using Engine;

namespace Benchmarks;

/// <summary>The cost of whole frames with many small updates, excluding drawing.</summary>
public sealed class EngineBenchmarks : IBenchmark
{
    public string Group => "engine";

    sealed class Idle : Component
    {
        /// <summary>
        /// The body is empty, so what is measured is the engine's cost of calling it.
        /// </summary>
        public override void OnFrame() { }

        /// <summary>
        /// Never ends, so a task that runs it lasts until its object is destroyed.
        /// </summary>
        public IEnumerator EveryFrame()
        {
            while (true) yield return Wait.Frame;
        }
    }

    /// <summary>
    /// Five objects: Row, Icon, Name, Button and Text. The names of the figures in Copies mention
    /// this number.
    /// </summary>
    const string Row = """
        { "name": "Row", "components": [ "SphereCollider" ], "children": [
          { "name": "Icon", "position": [1, 2, 3], "components": [ { "type": "BoxCollider", "size": [2, 2, 0] } ] },
          { "name": "Name", "components": [ { "type": "AudioSource", "volume": 0.5 } ] },
          { "name": "Button", "components": [ { "type": "BoxCollider", "size": [3, 1, 0] } ], "children": [ { "name": "Text" } ] } ] }
        """;

    public void Run(Results results)
    {
        using var run = Headless.Create(new HeadlessOptions { ErrorsFail = false });
        var empty = Measure(run);
        results.Report("empty frame", empty.Time, "ms");

        var host = new SceneObject("host");
        for (var i = 0; i < 10000; i++) host.Add<Idle>();
        results.Report("10,000 components with an empty frame callback", Measure(run).Time - empty.Time, "ms");
        EngineObject.DestroyNow(host);

        var tasks = new SceneObject("tasks").Add<Idle>();
        for (var i = 0; i < 1000; i++) tasks.StartTask(tasks.EveryFrame());
        var (time, bytes) = Measure(run);
        results.Report("1,000 running tasks", time - empty.Time, "ms");
        // Unlike the times, this includes what an empty frame allocates.
        results.Report("bytes allocated per frame", bytes, "bytes");
        EngineObject.DestroyNow(tasks.Object);

        Rays(results);
        Copies(results);
    }

    static (double Time, double Bytes) Measure(Headless run) =>
        (Results.Milliseconds(() => run.Step(20), 20) / 20, Results.AllocatedBytes(() => run.Step(100)) / 100.0);

    static void Rays(Results results)
    {
        var walkers = new List<Transform>();
        for (var i = 0; i < 5000; i++)
        {
            var o = new SceneObject("collider");
            o.Transform.Position = new Vector3(Dice.Range(0f, 300f), 0f, Dice.Range(0f, 300f));
            o.Add<CapsuleCollider>();
            if (i < 100) walkers.Add(o.Transform);
        }
        var buffer = new RayHit[10];
        results.Report("100 ray casts among 5,000 colliders, 100 moving", Results.Milliseconds(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                // Every cast follows a move, so the colliders change 100 times per run and not
                // just once before all casts.
                walkers[i].Position += new Vector3(0.01f, 0f, 0f);
                // The rays start 3 apart along one edge of the field at height 20. They sink 0.2
                // per unit of z, so they reach the height of the colliders' positions at z 100,
                // well within the maximum distance.
                Physics.RayInto(new Ray(new Vector3(i * 3f, 20f, 0f), new Vector3(0f, -0.2f, 1f)), buffer, 1000f);
            }
        }, 100), "ms");
    }

    static void Copies(Results results)
    {
        var template = TemplateLoader.Load(Row)!;
        var list = new SceneObject("list");
        results.Report("100 rows of 5 objects copied from a template", Copied(template), "ms");
        // This original is copied once, before the measurement starts, and is an object in the
        // scene below list.
        results.Report("100 rows of 5 objects copied from an existing one", Copied(SceneObject.Copy(template, list.Transform)!), "ms");

        static double Copied(EngineObject original) => Results.Milliseconds(() =>
        {
            var list = new SceneObject("rows");
            for (var i = 0; i < 100; i++) SceneObject.Copy(original, list.Transform);
            // Destroying the 100 rows is part of the measured time. Without it, each run would
            // leave 500 more objects behind.
            EngineObject.DestroyNow(list);
        }, 50);
    }
}
