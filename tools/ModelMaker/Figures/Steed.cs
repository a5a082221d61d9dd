/*
 * Builds the complete model of each mount in code: a skeleton, one texture sheet, skinned surfaces
 * and, for the white horse only, animation clips. Make creates the bones, draws the patches of the
 * sheet, hands both to a Maker, and then collects the surfaces, paints and picture. Maker adds its
 * parts through Piece, which sets the skin weights, builds the shape and mirrors it where asked. A
 * Look supplies the colours and the two switches that set the animals apart. Positions are in
 * metres in the rest pose, with y up, z towards the head and positive x on the right.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>
/// The mounts: a white horse from the lake, a stag that carries lanterns, and a black horse with a mane like embers. They share the same body shape
/// and saddle.
/// </summary>
public static class Steed
{
    /// <summary>The height of the saddle, and the radius of the body below it, in metres.</summary>
    public const float Seat = 1.37f, Barrel = 0.25f;

    /// <summary>
    /// Colours are written as 0xRRGGBB. Coat fades into Shade at the belly and throat, and into
    /// Points at the lower legs and muzzle.
    /// </summary>
    sealed record Look(uint Coat, uint Shade, uint Points, uint Mane, uint ManeTip, uint Cloth, uint ClothTrim)
    {
        /// <summary>
        /// Selects the antlers, the slimmer head and neck, the spotted back, the short tail and the
        /// chest ruff in place of a mane.
        /// </summary>
        public bool IsStag { get; init; }
        /// <summary>
        /// Decides whether Make adds the Light surface to the model. A stag needs it too, because
        /// the lanterns on its antlers are built on that surface.
        /// </summary>
        public bool Glows { get; init; }
    }

    static readonly Look mist = new(0xF2EEE6, 0xC9C6D2, 0x8E8A98, 0xDDE6EA, 0x8FB8C8, 0x2F8F8B, 0xF6D27A),
        stag = new(0xC9935A, 0xF0DDBA, 0x5E4030, 0x8A5C3A, 0xE8D0A4, 0xA83D3D, 0xF6D27A) { IsStag = true, Glows = true },
        ember = new(0x3A3440, 0x5A5062, 0x221E28, 0x8A2F2C, 0xFF9A4A, 0x34406F, 0xD9A441) { Glows = true };

    public static Model MakeHorse() => Make("mount_mist", mist, moves: true);

    // The stag and the black horse use the animations of the white horse.
    public static Model MakeStag() => Make("mount_stag", stag, moves: false);
    public static Model MakeEmber() => Make("mount_ember", ember, moves: false);

    /// <summary>
    /// Creates the one skeleton that all three mounts share, which is what lets them use the same
    /// clips. A parent has to be added before its children, because Add looks it up by name and
    /// throws if it is missing.
    /// </summary>
    static Skeleton Bones()
    {
        var s = new Skeleton();
        s.Add("Bip001", null, new Vector3(0, 1.12f, 0));
        // Riders are attached to this bone by the point on the ground between their feet, so it is at ground level. Their clips lift them into the
        // saddle.
        s.Add("bone_guadian", "Bip001", Vector3.Zero);
        s.Add("Chest", "Bip001", new Vector3(0, 1.16f, 0.28f));
        s.Add("Neck_1", "Chest", new Vector3(0, 1.26f, 0.52f));
        s.Add("Neck_2", "Neck_1", new Vector3(0, 1.54f, 0.74f));
        s.Add("Head", "Neck_2", new Vector3(0, 1.80f, 0.88f));
        s.Add("Rump", "Bip001", new Vector3(0, 1.16f, -0.32f));
        s.Add("Tail_1", "Rump", new Vector3(0, 1.27f, -0.78f));
        s.Add("Tail_2", "Tail_1", new Vector3(0, 1.05f, -0.90f));
        s.Add("Tail_3", "Tail_2", new Vector3(0, 0.80f, -0.93f));
        // The suffixes _L and _R matter: Skeleton.Mirrored swaps them to find the opposite bone
        // when a part built on the right is copied to the left.
        foreach (var (side, x) in new[] { ("L", -1f), ("R", 1f) })
        {
            s.Add("Fore_" + side, "Chest", new Vector3(0.13f * x, 1.06f, 0.44f));
            s.Add("ForeKnee_" + side, "Fore_" + side, new Vector3(0.145f * x, 0.55f, 0.47f));
            s.Add("ForeHoof_" + side, "ForeKnee_" + side, new Vector3(0.145f * x, 0.13f, 0.44f));
            s.Add("Hind_" + side, "Rump", new Vector3(0.13f * x, 1.04f, -0.48f));
            s.Add("HindKnee_" + side, "Hind_" + side, new Vector3(0.15f * x, 0.57f, -0.68f));
            s.Add("HindHoof_" + side, "HindKnee_" + side, new Vector3(0.15f * x, 0.13f, -0.62f));
        }
        // These points have no parent, so they stay in place while the clips move the body.
        s.Add("DamagePos", null, new Vector3(0, 2.3f, 0));
        s.Add("HitPos", null, new Vector3(0, 1.2f, 0));
        s.Add("SkillEffectPos0", null, new Vector3(0, 2.2f, 0));
        s.Add("SkillEffectPos2", null, Vector3.Zero);
        return s;
    }

    static Model Make(string name, Look look, bool moves)
    {
        var model = new Model(name) { Skeleton = Bones() };
        // The patches are given as left, top, width and height and must not overlap. Coat, hair
        // and plain stay white or nearly so, because their colour comes from the Look through
        // Maker, while cloth and leather are drawn in their final colours.
        using var sheet = new Wardrobe(Palette.Ivory);
        var coat = sheet.Piece(0, 0, 512, 512, b =>
        {
            b.Wash((0, Vector4.One), (1, Palette.Hex(0xEFEAF0)));
            var dice = new Dice(31);
            // Positions and sizes are fractions of the patch, so a spot has a radius of 2 to 7
            // percent of its width. At an opacity of 0.16 the spots only vary the coat slightly,
            // whatever its colour.
            for (var i = 0; i < 160; i++)
            {
                float x = dice.Next(), y = dice.Next(), size = dice.Between(0.02f, 0.07f);
                using var dapple = Brush.Soft(Palette.Hex(dice.Next() < 0.5f ? 0xFFFFFFu : 0xB4A8B8u).Fade(0.16f), x, y, size);
                b.Canvas.DrawCircle(x, y, size, dapple);
            }
        });
        var hair = sheet.Piece(512, 0, 256, 512, b => b.Wash((0, Vector4.One), (1, Palette.Hex(0xE4DEE8))).Strands(Vector4.One, Palette.Hex(0x9A90A4), 37));
        var plain = sheet.Piece(768, 0, 64, 64, b => b.Wash((0, Vector4.One), (1, Vector4.One)));
        var cloth = sheet.Piece(0, 512, 512, 256, b => b.Wash((0, Palette.Hex(look.Cloth)), (1, Palette.Hex(look.Cloth).Shade(0.8f)))
            .Clouds(0.3f, 7, 0.12f, Palette.Hex(look.ClothTrim).Fade(0.6f), 0.01f).Hem(0.88f, 0.08f, Palette.Ivory, Palette.Hex(look.ClothTrim))
            .Stripe(0, 0.03f, Palette.Hex(look.ClothTrim)).Stripe(0.97f, 1, Palette.Hex(look.ClothTrim)));
        var leather = sheet.Piece(512, 512, 256, 256, b => b.Wash((0, Palette.Hex(0x80523A)), (1, Palette.LeatherDark)).Band(0.44f, 0.5f, Palette.Gold));

        var maker = new Maker(model.Skeleton, look, coat, hair, plain);
        maker.Body();
        maker.Legs();
        maker.Head();
        maker.Hair();
        maker.Harness(cloth, leather);
        model.Surfaces.Add(maker.Skin);
        model.Paints.Add(new Paint("body", name + ".png") { Extras = { ["shader"] = "Custom/ShaderForNPC" } });
        // The glowing parts are a surface of their own because they need a different paint, but
        // they use the same picture as the body.
        if (look.Glows)
        {
            model.Surfaces.Add(maker.Light);
            model.Paints.Add(new Paint("light", name + ".png") { Glow = true });
        }
        // The sheet is disposed when the method ends, so the picture has to be taken from it
        // before that.
        model.Pictures[name + ".png"] = sheet.Png();
        if (moves) model.Clips.AddRange(new SteedMoves(model.Skeleton).All());
        return model;
    }

    /// <summary>Builds the parts of one animal.</summary>
    sealed class Maker(Skeleton skeleton, Look look, Patch coat, Patch hair, Patch plain)
    {
        /// <summary>
        /// The second direction is roughly at right angles to the rising neck and points up and
        /// backwards. Its length is about 1, so it can be multiplied by a distance.
        /// </summary>
        static readonly Vector3 ahead = Vector3.UnitZ, back = new(0, 0.7f, -0.7f);

        /// <summary>
        /// Rings from inside the trunk up to the head, with half the width, half the depth and the
        /// texture coordinate along the neck. Hair derives the line of the mane from the same
        /// rings, so the mane follows when they change.
        /// </summary>
        static readonly (Vector3 At, float Wide, float Deep, float V)[] neck =
        [
            (new(0, 1.10f, 0.34f), 0.155f, 0.27f, 0), (new(0, 1.25f, 0.50f), 0.130f, 0.245f, 0.2f), (new(0, 1.41f, 0.64f), 0.100f, 0.205f, 0.45f),
            (new(0, 1.56f, 0.755f), 0.082f, 0.172f, 0.65f), (new(0, 1.70f, 0.84f), 0.074f, 0.142f, 0.85f), (new(0, 1.81f, 0.89f), 0.062f, 0.110f, 1),
        ];

        public Surface Skin { get; } = new("body");

        /// <summary>The parts that glow.</summary>
        public Surface Light { get; } = new("light");

        Vector4 Coat => Palette.Hex(look.Coat);
        Vector4 Points => Palette.Hex(look.Points);

        /// <summary>Returns skin weights for the nearest of the given spans, with a smooth transition between them.</summary>
        Func<Vector3, SkinWeights> Near(params (string Bone, Vector3 To)[] spans)
        {
            // A span runs from the rest position of its bone to the given point. The bones are
            // looked up once here, not again for every point that gets weights.
            var all = spans.Select(s => (Bone: skeleton[s.Bone], From: skeleton.Bones[skeleton[s.Bone]].At, s.To)).ToArray();
            return p =>
            {
                var shares = all.Select(s =>
                {
                    var along = s.To - s.From;
                    // Finds the nearest point on the span, with the clamp keeping it between the
                    // two ends. A span must have a length, or this divides zero by zero.
                    var t = Math.Clamp(Vector3.Dot(p - s.From, along) / along.LengthSquared(), 0, 1);
                    // The fifth power makes the nearest bone dominate. At distances of 0.08 and
                    // 0.10 the shares are as 0.10 to 0.12 to the power of -5, or about 71 to 29
                    // percent. The added 0.02 softens the transition and avoids an infinite share
                    // on the span itself.
                    return (s.Bone, Share: MathF.Pow(Vector3.Distance(p, s.From + along * t) + 0.02f, -5));
                }).ToArray();
                var sum = shares.Sum(s => s.Share);
                return SkinWeights.Strongest(shares.Select(s => (s.Bone, s.Share / sum)));
            };
        }

        Vector3 At(string bone) => skeleton.Bones[skeleton[bone]].At;

        /// <summary>
        /// Adds one part to a surface and finishes only what was added since the mark. Lining comes
        /// before mirroring so that the copy is lined as well, and rounding comes last so that it
        /// covers both. Parts with both set are modelled on the right side. A shape may set Paint
        /// for itself, as it is reset to white afterwards and does not tint the next part.
        /// </summary>
        void Piece(Func<Vector3, SkinWeights> follow, float crease, Action<Surface> shape, bool both = false, Surface? on = null, bool lined = false)
        {
            var s = on ?? Skin;
            s.Follow = follow;
            var mark = s.Here();
            shape(s);
            if (lined) s.Line(mark);
            if (both) s.Mirror(mark, skeleton.Mirrored);
            s.Round(crease, mark);
            s.Paint = Vector4.One;
        }

        public void Body()
        {
            // Harness repeats these three spans so that the blanket and straps bend with the
            // trunk. Change them together.
            var trunk = Near(("Rump", new(0, 1.16f, -0.70f)), ("Bip001", new(0, 1.12f, 0.10f)), ("Chest", new(0, 1.18f, 0.58f)));
            (float Z, float Y, float Wide, float Deep)[] rings =
            [
                (-0.82f, 1.19f, 0.03f, 0.04f), (-0.78f, 1.17f, 0.115f, 0.13f), (-0.68f, 1.14f, 0.19f, 0.215f), (-0.54f, 1.125f, 0.232f, 0.252f), (-0.36f, 1.105f, 0.238f, 0.250f),
                (-0.12f, 1.075f, Barrel * 0.95f, 0.248f), (0.14f, 1.075f, Barrel * 0.97f, 0.262f), (0.34f, 1.10f, 0.225f, 0.275f), (0.50f, 1.125f, 0.185f, 0.255f), (0.62f, 1.13f, 0.125f, 0.19f), (0.68f, 1.13f, 0.04f, 0.07f),
            ];
            // The eleven rings give texture coordinates from 0 to 1, so the divisor has to change
            // with their number. With the up direction given here, u is 0.5 along the spine and 0
            // or 1 under the belly.
            Piece(trunk, 80, s => s.Pipe(16, [.. rings.Select((r, i) => (new Vector3(0, r.Y, r.Z), r.Wide, r.Deep, i / 10f))], Vector3.UnitY, coat, Belly, closeStart: true, closeEnd: true));
            Piece(Near(("Chest", At("Neck_1")), ("Neck_1", At("Neck_2")), ("Neck_2", At("Head")), ("Head", new(0, 1.75f, 1.1f))), 80, s => s.Pipe(12,
            [.. neck.Select(r => (r.At, r.Wide, r.Deep * (look.IsStag ? 0.88f : 1), r.V))], back, coat, Throat, closeEnd: true));

            // The belly is lighter, and a stag's back is dappled.
            Vector4 Belly(float u, float v)
            {
                // The value is 1 in the middle of the belly and reaches 0 where u is 0.3125 from
                // it, which leaves the upper three eighths in the plain coat colour.
                var under = Math.Clamp(1 - 3.2f * MathF.Min(u, 1 - u), 0, 1);
                var fur = Palette.Mix(Coat, Palette.Hex(look.Shade), under);
                // Rounds to the nearest of the 16 sides and of the rings, then lightens every
                // third side on every second ring. The test for under keeps the spots off the
                // shaded flanks: sides 7 and 10 remain.
                return look.IsStag && (int)(u * 16 + 0.5f) % 3 == 1 && (int)(v * 10 + 0.5f) % 2 == 0 && under == 0 ? Palette.Mix(fur, Palette.Ivory, 0.55f) : fur;
            }
            // The share of the coat is 0.2 at the throat, where u is 0 or 1, and reaches 1 a
            // quarter of the way round from the nape.
            Vector4 Throat(float u, float v) => Palette.Mix(Palette.Hex(look.Shade), Coat, 1.6f - 3.2f * MathF.Abs(u - 0.5f) + 0.2f);
        }

        public void Legs()
        {
            // Rings run from inside the body down to the hoof, so the open upper end is hidden.
            // The last argument is the z position of the hoof.
            Leg("Fore", "Chest", [(0.085f, 1.16f, 0.40f, 0.085f, 0.16f), (0.125f, 0.98f, 0.43f, 0.082f, 0.12f), (0.14f, 0.78f, 0.455f, 0.060f, 0.075f), (0.145f, 0.63f, 0.47f, 0.046f, 0.052f),
                (0.145f, 0.55f, 0.475f, 0.047f, 0.050f), (0.145f, 0.47f, 0.468f, 0.036f, 0.040f), (0.145f, 0.28f, 0.452f, 0.031f, 0.035f), (0.145f, 0.15f, 0.442f, 0.040f, 0.044f), (0.145f, 0.085f, 0.462f, 0.034f, 0.037f)], 0.475f);
            Leg("Hind", "Rump", [(0.10f, 1.18f, -0.48f, 0.12f, 0.21f), (0.135f, 1.00f, -0.47f, 0.105f, 0.19f), (0.15f, 0.82f, -0.52f, 0.078f, 0.125f), (0.15f, 0.68f, -0.61f, 0.052f, 0.075f),
                (0.15f, 0.57f, -0.675f, 0.043f, 0.058f), (0.15f, 0.47f, -0.668f, 0.036f, 0.044f), (0.15f, 0.28f, -0.64f, 0.032f, 0.037f), (0.15f, 0.15f, -0.622f, 0.041f, 0.045f), (0.15f, 0.085f, -0.60f, 0.034f, 0.037f)], -0.587f);
        }

        /// <summary>
        /// Builds the right leg and its hoof from nine rings and mirrors them.
        /// </summary>
        void Leg(string name, string root, (float X, float Y, float Z, float Wide, float Deep)[] rings, float hoof)
        {
            Vector3 upper = At(name + "_R"), knee = At(name + "Knee_R"), foot = At(name + "Hoof_R");
            // The first span ties the top of the leg to the trunk, so that the shoulder or hip
            // stretches smoothly when the leg swings. The colour starts to change at v = 0.42,
            // just above the knee, and is almost fully Points at 0.75.
            Piece(Near((root, upper + new Vector3(-0.05f, 0.12f, 0)), (name + "_R", knee), (name + "Knee_R", foot), (name + "Hoof_R", new(foot.X, 0, foot.Z + 0.03f))), 80, s =>
                s.Pipe(10, [.. rings.Select((r, i) => (new Vector3(r.X, r.Y, r.Z), r.Wide, r.Deep, i / 8f))], ahead, coat, (_, v) => Palette.Mix(Coat, Points, (v - 0.42f) * 3)), both: true);
            Piece(_ => SkinWeights.Of(skeleton[name + "Hoof_R"]), 50, s =>
            {
                s.Paint = look.IsStag ? Points.Shade(0.6f) : Palette.Hex(0x4A4048);
                // The upper ring is slightly wider than the end of the leg and sits 0.01 above it,
                // which covers the open end. The lowest ring stands on the ground at y = 0.
                s.Pipe(10, [(new(foot.X, 0.095f, hoof - 0.008f), 0.037f, 0.040f, 0), (new(foot.X, 0.075f, hoof), 0.046f, 0.050f, 0.3f), (new(foot.X, 0, hoof + 0.012f), 0.058f, 0.066f, 1)], ahead, plain, closeEnd: true);
            }, both: true);
        }

        public void Head()
        {
            // The head is rigid, so every point belongs fully to its one bone.
            Func<Vector3, SkinWeights> head = _ => SkinWeights.Of(skeleton["Head"]);
            var slim = look.IsStag ? 0.86f : 1;
            Piece(head, 80, s => s.Pipe(12,
            [
                (new(0, 1.865f, 0.86f), 0.045f * slim, 0.05f, 0), (new(0, 1.85f, 0.92f), 0.072f * slim, 0.095f, 0.15f), (new(0, 1.80f, 1.00f), 0.078f * slim, 0.112f, 0.35f), (new(0, 1.735f, 1.09f), 0.062f * slim, 0.088f, 0.55f),
                (new(0, 1.675f, 1.18f), 0.048f * slim, 0.066f, 0.75f), (new(0, 1.63f, 1.25f), 0.048f * slim, 0.062f, 0.9f), (new(0, 1.605f, 1.29f), 0.036f * slim, 0.042f, 1),
            ], new Vector3(0, 0.8f, 0.6f), coat, (_, v) => Palette.Mix(Coat, Points, (v - 0.72f) * 3), closeStart: true, closeEnd: true));
            Piece(head, 60, s =>
            {
                s.Paint = Palette.Hex(0x2A1E22);
                // The x positions are scaled with the head, or the eyes and nostrils would float
                // beside the narrower head of the stag.
                s.Ball(new(0.066f * slim, 1.835f, 1.015f), new(0.018f, 0.024f, 0.026f), 1, patch: plain);
                s.Ball(new(0.034f * slim, 1.635f, 1.275f), new(0.010f, 0.013f, 0.014f), 0, patch: plain);
            }, both: true);
            // A highlight in the eye. It is a separate part because it needs the white that Piece
            // restores after the dark paint.
            Piece(head, 60, s => s.Ball(new(0.078f * slim, 1.845f, 1.024f), new(0.007f, 0.007f, 0.007f), 0, patch: plain), both: true);
            // Moves the tip of the ear outwards and, by 0.4 of that, down. The tip is at x = 0.158
            // and y = 1.99 on the stag, but at 0.088 and 2.018 on the horses.
            var droop = look.IsStag ? 0.10f : 0.03f;
            Piece(head, 70, s => s.Pipe(6, [(new(0.045f, 1.895f, 0.89f), 0.022f, 0.016f, 0), (new(0.055f + droop * 0.4f, 1.955f, 0.885f), 0.030f, 0.014f, 0.4f), (new(0.058f + droop, 2.03f - droop * 0.4f, 0.90f), 0.003f, 0.003f, 1)],
                ahead, plain, (u, v) => Palette.Mix(Coat, Points, MathF.Abs(u - 0.5f) < 0.2f ? 0 : 0.35f), closeStart: true), both: true);
            if (look.IsStag) Antlers(head);
        }

        /// <summary>Adds the antlers, each with two small lanterns.</summary>
        void Antlers(Func<Vector3, SkinWeights> head)
        {
            var horn = Palette.Hex(0xE6D2AC);
            Vector3[] beam = [new(0.035f, 1.90f, 0.93f), new(0.11f, 2.04f, 0.86f), new(0.24f, 2.18f, 0.80f), new(0.28f, 2.38f, 0.86f), new(0.22f, 2.54f, 0.96f)];
            Piece(head, 70, s =>
            {
                s.Paint = horn;
                Branch(s, beam, 0.021f);
                // The side branches start at points on the curve of the beam, so they stay
                // attached if the beam is reshaped.
                Branch(s, [Tailor.Curve(beam, 0.2f), new(0.13f, 2.06f, 1.02f), new(0.14f, 2.18f, 1.10f)], 0.014f);
                Branch(s, [Tailor.Curve(beam, 0.5f), new(0.32f, 2.24f, 0.92f), new(0.36f, 2.36f, 1.00f)], 0.013f);
                Branch(s, [Tailor.Curve(beam, 0.72f), new(0.36f, 2.48f, 0.80f), new(0.40f, 2.60f, 0.82f)], 0.012f);
            }, both: true);
            // The lanterns hang 0.09 to 0.10 below the tip of the second branch and the tip of the
            // beam. These positions are not derived from them and have to be moved along with
            // them.
            foreach (var at in new Vector3[] { new(0.355f, 2.27f, 0.99f), new(0.215f, 2.44f, 0.965f) })
            {
                Piece(head, 50, s =>
                {
                    s.Paint = Palette.Gold;
                    s.Pipe(4, [(at + new Vector3(0, 0.085f, 0), 0.003f, 0.003f, 0), (at + new Vector3(0, 0.03f, 0), 0.003f, 0.003f, 1)], ahead, plain);
                    s.Pipe(6, [(at + new Vector3(0, 0.042f, 0), 0.012f, 0.012f, 0), (at + new Vector3(0, 0.030f, 0), 0.024f, 0.024f, 1)], ahead, plain, closeStart: true);
                }, both: true);
                Piece(head, 70, s =>
                {
                    s.Paint = Palette.LanternGlow;
                    s.Ball(at, new(0.030f, 0.034f, 0.030f), 1, patch: plain);
                }, both: true, on: Light);
            }
        }

        /// <summary>
        /// Tapers over seven rings to a seventh of the thickness, for example from 0.021 to 0.003,
        /// so the end keeps a small cap.
        /// </summary>
        void Branch(Surface s, Vector3[] points, float thick) =>
            s.Pipe(6, [.. Enumerable.Range(0, 7).Select(i => (Tailor.Curve(points, i / 6f), thick * (1 - i / 7f), thick * (1 - i / 7f), i / 6f))], new Vector3(0.3f, 0.2f, 1), plain, closeEnd: true);

        public void Hair()
        {
            Vector4 root = Palette.Hex(look.Mane), tip = Palette.Hex(look.ManeTip);
            var tail = Near(("Rump", new(0, 1.2f, -0.7f)), ("Tail_1", At("Tail_2")), ("Tail_2", At("Tail_3")), ("Tail_3", new(0, 0.45f, -0.92f)));
            if (look.IsStag)
            {
                // The stag takes its hair colours from the coat and ivory, and returns before the
                // long tail and the mane are built.
                Piece(tail, 70, s => Lock(s, [new(0, 1.28f, -0.76f), new(0, 1.22f, -0.88f), new(0, 1.08f, -0.92f)], 0.05f, 0.035f, -ahead, Coat, Palette.Ivory));
                Piece(Near(("Chest", At("Neck_1")), ("Neck_1", At("Neck_2")), ("Neck_2", At("Head"))), 70, s =>
                {
                    // A ruff of longer hair on the chest.
                    for (var i = 0; i < 7; i++)
                    {
                        // The middle lock starts highest, at 1.30, and the outer ones at x =
                        // ±0.114 and y = 1.24, which gives the ruff a rounded upper edge.
                        float x = (i - 3) * 0.038f, y = 1.30f - MathF.Abs(i - 3) * 0.02f;
                        Lock(s, [new(x, y, 0.70f - MathF.Abs(x) * 0.5f), new(x * 1.3f, y - 0.12f, 0.77f - MathF.Abs(x)), new(x * 1.2f, y - 0.26f, 0.73f - MathF.Abs(x))], 0.034f, 0.02f, ahead, Coat, Palette.Ivory);
                    }
                });
                return;
            }
            for (var i = 0; i < 5; i++)
            {
                // The five locks start close together and fan out. The middle one reaches down to
                // 0.46 and the outer ones to about 0.63, so the tail ends in a point.
                var x = (i - 2) * 0.035f;
                Piece(tail, 70, s => Lock(s, [new(x * 0.4f, 1.29f, -0.75f), new(x, 1.20f, -0.88f), new(x * 1.5f, 0.90f, -0.95f), new(x * 1.1f, 0.46f + MathF.Abs(x) * 2.4f, -0.92f)], 0.05f, 0.045f, -ahead, root, tip));
            }
            // The mane falls to both sides of the neck, and is longer on the right.
            Vector3[] crest = [new(0, 1.92f, 0.89f), .. neck.Reverse().Skip(1).SkipLast(1).Select(r => r.At + back * (r.Deep * 0.98f))];
            var follows = Near(("Chest", At("Neck_1")), ("Neck_1", At("Neck_2")), ("Neck_2", At("Head")), ("Head", new(0, 1.8f, 1)));
            const int locks = 17;
            for (var i = 0; i < locks; i++)
            {
                // The mane starts between the ears at t = 0 and gets wider towards the thicker
                // base of the neck. The remainder cycles through -0.06, 0, 0.06, -0.03 and 0.03,
                // which makes the ends uneven but the same on every run.
                float t = i / (locks - 1f), wide = 0.072f + 0.05f * t, bit = 0.03f * (i * 7 % 5 - 2);
                var at = Tailor.Curve(crest, t);
                foreach (var (side, length) in new[] { (1f, 0.36f), (-1f, 0.22f) })
                    Piece(follows, 80, s => Lock(s, [at, at + new Vector3(side * wide * 0.75f, -0.03f, 0.02f), at + new Vector3(side * (wide + 0.025f), -length * 0.5f, 0.04f + bit * 0.4f),
                        at + new Vector3(side * (wide + 0.035f), -length - bit, 0.03f + bit)], 0.056f, 0.017f, new Vector3(side, 0.4f, 0), root, tip));
            }
            // The forelock, three locks that fall over the forehead and move rigidly with the
            // head.
            Piece(_ => SkinWeights.Of(skeleton["Head"]), 70, s =>
            {
                for (var i = -1; i <= 1; i++)
                    Lock(s, [new(i * 0.015f, 1.935f, 0.89f), new(i * 0.03f, 1.93f, 0.985f), new(i * 0.035f, 1.83f - 0.015f * i, 1.075f)], 0.026f, 0.013f, new Vector3(0, 0.6f, 0.8f), root, tip);
            });
        }

        /// <summary>Adds a lock of hair that follows the points and tapers at the end.</summary>
        void Lock(Surface s, Vector3[] points, float wide, float thick, Vector3 outward, Vector4 root, Vector4 tip)
        {
            const int steps = 6;
            var path = Enumerable.Range(0, steps + 1).Select(i =>
            {
                // The lock swells from 0.7 to about 1 at t = 0.35, where both formulas meet, and
                // then narrows to nothing. Math.Max keeps a rounding error from giving Pow a
                // negative base, which would return NaN.
                float t = (float)i / steps, size = t < 0.35f ? 0.7f + 0.85f * t : MathF.Pow(Math.Max(0, 1 - (t - 0.35f) / 0.65f), 0.7f);
                // The lower limits keep the last ring from collapsing into a single point.
                return (Tailor.Curve(points, t), Math.Max(wide * size, 0.002f), Math.Max(thick * size, 0.001f), t);
            });
            s.Pipe(6, [.. path], outward, hair, (_, v) => Palette.Mix(root, tip, v * v), closeStart: true);
        }

        public void Harness(Patch cloth, Patch leather)
        {
            var trunk = Near(("Rump", new(0, 1.16f, -0.70f)), ("Bip001", new(0, 1.12f, 0.10f)), ("Chest", new(0, 1.18f, 0.58f)));
            // The seat and flaps are rigid on Bip001, the parent of the bone that carries the
            // rider, so the saddle does not shift under the rider. This local function hides the
            // direction of the same name.
            Func<Vector3, SkinWeights> back = _ => SkinWeights.Of(skeleton["Bip001"]);
            // The saddle blanket covers both sides. The hem in its texture is at the lower edges.
            Piece(trunk, 70, s => s.Sheet(20, 8, (u, v) => OnBack((u - 0.5f) * 2, float.Lerp(-0.44f, 0.26f, v), 0.012f, 2.05f), cloth), lined: true);
            // The seat of the saddle, with a high front and an even higher back.
            Piece(back, 70, s => s.Sheet(12, 10, (u, v) =>
            {
                // The rise is 0 at v = 0.45 and grows with the third power, so the middle of the
                // seat stays nearly flat and only the ends curl up.
                float side = (u - 0.5f) * 2, z = float.Lerp(-0.27f, 0.23f, v), end = MathF.Pow(MathF.Abs(v - 0.45f) / 0.55f, 3);
                // The lowest point in the middle comes to a height of about 1.36, close to Seat,
                // which the clips of the riders rely on. Change the two together.
                var p = OnBack(side, z, 0.030f, 0.95f);
                // At the sides only 15 percent of the rise remains, which rounds off both ends of
                // the seat.
                return p + new Vector3(0, (v < 0.45f ? 0.075f : 0.05f) * end * (1 - 0.85f * side * side), 0);
            }, leather), lined: true);
            // The offset of 0.024 places the flaps between the blanket at 0.012 and the seat at
            // 0.030. They begin at an angle of 0.42 * 1.9 = 0.80, under the edge of the seat at
            // 0.95.
            Piece(back, 60, s =>
            {
                // The saddle flaps.
                s.Sheet(5, 5, (u, v) => OnBack(float.Lerp(0.42f, 1.05f, v), float.Lerp(-0.10f, 0.16f, u) + 0.03f * v, 0.024f, 1.9f), leather);
            }, both: true);
            // The girth, a closed loop around the trunk that starts under the belly. It is 0.010
            // to 0.014 larger than the nearby ring of the body and passes beneath the seat.
            Piece(trunk, 60, s => s.Sheet(20, 1, (u, v) =>
            {
                var a = u * MathF.Tau;
                return new Vector3(MathF.Sin(a) * (Barrel * 0.97f + 0.014f), 1.075f - MathF.Cos(a) * 0.272f, 0.10f + (v - 0.5f) * -0.06f);
            }, leather));
            var gold = Palette.Hex(look.ClothTrim);
            Func<Vector3, SkinWeights> head = _ => SkinWeights.Of(skeleton["Head"]);
            foreach (var (at, wide, deep, way) in new[] { (new Vector3(0, 1.695f, 1.15f), 0.060f, 0.080f, new Vector3(0, -0.55f, 0.83f)), (new Vector3(0, 1.845f, 0.93f), 0.080f, 0.105f, new Vector3(0, -0.55f, 0.83f)) })
                Piece(head, 60, s =>
                {
                    s.Paint = gold;
                    var slim = look.IsStag ? 0.9f : 1;
                    // The middle ring is slightly larger than the outer two, which gives the band
                    // of the bridle a raised profile.
                    s.Pipe(12, [(at - way * 0.009f, wide * slim, deep, 0), (at, (wide + 0.006f) * slim, deep + 0.005f, 0.5f), (at + way * 0.009f, wide * slim, deep, 1)], new Vector3(0, 0.8f, 0.6f), plain);
                });
            // A breast strap with a jewel.
            Piece(trunk, 60, s => s.Sheet(14, 1, (u, v) =>
            {
                // Covers 1.5 radians to each side of the middle, so the strap lies only across the
                // front and rises by 0.05 towards its ends.
                var a = (u - 0.5f) * 3.0f;
                return new Vector3(MathF.Sin(a) * 0.235f, 1.15f + 0.05f * MathF.Abs(MathF.Sin(a)) + (0.5f - v) * 0.045f, 0.25f + MathF.Cos(a) * 0.435f);
            }, leather));
            Piece(trunk, 60, s =>
            {
                s.Paint = gold;
                s.Ball(new(0, 1.15f, 0.695f), new(0.034f, 0.034f, 0.014f), 1, patch: plain);
            });
            // The stone is smaller than its gold setting but reaches about 0.008 further forward,
            // so it stays visible. It is built only for mounts whose Light surface is added to the
            // model.
            if (look.Glows)
                Piece(trunk, 60, s =>
                {
                    s.Paint = look.IsStag ? Palette.LanternGlow : Palette.Hex(look.ManeTip);
                    s.Ball(new(0, 1.15f, 0.707f), new(0.018f, 0.018f, 0.010f), 1, patch: plain);
                }, on: Light);
        }

        /// <summary>Returns a point on the back.</summary>
        /// <param name="side">The position across the back, from -1 on the left to 1 on the right.</param>
        /// <param name="reach">The angle between the middle of the back and a side of 1, in radians.</param>
        static Vector3 OnBack(float side, float z, float off, float reach)
        {
            // Follows an ellipse around the trunk, with off as the distance from the body. For
            // side 0, z 0 and off 0.012 the height is 1.075 + 0.262 = 1.337. Angles above a
            // quarter turn continue below the widest part, as the blanket does. The numbers
            // imitate the rings in Body, so reshaping the trunk means adjusting them too.
            float a = side * reach, low = z < 0 ? 1.075f - z * 0.07f : 1.075f + Math.Max(0, z - 0.14f) * 0.12f, high = 0.250f + Math.Max(0, z) * 0.06f;
            return new Vector3(MathF.Sin(a) * (0.240f + off), low + MathF.Cos(a) * (high + off), z);
        }
    }
}
