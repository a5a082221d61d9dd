using System.Numerics;

namespace ModelMaker;

/// <summary>Small things of the village: bridge, dock, boat, lantern posts, fences, what stands about.</summary>
public static class Lakeside
{
    private static readonly Vector4 red = Palette.Hex(0xB5452F), wood = Palette.Hex(0xA07650), dark = Palette.Hex(0x6B4A34);

    /// <summary>An arched bridge along z.</summary>
    public static Thing Bridge(string name, float length, float wide, float rise)
    {
        var t = new Thing(name);
        float Arch(float z) => rise * (1 - MathF.Pow(2 * z / length, 2));
        int steps = Math.Max(6, (int)(length / 1.6f));
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = Palette.Hex(0xF2E4D4);
            // Planks lie across: the strip runs along the bridge.
            for (int i = 0; i < steps; i++)
            {
                float a = length * ((float)i / steps - 0.5f), b = length * ((i + 1f) / steps - 0.5f);
                s.Sheet(1, 1, (u, v) => new Vector3((u - 0.5f) * wide, Arch(float.Lerp(a, b, v)), float.Lerp(a, b, v)),
                    new Patch(0, Trim.Planks.Top, wide / 3, Trim.Planks.Bottom));
            }
            s.Paint = dark;
            s.Sheet(1, steps, (u, v) => new Vector3((0.5f - u) * wide, Arch(length * (v - 0.5f)) - 0.22f, length * (v - 0.5f)), Trim.White);
            s.Paint = red;
            foreach (int x in new[] { -1, 1 })
            {
                Surface.Mark mark = s.Here();
                s.Sheet(steps, 1, (u, v) => new Vector3(wide / 2 + 0.02f, Arch(length * (0.5f - u)) + 0.10f - v * 0.42f,
                    length * (0.5f - u)), Trim.White);
                s.Line(mark, 0.7f);
                if (x < 0) s.Move(mark, Matrix4x4.CreateScale(-1, 1, 1));
            }
        });
        t.Add(Thing.Craft, 45, s =>
        {
            s.Paint = red;
            int posts = (int)MathF.Round(length / 2.2f);
            foreach (int x in new[] { -1, 1 })
            {
                float side = x * (wide / 2 - 0.02f);
                for (int i = 0; i <= posts; i++)
                {
                    float z = length * ((float)i / posts - 0.5f) * 0.985f;
                    s.Box(new(side, Arch(z) + 0.42f, z), new(0.15f, 1.0f, 0.15f), Trim.White);
                    s.Paint = Palette.Gold;
                    s.Box(new(side, Arch(z) + 0.97f, z), new(0.20f, 0.10f, 0.20f), Trim.White, 0.5f);
                    s.Paint = red;
                }
                foreach ((float y, float r) in new[] { (0.82f, 0.055f), (0.42f, 0.035f) })
                    s.Pipe(4,
                        [.. Enumerable.Range(0, steps + 1).Select(i => length * ((float)i / steps - 0.5f)).Select(z => (new Vector3(side,
                        Arch(z) + y, z), r, r, 0.5f))], Vector3.UnitY, Trim.White);
            }
            s.Paint = dark;
            foreach (float z in new[] { -0.26f, 0.26f })
                foreach (int x in new[] { -1, 1 }) s.Box(new(x * wide * 0.42f, Arch(z * length) - 2.3f, z * length),
                    new(0.26f, 4.3f, 0.26f), Trim.White);
        });
        t.Blocks(Solid.Box(0.3f, length, -wide / 2), Solid.Box(0.3f, length, wide / 2));
        t.Deck = p => MathF.Abs(p.X) <= wide / 2 && MathF.Abs(p.Y) <= length / 2 + 0.2f ? Arch(p.Y) : null;
        return t;
    }

    /// <summary>A dock that runs out along +z from the shore at the origin.</summary>
    public static Thing Dock()
    {
        const float length = 9, wide = 2.4f;
        var t = new Thing("dock");
        t.Add(Thing.Craft, 20, s =>
        {
            for (int i = 0; i < 15; i++)
            {
                var own = new Dice((uint)i + 3);
                float z = (i + 0.5f) * length / 15;
                s.Paint = Vector4.One.Shade(own.Between(0.82f, 1));
                s.Box(new(own.Between(-0.05f, 0.05f), 0, z), new(wide + own.Between(-0.1f, 0.15f), 0.09f, length / 15 - 0.05f),
                    new Patch(0.1f * i, Trim.Planks.Top + 0.004f, 0.1f * i + 0.6f, Trim.Planks.Top + 0.018f));
            }
            s.Paint = dark;
            foreach (float z in new[] { 0.4f, 3.2f, 6f, 8.8f })
                foreach (int x in new[] { -1, 1 }) s.Tube(6, [new Ring(new(x * wide * 0.48f, 0.55f, z), 0.10f, 0.10f, 0),
                    new Ring(new(x * wide * 0.48f, -3, z), 0.12f, 0.12f, 1)], Trim.White, closeTop: true);
        });
        t.Deck = p => MathF.Abs(p.X) <= wide / 2 && p.Y is >= -0.6f and <= length ? 0.05f : null;
        return t;
    }

    public static Thing Boat()
    {
        var t = new Thing("boat");
        t.Add(Thing.Craft, 50, s =>
        {
            s.Paint = Palette.Hex(0xD9B48C);
            Surface.Mark mark = s.Here();
            // From one gunwale under the keel to the other.
            s.Sheet(8, 8, (u, v) =>
            {
                float z = (v - 0.5f) * 4.4f, end = MathF.Abs(v - 0.5f) * 2,
                    half = 0.66f * MathF.Sqrt(Math.Max(0, 1 - MathF.Pow(end, 3))) + 0.02f;
                float a = (u - 0.5f) * MathF.PI;
                return new Vector3(-MathF.Sin(a) * half, 0.38f + 0.34f * end * end * end - MathF.Cos(a) * (0.52f - 0.25f * end * end), z);
            }, new Patch(0, Trim.Planks.Top, 1, Trim.Planks.Bottom));
            s.Line(mark, 0.75f);
        });
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = wood;
            foreach (float z in new[] { -1.0f, 0.9f }) s.Box(new(0, 0.24f, z), new(1.15f, 0.06f, 0.26f), Trim.White);
            s.Pipe(4, [(new(0.5f, 0.45f, -1.4f), 0.03f, 0.03f, 0), (new(0.95f, 0.30f, 1.2f), 0.03f, 0.03f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
        });
        return t;
    }

    /// <summary>A paper lantern that drifts on the water; the lake has its name from them.</summary>
    public static Thing FloatingLantern()
    {
        var t = new Thing("floating_lantern");
        t.Add(Thing.Lamp, 20, s =>
        {
            foreach (int k in new[] { 0, 1, 2, 3, 4 })
            {
                float a = k * MathF.Tau / 5;
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new(MathF.Cos(a), 0, -MathF.Sin(a));
                s.Sheet(1, 2, (u, v) => way * (0.135f + 0.05f * (1 - v)) + side * ((0.5f - u) * (0.20f + 0.07f * (1 - v))) + new Vector3(0,
                    0.33f - 0.27f * v, 0), Trim.White,
                    (u, v) => Palette.Mix(Palette.Hex(0xFFB070), Palette.Hex(0xFFE9A8), v));
            }
        });
        t.Add(Thing.Craft, 30, s =>
        {
            // Petals round the light.
            for (int k = 0; k < 8; k++)
            {
                float a = k * MathF.Tau / 8;
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new(MathF.Cos(a), 0, -MathF.Sin(a));
                s.Paint = Palette.BlossomDeep;
                int first = s.Add(way * 0.10f + new Vector3(0, 0.02f, 0), Trim.White.At(0.5f, 0.5f));
                s.Paint = Palette.Blossom;
                s.Add(way * 0.27f + side * 0.10f + new Vector3(0, 0.05f, 0), Trim.White.At(0.5f, 0.5f));
                s.Add(way * 0.38f + new Vector3(0, 0.13f, 0), Trim.White.At(0.5f, 0.5f));
                s.Add(way * 0.27f - side * 0.10f + new Vector3(0, 0.05f, 0), Trim.White.At(0.5f, 0.5f));
                s.Quad(first, first + 3, first + 2, first + 1);
                s.Quad(first, first + 1, first + 2, first + 3);
            }
        });
        return t;
    }

    public static Thing LanternPost()
    {
        var t = new Thing("lantern_post");
        t.Add(Thing.Craft, 45, s =>
        {
            s.Paint = Palette.Hex(0xB8B2AC);
            s.Box(new(0, 0.05f, 0), new(0.5f, 0.5f, 0.5f), Trim.White, 0.8f);
            s.Paint = dark;
            s.Tube(6, [new Ring(new(0, 2.95f, 0), 0.06f, 0.06f, 0), new Ring(new(0, 0.2f, 0), 0.085f, 0.085f, 1)], Trim.White,
                closeTop: true);
            s.Pipe(4, [(new(-0.25f, 2.70f, 0), 0.045f, 0.045f, 0), (new(0.62f, 2.78f, 0), 0.04f, 0.04f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
            s.Pipe(4, [(new(0, 2.35f, 0), 0.035f, 0.035f, 0), (new(0.36f, 2.74f, 0), 0.03f, 0.03f, 1)], Vector3.UnitY, Trim.White);
        });
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = Palette.Hex(0x5E7F95);
            s.Box(new(0, 2.98f, 0), new(0.46f, 0.14f, 0.46f), Trim.White, 0.45f);
            s.Paint = Palette.Gold;
            s.Ball(new(0, 3.10f, 0), new Vector3(0.055f), 0, patch: Trim.White);
        });
        Houses.Lantern(t, new(0.52f, 2.74f, 0), 1.25f);
        return t.Blocks(Solid.Circle(0.3f));
    }

    public static Thing Fence()
    {
        var t = new Thing("fence");
        t.Add(Thing.Craft, 40, s =>
        {
            s.Paint = Palette.Hex(0xB99A5E);
            foreach (float x in new[] { -1f, 0, 1 }) s.Tube(5, [new Ring(new(x, 1.0f, 0), 0.055f, 0.055f, 0),
                new Ring(new(x, -0.4f, 0), 0.065f, 0.065f, 1)], Trim.White, closeTop: true);
            s.Paint = Palette.Hex(0xCDB074);
            foreach (float y in new[] { 0.78f, 0.38f }) s.Pipe(4, [(new(-1.1f, y, 0.05f), 0.035f, 0.035f, 0),
                (new(1.1f, y + 0.03f, 0.05f), 0.035f, 0.035f, 1)], Vector3.UnitY, Trim.White, closeStart: true, closeEnd: true);
        });
        return t.Blocks(Solid.Box(2.1f, 0.3f));
    }

    public static Thing Well()
    {
        var t = new Thing("well");
        t.Add(Thing.Craft, 35, s =>
        {
            s.Paint = Palette.Hex(0xE2DCD4);
            s.Tube(10, [new Ring(new(0, 0.75f, 0), 0.62f, 0.62f, 0), new Ring(new(0, 0.75f, 0), 0.85f, 0.85f, 0.1f),
                new Ring(new(0, -0.3f, 0), 0.9f, 0.9f, 1)], Trim.Stones with { Right = 2 });
            s.Paint = Palette.WaterDeep;
            s.Tube(10, [new Ring(new(0, 0.5f, 0), 0.63f, 0.63f, 0)], Trim.White, closeTop: true);
            s.Paint = dark;
            foreach (int x in new[] { -1, 1 }) s.Box(new(x * 0.78f, 1.2f, 0), new(0.13f, 1.9f, 0.13f), Trim.White);
            s.Pipe(5, [(new(-0.9f, 1.75f, 0), 0.06f, 0.06f, 0), (new(0.9f, 1.75f, 0), 0.06f, 0.06f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
            s.Tube(6, [new Ring(new(0.1f, 1.25f, 0), 0.14f, 0.14f, 0), new Ring(new(0.1f, 1.0f, 0), 0.11f, 0.11f, 1)], Trim.White,
                closeTop: true, closeBottom: true);
        });
        Houses.Roof(t, 2.1f, 1.25f, 0.95f, 0.45f, 0, 0.75f, 0.16f, Trim.Thatch, Vector4.One);
        return t.Blocks(Solid.Circle(0.95f));
    }

    public static Thing Stall()
    {
        var t = new Thing("stall");
        t.Add(Thing.Craft, 25, s =>
        {
            s.Paint = Vector4.One;
            Houses.Walls(s, 2.8f, 1.1f, -0.2f, 0.9f, Trim.Planks, 3);
            s.Paint = wood;
            s.Box(new(0, 0.94f, 0), new(3.0f, 0.08f, 1.3f), Trim.White);
            s.Paint = dark;
            foreach (int x in new[] { -1, 1 }) { s.Box(new(x * 1.4f, 1.25f, -0.5f), new(0.10f, 2.7f, 0.10f),
                Trim.White); s.Box(new(x * 1.4f, 1.1f, 0.9f), new(0.10f, 2.3f, 0.10f), Trim.White); }
            s.Paint = Vector4.One;
            Surface.Mark mark = s.Here();
            s.Sheet(6, 3, (u, v) => new Vector3((u - 0.5f) * 3.3f, 2.62f - v * 0.42f - (v > 0.9f ? 0.22f
                : 0) - 0.10f * MathF.Sin(u * MathF.PI) * MathF.Sin(v * MathF.PI), -0.65f + Math.Min(v, 0.9f) * 1.95f), Trim.Cloth);
            s.Line(mark, 0.7f);
        });
        var dice = new Dice(8);
        t.Add(Thing.Craft, 60, s =>
        {
            Vector4[] fruit = [Palette.Coral, Palette.Maple, Palette.LeafSpring, Palette.Hex(0xF0C24E)];
            for (int i = 0; i < 4; i++)
            {
                s.Paint = Palette.Ochre;
                float x = -1.05f + i * 0.7f;
                s.Tube(7, [new Ring(new(x, 1.10f, 0.1f), 0.27f, 0.27f, 0), new Ring(new(x, 0.97f, 0.1f), 0.21f, 0.21f, 1)], Trim.White,
                    closeTop: true);
                s.Paint = fruit[i];
                for (int k = 0; k < 5; k++) s.Ball(new(x + dice.Between(-0.13f, 0.13f), 1.13f, 0.1f + dice.Between(-0.13f, 0.13f)),
                    new Vector3(0.085f), 0, patch: Trim.White);
            }
        });
        return t.Blocks(Solid.Box(3.0f, 1.9f, 0, 0.2f));
    }

    public static Thing Barrels()
    {
        var t = new Thing("barrels");
        t.Add(Thing.Craft, 45, s =>
        {
            foreach ((float x, float z, float r, float h) in new[] { (0f, 0f, 0.36f, 0.95f), (0.75f, 0.15f, 0.33f, 0.85f),
                (0.35f, 0.62f, 0.30f, 0.62f) })
            {
                s.Paint = Palette.Hex(0xB88A5A);
                s.Tube(8, [new Ring(new(x, h, z), r * 0.84f, r * 0.84f, 0), new Ring(new(x, h * 0.55f, z), r, r, 0.5f),
                    new Ring(new(x, 0, z), r * 0.84f, r * 0.84f, 1)], Trim.White, closeTop: true);
                s.Paint = Palette.Hex(0x5A4A42);
                foreach (float y in new[] { 0.24f, 0.76f }) s.Tube(8, [new Ring(new(x, h * y + 0.035f, z), r * 0.97f, r * 0.97f, 0),
                    new Ring(new(x, h * y - 0.035f, z), r * 0.97f, r * 0.97f, 1)], Trim.White);
            }
        });
        return t.Blocks(Solid.Circle(0.75f, 0.35f, 0.25f));
    }

    /// <summary>A bed of vegetables, 6 by 4 metres.</summary>
    public static Thing Field()
    {
        var t = new Thing("field");
        var dice = new Dice(31);
        t.Add(Thing.Craft, 50, s =>
        {
            for (int row = 0; row < 5; row++)
            {
                float z = (row - 2) * 0.8f;
                s.Sheet(6, 4, (u, v) => new Vector3((u - 0.5f) * 6, 0.20f * MathF.Sin(v * MathF.PI) - 0.03f, z + (v - 0.5f) * 0.74f),
                    Trim.White, (u, v) => Palette.Mix(Palette.Hex(0x6E4A34), Palette.Hex(0x9A6E4A), MathF.Sin(v * MathF.PI)));
            }
        });
        t.Add(Thing.Leaf, 40, s =>
        {
            for (int row = 0; row < 5; row++)
                for (int i = 0; i < 11; i++)
                    Plants.Tuft(s, new(-2.75f + i * 0.55f + dice.Between(-0.06f, 0.06f), 0.14f, (row - 2) * 0.8f), 4,
                        row % 2 == 0 ? 0.34f : 0.26f, 0.13f, row % 2 == 0 ? Palette.LeafDeep : Palette.LeafSummer,
                        row % 2 == 0 ? Palette.LeafSpring : Palette.GrassDry, dice);
        });
        return t;
    }

    public static Thing Signpost()
    {
        var t = new Thing("signpost");
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = dark;
            s.Box(new(0, 1.0f, 0), new(0.14f, 2.4f, 0.14f), Trim.White);
            s.Paint = Palette.Hex(0xF0DCC0);
            foreach ((float y, float turn) in new[] { (1.9f, 0.25f), (1.5f, -0.45f) })
            {
                Surface.Mark mark = s.Here();
                s.Box(new(0.45f, 0, 0.1f), new(1.2f, 0.30f, 0.06f), new Patch(0, Trim.Planks.Top, 0.3f, Trim.Planks.Top + 0.03f));
                s.Move(mark, Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(0, y, 0));
            }
        });
        return t.Blocks(Solid.Circle(0.2f));
    }
}
