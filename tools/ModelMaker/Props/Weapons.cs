using System.Numerics;

namespace ModelMaker;

/// <summary>Held things: the grip at the origin, the blade along +y.</summary>
public static class Weapons
{
    public static Model Sword() => Make("sword", s =>
    {
        // A straight blade with a ridge: lit from either side, one half is always brighter.
        Vector4 edge = Palette.Hex(0xEEF5F8), ridge = Palette.Hex(0xB9CBD6), glow = Palette.Hex(0xBFEDE6);
        (float Y, float Wide)[] cuts = [(0.115f, 0.027f), (0.55f, 0.024f), (0.85f, 0.021f), (0.95f, 0.0005f)];
        foreach (var side in new[] { 1, -1 })
            s.Sheet(2, cuts.Length - 1, (u, v) =>
            {
                var cut = cuts[cuts.Length - 1 - (int)MathF.Round(v * (cuts.Length - 1))];
                return new Vector3(side * (u - 0.5f) * 2 * cut.Wide, cut.Y, u == 0.5f ? side * 0.0085f * (cut.Wide > 0.001f ? 1 : 0) : 0);
            }, Patch.Whole, (u, v) => u == 0.5f ? Palette.Mix(ridge, glow, 1 - v) : edge);
        s.Paint = Palette.Gold;
        s.Pipe(6, [(new(-0.085f, 0.118f, 0), 0.008f, 0.010f, 0), (new(-0.04f, 0.098f, 0), 0.014f, 0.016f, 0),
            (new(0.04f, 0.098f, 0), 0.014f, 0.016f, 0), (new(0.085f, 0.118f, 0), 0.008f, 0.010f, 0)], Vector3.UnitZ, Patch.Whole,
            closeStart: true, closeEnd: true);
        s.Ball(new(0, 0.100f, 0), new(0.017f, 0.017f, 0.020f), 1, colour: _ => Palette.Jade);
        s.Tube(7, [new Ring(new(0, 0.092f, 0), 0.0135f, 0.0135f, 0), new Ring(new(0, 0.01f, 0), 0.0150f, 0.0150f, 0.5f),
            new Ring(new(0, -0.085f, 0), 0.0125f, 0.0125f, 1)], Patch.Whole, (u, v) => Palette.Hex(0x3F5566));
        for (var i = 0; i < 4; i++) s.Tube(7, [new Ring(new(0, 0.070f - i * 0.042f, 0), 0.0165f, 0.0165f, 0),
            new Ring(new(0, 0.062f - i * 0.042f, 0), 0.0165f, 0.0165f, 1)], Patch.Whole, (u, v) => Palette.GoldLight);
        s.Ball(new(0, -0.098f, 0), new(0.020f, 0.016f, 0.020f), 1);
        // A red tassel.
        s.Paint = Palette.Coral;
        s.Tube(6, [new Ring(new(0, -0.112f, 0), 0.004f, 0.004f, 0), new Ring(new(0, -0.150f, 0), 0.010f, 0.010f, 0.3f),
            new Ring(new(0.006f, -0.26f, 0), 0.015f, 0.015f, 1)], Patch.Whole, (u, v) => Palette.Mix(Palette.Coral, Palette.CoralDeep, v),
            closeBottom: true);
    });

