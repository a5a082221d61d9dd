/*
 * Measures the land in two separate parts. MeasureRules builds a small world of areas, rain, grass
 * and walkers in a headless run and times its updates alone. MeasureVillage logs in to the game
 * with drawing on and takes the CPU time of the whole process from three fixed views. Objects in
 * the first part are created inactive, configured and then activated, which is the job of
 * Sleeping.
 */
using System.Diagnostics;
using AreaTOD;
using Engine;
using VegetationCollision;

namespace Benchmarks;

/// <summary>
/// The cost of weather, areas and grass. Measures their updates, excluding drawing, and then whole frames in the village with a software renderer at
/// the default graphics settings.
/// </summary>
public sealed class LandBenchmarks : IBenchmark
{
    /// <summary>
    /// Nine meadows form a square of 3 by 3, so the grass covers 48 by 48 units. The walkers wrap
    /// around at the same 3 * MeadowSize, so a change to the number of meadows must also change
    /// that factor.
    /// </summary>
    const int Areas = 20, Walkers = 50, Meadows = 9, Tufts = 200;
    const float MeadowSize = 16f;

    static readonly (string Name, Vector3 Eye, Vector3 At)[] views =
    [
        ("the square", new(108f, 10.6f, 38f), new(108f, 6f, 50f)), ("the lake", new(93f, 10f, 44f), new(84f, 5f, 58f)), ("the fields", new(122f, 11f, 92f), new(128f, 6f, 106f)),
    ];

    public string Group => "land";

    public void Run(Results results)
    {
        // The headless run is disposed when MeasureRules returns, before MeasureVillage creates
        // its Play.
        MeasureRules(results);
        MeasureVillage(results);
    }

    static void MeasureRules(Results results)
    {
        using var run = Headless.Create();
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        RenderSettings.Fog = true;
        new SceneObject("mainlight").Add<Light>();
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera" };
        eye.Add<Camera>();
        var weather = Sleeping("weather", out GlobalTOD rain);
        (rain.LoopPlay, rain.TransitionTime, rain.DestColor) = (false, 1000f, Colour.Grey);
        weather.Active = true;
        var land = Sleeping("land", out AreaTODManager manager);
        manager.EnableTerrainWetEffect = true;
        manager.m_GlobalTODs.Add(rain);
        for (var i = 0; i < Areas; i++) manager.m_AreaBindings.Add(Area(i));
        land.Active = true;
        for (var i = 0; i < Meadows; i++) Meadow(new Vector3(i % 3 * MeadowSize, 0f, i / 3 * MeadowSize));
        Transform[] walkers = [.. Enumerable.Range(0, Walkers).Select(static _ => new SceneObject("walker").Transform)];
        foreach (var walker in walkers) EngineEffectsInterface.RegisterChaToVegetationCollision(walker, isMainPlayer: true);
        run.Step(10);
        rain.ManualSwitch = 1;
        var steps = 0;
        // Runs six rounds of ten frames first, so that the measured frames do not include the
        // start of the rain and the first grass updates.
        for (var i = 0; i < 60; i++) Step();

        // Grass is only updated every ten frames, so measure ten at a time.
        results.Report("frame with 20 areas, rain and 50 players in grass", Results.Milliseconds(Ten, 40) / 10, "ms");
        results.Report("bytes allocated per frame", Results.AllocatedBytes(Ten) / 10, "bytes");

        // Both results divide by ten because this is the unit they measure. A single frame would
        // either contain a grass update or miss it.
        void Ten()
        {
            for (var i = 0; i < 10; i++) Step();
        }

        void Step()
        {
            steps++;
            // Each walker keeps its z and moves 0.1 along x per step, wrapping at 48. Walker 10
            // starts near x = 70 % 48 = 22 and stays at z = 130 % 48 = 34.
            for (var i = 0; i < Walkers; i++) walkers[i].Position = new Vector3((i * 7 + steps * 0.1f) % (3 * MeadowSize), 0f, i * 13 % (3 * MeadowSize));
            // The camera moves one unit per step along the row of areas and jumps back after 100
            // steps, so the areas around it keep changing.
            eye.Transform.Position = new Vector3(steps % 100, 5f, 5f);
            EngineEffectsInterface.UpdateLogic();
            run.Step();
        }
    }

