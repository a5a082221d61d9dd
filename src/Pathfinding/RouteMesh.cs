namespace Pathfinding;

/// <summary>
/// The ground of a grid on which a unit's middle may stand: all passable cells, less a margin along blocked ones, cut
/// into few large rectangles. Routes are searched from rectangle to rectangle, so open ground costs next to nothing.
/// </summary>
/// <remarks>
/// The rectangles lie on a lattice with two columns per cell: the inner part of the cell, and the seam to its neighbour,
/// which is open only where both cells are. Lattice line k stands at x + Margin for k = 2x and at x + 1 - Margin for
/// k = 2x + 1.
/// </remarks>
internal sealed class RouteMesh
{
    /// <summary>How far routes keep from blocked cells, so that a figure does not scrape along walls.</summary>
    public const double Margin = 0.25;

    public enum Side
    {
        Up,
        Down,
        Right,
        Left
    }

    /// <summary>An opening between two rectangles, in lattice lines along the shared side.</summary>
    public readonly record struct Portal(int To, Side Side, int From, int Until);

    public readonly record struct Area(int Left, int Bottom, int Right, int Top);

    private const int Blocked = -1;
    private const int Unassigned = -2;

    private readonly int columns;
    private readonly int rows;
    private readonly int[] owner;
    private readonly List<Area> areas = [];
    private readonly List<Portal> portals = [];
    private readonly List<int> firstPortal = [];
    private readonly int[] region;

    public RouteMesh(WalkGrid grid)
    {
        columns = 2 * grid.Width - 1;
        rows = 2 * grid.Depth - 1;
        owner = new int[columns * rows];
        MarkOpenGround(grid);
        CutIntoAreas();
        FindPortals();
        region = NumberRegions();
    }

    public int AreaCount => areas.Count;
    public int PointCount => (columns + 1) * (rows + 1);

    public Area this[int area] => areas[area];

    public ReadOnlySpan<Portal> PortalsOf(int area) =>
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(portals)[firstPortal[area]..firstPortal[area + 1]];

    /// <summary>Areas with the same number can be reached from each other.</summary>
    public int RegionOf(int area) => region[area];

    public int PointKey(int column, int row) => column + row * (columns + 1);

    public static double Position(int line) => (line >> 1) + ((line & 1) == 0 ? Margin : 1 - Margin);

    /// <summary>The area at a point, or -1. A point in the margin of a passable cell is first moved out of it.</summary>
    public int Locate(ref double x, ref double z)
    {
        int cellX = (int)Math.Floor(x), cellZ = (int)Math.Floor(z);
        x = OffLine(x, cellX);
        z = OffLine(z, cellZ);
        int found = AreaAt(Band(x, cellX), Band(z, cellZ));
        if (found >= 0)
            return found;

        found = AreaAt(2 * cellX, 2 * cellZ);
        if (found >= 0)
        {
            x = OffLine(Math.Clamp(x, cellX + Margin, cellX + 1 - Margin), cellX);
            z = OffLine(Math.Clamp(z, cellZ + Margin, cellZ + 1 - Margin), cellZ);
        }
        return found;
    }

    /// <summary>
    /// True for a lattice point at the outer corner of blocked ground, the only places where a shortest route bends.
    /// The direction tells on which side of the point the blocked ground lies.
    /// </summary>
    public bool IsCorner(int column, int row, out int blockedX, out int blockedZ)
    {
        // The seam lies before an even line and behind an odd one.
        blockedX = (column & 1) == 0 ? -1 : 1;
        blockedZ = (row & 1) == 0 ? -1 : 1;
        int innerX = column & ~1, innerZ = row & ~1;
        return AreaAt(innerX + blockedX, innerZ + blockedZ) < 0
            && AreaAt(innerX + blockedX, innerZ) >= 0
            && AreaAt(innerX, innerZ + blockedZ) >= 0;
    }

