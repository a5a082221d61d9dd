using Engine;

namespace FilmMaker;

/// <summary>The first shot. The camera flies over the lake towards the village as night falls on the evening of the lantern festival.</summary>
sealed class LakeShot(Stage stage, List<Lamp> lanterns) : Shot(stage, 4.8f)
{
    const int More = 150;
    const float Water = 4.02f, Apart = 2.1f, Free = 3.8f, NightComes = 8f;

    static readonly Vector3 from = new(43f, 7.1f, 90.5f), to = new(54f, 5.7f, 84.5f);

    public override void Begin()
    {
        Stage.Enter("lantern_lake", 101);
        KRQingGongPoint.qingGongRoot!.Active = false;
        Launch();
        Stage.Day.FadeToNextScenario(NightComes);
    }

    /// <summary>Adds more floating lanterns than the scene has in the game.</summary>
    void Launch()
    {
        var group = SceneObject.Find("floating_lantern")!;
        var all = group.GetAllInTree<MeshRenderer>(true).Select(static r => r.Object).ToList();
        Dice.Seed(7);
        for (int tries = 0, left = More; tries < 3000 && left > 0; tries++)
        {
            var at = new Vector3(Dice.Range(36f, 88f), Water, Dice.Range(56f, 98f));
            if (PathFinder.GetHeight(at.x, at.z) > 3.2f || FromWay(at) < Free || all.Exists(o => Vector3.Distance(o.Transform.Position, at) < Apart)) continue;
            var lantern = SceneObject.Copy(all[0])!;
            lantern.Transform.SetParent(group.Transform, true);
            lantern.Transform.Position = at;
            lantern.Transform.Rotation = Quaternion.FromEuler(0f, Dice.Range(0f, 360f), 0f);
            lantern.Transform.LocalScale = Vector3.One * Dice.Range(0.9f, 1.35f);
            all.Add(lantern);
            left--;
        }
        lanterns.AddRange(all.Select(static o => new Lamp(o, new(0f, 0.2f, 0f), 0.8f)));
    }

    /// <summary>Returns the horizontal distance between a position and the camera's path.</summary>
    static float FromWay(Vector3 at)
    {
        Vector3 start = new(from.x, at.y, from.z), way = new Vector3(to.x, at.y, to.z) - start;
        return Vector3.Distance(at, start + way * Maths.Clamp01(Vector3.Dot(at - start, way) / Vector3.Dot(way, way)));
    }

    public override void Show(float at)
    {
        foreach (var lamp in lanterns) lamp.Burn(at, 0.85f);
        var t = at / Seconds;
        Stage.Look(Vector3.Lerp(from, to, t), Vector3.Lerp(new(104f, 5.6f, 68f), new(104f, 7f, 66f), t), 40f);
    }
}
