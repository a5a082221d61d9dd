/*
 * Builds the complete ranger model, male or female. Make settles the skeleton first, then paints
 * all cloth, skin and metal patches onto one shared sheet, and then has a Tailor turn those
 * patches into geometry bound to the joints. The helper methods add to that same Tailor: Hood or
 * Hair by sex, then Cloak and Quiver for both. They find joints by name, so a joint has to exist
 * in Make before a helper binds cloth to it. At the end the body, the picture and the clips are
 * collected in the Model.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>
/// The rangers, in forest green and leather, with a short cloak cut like leaves and a quiver on the back. The man wears a hood, and the woman has a
/// copper braid.
/// </summary>
public static class Ranger
{
    static readonly Vector4 forest = Palette.Hex(0x2F6B4A), forestDeep = Palette.Hex(0x1E4A38), trim = Palette.Hex(0xDDBE78);

    /// <summary>
    /// All joints are added before the Tailor and the clips are made. A Solver fixes its array
    /// sizes from the bone count when it is constructed, so the skeleton must not grow after that.
    /// </summary>
    public static Model Make(bool female)
    {
        var build = female ? Build.Woman : Build.Man;
        float waist = build.Waist, hip = build.Hip.Y;
        var skeleton = build.Skeleton();
        Tailor.SkirtJoints(skeleton, 8, waist - 0.04f, hip - 0.08f, hip - 0.25f, female ? 0.115f : 0.135f, female ? 0.19f : 0.20f, 0.5f);
        // Each cape joint shares the parent and the pivot of its upper arm, which lets
        // Solver.Cover copy part of the arm's turn onto it. The solver recognises these exact
        // names and goes through the bones in order, so a cape joint must come after its arm in
        // the list. It must not come between the arm's bones either, because Reach finds forearm
        // and hand at the next two indices.
        foreach (var side in new[] { "_L", "_R" })
            skeleton.Add("Cape" + side, "Clavicle" + side, skeleton.Bones[skeleton["UpperArm" + side]].At);
        // These points run close to the braid curve in Hair, which has its own coordinates. Move
        // both together, or the braid will swing around joints that lie outside it.
        if (female) skeleton.Hang("Hair", "Head", 0.35f, 0.12f, false, new Vector3(-0.075f, 1.50f, -0.035f),
            new Vector3(-0.112f, 1.38f, 0.055f),
            new Vector3(-0.105f, 1.25f, 0.125f), new Vector3(-0.095f, 1.10f, 0.135f));

        // Each piece is given by left, top, width and height, and together they tile a square of
        // 1024 without gaps. The hair, for example, starts at 480, where the face ends, and
        // reaches 704, where skin and leather begin. Enlarging a piece means shrinking its
        // neighbours.
        using var sheet = new Wardrobe(Palette.Cream);
        var look = female
            ? new Face
            {
                Skin = Palette.Skin, Eye = Palette.Hex(0x5C9A3E), Hair = Palette.Hex(0x8A3F22), EyeSize = 1.1f, Rouge = 0.6f,
                Lashes = 0.9f
            }
            : new Face
            {
                Skin = Palette.Hex(0xE3B48E), Eye = Palette.Hex(0x4F8A4A), Hair = Palette.Hex(0x5A3A24), EyeSize = 0.94f,
                EyeOpen = 0.8f,
                EyeTilt = 0.009f, Brow = 0.022f, Lashes = 0.25f, Rouge = 0.25f, Lips = Palette.Hex(0xB87262)
            };
        var face = sheet.Piece(0, 0, 480, 480, b => look.Paint(b, 0.505f));
        var hair = sheet.Piece(480, 0, 224, 480, b => b.Wash((0, look.Hair.Shade(1.3f)), (0.3f, look.Hair), (1, look.Hair.Shade(0.65f)))
            .Strands(look.Hair.Shade(1.9f), look.Hair.Shade(0.45f), 23));
        var skin = sheet.Piece(704, 0, 64, 240, b => b.Wash((0, look.Skin), (0.6f, look.Skin),
            (1, Palette.Mix(look.Skin, Palette.SkinShade, 0.6f))));
        var gold = sheet.Piece(768, 0, 64, 120, b => b.Wash((0, Palette.GoldLight), (0.5f, Palette.Gold), (1, Palette.Hex(0xA8742E))));
        // The two stops at 0.55 and 0.6 lie close together, so the colour changes in a narrow edge
        // instead of fading over the whole feather.
        var feather = sheet.Piece(768, 120, 64, 120, b => b.Wash((0, Palette.Ivory), (0.55f, Palette.Ivory), (0.6f, Palette.Coral),
            (1, Palette.Coral)));
        var wood = sheet.Piece(832, 0, 96, 240, b => b.Wash((0, Palette.WoodPale), (1, Palette.Wood)));
        var strap = sheet.Piece(928, 0, 96, 480, b => b.Wash((0, Palette.Leather), (1, Palette.Leather)).Stripe(0, 0.16f,
            Palette.LeatherDark).Stripe(0.84f, 1, Palette.LeatherDark));
        var leather = sheet.Piece(704, 240, 224, 240, b => b.Wash((0, Palette.Hex(0x9A6440)), (1, Palette.Leather)).Band(0.05f, 0.11f,
            Palette.Gold).Band(0.89f, 0.95f, Palette.Gold).Band(0.46f, 0.54f, Palette.LeatherDark));
        var shirt = sheet.Piece(0, 480, 512, 200, b => b.Wash((0, Palette.Hex(0xA07C4C)), (1, Palette.Hex(0x8C683E))).Folds(12, 0.18f, 5)
            .Neckline(0.2f, 0.12f, look.Skin));
        var sleeve = sheet.Piece(512, 480, 512, 200, b => b.Wash((0, Palette.Ivory), (1, Palette.Cream)).Folds(10, 0.2f, 6));
        var skirt = sheet.Piece(0, 680, 560, 200, b => b.Wash((0, Palette.Hex(0x8C683E)), (1, Palette.Hex(0xA8865A))).Folds(14, 0.24f, 7,
            -0.3f).Flowers(0.62f, 0.80f, 14, 1, 0.008f, trim, 2.8f).Hem(0.93f, 0.08f, trim, forestDeep)
            .Stripe(0, 0.02f, trim).Stripe(0.98f, 1, trim));
        var cloak = sheet.Piece(560, 680, 464, 200, b => b.Wash((0, forestDeep), (0.4f, forest), (1, Palette.Hex(0x45895A)))
            .Folds(18, 0.26f, 8, -0.2f).Band(0.82f, 0.86f, trim).Band(0.94f, 1, trim));
        var hood = sheet.Piece(0, 880, 560, 144, b => b.Wash((0, forest), (0.5f, forest), (1, forestDeep)).Folds(9, 0.2f, 3)
            .Stripe(0, 0.035f, trim).Stripe(0.965f, 1, trim));
        var boots = sheet.Piece(560, 880, 200, 144, b => b.Wash((0, Palette.Ochre), (0.14f, Palette.Ochre), (0.17f, Palette.Leather),
            (1, Palette.LeatherDark)).Band(0.4f, 0.44f, Palette.Ochre).Band(0.6f, 0.64f, Palette.Ochre));
        var shoes = sheet.Piece(760, 880, 120, 144, b => b.Wash((0, Palette.LeatherDark), (1, Palette.Leather)).Stripe(0, 0.285f,
            Palette.Ochre).Stripe(0.715f, 1, Palette.Ochre));
        var trousers = sheet.Piece(880, 880, 144, 144, b => b.Wash((0, Palette.Hex(0x46604C)), (1, Palette.Hex(0x3A4E42)))
            .Folds(5, 0.2f, 9));

        // Hood multiplies its rings by HeadSize, so the hood grows along with the man's slightly
        // larger head.
        var t = female ? new Tailor(skeleton, build) : new Tailor(skeleton, build) { HeadSize = 1.02f, Jaw = 1.22f };
        t.Head(face);
        t.Neck(skin, female ? 0.036f : 0.046f);
        // The cloak patch also serves as the ribbon of the braid, so the ribbon needs no space of
        // its own on the sheet.
        if (female) Hair(t, hair, gold, cloak);
        else Hood(t, hood, hair);

        t.Torso(shirt, female ? Heroine.Trunk : Hero.Trunk);
        (var wide, var deep) = female ? (0.096f, 0.076f) : (0.130f, 0.096f);
        var thick = female ? 0.043f : 0.054f;
        // Sleeve and bracer overlap between 0.62 and 0.67 of the arm to hide both ends. At 0.62
        // the bracer starts at 0.70 of the thickness, inside the full sleeve. At 0.67 the sleeve
        // has shrunk to 0.7, inside the bracer, which is still about 0.78 wide there.
        t.Sleeve(sleeve, [(0.10f, thick * 0.8f, 0), (0.3f, thick * 0.92f, 0.002f), (0.5f, thick * 0.96f, 0.006f),
            (0.62f, thick, 0.010f), (0.67f, thick * 0.7f, 0.002f)], lined: false);
        t.Sleeve(leather, [(0.62f, thick * 0.70f, 0), (0.64f, thick * 0.80f, 0), (0.93f, thick * 0.62f, 0), (0.95f, thick * 0.54f, 0)],
            lined: false, sides: 8);
        t.Hands(skin, female ? 1 : 1.12f);
        t.Legs(trousers, female ? 0.066f : 0.074f, female ? 0.057f : 0.064f, female ? 0.047f : 0.054f, female ? 0.044f : 0.052f, 0.6f);
        t.Boots(boots, shoes, 0.80f, female ? 0.054f : 0.062f, 0.009f, female ? 0.92f : 1.03f);
        // A tunic that is open at the front and ends above the knee, so the legs can move freely.
        t.Skirt(skirt, [(waist + 0.03f, waist + 0.03f, wide, deep), (hip + 0.05f, hip + 0.05f, wide + 0.046f, deep + 0.040f),
            (hip - 0.28f, hip - 0.22f, wide + 0.090f, deep + 0.088f)], 0.53f, 1.47f, 10, 0.04f, rows: 4);
        // Reaches from above the tunic's top edge, at waist + 0.03, to just below the waist, and
        // so covers the seam between shirt and tunic.
        t.Belt(leather, waist + 0.085f, waist - 0.005f, 0.014f);
        var shoulder = build.Shoulder.Y;
        // The first number is the position around the body, with 0.5 at the front centre. The
        // strap starts at about the height of the cloak's hem and ends at waist + 0.07, within the
        // height of the belt, so neither end hangs in the open.
        t.Band(strap, 0.040f, 0.010f, (0.53f, shoulder - 0.165f), (0.47f, shoulder - 0.20f), (0.41f, waist + 0.12f),
            (0.36f, waist + 0.07f));
        Cloak(t, build, cloak, gold);
        Quiver(t, build, leather, wood, feather);

        // The paint finds its picture by file name, so the key in Pictures must be the same
        // string.
        var name = female ? "ranger_female" : "ranger_male";
        var model = new Model(name) { Skeleton = skeleton, Held = ("Weapon_L", Weapons.Bow()) };
        model.Surfaces.Add(t.Body);
        model.Paints.Add(new Paint("body", name + ".png") { Extras = { ["shader"] = "Custom/ShaderForPlayer" } });
        // The picture has to be taken here, after all pieces are painted and before the sheet is
        // disposed on return.
        model.Pictures[name + ".png"] = sheet.Png();
        // Moves stores one turn per bone in each frame, so the clips need the finished skeleton,
        // including skirt, cape and hair joints.
        model.Clips.AddRange(HeroMoves.All(skeleton, female, archer: true));
        return model;
    }

    /// <summary>Adds the cloak, which covers the shoulders down to the elbows and has a pointed hem.</summary>
    static void Cloak(Tailor t, Build build, Patch cloth, Patch gold)
    {
        // Must be even. The hem alternates up and down by corner, and corners 0 and 24 are the
        // same place on the ring. With an odd number, the two edges of the seam would be 0.044
        // apart.
        const int around = 24;
        var s = build.Shoulder;
        float neck = build.Neck, arm = s.X + 0.075f;
        (float Y, float Wide, float Deep)[] rows =
        [
            (neck + 0.040f, 0.060f, 0.062f), (neck + 0.010f, 0.086f, 0.078f), (s.Y + 0.052f, s.X * 0.86f, 0.096f),
                (s.Y + 0.008f, arm, 0.112f),
            (s.Y - 0.055f, arm + 0.043f, 0.132f), (s.Y - 0.125f, arm + 0.082f, 0.146f), (s.Y - 0.185f, arm + 0.115f, 0.154f),
        ];
        // Only the parts on the arms move with them. The cloth on the chest and back stays in place.
        int chest = t.Skeleton["Chest"], left = t.Skeleton["Cape_L"], right = t.Skeleton["Cape_R"];
        // The weight of the cape joint is 0 up to 0.55 of the shoulder's x, 0.6 at the shoulder
        // itself and at most 0.9 from 1.225 on. As it is 0 around the middle, switching from left
        // to right at x = 0 causes no jump.
        t.Piece(p => SkinWeights.Blend(chest, p.X < 0 ? left : right, Math.Clamp((MathF.Abs(p.X) - s.X * 0.55f) / (s.X * 0.75f), 0, 0.9f)), 60,
            b => b.Sheet(around, rows.Length - 1, (u, v) =>
        {
            // Turns the fractions back into indices. Rounding matters because a product such as v
            // * 6 can land just below a whole number, and truncating would then pick the previous
            // row.
            int row = (int)MathF.Round(v * (rows.Length - 1)), corner = (int)MathF.Round(u * around);
            var (y, wide, deep) = rows[row];
            if (row == rows.Length - 1) y += corner % 2 == 0 ? 0.022f : -0.022f;
            return Form.OnRing(new Ring(new Vector3(0, y, -0.012f), wide, deep, 0, 2.2f), u);
        }, cloth), lining: 0.5f);
        t.Piece(t.Near(3, "Neck", "Chest"), 40, b => b.Ball(new Vector3(0, s.Y + 0.040f, 0.100f), new Vector3(0.020f, 0.026f, 0.010f), 1,
            patch: gold));
    }

    /// <summary>Adds the hood as a stack of rings around the head. The opening for the face widens from the forehead down.</summary>
    static void Hood(Tailor t, Patch cloth, Patch hair)
    {
        // A round top that narrows towards the neck.
        (float Y, float Wide, float Front, float Back, float Gap)[] rings =
        [
            (0.304f, 0.004f, -0.040f, -0.048f, 0), (0.299f, 0.030f, 0.006f, -0.082f, 0), (0.284f, 0.056f, 0.048f, -0.112f, 0),
                (0.258f, 0.080f, 0.090f, -0.136f, 0), (0.220f, 0.099f, 0.114f, -0.152f, 0.045f),
            (0.170f, 0.109f, 0.110f, -0.154f, 0.098f), (0.115f, 0.110f, 0.102f, -0.140f, 0.122f), (0.065f, 0.104f, 0.094f, -0.114f, 0.128f),
            (0.015f, 0.094f, 0.086f, -0.092f, 0.118f), (-0.030f, 0.090f, 0.080f, -0.090f, 0.090f),
                (-0.075f, 0.100f, 0.086f, -0.108f, 0.050f),
        ];
        t.Piece(t.Near(3, "Head", "Neck", "Chest"), 70, s => s.Sheet(18, rings.Length - 1, (u, v) =>
        {
            // Front and back are separate depths, so the ring's centre lies halfway between them.
            // For 0.110 and -0.154 that is -0.022, with a half depth of 0.132.
            var (y, wide, front, back, gap) = rings[(int)MathF.Round(v * (rings.Length - 1))];
            // Runs from one edge of the opening around the back to the other edge. A gap of 0.128
            // gives 0.628 to 1.372, leaving about a quarter of the ring open at the front. A gap
            // of 0 closes it at 0.5. Values above 1 are wrapped below, so 1.372 becomes 0.372.
            var round = float.Lerp(0.5f + gap, 1.5f - gap, u);
            return t.Chin + Form.OnRing(new Ring(new Vector3(0, y, (front + back) / 2), wide, (front - back) / 2, 0, 2.1f),
                round - MathF.Floor(round)) * t.HeadSize;
        }, cloth), lining: 0.45f);

        // Surplus cloth forms a fold behind the neck.
        t.Piece(t.Near(3, "Neck", "Chest"), 70, s => s.Pipe(8, [.. Enumerable.Range(0, 11).Select(i =>
        {
            // SinCos returns the sine first, so x is sideways and z is how far the point lies to
            // the back. The eleven points span 1.3 radians to either side of the nape, where the
            // fold hangs lowest.
            var (x, z) = MathF.SinCos((i - 5) * 0.26f);
            // Tapers from 0.034 at the nape to 0.0065 at both ends, so the fold runs out into the
            // hood.
            var thick = 0.034f - 0.0055f * MathF.Abs(i - 5);
            return (t.Chin + new Vector3(x * 0.118f, -0.012f - 0.018f * z, 0.002f - z * 0.122f) * t.HeadSize, thick, thick * 0.75f, i / 10f);
        })], Vector3.UnitY, cloth, closeStart: true, closeEnd: true));

        // Gives the height of the hairline by direction: 0.05 at the back (u = 0), about 0.11 at
        // the sides and 0.178 above the forehead (u = 0.5).
        t.Scalp(hair, u => float.Lerp(0.05f, 0.178f, MathF.Pow(0.5f - 0.5f * MathF.Cos(u * MathF.Tau), 1.1f)), 0.006f);
        var head = t.Only("Head");
        Vector3 H(float u, float height, float off) => t.OnHead(u, height, off);
        // Two locks fall to each side of the forehead. Each starts near the centre, moves outwards
        // to low and then drops straight to end. The offset is largest in the middle, so the lock
        // arches away from the skull.
        foreach ((var top, var low, var end) in new[] { (0.45f, 0.385f, 0.112f), (0.48f, 0.455f, 0.135f), (0.52f, 0.555f, 0.140f),
            (0.55f, 0.625f, 0.106f) })
            t.Lock(head, hair, 0.020f, 0.007f, new Vector3(0, 0.2f, 1), [H(top, 0.212f, 0.006f),
                H(float.Lerp(top, low, 0.5f), 0.185f, 0.018f),
                H(low, 0.155f, 0.018f), H(low, end, 0.012f)]);
    }

    /// <summary>
    /// The scalp and the locks follow the head's surface through OnHead, but the braid uses fixed
    /// coordinates in the character's space. Ribbon, bead and tuft are placed from the ends of the
    /// braid curve and move with it.
    /// </summary>
    static void Hair(Tailor t, Patch hair, Patch gold, Patch ribbon)
    {
        t.Scalp(hair, u =>
        {
            // The temple term peaks at u = 0.27 and 0.73 and pulls the hairline down by up to 0.04
            // there, from about 0.09 to 0.05.
            float front = 0.5f - 0.5f * MathF.Cos(u * MathF.Tau), temple = MathF.Exp(-MathF.Pow((MathF.Abs(u - 0.5f) - 0.23f) / 0.07f, 2));
            return float.Lerp(0.020f, 0.176f, MathF.Pow(front, 1.4f)) - temple * 0.04f;
        }, 0.018f, u => 1 + 0.2f * MathF.Cos(u * MathF.Tau));
        var head = t.Only("Head");
        Vector3 H(float u, float height, float off) => t.OnHead(u, height, off);
        // All hair is combed to her left, where the braid starts.
        foreach ((var top, var low, var end, var wide) in new[] { (0.56f, 0.40f, 0.125f, 0.028f), (0.57f, 0.47f, 0.140f, 0.024f),
            (0.58f, 0.345f, 0.095f, 0.026f), (0.60f, 0.655f, 0.100f, 0.024f), (0.59f, 0.60f, 0.135f, 0.018f) })
            t.Lock(head, hair, wide, 0.008f, new Vector3(0, 0.2f, 1), [H(top, 0.218f, 0.010f),
                H(float.Lerp(top, low, 0.5f), 0.192f, 0.024f),
                H(low, 0.158f, 0.022f), H(low, end, 0.014f)]);
        // A single strand on the side away from the braid. Its last point is lowered by another
        // 0.035, so the tip hangs below the lowest height used on the head.
        t.Lock(head, hair, 0.015f, 0.007f, new Vector3(1, 0, 0.4f), [H(0.68f, 0.16f, 0.012f), H(0.69f, 0.10f, 0.018f),
            H(0.68f, 0.03f, 0.014f),
            H(0.66f, 0.004f, 0.016f) + new Vector3(0, -0.035f, 0)]);

        Vector3[] braid = [new(-0.055f, 1.515f, -0.070f), new(-0.098f, 1.44f, -0.010f), new(-0.112f, 1.37f, 0.060f),
            new(-0.105f, 1.26f, 0.128f), new(-0.095f, 1.12f, 0.140f)];
        t.Piece(t.Along("Head", "Hair_1", "Hair_2", "Hair_3"), 75, s =>
        {
            // Counts the segments, so there are 19 rings. Thin and thick rings alternate to form
            // the bulges of the braid, while the factor tapers it to 65 %. Ring 9, for instance,
            // is 0.030 * 0.825, about 0.025 wide.
            const int strands = 18;
            s.Pipe(6, [.. Enumerable.Range(0, strands + 1).Select(i => (Tailor.Curve(braid, (float)i / strands),
                (i % 2 == 0 ? 0.021f : 0.030f) * (1 - 0.35f * i / strands), (i % 2 == 0 ? 0.017f : 0.024f) * (1 - 0.35f * i / strands),
                    (float)i / strands))],
                Vector3.UnitZ, hair, closeStart: true, closeEnd: true);
        });
        // Bound to the head alone, so the ribbon stays at the root while the braid below it
        // swings.
        t.Piece(head, 60, s => s.Ball(braid[0] + new Vector3(-0.008f, -0.012f, 0.012f), new Vector3(0.030f, 0.024f, 0.030f), 1,
            patch: ribbon));
        // Bead and tuft follow only the last joint and therefore keep their shape when the braid
        // bends.
        t.Piece(t.Only("Hair_3"), 60, s =>
        {
            s.Ball(braid[^1], new Vector3(0.020f, 0.014f, 0.018f), 1, patch: gold);
            s.Pipe(6, [(braid[^1], 0.010f, 0.010f, 0), (braid[^1] - new Vector3(0, 0.04f, 0), 0.019f, 0.017f, 0.5f),
                (braid[^1] - new Vector3(0, 0.10f, -0.004f), 0.001f, 0.001f, 1)], Vector3.UnitZ, hair);
        });
    }

    /// <summary>Adds the quiver. It runs across the back from the left hip to the right shoulder, where the hand can reach the arrows.</summary>
    static void Quiver(Tailor t, Build build, Patch leather, Patch wood, Patch feather)
    {
        Vector3 low = new(-0.075f, build.Chest - 0.09f, -0.160f), top = new(build.Shoulder.X * 0.55f, build.Shoulder.Y + 0.050f, -0.186f),
            way = Vector3.Normalize(top - low);
        t.Piece(t.Only("Chest"), 50, s =>
        {
            // The radius drops from 0.050 to 0.044 within 0.004 of length, which makes a raised
            // rim at the mouth.
            s.Pipe(8, [(top, 0.050f, 0.043f, 0), (top - way * 0.03f, 0.050f, 0.043f, 0.12f), (top - way * 0.034f, 0.044f, 0.038f, 0.14f),
                (low, 0.036f, 0.032f, 1)], Vector3.UnitZ, leather, closeStart: true, closeEnd: true);
            // Two unit vectors at right angles to the quiver's axis. The second needs no
            // normalizing, because side and way are already perpendicular and of length 1.
            Vector3 side = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitZ)), back = Vector3.Cross(side, way);
            for (var i = 0; i < 5; i++)
            {
                var a = i * MathF.Tau / 5 + 0.4f;
                // The shafts start 0.026 from the axis, inside the mouth, and spread to 0.039 at
                // their ends. The remainder of i / 3 varies how far they stick out: 0.105, 0.123,
                // 0.141, then 0.105 and 0.123 again.
                Vector3 off = (side * MathF.Cos(a) + back * MathF.Sin(a)) * 0.026f,
                    end = top + off * 1.5f + way * (0.105f + 0.018f * (i % 3));
                s.Pipe(3, [(top + off, 0.004f, 0.004f, 0), (end, 0.004f, 0.004f, 1)], Vector3.UnitZ, wood);
                // Two crossed vanes per arrow. Each is added twice with u mirrored, which reverses
                // the order of its corners, so one copy faces each way and the thin feather shows
                // from both sides.
                foreach (var vane in new[] { side, back })
                    foreach (var face in new[] { 1, -1 })
                        s.Sheet(1, 1, (u, v) => end - way * (v * 0.075f) + vane * ((u - 0.5f) * face * (v < 0.5f ? 0.026f : 0.034f)),
                            feather);
            }
        });
    }
}
