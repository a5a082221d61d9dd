using Engine;

namespace WidgetKit;

// This part calculates the corners that the panel draws. If only the widget's position has changed, the existing corners are moved.
public partial class Widget
{
    static readonly List<Vector3> fillVertices = [];
    static readonly List<Vector2> fillUv = [];
    static readonly List<Colour> fillColours = [];

    Vector3[] localVertices = [];
    uint[] ownColours = [];
    int rearrangedAt = -1;
    Matrix4 placed;
    float finalAlpha = 1f, filledFor;
    bool wasDrawn;

    internal BatchVertex[] Corners = [];
    internal int CornerCount;
    /// <summary>The index of the widget's first corner in its draw call.</summary>
    internal int BatchStart;

    /// <summary>Gets the number of window pixels per unit.</summary>
    protected float PixelsPerUnit => panel != null ? panel.PixelsPerUnit : 1f;

    internal virtual bool DependsOnPixels => false;

    /// <summary>Whether to align the corners to whole pixels, as long as the widget is not rotated or scaled.</summary>
    internal virtual bool SnapToPixels => DependsOnPixels;

    /// <summary>What a panel has to update for a widget: nothing, the corners, or the division into draw calls.</summary>
    internal enum Redraw { None, Corners, Shape }

    internal Redraw Refresh(in Matrix4 toPanel)
    {
        var t = Transform;
        var moved = t.Changed;
        if (moved && rearrangedAt != Transform.Rearrangements)
        {
            rearrangedAt = Transform.Rearrangements;
            Changed = true;
        }
        if (DependsOnPixels && filledFor != panel!.PixelsPerUnit) Changed = true;
        var drawn = visible && !Object.IsDoomed;
        if (!moved && !Changed && !alphaChanged && drawn == wasDrawn) return Redraw.None;

        var shape = drawn != wasDrawn;
        wasDrawn = drawn;
        t.Changed = false;
        if (!drawn)
        {
            CornerCount = 0;
            return shape ? Redraw.Shape : Redraw.None;
        }
        // A widget that was fully transparent has no corners yet, so create them.
        if (alphaChanged && finalAlpha <= 0.001f) Changed = true;
        var place = toPanel * t.World;
        if (Changed)
        {
            var (count, texture) = (CornerCount, Texture);
            Fill();
            Put(place);
            return shape || count != CornerCount || !ReferenceEquals(texture, Texture) ? Redraw.Shape : Redraw.Corners;
        }
        var fades = alphaChanged;
        if (fades)
        {
            Tint();
            if (finalAlpha <= 0.001f)
            {
                CornerCount = 0;
                return Redraw.Shape;
            }
        }
        if (Same(place, placed)) return shape ? Redraw.Shape : fades ? Redraw.Corners : Redraw.None;
        Put(place);
        return shape ? Redraw.Shape : Redraw.Corners;
    }

    void Fill()
    {
        Changed = false;
        filledFor = panel!.PixelsPerUnit;
        finalAlpha = FinalAlpha;
        fillVertices.Clear();
        fillUv.Clear();
        fillColours.Clear();
        if (finalAlpha > 0.001f)
        {
            try
            {
                OnFill(fillVertices, fillUv, fillColours);
                AfterFill?.Invoke(this, 0, fillVertices, fillUv, fillColours);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        var count = Math.Min(fillVertices.Count, Math.Min(fillUv.Count, fillColours.Count)) & ~3;
        if (localVertices.Length < count)
        {
            localVertices = new Vector3[Math.Max(count, localVertices.Length * 2)];
            Corners = new BatchVertex[localVertices.Length];
            ownColours = new uint[localVertices.Length];
        }
        CornerCount = count;
        for (var i = 0; i < count; i++)
        {
            localVertices[i] = fillVertices[i];
            Corners[i].Uv = fillUv[i];
            ownColours[i] = fillColours[i].Packed;
        }
        Tint();
    }

    /// <summary>Multiplies the colours by the alpha of everything above. They already include the widget's own alpha.</summary>
    void Tint()
    {
        alphaChanged = false;
        finalAlpha = FinalAlpha;
        var above = Alpha > 0f ? finalAlpha / Alpha : 0f;
        var share = (uint)(above * 256f + 0.5f);
        for (var i = 0; i < CornerCount; i++)
        {
            var c = ownColours[i];
            Corners[i].Colour = share >= 256 ? c : c & 0xFFFFFF | ((c >> 24) * share >> 8) << 24;
        }
    }

    void Put(Matrix4 place)
    {
        placed = place;
        if (SnapToPixels && place.m01 == 0f && place.m10 == 0f)
        {
            var pixels = panel!.PixelsPerUnit;
            place.m03 = MathF.Round(place.m03 * pixels) / pixels;
            place.m13 = MathF.Round(place.m13 * pixels) / pixels;
        }
        for (var i = 0; i < CornerCount; i++) Corners[i].Position = place.Point(localVertices[i]);
    }

    /// <summary>Compares two transforms, ignoring the rounding errors that occur when a panel moves with all its widgets.</summary>
    static bool Same(in Matrix4 a, in Matrix4 b) =>
        MathF.Abs(a.m03 - b.m03) < 0.002f && MathF.Abs(a.m13 - b.m13) < 0.002f && MathF.Abs(a.m23 - b.m23) < 0.01f
        && MathF.Abs(a.m00 - b.m00) < 1e-5f && MathF.Abs(a.m01 - b.m01) < 1e-5f && MathF.Abs(a.m10 - b.m10) < 1e-5f && MathF.Abs(a.m11 - b.m11) < 1e-5f
        && MathF.Abs(a.m02 - b.m02) < 1e-5f && MathF.Abs(a.m12 - b.m12) < 1e-5f;
}
