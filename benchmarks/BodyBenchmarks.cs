/*
 * Draws a crowd of 50 identical characters and reports the CPU time of a frame for five looks,
 * from no shadows to gold. Run first enters the game, waits for the hero's body and times the
 * baking of its pose. It then builds the crowd with Make, and in each of five rounds it switches
 * every look on, times it with Frame and switches it off again, keeping the lowest time per look.
 * Shadows are a global setting that no look restores, so each look chooses them itself when it is
 * switched on.
 */
using System.Diagnostics;
using Engine;

namespace Benchmarks;

/// <summary>The cost of visual effects on characters. This uses a software renderer, because a graphics card would hide the cost.</summary>
public sealed class BodyBenchmarks : IBenchmark
{
    /// <summary>
    /// The names of the reported figures say 50 characters in words, so they have to change
    /// together with Crowd.
    /// </summary>
    const int Crowd = 50, Mossback = 201, FirstId = 900, Frames = 8, Rounds = 5;

    public string Group => "buffs";

    public void Run(Results results)
    {
        using var play = new Play(draws: true);
        play.Enter("ada");
        play.Until("the hero's body", static () => Play.Self!.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed && Play.Self.Object.GetInTree<SkinnedRenderer>() != null);
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        MeasureImage(results, play);

        List<ClientCha> crowd = [.. Enumerable.Range(0, Crowd).Select(Make)];
        play.Until("the crowd", () => crowd.TrueForAll(static cha => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        Results.Settle(() => play.Step());
        (string Name, Action On, Action Off)[] looks =
        [
            ("without shadows", static () => ChooseShadows(0), static () => { }),
            ("with shadows", static () => ChooseShadows(2), static () => { }),
            ("with rim light", All(static cha => cha.EnableRimLightEffect(Colour.Green, Colour.White, 1.5f, 0, 0f)), All(static cha => cha.DisableRimLightEffect(0))),
            ("made of ice", All(static cha => cha.FadeToIce(0, 0f)), All(static cha => cha.IceFadingBackDone(0))),
            ("made of gold", All(static cha => cha.SetGoldMaterial(0)), All(static cha => cha.RecoverGoldMaterial(0))),
        ];
        // Alternate between the effects so that other load on the machine affects all of them equally.
        var best = looks.Select(static _ => double.MaxValue).ToArray();
        for (var round = 0; round < Rounds; round++)
            for (var i = 0; i < looks.Length; i++)
            {
                looks[i].On();
                best[i] = Math.Min(best[i], Frame(play));
                looks[i].Off();
            }
        for (var i = 0; i < looks.Length; i++) results.Report($"drawing 50 characters {looks[i].Name}", best[i], "ms");

        Action All(Action<MaterialEffectController> change) => () =>
        {
            // Material effects are drawn with shadows, so their cost is the difference from "with
            // shadows", not from "without shadows".
            ChooseShadows(2);
            crowd.ForEach(cha => change(cha.materialeffectController!));
        };
    }

    static void MeasureImage(Results results, Play play)
    {
        var body = Play.Self!.Object.GetInTree<SkinnedRenderer>()!;
        // All runs bake into this one mesh, so creating it is part of neither figure.
        var mesh = new Mesh();
        results.Report("baking a character's pose into a mesh", Results.Milliseconds(() => body.Bake(mesh), 200), "ms");
        results.Report("bytes allocated by baking", Results.AllocatedBytes(() => body.Bake(mesh)), "bytes");
    }

    static void ChooseShadows(int kind)
    {
        ((int[])EngineEffectsInterface.GetConfValues(SingleEffectQualityConf.ShadowEnable))[(int)QualityLevel.High] = kind;
        // Only the entry for High was changed, which is the level selected here and in Run.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
    }

    /// <summary>Returns the CPU time of all threads, because the renderer uses several.</summary>
    static double Frame(Play play)
    {
        using var process = Process.GetCurrentProcess();
        // This step is not measured, so work done just once after a change of look stays out of
        // the result.
        play.Step();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < Frames; i++) play.Step();
        // Discards what the Process object has cached, so that the second reading is current.
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalMilliseconds / Frames;
    }

    static ClientCha Make(int i)
    {
        // Rows of ten, 1.6 apart and centred on the hero. Character 0 stands at x -7.2 and z +3,
        // character 49 at x +7.2 and z +11. The integer division i / 10 gives the row.
        var at = Play.Self!.Transform.Position + new Vector3((i % 10 - 4.5f) * 1.6f, 0f, 3f + i / 10 * 2f);
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = FirstId + i, m_RoleAttrID = Mossback, m_fX = at.x, m_fZ = at.z, m_fDir = MathF.PI, m_Param1 = 10 });
        return ObjManager.Instance.GetObj(FirstId + i)!;
    }
}
