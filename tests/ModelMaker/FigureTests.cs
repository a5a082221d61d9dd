using System.Numerics;
using ModelMaker;
using SharpGLTF.Schema2;

namespace ModelMakerTests;

public class FigureTests
{
    /// <summary>The points that the game looks up by name on every figure.</summary>
    private static readonly string[] points = ["Bip001", "DamagePos", "HitPos", "SkillEffectPos0", "SkillEffectPos2", "Weapon_R"];

    private static readonly string[] life = ["idle", "run", "hit", "hurt", "dead", "float_up", "float_stay", "float_down", "hit_down",
        "ground", "stand_up"];
    private static readonly string[] player = [.. life, "attack_1", "attack_2", "attack_3", "spell", "sidestep", "chuchang_01",
        "chuchang_02", "chuchang_03", "chuchang02to03", "chuchang03to02"];

    public static TheoryData<string, string[]> Figures => new()
    {
        { "player_female", player }, { "player_male", player }, { "lantern_keeper", [.. life, "talk"] },
            { "mossback", [.. life, "attack_1", "attack_2"] },
    };

    [Theory, MemberData(nameof(Figures))]
    public void HasWhatTheGameLooksFor(string name, string[] clips)
    {
        Model model = Studio.Models[name]();
        ModelRoot body = ModelRoot.ParseGLB(GlbFile.Write(model)), moves = ModelRoot.ParseGLB(GlbFile.WriteClips(model));
        Assert.Empty(points.Except(body.LogicalNodes.Select(n => n.Name)));
        Assert.Empty(clips.Except(moves.LogicalAnimations.Select(a => a.Name)));
        Assert.True(body.LogicalSkins[0].JointsCount <= 128);
        // Clips find their joints by path.
        Assert.Empty(moves.LogicalNodes.Select(Path).Except(body.LogicalNodes.Select(Path)));
    }

    [Fact]
    public void FeetOnTheGroundStandStill()
    {
        Model model = Studio.Models["player_male"]();
        Clip run = model.Clips.Single(c => c.Name == "run");
        int foot = model.Skeleton!["Foot_R"];
        Vector3 At(float time) => Vector3.Transform(model.Skeleton.Bones[foot].At, Painter.Posed(model.Skeleton, run, time)[foot]);
        Vector3 slip = At(0.1f) - At(0.0333f) + new Vector3(0, 0, run.GroundSpeed * 0.0667f);
        Assert.InRange(slip.Length(), 0, 0.04f);
    }

    [Fact]
    public void TheSameRecipeGivesTheSameBytes() =>
        Assert.Equal(GlbFile.Write(Mossback.Make()), GlbFile.Write(Mossback.Make()));

    private static string Path(Node node) => node.VisualParent is { } parent ? $"{Path(parent)}/{node.Name}" : node.Name;
}
