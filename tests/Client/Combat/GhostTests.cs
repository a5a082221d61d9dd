/*
 * Checks how many afterimages a skill leaves, how they look and whether their meshes are used
 * again. Both tests attach renderers to the hero's model with Add, then initialise the material
 * effect controller, and then use skill 1, whose only step fires the trigger that creates the
 * images. The images are found through their GhostLifeControl component.
 */
using Engine;

/// <summary>Tests for the afterimages of fast-moving characters.</summary>
public sealed class GhostTests : IDisposable
{
    /// <summary>
    /// The rows form a chain: skill 1 has step 1, and step 1 lists trigger 1.
    /// </summary>
    readonly FightWorld world = new(
        ("MethodTrigger", """[{ "TriggerId": 1, "TriggerType": 1, "TriggerMethod": 9, "FloatData": [10] }]"""),
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [1] }]"""),
        ("MethodMain", """[{ "MethodId": 1, "MethodFrame": 50, "TriggerIDList": [1] }]"""));
    readonly SceneObject model = new("ModelObj");

    ClientCha Hero => world.Player;

    public GhostTests()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        model.Transform.SetParent(Hero.Transform, false);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// A count of zero adds nothing. Each part gets a material of its own, and the tag sets effects
    /// apart from weapons, which use the same renderer type.
    /// </summary>
    void Add<T>(int count, string tag = "") where T : Renderer, new()
    {
        for (var i = 0; i < count; i++)
        {
            var part = new SceneObject(typeof(T).Name) { Tag = tag };
            part.Transform.SetParent(model.Transform, false);
            var renderer = part.Add<T>();
            renderer.SharedMaterial = new Material(Shader.Find("Custom/ShaderForPlayer"));
            if (renderer is SkinnedRenderer body) body.Mesh = Body();
            if (renderer is MeshRenderer thing) thing.Mesh = Mesh.Cube();
        }
    }

    /// <summary>
    /// Binds the whole cube to one bone: the new index array is all zeros, and each vertex gives
    /// its full weight to the first index.
    /// </summary>
    static Mesh Body()
    {
        var mesh = Mesh.Cube();
        mesh.BoneIndices = new Vector4[mesh.Vertices.Length];
        mesh.BoneWeights = [.. Enumerable.Repeat(new Vector4(1f, 0f, 0f, 0f), mesh.Vertices.Length)];
        return mesh;
    }

    /// <summary>
    /// Searches again on each read, so a result taken before a step can be compared with one taken
    /// after it.
    /// </summary>
    static MeshRenderer[] Images => [.. SceneObject.FindAll<GhostLifeControl>().Select(static g => g.Get<MeshRenderer>()!)];

    /// <summary>
    /// Too many bodies suppress all images, as 6 bodies and 1 weapon give 0. Too many weapons only
    /// lose their own, as 1 body and 6 weapons give 1. Parts tagged as effects do not count.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, QualityLevel.High, 2)]
    [InlineData(0, 2, 0, QualityLevel.High, 2)]
    [InlineData(6, 1, 0, QualityLevel.High, 0)]
    [InlineData(1, 6, 0, QualityLevel.High, 1)]
    [InlineData(1, 1, 2, QualityLevel.High, 2)]
    [InlineData(1, 1, 0, QualityLevel.Low, 0)]
    public void Bodies_and_weapons_leave_one_afterimage_each(int bodies, int weapons, int effects, QualityLevel level, int images)
    {
        Add<SkinnedRenderer>(bodies);
        Add<MeshRenderer>(weapons);
        Add<MeshRenderer>(effects, "Effect");
        Hero.InitMaterialEffectController(true);
        // The level changes after the controller was initialised at high quality, so the Low case
        // shows that the current level still counts when the skill is used.
        EngineEffectsInterface.SetQualityLevelRunTimeData(level);
        Assert.True(world.Use(1));
        Assert.Equal(images, Images.Length);
    }

    [Fact]
    public void Afterimages_keep_their_pose_fade_out_and_are_reused()
    {
        Add<SkinnedRenderer>(1);
        model.Transform.LocalScale = Vector3.One * 2f;
        Hero.InitMaterialEffectController(true);
        Assert.True(world.Use(1));
        var image = Images.Single();
        Assert.Equal(2f, image.Transform.WorldScale.x, 3);
        var (mesh, place) = (image.Mesh, image.Transform.Position);
        // A cube has 8 corners, and each is stored once for each of its 3 adjoining faces, which
        // gives 24 vertices.
        Assert.Equal((0.4f, 8 * 3), (image.SharedMaterial!.GetFloat("_GhostLife"), mesh!.Vertices.Length));
        // Moving the hero makes an image at the old place distinguishable from one at the new
        // place when the skill is used again.
        Hero.Transform.Position += Vector3.Right;
        Hero.currMethod!.BreakMethod(true, true, false);
        world.Game.Step(15);
        Assert.Equal((0, true), (Images.Length, image.Mesh == null));
        Assert.True(world.Use(1));
        // The same mesh instance must come back, but at the hero's new place and not where the
        // first image stood.
        Assert.Equal((true, place + Vector3.Right), (ReferenceEquals(mesh, Images.Single().Mesh), Images.Single().Transform.Position));
    }
}