    /// <summary>
    /// The object is inactive before the component is added, so the caller can set fields before
    /// the component starts to work. The caller must set Active to true afterwards.
    /// </summary>
    static SceneObject Sleeping<T>(string name, out T component) where T : Component, new()
    {
        var o = new SceneObject(name) { Active = false };
        component = o.Add<T>();
        return o;
    }

    static AreaBinding Area(int number)
    {
        var place = Sleeping("area", out AreaShape shape);
        // Areas start 5 units apart but are up to 12 wide, so neighbours overlap and one point can
        // be in several of them.
        place.Transform.Position = new Vector3(number * 5f, 0f, 0f);
        (shape.points, shape.GradientDistance) = ([new(0f, 0f, 0f), new(10f, 0f, 0f), new(12f, 0f, 6f), new(10f, 0f, 10f), new(0f, 0f, 10f)], 6f);
        var binding = place.Add<AreaBinding>();
        binding.fogColor = Colour.Grey;
        place.Active = true;
        return binding;
    }

    static void Meadow(Vector3 corner)
    {
        // All 108 vertices stay at the origin, so the 36 triangles have no area. Only their number
        // matters here, as nothing is drawn: 200 tufts make 21,600 vertices per meadow.
        var blades = new Mesh { Vertices = new Vector3[108], Uv = new Vector2[108], Triangles = [.. Enumerable.Range(0, 108)] };
        var grass = new Material(Shader.Find("Engine/Lit"));
        var tufts = new SceneObject("tufts");
        for (var i = 0; i < Tufts; i++)
        {
            var tuft = new SceneObject("tuft").Add<MeshRenderer>();
            (tuft.Mesh, tuft.SharedMaterial) = (blades, grass);
            tuft.Transform.SetParent(tufts.Transform, false);
            // The two factors scatter the tufts without random numbers, so each run has the same
            // grass. Tuft 3 is at x = 21.9 % 16 = 5.9 and z = 9.3 from the corner.
            tuft.Transform.Position = corner + new Vector3(i * 7.3f % MeadowSize, 0f, i * 3.1f % MeadowSize);
        }
        var meadow = Sleeping("meadow", out MeshRenderer whole);
        whole.SharedMaterial = grass;
        meadow.Add<CombineVegeGroupRT>().rootObj = tufts;
        meadow.Add<VegeCollisionTriggerBatched>();
        meadow.Active = true;
    }

    static void MeasureVillage(Results results)
    {
        using var play = new Play(draws: true);
        play.Enter("ada");
        play.Until("the hero's body", static () => Play.Self!.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed);
        var eye = Camera.Main!;
        // With the control enabled, it could move the camera away from the views set below.
        eye.Object.Get<MainCameraControl>()!.Enabled = false;
        foreach (var (name, from, at) in views)
        {
            eye.Transform.Position = from;
            eye.Transform.LookAt(at);
            Results.Settle(() => play.Step());
            // Take the minimum, because other load on the machine can only make it slower.
            results.Report($"{name}, CPU time of a frame", Enumerable.Range(0, 6).Min(_ => Frame(play)), "ms");
        }
    }

    /// <summary>
    /// Takes the processor time of the process, not of this thread, so work on the renderer's other
    /// threads is included. The result is the mean of 20 frames, because one frame is short for
    /// this clock.
    /// </summary>
    static double Frame(Play play)
    {
        const int frames = 20;
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < frames; i++) play.Step();
        // Discards what the Process object has cached, so that the second reading is a new one.
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalMilliseconds / frames;
    }
}
