using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>Effects that the game plays by their ID, such as hits, spells and markers on the ground. Each is a separate bundle.</summary>
public static class Effects
{
    static readonly string[] fire = ["FFF4C0FF", "FFB040E0", "E0402000"], jade = ["E8FFF400", "8FF0D0FF", "30A08800"],
        gold = ["FFF6D000", "FFD878FF", "F0902000"];

    static readonly Dictionary<string, Emitter[]> all = new()
    {
        ["hit"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.14f, Size = 1.5f, Spread = 0, Loop = false, Colours = ["FFF8E0FF", "FFC86000"],
                Grows = (0.5f, 1.3f) },
            new("star", "spark") { Burst = 1, Life = 0.2f, Size = 1.9f, Spread = 0.1f, Loop = false, Colours = ["FFFFFFFF", "FFE0A000"],
                Grows = (1, 0.4f) },
            new("sparks", "glow") { Burst = 14, Life = 0.38f, Speed = 6.5f, Size = 0.09f, Gravity = 9, Drag = 1.5f, Loop = false,
                Facing = "Flight", Stretch = 0.05f, Colours = fire },
            new("dust", "smoke") { Burst = 4, Life = 0.6f, Speed = 0.9f, Size = 0.5f, Loop = false, Colours = ["D8CCB860", "D8CCB800"],
                Grows = (0.6f, 1.8f) },
        ],
        ["hit_spell"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.2f, Size = 1.9f, Spread = 0, Loop = false, Colours = ["E0FFF4FF", "40C0A000"],
                Grows = (0.4f, 1.3f) },
            new("ring", "ring") { Burst = 1, Life = 0.35f, Size = 2.2f, Spread = 0, Loop = false, Colours = ["A0FFE0FF", "40C0A000"],
                Grows = (0.2f, 1.2f) },
            new("motes", "spark") { Burst = 16, Life = 0.7f, Speed = 3.5f, Size = 0.18f, Drag = 3, Spin = 200, Loop = false,
                Colours = jade },
        ],
        ["slash"] = [new("arc", "slash") { Burst = 1, Life = 0.22f, Size = 3.1f, Spread = 0, Loop = false, Facing = "Ground", Local = true,
            Colours = ["FFFFFFFF", "A0E8FFC0", "4080FF00"], Grows = (0.85f, 1.15f) }],
        ["cast"] =
        [
            new("circle", "rune") { Burst = 1, Life = 1.4f, Size = 3.6f, Spread = 0, Loop = false, Duration = 1.4f, Facing = "Ground",
                Spin = 60, Local = true, At = new(0, 0.06f, 0), Colours = ["40C0A000", "A0FFE0FF", "80E8D0C0", "40C0A000"],
                Grows = (0.7f, 1.05f) },
            new("rising", "glow") { Rate = 34, Life = 0.9f, Speed = 1.9f, Size = 0.11f, Loop = false, Duration = 1, Shape = "Cone",
                Angle = 4, Box = new(1.5f), Colours = jade },
        ],
        ["level_up"] =
        [
            new("circle", "rune") { Burst = 1, Life = 1.8f, Size = 3.2f, Spread = 0, Loop = false, Duration = 1.8f, Facing = "Ground",
                Spin = 45, Local = true, At = new(0, 0.06f, 0), Colours = ["FFD87800", "FFE8A0FF", "FFC060A0", "FFB04000"],
                Grows = (0.5f, 1.15f) },
            new("column", "glow") { Rate = 60, Life = 1.1f, Speed = 3.2f, Size = 0.16f, Loop = false, Duration = 1.2f, Shape = "Cone",
                Angle = 3, Box = new(0.9f), Colours = gold },
            new("stars", "spark") { Rate = 16, Life = 1.2f, Speed = 1.4f, Size = 0.3f, Spin = 180, Loop = false, Duration = 1.2f,
                Box = new(0.8f), At = new(0, 1, 0), Colours = gold },
        ],
        ["heal"] =
        [
            new("petals", "petal") { Rate = 12, Life = 1.3f, Speed = 0.9f, Size = 0.14f, Spin = 160, Loop = false, Duration = 1,
                Shape = "Cone", Angle = 10, Box = new(0.7f), Colours = ["D8FFC800", "B0F0A0FF", "80D08000"] },
            new("light", "glow") { Rate = 18, Life = 0.9f, Speed = 1.5f, Size = 0.1f, Loop = false, Duration = 1, Shape = "Cone", Angle = 6,
                Box = new(0.6f), Colours = ["D8FFC800", "B0FFA0FF", "60C06000"] },
        ],
        ["target_ring"] = [new("ring", "ring") { Burst = 1, Rate = 0, Life = 2, Duration = 2, Size = 1.9f, Spread = 0, Shape = "Point", Facing = "Ground",
            Spin = 0, Local = true, At = new(0, 0.05f, 0), Colours = ["FF7050E0", "FFA070FF", "FF7050E0"] }],
        ["click_ground"] = [new("ring", "ring") { Burst = 1, Life = 0.5f, Size = 1.1f, Spread = 0, Loop = false, Facing = "Ground",
            At = new(0, 0.05f, 0), Colours = ["C0FFE8FF", "60C0A000"], Grows = (1.2f, 0.3f) }],
        ["footstep"] = [new("dust", "smoke") { Burst = 3, Life = 0.6f, Speed = 0.5f, Size = 0.4f, Loop = false, Shape = "HalfSphere",
            At = new(0, 0.1f, 0), Colours = ["ECE0CCA0", "ECE0CC00"], Grows = (0.5f, 1.6f) }],
        ["splash"] = [new("drops", "glow") { Burst = 14, Life = 0.5f, Speed = 2.6f, Size = 0.06f, Gravity = 9.8f, Loop = false,
            Shape = "HalfSphere", Colours = ["E8FFFFFF", "A0D8E800"] }],
        // Effects for items that can be gathered or were dropped for the player, and their trail when they fly to the player. Those for rare items
        // are visible from a distance.
        ["ripe"] =
        [
            new("motes", "spark") { Rate = 4, Life = 1.6f, Speed = 0.45f, Size = 0.17f, Spin = 60, Shape = "Cone", Angle = 8, Box = new(0.45f), At = new(0, 0.15f, 0),
                Colours = ["FFF6D000", "FFEFB0FF", "FFD87800"] },
            new("edge", "ring") { Burst = 1, Life = 2, Duration = 1, Size = 1.3f, Spread = 0, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.05f, 0),
                Colours = ["FFE8A000", "FFE8A090", "FFD87800"], Grows = (0.6f, 1.2f) },
        ],
        ["booty"] = [new("shine", "glow") { Rate = 12, Life = 0.5f, Size = 0.7f, Spread = 0.2f, Shape = "Point", Local = true, Colours = ["FFE0A000", "FFE0A060", "FFE0A000"] }],
        ["booty_rare"] =
        [
            new("pillar", "glow") { Rate = 5, Life = 0.9f, Speed = 0.01f, Size = 1.1f, Stretch = 700, Spread = 0.2f, Shape = "Cone", Angle = 0, Box = new(0.01f), At = new(0, 3.4f, 0),
                Facing = "Flight", Local = true, Colours = ["FFB0F000", "FFC0F890", "FFD0FF00"] },
            new("shine", "glow") { Rate = 12, Life = 0.6f, Size = 1.4f, Spread = 0.2f, Shape = "Point", Local = true, Colours = ["FFC0F000", "FFC0F0A0", "FFC0F000"] },
            new("stars", "spark") { Rate = 14, Life = 1.1f, Speed = 1.3f, Size = 0.28f, Spin = 160, Box = new(0.3f), Colours = ["FFF0FF00", "FFD8F8FF", "E090E000"] },
        ],
        ["booty_flies"] =
        [
            new("head", "glow") { Rate = 30, Life = 0.2f, Size = 0.5f, Spread = 0.1f, Shape = "Point", Local = true, Colours = ["FFF6D0FF", "FFD87800"] },
            new("trail", "spark") { Rate = 50, Life = 0.5f, Speed = 0.2f, Size = 0.2f, Spin = 200, Box = new(0.05f), Colours = gold, Grows = (1, 0.2f) },
        ],
        // A barrier across a path, nine metres wide.
        ["barrier"] =
        [
            new("curtain", "glow") { Rate = 170, Life = 1.3f, Speed = 1.5f, Size = 0.42f, Spread = 0.1f, Shape = "Box", Box = new(4.4f, 0.1f, 0.1f),
                At = new(0, 0.2f, 0), Gravity = -0.4f, Colours = ["FFC86000", "FFB050B0", "E0602060", "C0402000"], Grows = (1, 0.5f) },
            new("sparks", "spark") { Rate = 14, Life = 1.1f, Speed = 1.6f, Size = 0.26f, Spin = 120, Shape = "Box", Box = new(4.4f, 0.8f, 0.1f),
                At = new(0, 0.8f, 0), Colours = gold },
        ],
        // A wider barrier, for the courtyard of the prologue.
        ["court_wall"] =
        [
            new("curtain", "glow") { Rate = 240, Life = 1.3f, Speed = 1.5f, Size = 0.42f, Spread = 0.1f, Shape = "Box", Box = new(6.8f, 0.1f, 0.1f),
                At = new(0, 0.2f, 0), Gravity = -0.4f, Colours = ["D0A0FF00", "A060FFB0", "6030C060", "30108000"], Grows = (1, 0.5f) },
            new("sparks", "spark") { Rate = 18, Life = 1.1f, Speed = 1.6f, Size = 0.26f, Spin = 120, Shape = "Box", Box = new(6.8f, 0.8f, 0.1f),
                At = new(0, 0.8f, 0), Colours = ["F0E0FF00", "D0A0FFFF", "8040E000"] },
        ],
        // A marker at the player's destination.
        ["way_mark"] =
        [
            new("ring", "ring") { Burst = 1, Life = 1.6f, Duration = 0.8f, Size = 1.8f, Spread = 0, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.06f, 0),
                Colours = ["FFE8A000", "FFE8A0E0", "FFB04000"], Grows = (0.4f, 1.1f) },
            new("column", "glow") { Rate = 44, Life = 1.6f, Speed = 2.6f, Size = 0.24f, Shape = "Cone", Angle = 2, Box = new(0.7f), Colours = gold },
        ],
        // Marks a point from which players can leap to another: a ring of light, with petals that are carried upwards.
        ["leap_point"] =
        [
            new("ring", "ring") { Burst = 1, Life = 2.4f, Duration = 1.2f, Size = 2.6f, Spread = 0, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.06f, 0),
                Colours = ["A0FFE000", "C0FFF0C0", "60C0A000"], Grows = (0.55f, 1.1f) },
            new("petals", "petal") { Rate = 9, Life = 1.9f, Speed = 1.7f, Size = 0.13f, Spin = 170, Shape = "Cone", Angle = 5, Box = new(1), Colours = ["FFD8E000", "FFD8E0FF", "F8B0C800"] },
            new("air", "glow") { Rate = 12, Life = 1.4f, Speed = 2.4f, Size = 0.07f, Shape = "Cone", Angle = 3, Box = new(0.9f), Facing = "Flight", Stretch = 0.1f, Colours = jade },
        ],
        ["take_off"] =
        [
            new("gust", "ring") { Burst = 2, Life = 0.5f, Size = 2.4f, Spread = 0, Loop = false, Facing = "Ground", At = new(0, 0.1f, 0), Colours = ["FFFFFFC0", "A0E8D800"], Grows = (0.3f, 1.5f) },
            new("petals", "petal") { Burst = 18, Life = 1.1f, Speed = 3.2f, Size = 0.13f, Drag = 2, Spin = 240, Loop = false, Shape = "HalfSphere", Colours = ["FFE8F0FF", "F8B0C800"] },
            new("dust", "smoke") { Burst = 8, Life = 0.8f, Speed = 1.8f, Size = 0.6f, Loop = false, Shape = "HalfSphere", At = new(0, 0.1f, 0), Colours = ["ECE8DC90", "ECE8DC00"], Grows = (0.5f, 1.9f) },
        ],
        ["leaves"] = [Leaves(new(12, 4, 12), 8)],
        // Played when a monster dies but is about to revive.
        ["ember_rise"] =
        [
            new("circle", "rune") { Burst = 1, Life = 4, Size = 7, Spread = 0, Loop = false, Duration = 4, Facing = "Ground", Spin = 40, Local = true, At = new(0, 0.08f, 0),
                Colours = ["FF803000", "FFB060FF", "FF7030E0", "E0402000"], Grows = (0.4f, 1.1f) },
            new("column", "glow") { Rate = 80, Life = 1.6f, Speed = 4.5f, Size = 0.3f, Loop = false, Duration = 3.2f, Shape = "Cone", Angle = 5, Box = new(2), Colours = fire },
        ],
    };

    /// <summary>
    /// Reduced versions of the effects of players' attacks, with the suffix "_low". They are used for other players and at low graphics settings, so
    /// the player's own attacks stand out. Effects that warn of danger are never reduced.
    /// </summary>
    static IEnumerable<KeyValuePair<string, Emitter[]>> Plain =>
        all.Where(e => e.Key is "hit" or "hit_spell" or "slash" or "cast")
            .Concat(SkillEffects.All.Where(e => e.Key is not ("spore" or "spore_burst" or "danger" or "quake" or "crumble")))
            .Select(e => KeyValuePair.Create(e.Key + "_low", e.Value.Select(Plainer).ToArray()));

    public static IEnumerable<string> Names => all.Keys.Concat(SkillEffects.All.Keys).Concat(BuffEffects.All.Keys);

    /// <summary>Returns a reduced particle system. It keeps its size, because the shape of a skill shows which area it hits.</summary>
    static Emitter Plainer(Emitter part) => part with { Burst = (part.Burst + 1) / 2, Rate = part.Rate / 2, Colours = [.. part.Colours.Select(Dimmed)] };

    /// <summary>Returns a colour with two thirds of its alpha.</summary>
    static string Dimmed(string colour) => colour[..6] + (Convert.ToInt32(colour[6..], 16) * 2 / 3).ToString("X2", CultureInfo.InvariantCulture);

    /// <summary>Returns leaves that drift down through the air.</summary>
    public static Emitter Leaves(Vector3 half, float rate, params string[] colours) => new("leaves", "leaf")
    {
        Rate = rate, Life = 8, Speed = 0.5f, Size = 0.16f, Gravity = 0.10f, Drag = 0.15f, Spin = 90, Shape = "Box", Box = half,
        Colours = colours.Length > 0 ? colours : ["F0A04A00", "F0A04AFF", "D8683AFF", "B8502A00"],
    };

    public static IEnumerable<ArtFile> Make()
    {
        foreach ((var name, var parts) in all.Concat(SkillEffects.All).Concat(BuffEffects.All).Concat(Plain))
        {
            var folder = $"Effect/{name}.bundle";
            foreach (var file in ParticleTextures.Files(folder, "", [.. parts.Select(p => p.Texture).Distinct()])) yield return file;
            var root = SceneFile.Object(name, default, [0, 0, 0], 1);
            root["children"] = new JsonArray([.. parts.Select(p => p.Write())]);
            yield return new ArtFile($"{folder}/{name}.json", JsonSerializer.SerializeToUtf8Bytes(root));
        }
        foreach (var file in Marks()) yield return file;
        foreach (var file in SwordRing()) yield return file;
        // Textures for the fire and spark effects in the user interface.
        foreach (var file in ParticleTextures.Files("ui/commondata/logincommon.bundle", "", "glow", "spark")) yield return file;
        yield return new ArtFile("Effect/yingdao_jiantou.glb", GlbFile.Write(Arrow()));
    }

    /// <summary>Makes glowing swords that circle the player.</summary>
    static IEnumerable<ArtFile> SwordRing()
    {
        const string folder = "Effect/sword_ring.bundle";
        foreach (var file in ParticleTextures.Files(folder, "", "sword")) yield return file;
        // Particles are stretched in proportion to their speed. This one should not move, so it has a tiny speed and a large stretch factor.
        var blade = new Emitter("Blade", "sword")
        {
            Burst = 1, Life = 9, Speed = 0.001f, Size = 0.36f, Spread = 0, Loop = false, Shape = "Cone", Angle = 0, Box = default, Local = true,
            Facing = "Flight", Stretch = 1250, Colours = ["FFFFFF00", .. Enumerable.Repeat("FFFFFFFF", 30)]
        };
        var sword = SceneFile.Object("Sword", default, [0, 0, 0], 1);
        (sword["active"], sword["children"]) = (false, new JsonArray(blade.Write()));
        var ring = SceneFile.Object("Ring", new(0, 1.15f, 0), [0, 0, 0], 1, new JsonObject
        {
            ["type"] = "SwordEmitter", ["Sword"] = "@../Sword", ["FlyDir"] = "AROUND", ["SwordCount"] = 7, ["LifeTime"] = 2.2f, ["Radius"] = 1.7f, ["Speed"] = 5,
            ["RadiusRangeMin"] = -0.35f, ["RadiusRangeMax"] = 0.5f, ["RadiusRangeTimeMin"] = 0.5f, ["RadiusRangeTimeMax"] = 1.5f, ["ColorDuration"] = 1.1f,
            ["ChangeColors"] = new JsonArray("FFC860", "70B8FF", "FF9A40", "FFC860"),
        });
        var root = SceneFile.Object("sword_ring", default, [0, 0, 0], 1);
        root["children"] = new JsonArray(sword, ring);
        yield return new ArtFile($"{folder}/sword_ring.json", JsonSerializer.SerializeToUtf8Bytes(root));
    }

    /// <summary>
    /// Makes the arrow that shows players the way, along +z. The game positions it in front of the player's head, so the model is lowered to lie flat
    /// above the ground, where it does not cover any characters.
    /// </summary>
    static Model Arrow()
    {
        const float down = -1.75f;
        var surface = new Surface("light");
        surface.Pipe(4, [(new(0, down, -0.25f), 0.14f, 0.03f, 0), (new(0, down, 0.15f), 0.16f, 0.04f, 0.4f), (new(0, down, 0.16f), 0.55f, 0.05f, 0.4f), (new(0, down, 0.75f), 0.006f, 0.006f, 1)],
            Vector3.UnitY, Patch.Whole, (_, v) => Palette.Mix(Palette.Hex(0xC65A1E), Palette.Hex(0xFFC22E), v), closeStart: true);
        surface.Round(20);
        var model = new Model("yingdao_jiantou");
        model.Surfaces.Add(surface);
        model.Paints.Add(new Paint("light") { Extras = { ["glow"] = "0.3" } });
        return model;
    }

    /// <summary>
    /// Makes the rings on the ground. They are built-in assets and are shown until the game removes them. The game colours the one for the player's
    /// target and scales it to the target's size.
    /// </summary>
    static IEnumerable<ArtFile> Marks()
    {
        const string folder = "Prefab/Effect/";
        // Each ring fades in while the previous one fades out, so the brightness stays constant.
        var target = new Emitter("TargetMark", "ring")
        {
            Burst = 1, Life = 0.6f, Duration = 0.3f, Size = 2.8f, Spread = 0, Shape = "Point",
            Facing = "Ground", Local = true
        };
        var selected = target with { Name = "SelectMark", Size = 1.5f, Colours = gold };
        var goal = target with { Name = "MoveMark", Life = 1.2f, Duration = 0.6f, Size = 1.4f, Colours = jade, Grows = (1.2f, 0.4f) };
        foreach (var file in ParticleTextures.Files("builtin/" + folder.TrimEnd('/'), folder, target.Texture)) yield return file;
        foreach (var ring in new[] { target, selected, goal })
            yield return new ArtFile($"builtin/{folder}{ring.Name}.json", JsonSerializer.SerializeToUtf8Bytes(ring.Write(folder)));
    }
}
