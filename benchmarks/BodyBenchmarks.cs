using System.Diagnostics;
using Engine;

namespace Benchmarks;

/// <summary>What bodies cost that show what happens to them: drawn by software, so that the graphics card can't hide it.</summary>
public sealed class BodyBenchmarks : IBenchmark
{
    const int Crowd = 50, Mossback = 201, FirstId = 900, Frames = 10, Rounds = 6;

    public string Group => "buffs";

    public void Run(Figures figures)
    {
        using var play = new Play(draws: true);
        play.Enter("ada");
        play.Until("the hero's body", static () => Play.Self!.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed && Play.Self.Object.GetInTree<SkinnedRenderer>() != null);
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        MeasureImage(figures, play);

        List<ClientCha> crowd = [.. Enumerable.Range(0, Crowd).Select(Make)];
        play.Until("the crowd", () => crowd.TrueForAll(static cha => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        for (var i = 0; i < 30; i++) play.Step();
        foreach (var (name, kind) in ((string, int)[])[("no shadows", 0), ("round shadows", 2), ("their own shadows", 3)])
        {
            ChooseShadows(kind);
            figures.Report($"a frame with 50 figures, {name}", Frame(play), "ms");
        }
        RenderSettings.Shadows = false;
        figures.Report("the same, pressed flat without the sun's map", Frame(play), "ms");
        RenderSettings.Shadows = true;
        ChooseShadows(2);
        figures.Report("a frame with 50 figures and nothing on them", Frame(play), "ms");
        Report("glowing rims", static looks => looks.EnableRimLightEffect(Colour.Green, 1.5f, 0, 0f), static looks => looks.DisableRimLightEffect(0));
        Report("ice", static looks => looks.FadeToIce(0, 0f), static looks => looks.IceFadingBackDone(0));
        Report("gold", static looks => looks.SetGoldMaterial(0), static looks => looks.RecoverGoldMaterial(0));

        void Report(string name, Action<MaterialEffectController> on, Action<MaterialEffectController> off)
        {
            crowd.ForEach(cha => on(cha.materialeffectController!));
            figures.Report($"the same with {name}", Frame(play), "ms");
            crowd.ForEach(cha => off(cha.materialeffectController!));
        }
    }

    static void MeasureImage(Figures figures, Play play)
    {
        var body = Play.Self!.Object.GetInTree<SkinnedRenderer>()!;
        var mesh = new Mesh();
        figures.Report("a hero's pose written into a mesh", Figures.Milliseconds(() => body.Bake(mesh), 200), "ms");
        figures.Report("bytes allocated by it", Figures.AllocatedBytes(() => body.Bake(mesh)), "bytes");
    }

    static void ChooseShadows(int kind)
    {
        ((int[])EngineEffectsInterface.GetConfValues(SingleEffectQualityConf.ShadowEnable))[(int)QualityLevel.High] = kind;
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
    }

    /// <summary>Time of all processors together, since the drawing is theirs too; the best of some rounds.</summary>
    static double Frame(Play play)
    {
        using var process = Process.GetCurrentProcess();
        var best = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            process.Refresh();
            var before = process.TotalProcessorTime;
            for (var i = 0; i < Frames; i++) play.Step();
            process.Refresh();
            best = Math.Min(best, (process.TotalProcessorTime - before).TotalMilliseconds / Frames);
        }
        return best;
    }

    static ClientCha Make(int i)
    {
        var at = Play.Self!.Transform.Position + new Vector3((i % 10 - 4.5f) * 1.6f, 0f, 3f + i / 10 * 2f);
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = FirstId + i, m_RoleAttrID = Mossback, m_fX = at.x, m_fZ = at.z, m_fDir = MathF.PI, m_Param1 = 10 });
        return ObjManager.Instance.GetObj(FirstId + i)!;
    }
}