    public static Model Staff() => Make("staff", s =>
    {
        s.Pipe(7, [(new(0, -0.96f, 0), 0.011f, 0.011f, 0), (new(0.004f, -0.2f, 0), 0.014f, 0.014f, 0),
            (new(-0.003f, 0.35f, 0), 0.014f, 0.014f, 0), (new(0, 0.80f, 0), 0.018f, 0.018f, 1)], Vector3.UnitZ, Patch.Whole,
            (u, v) => Palette.Hex(0x7A4E38), closeStart: true);
        s.Paint = Palette.Gold;
        foreach ((var y, var r) in new[] { (-0.94f, 0.015f), (-0.62f, 0.016f), (-0.10f, 0.019f), (0.12f, 0.019f), (0.74f, 0.024f) })
            s.Tube(7, [new Ring(new(0, y + 0.014f, 0), r, r, 0), new Ring(new(0, y - 0.014f, 0), r, r, 1)], Patch.Whole, closeTop: true,
                closeBottom: true);
        // Two horns hold a ball of light between them.
        foreach (var x in new[] { -1, 1 })
            s.Pipe(6, [(new(0, 0.77f, 0), 0.017f, 0.017f, 0), (new(x * 0.075f, 0.84f, 0), 0.016f, 0.014f, 0.3f),
                (new(x * 0.100f, 0.95f, 0), 0.012f, 0.010f, 0.6f), (new(x * 0.055f, 1.07f, 0), 0.003f, 0.003f, 1)], Vector3.UnitZ,
                Patch.Whole, (u, v) => Palette.Mix(Palette.Gold, Palette.GoldLight, v), closeEnd: true);
        s.Ball(new(0, 0.93f, 0), new(0.050f), 2, colour: d => Palette.Mix(Palette.Hex(0x57C3C9), Palette.Hex(0xE9FFF6), d.Y * 0.5f + 0.5f));
        s.Paint = Palette.Coral;
        foreach (var x in new[] { -1, 1 })
        {
            var i = s.Add(new(x * 0.02f, 0.73f, 0.004f), default, Palette.Coral);
            s.Add(new(x * 0.045f, 0.73f, -0.004f), default, Palette.Coral);
            s.Add(new(x * 0.075f, 0.50f, 0), default, Palette.CoralDeep);
            s.Triangle(i, i + 1, i + 2);
            s.Triangle(i + 1, i, i + 2);
        }
    });

    /// <summary>Held at the middle: the belly of the bow looks along +z, the string runs behind it, beside the arm.</summary>
    public static Model Bow() => Make("bow", s =>
    {
        Vector4 dark = Palette.Hex(0x5A3826), pale = Palette.Hex(0xB5753C);
        foreach (var end in new[] { 1, -1 })
            s.Pipe(6, [(new(0, end * 0.06f, 0), 0.016f, 0.015f, 0), (new(0, end * 0.20f, 0.018f), 0.019f, 0.011f, 0.3f),
                (new(0, end * 0.40f, -0.012f), 0.017f, 0.010f, 0.6f), (new(0, end * 0.56f, -0.090f), 0.013f, 0.009f, 0.85f),
                (new(0, end * 0.64f, -0.115f), 0.010f, 0.008f, 0.95f), (new(0, end * 0.70f, -0.085f), 0.005f, 0.005f, 1)], Vector3.UnitZ,
                Patch.Whole, (u, v) => Palette.Mix(dark, pale, MathF.Sin(v * MathF.PI)), closeEnd: true);
        s.Tube(7, [new Ring(new(0, 0.075f, 0), 0.0185f, 0.0185f, 0), new Ring(new(0, 0, 0), 0.0165f, 0.0165f, 0.5f),
            new Ring(new(0, -0.075f, 0), 0.0185f, 0.0185f, 1)], Patch.Whole, (u, v) => Palette.Hex(0x2F6B4A), closeTop: true,
                closeBottom: true);
        s.Paint = Palette.GoldLight;
        foreach ((var y, var z, var r) in new[] { (0.085f, 0f, 0.021f), (-0.085f, 0f, 0.021f), (0.41f, -0.014f, 0.020f),
            (-0.41f, -0.014f, 0.020f) })
            s.Tube(7, [new Ring(new(0, y + 0.010f, z), r, r, 0), new Ring(new(0, y - 0.010f, z), r, r, 1)], Patch.Whole, closeTop: true,
                closeBottom: true);
        s.Pipe(3, [(new(0, 0.645f, -0.118f), 0.003f, 0.003f, 0), (new(0.030f, 0, -0.125f), 0.003f, 0.003f, 0.5f),
            (new(0, -0.645f, -0.118f), 0.003f, 0.003f, 1)], Vector3.UnitZ, Patch.Whole, (u, v) => Palette.Ivory);
    });

    static Model Make(string name, Action<Surface> shape)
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
