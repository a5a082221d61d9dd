using Engine;

namespace FilmMaker;

/// <summary>The second shot, filmed from the dock. The lanterns go out towards the camera, first one by one, then many at a time.</summary>
sealed class DockShot(Stage stage, List<Lamp> lanterns) : Shot(stage, 4.8f)
{
    const int Night = 1, Dark = 3;
    const float Many = 2f, Last = 4f;

    /// <summary>The times at which the first lanterns go out, one by one, in seconds since the start of the shot.</summary>
    static readonly float[] alone = [0.5f, 0.91f, 1.22f, 1.5f, 1.76f];

    readonly List<(Lamp Lamp, float When)> order = [];
    Material? smears;

    public override void Begin()
    {
        var post = new Lamp(SceneObject.Find("lantern_post_11")!, new(0.52f, 2.42f, 0f), 1.6f) { Paper = new(0.3f, 0.34f, 0.45f) };
        lanterns.Add(new Lamp(SceneObject.Find("pavilion_0")!, new(0f, 2.4f, 0f), 1.2f));
        List<Lamp> others = [.. lanterns.OrderByDescending(lamp => Vector3.Distance(lamp.Place, post.Place))];
        for (var i = 0; i < alone.Length; i++)
        {
            var first = others[others.Count * (5 + i) / 12];
            others.Remove(first);
            order.Add((first, alone[i]));
        }
        order.AddRange(others.Select((lamp, i) => (lamp, Many + 1.6f * MathF.Pow((float)i / others.Count, 0.75f))));
        order.Add((post, Last));
        smears = Smears();
    }

    /// <summary>Returns the material of the lantern reflections on the water, which are all in one mesh.</summary>
    static Material Smears()
    {
        var waterline = SceneObject.Find("waterline")!.Get<Renderer>()!;
        return waterline.OwnMaterials.First(static m => m.GetFloat("_Glow") > 0f);
    }

    public override void Show(float at)
    {
        foreach (var (lamp, when) in order) lamp.GoOut(at, when);
        smears!.Colour = new Colour(1f, 1f, 1f, 1f - Ease(Many, Last - 0.4f, at));
        if (at >= Last + 0.3f) Darken(Stage.Day);
        Stage.Look(Vector3.Lerp(new(95.4f, 7.1f, 80.6f), new(94.2f, 7f, 80.1f), at / Seconds), new(40f, 6f, 62f), 40f);
    }

    /// <summary>Switches to the lightmap without lamps.</summary>
    static void Darken(AreaTOD.DLSSystem day)
    {
        if (day.lightScenario[Night] == day.lightScenario[Dark]) return;
        day.lightScenario[Night] = day.lightScenario[Dark];
        day.UpdateCurrentLightmap();
    }
}
