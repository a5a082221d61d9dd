/*
 * Builds the small models of gathered plants and minerals and of dropped items, each from a few
 * tubes, balls and leaf sheets. Callers look up a name in the table and call its function, which
 * builds a new model at that moment. Shapes drawn here pass through Make, which supplies the
 * surface, the paint and the effect point, while shapes borrowed from ItemModels pass through
 * Body, which wraps them in a model with the new name.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>
/// Objects that players gather or that monsters drop. Plants and minerals have their origin on the ground, and dropped items at their centre.
/// </summary>
public static class Finds
{
    public static readonly IReadOnlyDictionary<string, Func<Model>> All = new Dictionary<string, Func<Model>>
    {
        ["moonleaf"] = () => Make("moonleaf", 50, s => Moonleaf(s, 9, 1)),
        ["ember_cap"] = () => Make("ember_cap", 50, EmberCap),
        ["star_ore"] = () => Make("star_ore", 12, StarOre),
        ["pouch"] = () => Make("pouch", 50, Pouch),
        ["fallen_stone"] = () => Body("fallen_stone", ItemModels.MossStone()),
        ["fallen_spore"] = () => Body("fallen_spore", ItemModels.SporeCap()),
        ["fallen_tea"] = () => Body("fallen_tea", ItemModels.Flask(0xD8402E)),
        ["fallen_dew"] = () => Body("fallen_dew", ItemModels.Flask(0x3C7FD0)),
        ["fallen_heart"] = () => Body("fallen_heart", ItemModels.Heart()),
        ["pearl"] = () => Make("pearl", 60, Pearl),
    };

    /// <summary>
    /// Takes over the surfaces and paints of the given thing, but not its own points, and adds the
    /// same effect point at the origin that Make gives its models.
    /// </summary>
    static Model Body(string name, Model thing)
    {
        var model = new Model(name);
        model.Surfaces.AddRange(thing.Surfaces);
        model.Paints.AddRange(thing.Paints);
        model.Points.Add(("SkillEffectPos2", Vector3.Zero));
        return model;
    }

    static Model Make(string name, float crease, Action<Surface> shape)
    {
        var model = new Model(name);
        var surface = new Surface("body");
        shape(surface);
        // Round comes after shape because the surface is empty until then. The crease differs by
        // object: 12 for the ore, 50 or 60 for the others.
        surface.Round(crease);
        model.Surfaces.Add(surface);
        model.Points.Add(("SkillEffectPos2", Vector3.Zero));
        // The paint has the same name as the surface above, so rename both together.
        model.Paints.Add(new Paint("body") { Extras = { ["shader"] = "Custom/ShaderForNPC" } });
        return model;
    }

    static void Moonleaf(Surface s, int leaves, float size)
    {
        var dice = new Dice(71);
        Vector4 low = Palette.Hex(0x1F5F5C), high = Palette.Hex(0x9FE8D4);
        for (var i = 0; i < leaves; i++)
        {
            // Nine leaves give each a sector of 40 degrees. A draw between 0 and 1 turns the leaf
            // by at most half of that, so the leaves stay in order around the plant.
            float a = (i + 0.5f * dice.Next()) * MathF.Tau / leaves, reach = size * dice.Between(0.30f, 0.42f), top = size * dice.Between(0.30f, 0.42f);
            Leaf(s, Vector3.Zero, a, reach, top, 0.095f * size, low, high);
        }
        for (var i = 0; i < 3; i++)
        {
            float a = i * MathF.Tau / 3 + 0.4f, high0 = size * dice.Between(0.50f, 0.62f);
            // The stem rises to the crown, then bends outwards and down to the bell, so the flower
            // hangs clear of its stem.
            Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), crown = way * 0.10f * size + new Vector3(0, high0, 0), bell = crown + way * 0.08f * size - new Vector3(0, 0.05f * size, 0);
            s.Pipe(5, [(Vector3.Zero, 0.012f * size, 0.012f * size, 0), (crown * 0.6f, 0.010f * size, 0.010f * size, 0.5f), (crown, 0.008f * size, 0.008f * size, 0.8f),
                (bell, 0.006f * size, 0.006f * size, 1)], way, Patch.Whole, (_, _) => Palette.Hex(0x4E9A86));
            // A glowing bell-shaped flower.
            s.Tube(7, [new Ring(bell + new Vector3(0, 0.015f, 0) * size, 0.012f * size, 0.012f * size, 0), new Ring(bell - new Vector3(0, 0.03f, 0) * size, 0.042f * size, 0.042f * size, 0.4f),
                new Ring(bell - new Vector3(0, 0.085f, 0) * size, 0.060f * size, 0.060f * size, 1)], Patch.Whole, (_, v) => Palette.Mix(Palette.Hex(0xC9D8FF), Vector4.One, v), closeTop: true);
            s.Ball(bell - new Vector3(0, 0.075f, 0) * size, new Vector3(0.030f * size), 1, colour: _ => Palette.Hex(0xFFF6C8));
        }
    }

    /// <summary>Adds a long folded leaf, visible from both sides.</summary>
    static void Leaf(Surface s, Vector3 root, float turn, float reach, float top, float wide, Vector4 low, Vector4 high)
    {
        Vector3 way = new(MathF.Sin(turn), 0, MathF.Cos(turn)), side = new(way.Z, 0, -way.X);
        var from = s.Here();
        // Two columns put a row of points at u = 0.5, which the exact comparisons below use to
        // lower and brighten the fold. An odd number of columns would have no such row.
        s.Sheet(2, 5, (u, v) =>
        {
            var along = 1 - v;
            // The sheet starts at the tip, so along is 1 there and 0 at the root. At the tip the
            // sine reaches pi and the width closes to zero, while at the root about 42 % of it
            // remains. The height peaks at about three quarters of the length and sinks to 86 % of
            // top at the tip.
            var half = wide * MathF.Sin(MathF.PI * MathF.Pow(0.06f + 0.94f * along, 0.7f));
            return root + way * (reach * along * (0.5f + 0.6f * along)) + new Vector3(0, top * MathF.Sin(along * 2.1f) - (u == 0.5f ? 0.018f : 0), 0) + side * ((u - 0.5f) * 2 * half);
        }, Patch.Whole, (u, v) => Palette.Mix(low, high, (1 - v) * (u == 0.5f ? 1.15f : 0.85f)));
        s.Line(from, 0.8f);
    }

    static void EmberCap(Surface s)
    {
        var dice = new Dice(12);
        foreach (var (x, z, size) in new[] { (0f, 0.02f, 1f), (0.20f, -0.08f, 0.62f), (-0.15f, -0.13f, 0.50f), (-0.10f, 0.17f, 0.42f) })
        {
            Vector3 foot = new(x, 0, z), head = new(x * 1.25f, 0.34f * size, z * 1.25f);
            s.Pipe(8, [(foot, 0.070f * size, 0.070f * size, 0), (Vector3.Lerp(foot, head, 0.5f), 0.042f * size, 0.042f * size, 0.5f), (head, 0.050f * size, 0.050f * size, 1)],
                Vector3.UnitZ, Patch.Whole, (_, v) => Palette.Mix(Palette.Hex(0xD9BE98), Palette.Hex(0xFFF3DC), v));
            // The rings run from top to bottom. The last one turns back up and inwards to the
            // radius of the stem, which forms the underside, and v >= 1 gives it its own pale
            // colour.
            s.Tube(10, [new Ring(head + new Vector3(0, 0.15f, 0) * size, 0.030f * size, 0.030f * size, 0), new Ring(head + new Vector3(0, 0.12f, 0) * size, 0.110f * size, 0.110f * size, 0.3f),
                new Ring(head + new Vector3(0, 0.05f, 0) * size, 0.175f * size, 0.175f * size, 0.7f), new Ring(head - new Vector3(0, 0.02f, 0) * size, 0.185f * size, 0.185f * size, 0.95f),
                new Ring(head + new Vector3(0, 0.01f, 0) * size, 0.050f * size, 0.050f * size, 1)], Patch.Whole,
                (_, v) => v >= 1 ? Palette.Hex(0xF2C890) : Palette.Mix(Palette.Hex(0xFFB04A), Palette.Hex(0xC0331F), v), closeTop: true);
            for (var i = 0; i < 7; i++)
            {
                // Steps of 2.4 radians, about 137 degrees, spread the seven spots without lining
                // them up. The parabola follows the cap: at r = 0.06 a spot of the largest
                // mushroom sits 0.133 above the head, and at r = 0.145 only 0.074.
                float a = i * 2.4f, r = size * (0.06f + 0.085f * dice.Next()), y = 0.145f * size - r * r * 3.4f / size;
                s.Ball(head + new Vector3(MathF.Sin(a) * r, y, MathF.Cos(a) * r), new Vector3(0.020f, 0.010f, 0.020f) * size, 1, colour: _ => Palette.Hex(0xFFF0D0));
            }
        }
    }

    static void StarOre(Surface s)
    {
        foreach (var (x, z, size, seed) in new[] { (0f, 0f, 0.30f, 5u), (0.26f, 0.10f, 0.17f, 6u), (-0.22f, 0.16f, 0.15f, 7u) })
            s.Ball(new Vector3(x, size * 0.35f, z), new Vector3(size, size * 0.75f, size), 1, d => 1 + 0.3f * Noise.At(d * 1.7f, seed),
                d => Palette.Hex(0x6C6878).Shade(0.75f + 0.35f * Math.Clamp(d.Y + 0.5f, 0, 1)));
        // Each crystal leans away from the centre, by its distance times lean. The one at (0.04,
        // -0.15) with lean 0.55 tilts by about 14 degrees, while the first stands upright because
        // its offset is zero.
        foreach (var (x, z, lean, length, wide) in new[] { (0f, 0f, 0.05f, 0.62f, 0.075f), (0.13f, 0.06f, 0.42f, 0.44f, 0.055f), (-0.13f, 0.05f, 0.48f, 0.40f, 0.055f),
            (0.04f, -0.15f, 0.55f, 0.36f, 0.050f), (0.27f, 0.12f, 0.30f, 0.30f, 0.040f), (-0.04f, 0.17f, 0.60f, 0.30f, 0.045f) })
            Crystal(s, new Vector3(x, 0.14f, z), Vector3.Normalize(new Vector3(x, 0, z) * 3 * lean + Vector3.UnitY), length, wide, Palette.Hex(0x2C7FB0), Palette.Hex(0xD8FBFF));
    }

    /// <summary>
    /// The last argument before the patch is a reference direction that must not run along the
    /// crystal, hence the switch to X when way is close to Z.
    /// </summary>
    static void Crystal(Surface s, Vector3 foot, Vector3 way, float length, float wide, Vector4 low, Vector4 high) =>
        s.Pipe(6, [(foot, wide * 0.8f, wide * 0.8f, 0), (foot + way * length * 0.78f, wide, wide, 0.8f), (foot + way * length, 0.001f, 0.001f, 1)],
            MathF.Abs(way.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ, Patch.Whole, (_, v) => Palette.Mix(low, high, v * v));

    static void Pouch(Surface s)
    {
        // Five waves over ten sides put the corners exactly on crests and troughs, which makes the
        // folds. The neck swells to 0.055 * 1.16 = 0.064, just inside the golden band of 0.070
        // below.
        s.Tube(10, [new Ring(new(0, 0.21f, 0), 0.115f, 0.115f, 0), new Ring(new(0, 0.13f, 0), 0.055f, 0.055f, 0.2f), new Ring(new(0, 0.02f, 0), 0.155f, 0.150f, 0.5f),
            new Ring(new(0, -0.10f, 0), 0.185f, 0.175f, 0.8f), new Ring(new(0, -0.18f, 0), 0.115f, 0.110f, 1)], Patch.Whole,
            (_, v) => Palette.Mix(Palette.Hex(0xC98F55), Palette.Hex(0x7C4E2E), v), closeTop: true, closeBottom: true, swell: (u, v) => 1 + (v < 0.3f ? 0.16f : 0.04f) * MathF.Cos(u * MathF.Tau * 5));
        s.Tube(10, [new Ring(new(0, 0.148f, 0), 0.070f, 0.070f, 0), new Ring(new(0, 0.108f, 0), 0.070f, 0.070f, 1)], Patch.Whole, (_, _) => Palette.GoldLight, closeTop: true, closeBottom: true);
        foreach (var x in new[] { -1, 1 }) s.Ball(new(x * 0.04f, 0.05f, 0.15f), new Vector3(0.022f), 1, colour: _ => Palette.Coral);
    }

    static void Pearl(Surface s)
    {
        s.Ball(new(0, 0.02f, 0), new(0.12f), 2, colour: d => Palette.Mix(Palette.Hex(0xF0A0B8), Palette.Hex(0xFFFBEA), d.Y * 0.5f + 0.62f));
        // The leaves rise at most 0.15 from their root at -0.14, so they end below the centre of
        // the pearl and form an open bowl.
        for (var i = 0; i < 6; i++)
            Leaf(s, new(0, -0.14f, 0), i * MathF.Tau / 6, 0.19f, 0.15f, 0.085f, Palette.Hex(0xB8862E), Palette.Hex(0xFFE08A));
    }
}
