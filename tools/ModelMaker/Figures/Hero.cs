/*
 * Builds the complete sword fighter as one Model: skeleton, painted texture, mesh, material and
 * animation clips. Make is the entry point and works in a fixed order: bones first, then the
 * texture sheet, whose painted pieces come back as patches, then a Tailor that dresses the bones
 * with those patches, and last the packing into the Model. Hair and Trimmings are steps of Make
 * that add geometry to the same Tailor. Places around the head and torso are given as a fraction
 * u, where 0.5 is the front and 0 and 1 meet at the back.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>The male sword fighter: an indigo coat over white, high boots, one shoulder plate and a long ponytail.</summary>
public static class Hero
{
    /// <summary>The upper body of a man in a shirt.</summary>
    public static readonly Ring[] Trunk =
    [
        new Ring(new(0, 1.508f, -0.014f), 0.056f, 0.054f, 0), new Ring(new(0, 1.487f, -0.012f), 0.092f, 0.064f, 0),
            new Ring(new(0, 1.455f, -0.008f), 0.154f, 0.076f, 0, 2.2f), new Ring(new(0, 1.40f, 0), 0.176f, 0.098f, 0, 2.3f),
        new Ring(new(0, 1.335f, 0.005f), 0.166f, 0.108f, 0, 2.2f), new Ring(new(0, 1.25f, 0.002f), 0.142f, 0.098f, 0),
            new Ring(new(0, 1.15f, -0.002f), 0.122f, 0.088f, 0), new Ring(new(0, 1.07f, -0.004f), 0.124f, 0.092f, 0),
            new Ring(new(0, 1.0f, -0.006f), 0.135f, 0.102f, 0),
    ];

    /// <summary>An area of plain white cloth in the texture, which can be tinted any colour.</summary>
    public static readonly Patch Plain = Patch.Pixels(561, 681, 462, 100, Wardrobe.Size);

    public static Model Make()
    {
        var build = Build.Man;
        var skeleton = build.Skeleton();
        Tailor.SkirtJoints(skeleton, 8, 1.07f, 0.76f, 0.44f, 0.135f, 0.215f, 0.45f);
        // The ponytail in Hair is bound to Hair_1, Hair_2 and Hair_3, so renaming this chain
        // breaks that binding. The points also follow the path of the strands, so bones and hair
        // bend in the same place.
        skeleton.Hang("Hair", "Head", 0.3f, 0.12f, false, new Vector3(0, 1.775f, -0.125f), new Vector3(0, 1.62f, -0.175f),
            new Vector3(0, 1.45f, -0.175f), new Vector3(0, 1.25f, -0.155f));
        skeleton.Swing("Hair");

        // The sheet is disposed when Make returns, so its picture has to be taken with Png before
        // that.
        using var sheet = new Wardrobe(Palette.Ivory);
        Vector4 coat = Palette.Hex(0x3A4A86), coatDeep = Palette.Hex(0x29346A);
        var look = new Face
        {
            Skin = Palette.Hex(0xE9BE9B), Eye = Palette.Hex(0x8A5A2B), Hair = Palette.HairBlack, EyeSize = 0.94f,
            EyeOpen = 0.82f, EyeTilt = 0.009f, Brow = 0.020f, Lashes = 0.25f, Rouge = 0.22f, Lips = Palette.Hex(0xC07A68)
        };
        // Pieces are given as x, y, width and height in pixels and tile a square of 1024 without
        // overlap: the face ends at 480 where the hair starts, and the hair ends at 480 + 224 =
        // 704 where the skin starts. Enlarging one piece means moving its neighbours.
        var face = sheet.Piece(0, 0, 480, 480, b => look.Paint(b, 0.505f));
        var hair = sheet.Piece(480, 0, 224, 480, b => b.Wash((0, Palette.Hex(0x3B3A52)), (0.3f, Palette.Hex(0x2D2A40)),
            (1, Palette.Hex(0x1F1C30))).Strands(Palette.Hex(0x6E6C96), Palette.Hex(0x171524), 13));
        var skin = sheet.Piece(704, 0, 64, 240, b => b.Wash((0, look.Skin), (0.6f, look.Skin),
            (1, Palette.Mix(look.Skin, Palette.SkinShade, 0.6f))));
        var gold = sheet.Piece(768, 0, 64, 120, b => b.Wash((0, Palette.GoldLight), (0.5f, Palette.Gold), (1, Palette.Hex(0xA8742E))));
        var jade = sheet.Piece(768, 120, 64, 120, b => b.Wash((0, Palette.Hex(0xA8E0BE)), (1, Palette.Jade)));
        var red = sheet.Piece(832, 0, 96, 240, b => b.Wash((0, Palette.Red), (1, Palette.CoralDeep)).Folds(3, 0.2f, 4));
        var collar = sheet.Piece(928, 0, 96, 480, b => b.Wash((0, coatDeep), (1, coatDeep)).Stripe(0, 0.14f, Palette.Gold).Stripe(0.86f,
            1, Palette.Gold).Stripe(0.44f, 0.56f, Palette.Gold.Fade(0.6f)));
        var steel = sheet.Piece(704, 240, 224, 120, b => b.Wash((0, Palette.Hex(0xE4EBF0)), (0.5f, Palette.Steel),
            (1, Palette.SteelDark)).Band(0, 0.14f, Palette.GoldLight).Band(0.86f, 1, Palette.Gold).Clouds(0.5f, 4, 0.25f, Palette.Gold,
            0.03f));
        var leather = sheet.Piece(704, 360, 224, 120, b => b.Wash((0, Palette.Hex(0x80523A)), (1, Palette.LeatherDark)).Band(0.06f, 0.14f,
            Palette.Gold).Band(0.86f, 0.94f, Palette.Gold).Band(0.44f, 0.50f, Palette.LeatherDark));
        // The order of the necklines matters: the ivory one is painted first and the smaller
        // skin-coloured one over it, which leaves an ivory rim like the edge of an undershirt.
        var shirt = sheet.Piece(0, 480, 512, 200, b => b.Wash((0, Palette.Hex(0x475A9C)), (1, coat)).Folds(12, 0.16f, 5).Clouds(0.3f, 9,
            0.08f, Palette.Sky.Fade(0.3f), 0.006f)
            .Neckline(0.40f, 0.205f, Palette.Ivory).Neckline(0.30f, 0.17f, Palette.Mix(look.Skin, Palette.SkinShade, 0.2f)));
        var sleeve = sheet.Piece(512, 480, 512, 200, b => b.Wash((0, Palette.Hex(0x475A9C)), (0.7f, coat), (1, coatDeep)).Folds(10, 0.22f,
            6).Hem(0.90f, 0.08f, Palette.Ivory, Palette.Gold));
        // The gold stripes come last so that they run unbroken over the hem. They mark the two
        // side edges of the cloth, which stay visible because the coat is open in front.
        var tail = sheet.Piece(0, 680, 560, 344, b => b.Wash((0, coatDeep), (0.5f, coat), (1, Palette.Hex(0x6C86BE)))
            .Folds(14, 0.26f, 7, -0.3f).Clouds(0.78f, 12, 0.05f, Palette.Sky.Fade(0.75f), 0.005f).Clouds(0.68f, 12, 0.035f,
                Palette.Sky.Fade(0.45f), 0.004f).Hem(0.94f, 0.055f, Palette.Ivory, Palette.Gold).Stripe(0, 0.022f,
                Palette.Gold).Stripe(0.978f, 1, Palette.Gold));
        // Plain points into this piece, one pixel inside its left, top and right edges, and ends
        // at 781, well above the coloured bands that start at 680 + 0.9 * 200 = 860. Move or
        // repaint this piece only together with Plain.
        var under = sheet.Piece(560, 680, 464, 200, b => b.Wash((0, Palette.Cream), (0.5f, Palette.Ivory),
            (1, Palette.Hex(0xE7E2E6))).Folds(7, 0.22f, 8, -0.3f).Band(0.9f, 0.94f, coat).Band(0.96f, 1, coat));
        var boots = sheet.Piece(560, 880, 200, 144, b => b.Wash((0, Palette.Gold), (0.13f, Palette.Gold), (0.16f, Palette.Hex(0x4A3838)),
            (1, Palette.Hex(0x2E2630))).Band(0.5f, 0.55f, Palette.Leather).Band(0.62f, 0.67f, Palette.Leather));
        var shoes = sheet.Piece(760, 880, 120, 144, b => b.Wash((0, Palette.Hex(0x2E2630)), (1, Palette.Hex(0x4A3838))).Stripe(0, 0.285f,
            Palette.Cream).Stripe(0.715f, 1, Palette.Cream));
        var trousers = sheet.Piece(880, 880, 144, 144, b => b.Wash((0, Palette.Hex(0xD9D4D6)), (1, Palette.Hex(0xB9B4C0))).Folds(5, 0.2f,
            9));

        var t = new Tailor(skeleton, build) { HeadSize = 1.02f, Jaw = 1.22f };
        t.Head(face);
        t.Neck(skin, 0.046f);
        // The ears take a thin strip from the top of the skin piece, where the wash is still one
        // flat colour, so the shading further down doesn't show on them.
        t.Ears(new Patch(skin.Left, skin.Top, skin.Right, skin.Top + 0.05f));
        Hair(t, hair, gold, red);

        t.Torso(shirt, Trunk);
        t.Band(collar, 0.054f, 0.008f, (0.0f, 1.510f), (0.15f, 1.498f), (0.29f, 1.468f), (0.41f, 1.38f), (0.51f, 1.27f), (0.60f, 1.16f));
        // Mirrors the band above with 1 - u, so 0.15 becomes 0.85. Both cross the front at a
        // height of about 1.28, and the larger offset, 0.014 against 0.008, keeps this one on top
        // instead of cutting through the other.
        t.Band(collar, 0.054f, 0.014f, (1.0f, 1.510f), (0.85f, 1.498f), (0.71f, 1.468f), (0.59f, 1.38f), (0.49f, 1.27f), (0.40f, 1.16f));
        t.Sleeve(sleeve, [(-0.14f, 0.012f, 0), (-0.06f, 0.038f, 0), (0.04f, 0.052f, 0), (0.28f, 0.054f, 0.002f), (0.48f, 0.054f, 0.004f),
            (0.60f, 0.062f, 0.012f), (0.68f, 0.060f, 0.012f)], lined: true);
        // The bracer starts at 0.64 along the arm, inside the wide sleeve that ends at 0.68, so no
        // gap opens between them.
        t.Sleeve(leather, [(0.64f, 0.036f, 0), (0.66f, 0.042f, 0), (0.93f, 0.033f, 0), (0.95f, 0.028f, 0)], lined: false, sides: 8);
        t.Hands(skin, 1.12f);
        t.Legs(trousers, 0.074f, 0.064f, 0.054f, 0.052f, 0.6f);
        t.Boots(boots, shoes, 0.74f, 0.062f, 0.008f, 1.03f);
        t.Skirt(under, [(1.13f, 1.13f, 0.126f, 0.092f), (0.98f, 0.98f, 0.146f, 0.114f), (0.78f, 0.78f, 0.172f, 0.146f),
            (0.56f, 0.58f, 0.194f, 0.172f)], 0.34f, 0.66f, 9, 0.04f, sides: 9, lining: 0.7f);
        // The coat runs from 0.60 round the back to 1.40, which is 0.40 again, and so leaves the
        // front open. The white skirt fills that gap from 0.34 to 0.66, reaching 0.06 under each
        // edge. The coat's radii must stay larger, as at 0.98 with 0.166 against 0.146, or the
        // white cloth pokes through.
        t.Skirt(tail, [(1.14f, 1.14f, 0.130f, 0.096f), (0.98f, 0.98f, 0.166f, 0.130f), (0.68f, 0.72f, 0.212f, 0.180f),
            (0.30f, 0.42f, 0.238f, 0.226f)], 0.60f, 1.40f, 9, 0.04f);
        // Spans 1.20 to 1.09 and thereby hides the lower ends of the collar at 1.16 and the upper
        // edges of both skirts at 1.14 and 1.13.
        t.Belt(leather, 1.20f, 1.09f, 0.014f);
        Trimmings(t, build, steel, gold, jade, red);

        var model = new Model("player_male") { Skeleton = skeleton, Held = ("Weapon_R", Weapons.Sword()) };
        model.Surfaces.Add(t.Body);
        // The file name here is also the key in Pictures, so the two have to change together.
        model.Paints.Add(new Paint("body", "player_male.png") { Extras = { ["shader"] = "Custom/ShaderForPlayer" } });
        model.Pictures["player_male.png"] = sheet.Png();
        model.Clips.AddRange(HeroMoves.All(skeleton, female: false));
        return model;
    }

    static void Hair(Tailor t, Patch hair, Patch gold, Patch red)
    {
        // Gives the height of the hairline for each u. The cosine makes front 0 at the back and 1
        // at the face, so the line climbs from 0.035 to 0.182. The bell curve peaks at u = 0.28
        // and 0.72 and pulls the line down by 0.045 there, from about 0.118 to 0.073, which forms
        // the sideburns.
        t.Scalp(hair, u =>
        {
            var front = 0.5f - 0.5f * MathF.Cos(u * MathF.Tau);
            var temple = MathF.Exp(-MathF.Pow((MathF.Abs(u - 0.5f) - 0.22f) / 0.05f, 2));
            return float.Lerp(0.035f, 0.182f, MathF.Pow(front, 1.1f)) - temple * 0.045f;
        }, 0.014f);
        var head = t.Only("Head");
        Vector3 H(float u, float height, float off) => t.OnHead(u, height, off);
        Vector3 ahead = new(0, 0.2f, 1);
        // The fringe locks are rooted at 0.222, above the front hairline of 0.182, so their roots
        // lie on hair and not on bare skin.
        t.Lock(head, hair, 0.022f, 0.007f, ahead, [H(0.46f, 0.222f, 0.008f), H(0.42f, 0.20f, 0.026f), H(0.37f, 0.165f, 0.026f),
            H(0.335f, 0.115f, 0.016f)]);
        t.Lock(head, hair, 0.022f, 0.007f, ahead, [H(0.49f, 0.222f, 0.008f), H(0.56f, 0.205f, 0.028f), H(0.615f, 0.17f, 0.028f),
            H(0.65f, 0.11f, 0.016f)]);
        t.Lock(head, hair, 0.016f, 0.006f, ahead, [H(0.47f, 0.222f, 0.010f), H(0.455f, 0.198f, 0.028f), H(0.445f, 0.17f, 0.026f),
            H(0.46f, 0.135f, 0.014f)]);
        t.Lock(head, hair, 0.014f, 0.006f, ahead, [H(0.5f, 0.222f, 0.010f), H(0.525f, 0.20f, 0.028f), H(0.55f, 0.175f, 0.026f),
            H(0.555f, 0.145f, 0.014f)]);
        t.Lock(head, hair, 0.013f, 0.006f, new Vector3(1, 0, 0.4f), [H(0.675f, 0.18f, 0.010f), H(0.69f, 0.13f, 0.016f),
            H(0.685f, 0.08f, 0.014f), H(0.67f, 0.03f, 0.012f)], both: true);

        // A topknot with a golden crown, and the ponytail below it.
        var knot = t.Chin + new Vector3(0, 0.236f, -0.060f);
        t.Piece(head, 70, s => s.Ball(knot + new Vector3(0, 0.020f, -0.006f), new Vector3(0.036f, 0.036f, 0.038f), 1, patch: hair));
        t.Piece(head, 40, s =>
        {
            // The swell gives the upper rim five points: its radius swings between 0.88 and 1.12
            // of the ring. Ten sides put one vertex on each peak and one in each dip, so another
            // count would blur the crown.
            s.Tube(10, [new Ring(knot + new Vector3(0, 0.030f, 0), 0.040f, 0.042f, 0), new Ring(knot + new Vector3(0, 0.004f, 0), 0.034f,
                0.036f, 1)], gold, swell: (u, v) => v < 0.5f ? 1 + 0.12f * MathF.Cos(u * MathF.Tau * 5) : 1);
            s.Ball(knot + new Vector3(0, 0.020f, 0.040f), new Vector3(0.010f, 0.014f, 0.008f), 0, patch: red);
            s.Pipe(4, [(knot + new Vector3(-0.085f, 0.016f, 0), 0.003f, 0.003f, 0), (knot + new Vector3(0.085f, 0.016f, 0), 0.003f, 0.003f,
                1)], Vector3.UnitZ, gold, closeStart: true, closeEnd: true);
        }, lining: 0);
        // The strands spread and close again: for x = 0.028 the sideways offsets are 0.014, 0.028,
        // 0.034, 0.028 and 0.014. Their different lengths keep the tip from ending in a straight
        // line.
        foreach ((var x, var wide, var low) in new[] { (0f, 0.040f, 1.20f), (-0.028f, 0.026f, 1.30f), (0.028f, 0.026f, 1.27f) })
            t.Lock(t.Along("Head", "Hair_1", "Hair_2", "Hair_3"), hair, wide, 0.026f, -Vector3.UnitZ,
                [knot + new Vector3(x * 0.5f, 0.024f, -0.020f), new(x, 1.785f, -0.150f), new(x * 1.2f, 1.62f, -0.178f),
                    new(x, 1.42f, -0.176f), new(x * 0.5f, low, -0.150f)], steps: 8, fullest: 0.5f);
    }

    static void Trimmings(Tailor t, Build build, Patch steel, Patch gold, Patch jade, Patch red)
    {
        // Three overlapping plates on the left shoulder.
        t.Piece(t.Near(3, "UpperArm_L", "Clavicle_L"), 50, s =>
        {
            // The arm data is mirrored to the other side by flipping X. The vector up is at right
            // angles to the arm: an arm along (-1, 0, 0) gives (0, 1, 0).
            Vector3 way = build.ArmWay with { X = -build.ArmWay.X }, at = build.Shoulder with { X = -build.Shoulder.X },
                up = new(way.Y, -way.X, 0);
            for (var plate = 0; plate < 3; plate++)
            {
                // Plates begin at -0.030, 0.015 and 0.060 and are 0.060 long, so each covers the
                // next by 0.015.
                float along = -0.030f + plate * 0.045f, wide = 0.074f - plate * 0.003f;
                s.Sheet(7, 2, (u, v) =>
                {
                    // The angle covers about 155 degrees over the top of the arm. The radius grows
                    // by 0.020 towards the outer edge, which lets the narrow start of the next
                    // plate slip beneath it, and the last row turns in by 0.006 as a rim.
                    float a = (u - 0.5f) * 2.7f, r = wide + (v - 0.5f) * 0.020f - (v > 0.9f ? 0.006f : 0);
                    return at + way * (along + v * 0.060f) + up * (MathF.Cos(a) * r) + Vector3.UnitZ * (MathF.Sin(a) * r * 0.95f);
                }, steel);
            }
        }, lining: 0.5f);
        t.Piece(t.Near(4, "Bip001", "Spine"), 50, s =>
        {
            // A height of 1.145 is the middle of the belt, and the offset of 0.018 exceeds the
            // belt's 0.014, so the buckle sits on top of it.
            var at = t.OnTorso(0.5f, 1.145f, 0.018f);
            s.Ball(at, new Vector3(0.030f, 0.024f, 0.010f), 1, patch: gold);
            s.Ball(at + new Vector3(0, 0, 0.007f), new Vector3(0.017f, 0.014f, 0.008f), 1, patch: jade);
        });
        // A jade pendant with a tassel at the right hip.
        t.Piece(p => t.OnSkirt(p), 50, s =>
        {
            var at = t.OnTorso(0.63f, 1.09f, 0.034f);
            // The ribbon stays 0.008 wide down to v = 0.4 and then widens to about 0.025 as a
            // tassel. It also drifts forward by 0.055 to follow the flare of the skirt.
            s.Sheet(1, 3, (u, v) => at + new Vector3((u - 0.5f) * (0.008f + 0.028f * MathF.Max(0, v - 0.4f)), -0.30f * v, 0.055f * v), red);
            s.Ball(at + new Vector3(0, -0.09f, 0.022f), new Vector3(0.018f, 0.018f, 0.007f), 1, patch: jade);
        }, lining: 0.8f);
    }
}
