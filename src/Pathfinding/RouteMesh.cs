namespace Pathfinding;

/// <summary>
/// The part of a grid where the centre of a unit can be, which is all passable cells minus a margin along blocked ones. It is divided into a few
/// large rectangles, called areas. The route search goes from area to area, which makes open ground very cheap.
/// </summary>
/// <remarks>
/// The rectangles are aligned to a lattice with two columns per cell: the inner part of the cell, and the seam between it and the next cell. A seam
/// is open only if both cells are. Lattice line k is at x + Margin for k = 2x, and at x + 1 - Margin for k = 2x + 1.
/// </remarks>
sealed class RouteMesh
{
    /// <summary>The minimum distance between a route and blocked cells so that characters do not scrape along walls.</summary>
    public const double Margin = 0.25;

    public enum Side
    {
        Up,
        Down,
        Right,
        Left
    }

    /// <summary>An opening between two rectangles. From and Until are lattice lines along the shared side.</summary>
    public readonly record struct Portal(int To, Side Side, int From, int Until);

    public readonly record struct Area(int Left, int Bottom, int Right, int Top);

    const int Blocked = -1;
    const int Unassigned = -2;

    readonly int columns;
    readonly int rows;
    readonly int[] owner;
    readonly List<Area> areas = [];
    readonly List<Portal> portals = [];
    readonly List<int> firstPortal = [];
    readonly int[] region;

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

    public int PointCount => (columns + 1) * (rows + 1);

    public Area this[int area] => areas[area];

    public ReadOnlySpan<Portal> PortalsOf(int area) =>
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(portals)[firstPortal[area]..firstPortal[area + 1]];

    /// <summary>Returns the region that an area belongs to. There is a route between any two areas of the same region.</summary>
    public int RegionOf(int area) => region[area];

    public int PointKey(int column, int row) => column + row * (columns + 1);

    public static double Position(int line) => (line >> 1) + ((line & 1) == 0 ? Margin : 1 - Margin);

    /// <summary>Returns the area at a point, or -1. A point in the margin of a passable cell is first moved out of the margin.</summary>
    public int Locate(ref double x, ref double z)
    {
        int cellX = (int)Math.Floor(x), cellZ = (int)Math.Floor(z);
        x = OffLine(x, cellX);
        z = OffLine(z, cellZ);
        var found = AreaAt(Band(x, cellX), Band(z, cellZ));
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
    /// Returns whether a lattice point is at an outer corner of blocked ground. Shortest routes only bend at these points. The output values give the
    /// direction of the blocked ground from the point.
    /// </summary>
    public bool IsCorner(int column, int row, out int blockedX, out int blockedZ)
    {
        // The seam is before an even line and after an odd one.
        blockedX = (column & 1) == 0 ? -1 : 1;
        blockedZ = (row & 1) == 0 ? -1 : 1;
        int innerX = column & ~1, innerZ = row & ~1;
        return AreaAt(innerX + blockedX, innerZ + blockedZ) < 0
            && AreaAt(innerX + blockedX, innerZ) >= 0
            && AreaAt(innerX, innerZ + blockedZ) >= 0;
    }

    /// <summary>Moves a value slightly off a lattice line, because a route that starts exactly on one could not be assigned to a side.</summary>
    static double OffLine(double value, int cell)
    {
        const double gap = 1e-4;
        var inside = value - cell;
        if (Math.Abs(inside - Margin) < gap)
            return cell + Margin + gap;
        return Math.Abs(inside - (1 - Margin)) < gap ? cell + 1 - Margin - gap : value;
    }

    static int Band(double value, int cell)
    {
        var inside = value - cell;
        return 2 * cell + (inside < Margin ? -1 : inside > 1 - Margin ? 1 : 0);
    }

    int AreaAt(int column, int row) =>
        (uint)column < (uint)columns && (uint)row < (uint)rows ? owner[column + row * columns] : Blocked;

    void MarkOpenGround(WalkGrid grid)
    {
        for (var row = 0; row < rows; row++)
        {
            int low = row >> 1, high = (row + 1) >> 1;
            var line = owner.AsSpan(row * columns, columns);
            var before = false;
            for (var cell = 0; cell < grid.Width; cell++)
            {
                var open = grid.IsPassable(cell, low) && (low == high || grid.IsPassable(cell, high));
                line[2 * cell] = open ? Unassigned : Blocked;
                if (cell > 0)
                    line[2 * cell - 1] = open && before ? Unassigned : Blocked;
                before = open;
            }
        }
    }

    void CutIntoAreas()
    {
        for (var row = 0; row < rows; row++)
        {
            var line = owner.AsSpan(row * columns, columns);
            for (var column = 0; column < columns; column++)
            {
                if (line[column] != Unassigned)
                    continue;

                var width = OpenRun(line[column..]);
                var height = 1;
                while (row + height < rows && OpenRun(owner.AsSpan((row + height) * columns + column, width)) == width)
                    height++;

                for (var i = 0; i < height; i++)
                    owner.AsSpan((row + i) * columns + column, width).Fill(areas.Count);
                areas.Add(new Area(column, row, column + width, row + height));
                column += width - 1;
            }
        }
    }

    static int OpenRun(ReadOnlySpan<int> cells)
    {
        var end = cells.IndexOfAnyExcept(Unassigned);
        return end < 0 ? cells.Length : end;
    }

    void FindPortals()
    {
        for (var i = 0; i < areas.Count; i++)
        {
            firstPortal.Add(portals.Count);
            var area = areas[i];
            FindPortals(Side.Up, area.Left, area.Right, area.Top);
            FindPortals(Side.Down, area.Left, area.Right, area.Bottom - 1);
            FindPortals(Side.Right, area.Bottom, area.Top, area.Right);
            FindPortals(Side.Left, area.Bottom, area.Top, area.Left - 1);
        }
        firstPortal.Add(portals.Count);
    }

    void FindPortals(Side side, int from, int until, int across)
    {
        var vertical = side is Side.Up or Side.Down;
        int start = from, current = Blocked;
        for (var along = from; along < until; along++)
        {
            var next = vertical ? AreaAt(along, across) : AreaAt(across, along);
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

    int[] NumberRegions()
    {
        var numbers = new int[areas.Count];
        var open = new Stack<int>();
        var count = 0;
        for (var first = 0; first < areas.Count; first++)
        {
            if (numbers[first] != 0)
                continue;
            numbers[first] = ++count;
            open.Push(first);
            while (open.TryPop(out var area))
            {
                foreach (var portal in PortalsOf(area))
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
