namespace Engine;

/// <summary>Generates tileable textures for the built-in shaders.</summary>
static class GeneratedTextures
{
    /// <summary>Creates a grey texture of short strokes, which adds detail to the ground at close range.</summary>
    public static Picture Grain()
    {
        const int size = 256;
        var picture = new Picture(size, size, PictureFormat.Rgba, mipmaps: true) { Name = "grain", Filter = TextureFilter.Trilinear };
        picture.Bytes.Fill(128);
        var dice = 1u;
        for (var i = 0; i < 5200; i++)
        {
            float x = NextRandom() * size, y = NextRandom() * size, lean = NextRandom() - 0.5f, shade = 0.5f + (NextRandom() - 0.55f) * 0.22f;
            for (var s = 0; s < 10; s++) picture.Set((int)(x + s * lean) & size - 1, (int)(y + s) & size - 1, new Colour(shade, shade, shade * 0.98f));
        }
        picture.Apply();
        return picture;

        float NextRandom()
        {
            dice = dice * 1664525u + 1013904223u;
            return (dice >> 8) / 16777216f;
        }
    }

    /// <summary>Creates a normal map of a water surface with many small waves. Red and green contain the slopes.</summary>
    public static Picture Ripples()
    {
        const int size = 128, waves = 28;
        var picture = new Picture(size, size, PictureFormat.Rgba, mipmaps: true) { Name = "ripples", Filter = TextureFilter.Trilinear };
        var slopes = new Vector2[size * size];
        for (var i = 0; i < waves; i++)
        {
            // Use a whole number of waves so that the texture is tileable.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            float length = 2f + i * 0.42f, x = MathF.Round(cos * length), y = MathF.Round(sin * length), shift = i * 1.7f, strength = 1f / MathF.Sqrt(x * x + y * y + 1f);
            for (var p = 0; p < slopes.Length; p++)
                slopes[p] += new Vector2(x, y) * (MathF.Cos((p % size * x + p / size * y) * (2f * MathF.PI / size) + shift) * strength);
        }
        var largest = slopes.Max(static s => MathF.Max(MathF.Abs(s.x), MathF.Abs(s.y)));
        for (var p = 0; p < slopes.Length; p++) picture.Set(p % size, p / size, new Colour(slopes[p].x / largest * 0.5f + 0.5f, slopes[p].y / largest * 0.5f + 0.5f, 0f));
        picture.Apply();
        return picture;
    }
}
