/*
 * Paints round portraits from a table of colours and hair styles, with no picture files involved.
 * Draw registers one image for each Look, and Head stacks the layers: background, hair behind the
 * head, neck and robe, face, then the hair in front. Style links the parts, since it selects both
 * hair shapes and also decides which of the two faces is drawn. All coordinates belong to one 160
 * by 160 space, so the face and the hair outlines have to be changed with each other in mind.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Player portraits, "head_1" to "head_14". There are two for each of the seven classes, first the woman, then the man.</summary>
static class Heads
{
    /// <summary>
    /// The colours are plain numbers until Head converts them. Style runs from 0 to 7: 0 to 3 give
    /// the woman's face and 4 to 7 the man's, so a new style cannot simply be added at the end for
    /// a woman.
    /// </summary>
    sealed record Look(uint Ground, uint Robe, uint Trim, uint Hair, uint Skin, int Style);

    /// <summary>
    /// The position gives the name, so index 0 is "head_1" and index 13 is "head_14". Inserting a
    /// row in the middle would change the portraits of all numbers after it.
    /// </summary>
    static readonly Look[] looks =
    [
        new(0x7C2F28, 0xB93A2B, 0xF0D79C, 0x1C1413, 0xF2CFAE, 0), new(0x6A2620, 0x7C2119, 0xC9A35B, 0x1C1413, 0xE3B48E, 4),
        new(0x2A5E40, 0x2F6B4A, 0xDDBE78, 0x8A3F22, 0xF4D6B8, 3), new(0x1F4A44, 0x1F5A50, 0xF0D79C, 0x241A14, 0xE0B088, 5),
        new(0x35507A, 0xDCE6F0, 0x9CCBF2, 0x2B2A38, 0xF6DCC4, 2), new(0x2A4064, 0x3C5C8C, 0xEADFC8, 0x1E1E28, 0xE6BA96, 6),
        new(0x5A3A78, 0x8A58B8, 0xF0D79C, 0x3A2030, 0xF3D0B4, 3), new(0x2A4A34, 0x2F6B4A, 0xDDBE78, 0x5A3A24, 0xE3B48E, 7),
        new(0x7A5A26, 0xE0B45A, 0x7C2119, 0x4A2A16, 0xF2CBA4, 1), new(0x5E431C, 0x96703A, 0xF8F1E0, 0x2A1A10, 0xD9A57A, 4),
        new(0x40543A, 0x86A060, 0xF8F1E0, 0x5A3A20, 0xF4D4B2, 0), new(0x334530, 0x4C6A3C, 0xC9A35B, 0x2A2018, 0xDEAE86, 5),
        new(0x4A4E58, 0xF0F0F0, 0xB93A2B, 0xD8D4D0, 0xF8E0CC, 2), new(0x363A44, 0x3B3735, 0xB93A2B, 0xC8C4C0, 0xE6C0A0, 6),
    ];

    public static void Draw(Sheet sheet)
    {
        for (var i = 0; i < looks.Length; i++)
        {
            var look = looks[i];
            sheet.Add($"head_{i + 1}", 160, 160, c => Head(c, look));
        }
    }

    static void Head(SKCanvas c, Look look)
    {
        SKColor ground = Hex(look.Ground), robe = Hex(look.Robe), trim = Hex(look.Trim), hair = Hex(look.Hair), skin = Hex(look.Skin);
        // One darker skin tone, mixed about a third of the way to brown, serves the neck, the
        // ears, the nose and the rim of the face, so a skin colour needs just one entry in the
        // table.
        var shade = Mix(skin, Hex(0x7A3A2A), 0.32f);
        var woman = look.Style < 4;
        c.Within(Disc(80, 80, 78), () =>
        {
            c.Fill(Disc(80, 80, 80), Round(new SKPoint(80, 60), 100, Mix(ground, SKColors.White, 0.35f), ground, Mix(ground, SKColors.Black, 0.55f)));
            c.Fill(Disc(112, 44, 26), SKColors.White.Fade(0.12f));
            // Has to come before the neck and the robe, which then cover it; FrontHair comes after
            // the face for the opposite reason.
            BackHair(c, look.Style, hair);
            // Neck, shoulders and a robe that closes to the right.
            c.Fill(SKPath.ParseSvgPathData("M68 92 L68 116 C68 124 92 124 92 116 L92 92 Z"), shade);
            using var body = SKPath.ParseSvgPathData("M10 168 C14 132 40 120 66 114 C72 122 88 122 94 114 C120 120 146 132 150 168 Z");
            // The rectangle has no width because a gradient from top to bottom needs only its
            // vertical range. The hair methods do the same.
            c.Fill(body, Down(new SKRect(0, 112, 0, 165), Mix(robe, SKColors.White, 0.14f), robe, Mix(robe, SKColors.Black, 0.4f)));
            // The same path is drawn 9 wide in a darker tone and then 6 wide in the trim colour,
            // which leaves a border of 1.5 on each side. The two path strings must stay equal.
            c.Line(SKPath.ParseSvgPathData("M64 114 C72 132 84 146 98 166 M96 114 C90 126 84 134 78 142"), Mix(trim, SKColors.Black, 0.25f), 9f);
            c.Line(SKPath.ParseSvgPathData("M64 114 C72 132 84 146 98 166 M96 114 C90 126 84 134 78 142"), trim, 6f);
            Face(c, skin, shade, hair, woman);
            FrontHair(c, look.Style, hair, trim, robe);
        });
        // Drawn outside the clip: 8 wide on a radius of 76, it reaches from 72 to 80 and so covers
        // the cut edge at 78.
        c.Line(Disc(80, 80, 76), SKColors.Black.Fade(0.35f), 8f, 4f);
    }

    static void Face(SKCanvas c, SKColor skin, SKColor shade, SKColor hair, bool woman)
    {
        using var face = SKPath.ParseSvgPathData(woman
            ? "M52 64 C52 44 64 34 80 34 C96 34 108 44 108 64 C108 84 96 100 80 107 C64 100 52 84 52 64 Z"
            : "M51 62 C51 42 64 33 80 33 C96 33 109 42 109 62 C109 80 103 94 92 103 C86 108 74 108 68 103 C57 94 51 80 51 62 Z");
        // The ears are discs centred near the sides of the face. They are drawn first, so the face
        // hides their inner halves.
        foreach (var x in (float[])[51f, 109f]) c.Fill(Disc(x, 70, 6.5f), shade);
        c.Fill(face, Round(new SKPoint(74, 62), 52, Mix(skin, SKColors.White, 0.25f), skin, shade));
        if (woman)
        {
            c.Fill(Disc(64, 82, 6f), Hex(0xE88466).Fade(0.28f), 3f);
            c.Fill(Disc(96, 82, 6f), Hex(0xE88466).Fade(0.28f), 3f);
        }
        // Lids and brows take only part of the hair colour and are pulled towards near black, so
        // they still stand out on portraits with pale hair.
        var dark = Mix(hair, Hex(0x1A1010), 0.6f);
        foreach (var s in (float[])[-1f, 1f])
        {
            // The sign mirrors the eye around 80, which puts the centres at 65.5 and 94.5. Offsets
            // multiplied by s point outwards when positive: the inner corners fall on 72 and 88,
            // the outer ones on 57.5 and 102.5.
            var x = 80f + s * 14.5f;
            using var eye = new SKPath();
            eye.MoveTo(x - s * 6.5f, 72f);
            eye.QuadTo(x, woman ? 64.5f : 67f, x + s * 8f, 69.5f);
            eye.QuadTo(x + s * 1f, 76.5f, x - s * 6.5f, 72f);
            c.Fill(eye, SKColors.White.Fade(0.95f));
            // The iris is clipped to the eye so that the lids cut it off. Its highlight is at x -
            // 1 without the sign, so both eyes catch the light on the same side.
            c.Within(eye, () => { c.Fill(Disc(x + s * 0.5f, 71f, 4.1f), Hex(0x3A2418)); c.Fill(Disc(x - 1f, 69.4f, 1.3f), SKColors.White); });
            using var lid = new SKPath();
            lid.MoveTo(x - s * 7f, 72f);
            // The lid ends 9.5 from the centre of the eye, while the eye itself ends at 8, so the
            // line runs a little past the outer corner. The woman's lid bends higher and is
            // thicker.
            lid.QuadTo(x, woman ? 64f : 66.5f, x + s * 9.5f, woman ? 67.5f : 69f);
            c.Line(lid, dark, woman ? 2.4f : 2f);
            using var brow = new SKPath();
            brow.MoveTo(x - s * 8f, woman ? 61f : 62f);
            brow.QuadTo(x + s * 1f, woman ? 56f : 57f, x + s * 10f, woman ? 59f : 57.5f);
            c.Line(brow, dark, woman ? 2f : 3.2f);
        }
        c.Line(SKPath.ParseSvgPathData("M81 73 C80 80 78 84 79 86 C80 87.5 83 87.5 84 86.5"), shade, 1.7f);
        if (woman) c.Fill(SKPath.ParseSvgPathData("M73 94 C76 91.5 78.5 92.5 80 93.2 C81.5 92.5 84 91.5 87 94 C84 98 76 98 73 94 Z"), Hex(0xC24A42));
        else c.Line(SKPath.ParseSvgPathData("M72 95 C77 97 83 97 88 94.5"), Mix(shade, Hex(0x6A2A20), 0.5f), 2.2f);
    }

    static void BackHair(SKCanvas c, int style, SKColor hair)
    {
        // Styles 4, 5 and 7 use the last shape, which ends at 90 and stays behind the head. The
        // longer shapes fall behind the shoulders, where the robe later covers part of them.
        var path = style switch
        {
            0 or 2 => "M80 22 C44 22 38 54 40 84 C42 110 34 130 28 146 L132 146 C126 130 118 110 120 84 C122 54 116 22 80 22 Z",
            1 => "M80 24 C46 24 42 54 44 80 C45 96 48 104 54 112 L106 112 C112 104 115 96 116 80 C118 54 114 24 80 24 Z",
            3 => "M80 24 C44 24 40 58 42 84 C44 118 30 132 40 152 C54 146 56 126 56 108 L104 108 C104 126 106 146 120 152 C130 132 116 118 118 84 C120 58 116 24 80 24 Z",
            6 => "M80 24 C44 24 42 54 43 78 C44 104 38 122 34 140 L126 140 C122 122 116 104 117 78 C118 54 116 24 80 24 Z",
            _ => "M80 26 C48 26 45 52 46 72 L50 90 L110 90 L114 72 C115 52 112 26 80 26 Z",
        };
        c.Fill(SKPath.ParseSvgPathData(path), Down(new SKRect(0, 20, 0, 150), Mix(hair, SKColors.White, 0.1f), hair, Mix(hair, SKColors.Black, 0.3f)));
    }

    /// <summary>
    /// Draws what lies over the face, selected by the same style as BackHair. Lock and Pin are
    /// local functions that use the canvas and colours of this call, so a case only supplies
    /// shapes. Within a case, later calls cover earlier ones.
    /// </summary>
    static void FrontHair(SKCanvas c, int style, SKColor hair, SKColor trim, SKColor robe)
    {
        var light = Mix(hair, SKColors.White, 0.16f);
        var r = new SKRect(0, 14, 0, 80);
        void Lock(string path) => c.Fill(SKPath.ParseSvgPathData(path), Down(r, light, hair));
        void Pin(float x, float y)
        {
            c.Fill(Disc(x, y, 5.5f), Round(new SKPoint(x - 1.5f, y - 2f), 7f, SKColors.White, trim, Mix(trim, SKColors.Black, 0.4f)));
        }
        switch (style)
        {
            case 0: // Parted hair with two buns.
                // The buns come before the parted hair, so that the hair overlaps their lower
                // edges and they seem to sit behind it.
                foreach (var x in (float[])[52f, 108f]) { c.Fill(Disc(x, 26, 15), Round(new SKPoint(x - 4, 20), 20, light, hair)); Pin(x, 37); }
                Lock("M80 30 C58 28 46 46 47 76 C54 66 60 52 80 44 C100 52 106 66 113 76 C114 46 102 28 80 30 Z");
                break;
            case 1: // A fringe and a high knot.
                c.Fill(Disc(80, 20, 15), Round(new SKPoint(76, 14), 20, light, hair));
                Lock("M80 28 C56 28 45 46 47 72 L54 60 L58 64 L64 54 L71 62 L80 52 L89 62 L96 54 L102 64 L106 60 L113 72 C115 46 104 28 80 28 Z");
                Pin(80, 34);
                c.Line(SKPath.ParseSvgPathData("M56 24 L104 16"), trim, 3f);
                break;
            case 2: // Long hair combed to one side, with a blossom.
                Lock("M92 28 C60 24 44 46 46 80 C54 70 64 56 96 46 C106 54 110 66 114 78 C116 50 110 32 92 28 Z");
                for (var i = 0; i < 5; i++)
                {
                    // The petals stand 72 degrees apart on a radius of 6. The sine goes to x and
                    // the cosine to y, so i = 0 gives (52, 50), straight below the centre. The pin
                    // that follows covers the middle.
                    var (s, k) = MathF.SinCos(i * MathF.Tau / 5f);
                    c.Fill(Disc(52 + s * 6f, 44 + k * 6f, 4.8f), trim);
                }
                Pin(52, 44);
                break;
            case 3: // Two long braids and a headband.
                Lock("M80 28 C56 28 45 48 46 78 C52 70 54 60 58 54 C70 50 90 50 102 54 C106 60 108 70 114 78 C115 48 104 28 80 28 Z");
                c.Line(SKPath.ParseSvgPathData("M49 54 C66 44 94 44 111 54"), trim, 4f);
                Pin(80, 47);
                break;
            case 4: // A topknot with a crown.
                c.Fill(Disc(80, 18, 12), Round(new SKPoint(77, 13), 16, light, hair));
                Lock("M80 28 C54 27 46 46 48 66 C52 56 60 47 80 46 C100 47 108 56 112 66 C114 46 106 27 80 28 Z");
                // The crown is drawn after the hair so that it stands in front of the topknot. Its
                // gradient covers 16 to 32, exactly the height of the crown.
                c.Fill(SKPath.ParseSvgPathData("M68 32 L66 20 L74 25 L80 16 L86 25 L94 20 L92 32 Z"), Down(new SKRect(0, 16, 0, 32), Mix(trim, SKColors.White, 0.4f), trim));
                break;
            case 5: // Short, wild hair.
                // The string holds two closed outlines, the fringe and the tufts that stand up
                // from it, and fills them as one path.
                Lock("M80 24 C52 22 42 44 46 70 L52 56 L56 62 L63 47 L69 56 L78 43 L86 56 L94 46 L100 60 L106 54 L113 70 C118 44 106 22 80 24 Z M70 26 L62 12 L80 22 L90 10 L92 26 Z");
                break;
            case 6: // Long hair with a headband.
                Lock("M80 26 C54 26 44 46 46 80 C51 70 54 58 60 50 C74 46 86 46 100 50 C106 58 109 70 114 80 C116 46 106 26 80 26 Z");
                c.Line(SKPath.ParseSvgPathData("M49 56 C64 47 96 47 111 56"), trim, 5f);
                break;
            default: // A hood.
                Lock("M80 28 C58 28 48 44 49 62 C56 52 68 46 80 50 C92 46 104 52 111 62 C112 44 102 28 80 28 Z");
                c.Line(SKPath.ParseSvgPathData("M40 124 C34 60 46 20 80 18 C114 20 126 60 120 124"), Mix(robe, SKColors.Black, 0.35f), 18f);
                c.Line(SKPath.ParseSvgPathData("M49 120 C43 62 54 28 80 27 C106 28 117 62 111 120"), trim.Fade(0.8f), 2.4f);
                break;
        }
    }
}
