using System.Numerics;
using System.Text.Json.Nodes;
using ContentBuilder.Tables;
using ModelMaker;
using SharpGLTF.Schema2;

namespace ModelMakerTests;

public class FigureTests
{
    /// <summary>The attachment points and bones that the game looks up by name on every character.</summary>
    static readonly string[] points = ["Bip001", "DamagePos", "HitPos", "SkillEffectPos0", "SkillEffectPos2", "Weapon_R"];

    static readonly string[] life = ["idle", "run", "hit", "hurt", "dead", "float_up", "float_stay", "float_down", "hit_down",
        "ground", "stand_up"];
    static readonly string[] player = [.. life, "attack_1", "attack_2", "attack_3", "spell", "sidestep", "chuchang_01",
        "chuchang_02", "chuchang_03", "chuchang02to03", "chuchang03to02"];

    public static TheoryData<string, string[]> Figures => new()
    {
        { "player_female", player }, { "player_male", player }, { "ranger_female", player }, { "ranger_male", player },
            { "lantern_keeper", [.. life, "talk"] },
            { "mossback", [.. life, "attack_1", "attack_2"] },
    };

    [Theory, MemberData(nameof(Figures))]
    public void Models_have_the_bones_and_clips_that_the_game_looks_up(string name, string[] clips)
    {
        var model = Studio.Models[name]();
        ModelRoot body = ModelRoot.ParseGLB(GlbFile.Write(model)), moves = ModelRoot.ParseGLB(GlbFile.WriteClips(model));
        Assert.Empty(points.Except(body.LogicalNodes.Select(n => n.Name)));
        Assert.Empty(clips.Except(moves.LogicalAnimations.Select(a => a.Name)));
        Assert.True(body.LogicalSkins[0].JointsCount <= 128);
        // Clips refer to bones by their path.
        Assert.Empty(moves.LogicalNodes.Select(Path).Except(body.LogicalNodes.Select(Path)));
    }

    /// <summary>The game does not draw back faces. If the sole faced the wrong way, the shoe would seem to sink into the ground.</summary>
    [Theory, InlineData("player_female"), InlineData("player_male"), InlineData("ranger_female"), InlineData("ranger_male"),
        InlineData("lantern_keeper")]
    public void Soles_face_down(string name)
    {
        var body = Studio.Models[name]().Surfaces[0];
        Vector3[][] soles = [.. body.Triangles.Select(i => body.Vertices[i].Position).Chunk(3).Where(face => face.All(p => p.Y < 0.002f))];
        Assert.NotEmpty(soles);
        Assert.All(soles, face => Assert.True(Vector3.Cross(face[1] - face[0], face[2] - face[0]).Y < 0));
    }

    /// <summary>
    /// The character in the world must look like the one that the player chose during character creation, and hold the same weapon in the same hand.
    /// </summary>
    [Theory, InlineData("renzu", "NvJianKe", "JianKe"), InlineData("youxia", "YouXia", "NanYouXia"),
        InlineData("xianzu", "SanXian", "NanSanXian"),
        InlineData("yaozu", "NvLiShi", "LiShi"), InlineData("wuzun", "NvWuZun", "NanWuZun"), InlineData("feiyu", "NvYuZu", "NanYuZu"),
        InlineData("quanshi", "NvQuanShi", "NanQuanShi")]
    public void The_tables_give_characters_the_same_clothes_and_weapons_as_the_stage(string race, string she, string he)
    {
        var people = RoleStage.People(race);
        foreach ((var figure, var profession) in new[] { (people[0], she), (people[1], he) })
        {
            JsonNode body = Row("RoleModel", (int)Row("ArmorVisual", 1)["RoleModelID" + profession]!),
                weapon = Row("HangingModel", (int)Row("HangingVisual", 1)["HangingModelID" + profession]![0]!);
            Assert.Equal((figure.Name, figure.Held!.Value.Thing.Name, figure.Held.Value.Point),
                ((string)body["ResPath"]!, (string)weapon["ResPath"]!, (string)weapon["HangingPoint"]!));
        }
    }

    static JsonNode Row(string table, int id)
    {
        var root = AppContext.BaseDirectory;
        while (Directory.GetFiles(root, "*.slnx").Length == 0) root = Directory.GetParent(root)!.FullName;
        return TableSources.ReadRows($"{root}/content/tables/{table}.json").Single(row => (int)row!["Id"]! == id)!;
    }

    [Theory, InlineData("player_female"), InlineData("player_male"), InlineData("ranger_female"), InlineData("ranger_male"),
        InlineData("lantern_keeper"),
        InlineData("mossback")]
    public void Feet_do_not_slide_on_the_ground(string name)
    {
        var model = Studio.Models[name]();
        var foot = model.Skeleton!["Foot_R"];
        foreach (var clip in model.Clips.Where(c => c.GroundSpeed > 0))
        {
            // The foot has just touched the ground. It must move backwards at the speed at which the character moves forward.
            float At(int frame) => Vector3.Transform(model.Skeleton.Bones[foot].At,
                Painter.Posed(model.Skeleton, clip, frame / Clip.Rate)[foot]).Z;
            Assert.InRange((At(0) - At(3)) * Clip.Rate / 3 / clip.GroundSpeed, 0.95f, 1.05f);
        }
    }

    [Fact]
    public void The_same_code_generates_the_same_bytes() =>
        Assert.Equal(GlbFile.Write(Mossback.Make()), GlbFile.Write(Mossback.Make()));

    static string Path(Node node) => node.VisualParent is { } parent ? $"{Path(parent)}/{node.Name}" : node.Name;
}