    /// <summary>A route that began exactly on a lattice line could not tell on which side of it.</summary>
    private static double OffLine(double value, int cell)
    {
        const double gap = 1e-4;
        double inside = value - cell;
        if (Math.Abs(inside - Margin) < gap)
            return cell + Margin + gap;
        return Math.Abs(inside - (1 - Margin)) < gap ? cell + 1 - Margin - gap : value;
    }

    private static int Band(double value, int cell)
    {
        double inside = value - cell;
        return 2 * cell + (inside < Margin ? -1 : inside > 1 - Margin ? 1 : 0);
    }

    private int AreaAt(int column, int row) =>
        (uint)column < (uint)columns && (uint)row < (uint)rows ? owner[column + row * columns] : Blocked;

    private void MarkOpenGround(WalkGrid grid)
    {
        for (int row = 0; row < rows; row++)
        {
            int low = row >> 1, high = (row + 1) >> 1;
            Span<int> line = owner.AsSpan(row * columns, columns);
            bool before = false;
            for (int cell = 0; cell < grid.Width; cell++)
            {
                bool open = grid.IsPassable(cell, low) && (low == high || grid.IsPassable(cell, high));
                line[2 * cell] = open ? Unassigned : Blocked;
                if (cell > 0)
                    line[2 * cell - 1] = open && before ? Unassigned : Blocked;
                before = open;
            }
        }
    }

    private void CutIntoAreas()
    {
        for (int row = 0; row < rows; row++)
        {
            Span<int> line = owner.AsSpan(row * columns, columns);
            for (int column = 0; column < columns; column++)
            {
                if (line[column] != Unassigned)
                    continue;

                int width = OpenRun(line[column..]);
                int height = 1;
                while (row + height < rows && OpenRun(owner.AsSpan((row + height) * columns + column, width)) == width)
                    height++;

                for (int i = 0; i < height; i++)
                    owner.AsSpan((row + i) * columns + column, width).Fill(areas.Count);
                areas.Add(new Area(column, row, column + width, row + height));
                column += width - 1;
            }
        }
    }

    private static int OpenRun(ReadOnlySpan<int> cells)
    {
        int end = cells.IndexOfAnyExcept(Unassigned);
        return end < 0 ? cells.Length : end;
    }

    private void FindPortals()
    {
        for (int i = 0; i < areas.Count; i++)
        {
            firstPortal.Add(portals.Count);
            Area area = areas[i];
            FindPortals(Side.Up, area.Left, area.Right, area.Top);
            FindPortals(Side.Down, area.Left, area.Right, area.Bottom - 1);
            FindPortals(Side.Right, area.Bottom, area.Top, area.Right);
            FindPortals(Side.Left, area.Bottom, area.Top, area.Left - 1);
        }
        firstPortal.Add(portals.Count);
    }

    private void FindPortals(Side side, int from, int until, int across)
    {
        bool vertical = side is Side.Up or Side.Down;
        int start = from, current = Blocked;
        for (int along = from; along < until; along++)
        {
            int next = vertical ? AreaAt(along, across) : AreaAt(across, along);
            if (next == current)
                continue;
            if (current >= 0)
                portals.Add(new Portal(current, side, start, along));
            start = along;
            current = next;
        }
        if (current >= 0)
            portals.Add(new Portal(current, side, start, until));
    }

    private int[] NumberRegions()
    {
        var numbers = new int[areas.Count];
        var open = new Stack<int>();
        int count = 0;
        for (int first = 0; first < areas.Count; first++)
        {
            if (numbers[first] != 0)
                continue;
            numbers[first] = ++count;
            open.Push(first);
            while (open.TryPop(out int area))
            {
                foreach (Portal portal in PortalsOf(area))
                {
                    if (numbers[portal.To] != 0)
                        continue;
                    numbers[portal.To] = count;
                    open.Push(portal.To);
                }
            }
        }
        return numbers;
    }
}
