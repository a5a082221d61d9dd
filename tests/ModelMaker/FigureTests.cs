using ModelMaker;
using SharpGLTF.Schema2;

namespace ModelMakerTests;

public class FigureTests
{
    /// <summary>The points that the game looks up by name on every figure.</summary>
    private static readonly string[] points = ["Bip001", "DamagePos", "HitPos", "SkillEffectPos0", "SkillEffectPos2", "Weapon_R"];

    private static readonly string[] life = ["idle", "run", "hit", "hurt", "dead", "float_up", "float_stay", "float_down", "hit_down", "ground", "stand_up"];
    private static readonly string[] player = [.. life, "attack_1", "attack_2", "attack_3", "spell", "sidestep", "chuchang_01", "chuchang_02", "chuchang_03", "chuchang02to03", "chuchang03to02"];

    public static TheoryData<string, string[]> Figures => new()
    {
        { "player_female", player }, { "player_male", player }, { "lantern_keeper", [.. life, "talk"] }, { "mossback", [.. life, "attack_1", "attack_2"] },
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
