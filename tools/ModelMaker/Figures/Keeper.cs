/*
 * Builds the lantern keeper: his own body proportions, a texture sheet, clothes, beard and staff,
 * and a set of calm animations. Make runs the stages in order, since the Tailor needs the finished
 * skeleton and the painted patches, and Beard and Staff add to the same Tailor before its Body
 * goes into the model. The staff belongs to the body mesh and is tied to the right hand, so the
 * hand poses in Clips also decide how it stands. Clips starts all its own movements from one
 * standing pose, which lets them follow each other without a jump.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>The old lantern keeper of the village, with a straw hat, a white beard, and a staff with a burning lantern.</summary>
public static class Keeper
{
    public static Model Make()
    {
        // Limb points are given for one side, at positive x, which is the side called R. Heights
        // must keep descending from Head to Toe. Hunch and the torso rings further down both shape
        // the bent back, so they should be changed together.
        var build = new Build
        {
            Hip = new(0.088f, 0.84f, -0.01f), Knee = new(0.096f, 0.455f, 0.012f), Ankle = new(0.100f, 0.085f, -0.012f),
            Toe = new(0.106f, 0.025f, 0.105f),
            Pelvis = 0.91f, Waist = 1.01f, Chest = 1.15f, Neck = 1.355f, Head = 1.415f, Collar = new(0.035f, 1.32f, 0.015f),
            Shoulder = new(0.155f, 1.30f, 0.015f),
            UpperArm = 0.25f, Forearm = 0.23f, ArmSpread = 34, Top = 1.72f, Hunch = 0.045f,
        };
        var skeleton = build.Skeleton();
        Tailor.SkirtJoints(skeleton, 6, 0.97f, 0.62f, 0.26f, 0.13f, 0.215f, 0.5f);
        // The chain starts at the chin and ends at 1.12, close to the tip of the longest beard
        // lock at 1.10. Beard refers to these joints as Beard_1 and Beard_2.
        skeleton.Hang("Beard", "Head", 0.5f, 0.12f, false, new Vector3(0, 1.40f, 0.135f), new Vector3(0, 1.27f, 0.155f),
            new Vector3(0, 1.12f, 0.150f));
        foreach ((var side, var x) in new[] { ("L", -1), ("R", 1) })
        {
            // A right-angle turn of the arm direction gives the way the cloth hangs. It is scaled
            // to 0.18 here, as the sleeve is fairly narrow.
            Vector3 middle = Vector3.Lerp(build.Elbow, build.Wrist, 0.7f), hang = new Vector3(build.ArmWay.Y, -build.ArmWay.X, 0) * 0.18f;
            skeleton.Hang("Sleeve_" + side, "Forearm_" + side, 0.35f, 0.14f, false, middle with { X = middle.X * x },
                (middle + hang) with { X = (middle + hang).X * x });
        }

        using var sheet = new Wardrobe(Palette.Cream);
        // These tones are shared on purpose. Robe, sleeves and skirt use the same two browns, and
        // the face, neck and neckline the same skin colour, so no seam shows where the parts meet.
        Vector4 robeTop = Palette.Hex(0xB0703C), robeLow = Palette.Hex(0x8A4F33), skinTone = Palette.Hex(0xE6B890);
        var look = new Face
        {
            Skin = skinTone, Eye = Palette.Hex(0x5A4A3A), Hair = Palette.HairWhite, EyeSize = 0.78f, EyeOpen = 0.62f,
            EyeTilt = -0.006f, Brow = 0.022f, Lashes = 0.05f, Rouge = 0.5f, Lips = Palette.Hex(0xB87060), Age = 0.8f
        };
        var face = sheet.Piece(0, 0, 480, 480, b => look.Paint(b, 0.505f));
        var hair = sheet.Piece(480, 0, 224, 480, b => b.Wash((0, Palette.Hex(0xF6F2EA)), (0.6f, Palette.Hex(0xE4DED4)),
            (1, Palette.Hex(0xC9C2BC))).Strands(Vector4.One, Palette.Hex(0xA9A2A0), 3, 0.12f));
        var skin = sheet.Piece(704, 0, 64, 240, b => b.Wash((0, skinTone), (0.6f, skinTone),
            (1, Palette.Mix(skinTone, Palette.SkinShade, 0.7f))));
        var wood = sheet.Piece(768, 0, 64, 240, b => b.Wash((0, Palette.Hex(0x8A6040)), (1, Palette.Hex(0x5E3F2C))).Folds(3, 0.25f, 2));
        // The glow and the metal are each 120 high and share one column of the sheet, with the
        // metal starting at 120. Neither can grow without running into the other.
        var glow = sheet.Piece(832, 0, 96, 120, b => b.Wash((0, Palette.Hex(0xFFE9A8)), (0.5f, Palette.LanternGlow),
            (1, Palette.Hex(0xF08A3C))));
        var metal = sheet.Piece(832, 120, 96, 120, b => b.Wash((0, Palette.Gold), (1, Palette.Hex(0x8A5A2A))));
        var collar = sheet.Piece(928, 0, 96, 480, b => b.Wash((0, Palette.Cream), (1, Palette.Cream)).Stripe(0, 0.15f,
            Palette.LeatherDark).Stripe(0.85f, 1, Palette.LeatherDark));
        // Twelve thin rings suggest plaited straw. They start every 1/12, about 0.083, and are
        // 0.014 thick; the last covers 0.917 to 0.931 and stays within the patch. The wash must
        // come first, or it would paint over them.
        var straw = sheet.Piece(704, 240, 224, 240, b =>
        {
            b.Wash((0, Palette.Hex(0xF0D591)), (1, Palette.Hex(0xC79A55)));
            for (var i = 0; i < 12; i++) b.Band(i / 12f, i / 12f + 0.014f, Palette.Hex(0x9C7038).Fade(0.7f));
            b.Folds(40, 0.16f, 3, -0.2f);
        });
        // The cream neckline is larger than the skin-coloured one painted after it, so a cream rim
        // is left at the throat.
        var robe = sheet.Piece(0, 480, 512, 200, b => b.Wash((0, robeTop), (1, robeLow)).Folds(12, 0.2f, 5).Neckline(0.42f, 0.25f,
            Palette.Cream).Neckline(0.26f, 0.17f, skinTone));
        var sleeve = sheet.Piece(512, 480, 512, 200, b => b.Wash((0, robeTop), (1, robeLow)).Folds(10, 0.24f, 6).Hem(0.92f, 0.10f,
            Palette.Cream, Palette.LeatherDark));
        var skirt = sheet.Piece(0, 680, 560, 344, b => b.Wash((0, robeTop), (0.6f, robeLow), (1, Palette.Hex(0x6A3B2C))).Folds(16, 0.28f,
            7, -0.3f).Clouds(0.84f, 14, 0.04f, Palette.GoldLight.Fade(0.5f), 0.005f).Hem(0.945f, 0.045f, Palette.Cream,
            Palette.LeatherDark));
        var vest = sheet.Piece(560, 680, 464, 200, b => b.Wash((0, Palette.Hex(0x5B6B5A)), (1, Palette.Hex(0x3F4F48))).Folds(12, 0.22f,
            8).Hem(0.93f, 0.08f, Palette.Hex(0x8FA08A), Palette.LeatherDark));
        var boots = sheet.Piece(560, 880, 200, 144, b => b.Wash((0, Palette.Cream), (0.5f, Palette.Cream), (1, Palette.Ochre)).Folds(6,
            0.2f, 4));
        var shoes = sheet.Piece(760, 880, 120, 144, b => b.Wash((0, Palette.LeatherDark), (1, Palette.Leather)));
        var rope = sheet.Piece(880, 880, 144, 144, b => b.Wash((0, Palette.Hex(0x4A5A78)), (1, Palette.Hex(0x35425E))).Band(0.1f, 0.16f,
            Palette.GoldLight).Band(0.84f, 0.9f, Palette.GoldLight));

        // The head proportions are set before any part is made, because hat, beard and ears have
        // to fit the same head.
        var t = new Tailor(skeleton, build) { HeadSize = 1.03f, Jaw = 1.12f };
        t.Head(face);
        t.Neck(skin, 0.042f);
        // Uses a strip at the top of the skin patch, where the wash is still plain skin colour.
        // The whole patch would bring its darker lower end onto the ears.
        t.Ears(new Patch(skin.Left, skin.Top, skin.Right, skin.Top + 0.05f));
        Beard(t, hair);
        t.StrawHat(straw, 0.085f);

        // The ring centres move from z = 0 at the hips to 0.026 at the neck, which bends the trunk
        // forward. The rings run from top to bottom, and the broadest has a half-width of 0.153 at
        // height 1.27.
        t.Torso(robe,
        [
            new Ring(new(0, 1.362f, 0.026f), 0.050f, 0.050f, 0), new Ring(new(0, 1.345f, 0.024f), 0.080f, 0.060f, 0),
                new Ring(new(0, 1.32f, 0.020f), 0.135f, 0.074f, 0, 2.2f), new Ring(new(0, 1.27f, 0.018f), 0.153f, 0.095f, 0, 2.2f),
            new Ring(new(0, 1.20f, 0.014f), 0.146f, 0.106f, 0), new Ring(new(0, 1.11f, 0.012f), 0.138f, 0.110f, 0),
                new Ring(new(0, 1.02f, 0.006f), 0.136f, 0.110f, 0), new Ring(new(0, 0.92f, 0), 0.142f, 0.112f, 0),
        ]);
        t.Band(collar, 0.05f, 0.008f, (0.0f, 1.368f), (0.16f, 1.358f), (0.30f, 1.33f), (0.42f, 1.25f), (0.52f, 1.14f), (0.58f, 1.05f));
        // The mirror image of the previous band, with u replaced by 1 - u. Its larger offset,
        // 0.013 against 0.008, puts it on top where the two cross at the front.
        t.Band(collar, 0.05f, 0.013f, (1.0f, 1.368f), (0.84f, 1.358f), (0.70f, 1.33f), (0.58f, 1.25f), (0.48f, 1.14f), (0.42f, 1.05f));
        t.Sleeve(sleeve, [(-0.12f, 0.012f, 0), (-0.06f, 0.038f, 0), (0.04f, 0.052f, 0), (0.3f, 0.052f, 0.003f), (0.55f, 0.056f, 0.016f),
            (0.8f, 0.064f, 0.05f), (0.97f, 0.068f, 0.066f)], lined: true);
        t.Hands(skin, 1.05f);
        t.Legs(boots, 0.07f, 0.06f, 0.052f, 0.048f, 0.2f);
        t.Boots(boots, shoes, 0.5f, 0.05f, 0.002f, 0.98f);
        // This skirt goes all the way round, from 0 to 1, so there is no opening to fill with a
        // second panel as there would be with an open robe.
        t.Skirt(skirt, [(1.02f, 1.02f, 0.138f, 0.112f), (0.90f, 0.90f, 0.160f, 0.130f), (0.56f, 0.56f, 0.206f, 0.180f),
            (0.15f, 0.18f, 0.240f, 0.226f)], 0, 1, 10, 0.04f, sides: 22, lining: 0.5f);
        // The vest runs from 0.60 round the back to 1.40 and leaves the front fifth open. At each
        // height it has to be wider than the robe skirt beneath: at 0.90 its half-width is 0.168
        // against 0.160. Otherwise the robe would poke through.
        t.Skirt(vest, [(1.04f, 1.04f, 0.142f, 0.116f), (0.90f, 0.90f, 0.168f, 0.138f), (0.66f, 0.68f, 0.204f, 0.178f)], 0.60f, 1.40f, 10,
            0.03f, sides: 16, rows: 3, lining: 0.6f);
        // The rope spans 1.055 to 0.985 and hides the upper edges of the skirt at 1.02 and the
        // vest at 1.04.
        t.Belt(rope, 1.055f, 0.985f, 0.014f);
        Staff(t, build, wood, glow, metal);

        var model = new Model("lantern_keeper") { Skeleton = skeleton };
        model.Surfaces.Add(t.Body);
        // The file name here and the key in Pictures must stay identical for the paint to find its
        // image.
        model.Paints.Add(new Paint("body", "lantern_keeper.png") { Extras = { ["shader"] = "Custom/ShaderForNPC" } });
        model.Pictures["lantern_keeper.png"] = sheet.Png();
        // Clips is an iterator, so its poses and clips are created while AddRange walks through
        // it. The skeleton must already be complete by then.
        model.Clips.AddRange(Clips(skeleton));
        return model;
    }

    /// <summary>
    /// Adds the hair of head and face in layers. Locks that hang free follow the beard joints,
    /// while those lying on the face follow the head alone and stay still when the beard swings.
    /// </summary>
    static void Beard(Tailor t, Patch hair)
    {
        Func<Vector3, SkinWeights> beard = t.Along("Head", "Beard_1", "Beard_2"), head = t.Only("Head");
        Vector3 H(float u, float height, float off) => t.OnHead(u, height, off);
        // The hairline rises from 0.03 at the back to 0.17 at the front. At the side, u = 0.25,
        // the curve gives about 0.47, so the height there is about 0.095.
        t.Scalp(hair, u => float.Lerp(0.03f, 0.17f, MathF.Pow(0.5f - 0.5f * MathF.Cos(u * MathF.Tau), 1.1f)), 0.010f);
        // The first two points lie on the chin and the others hang freely in front of the chest.
        // The lock is therefore rooted in the face and still long enough to sway.
        t.Lock(beard, hair, 0.040f, 0.020f, Vector3.UnitZ, [H(0.5f, 0.030f, 0.002f), H(0.5f, 0.004f, 0.016f), new(0, 1.30f, 0.160f),
            new(0, 1.10f, 0.150f)], steps: 7, fullest: 0.4f);
        // Described for one side and mirrored by the both flag. The pair fills out the beard
        // beside the central lock and ends higher, at 1.17 instead of 1.10, so the beard tapers.
        t.Lock(beard, hair, 0.026f, 0.014f, new Vector3(0.4f, 0, 1), [H(0.60f, 0.045f, 0.002f), H(0.585f, 0.012f, 0.012f),
            new(0.034f, 1.31f, 0.150f), new(0.022f, 1.17f, 0.150f)], both: true, fullest: 0.4f);
        t.Lock(head, hair, 0.020f, 0.010f, new Vector3(1, 0, 0.4f), [H(0.70f, 0.085f, 0.002f), H(0.665f, 0.045f, 0.008f),
            H(0.63f, 0.012f, 0.012f), H(0.61f, 0.004f, 0.006f) + new Vector3(0, -0.03f, 0)], both: true, fullest: 0.5f);
        // Starts at 0.505, almost on the centre line, so this lock and its mirror image nearly
        // meet in the middle.
        t.Lock(head, hair, 0.011f, 0.008f, Vector3.UnitZ, [H(0.505f, 0.066f, 0.006f), H(0.545f, 0.060f, 0.012f), H(0.585f, 0.040f, 0.012f),
            H(0.60f, 0.012f, 0.018f)], both: true);
        // Starts at 0.535 and so leaves a gap between the two sides.
        t.Lock(head, hair, 0.0075f, 0.006f, Vector3.UnitZ, [H(0.535f, 0.124f, 0.004f), H(0.575f, 0.131f, 0.009f), H(0.625f, 0.122f, 0.010f),
            H(0.65f, 0.098f, 0.012f)], both: true);
    }

    /// <summary>Adds the staff. In the rest pose, objects in the hand point forward, so the staff's upward direction is +z here.</summary>
    static void Staff(Tailor t, Build build, Patch wood, Patch glow, Patch metal) => t.Piece(t.Only("Hand_R"), 45, s =>
    {
        Vector3 palm = build.Palm, side = new(1, 0, 0);
        // Translates staff directions into the rest pose: up is +z and out is -y, both measured
        // from the palm. P(0.93, 0.05), for example, is 0.93 forward of the palm and 0.05 below
        // it.
        Vector3 P(float up, float out_ = 0, float across = 0) => palm + new Vector3(0, 0, up) + side * across + new Vector3(0, -out_, 0);
        // The points run from the foot at -0.90 to the top at 0.95, then curve outward and down to
        // 0.90 to form the crook. The last value falls from 1 to 0, so the dark lower end of the
        // wood patch lands at the foot.
        s.Pipe(6, [(P(-0.90f), 0.013f, 0.013f, 1), (P(-0.3f, 0.008f), 0.014f, 0.014f, 0.7f), (P(0.35f, -0.006f), 0.015f, 0.015f, 0.4f),
            (P(0.80f, 0.01f), 0.016f, 0.016f, 0.2f), (P(0.93f, 0.05f), 0.014f, 0.014f, 0.1f), (P(0.95f, 0.12f), 0.012f, 0.012f, 0.05f),
            (P(0.90f, 0.17f), 0.008f, 0.008f, 0)], Vector3.UnitY, wood, closeStart: true, closeEnd: true);
        // Just short of the crook's tip at (0.90, 0.17), so the lantern appears to hang from the
        // wood.
        var hook = P(0.89f, 0.165f);
        // Makes a round section of the lantern between two distances below the hook, with radius a
        // at the top and b at the bottom. Down along the staff is -z here, hence the subtraction.
        void Turned(float top, float bottom, float a, float b, Patch patch, bool capTop, bool capLow) => s.Pipe(8,
            [(hook - Vector3.UnitZ * top, a, a, 0), (hook - Vector3.UnitZ * bottom, b, b, 1)], Vector3.UnitY, patch, closeStart: capTop,
            closeEnd: capLow);
        // The sections stack from 0 to 0.192 below the hook. The wire ends at 0.045, slightly
        // inside the roof that begins at 0.040, so no gap shows. The glowing parts need no caps,
        // because the closed metal roof and base are wider than the glass where they touch it.
        Turned(0.0f, 0.045f, 0.003f, 0.003f, metal, false, false);
        Turned(0.040f, 0.070f, 0.018f, 0.066f, metal, true, true);
        Turned(0.070f, 0.115f, 0.046f, 0.058f, glow, false, false);
        Turned(0.115f, 0.175f, 0.058f, 0.044f, glow, false, false);
        Turned(0.175f, 0.192f, 0.050f, 0.038f, metal, true, true);
    });

    static IEnumerable<Clip> Clips(Skeleton skeleton)
    {
        // Hips, waist and chest lean forward by 3 + 4 + 3 = 10 degrees, and the head turns back by
        // 4 so that he does not stare at the ground. GripR points almost straight up, which holds
        // the staff upright. Every other pose below copies this one and replaces just the values
        // it lists.
        Pose stand = new()
        {
            HandR = (0.28f, -0.52f, 0.52f), ElbowR = (0.7f, -0.5f, -0.5f), GripR = (0.02f, 1, 0.04f), HandL = (-0.02f, -0.72f, 0.34f),
            ElbowL = (0.9f, 0, -0.6f), GripL = (-0.5f, 0.5f, 0.6f),
            FootR = (0.03f, 0, 0.04f), FootL = (0.03f, 0, -0.06f), FootTurnR = (0, 18, 0), FootTurnL = (0, 20, 0), Hips = (0, -0.025f, 0),
            HipsTurn = (3, 0, 0), Waist = (4, 0, 0), Chest = (3, 0, 0), Head = (-4, 0, 0),
        };
        var moves = new Moves(skeleton, stand);
        Pose breath = new(stand)
        {
            Hips = (0.008f, -0.032f, 0), Chest = (0, 0, 0), Head = (-1, 4, 1), ClavicleL = (0, 3, 0),
            ClavicleR = (0, 3, 0)
        };
        // A looping clip has to end on the pose it began with, otherwise it would jump at the
        // seam.
        yield return moves.Keys("idle", true, (0, stand), (1.9f, breath), (3.8f, stand));
        Pose stroke = new(stand) { HandL = (-0.32f, -0.28f, 0.46f), GripL = (0.3f, 0.8f, 0.4f), Head = (-8, -6, 3) };
        // The left hand goes down from -0.28 to -0.45 and back, twice, which reads as stroking the
        // beard. It plays once and returns to the standing pose.
        yield return moves.Keys("idle_look", false, (0, stand), (0.7f, stroke), (1.2f, new(stroke) { HandL = (-0.30f, -0.45f, 0.46f) }),
            (1.7f, stroke), (2.2f, new(stroke) { HandL = (-0.30f, -0.45f, 0.46f) }), (3.0f, stand));
        Pose point = new(stand)
        {
            HandL = (0.30f, -0.18f, 0.72f), ElbowL = (0.6f, -1, 0), GripL = (-0.3f, 1, 0.1f), Chest = (0, -8, 0),
            Head = (-6, 4, 0)
        };
        // Two variations of the pointing pose move the hand outward and then inward, while the
        // head turns the opposite way each time, so that the talk does not look stiff.
        yield return moves.Keys("talk", true, (0, stand), (0.6f, point),
            (1.0f, new(point) { HandL = (0.42f, -0.25f, 0.62f), Head = (2, -4, -3) }),
            (1.5f, new(point) { HandL = (0.1f, -0.3f, 0.66f), Head = (-4, 6, 2) }), (2.4f, stand));
        yield return moves.Walk("walk", new Gait
        {
            Speed = 1.1f, Cycle = 0.9f, Ground = 0.6f, Lift = 0.06f, Bob = 0.012f, Crouch = 0.05f,
            Lean = 7, Sway = 3, ArmSwing = 0.1f, ArmBend = 0, HeelKick = 5
        });
        // Compared with the walk, Speed rises from 1.1 to 2.6 while Cycle falls from 0.9 to 0.6.
        // The distance per cycle thus grows from 0.99 to 1.56, and the feet lift higher to match.
        yield return moves.Walk("run", new Gait
        {
            Speed = 2.6f, Cycle = 0.6f, Ground = 0.38f, Lift = 0.16f, Bob = 0.025f, Crouch = 0.07f,
            Lean = 11, Sway = 5, ArmSwing = 0.14f, ArmBend = 0.05f, HeelKick = 20
        });
        // The reactions to blows are shared with other figures. They are given this standing pose
        // for both arguments, so that they fit his other clips.
        foreach (var clip in HeroMoves.Struck(moves, stand, stand)) yield return clip;
    }
}
