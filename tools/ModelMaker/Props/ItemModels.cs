/*
 * Builds item models by passing a name and a drawing callback to Weapons.Make, directly or through
 * Cut, which also calls Round(0) on the finished surface. A callback puts its shape together from
 * tubes, balls, boxes, pipes and sheets, with y up and details such as the belt buckle on the +z
 * side. R shortens the rings of upright tubes centred on the y axis. Pieces that repeat at an
 * angle are drawn at the origin and moved from a mark, so the mark must be taken before the piece
 * is drawn. No state is kept between calls.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>Models of small items, used for their icons. They are about half a metre high so that small details are precise enough.</summary>
public static class ItemModels
{
    public static Model Flask(uint tea) => Weapons.Make("flask", s =>
    {
        // A gourd with a narrow waist, in the colour of the liquid inside.
        Ring[] rings = [R(0.40f, 0.050f), R(0.37f, 0.045f), R(0.33f, 0.085f), R(0.28f, 0.105f), R(0.23f, 0.080f), R(0.205f, 0.070f), R(0.17f, 0.115f), R(0.09f, 0.165f),
            R(0.02f, 0.160f), R(-0.03f, 0.110f), R(-0.04f, 0.02f)];
        s.Tube(16, rings, Patch.Whole, (_, v) => Palette.Mix(Palette.Hex(tea).Shade(1.25f), Palette.Hex(tea), v), closeBottom: true);
        s.Paint = Palette.Coral;
        // The band must stay wider than the waist that it covers. At its lower edge, y = 0.196,
        // the gourd has already widened from 0.070 to about 0.082, so 0.088 just clears it.
        s.Tube(12, [R(0.222f, 0.088f), R(0.196f, 0.088f)], Patch.Whole, (_, _) => Palette.GoldLight);
        s.Tube(10, [R(0.455f, 0.030f), R(0.44f, 0.045f), R(0.385f, 0.050f)], Patch.Whole, (_, _) => Palette.WoodPale, closeTop: true);
        s.Ball(new(0.055f, 0.12f, 0.135f), new(0.022f, 0.035f, 0.012f), 1, colour: static _ => Palette.Ivory);
    });

    /// <summary>Makes a gem.</summary>
    /// <param name="sides">The number of sides. Cheaper gems have fewer.</param>
    public static Model Gem(uint colour, int sides, float high = 1) => Cut("gem", s =>
    {
        Vector4 deep = Palette.Hex(colour).Shade(0.55f), light = Palette.Mix(Palette.Hex(colour), Vector4.One, 0.45f);
        // Scaling by high leaves the widest ring at y = 0.02, so a taller gem keeps its girth.
        // Keep high above about 0.23, or the second ring sinks below the third. The sine turns
        // twice round the gem and shifts with v, which gives slanted light and dark bands, and 0.5
        // + 0.5 * sin stays within 0 to 1.
        s.Tube(sides, [R(0.17f * high, 0.10f), R(0.09f * high, 0.20f), R(0.02f, 0.21f), R(-0.20f * high, 0.01f)], Patch.Whole, (u, v) => Palette.Mix(light, deep, 0.5f + 0.5f * MathF.Sin(u * MathF.Tau * 2 + v * 3)), closeTop: true);
    });

    /// <summary>
    /// The leaf curls up from 0.02 in the middle to 0.12 at both ends. Its width follows a cosine,
    /// 0.36 at u = 0.5 but only about 0.025 at the ends, so it looks pointed. The two strips across
    /// it put a row of points at v = 0.5, which the colour test needs to draw the middle line.
    /// </summary>
    public static Model Dust() => Weapons.Make("dust", s =>
    {
        // A small heap of dust on a leaf.
        s.Sheet(8, 2, static (u, v) => new Vector3((u - 0.5f) * 0.62f, 0.02f + 0.10f * MathF.Pow(2 * u - 1, 2), (v - 0.5f) * 0.36f * MathF.Cos((u - 0.5f) * 3)), Patch.Whole, static (u, v) => v == 0.5f ? Palette.LeafSpring : Palette.LeafSummer);
        s.Ball(new(0, 0.05f, 0), new(0.19f, 0.13f, 0.13f), 2, colour: static d => Palette.Mix(Palette.Hex(0x8FA8E8), Palette.Hex(0xF4F0FF), d.Y * 0.5f + 0.5f));
        foreach (var (x, y) in new[] { (-0.16f, 0.22f), (0.05f, 0.30f), (0.19f, 0.20f) }) s.Ball(new(x, y, 0.04f), new(0.024f), 1, colour: static _ => Palette.Hex(0xE6E0FF));
    });

    public static Model Crystal() => Cut("crystal", s =>
    {
        // The tip takes the full lean and the shoulder, at 72% of the height, takes 0.7 of it, so
        // each crystal stays almost straight. The second one has its foot at x = -0.11, its
        // shoulder at -0.18 and its tip at -0.21.
        foreach (var (x, lean, high, wide) in new[] { (0f, 0f, 0.42f, 0.085f), (-0.11f, -0.10f, 0.27f, 0.060f), (0.12f, 0.12f, 0.30f, 0.065f) })
            s.Tube(6, [new Ring(new(x + lean, high, 0.02f), 0.004f, 0.004f, 0), new Ring(new(x + lean * 0.7f, high * 0.72f, 0.02f), wide, wide, 0.4f), new Ring(new(x, -0.04f, 0), wide * 0.8f, wide * 0.8f, 1)],
                Patch.Whole, static (u, v) => Palette.Mix(Palette.Hex(u < 0.5f ? 0xE4D8FFu : 0x8A78E0u), Palette.Hex(0x5A48B0), v));
    });

    public static Model Iron() => Cut("iron", s =>
    {
        // The third ingot lies on the other two. Its 0.105 is the box height of 0.10 plus a small
        // gap that keeps the faces from coinciding.
        foreach (var (x, y, turn) in new[] { (-0.10f, 0f, 0.1f), (0.12f, 0f, -0.15f), (0.0f, 0.105f, 0.5f) })
        {
            var mark = s.Here();
            s.Paint = Palette.Hex(0x59616E);
            s.Box(Vector3.Zero, new(0.17f, 0.10f, 0.34f), taper: 0.72f);
            // Matrices apply from left to right, so the ingot turns about its own centre and is
            // then shifted. In the other order it would swing round the y axis.
            s.Move(mark, Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(x, y, 0));
        }
    });

    /// <summary>
    /// The first function varies the radius between 0.88 and 1.12. The second sets the lower limit
    /// of the moss, which wavers between 0.05 and 0.45 so that its edge is uneven.
    /// </summary>
    public static Model MossStone() => Weapons.Make("stone", s =>
        s.Ball(new(0, 0.05f, 0), new(0.24f, 0.19f, 0.20f), 2, static d => 1 + 0.12f * MathF.Sin(d.X * 7 + d.Z * 5) * MathF.Cos(d.Y * 6),
            static d => d.Y > 0.25f + 0.2f * MathF.Sin(d.X * 9) ? Palette.Moss : Palette.Rock));

    public static Model SporeCap() => Weapons.Make("spore", s =>
    {
        s.Tube(10, [R(0.12f, 0.055f), R(-0.16f, 0.080f)], Patch.Whole, static (_, _) => Palette.Ivory, closeBottom: true);
        // The last ring turns inwards under the rim to 0.05. The stem is about 0.059 wide at that
        // height, so the underside ends inside it and leaves no gap.
        s.Tube(14, [R(0.30f, 0.02f), R(0.27f, 0.11f), R(0.19f, 0.20f), R(0.09f, 0.235f), R(0.08f, 0.05f)], Patch.Whole, static (_, v) => Palette.Mix(Palette.Hex(0xE07AA8), Palette.Hex(0x8A3F78), v), closeTop: true);
        foreach (var (x, y, z) in new[] { (-0.10f, 0.20f, 0.155f), (0.06f, 0.25f, 0.12f), (0.14f, 0.15f, 0.165f), (-0.02f, 0.14f, 0.215f) }) s.Ball(new(x, y, z), new(0.030f), 1, colour: static _ => Palette.Ivory);
    });

    public static Model Heart() => Cut("heart", s =>
    {
        s.Ball(new(0, 0.06f, 0), new(0.22f, 0.24f, 0.17f), 1, static d => d.Y < 0 ? 1 - 0.35f * MathF.Abs(d.X) : 1, static d => d.X * d.Y > 0.1f ? Palette.Rock : Palette.RockDark);
        foreach (var (x, y, high) in new[] { (0f, 0.06f, 0.15f), (-0.08f, 0.12f, 0.08f), (0.09f, 0.02f, 0.09f) })
            s.Ball(new(x, y, 0.145f), new(0.030f, high, 0.045f), 1, colour: static d => Palette.Mix(Palette.Hex(0xFF7A2E), Palette.Hex(0xFFE6A0), MathF.Abs(d.Y)));
    });

    public static Model StrawHat() => Weapons.Make("hat", s => s.Tube(18, [R(0.26f, 0.005f), R(0.22f, 0.05f), R(0.06f, 0.27f), R(0.00f, 0.335f), R(0.01f, 0.30f)], Patch.Whole,
        static (u, v) => Palette.Mix(Palette.Sand, Palette.Ochre, (int)(u * 36) % 2 == 0 ? 0.45f : 0.1f)));

    public static Model Crown() => Weapons.Make("crown", s =>
    {
        s.Tube(20, [R(0.16f, 0.20f), R(0.02f, 0.185f), R(0.0f, 0.17f)], Patch.Whole, static (_, v) => Palette.Mix(Palette.Hex(0xC8F0D8), Palette.Jade, v), swell: static (u, v) => v < 0.3f ? 1 + 0.10f * MathF.Cos(u * MathF.Tau * 5) : 1);
        s.Tube(20, [R(0.035f, 0.196f), R(0.00f, 0.194f)], Patch.Whole, static (_, _) => Palette.GoldLight);
        for (var i = 0; i < 5; i++)
        {
            // SinCos returns the sine first, so spike 0 stands at +z, right above the coral ball,
            // and the others follow in steps of 72 degrees.
            var (x, z) = MathF.SinCos(i * MathF.Tau / 5);
            s.Pipe(6, [(new(x * 0.195f, 0.14f, z * 0.195f), 0.030f, 0.014f, 0), (new(x * 0.22f, 0.25f, z * 0.22f), 0.024f, 0.012f, 0.5f), (new(x * 0.235f, 0.33f, z * 0.235f), 0.002f, 0.002f, 1)],
                new Vector3(x, 0, z), Patch.Whole, static (_, v) => Palette.Mix(Palette.Jade, Palette.Hex(0xE4FFF0), v));
        }
        s.Ball(new(0, 0.09f, 0.20f), new(0.035f, 0.045f, 0.02f), 1, colour: static _ => Palette.Coral);
    });

    public static Model Belt() => Weapons.Make("belt", s =>
    {
        // The three colours repeat eight times. Both u = 0 and u = 1 give 0, so the colours agree
        // at the seam, as long as the count is a multiple of 3.
        s.Tube(24, [R(0.10f, 0.27f, 0.17f), R(-0.04f, 0.27f, 0.17f)], Patch.Whole, static (u, v) => ((int)(u * 24) % 3) switch { 0 => Palette.Coral, 1 => Palette.Teal, _ => Palette.Ochre });
        s.Paint = Palette.GoldLight;
        s.Box(new(0, 0.03f, 0.18f), new(0.13f, 0.18f, 0.03f));
        s.Paint = Palette.CoralDeep;
        s.Box(new(0.12f, -0.13f, 0.165f), new(0.07f, 0.20f, 0.015f));
    });

    public static Model Boots(uint leather, uint rim) => Weapons.Make("boots", s =>
    {
        foreach (var x in new[] { -0.11f, 0.12f })
        {
            var mark = s.Here();
            s.Tube(10, [R(0.30f, 0.085f), R(0.26f, 0.080f)], Patch.Whole, (_, _) => Palette.Hex(rim));
            s.Tube(10, [R(0.26f, 0.078f), R(0.10f, 0.062f), R(0.0f, 0.066f), R(-0.06f, 0.070f)], Patch.Whole, (_, v) => Palette.Hex(leather).Shade(1.2f - 0.4f * v), closeBottom: true);
            s.Ball(new(0, -0.045f, 0.08f), new(0.068f, 0.055f, 0.135f), 2, colour: d => Palette.Hex(leather).Shade(d.Y < -0.3f ? 0.45f : 0.95f));
            // Both boots turn the same way, and -x * 0.5f sets one slightly in front of the other:
            // z is 0.055 for the first and -0.06 for the second.
            s.Move(mark, Matrix4x4.CreateRotationY(0.75f) * Matrix4x4.CreateTranslation(x, 0, -x * 0.5f));
        }
    });

    public static Model Bracers() => Weapons.Make("bracers", s =>
    {
        foreach (var x in new[] { -0.12f, 0.12f })
        {
            var mark = s.Here();
            s.Tube(12, [R(0.19f, 0.105f), R(0.16f, 0.100f)], Patch.Whole, static (_, _) => Palette.GoldLight);
            s.Tube(12, [R(0.16f, 0.098f), R(-0.14f, 0.070f)], Patch.Whole, static (_, v) => v == 0 ? Palette.Leather : Palette.Ochre);
            s.Tube(12, [R(-0.13f, 0.080f), R(-0.17f, 0.078f)], Patch.Whole, static (_, _) => Palette.GoldLight);
            for (var i = 0; i < 3; i++) s.Ball(new(0, 0.09f - i * 0.08f, 0.093f - i * 0.006f), new(0.017f), 1, colour: static _ => Palette.GoldLight);
            // The angle has the sign of x, about 14 degrees each way, so the tops lean towards
            // each other. This must come before the shift, while the bracer still stands at the
            // origin.
            s.Move(mark, Matrix4x4.CreateRotationZ(x * 2));
            s.Move(mark, Matrix4x4.CreateTranslation(x, 0, 0));
        }
    });

    public static Model Pendant() => Weapons.Make("pendant", s =>
    {
        s.Paint = Palette.GoldLight;
        // The angle runs from -2.64 to 2.64 radians and is 0 at i = 8, the lowest point of the
        // chain at y = 0.06. The loop stays open at the top, where its ends are about 0.19 apart.
        s.Pipe(5, [.. Enumerable.Range(0, 17).Select(static i => (new Vector3(0.20f * MathF.Sin((i - 8) * 0.33f), 0.16f - 0.22f * MathF.Cos((i - 8) * 0.33f) + 0.12f, 0), 0.012f, 0.012f, i / 16f))], Vector3.UnitZ, Patch.Whole);
        // A sitting frog.
        s.Ball(new(0, -0.06f, 0.02f), new(0.125f, 0.095f, 0.08f), 2, colour: static d => Palette.Mix(Palette.Jade, Palette.Hex(0xC8F0D8), d.Y * 0.5f + 0.5f));
        foreach (var x in new[] { -0.065f, 0.065f })
        {
            s.Ball(new(x, 0.035f, 0.05f), new(0.036f), 1, colour: static d => d.Z > 0.7f ? Palette.Ink : Palette.GoldLight);
            s.Ball(new(x * 1.8f, -0.12f, 0.04f), new(0.055f, 0.032f, 0.05f), 1, colour: static _ => Palette.Jade);
        }
    });

    public static Model FingerRing(uint metal, uint stone, float size) => Weapons.Make("ring", s =>
    {
        // There are 25 points for 24 segments: the last repeats the first after a full turn, which
        // closes the band without end caps.
        s.Pipe(8, [.. Enumerable.Range(0, 25).Select(static i => (new Vector3(0.17f * MathF.Sin(i * MathF.Tau / 24), -0.03f + 0.17f * MathF.Cos(i * MathF.Tau / 24), 0), 0.034f, 0.026f, i / 24f))], Vector3.UnitZ, Patch.Whole,
            (_, _) => Palette.Hex(metal));
        // The centre rises by 0.4 of the size while the stone reaches down 0.9 of it, so a bigger
        // stone sits deeper in the band. A size of 0.06 puts its lowest point at 0.13, below the
        // band's centre line at 0.14.
        s.Ball(new(0, 0.16f + size * 0.4f, 0), new(size, size * 0.9f, size * 0.8f), 1, colour: d => Palette.Mix(Palette.Hex(stone).Shade(0.7f), Palette.Mix(Palette.Hex(stone), Vector4.One, 0.5f), d.Y * 0.5f + 0.5f));
    });

    public static Model Whistle() => Weapons.Make("whistle", s =>
    {
        s.Pipe(10, [(new(-0.22f, 0.12f, 0), 0.045f, 0.045f, 0), (new(-0.05f, 0.08f, 0), 0.055f, 0.055f, 0.4f), (new(0.10f, 0.0f, 0), 0.085f, 0.085f, 0.7f), (new(0.20f, -0.10f, 0), 0.030f, 0.030f, 1)], Vector3.UnitZ, Patch.Whole,
            static (_, v) => Palette.Mix(Palette.Ivory, Palette.Rock, v), closeStart: true, closeEnd: true);
        s.Ball(new(0.03f, 0.10f, 0.03f), new(0.032f, 0.02f, 0.03f), 1, colour: static _ => Palette.Ink);
        s.Ball(new(0.10f, 0.075f, 0.03f), new(0.065f, 0.03f, 0.06f), 1, colour: static _ => Palette.Moss);
        s.Paint = Palette.Coral;
        s.Pipe(5, [(new(0.19f, -0.08f, 0), 0.012f, 0.012f, 0), (new(0.24f, -0.2f, 0.02f), 0.012f, 0.012f, 0.5f), (new(0.14f, -0.26f, 0), 0.022f, 0.022f, 1)], Vector3.UnitZ, Patch.Whole, closeEnd: true);
    });

    /// <summary>
    /// The last ring value comes from the height: 0 at y = 0.4, 1 at y = -0.05 and clamped beyond,
    /// so y = 0.17 gives about 0.51. Without deep the ring is round.
    /// </summary>
    static Ring R(float y, float wide, float? deep = null) => new(new Vector3(0, y, 0), wide, deep ?? wide, Math.Clamp((0.4f - y) / 0.45f, 0, 1));

    /// <summary>
    /// Round(0) needs the finished model, so it follows Make. It reaches only the first surface, so
    /// the shape must produce at least one.
    /// </summary>
    static Model Cut(string name, Action<Surface> shape)
    {
        var model = Weapons.Make(name, shape);
        model.Surfaces[0].Round(0);
        return model;
    }
}
