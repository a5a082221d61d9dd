/*
 * Builds mountain props as Thing models and paints the grain texture for stone. Each builder
 * passes shape callbacks to Thing.Add, which runs them at once on the surface of that material and
 * then calculates normals. Weather reads those normals, so it must come after the shapes it should
 * colour. Blocks finally records where the prop stops movement; props without that call add no
 * blocked area. Vertex colours come from the Paint value current when a shape is made, so the
 * order of Paint assignments matters.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Ruins of the old order on the mountain, such as columns, walls, the gate and stone lanterns.</summary>
public static class Ruins
{
    static readonly Vector4 pale = Palette.Hex(0xE6DCCB), shade = Palette.Hex(0xB9AE9E), moss = Palette.Hex(0x8CA05A);

    /// <summary>Adds moss to surfaces that face upwards.</summary>
    static void Weather(Thing t, uint seed)
    {
        // Lamp and leaf surfaces are skipped, so lit panes keep their colour. Where the noise is
        // 0, a face with Normal.Y of 1 gets (1 - 0.45) * 1.2 = 0.66 moss, while an upright face
        // gets -0.54, which is clamped to 0. The cap of 0.75 lets some of the base colour show
        // through.
        foreach (var s in t.Surfaces.Where(s => s.Material is Thing.Craft or Thing.Stone))
            s.Change(default, v => v with
            {
                Colour = Palette.Mix(v.Colour, moss,
                Math.Clamp((v.Normal.Y - 0.45f) * 1.2f + 0.5f * Noise.At(v.Position * 1.3f, seed), 0, 0.75f))
            });
    }

    /// <summary>A grey texture of stone, which each object tints.</summary>
    public static byte[] Grain => grain.Value;

    /// <summary>
    /// The texture is painted on first use, and later reads return the same array, so callers must
    /// not change its contents.
    /// </summary>
    static readonly Lazy<byte[]> grain = new(PaintGrain);

    static byte[] PaintGrain()
    {
        const int size = 512;
        using var sheet = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(232, 230, 228));
        // After this scaling, all coordinates, radii and line widths below are fractions of the
        // sheet from 0 to 1.
        canvas.Scale(size);
        var dice = new Dice(31);
        // Draws a mark nine times, shifted by whole sheets, so that whatever crosses one edge
        // returns at the opposite one and the texture tiles. A spot at x = 0.98 with radius 0.05
        // is also drawn at -0.02 and covers the first 0.03 of the sheet.
        void Everywhere(Action<float, float> draw) { for (var dy = -1; dy <= 1; dy++) for (var dx = -1; dx <= 1; dx++) draw(dx, dy); }
        for (var i = 0; i < 420; i++)
        {
            float x = dice.Next(), y = dice.Next(), r = dice.Between(0.01f, 0.10f);
            var tone = dice.Next() < 0.55f ? new Vector4(1, 0.99f, 0.97f, 0.22f) : new Vector4(0.55f, 0.53f, 0.58f, 0.16f);
            Everywhere((dx, dy) =>
            {
                using var spot = Brush.Soft(tone, x + dx, y + dy, r);
                canvas.DrawCircle(x + dx, y + dy, r, spot);
            });
        }
        for (var i = 0; i < 30; i++)
        {
            float x = dice.Next(), y = dice.Next(), way = dice.Between(0, MathF.Tau);
            // A crack is a chain of seven short segments that each turn by up to 0.7 radians. Its
            // width shrinks to 1 - 6/8, a quarter, at the last one. The chain can leave the sheet
            // by at most 7 * 0.025 = 0.175, which the shifted copies still cover.
            for (var k = 0; k < 7; k++)
            {
                way += dice.Between(-0.7f, 0.7f);
                float nx = x + MathF.Sin(way) * 0.025f, ny = y + MathF.Cos(way) * 0.025f;
                using SKPaint crack = Brush.Line(new Vector4(0.30f, 0.28f, 0.33f, 0.5f), 0.0035f * (1 - k / 8f)),
                    light = Brush.Line(new Vector4(1, 1, 1, 0.5f), 0.0025f);
                Everywhere((dx, dy) =>
                {
                    // The light line is offset to the lower right and drawn first, so the dark
                    // crack on top leaves only a thin bright rim.
                    canvas.DrawLine(x + dx + 0.003f, y + dy + 0.003f, nx + dx + 0.003f, ny + dy + 0.003f, light);
                    canvas.DrawLine(x + dx, y + dy, nx + dx, ny + dy, crack);
                });
                (x, y) = (nx, ny);
            }
        }
        return PngFile.Of(sheet);
    }

    /// <summary>
    /// Stacks whole drums of 1.1 on a square base, so the height is rounded down: 5 gives 4 drums
    /// that end near 0.6 + 4 * 1.1 = 5.0. Below 1.1 there are no drums. Each drum is 0.02 narrower
    /// in radius than the one beneath, which limits how tall a column can sensibly be.
    /// </summary>
    public static Thing Column(string name, float high, bool broken)
    {
        var t = new Thing(name);
        t.Add(Thing.Stone, 35, s =>
        {
            s.Paint = shade;
            s.Box(new(0, 0.05f, 0), new(1.5f, 0.7f, 1.5f), Trim.White);
            s.Box(new(0, 0.5f, 0), new(1.25f, 0.25f, 1.25f), Trim.White);
            s.Paint = pale;
            var drums = (int)(high / 1.1f);
            for (var i = 0; i < drums; i++)
            {
                // Only the top drum of a broken column gets an offset. It moves the two upper
                // rings but not the lower ones, so the drum leans while its foot stays on the
                // stack.
                float low = 0.6f + i * 1.1f, r = 0.48f - 0.02f * i, off = broken && i == drums - 1 ? 0.10f : 0;
                // Rings run from top to bottom, with the last value going from 0 to 1. The end
                // rings are 0.02 narrower than their neighbours, which leaves a groove between
                // drums. The swell acts below 0.1, so it roughens just the two upper rings, at 0
                // and 0.05.
                s.Tube(9, [new Ring(new(off, low + 1.08f, off * 0.5f), r - 0.02f, r - 0.02f, 0), new Ring(new(off, low + 1.04f, off * 0.5f),
                    r, r, 0.05f), new Ring(new(0, low + 0.04f, 0), r + 0.01f, r + 0.01f, 0.95f),
                    new Ring(new(0, low, 0), r - 0.02f, r - 0.02f, 1)],
                    Trim.White, closeTop: true, swell: (u, v) => broken && i == drums - 1 && v < 0.1f ? 0.7f + 0.4f * Noise.At(u * 9, 3, 5)
                        : 1);
            }
            // This leaves only the shape callback, so a broken column lacks the capital but still
            // gets its moss and blocked area.
            if (broken) return;
            s.Paint = shade;
            s.Box(new(0, 0.78f + drums * 1.1f, 0), new(1.3f, 0.34f, 1.3f), Trim.White);
        });
        // The seed is the whole part of the height, so columns of 5.2 and 5.8 share one moss
        // pattern.
        Weather(t, (uint)high);
        return t.Blocks(Solid.Box(1.5f, 1.5f));
    }

    public static Thing Fallen()
    {
        var t = new Thing("column_fallen");
        t.Add(Thing.Stone, 35, s =>
        {
            s.Paint = pale;
            for (var i = 0; i < 3; i++)
            {
                // Each drum is modelled upright at the origin, and the mark limits the move below
                // to the vertices added since.
                var mark = s.Here();
                s.Tube(9, [new Ring(new(0, 0.55f, 0), 0.45f, 0.45f, 0), new Ring(new(0, -0.55f, 0), 0.47f, 0.47f, 1)], Trim.White,
                    closeTop: true, closeBottom: true);
                // The order matters: the drum is laid along z, turned, and only then moved,
                // because a later rotation would swing it around the origin. The centres lie at z
                // = -1.2, 0.05 and 1.3, and sink from 0.36 to 0.24, less than the radius, so the
                // drums are partly buried.
                s.Move(mark,
                    Matrix4x4.CreateRotationX(MathF.PI / 2 + 0.08f * i) * Matrix4x4.CreateRotationY(0.18f * (i - 1)) * Matrix4x4.CreateTranslation(0.2f * i, 0.36f - 0.06f * i, i * 1.25f - 1.2f));
            }
        });
        Weather(t, 4);
        // The x offset of 0.2 centres the area on the drums, which sit at x = 0, 0.2 and 0.4.
        return t.Blocks(Solid.Box(1.2f, 3.8f, 0.2f));
    }

    public static Thing Wall(string name, uint seed, float length, float high)
    {
        var t = new Thing(name);
        var dice = new Dice(seed);
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = Palette.Hex(0xF2E8DA);
            // Segments are at least 0.9 wide and stretch to fill the length exactly: a length of 6
            // gives 6 segments of 1.0, centred from -2.5 to 2.5. The length must be at least 0.9
            // for any segment to be made.
            var steps = (int)(length / 0.9f);
            var top = high;
            for (var i = 0; i < steps; i++)
            {
                // The wall is intact at one end and crumbled at the other.
                top = Math.Max(0.5f, high * (1 - (float)i / steps) + dice.Between(-0.35f, 0.35f));
                // The texture is cut to the height of the segment, so low segments do not squash
                // the stones. A top of 1.7 uses the lower half of the strip, and from 3.4 upwards
                // the whole strip is used.
                float x = (i + 0.5f) * length / steps - length / 2, wide = length / steps,
                    v = Trim.Stones.Bottom - (Trim.Stones.Bottom - Trim.Stones.Top) * Math.Min(1, top / 3.4f);
                var mark = s.Here();
                // The extra 0.01 makes neighbouring segments overlap, so no hairline gaps show
                // between them.
                Houses.Walls(s, wide + 0.01f, 0.7f, -0.5f, top, new Patch(x / 9 + 4, v, 0, Trim.Stones.Bottom), 9);
                s.Paint = shade;
                Houses.Flat(s, wide + 0.01f, 0.7f, top, Trim.White, 3);
                // Restores the wall colour for the next segment, since the top face has just
                // changed it.
                s.Paint = Palette.Hex(0xF2E8DA);
                s.Move(mark, Matrix4x4.CreateTranslation(x, 0, 0));
            }
        });
        Weather(t, seed);
        // The area spans the full length, including the crumbled end, whatever height the segments
        // have.
        return t.Blocks(Solid.Box(length, 0.9f));
    }

    /// <summary>Makes the gate of the pass, with four pillars and three roofs.</summary>
    public static Thing Gate()
    {
        var t = new Thing("mountain_gate");
        // Both arrays are indexed by pillar: the x position, and the height of the post.
        float[] at = [-5.2f, -2.5f, 2.5f, 5.2f], high = [4.6f, 6.6f, 6.6f, 4.6f];
        t.Add(Thing.Craft, 25, s =>
        {
            for (var i = 0; i < 4; i++)
            {
                s.Paint = pale;
                var mark = s.Here();
                Houses.Walls(s, 1.25f, 1.8f, -0.8f, 1, Trim.Stones, 5);
                s.Paint = shade;
                Houses.Flat(s, 1.25f, 1.8f, 1, Trim.White, 3);
                s.Move(mark, Matrix4x4.CreateTranslation(at[i], 0, 0));
                s.Paint = Palette.Hex(0xA8402F);
                // The post is centred at half its height plus 0.5, so it starts at 0.5, hidden
                // inside the footing that ends at 1.
                s.Box(new(at[i], high[i] / 2 + 0.5f, 0), new(0.62f, high[i], 0.62f), Trim.White);
                s.Paint = Palette.Gold;
                s.Box(new(at[i], 1.35f, 0), new(0.70f, 0.16f, 0.70f), Trim.White);
            }
            s.Paint = Palette.Hex(0x7A3328);
            s.Box(new(0, 6.3f, 0), new(6.2f, 0.55f, 0.5f), Trim.White);
            s.Box(new(0, 5.1f, 0), new(5.6f, 0.4f, 0.4f), Trim.White);
            // The side beams are centred midway between the pillars at 2.5 and 5.2, and are longer
            // than that gap of 2.7, so they pass through both posts.
            foreach (var x in new[] { -1, 1 }) s.Box(new(x * 3.85f, 4.35f, 0), new(3.3f, 0.45f, 0.42f), Trim.White);
            s.Paint = Palette.Hex(0x2E4A56);
            s.Box(new(0, 5.70f, 0.05f), new(2.6f, 0.8f, 0.45f), Trim.White);
            s.Paint = Palette.GoldLight;
            // The board's front is at 0.05 + 0.225 = 0.275, so plates centred at 0.30 stand just
            // clear of it.
            foreach (var x in new[] { -0.75f, 0, 0.75f }) s.Box(new(x, 5.70f, 0.30f), new(0.42f, 0.42f, 0.03f), Trim.White);
        });
        Houses.Roof(t, 7.0f, 4.0f, 1.5f, 2.6f, 0, 1.2f, 0.55f, Trim.Tiles, Vector4.One);
        foreach (var x in new[] { -1, 1 })
        {
            // The side roof is built around the origin in a temporary object and then copied
            // across with a shift. Single throws unless the gate already has exactly one surface
            // of each material, so the posts and main roof must be made first.
            var side = new Thing("side");
            Houses.Roof(side, 4.95f, 2.1f, 1.25f, 1.2f, 0, 0.95f, 0.42f, Trim.Tiles, Vector4.One);
            foreach (var s in side.Surfaces) t.Surfaces.Single(o => o.Material == s.Material).Append(s,
                Matrix4x4.CreateTranslation(x * 4.35f, 0, 0), Vector4.One);
        }
        Houses.Lantern(t, new(-1.5f, 4.9f, 0), 1.7f);
        Houses.Lantern(t, new(1.5f, 4.9f, 0), 1.7f);
        // Each pillar blocks separately, which keeps the passages open: the middle one is 2 * (2.5
        // - 0.65) = 3.7 wide.
        return t.Blocks([.. at.Select(x => Solid.Box(1.3f, 1.9f, x))]);
    }

    /// <summary>Makes a stone lantern.</summary>
    /// <param name="isLit">Whether the panes glow. If not, <see cref="LanternLight"/> fits over them and can light the lantern later.</param>
    public static Thing StoneLantern(bool isLit = true)
    {
        var t = new Thing(isLit ? "stone_lantern" : "stone_lantern_dark");
        t.Add(Thing.Stone, 30, s =>
        {
            s.Paint = shade;
            s.Tube(6, [new Ring(new(0, 0.22f, 0), 0.34f, 0.34f, 0), new Ring(new(0, -0.3f, 0), 0.42f, 0.42f, 1)], Trim.White,
                closeTop: true);
            s.Paint = pale;
            s.Tube(6, [new Ring(new(0, 1.0f, 0), 0.13f, 0.13f, 0), new Ring(new(0, 0.22f, 0), 0.17f, 0.17f, 1)], Trim.White);
            s.Tube(6, [new Ring(new(0, 1.12f, 0), 0.34f, 0.34f, 0), new Ring(new(0, 1.0f, 0), 0.22f, 0.22f, 1)], Trim.White, closeTop: true,
                closeBottom: true);
            // The bits of k choose the corner: k % 2 gives the sign of x and k / 2 the sign of z,
            // so k = 1 is at (+, -).
            for (var k = 0; k < 4; k++) s.Box(new((k % 2 * 2 - 1) * 0.17f, 1.29f, (k / 2 * 2 - 1) * 0.17f), new(0.08f, 0.36f, 0.08f),
                Trim.White);
            s.Tube(6, [new Ring(new(0, 1.86f, 0), 0.02f, 0.02f, 0), new Ring(new(0, 1.72f, 0), 0.09f, 0.09f, 0.2f),
                new Ring(new(0, 1.62f, 0), 0.22f, 0.22f, 0.5f), new Ring(new(0, 1.47f, 0), 0.52f, 0.52f, 1)], Trim.White,
                closeBottom: true);
        });
        // Dark panes are 0.02 narrower than lit ones, so the box from LanternLight encloses them
        // without faces in the same plane. Keep this difference when changing either width.
        if (isLit) Panes(t, Thing.Lamp, 0.24f, Palette.LanternGlow);
        else Panes(t, Thing.Craft, 0.22f, Palette.Hex(0x3C4250));
        Weather(t, 8);
        return t.Blocks(Solid.Circle(0.4f));
    }

    /// <summary>
    /// Holds nothing but the panes, at the same local height as in the lantern, so it must be
    /// placed with the same position as the lantern it lights.
    /// </summary>
    public static Thing LanternLight()
    {
        var t = new Thing("lantern_light");
        Panes(t, Thing.Lamp, 0.24f, Palette.LanternGlow);
        return t;
    }

    static void Panes(Thing t, string material, float wide, Vector4 colour) => t.Add(material, 30, s =>
    {
        s.Paint = colour;
        s.Box(new(0, 1.29f, 0), new(wide, 0.32f, wide), new Patch(0, Trim.White.Top, 0.01f, Trim.White.Bottom));
    });

    /// <summary>Makes broad stone steps that lead up along +z.</summary>
    public static Thing Steps()
    {
        var t = new Thing("stone_steps");
        t.Add(Thing.Stone, 20, s =>
        {
            for (var i = 0; i < 7; i++)
            {
                s.Paint = Palette.Mix(pale, shade, i % 2 * 0.5f);
                // Tops rise from 0.08 by 0.18 per step. Blocks are 0.70 deep but only 0.62 apart,
                // so each overlaps the next by 0.08.
                s.Box(new(0.05f * (i % 3 - 1), i * 0.18f - 0.42f, i * 0.62f), new(3.6f, 1.0f, 0.70f),
                    new Patch(0.1f * i, Trim.White.Top, 0.1f * i, Trim.White.Bottom));
            }
        });
        Weather(t, 12);
        return t;
    }

    public static Thing Banner()
    {
        var t = new Thing("banner");
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = Palette.WoodDark;
            s.Tube(5, [new Ring(new(0, 4.4f, 0), 0.05f, 0.05f, 0), new Ring(new(0, -0.4f, 0), 0.08f, 0.08f, 1)], Trim.White,
                closeTop: true);
            s.Pipe(4, [(new(-0.1f, 4.1f, 0), 0.035f, 0.035f, 0), (new(1.1f, 4.1f, 0), 0.035f, 0.035f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
        });
        // The cloth uses the leaf material, whose alpha sets the sway: it is 0 at the crossbar and
        // grows towards the foot, so the top stays attached. At v = 1 the corners are 0.22 higher
        // than the middle, which gives a pointed end.
        t.Add(Thing.Leaf, 60, s => s.Sheet(2, 5, (u, v) => new Vector3(0.12f + u * 0.9f,
            4.05f - v * 2.4f + (v > 0.9f ? 0.22f * MathF.Abs(u - 0.5f) * 2 : 0), 0.03f * MathF.Sin(v * 6)), Trim.White,
            (u, v) => (v is > 0.15f and < 0.25f || v > 0.85f ? Palette.GoldLight : Palette.Hex(0xB5452F)).Fade(v * 0.9f)));
        return t.Blocks(Solid.Circle(0.2f));
    }

    /// <summary>Makes a waterfall. Its foot is at the origin, and the water flows from +x.</summary>
    public static Thing Waterfall(float high, float back)
    {
        var t = new Thing("waterfall");
        // The foam sheets are discs, with u as the angle and v as the distance from the centre.
        // Taking u * 16 modulo 16 gives u = 0 and u = 1 the same noise, which closes the seam. The
        // smaller disc lies slightly higher, so the two do not share a plane.
        t.Add("falls", 60, s =>
        {
            // A wide faint sheet lies behind a narrower, stronger one, which is 0.18 further
            // towards -x.
            foreach ((var wide, var off, var strength) in new[] { (4.2f, 0f, 0.55f), (2.6f, 0.18f, 0.85f) })
                s.Sheet(7, 10, (u, v) =>
                {
                    // Here v runs from 0 at the lip to 1 at the foot, where the water reaches its
                    // full width after starting at 72 percent.
                    float fall = 1 - v, edge = wide * (0.72f + 0.28f * v);
                    // Squaring the fall makes a curve: halfway down, x is a quarter of back. The
                    // factor of 1.4 applies only next to the lip and draws it further back into
                    // the rock.
                    return new Vector3(back * fall * fall * (v < 0.08f ? 1.4f : 1) - off + 0.2f * Noise.At(u * 5, v * 6, 3), high * fall,
                        (u - 0.5f) * edge);
                }, Trim.White, (u, v) => Palette.Mix(Palette.Hex(0xBFE6EC), Vector4.One, 0.5f + 0.5f * Noise.At(u * 11, v * 1.6f,
                    5) + 0.3f * v).Fade(strength * MathF.Sin(MathF.PI * (0.08f + 0.84f * u)) * (0.75f + 0.25f * Noise.At(u * 14, v * 2,
                    9)) * Land.Smooth(1, 0.9f, v)));
            // Foam at the foot of the waterfall.
            foreach ((var r, var x, var alpha) in new[] { (2.9f, -0.7f, 0.5f), (1.7f, -0.3f, 0.6f) })
                s.Sheet(16, 2, (u, v) => new Vector3(x + MathF.Sin(u * MathF.Tau) * v * r * (1 + 0.22f * Noise.At(u * 16 % 16, r)), 0.14f + 0.02f / r,
                    MathF.Cos(u * MathF.Tau) * v * r * (1 + 0.22f * Noise.At(u * 16 % 16, r))), Trim.White,
                    (u, v) => Vector4.One.Fade(alpha * (v < 0.75f ? 1 - 0.25f * v : 0)));
        });
        return t;
    }
}
