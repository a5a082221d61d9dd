using ModelMaker;
using SharpGLTF.Schema2;

namespace ModelMakerTests;

public class FigureTests
{
    /// <summary>The points that the game looks up by name on every figure.</summary>
    private static readonly string[] points = ["Bip001", "DamagePos", "HitPos", "SkillEffectPos0", "SkillEffectPos2", "Weapon_R"];

    public static TheoryData<string, string[]> Figures => new()
    {
        { "player_female", ["idle", "run", "hit", "dead", "attack_1", "attack_2", "attack_3", "spell", "sidestep", "float_up", "float_stay", "float_down", "chuchang_01", "chuchang_02", "chuchang_03", "chuchang02to03", "chuchang03to02"] },
    };

    [Theory, MemberData(nameof(Figures))]
    public void HasWhatTheGameLooksFor(string name, string[] clips)
    {
        ModelRoot file = ModelRoot.ParseGLB(GlbFile.Write(Studio.Models[name]()));
        Assert.Empty(points.Except(file.LogicalNodes.Select(n => n.Name)));
        Assert.Empty(clips.Except(file.LogicalAnimations.Select(a => a.Name)));
        Assert.True(file.LogicalSkins[0].JointsCount <= 128);
    }
}
