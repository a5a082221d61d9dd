using Engine;

namespace Benchmarks;

/// <summary>A crowd full of buffs: what they cost in a frame, drawing aside, and what it costs that they come and go.</summary>
public sealed class BuffBenchmarks : IBenchmark
{
    const int Figures = 90, Frames = 300, FirstId = 5000, Mossback = 201, Enemies = 2;
    const float Seconds = 1f / 30f;

    // Off balance and poisoned beat between two colours, the dazed reel.
    static readonly int[][] carried = [[2, 401, 8, 402, 404], [2, 401, 4, 404, 405]];

    public string Group => "buffs";

    public void Run(Figures figures)
    {
        using var play = new Play(draws: false);
        play.Enter("ada");
        // Lower levels show nothing of buffs on the skin.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        ClientCha[] crowd = [.. Enumerable.Range(0, Figures).Select(Create)];
        play.Until("their bodies", () => crowd.All(static cha => cha.visualManager.Lives(out var body) && body.isMainModelBoneLoadFinish
            && cha.materialeffectController is not null));

        for (var i = 0; i < Figures; i++)
            foreach (var kind in carried[i % 2]) crowd[i].buffManager!.AddBuff(BuffFactory.CreateBuff(kind, crowd[i], -1f));
        for (var i = 0; i < 60; i++) play.Step();
        var (time, bytes) = Measure(crowd);
        figures.Report("a frame of 90 figures with 5 buffs each", time, "ms");
        figures.Report("bytes allocated by it", bytes, "bytes");

        foreach (var cha in crowd) cha.buffManager!.Dispose();
        for (var i = 0; i < 60; i++) play.Step();
        figures.Report("a buff that comes and goes", ComeAndGo(play, crowd), "µs");
    }

    static ClientCha Create(int i)
    {
        var at = Play.Self!.Transform.Position;
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = FirstId + i, m_RoleAttrID = Mossback, m_fX = at.x + i % 10, m_fZ = at.z + i / 10, m_Param1 = Enemies });
        return ObjManager.Instance.GetObj(FirstId + i)!;
    }

    /// <summary>What each shown figure does in its frame.</summary>
    static (double Time, double Bytes) Measure(ClientCha[] crowd)
    {
        return (Benchmarks.Figures.Milliseconds(Run) / Frames, (double)Benchmarks.Figures.AllocatedBytes(Run) / Frames);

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

    /// <summary>Over all kinds, each once on every figure; the game has its frames between.</summary>
    static double ComeAndGo(Play play, ClientCha[] crowd)
    {
        int[] kinds = [.. carried.SelectMany(static kinds => kinds).Distinct()];
        var best = kinds.ToDictionary(static kind => kind, static _ => double.MaxValue);
        Benchmarks.Figures.Settle(Round);
        for (var i = 0; i < 20; i++) Round();
        return best.Values.Average() * 1000 / crowd.Length;

        void Round()
        {
            foreach (var kind in kinds)
            {
                var time = Benchmarks.Figures.Once(() =>
                {
                    foreach (var cha in crowd) cha.buffManager!.AddBuff(BuffFactory.CreateBuff(kind, cha, 5f));
                });
                play.Step();
                time += Benchmarks.Figures.Once(() =>
                {
                    foreach (var cha in crowd) cha.buffManager!.RemoveBuff(kind, false);
                });
                play.Step();
                best[kind] = Math.Min(best[kind], time);
            }
        }
    }
}
