/*
 * Builds the heroine model in four stages: a skeleton with extra hanging joints, a painted texture
 * sheet, a skinned body, and the finished model with its clips. Every garment is first painted as
 * a Patch on the sheet, and the Tailor then wraps geometry around the build using that patch and
 * gathers everything in its Body. Joints have to exist before the parts that follow them, because
 * the skinning refers to them by name. Hair and Ribbons add their parts to the same Tailor, so
 * they run before Body is put into the model.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>The female sword fighter: a teal robe with wide sleeves, an ivory skirt, gold hems and long dark hair.</summary>
public static class Heroine
{
    /// <summary>The upper body of a woman in a close-fitting robe.</summary>
    public static readonly Ring[] Trunk =
    [
        new Ring(new(0, 1.392f, -0.014f), 0.046f, 0.046f, 0), new Ring(new(0, 1.372f, -0.012f), 0.070f, 0.055f, 0),
            new Ring(new(0, 1.347f, -0.008f), 0.118f, 0.062f, 0, 2.1f), new Ring(new(0, 1.305f, -0.002f), 0.140f, 0.080f, 0, 2.2f),
        new Ring(new(0, 1.255f, 0.008f), 0.131f, 0.094f, 0), new Ring(new(0, 1.205f, 0.010f), 0.121f, 0.097f, 0),
            new Ring(new(0, 1.145f, 0.002f), 0.104f, 0.078f, 0), new Ring(new(0, 1.075f, -0.002f), 0.090f, 0.070f, 0),
        new Ring(new(0, 1.01f, -0.004f), 0.101f, 0.081f, 0), new Ring(new(0, 0.94f, -0.006f), 0.124f, 0.098f, 0),
    ];

    public static Model Make()
    {
        var build = Build.Woman;
        // Hair, side locks and sleeves are hung on this skeleton before the Tailor receives it.
        // The names given here, extended with _1, _2 and so on, are the ones Hair binds to, so a
        // rename must be made in both places.
        var skeleton = build.Skeleton();
        Tailor.SkirtJoints(skeleton, 8, 1.0f, 0.68f, 0.36f, 0.115f, 0.22f, 0.42f);
        // Four points trace the fall of hair from the back of the head to height 0.93. The three
        // long locks made in Hair end between 0.90 and 1.0, so the chain reaches about as far as
        // the strands it moves.
        skeleton.Hang("Hair", "Head", 0.3f, 0.12f, false, new Vector3(0, 1.52f, -0.105f), new Vector3(0, 1.33f, -0.125f),
            new Vector3(0, 1.14f, -0.13f), new Vector3(0, 0.93f, -0.12f));
        skeleton.Swing("Hair");
        foreach ((var side, var x) in new[] { ("L", -1), ("R", 1) })
        {
            // The x factor of -1 or 1 mirrors the chain. Its points stay near the path of the side
            // lock built in Hair, which is skinned to these joints.
            skeleton.Hang("HairSide_" + side, "Head", 0.35f, 0.12f, false, new Vector3(x * 0.082f, 1.53f, 0.035f),
                new Vector3(x * 0.088f, 1.38f, 0.05f), new Vector3(x * 0.085f, 1.21f, 0.075f));
            // The build gives the arm on the +x side. Swapping X and Y and negating one turns the
            // arm direction by a right angle: (0.6, -0.8) becomes (-0.8, -0.6), which points down
            // from an outstretched arm. The sleeve joint therefore starts 70% of the way from
            // elbow to wrist and hangs beneath it.
            Vector3 middle = Vector3.Lerp(build.Elbow, build.Wrist, 0.7f), hang = new Vector3(build.ArmWay.Y, -build.ArmWay.X, 0) * 0.22f;
            skeleton.Hang("Sleeve_" + side, "Forearm_" + side, 0.35f, 0.14f, false, middle with { X = middle.X * x },
                (middle + hang) with { X = (middle + hang).X * x });
        }

        // The pieces below tile a 1024 by 1024 area without overlapping: the top row ends at 928 +
        // 96 = 1024 across, and the lowest row at 880 + 144 = 1024 down. Enlarging one means
        // moving its neighbours. The sheet is disposed when the method returns, so the PNG has to
        // be taken before that.
        using var sheet = new Wardrobe(Palette.Ivory);
        var look = new Face { Skin = Palette.Skin, Eye = Palette.Hex(0x2E8C8E), Hair = Palette.HairBrown, EyeSize = 1.12f, Mark = true };
        var face = sheet.Piece(0, 0, 480, 480, b => look.Paint(b, 0.505f));
        var hair = sheet.Piece(480, 0, 224, 480, b => b.Wash((0, Palette.Hex(0x5B3A3C)), (0.3f, Palette.Hex(0x43292F)),
            (1, Palette.Hex(0x2C1D28))).Strands(Palette.Hex(0x9A6A5E), Palette.Hex(0x24161F), 3));
        var skin = sheet.Piece(704, 0, 64, 240, b => b.Wash((0, Palette.Skin), (0.6f, Palette.Skin),
            (1, Palette.Mix(Palette.Skin, Palette.SkinShade, 0.6f))));
        var gold = sheet.Piece(768, 0, 64, 120, b => b.Wash((0, Palette.GoldLight), (0.5f, Palette.Gold), (1, Palette.Hex(0xA8742E))));
        var coral = sheet.Piece(832, 0, 96, 240, b => b.Wash((0, Palette.Coral), (1, Palette.CoralDeep)).Folds(3, 0.2f, 4));
        // The golden edges and the pale centre line are painted over an even ivory wash, since
        // each call in the chain draws on top of the previous ones.
        var collar = sheet.Piece(928, 0, 96, 480, b => b.Wash((0, Palette.Ivory), (1, Palette.Ivory)).Stripe(0, 0.2f,
            Palette.Gold).Stripe(0.8f, 1, Palette.Gold).Stripe(0.45f, 0.55f, Palette.GoldLight));
        // The wider neckline is drawn first and the narrower, skin-coloured one over it. What
        // remains visible of the first is a pale rim, like an inner robe showing at the throat.
        var robe = sheet.Piece(0, 480, 512, 200, b => b.Wash((0, Palette.Hex(0x3FA39B)), (1, Palette.Hex(0x2B8484))).Folds(14, 0.16f,
            5).Flowers(0.1f, 0.95f, 14, 4, 0.008f, Palette.TealPale.Fade(0.35f), 2.5f)
            .Neckline(0.40f, 0.24f, Palette.Hex(0xFBE3D0)).Neckline(0.27f, 0.17f, Palette.Mix(Palette.Skin, Palette.SkinShade, 0.15f)));
        var sleeve = sheet.Piece(512, 480, 512, 200, b => b.Wash((0, Palette.Hex(0x3FA39B)), (0.55f, Palette.Hex(0x338F8C)),
            (1, Palette.Hex(0x8FD0C2)))
            .Folds(10, 0.2f, 6).Flowers(0.62f, 0.84f, 10, 1, 0.011f, Palette.Ivory.Fade(0.85f), 2.5f).Hem(0.93f, 0.09f, Palette.Ivory,
                Palette.Gold));
        // The two thin golden stripes trim the side edges of the patch. These become the open
        // front edges of the outer skirt, which does not go all the way round.
        var over = sheet.Piece(0, 680, 560, 344, b => b.Wash((0, Palette.Hex(0x2E8A88)), (0.6f, Palette.Hex(0x3FA39B)),
            (1, Palette.Hex(0x9ED8C9)))
            .Folds(16, 0.26f, 7, -0.3f).Flowers(0.62f, 0.85f, 16, 2, 0.009f, Palette.Ivory.Fade(0.8f), 1.6f).Hem(0.94f, 0.06f,
                Palette.Ivory, Palette.Gold).Stripe(0, 0.02f, Palette.Gold).Stripe(0.98f, 1, Palette.Gold));
        var under = sheet.Piece(560, 680, 464, 200, b => b.Wash((0, Palette.Cream), (0.5f, Palette.Ivory),
            (1, Palette.Hex(0xFBE3D0))).Folds(8, 0.2f, 8, -0.3f).Clouds(0.84f, 5, 0.06f, Palette.Coral.Fade(0.7f), 0.010f).Band(0.95f, 1,
            Palette.Coral));
        // The gold band from 0.12 to 0.18 covers the change from ivory to teal between 0.14 and
        // 0.17, so no blurred transition is seen.
        var boots = sheet.Piece(560, 880, 200, 144, b => b.Wash((0, Palette.Ivory), (0.14f, Palette.Ivory),
            (0.17f, Palette.Hex(0x2C6E74)), (1, Palette.TealDeep)).Band(0.12f, 0.18f, Palette.Gold));
        var shoes = sheet.Piece(760, 880, 120, 144, b => b.Wash((0, Palette.TealDeep), (1, Palette.Hex(0x2C6E74))).Stripe(0, 0.285f,
            Palette.Ivory).Stripe(0.715f, 1, Palette.Ivory));
        // Pairs of nearby stops, such as gold at 0.12 and coral at 0.16, keep the borders narrow.
        // A single stop for each colour would smear gold across the whole sash.
        var sash = sheet.Piece(880, 880, 144, 144, b => b.Wash((0, Palette.Gold), (0.12f, Palette.Gold), (0.16f, Palette.Coral),
            (0.84f, Palette.CoralDeep), (0.88f, Palette.Gold), (1, Palette.Gold)).Flowers(0.3f, 0.7f, 8, 1, 0.02f, Palette.GoldLight));

        var t = new Tailor(skeleton, build);
        t.Head(face);
        t.Neck(skin, 0.036f);
        Hair(t, hair, gold, coral);

        t.Torso(robe, Trunk);
        // The left side of the collar overlaps the right one.
        t.Band(collar, 0.042f, 0.007f, (0.0f, 1.398f), (0.16f, 1.388f), (0.30f, 1.365f), (0.42f, 1.30f), (0.52f, 1.20f), (0.60f, 1.10f));
        // This mirrors the band above, with each u replaced by 1 - u, so 0.16 becomes 0.84. The
        // two cross at the front, u = 0.5, at a height of about 1.22. The offset of 0.012 against
        // 0.007 keeps this one on top; equal offsets would make the surfaces fight there.
        t.Band(collar, 0.042f, 0.012f, (1.0f, 1.398f), (0.84f, 1.388f), (0.70f, 1.365f), (0.58f, 1.30f), (0.48f, 1.20f), (0.40f, 1.10f));
        // The rows start at a negative position, inside the shoulder, so no gap opens there. The
        // last value grows from 0 to 0.095 towards the cuff and gives the sleeve its hanging
        // shape. The wide opening shows the inside, hence the lining.
        t.Sleeve(sleeve, [(-0.14f, 0.010f, 0), (-0.06f, 0.032f, 0), (0.03f, 0.041f, 0), (0.3f, 0.042f, 0.002f), (0.5f, 0.048f, 0.012f),
            (0.72f, 0.062f, 0.045f), (0.93f, 0.072f, 0.085f), (1.02f, 0.070f, 0.095f)], lined: true);
        t.Hands(skin);
        // The legs borrow only the upper strip of the underskirt's patch. Its clouds, centred at
        // 0.84, and the coral band at the hem lie further down and would otherwise appear on the
        // legs.
        t.Legs(new Patch(under.Left, under.Top, under.Right, under.Top + 0.08f), 0.068f, 0.058f, 0.048f, 0.045f, 0.5f);
        t.Boots(boots, shoes, 0.62f, 0.054f, 0.007f, 0.92f);
        // The underskirt is just a front panel, from u = 0.32 to 0.68. The outer skirt leaves 0.37
        // to 0.63 open, so the panel reaches 0.05 beneath it on each side. Narrowing either one by
        // more than that opens a gap.
        t.Skirt(under, [(1.06f, 1.06f, 0.093f, 0.073f), (0.92f, 0.92f, 0.134f, 0.108f), (0.66f, 0.68f, 0.178f, 0.152f),
            (0.36f, 0.44f, 0.218f, 0.200f)], 0.32f, 0.68f, 12, 0.045f, sides: 10, lining: 0.7f);
        // The range runs from 0.63 through the back at 1 to 1.37, which is the same place as 0.37.
        // Its radii are larger than those of the underskirt in every row, which keeps it outside.
        t.Skirt(over, [(1.07f, 1.07f, 0.096f, 0.076f), (0.92f, 0.92f, 0.150f, 0.120f), (0.62f, 0.66f, 0.206f, 0.176f),
            (0.27f, 0.40f, 0.246f, 0.232f)], 0.63f, 1.37f, 12, 0.045f);
        // The sash spans heights 1.135 to 1.035 and so covers the upper edges of both skirts, at
        // 1.06 and 1.07.
        t.Belt(sash, 1.135f, 1.035f, 0.012f);
        Ribbons(t, coral, gold);

        var model = new Model("player_female") { Skeleton = skeleton, Held = ("Weapon_R", Weapons.Sword()) };
        model.Surfaces.Add(t.Body);
        // The picture name has to equal the key in Pictures below, since it is what links the
        // paint to its image.
        model.Paints.Add(new Paint("body", "player_female.png") { Extras = { ["shader"] = "Custom/ShaderForPlayer" } });
        model.Pictures["player_female.png"] = sheet.Png();
        model.Clips.AddRange(HeroMoves.All(skeleton, female: true));
        return model;
    }

    /// <summary>
    /// Covers the scalp first and then adds locks, buns and an ornament. Parts close to the skull
    /// are tied to the head alone, while long locks blend from the head into the hanging joints. On
    /// the head u = 0.5 is the front, 0 and 1 are the back, and values above 0.5 lie on the +x
    /// side.
    /// </summary>
    static void Hair(Tailor t, Patch hair, Patch gold, Patch coral)
    {
        t.Scalp(hair, u =>
        {
            // Zero at the back and 1 at the front. The hairline thus rises from 0.012 at the nape
            // to 0.176 above the forehead.
            var front = 0.5f - 0.5f * MathF.Cos(u * MathF.Tau);
            // A bump centred on u = 0.27 and 0.73 that pulls the hairline down by up to 0.03 at
            // the temples. At u = 0.27 the curve alone gives about 0.081, and the result is about
            // 0.051.
            var temple = MathF.Exp(-MathF.Pow((MathF.Abs(u - 0.5f) - 0.23f) / 0.07f, 2));
            return float.Lerp(0.012f, 0.176f, MathF.Pow(front, 1.5f)) - temple * 0.03f;
        }, 0.018f, u => 1 + 0.25f * MathF.Cos(u * MathF.Tau));
        var head = t.Only("Head");
        Vector3 H(float u, float height, float off) => t.OnHead(u, height, off);
        Vector3 ahead = new(0, 0.2f, 1);
        // An off-centre parting, with the fringe falling to both sides.
        t.Lock(head, hair, 0.026f, 0.008f, ahead, [H(0.47f, 0.218f, 0.010f), H(0.43f, 0.19f, 0.022f), H(0.385f, 0.15f, 0.022f),
            H(0.35f, 0.105f, 0.014f)]);
        t.Lock(head, hair, 0.024f, 0.008f, ahead, [H(0.475f, 0.22f, 0.010f), H(0.50f, 0.196f, 0.022f), H(0.535f, 0.16f, 0.022f),
            H(0.565f, 0.128f, 0.014f)]);
        t.Lock(head, hair, 0.026f, 0.008f, ahead, [H(0.49f, 0.218f, 0.010f), H(0.56f, 0.19f, 0.024f), H(0.62f, 0.15f, 0.022f),
            H(0.652f, 0.10f, 0.014f)]);
        // A small lock rooted at 0.46, right beside the other roots at 0.47 to 0.49, falls over
        // the parting and breaks up its line.
        t.Lock(head, hair, 0.020f, 0.007f, ahead, [H(0.46f, 0.216f, 0.012f), H(0.45f, 0.19f, 0.024f), H(0.455f, 0.165f, 0.022f),
            H(0.475f, 0.142f, 0.014f)]);
        foreach (var x in new[] { -1, 1 })
        {
            var side = x < 0 ? "L" : "R";
            // Mirrors a position around the head: 0.36 stays as it is on the left and becomes 0.64
            // on the right.
            float U(float u) => x > 0 ? 1 - u : u;
            t.Lock(t.Along("Head", $"HairSide_{side}_1", $"HairSide_{side}_2"), hair, 0.021f, 0.010f, new Vector3(x, 0, 0.6f),
                [H(U(0.36f), 0.19f, 0.014f), H(U(0.325f), 0.13f, 0.018f), new(x * 0.088f, 1.44f, 0.045f), new(x * 0.088f, 1.33f, 0.058f),
                    new(x * 0.082f, 1.19f, 0.082f)], steps: 9);
            // Two looped buns on top.
            t.Piece(head, 70, s =>
            {
                var at = H(U(0.23f), 0.215f, 0.018f);
                var ring = new List<(Vector3, float, float, float)>();
                // Ten points for nine segments: the first and last have the same angle, which
                // closes the loop. It rises from 0.016 below the anchor to 0.084 above it, and its
                // thickness shrinks from 0.0195 at the base to 0.0115 at the top.
                for (var i = 0; i <= 9; i++)
                {
                    var a = i / 9f * MathF.Tau;
                    ring.Add((at + new Vector3(x * (0.028f - 0.012f * MathF.Cos(a)), 0.034f - 0.050f * MathF.Cos(a),
                        -0.018f + 0.032f * MathF.Sin(a)), 0.0155f + 0.004f * MathF.Cos(a), 0.0155f, i / 9f));
                }
                s.Pipe(5, ring, new Vector3(1, 0, 0.01f), hair);
            });
            t.Piece(head, 60, s => s.Ball(H(U(0.23f), 0.215f, 0.024f), new Vector3(0.021f, 0.012f, 0.021f), 0, patch: coral));
        }
        // Long hair down the back, in three broad overlapping strands.
        foreach ((var x, var wide, var low, var z) in new[] { (0f, 0.062f, 0.90f, -0.128f), (-0.052f, 0.042f, 1.0f, -0.112f),
            (0.052f, 0.042f, 0.98f, -0.112f) })
            t.Lock(t.Along("Head", "Hair_1", "Hair_2", "Hair_3"), hair, wide, 0.024f, -Vector3.UnitZ,
                [new(x * 0.9f, 1.60f, -0.085f), new(x * 1.05f, 1.50f, z + 0.018f), new(x * 1.1f, 1.36f, z), new(x, 1.17f, z - 0.004f),
                    new(x * 0.6f, low, z + 0.008f)], steps: 9, fullest: 0.55f);
        // A golden comb with a blossom above the right temple.
        t.Piece(head, 50, s =>
        {
            // The second point lies on the head directly under the first, so their difference is
            // the outward direction. The distance of 0.030 must not become zero, or normalising
            // would fail.
            Vector3 at = H(0.64f, 0.185f, 0.030f), outward = Vector3.Normalize(at - H(0.64f, 0.185f, 0));
            for (var i = 0; i < 5; i++)
            {
                var a = i * MathF.Tau / 5;
                // Two directions lying flat against the head, in which the petals are arranged.
                // The cross product needs an outward direction that is not vertical, so the
                // blossom cannot be moved to the very crown without another reference axis.
                Vector3 side = Vector3.Normalize(Vector3.Cross(outward, Vector3.UnitY)), up = Vector3.Cross(side, outward);
                // Neighbouring petals are about 0.015 apart and 0.019 wide, so the five of them
                // overlap into one flower.
                s.Ball(at + (side * MathF.Sin(a) + up * MathF.Cos(a)) * 0.013f, new Vector3(0.0095f), 0, patch: coral);
            }
            s.Ball(at + outward * 0.006f, new Vector3(0.0075f), 1, patch: gold);
        });
    }

    /// <summary>Adds a bow and two ribbons that hang from the sash.</summary>
    static void Ribbons(Tailor t, Patch cloth, Patch gold)
    {
        foreach ((var u, var low) in new[] { (0.475f, 0.60f), (0.535f, 0.66f) })
        {
            Vector3 top = t.OnTorso(u, 1.08f, 0.018f), end = new((u - 0.5f) * -0.9f * 1.2f, low, 0.178f);
            // The lower end lies 2.2 times as far from the centre line as the top, so the ribbons
            // spread apart as they fall.
            end.X = top.X * 2.2f;
            // The weights come from the skirt, sampled 0.02 below each vertex, so the ribbons move
            // with the cloth behind them instead of sinking into it.
            t.Piece(p => t.OnSkirt(p with { Y = p.Y - 0.02f }), 60, s => s.Sheet(1, 6, (x, y) =>
            {
                var at = Vector3.Lerp(top, end, y);
                // The exponent below 1 brings the ribbon forward early: halfway down it has
                // already covered about 55% of the distance. This keeps it in front of the
                // widening skirt.
                at.Z = float.Lerp(top.Z, end.Z, MathF.Pow(y, 0.85f)) + 0.008f;
                // Just the last row is slanted, by 0.015 up on one side and down on the other,
                // which cuts the end of the ribbon at an angle.
                var tip = y > 0.99f ? (x - 0.5f) * 0.03f : 0;
                return at + new Vector3((x - 0.5f) * (0.028f + 0.018f * y), tip, 0);
            }, cloth), lining: 0.7f);
        }
        t.Piece(t.Near(4, "Bip001", "Spine"), 50, s =>
        {
            // At 0.024 from the torso the knot sits further out than the ribbon tops at 0.018, and
            // so hides where they begin.
            var at = t.OnTorso(0.505f, 1.083f, 0.024f);
            s.Ball(at, new Vector3(0.017f, 0.017f, 0.010f), 1, patch: gold);
            foreach (var x in new[] { -1, 1 }) s.Ball(at + new Vector3(x * 0.033f, 0.006f, -0.004f), new Vector3(0.026f, 0.015f, 0.009f), 1,
                patch: cloth);
        });
    }
}
