/*
 * Paints a stylised face in unit coordinates with y pointing down, layer over layer from skin to
 * wrinkles, so later strokes cover earlier ones. Paint measures the height of the features from
 * the eye line and hands each eye to EyeAt, which draws around the eye's own centre on a canvas
 * that is mirrored for the left one. Each Save on the canvas needs its Restore, or the shift,
 * mirroring or clipping would carry over to later strokes.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>A painted face, seen from the front. The centre is at 0.5, and a width of 1 corresponds to <see cref="Span"/> metres.</summary>
public sealed record Face
{
    /// <summary>
    /// An eye of size 1 is 0.184 wide in the image, which comes to about 37 mm.
    /// </summary>
    public const float Span = 0.2f;

    public required Vector4 Skin { get; init; }
    public required Vector4 Eye { get; init; }
    public required Vector4 Hair { get; init; }
    public float EyeSize { get; init; } = 1;
    /// <summary>
    /// Doubled in EyeAt, where it raises the outer corner, the lash tip and the end of the brow
    /// together. At 0 the outer corner is still 0.018 higher than the inner one.
    /// </summary>
    public float EyeTilt { get; init; } = 0.006f;
    /// <summary>
    /// Scales only the height of the eye. The iris is sized from that height, so a narrowed eye
    /// also gets a smaller iris and a lower brow.
    /// </summary>
    public float EyeOpen { get; init; } = 1;
    public float Brow { get; init; } = 0.010f;
    public float Lashes { get; init; } = 1;
    public float Rouge { get; init; } = 0.5f;
    public Vector4 Lips { get; init; } = Palette.Lip;
    /// <summary>
    /// The strength of the wrinkle lines. At 0 they are skipped.
    /// </summary>
    public float Age { get; init; }
    public bool Mark { get; init; }

    /// <param name="eyes">The height of the eyes in the image, from 0 at the top to 1 at the bottom.</param>
    public void Paint(Brush brush, float eyes)
    {
        // With eyes at 0.5, the mouth is at 0.755 and the highest wrinkle at 0.23. Values far
        // outside 0.28 to 0.72 push features off the image.
        var c = brush.Canvas;
        brush.Wash((0, Skin), (0.55f, Skin), (1, Palette.Mix(Skin, Palette.SkinShade, 0.45f)));
        Blob(0.5f, eyes + 0.34f, 0.3f, Palette.SkinShade.Fade(0.12f));
        foreach (var side in new[] { -1, 1 })
        {
            Blob(0.5f + side * 0.235f, eyes + 0.14f, 0.13f, Palette.Blush.Fade(Rouge));
            Blob(0.5f + side * 0.17f, eyes - 0.02f, 0.12f, Palette.SkinShade.Fade(0.35f));
            c.Save();
            c.Translate(0.5f + side * 0.172f, eyes);
            // A side of -1 flips x, so the outer corner points away from the nose on both sides.
            c.Scale(side, 1);
            EyeAt(c);
            c.Restore();
        }
        // The nose and mouth are only hinted at, because the lighting of the model adds the rest.
        using (var shade = Brush.Line(Palette.Mix(Palette.SkinShade, Palette.Lip, 0.4f).Fade(0.75f), 0.010f))
        {
            using var nose = new SKPathBuilder();
            nose.MoveTo(0.488f, eyes + 0.158f);
            nose.QuadTo(0.5f, eyes + 0.168f, 0.512f, eyes + 0.158f);
            Brush.Draw(c, nose, shade);
        }
        var mouth = eyes + 0.255f;
        using (var lips = Brush.Fill(Lips.Fade(0.75f)))
        {
            using var path = new SKPathBuilder();
            path.MoveTo(0.435f, mouth);
            path.QuadTo(0.475f, mouth - 0.022f, 0.5f, mouth - 0.010f);
            path.QuadTo(0.525f, mouth - 0.022f, 0.565f, mouth);
            path.QuadTo(0.5f, mouth + 0.045f, 0.435f, mouth);
            Brush.Draw(c, path, lips);
        }
        using (var line = Brush.Line(Palette.Mix(Lips, Palette.Ink, 0.5f), 0.008f))
        {
            using var path = new SKPathBuilder();
            path.MoveTo(0.43f, mouth - 0.003f);
            // The middle of the curve ends up 0.0075 below its ends, which gives a slight smile.
            path.QuadTo(0.5f, mouth + 0.012f, 0.57f, mouth - 0.003f);
            Brush.Draw(c, path, line);
        }
        if (Mark)
        {
            using var petal = Brush.Fill(Palette.Coral);
            c.DrawOval(0.5f, eyes - 0.19f, 0.012f, 0.026f, petal);
            c.DrawOval(0.478f, eyes - 0.172f, 0.009f, 0.015f, petal);
            c.DrawOval(0.522f, eyes - 0.172f, 0.009f, 0.015f, petal);
        }
        if (Age > 0)
        {
            using var line = Brush.Line(Palette.Mix(Palette.SkinShade, Palette.Umber, 0.5f).Fade(Age), 0.008f);
            for (var i = 0; i < 3; i++) c.DrawLine(0.36f, eyes - 0.2f - i * 0.035f, 0.64f, eyes - 0.2f - i * 0.035f, line);
            foreach (var side in new[] { -1, 1 })
            {
                c.DrawLine(0.5f + side * 0.09f, eyes + 0.14f, 0.5f + side * 0.14f, eyes + 0.24f, line);
                // The vertical offsets grow from 0.012 to 0.035, so the three lines fan out from
                // the corner of the eye.
                for (var i = -1; i < 2; i++) c.DrawLine(0.5f + side * 0.29f, eyes + i * 0.012f, 0.5f + side * 0.34f, eyes + i * 0.035f,
                    line);
            }
        }

        void Blob(float x, float y, float radius, Vector4 colour)
        {
            using var paint = Brush.Soft(colour, x, y, radius);
            c.DrawCircle(x, y, radius, paint);
        }
    }

    /// <summary>Paints the eye on the right of the image, whose outer corner is at +x.</summary>
    void EyeAt(SKCanvas c)
    {
        float w = 0.092f * EyeSize, h = 0.078f * EyeSize * EyeOpen, tilt = EyeTilt * 2;
        using var shape = new SKPathBuilder();
        shape.MoveTo(-w, 0.018f);
        shape.CubicTo(-w * 0.7f, -h * 0.95f, w * 0.55f, -h * 1.15f, w, -tilt);
        shape.CubicTo(w * 0.6f, h * 0.85f, -w * 0.45f, h * 0.95f, -w, 0.018f);
        using (var white = Brush.Fill(new Vector4(0.99f, 0.97f, 0.95f, 1))) Brush.Draw(c, shape, white);

        c.Save();
        // The iris reaches 0.98 h from its centre, but the lids curve only to about 0.79 h above
        // and 0.68 h below, so the clip lets them cut it off.
        using (var inside = shape.Snapshot()) c.ClipPath(inside, antialias: true);
        float r = h * 0.98f, x = -0.004f, y = -h * 0.06f;
        using (SKPaint iris = new() { IsAntialias = true })
        {
            iris.Shader = SKShader.CreateLinearGradient(new SKPoint(0, y - r), new SKPoint(0, y + r),
                [Palette.Mix(Eye, Palette.Ink, 0.75f).Ink2D(), Eye.Ink2D(), Vector4.Min(Eye * 1.6f, Vector4.One).Fade(1).Ink2D()],
                [0.1f, 0.55f, 1], SKShaderTileMode.Clamp);
            c.DrawOval(x, y, r * 0.72f, r, iris);
        }
        using (var edge = Brush.Line(Palette.Mix(Eye, Palette.Ink, 0.8f), 0.007f)) c.DrawOval(x, y, r * 0.72f, r, edge);
        using (var pupil = Brush.Fill(Palette.Ink)) c.DrawOval(x, y, r * 0.32f, r * 0.46f, pupil);
        // The lid's shadow ends 0.58 h above the centre. The clip leaves only the strip under the
        // upper lid.
        using (var shade = Brush.Fill(new Vector4(0.25f, 0.15f, 0.3f, 0.35f))) c.DrawRect(-w, -h * 1.2f, 2 * w, h * 0.62f, shade);
        using (var light = Brush.Fill(Vector4.One))
        {
            // The highlights are mirrored with the eye, so the large one is on the side of the
            // nose in both.
            c.DrawOval(x - r * 0.26f, y - r * 0.38f, r * 0.24f, r * 0.27f,
            light); c.DrawOval(x + r * 0.3f, y + r * 0.45f, r * 0.12f, r * 0.12f, light);
        }
        c.Restore();

        // Drawn after the clip is lifted, because the lashes extend past the outline. Their lower
        // edge dips below the top of the white, so no gap shows.
        using (var lash = Brush.Fill(Palette.Mix(Hair, Palette.Ink, 0.75f)))
        {
            var thick = 0.014f + 0.012f * Lashes;
            using var lid = new SKPathBuilder();
            lid.MoveTo(-w * 1.02f, 0.022f);
            lid.CubicTo(-w * 0.75f, -h * 1.0f - thick, w * 0.6f, -h * 1.2f - thick, w * (1.05f + 0.14f * Lashes), -tilt - 0.016f * Lashes);
            lid.CubicTo(w * 0.75f, -h * 0.9f, -w * 0.6f, -h * 0.9f, -w * 1.02f, 0.022f);
            Brush.Draw(c, lid, lash);
        }
        using (var under = Brush.Line(Palette.Mix(Palette.SkinShade, Palette.Ink, 0.4f).Fade(0.55f), 0.005f))
        {
            using var line = new SKPathBuilder();
            line.MoveTo(w * 0.85f, h * 0.2f);
            line.QuadTo(w * 0.3f, h * 0.85f, -w * 0.5f, h * 0.75f);
            Brush.Draw(c, line, under);
        }
        using (var brow = Brush.Fill(Palette.Mix(Hair, Palette.Ink, 0.25f).Fade(0.9f)))
        {
            var up = -h - 0.065f;
            using var line = new SKPathBuilder();
            line.MoveTo(-w * 0.95f, up + 0.022f);
            line.QuadTo(w * 0.2f, up - 0.028f - Brow, w * 1.25f, up + 0.014f - tilt);
            line.QuadTo(w * 0.2f, up - 0.018f + Brow * 0.6f, -w * 0.95f, up + 0.024f + Brow);
            // Both curves meet in a point at the outer end. The inner end is open by 0.002 + Brow,
            // 0.012 by default, and this joins it.
            line.Close();
            Brush.Draw(c, line, brow);
        }
    }
}
