/*
 * Builds the models of swords, a staff and bows from hand-placed shapes. Swords and bows each have
 * one shared builder that takes its measurements and colours from a small record, so a variant is
 * mostly a new set of values, while the staff is drawn directly. Each builder hands Make a
 * function that fills a single surface, and Make then finishes that surface and puts it into a
 * model. Colour is partly state: s.Paint applies to later shapes that pass no colour of their own,
 * so moving a shape past an assignment recolours it.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>Weapons and other objects held in the hand. The grip is at the origin, and the blade points along +y.</summary>
public static class Weapons
{
    /// <summary>How swords differ from each other.</summary>
    sealed record Blade(uint Edge, uint Ridge, uint Glow, uint Grip)
    {
        /// <summary>Half the width of the blade at several heights, from the guard to the point.</summary>
        public (float Y, float Wide)[] Cuts { get; init; } = [(0.115f, 0.027f), (0.55f, 0.024f), (0.85f, 0.021f), (0.95f, 0.0005f)];
        /// <summary>How far the point of the blade is bent to the side.</summary>
        public float Bend { get; init; }
        /// <summary>
        /// Also colours the pommel, and the bands around the grip in a different shade.
        /// </summary>
        public Vector4 Guard { get; init; } = Palette.Gold;
        public Vector4 Stone { get; init; } = Palette.Jade;
        /// <summary>The height of the guard's ends, which curve upwards like a crescent moon.</summary>
        public float Horns { get; init; } = 0.118f;
        public Vector4? Tassel { get; init; } = Palette.Coral;
    }

    public static Model Sword() => Sword("sword", new Blade(0xEEF5F8, 0xB9CBD6, 0xBFEDE6, 0x3F5566));

    /// <summary>Makes a short, broad and curved sword with a plain iron guard.</summary>
    public static Model FerryBlade() => Sword("sword_ferry", new Blade(0xC9CED2, 0x8A9298, 0x9AA2A6, 0x7A5536)
    {
        Cuts = [(0.105f, 0.026f), (0.35f, 0.036f), (0.58f, 0.046f), (0.70f, 0.034f), (0.78f, 0.0005f)], Bend = 0.09f,
        Guard = Palette.SteelDark, Stone = Palette.SteelDark, Horns = 0.098f, Tassel = null,
    });

    /// <summary>Makes a leaf-shaped sword in warm, glowing colours.</summary>
    public static Model LampBlade() => Sword("sword_lamp", new Blade(0xFFE3A0, 0xE09A3C, 0xFFF6D8, 0x5E2F2A)
    {
        Cuts = [(0.115f, 0.020f), (0.30f, 0.034f), (0.62f, 0.042f), (0.86f, 0.026f), (1.00f, 0.0005f)], Guard = Palette.GoldLight,
        Stone = Palette.LanternGlow, Horns = 0.150f, Tassel = Palette.Maple,
    });

    /// <summary>Makes a long, pale sword with a crescent moon as its guard.</summary>
    public static Model MoonBlade() => Sword("sword_moon", new Blade(0xF4FAFF, 0x7FA6E8, 0xC8DCFF, 0x232A4D)
    {
        Cuts = [(0.115f, 0.030f), (0.40f, 0.022f), (0.80f, 0.026f), (0.96f, 0.032f), (1.10f, 0.0005f)], Guard = Palette.Hex(0xDCE6F4),
        Stone = Palette.Sky, Horns = 0.205f, Tassel = Palette.Sky,
    });

    static Model Sword(string name, Blade look) => Make(name, s =>
    {
        // The blade has a ridge, so one half is always lit more brightly than the other.
        Vector4 edge = Palette.Hex(look.Edge), ridge = Palette.Hex(look.Ridge), glow = Palette.Hex(look.Glow);
        // Heights must rise from the first cut to the last, because the bend below divides by the
        // distance between those two.
        var cuts = look.Cuts;
        // Side -1 negates both x and the ridge's z, which is a half turn about the y axis. The
        // triangles therefore keep their winding and face outwards on both sides.
        foreach (var side in new[] { 1, -1 })
            s.Sheet(2, cuts.Length - 1, (u, v) =>
            {
                // Row v = 0 is the point and v = 1 the guard. With four cuts, v = 1/3 gives index
                // 3 - 1 = 2. Rounding keeps a slightly inexact v from picking the neighbouring
                // cut.
                var cut = cuts[cuts.Length - 1 - (int)MathF.Round(v * (cuts.Length - 1))];
                // The bend grows with the square of the height, so the blade leaves the guard
                // straight. For FerryBlade, the cut at 0.58 is 0.70 of the way up and moves by
                // 0.49 * 0.09 = 0.045.
                var aside = look.Bend * MathF.Pow((cut.Y - cuts[0].Y) / (cuts[^1].Y - cuts[0].Y), 2);
                // The bend is not multiplied by side, so both sheets move together and their edges
                // still meet. The ridge drops to zero where the blade is narrower than 0.001,
                // which closes the point.
                return new Vector3(side * (u - 0.5f) * 2 * cut.Wide + aside, cut.Y, u == 0.5f ? side * 0.0085f * (cut.Wide > 0.001f ? 1 : 0) : 0);
            }, Patch.Whole, (u, v) => u == 0.5f ? Palette.Mix(ridge, glow, 1 - v) : edge);
        s.Paint = look.Guard;
        // The middle stays at 0.098 and only the ends follow Horns: 0.098 gives a straight bar,
        // and 0.205 lifts the ends by 0.107.
        s.Pipe(6, [(new(-0.085f, look.Horns, 0), 0.008f, 0.010f, 0), (new(-0.04f, 0.098f, 0), 0.014f, 0.016f, 0),
            (new(0.04f, 0.098f, 0), 0.014f, 0.016f, 0), (new(0.085f, look.Horns, 0), 0.008f, 0.010f, 0)], Vector3.UnitZ, Patch.Whole,
            closeStart: true, closeEnd: true);
        s.Ball(new(0, 0.100f, 0), new(0.017f, 0.017f, 0.020f), 1, colour: _ => look.Stone);
        s.Tube(7, [new Ring(new(0, 0.092f, 0), 0.0135f, 0.0135f, 0), new Ring(new(0, 0.01f, 0), 0.0150f, 0.0150f, 0.5f),
            new Ring(new(0, -0.085f, 0), 0.0125f, 0.0125f, 1)], Patch.Whole, (u, v) => Palette.Hex(look.Grip));
        // The bands have a radius of 0.0165 and the grip is at most 0.0150, so they stand out from
        // it. Their tops run from 0.070 down to -0.056 in steps of 0.042.
        for (var i = 0; i < 4; i++) s.Tube(7, [new Ring(new(0, 0.070f - i * 0.042f, 0), 0.0165f, 0.0165f, 0),
            new Ring(new(0, 0.062f - i * 0.042f, 0), 0.0165f, 0.0165f, 1)], Patch.Whole, (u, v) => look.Guard.Shade(1.15f));
        // The pommel reaches from -0.082 to -0.114, which hides the open lower end of the grip and
        // the top of the tassel.
        s.Ball(new(0, -0.098f, 0), new(0.020f, 0.016f, 0.020f), 1);
        // This leaves only the shape function, so Make still finishes the model. The tassel has to
        // stay last, because anything drawn after this line would be missing from swords without
        // one.
        if (look.Tassel is not { } tassel) return;
        s.Paint = tassel;
        s.Tube(6, [new Ring(new(0, -0.112f, 0), 0.004f, 0.004f, 0), new Ring(new(0, -0.150f, 0), 0.010f, 0.010f, 0.3f),
            new Ring(new(0.006f, -0.26f, 0), 0.015f, 0.015f, 1)], Patch.Whole, (u, v) => Palette.Mix(tassel, tassel.Shade(0.7f), v),
            closeBottom: true);
    });

    public static Model Staff() => Make("staff", s =>
    {
        s.Pipe(7, [(new(0, -0.96f, 0), 0.011f, 0.011f, 0), (new(0.004f, -0.2f, 0), 0.014f, 0.014f, 0),
            (new(-0.003f, 0.35f, 0), 0.014f, 0.014f, 0), (new(0, 0.80f, 0), 0.018f, 0.018f, 1)], Vector3.UnitZ, Patch.Whole,
            (u, v) => Palette.Hex(0x7A4E38), closeStart: true);
        s.Paint = Palette.Gold;
        // Each band is wider than the shaft, so its ends are closed to cover the ledge around the
        // wood.
        foreach ((var y, var r) in new[] { (-0.94f, 0.015f), (-0.62f, 0.016f), (-0.10f, 0.019f), (0.12f, 0.019f), (0.74f, 0.024f) })
            s.Tube(7, [new Ring(new(0, y + 0.014f, 0), r, r, 0), new Ring(new(0, y - 0.014f, 0), r, r, 1)], Patch.Whole, closeTop: true,
                closeBottom: true);
        // Two horns with a ball of light between them.
        foreach (var x in new[] { -1, 1 })
            s.Pipe(6, [(new(0, 0.77f, 0), 0.017f, 0.017f, 0), (new(x * 0.075f, 0.84f, 0), 0.016f, 0.014f, 0.3f),
                (new(x * 0.100f, 0.95f, 0), 0.012f, 0.010f, 0.6f), (new(x * 0.055f, 1.07f, 0), 0.003f, 0.003f, 1)], Vector3.UnitZ,
                Patch.Whole, (u, v) => Palette.Mix(Palette.Gold, Palette.GoldLight, v), closeEnd: true);
        // The height of the direction d runs from -1 to 1 and is mapped to 0 to 1, so the ball is
        // teal below and nearly white on top.
        s.Ball(new(0, 0.93f, 0), new(0.050f), 2, colour: d => Palette.Mix(Palette.Hex(0x57C3C9), Palette.Hex(0xE9FFF6), d.Y * 0.5f + 0.5f));
        s.Paint = Palette.Coral;
        foreach (var x in new[] { -1, 1 })
        {
            // The triangles below rely on the three corners getting consecutive numbers, so
            // nothing else may be added between them.
            var i = s.Add(new(x * 0.02f, 0.73f, 0.004f), default, Palette.Coral);
            s.Add(new(x * 0.045f, 0.73f, -0.004f), default, Palette.Coral);
            s.Add(new(x * 0.075f, 0.50f, 0), default, Palette.CoralDeep);
            // Each ribbon is drawn in both windings, so it can be seen from the front and the
            // back, whichever way x mirrors it.
            s.Triangle(i, i + 1, i + 2);
            s.Triangle(i + 1, i, i + 2);
        }
    });

    /// <summary>How bows differ from each other.</summary>
    /// <param name="Curl">How far the ends curve back towards the target.</param>
    /// <param name="Broad">The width of the limbs, relative to the ordinary bow.</param>
    sealed record Limbs(uint Dark, uint Pale, uint Grip, float Curl = 0.030f, float Broad = 1)
    {
        public Vector4 Rings { get; init; } = Palette.GoldLight;
        /// <summary>The colour of feathers along the limbs, or null for none.</summary>
        public Vector4? Feathers { get; init; }
    }

    public static Model Bow() => Bow("bow", new Limbs(0x5A3826, 0xB5753C, 0x2F6B4A));
    public static Model AshBow() => Bow("bow_ash", new Limbs(0xA88A60, 0xDCC79A, 0x6B4430, -0.010f, 0.8f) { Rings = Palette.Leather });
    public static Model MapleBow() => Bow("bow_maple", new Limbs(0x7A2A1E, 0xE0703C, 0x3F2A24, 0.060f, 1.3f) { Feathers = Palette.Maple });
    public static Model HeronBow() => Bow("bow_heron", new Limbs(0x6F8FB8, 0xF4F8FF, 0x34406F, 0.095f, 1.2f) { Rings = Palette.Sky, Feathers = Palette.Ivory });

    /// <summary>Makes a bow. It is held in the middle and points along +z, with the string behind it.</summary>
    static Model Bow(string name, Limbs look) => Make(name, s =>
    {
        Vector4 dark = Palette.Hex(look.Dark), pale = Palette.Hex(look.Pale);
        var b = look.Broad;
        foreach (var end in new[] { 1, -1 })
        {
            // Broad scales only the three middle points, so the limb still fits the grip and the
            // string at its ends. Curl moves only the tip: 0.095 puts it at z = -0.020, and -0.010
            // at -0.125, behind the string. The start is left open because the grip covers it.
            s.Pipe(6, [(new(0, end * 0.06f, 0), 0.016f, 0.015f, 0), (new(0, end * 0.20f, 0.018f), 0.019f * b, 0.011f * b, 0.3f),
                (new(0, end * 0.40f, -0.012f), 0.017f * b, 0.010f * b, 0.6f), (new(0, end * 0.56f, -0.090f), 0.013f * b, 0.009f * b, 0.85f),
                (new(0, end * 0.64f, -0.115f), 0.010f, 0.008f, 0.95f), (new(0, end * 0.70f, -0.115f + look.Curl), 0.005f, 0.005f, 1)], Vector3.UnitZ,
                Patch.Whole, (u, v) => Palette.Mix(dark, pale, MathF.Sin(v * MathF.PI)), closeEnd: true);
            // Skips only the feathers, so the limb has to be drawn before this.
            if (look.Feathers is not { } feather) continue;
            for (var i = 0; i < 4; i++)
            {
                // The roots move back by the square of i, from z = 0.022 to -0.032, to follow the
                // curve of the limb. The feathers also lean forward less towards the end of the
                // bow.
                Vector3 root = new(0, end * (0.16f + i * 0.09f), 0.022f - i * i * 0.006f), tip = root + new Vector3(0, end * 0.10f, 0.075f - i * 0.012f);
                s.Pipe(4, [(root, 0.004f, 0.012f, 0), (Vector3.Lerp(root, tip, 0.5f), 0.004f, 0.018f, 0.5f), (tip, 0.001f, 0.002f, 1)], Vector3.UnitZ,
                    Patch.Whole, (u, v) => Palette.Mix(feather.Shade(0.75f), feather, v), closeEnd: true);
            }
        }
        s.Tube(7, [new Ring(new(0, 0.075f, 0), 0.0185f, 0.0185f, 0), new Ring(new(0, 0, 0), 0.0165f, 0.0165f, 0.5f),
            new Ring(new(0, -0.075f, 0), 0.0185f, 0.0185f, 1)], Patch.Whole, (u, v) => Palette.Hex(look.Grip), closeTop: true,
                closeBottom: true);
        s.Paint = look.Rings;
        // The first two rings sit right against the ends of the grip. The other two are on the
        // limbs, so their radius grows with Broad; otherwise a broad limb would poke through.
        foreach ((var y, var z, var r) in new[] { (0.085f, 0f, 0.021f), (-0.085f, 0f, 0.021f), (0.41f, -0.014f, 0.020f * b),
            (-0.41f, -0.014f, 0.020f * b) })
            s.Tube(7, [new Ring(new(0, y + 0.010f, z), r, r, 0), new Ring(new(0, y - 0.010f, z), r, r, 1)], Patch.Whole, closeTop: true,
                closeBottom: true);
        // The string ends beside the limb points at 0.64, which neither Curl nor Broad moves, so
        // it fits each bow. Its middle is 0.030 off to the side.
        s.Pipe(3, [(new(0, 0.645f, -0.118f), 0.003f, 0.003f, 0), (new(0.030f, 0, -0.125f), 0.003f, 0.003f, 0.5f),
            (new(0, -0.645f, -0.118f), 0.003f, 0.003f, 1)], Vector3.UnitZ, Patch.Whole, (u, v) => Palette.Ivory);
    });

    /// <summary>
    /// Runs shape on an empty surface and rounds it afterwards, because rounding needs the finished
    /// shapes. The surface and the paint share the name "metal", so change both together.
    /// </summary>
    internal static Model Make(string name, Action<Surface> shape)
    {
        var model = new Model(name);
        var surface = new Surface("metal");
        shape(surface);
        surface.Round(35);
        model.Surfaces.Add(surface);
        model.Paints.Add(new Paint("metal") { Extras = { ["shader"] = "Custom/ShaderForPlayer" } });
        return model;
    }
}
