namespace WidgetKit;

/// <summary>A drawn character: where it lies in the shared picture, and around the pen (pixels, y up).</summary>
internal readonly record struct GlyphPicture(int X, int Y, int Width, int Height, int Left, int Top)
{
    public bool IsEmpty => Width == 0;
}

public sealed partial class KitFont
{
    // Stand-in: characters are measured but not drawn yet.
    internal GlyphPicture Glyph(int character, float pixels, float shift, int outline) => default;
}
