/*
 * Checks the demo scene in two ways: by colours in a screenshot, and by comparing its state after
 * a thousand steps with and without a window. Both tests call Build, which makes two figures from
 * generated models and passes them to DemoScene. States reduces the resulting scene to one number
 * for the comparison.
 */
using ContentBuilder.Models;
using Engine;
using ModelMaker;
using Vector3 = Engine.Vector3;

namespace EngineTests;

public sealed class DemoSceneTests
{
    /// <summary>
    /// Keeps the written model bytes, so each model is generated once for both tests. It needs no
    /// lock, because xUnit runs the tests of one class one after another.
    /// </summary>
    static readonly Dictionary<string, (byte[] Body, byte[] Clips)> files = [];

    static DemoFigure Figure(string name)
    {
        if (!files.TryGetValue(name, out var made))
        {
            var model = Studio.Models[name]();
            files[name] = made = (GlbFile.Write(model), GlbFile.WriteClips(model));
        }
        return new DemoFigure(ModelShelf.Load(name, made.Body), ModelFile.Read(name, made.Clips, ModelParts.Clips).Clips);
    }

    static Camera Build() => DemoScene.Build([Figure("player_female"), Figure("player_male")]);

    /// <summary>Returns a hash of all positions, rotations and particle counts.</summary>
    static int States()
    {
        var sum = new HashCode();
        foreach (var t in SceneObject.FindAll<Transform>(true))
        {
            sum.Add(t.Position);
            sum.Add(t.Rotation);
        }
        foreach (var p in SceneObject.FindAll<Particles>()) sum.Add(p.Living);
        return sum.ToHashCode();
    }

    /// <summary>Saves the image as artifacts/pictures/demo.png. Look at it after changing a shader.</summary>
    [Fact]
    public void The_demo_scene_shows_all_its_parts()
    {
        using var stage = new Stage(1280, 720);
        var camera = Build();
        var picture = stage.Shoot(4, saveAs: "demo");
        Assert.InRange(camera.Drawn.Count(), 150, 600);
        // Check the colours of sky, water and grass, and that the magenta placeholder appears nowhere.
        Colour sky = picture.Get(300, 700), water = picture.Get(800, 360), grass = picture.Get(330, 60);
        Assert.True(sky.b > 0.6f, $"{sky}");
        Assert.True(water.b > water.r, $"{water}");
        Assert.True(grass.g > grass.b, $"{grass}");
        var fire = picture.Get(532, 232);
        Assert.True(fire.r > 0.9f && fire.r > fire.b, $"{fire}");
        for (var y = 0; y < 720; y += 9)
            for (var x = 0; x < 1280; x += 9) Assert.False(picture.Get(x, y) is { r: > 0.95f, g: < 0.1f, b: > 0.8f });
    }

    [Fact]
    public void A_thousand_frames_have_the_same_result_with_and_without_a_window()
    {
        int seen, unseen;
        // The first run ends before the second begins, since both use the same global scene and
        // settings.
        using (var stage = new Stage(64, 36))
        {
            Build().Object.Get<DemoScene.Bloom>()!.Enabled = false;
            // The test only compares positions, so use a simple image to save time.
            (RenderSettings.Shadows, RenderSettings.MaximumDetail) = (false, 2);
            stage.Step(1000);
            seen = States();
        }
        using (var run = Headless.Create())
        {
            // Uses the size of the stage above, so both runs have the same screen shape.
            run.Resize(64, 36);
            Build().Object.Get<DemoScene.Bloom>()!.Enabled = false;
            run.Step(1000);
            unseen = States();
        }
        Assert.Equal(seen, unseen);
    }
}
