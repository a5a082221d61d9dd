/*
 * Provides the rectangle arithmetic of the quadtree: growing bounds, testing overlap and
 * containment, and cutting a rectangle into quarters.
 */
namespace QuadTree;

/// <summary>A rectangle on the ground.</summary>
public struct Quad(float minX, float minY, float maxX, float maxY)
{
    public float MinX = minX, MinY = minY, MaxX = maxX, MaxY = maxY;

    /// <summary>An empty rectangle that can be extended with <see cref="Include"/>.</summary>
    public static Quad Empty => new(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);

    public void Set(float minX, float minY, float maxX, float maxY) => (MinX, MinY, MaxX, MaxY) = (minX, minY, maxX, maxY);
    /// <summary>
    /// The first point added to an empty rectangle becomes both its minimum and its maximum.
    /// </summary>
    public void Include(float x, float y) => (MinX, MinY, MaxX, MaxY) = (MathF.Min(MinX, x), MathF.Min(MinY, y), MathF.Max(MaxX, x), MathF.Max(MaxY, y));

    /// <summary>Whether the rectangles overlap. Sharing an edge is not enough.</summary>
    public readonly bool Intersects(in Quad other) => MinX < other.MaxX && MinY < other.MaxY && MaxX > other.MinX && MaxY > other.MinY;
    /// <summary>
    /// Shared edges count as inside here, unlike in the test for a point below, where a point on
    /// the edge is outside.
    /// </summary>
    public readonly bool Contains(in Quad other) => other.MinX >= MinX && other.MinY >= MinY && other.MaxX <= MaxX && other.MaxY <= MaxY;
    public readonly bool Contains(float x, float y) => x > MinX && y > MinY && x < MaxX && y < MaxY;

    /// <summary>
    /// Numbers the quarters around the centre. For a square from 0 to 10, index 0 covers 0 to 5 on
    /// both axes, and index 2 covers 5 to 10.
    /// </summary>
    internal readonly Quad Quadrant(int index)
    {
        float midX = MinX + (MaxX - MinX) * 0.5f, midY = MinY + (MaxY - MinY) * 0.5f;
        return index switch
        {
            0 => new Quad(MinX, MinY, midX, midY),
            1 => new Quad(midX, MinY, MaxX, midY),
            2 => new Quad(midX, midY, MaxX, MaxY),
            _ => new Quad(MinX, midY, midX, MaxY),
        };
    }
}
