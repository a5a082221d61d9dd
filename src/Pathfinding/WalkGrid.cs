/*
 * Keeps one passable flag per cell and answers cell and straight-line queries on it. Everything
 * outside the grid counts as blocked, so callers need no bounds checks. RouteMesh copies the flags
 * into its own lattice when built, so while a RoutePlanner is in use, changes must go through its
 * SetPassable, which discards the old mesh. Line reads no flags and works on bare cell
 * coordinates.
 */
namespace Pathfinding;

/// <summary>The passable cells of a scene. Cell (x, z) covers the square from (x, z) to (x + 1, z + 1).</summary>
public sealed class WalkGrid
{
    public const int MaxSide = 1024;

    readonly bool[] passable;

    public WalkGrid(int width, int depth, ReadOnlySpan<byte> cells)
    {
        // Checked first so that width * depth below cannot overflow.
        if (width is < 1 or > MaxSide || depth is < 1 or > MaxSide)
            throw new ArgumentOutOfRangeException(nameof(width), $"Invalid walk grid size: {width} x {depth} cells. Each side must have 1 to {MaxSide} cells.");
        if (cells.Length < width * depth)
            throw new ArgumentException($"A walk grid of {width} x {depth} needs {width * depth} cells, but only {cells.Length} were given.", nameof(cells));

        Width = width;
        Depth = depth;
        passable = new bool[width * depth];
        // Only the value 1 opens a cell, and surplus cells are ignored.
        for (var i = 0; i < passable.Length; i++)
            passable[i] = cells[i] == 1;
    }

    public int Width { get; }
    public int Depth { get; }

    /// <summary>
    /// The cast turns a negative index into a huge one, so one comparison covers both ends.
    /// </summary>
    public bool IsPassable(int x, int z) =>
        (uint)x < (uint)Width && (uint)z < (uint)Depth && passable[x + z * Width];

    /// <summary>
    /// Floor puts -0.5 in cell -1, which is blocked, where a plain cast would give cell 0.
    /// </summary>
    public bool IsPassable(double x, double z) => IsPassable((int)Math.Floor(x), (int)Math.Floor(z));

    public void SetPassable(int x, int z, bool walkable)
    {
        if ((uint)x < (uint)Width && (uint)z < (uint)Depth)
            passable[x + z * Width] = walkable;
    }

    /// <summary>Returns whether the straight line between two points crosses only passable cells.</summary>
    public bool IsClear(double x0, double z0, double x1, double z1)
    {
        int x = (int)Math.Floor(x0), z = (int)Math.Floor(z0);
        int endX = (int)Math.Floor(x1), endZ = (int)Math.Floor(z1);
        if (!IsPassable(x, z) || !IsPassable(endX, endZ))
            return false;

        double dx = x1 - x0, dz = z1 - z0;
        int stepX = Math.Sign(dx), stepZ = Math.Sign(dz);
        var perX = stepX == 0 ? double.PositiveInfinity : 1 / Math.Abs(dx);
        var perZ = stepZ == 0 ? double.PositiveInfinity : 1 / Math.Abs(dz);
        // The fraction of the line at which it meets the next border on x. From x = 0.5 to 2.5
        // that is 0.25, then 0.75. Infinity keeps an axis without movement from being stepped.
        var nextX = stepX == 0 ? double.PositiveInfinity : (stepX > 0 ? x + 1 - x0 : x0 - x) * perX;
        var nextZ = stepZ == 0 ? double.PositiveInfinity : (stepZ > 0 ? z + 1 - z0 : z0 - z) * perZ;

        // On a tie z moves first, so a line through a cell corner also needs the z neighbour to be
        // passable.
        for (var left = Math.Abs(endX - x) + Math.Abs(endZ - z); left > 0; left--)
        {
            if (nextX < nextZ)
            {
                x += stepX;
                nextX += perX;
            }
            else
            {
                z += stepZ;
                nextZ += perZ;
            }
            if (!IsPassable(x, z))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Returns the cells of an obstruction that leads from one cell to another, excluding the end cell. The client uses the same algorithm for its
    /// own grid, so both always match.
    /// </summary>
    public static IEnumerable<(int X, int Z)> Line(int x0, int z0, int x1, int z1)
    {
        int stepX = Math.Sign(x1 - x0), stepZ = Math.Sign(z1 - z0);
        long normalX = z1 - z0, normalZ = x0 - x1;
        var edge = stepZ == 1 ? 1 : 0;
        int x = x0, z = z0;

        while (x != x1)
        {
            yield return (x, z);
            if (z == z1)
            {
                x += stepX;
                continue;
            }
            // The signs tell on which side of the line the two ends of the cell's next z border
            // lie. Equal signs mean the line misses that border, so x moves; otherwise z does.
            // From (0, 0) to (2, 1) the values are -2 and -1, then -1 and 0, which yields (0, 0),
            // (1, 0), (1, 1). Moving one axis at a time leaves no diagonal gaps.
            var near = normalX * (x - x0) + normalZ * (z + edge - z0);
            var far = near + normalX;
            if (Math.Sign(near) * Math.Sign(far) > 0)
                x += stepX;
            else
                z += stepZ;
        }
        for (; z != z1; z += stepZ)
            yield return (x, z);
    }
}
