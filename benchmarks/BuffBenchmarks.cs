using Engine;

namespace Benchmarks;

/// <summary>
/// A crowd in which every character has several buffs. Measures the cost per frame, excluding drawing, and the cost of adding and removing a buff.
/// </summary>
public sealed class BuffBenchmarks : IBenchmark
{
    const int Figures = 90, Frames = 300, FirstId = 5000, Mossback = 201, Enemies = 2;
    const float Seconds = 1f / 30f;

    // Buffs 2 and 401 make the rim light pulse between two colours, and buff 8 plays the dazed animation.
    static readonly int[][] carried = [[2, 401, 8, 402, 404], [2, 401, 4, 404, 405]];

    public string Group => "buffs";

    public void Run(Results results)
    {
        using var play = new Play(draws: false);
        play.Enter("ada");
        // Buffs only change the look of characters at high graphics settings.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        ClientCha[] crowd = [.. Enumerable.Range(0, Figures).Select(Create)];
        play.Until("their bodies", () => crowd.All(static cha => cha.visualManager.Lives(out var body) && body.isMainModelBoneLoadFinish
            && cha.materialeffectController is not null));

        for (var i = 0; i < Figures; i++)
            foreach (var kind in carried[i % 2]) crowd[i].buffManager!.AddBuff(BuffFactory.CreateBuff(kind, crowd[i], -1f));
        for (var i = 0; i < 60; i++) play.Step();
        var (time, bytes) = Measure(crowd);
        results.Report("frame with 90 characters and 5 buffs each", time, "ms");
        results.Report("bytes allocated by buffs per frame", bytes, "bytes");

        foreach (var cha in crowd) cha.buffManager!.Dispose();
        for (var i = 0; i < 60; i++) play.Step();
        results.Report("adding and removing a buff", ComeAndGo(play, crowd), "µs");
    }

    static ClientCha Create(int i)
    {
        var at = Play.Self!.Transform.Position;
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = FirstId + i, m_RoleAttrID = Mossback, m_fX = at.x + i % 10, m_fZ = at.z + i / 10, m_Param1 = Enemies });
        return ObjManager.Instance.GetObj(FirstId + i)!;
    }

    /// <summary>Measures the per-frame updates of all characters' buffs and material effects.</summary>
    static (double Time, double Bytes) Measure(ClientCha[] crowd)
    {
        return (Results.Milliseconds(Run) / Frames, (double)Results.AllocatedBytes(Run) / Frames);

        void Run()
        {
            for (var frame = 0; frame < Frames; frame++)
                foreach (var cha in crowd)
                {
                    cha.materialeffectController!.Update();
                    cha.buffManager!.OnUpdate(Seconds);
                }
        }
    }

    /// <summary>Adds and removes every kind of buff once on every character. The frames in between are not measured.</summary>
    static double ComeAndGo(Play play, ClientCha[] crowd)
    {
        int[] kinds = [.. carried.SelectMany(static kinds => kinds).Distinct()];
        var best = kinds.ToDictionary(static kind => kind, static _ => double.MaxValue);
        Results.Settle(Round);
        for (var i = 0; i < 20; i++) Round();
        return best.Values.Average() * 1000 / crowd.Length;

        void Round()
        {
            foreach (var kind in kinds)
            {
                var time = Results.Once(() =>
                {
                    foreach (var cha in crowd) cha.buffManager!.AddBuff(BuffFactory.CreateBuff(kind, cha, 5f));
                });
                play.Step();
                time += Results.Once(() =>
                {
                    foreach (var cha in crowd) cha.buffManager!.RemoveBuff(kind, false);
                });
                play.Step();
                best[kind] = Math.Min(best[kind], time);
            }
        }
    }
}
