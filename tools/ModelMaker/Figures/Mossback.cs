/*
 * Builds four kinds of Mossback from one body of overlapping stones. The private Make does the
 * shared work: skeleton, rock texture, stones, glowing marks and overgrowth, with the Look
 * supplying the colours that differ. MakeGreat adds physics components for the two large kinds,
 * and just the ordinary Mossback gets clips. The random numbers come from fixed seeds, so the
 * kinds share one shape, and changing the number or order of draws alters everything drawn
 * afterwards.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>The Mossbacks, monsters of stone overgrown with moss. Each has a young maple growing on its back.</summary>
public static class Mossback
{
    /// <summary>The colours of one kind of Mossback.</summary>
    sealed record Look(uint Stone, uint Clay, uint Moss, uint DeepMoss, uint Leaf, uint DeepLeaf, uint Ember, uint Heart);

    /// <summary>
    /// The colours are passed by position, in the order of the record: two for stone, two for moss,
    /// two for leaves, then the eyes and the chest. All are uint, so swapping two of them still
    /// compiles and simply colours the wrong part.
    /// </summary>
    static readonly Look guardian = new(0x8E8892, 0xB5A48E, 0x7FA046, 0x5E8A3E, 0xF2B04C, 0xB9512F, 0xFFD27A, 0xFFB458),
        // The spitter has been turned violet by spores and has a green glow.
        spitter = new(0x7C6C92, 0xA48AA8, 0xC8C860, 0x8CA03C, 0xD8F070, 0x78A83C, 0xC8FF70, 0x9CF048),
        // The elder is older than the road and as dark as basalt, with fire in its cracks.
        elder = new(0x5A5460, 0x7C6658, 0x4E7848, 0x345A3C, 0xFF7840, 0xA02828, 0xFF8040, 0xFF5028),
        // The warden is as pale as the moon, with a cold glow.
        warden = new(0x66749A, 0x8A94B4, 0x6FA8B8, 0x3E6A8C, 0xC8DCFF, 0x6A74C8, 0xA8E4FF, 0x70C8FF);

    public static Model Make()
    {
        var model = Make("mossback", guardian);
        // The Skeleton property may be null in general, but the shared Make has always set it by
        // this point.
        model.Clips.AddRange(Clips(model.Skeleton!));
        return model;
    }

    /// <summary>Makes the spitter, which uses the animations of the ordinary Mossback.</summary>
    public static Model MakeSpitter() => Make("mossback_spitter", spitter);

    /// <summary>
    /// Makes the elder. It is a boss, so the killing blow throws it through the air. This requires a physics body, with a single box for the whole
    /// model.
    /// </summary>
    public static Model MakeElder() => MakeGreat("mossback_elder", elder);

    /// <summary>
    /// Like the elder, it has the body and box on its root bone and receives no clips here.
    /// </summary>
    public static Model MakeWarden() => MakeGreat("mossback_warden", warden);

    static Model MakeGreat(string name, Look look)
    {
        var model = Make(name, look);
        // The box is measured from the Bip001 bone and reaches from 0.9 below it to 1.1 above. The
        // body begins as kinematic and the box as disabled, so both have to be switched over
        // before the figure can be thrown.
        model.Skeleton!.Components["Bip001"] =
        [
            new JsonObject { ["type"] = "Body", ["kinematic"] = true },
            new JsonObject { ["type"] = "BoxCollider", ["enabled"] = false, ["center"] = new JsonArray(0, 0.1f, 0.04f), ["size"] = new JsonArray(1.2f, 2f, 0.7f) },
        ];
        return model;
    }

    /// <summary>
    /// Creates the complete figure apart from clips and physics. The look affects vertex colours
    /// alone; the texture is painted the same way for every kind and stored under the name of the
    /// model.
    /// </summary>
    static Model Make(string name, Look look)
    {
        // A broad, stooping body: the shoulders are 0.46 from the centre but the hips just 0.20.
        // The stones below are placed partly by these points and partly by fixed coordinates, so a
        // change here moves the limbs but leaves chest, head and trunk stones where they are.
        var build = new Build
        {
            Hip = new(0.20f, 0.80f, 0), Knee = new(0.24f, 0.42f, 0.02f), Ankle = new(0.26f, 0.14f, -0.02f), Toe = new(0.27f, 0.05f, 0.16f),
            Pelvis = 0.92f, Waist = 1.08f, Chest = 1.38f, Neck = 1.66f, Head = 1.70f, Collar = new(0.12f, 1.62f, 0.06f),
            Shoulder = new(0.46f, 1.62f, 0.06f),
            UpperArm = 0.46f, Forearm = 0.46f, ArmSpread = 30, Top = 2.2f, Hunch = 0.16f,
        };
        var skeleton = build.Skeleton();
        // Gives the little tree its own joints above the chest. Overgrowth skins the trunk and
        // leaves to Sapling_1 and Sapling_2.
        skeleton.Hang("Sapling", "Chest", 0.75f, 0.06f, false, new Vector3(-0.16f, 1.86f, -0.16f), new Vector3(-0.20f, 2.16f, -0.22f),
            new Vector3(-0.22f, 2.46f, -0.24f));

        using var sheet = new Wardrobe(Palette.Rock);
        var dice = new Dice(77);
        var rock = sheet.Piece(0, 0, 512, 512, b =>
        {
            // The rock is painted almost white, because the stones get their real colour from
            // their vertices. A darker base would dull every kind.
            b.Wash((0, Palette.Hex(0xF4F0EA)), (1, Palette.Hex(0xD8D4D2)));
            for (var i = 0; i < 900; i++)
            {
                float x = dice.Next(), y = dice.Next(), r = dice.Between(0.006f, 0.045f);
                // Half of the blotches are white and half grey, each at 0.22 strength, so the 900
                // overlapping spots add up to a soft grain. Brushes are disposed within the loop,
                // otherwise they would pile up.
                using var paint = Brush.Soft((dice.Next() < 0.5f ? Vector4.One : Palette.Hex(0x9A94A0)).Fade(0.22f), x, y, r);
                b.Canvas.DrawCircle(x, y, r, paint);
            }
            for (var i = 0; i < 26; i++)
            {
                using var crack = Brush.Line(Palette.Hex(0x6A6470).Fade(0.5f), dice.Between(0.003f, 0.007f));
                float x = dice.Next(), y = dice.Next();
                // Each crack consists of four short lines, each starting where the last one ended.
                // It wanders up to 0.06 to either side but always moves on by at least 0.01 in y,
                // so it never doubles back.
                for (var k = 0; k < 4; k++)
                {
                    float nx = x + dice.Between(-0.06f, 0.06f), ny = y + dice.Between(0.01f, 0.06f);
                    b.Canvas.DrawLine(x, y, nx, ny, crack);
                    (x, y) = (nx, ny);
                }
            }
        });
        // Plain white leaves the vertex colour unchanged. It is used for whatever should be
        // smooth: eyes, chest marks, wood, leaves and mushrooms.
        var white = sheet.Piece(512, 0, 64, 64, b => b.Wash((0, Vector4.One), (1, Vector4.One)));

        var t = new Tailor(skeleton, build);
        // Adds one lumpy stone that follows a single bone. It never bends, so neighbouring stones
        // must overlap enough to cover the joint between them. With both set, a right-hand stone
        // also gets its mirror image on the left.
        void Stone(string bone, Vector3 at, Vector3 size, uint seed, int finer = 1, bool both = false, float moss = 0.5f,
            float rough = 0.22f, float warm = 0.4f) => t.Piece(t.Only(bone), 28, s =>
        {
            var stone = Palette.Mix(Palette.Hex(look.Stone), Palette.Hex(look.Clay), warm);
            // The noise swells or shrinks the ball along each direction d; a roughness of 0.22
            // allows radii from about 0.78 to 1.22. The seed also shifts the sampling point, so
            // stones of the same size still get different shapes.
            s.Ball(at, size, finer, d => 1 + rough * Noise.At(d * 1.7f + new Vector3(seed * 3.1f), seed), d =>
            {
                // Moss grows on surfaces that face up, and the noise frays its edge. Leaving noise
                // aside, a moss value of 0.5 starts at d.Y = 0.37 and is full at 0.70. At 1.2 it
                // starts already at 0.02, while at -0.5 even the very top is just 39% green.
                var green = Math.Clamp((d.Y - 0.62f + moss * 0.5f) * 3 + Noise.At(d * 3, seed + 9) * 0.8f, 0, 1);
                // Darkens the underside of the stone as if in shadow: the factor is 0.72 at the
                // bottom and reaches 1 from d.Y = 0.5 upwards. Moss is mixed in afterwards and is
                // not darkened.
                return Palette.Mix(stone.Shade(0.72f + 0.28f * Math.Clamp(d.Y * 0.8f + 0.6f, 0, 1)),
                    Palette.Mix(Palette.Hex(look.Moss), Palette.Hex(look.DeepMoss), Noise.At(d * 4, seed) * 0.5f + 0.5f), green);
            }, rock);
        }, both);

        Vector3 way = build.ArmWay, elbow = build.Elbow, wrist = build.Wrist;
        // Two mossy stones form the chest and the hump behind it. The larger is also made finer
        // than the rest, as its surface would otherwise look angular.
        Stone("Chest", new(0, 1.50f, -0.02f), new(0.50f, 0.40f, 0.38f), 1, 2, moss: 0.9f);
        Stone("Chest", new(0, 1.72f, -0.14f), new(0.36f, 0.22f, 0.28f), 2, 1, moss: 1.2f);
        Stone("Spine", new(0, 1.14f, 0.02f), new(0.33f, 0.26f, 0.27f), 3, 1, moss: 0.1f, warm: 0.8f);
        Stone("Bip001", new(0, 0.90f, 0), new(0.30f, 0.20f, 0.24f), 4, 1, moss: 0.2f);
        Stone("Head", new(0, 1.74f, 0.32f), new(0.185f, 0.19f, 0.19f), 5, 1, moss: 0.6f, rough: 0.12f, warm: 0.7f);
        // The lower jaw is a flat stone of its own, with the moss value turned negative to keep it
        // nearly bare. The flat stone after it forms the brow above the eyes.
        Stone("Head", new(0, 1.64f, 0.37f), new(0.15f, 0.075f, 0.14f), 6, 1, moss: -0.5f, rough: 0.12f, warm: 0.9f);
        Stone("Head", new(0, 1.835f, 0.41f), new(0.17f, 0.045f, 0.10f), 7, 1, moss: 0.9f, rough: 0.1f);
        // From here on, stones are placed along the arm by adding a distance in the arm's
        // direction to a joint, so they keep to the limb if its angle changes.
        Stone("UpperArm_R", build.Shoulder + new Vector3(0.05f, 0.05f, 0), new(0.25f, 0.23f, 0.24f), 8, 1, true, 1.1f);
        Stone("UpperArm_R", build.Shoulder + way * 0.30f, new(0.145f, 0.18f, 0.145f), 9, 1, true, 0.1f, warm: 0.8f);
        Stone("Forearm_R", elbow + way * 0.18f, new(0.20f, 0.27f, 0.20f), 10, 1, true, 0.5f);
        Stone("Forearm_R", elbow + way * 0.02f + new Vector3(0, 0, -0.06f), new(0.12f, 0.12f, 0.12f), 11, 0, true, 0.4f);
        Stone("Hand_R", wrist + way * 0.10f, new(0.17f, 0.16f, 0.19f), 12, 1, true, 0.2f);
        // Three fingers side by side, at z offsets 0.11, 0.01 and -0.09. Their seeds are 13, 14
        // and 15, so each has a shape of its own.
        for (var i = 0; i < 3; i++) Stone("Hand_R", wrist + way * 0.24f + new Vector3(-0.02f, 0, 0.11f - i * 0.10f),
            new(0.065f, 0.095f, 0.055f), (uint)(13 + i), 0, true, -0.5f, 0.1f, 0.8f);
        // The thumb sits 0.12 further in than the hand's axis and towards the front, apart from
        // the fingers.
        Stone("Hand_R", wrist + way * 0.12f + new Vector3(-0.12f, 0, 0.14f), new(0.06f, 0.09f, 0.06f), 17, 0, true, -0.5f, 0.1f, 0.8f);
        Stone("Thigh_R", Vector3.Lerp(build.Hip, build.Knee, 0.45f), new(0.17f, 0.24f, 0.18f), 18, 1, true, 0.2f, warm: 0.7f);
        Stone("Calf_R", Vector3.Lerp(build.Knee, build.Ankle, 0.5f), new(0.19f, 0.23f, 0.20f), 19, 1, true, 0.5f);
        Stone("Foot_R", build.Ankle + new Vector3(0, -0.045f, 0.06f), new(0.19f, 0.10f, 0.25f), 20, 1, true, 0.5f, 0.12f);

        // The eyes and the cracks in the chest glow.
        var ember = Palette.Hex(look.Ember);
        t.Piece(t.Only("Head"), 40, s =>
        {
            // The paint colour is set before the ball is added, because new vertices take the
            // current one. One eye is described and the other is its mirror image.
            s.Paint = ember;
            s.Ball(new(0.075f, 1.765f, 0.485f), new(0.040f, 0.022f, 0.022f), 1, patch: white);
        }, both: true);
        t.Piece(t.Only("Chest"), 40, s =>
        {
            s.Paint = Palette.Hex(look.Heart);
            (float, float)[] marks = [(-0.10f, 1.44f), (0, 1.50f), (0.10f, 1.44f), (0, 1.38f)];
            // Four spots in a diamond, just about level with the front of the chest stone, whose
            // centre of -0.02 plus depth of 0.38 gives 0.36. Moving them further back would bury
            // them.
            foreach ((var x, var y) in marks) s.Ball(new(x, y, 0.345f), new(0.034f, 0.036f, 0.022f), 0, patch: white);
        });
        // Has to come before Body is handed to the model, as it still adds pieces to the same
        // Tailor.
        Overgrowth(t, white, look);

        var model = new Model(name) { Skeleton = skeleton };
        model.Surfaces.Add(t.Body);
        model.Paints.Add(new Paint("body", name + ".png") { Extras = { ["shader"] = "Custom/ShaderForNPC" } });
        model.Pictures[name + ".png"] = sheet.Png();
        return model;
    }

    /// <summary>
    /// Adds the maple, grass and mushrooms. The tree follows its own joints and can sway, while
    /// grass and mushrooms are fixed to the stone they stand on.
    /// </summary>
    static void Overgrowth(Tailor t, Patch white, Look look)
    {
        var tree = t.Along("Chest", "Sapling_1", "Sapling_2");
        t.Piece(tree, 60, s =>
        {
            s.Paint = Palette.WoodDark;
            s.Pipe(5, [(new(-0.15f, 1.80f, -0.14f), 0.035f, 0.035f, 0), (new(-0.20f, 2.10f, -0.21f), 0.022f, 0.022f, 0.6f),
                (new(-0.22f, 2.36f, -0.24f), 0.010f, 0.010f, 1)], Vector3.UnitZ, white);
        });
        // A generator of its own keeps the grass independent of the rock texture, so repainting
        // the rock does not move the tufts.
        var dice = new Dice(5);
        // Four leaf clumps surround the tip of the trunk. Their position feeds into the noise,
        // which gives each another outline, and the colour changes from deep at the bottom to
        // bright at the top.
        foreach (var at in new[] { new Vector3(-0.22f, 2.40f, -0.24f), new(-0.06f, 2.26f, -0.16f), new(-0.36f, 2.24f, -0.26f),
            new(-0.20f, 2.24f, -0.38f) })
            t.Piece(tree, 30, s => s.Ball(at, new Vector3(0.17f, 0.12f, 0.16f), 1, d => 1 + 0.3f * Noise.At(d * 2.5f + at * 9),
                d => Palette.Mix(Palette.Hex(look.DeepLeaf), Palette.Hex(look.Leaf), d.Y * 0.5f + 0.5f), white));
        // Tufts of grass and mushrooms on the back.
        for (var i = 0; i < 9; i++)
        {
            float a = dice.Between(0, MathF.Tau), r = dice.Between(0.1f, 0.34f);
            // Spreads the tufts over a dome that falls away from its centre: the root is at about
            // 1.85 for r = 0.1 and at 1.76 for r = 0.34. Depth is squeezed to 0.6, as the back is
            // wider than it is deep.
            Vector3 root = new(MathF.Sin(a) * r, 1.86f - r * r * 0.9f, -0.10f + MathF.Cos(a) * r * 0.6f);
            t.Piece(t.Only("Chest"), 20, s =>
            {
                for (var k = 0; k < 5; k++)
                {
                    var turn = dice.Between(0, MathF.Tau);
                    // The blade leans in a random direction, and its base runs at a right angle to
                    // that, so the flat side faces the way it bends.
                    Vector3 lean = new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * dice.Between(0.04f, 0.09f),
                        side = new Vector3(MathF.Cos(turn), 0, -MathF.Sin(turn)) * 0.014f;
                    // The colour is changed between the base and the tip, so each blade fades from
                    // dark to fresh green.
                    s.Paint = Palette.GrassDeep;
                    int a1 = s.Add(root - side), b1 = s.Add(root + side);
                    s.Paint = Palette.LeafSpring;
                    var top = s.Add(root + lean + new Vector3(0, dice.Between(0.10f, 0.18f), 0));
                    // The same triangle is added in both directions, so the thin blade can be seen
                    // from the front and from behind.
                    s.Triangle(a1, b1, top);
                    s.Triangle(b1, a1, top);
                }
                // The vertices above were added without a texture position. This points the last
                // 15, which are 5 blades of 3 vertices, at the middle of the white patch. The
                // number must change along with the blades.
                for (var v = s.Vertices.Count - 15; v < s.Vertices.Count; v++) s.Vertices[v] = s.Vertices[v] with
                {
                    Uv = white.At(0.5f,
                    0.5f)
                };
            });
        }
        // The two mushrooms with x above 0.36 stand on the shoulder stone and move with the arm.
        // The third, at 0.33, stands on the chest.
        foreach (var at in new[] { new Vector3(0.40f, 1.90f, 0.04f), new(0.50f, 1.87f, -0.05f), new(0.33f, 1.86f, -0.10f) })
            t.Piece(at.X > 0.36f ? t.Only("UpperArm_R") : t.Only("Chest"), 50, s =>
            {
                s.Paint = Palette.Cream;
                s.Tube(5, [new Ring(at + new Vector3(0, 0.06f, 0), 0.012f, 0.012f, 0), new Ring(at - new Vector3(0, 0.04f, 0), 0.017f,
                    0.017f, 1)], white);
                s.Paint = Palette.Coral;
                // The cap reaches down to 0.052, just below the stem's top at 0.06, so the two
                // join without a gap. It is closed at both ends because its underside can be seen.
                s.Tube(7, [new Ring(at + new Vector3(0, 0.095f, 0), 0.012f, 0.012f, 0), new Ring(at + new Vector3(0, 0.080f, 0), 0.036f,
                    0.036f, 0.5f), new Ring(at + new Vector3(0, 0.052f, 0), 0.048f, 0.048f, 1)], white, closeTop: true, closeBottom: true);
            });
    }

    /// <summary>
    /// Creates the clips of the ordinary Mossback one after another. Poses are built by copying an
    /// earlier one and replacing some values, so a change to stand, lift or slam carries through to
    /// those derived from it.
    /// </summary>
    static IEnumerable<Clip> Clips(Skeleton skeleton)
    {
        Pose stand = new()
        {
            HandR = (0.22f, -0.90f, 0.20f), HandL = (0.22f, -0.92f, 0.14f), ElbowR = (0.8f, 0, -0.8f), ElbowL = (0.8f, 0, -0.8f),
            GripR = (-0.3f, 0, 1), GripL = (-0.3f, 0, 1),
            Hips = (0, -0.05f, 0), HipsTurn = (4, 0, 0), Waist = (4, 0, 0), Chest = (4, 0, 0), Head = (-6, 0, 0), FootTurnR = (0, 16, 0),
            FootTurnL = (0, 16, 0), FootR = (0.03f, 0, 0.05f), FootL = (0.03f, 0, -0.04f),
        };
        var moves = new Moves(skeleton, stand);
        Pose breath = new(stand)
        {
            Hips = (0, -0.08f, 0), Chest = (-1, 0, 0), Head = (0, 5, 0), HandR = (0.26f, -0.88f, 0.2f),
            HandL = (0.26f, -0.9f, 0.14f)
        };
        yield return moves.Keys("idle", true, (0, stand), (1.8f, breath), (3.6f, stand));
        yield return moves.Walk("walk", new Gait
        {
            Speed = 1.2f, Cycle = 0.9f, Ground = 0.6f, Lift = 0.16f, Bob = 0.03f, Crouch = 0.08f,
            Lean = 8, Sway = 9, ArmSwing = 0.2f, ArmBend = 0, HeelKick = 4, Apart = 0.02f
        });
        // Much more than a faster walk: the lean grows from 8 to 18, the crouch from 0.08 to 0.14,
        // and the steps lift nearly twice as high, which makes the heavy figure charge.
        yield return moves.Walk("run", new Gait
        {
            Speed = 3.6f, Cycle = 0.56f, Ground = 0.32f, Lift = 0.3f, Bob = 0.06f, Crouch = 0.14f,
            Lean = 18, Sway = 11, ArmSwing = 0.34f, ArmBend = 0.12f, HeelKick = 14, Apart = 0.02f
        });
        Pose lift = new(stand)
        {
            Hips = (0, 0, -0.08f), HipsTurn = (-6, 14, 0), Waist = (-10, 10, 0), Chest = (-12, 14, 0),
            Head = (10, -24, 0), HandR = (0.45f, 0.75f, -0.1f), ElbowR = (1, 0.2f, 0), GripR = (0, 0.2f, -1), FootL = (0.03f, 0, 0.22f)
        };
        Pose slam = new(stand)
        {
            Hips = (0, -0.30f, 0.16f), HipsTurn = (18, -14, 0), Waist = (20, -10, 0), Chest = (16, -12, 0),
            Head = (-30, 22, 0), HandR = (-0.05f, -0.70f, 0.72f), ElbowR = (1, 0, 0), GripR = (0, -0.6f, 0.8f), FootL = (0.05f, 0, 0.45f),
            FootR = (0.05f, 0, -0.2f)
        };
        // The raised arm is held from 0.42 to 0.55 as a warning, and the blow itself takes just
        // 0.13 seconds. The body then sinks a little further before it slowly straightens.
        yield return moves.Keys("attack_1", false, (0, stand), (0.42f, lift), (0.55f, lift), (0.68f, slam),
            (0.95f, new(slam) { Hips = (0, -0.32f, 0.16f) }), (1.4f, stand));
        Pose wide = new(stand)
        {
            HipsTurn = (4, 34, 0), Waist = (4, 22, 0), Chest = (4, 24, 0), Head = (-4, -50, 0),
            HandR = (0.85f, -0.1f, -0.3f), ElbowR = (0.4f, 0.4f, -1)
        };
        // The trunk swings from 34 + 22 + 24 = 80 degrees on one side to 76 on the other. The head
        // turns against it, from -50 to 52, so the gaze stays roughly on the target.
        Pose swing = new(stand)
        {
            Hips = (0, -0.14f, 0.1f), HipsTurn = (10, -34, 0), Waist = (8, -20, 0), Chest = (6, -22, 0),
            Head = (-10, 52, 0), HandR = (-0.2f, -0.35f, 0.9f), ElbowR = (1, 0, 0)
        };
        yield return moves.Keys("attack_2", false, (0, stand), (0.4f, wide), (0.6f, swing), (0.8f, swing), (1.25f, stand));
        // Copied from the one-armed lift, so its sideways twist has to be set back to zero
        // explicitly. The left hand then mirrors the right.
        Pose both = new(lift)
        {
            HipsTurn = (-8, 0, 0), Waist = (-14, 0, 0), Chest = (-14, 0, 0), Head = (8, 0, 0),
            HandR = (0.25f, 0.85f, 0), HandL = (0.25f, 0.85f, 0), ElbowL = (1, 0.2f, 0)
        };
        Pose quake = new(slam)
        {
            HipsTurn = (20, 0, 0), Waist = (22, 0, 0), Chest = (18, 0, 0), Head = (-34, 0, 0),
            HandR = (0.08f, -0.68f, 0.72f), HandL = (0.08f, -0.68f, 0.72f), ElbowL = (1, 0, 0)
        };
        yield return moves.Keys("spell", false, (0, stand), (0.6f, both), (0.85f, both), (1.0f, quake), (1.4f, quake), (2.0f, stand));
        // The shared reactions include a clip called dead. It is left out because the Mossback has
        // its own below, and two clips would otherwise bear the same name.
        foreach (var clip in HeroMoves.Struck(moves, stand, stand)) if (clip.Name != "dead") yield return clip;
        // The Mossback reels back from the blow and collapses into a heap of stones.
        Pose reel = new(stand)
        {
            Hips = (0, -0.12f, -0.12f), HipsTurn = (-14, 0, 4), Waist = (-14, 6, 0), Chest = (-16, 8, 0), Head = (-24, 8, 0),
            HandR = (0.75f, -0.35f, 0.45f), HandL = (0.8f, -0.2f, 0.5f), FootR = (0.08f, 0, -0.3f), FootL = (0.1f, 0, 0.05f)
        };
        Pose sit = new(reel)
        {
            Hips = (0, -0.70f, -0.35f), HipsTurn = (-38, 0, 6), Waist = (-6, 0, 0), Chest = (4, 0, 4), Head = (10, 6, 0),
            HandR = (0.8f, -0.5f, -0.2f), HandL = (0.8f, -0.5f, -0.2f), FootR = (0.2f, 0.06f, 0.15f), FootL = (0.25f, 0.04f, 0.2f)
        };
        // The hips tip back to -82 degrees, so the figure lies almost flat, with its feet turned
        // up.
        Pose heap = new(sit)
        {
            Hips = (0, -0.68f, -0.5f), HipsTurn = (-82, 4, 6), Waist = (-4, 0, 0), Chest = (-2, 0, 4), Head = (-8, 18, 0),
            HandR = (0.9f, -0.3f, 0.1f), HandL = (0.9f, -0.2f, 0.2f), FootR = (0.3f, 0.12f, 0.25f), FootL = (0.34f, 0.1f, 0.3f),
            FootTurnR = (-50, 20, 0), FootTurnL = (-55, 25, 0)
        };
        // The fall speeds through reel and sit and reaches the heap at 0.95. The hips then jump
        // from -0.68 to -0.63 and drop again by 1.2, a small bounce that gives the stones weight.
        // The last key holds the pose until 1.6.
        yield return moves.Keys("dead", false, (0, stand), (0.22f, reel), (0.62f, sit), (0.95f, heap),
            (1.05f, new(heap) { Hips = (0, -0.63f, -0.5f) }), (1.2f, heap), (1.6f, heap));
    }
}
