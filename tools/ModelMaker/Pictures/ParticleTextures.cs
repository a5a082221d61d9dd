/*
 * Draws particle textures in code, each as simple shapes on a transparent square. Files goes
 * through the requested names and returns a PNG and a material for each. Png chooses the
 * resolution and sets up coordinates with the origin in the centre, then Draw selects the shapes
 * by name, using Shape for polygons. A name therefore has to be known in several places: a new
 * texture needs a case in Draw, an entry in the set above Files if it is to glow, and an entry in
 * the condition in Png if it needs more than 64 pixels.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace ModelMaker;

/// <summary>The small textures that particles are made of, such as light, leaves, smoke and hits.</summary>
public static class ParticleTextures
{
    /// <summary>Textures that use additive blending. The others cover what is behind them.</summary>
    static readonly HashSet<string> glowing = ["glow", "spark", "ring", "slash", "rune", "disc_edge", "shaft", "shell", "sword"];

    /// <summary>Returns textures and their materials, which have the same names.</summary>
    public static IEnumerable<ArtFile> Files(string folder, string assets, params string[] names)
    {
        // The files are produced one at a time while the caller enumerates them. An unknown name
        // therefore throws only when its turn comes, after the files of earlier names were
        // returned.
        foreach (var name in names)
        {
            yield return new ArtFile($"{folder}/{name}.png", Png(name));
            // The material refers to the texture by the assets prefix followed directly by the
            // name. Unlike with the folder, no slash is inserted, so the prefix must bring its
            // own.
            yield return new ArtFile($"{folder}/{name}.material.json",
                Encoding.UTF8.GetBytes($$"""{ "shader": "{{(glowing.Contains(name) ? "Engine/Particle" : "Engine/Smoke")}}", "values": { "_MainTex": ":{{assets}}{{name}}" } }"""));
        }
    }

    public static byte[] Png(string name)
    {
        // Textures with fine lines or wide rings get 256 pixels, the others 64. The shapes do not
        // depend on this, because they are drawn in relative coordinates.
        var size = name is "shell" or "ring" or "ripple" or "slash" or "rune" or "disc" or "disc_edge" or "sword" ? 256 : 64;
        using var picture = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(SKColors.Transparent);
        // The canvas applies the later call to a point first, so points are moved by 1 and then
        // scaled. At 64 pixels, -1 becomes 0 and 1 becomes 2 * 32 = 64. The y axis points down, so
        // negative y is at the top.
        canvas.Scale(size / 2f);
        canvas.Translate(1, 1);     // Coordinates are from -1 to 1.
        Draw(canvas, name);
        return PngFile.Of(picture);
    }

    static void Draw(SKCanvas c, string name)
    {
        var white = Vector4.One;
        switch (name)
        {
            case "glow":
                using (var soft = Brush.Soft(white, 0, 0, 0.95f)) c.DrawCircle(0, 0, 0.95f, soft);
                break;
            case "spark":
                using (var soft = Brush.Soft(white.Fade(0.6f), 0, 0, 0.55f)) c.DrawCircle(0, 0, 0.55f, soft);
                // Four narrow spikes, one per quarter turn. Each reaches slightly past the centre,
                // so they overlap there without a gap.
                for (var i = 0; i < 4; i++) Shape(c, Brush.Fill(white), i * 90, (0, -0.95f), (0.07f, 0), (0, 0.1f), (-0.07f, 0));
                break;
            case "ripple":
                // Three concentric waves. The outer ones are broken up.
                for (var i = 0; i < 3; i++)
                {
                    // The radii are 0.88, 0.64 and 0.40, and the lines get thinner towards the
                    // middle.
                    float r = 0.88f - i * 0.24f, wide = 0.075f - i * 0.012f;
                    for (var a = 0; a < 360; a += 6)
                    {
                        // The product of two sines with different speeds makes the opacity vary
                        // irregularly along the wave. It stays between 0.2 and 0.9, and is then
                        // multiplied by 1, 0.78 or 0.56, so inner waves are fainter.
                        using var wave = Brush.Line(white.Fade((0.55f + 0.35f * MathF.Sin(a * 0.05f + i * 2) * MathF.Sin(a * 0.17f)) * (1 - i * 0.22f)), wide);
                        // Each arc is slightly longer than the step of 6 degrees, so that
                        // neighbours overlap and no seams are visible.
                        c.DrawArc(new SKRect(-r, -r, r, r), a, 6.4f, false, wave);
                    }
                }
                break;
            case "petal":
                Shape(c, Brush.Fill(white), 20, (0, -0.7f), (0.45f, -0.1f), (0.12f, 0.62f), (0, 0.48f), (-0.12f, 0.62f), (-0.45f, -0.1f));
                break;
            case "leaf":
                (float, float)[] half = [(0, -0.9f), (0.16f, -0.42f), (0.52f, -0.62f), (0.42f, -0.22f), (0.88f, -0.12f), (0.50f, 0.14f),
                    (0.56f, 0.42f), (0.10f, 0.30f), (0.05f, 0.9f)];
                // The right half runs from the tip to the stem, and its mirror image returns in
                // reverse order, so together they form one closed outline. The tip and the stem
                // occur twice, which adds only lines of length zero.
                Shape(c, Brush.Fill(white), 0, [.. half, .. half.Reverse().Select(p => (-p.Item1, p.Item2))]);
                break;
            case "smoke":
                var dice = new Dice(5);
                for (var i = 0; i < 16; i++)
                {
                    // Each puff is turned about 137.5 degrees from the previous one, and the
                    // radius grows with the square root, which spreads the puffs evenly over a
                    // disc. The outermost centre is at about 0.41, so with a radius of 0.5 the
                    // puffs stay inside the image.
                    float a = i * 2.4f, r = 0.42f * MathF.Sqrt(i / 16f), light = dice.Between(0.82f, 1);
                    using var puff = Brush.Soft(new Vector4(light, light, light, 0.30f), MathF.Sin(a) * r, MathF.Cos(a) * r, 0.5f);
                    c.DrawCircle(MathF.Sin(a) * r, MathF.Cos(a) * r, 0.5f, puff);
                }
                break;
            case "ring":
                for (var i = 0; i < 5; i++)
                {
                    // All five lines have the same radius. They get narrower, from 0.16 to 0.032,
                    // and more opaque, so together they form a bright core with soft sides.
                    using var line = Brush.Line(white.Fade(0.16f + 0.14f * i), 0.16f - 0.032f * i);
                    c.DrawCircle(0, 0, 0.82f, line);
                }
                using (var fine = Brush.Line(white.Fade(0.7f), 0.012f)) c.DrawCircle(0, 0, 0.66f, fine);
                for (var i = 0; i < 4; i++) Shape(c, Brush.Fill(white.Fade(0.9f)), i * 90 + 45, (0, -0.97f), (0.10f, -0.74f), (0, -0.68f),
                    (-0.10f, -0.74f));
                break;
            case "rune":
                foreach ((var r, var w) in new[] { (0.93f, 0.03f), (0.84f, 0.012f), (0.50f, 0.018f) })
                {
                    using var line = Brush.Line(white.Fade(0.9f), w);
                    c.DrawCircle(0, 0, r, line);
                }
                // Each pass connects four points on the circle of radius 0.84 to a square. The
                // second is turned by 45 degrees, which results in a star with eight points.
                for (var k = 0; k < 2; k++)
                {
                    using var line = Brush.Line(white.Fade(0.8f), 0.016f);
                    for (var i = 0; i < 4; i++)
                    {
                        (var a, var b) = ((i * 90 + k * 45) * MathF.PI / 180, (i * 90 + 90 + k * 45) * MathF.PI / 180);
                        c.DrawLine(MathF.Sin(a) * 0.84f, MathF.Cos(a) * 0.84f, MathF.Sin(b) * 0.84f, MathF.Cos(b) * 0.84f, line);
                    }
                }
                // Sixteen small diamonds that fit between the two outer circles, from 0.855 to
                // 0.915.
                for (var i = 0; i < 16; i++) Shape(c, Brush.Fill(white.Fade(0.8f)), i * 22.5f, (0, -0.915f), (0.02f, -0.885f), (0, -0.855f),
                    (-0.02f, -0.885f));
                using (var soft = Brush.Soft(white.Fade(0.35f), 0, 0, 0.6f)) c.DrawCircle(0, 0, 0.6f, soft);
                break;
            case "disc":        // Both discs reach the edge of the image, so they are exactly as large as the particle.
                using (var inside = Brush.Fill(white.Fade(0.75f))) c.DrawCircle(0, 0, 0.99f, inside);
                break;
            case "disc_edge":
                // Half of a line's width lies outside its radius, so this one ends at 0.975 +
                // 0.0175 = 0.9925, just inside the image.
                using (var line = Brush.Line(white, 0.035f)) c.DrawCircle(0, 0, 0.975f, line);
                using (var soft = Brush.Line(white.Fade(0.3f), 0.09f)) c.DrawCircle(0, 0, 0.94f, soft);
                break;
            case "drop":
                using (var soft = Brush.Soft(white, 0, 0, 0.9f)) c.DrawCircle(0, 0, 0.9f, soft);
                break;
            case "shaft":       // An arrow that points down.
                using (var wood = Brush.Line(white.Fade(0.85f), 0.3f)) c.DrawLine(0, -0.95f, 0, 0.8f, wood);
                Shape(c, Brush.Fill(white), 0, (0, 0.98f), (0.7f, 0.72f), (-0.7f, 0.72f));
                Shape(c, Brush.Fill(white.Fade(0.45f)), 0, (0, -0.6f), (0.55f, -0.75f), (0.55f, -0.98f), (-0.55f, -0.98f), (-0.55f, -0.75f));
                break;
            case "sword":       // A sword that points down, with bright edges and a translucent blade.
                Shape(c, Brush.Fill(white.Fade(0.3f)), 0, (0, 0.98f), (0.42f, 0.78f), (0.34f, -0.46f), (-0.34f, -0.46f), (-0.42f, 0.78f));
                Shape(c, Brush.Line(white.Fade(0.75f), 0.05f), 0, (0, 0.95f), (0.38f, 0.77f), (0.3f, -0.46f), (-0.3f, -0.46f), (-0.38f, 0.77f));
                using (var ridge = Brush.Line(white.Fade(0.8f), 0.07f)) c.DrawLine(0, 0.85f, 0, -0.46f, ridge);
                Shape(c, Brush.Fill(white.Fade(0.7f)), 0, (0.95f, -0.44f), (0.8f, -0.54f), (-0.8f, -0.54f), (-0.95f, -0.44f));
                using (var grip = Brush.Line(white.Fade(0.5f), 0.22f)) c.DrawLine(0, -0.56f, 0, -0.92f, grip);
                break;
            case "slash":
                // A crescent that is brightest at its outer edge.
                for (var i = 0; i < 14; i++)
                {
                    var t = i / 13f;
                    using var line = Brush.Line(white.Fade(0.05f + 0.5f * t * t), 0.035f);
                    using var arc = new SKPathBuilder();
                    // From the first arc to the last, the top of the oval moves from -0.5 to -0.9
                    // while the bottom stays, and the sweep grows from 88 to 140 degrees. Every
                    // arc is centred on the top, at 270 degrees, so the lines lie close together
                    // at the ends of the crescent and spread in the middle.
                    arc.AddArc(new SKRect(-0.9f, -0.9f + 0.40f * (1 - t), 0.9f, 0.9f), 200 + 26 * (1 - t), 140 - 52 * (1 - t));
                    Brush.Draw(c, arc, line);
                }
                break;
            case "bubble":
                using (var inside = Brush.Fill(white.Fade(0.35f))) c.DrawCircle(0, 0, 0.8f, inside);
                // The dark line covers 0.63 to 0.93 and the white one after it 0.675 to 0.845, so
                // a dark rim remains on both sides of the skin.
                using (var edge = Brush.Line(new Vector4(0.1f, 0.1f, 0.1f, 1), 0.3f)) c.DrawCircle(0, 0, 0.78f, edge);
                using (var skin = Brush.Line(white, 0.17f)) c.DrawCircle(0, 0, 0.76f, skin);
                using (var light = Brush.Fill(white)) c.DrawCircle(-0.3f, -0.34f, 0.17f, light);
                break;
            case "thorn":       // A thorn that points down.
                Shape(c, Brush.Fill(white), 0, (0, 0.98f), (0.34f, 0.2f), (0.75f, -0.98f), (-0.75f, -0.98f), (-0.5f, 0.1f));
                // A darker side on top of the first shape. It shares the left outline and the tip.
                Shape(c, Brush.Fill(new Vector4(0.6f, 0.6f, 0.6f, 1)), 0, (0, 0.98f), (-0.5f, 0.1f), (-0.75f, -0.98f), (-0.1f, -0.98f));
                break;
            case "shard":
                Shape(c, Brush.Fill(new Vector4(0.72f, 0.86f, 0.96f, 0.9f)), 0, (0, 0.98f), (0.62f, 0.1f), (0.42f, -0.9f), (-0.42f, -0.9f), (-0.62f, 0.1f));
                Shape(c, Brush.Fill(white), 0, (0, 0.98f), (0.1f, 0), (0.42f, -0.9f), (-0.1f, -0.9f));
                break;
            case "star":
                (float, float)[] star = [.. Enumerable.Range(0, 10).Select(static k => (Turn: k * MathF.PI / 5, Far: k % 2 == 0 ? 0.84f : 0.4f))
                    .Select(static p => (MathF.Sin(p.Turn) * p.Far, -MathF.Cos(p.Turn) * p.Far))];
                // The outline is drawn before the filling, which covers the inner half of the
                // line. About 0.11 remains visible outside.
                Shape(c, Brush.Line(new Vector4(0.2f, 0.14f, 0.05f, 1), 0.22f), 0, star);
                Shape(c, Brush.Fill(white), 0, star);
                break;
            case "shell":       // Faint in the middle so that the character inside remains visible.
                for (var i = 0; i < 9; i++)
                {
                    // The lines are 0.05 wide but only 0.045 apart, so they merge into a band that
                    // gets brighter from radius 0.55 to 0.91.
                    using var line = Brush.Line(white.Fade(0.06f + 0.09f * i), 0.05f);
                    c.DrawCircle(0, 0, 0.55f + 0.045f * i, line);
                }
                for (var i = 0; i < 6; i++)
                {
                    using var line = Brush.Line(white.Fade(0.55f), 0.022f);
                    // The two angles are neighbouring corners of a hexagon. Each step draws one
                    // side and one spoke that leads outwards from its first corner.
                    var (a, b) = (i * MathF.PI / 3, (i + 1) * MathF.PI / 3);
                    c.DrawLine(MathF.Sin(a) * 0.46f, MathF.Cos(a) * 0.46f, MathF.Sin(b) * 0.46f, MathF.Cos(b) * 0.46f, line);
                    c.DrawLine(MathF.Sin(a) * 0.46f, MathF.Cos(a) * 0.46f, MathF.Sin(a) * 0.92f, MathF.Cos(a) * 0.92f, line);
                }
                break;
            default: throw new ArgumentException($"There is no particle texture {name}.");
        }
    }

    /// <summary>
    /// Draws a closed polygon, turned in degrees around the centre of the image. It disposes the
    /// paint, so every call needs a new one. At least one point is required.
    /// </summary>
    static void Shape(SKCanvas c, SKPaint paint, float turn, params (float X, float Y)[] points)
    {
        using (paint)
        {
            using var shape = new SKPathBuilder();
            shape.MoveTo(points[0].X, points[0].Y);
            foreach ((var x, var y) in points.Skip(1)) shape.LineTo(x, y);
            shape.Close();
            // Restoring the canvas afterwards keeps the rotation from affecting later shapes.
            c.Save();
            c.RotateDegrees(turn);
            Brush.Draw(c, shape, paint);
            c.Restore();
        }
    }
}
