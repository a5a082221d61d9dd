/*
 * Checks routes through a grid against an independent brute-force search. The randomised test
 * builds a grid per seed, plans a route between two free cells and compares its length with
 * ShortestByCorners, which runs Dijkstra's algorithm over the corners of blocked cells. IsFree
 * decides which corners see each other, using Clip for one axis at a time. Draw turns text maps
 * into grids for the fixed cases.
 */
namespace Pathfinding.Tests;

public class RouteTests
{
    [Theory]
    [InlineData(10, 10, 0.15, 60)]
    [InlineData(10, 10, 0.4, 60)]
    [InlineData(20, 7, 0.25, 30)]
    public void Routes_are_unobstructed_and_as_short_as_possible(int width, int depth, double blocked, int rounds)
    {
        for (var seed = 0; seed < rounds; seed++)
        {
            var random = new Random(seed);
            var grid = RandomGrid(random, width, depth, blocked);
            (double X, double Z) start = MiddleOfPassable(grid, random), end = MiddleOfPassable(grid, random);

            var route = new List<(double X, double Z)>();
            var found = new RoutePlanner(grid).FindRoute(start.X, start.Z, end.X, end.Z, route);
            var best = ShortestByCorners(grid, start, end);
            // The planner may report failure or lead to a substitute position. Both are accepted
            // only if the brute-force search finds no way to the target either.
            if (!found || route[^1] != end)
            {
                Assert.True(double.IsInfinity(best), $"seed {seed}: a way of {best} was not found");
                continue;
            }

            double length = 0;
            var at = start;
            foreach (var next in route)
            {
                Assert.True(grid.IsClear(at.X, at.Z, next.X, next.Z), $"seed {seed}: blocked between {at} and {next}");
                length += Distance(at, next);
                at = next;
            }
            // With a best length of 20 the limit is 20.021. The constant leaves some room when
            // start and end coincide and the best is 0.
            Assert.True(length <= best * 1.001 + 0.001, $"seed {seed}: {length} long, best {best}");
        }
    }

    [Fact]
    public void A_blocked_target_is_replaced_by_a_reachable_position_nearby()
    {
        // The closest free cell to the target is across the wall, where the route cannot go.
        var grid = Draw(
            "..........",
            "##########",
            "###.......",
            "..........");
        var route = new List<(double X, double Z)>();

        Assert.True(new RoutePlanner(grid).FindRoute(8.5, 0.5, 1.5, 2.6, route));
        Assert.InRange(route[^1].Z, 0, 1);
        // Here the target itself is free, but it lies far behind the wall, so the planner must
        // give up instead of offering a substitute.
        Assert.False(new RoutePlanner(Draw("....................#...............")).FindRoute(0.5, 0.5, 35.5, 0.5, route));
    }

    [Fact]
    public void Obstructions_cover_the_same_cells_as_in_the_clients_grid()
    {
        // A line contains its first cell but not its last, so equal ends give no cells.
        Assert.Equal([(0, 0), (1, 0), (2, 0)], WalkGrid.Line(0, 0, 3, 0));
        Assert.Equal([(2, 5), (2, 4)], WalkGrid.Line(2, 5, 2, 3));
        Assert.Empty(WalkGrid.Line(4, 4, 4, 4));
        Assert.Equal((4, 3), WalkGrid.Line(0, 0, 5, 3).Last());
    }

    /// <summary>Creates a grid from a map. The first row is the far side.</summary>
    internal static WalkGrid Draw(params string[] rows)
    {
        int width = rows[0].Length, depth = rows.Length;
        var cells = new byte[width * depth];
        for (var z = 0; z < depth; z++)
        {
            // The text is read bottom-up: with four rows, z = 0 comes from rows[3]. No row may be
            // shorter than the first.
            for (var x = 0; x < width; x++)
                cells[x + z * width] = rows[depth - 1 - z][x] == '.' ? (byte)1 : (byte)0;
        }
        return new WalkGrid(width, depth, cells);
    }

    static WalkGrid RandomGrid(Random random, int width, int depth, double blocked)
    {
        var cells = new byte[width * depth];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = random.NextDouble() < blocked ? (byte)0 : (byte)1;
        // Guarantees one free cell, because MiddleOfPassable would loop forever on a fully blocked
        // grid.
        cells[0] = 1;
        return new WalkGrid(width, depth, cells);
    }

    static (double X, double Z) MiddleOfPassable(WalkGrid grid, Random random)
    {
        while (true)
        {
            int x = random.Next(grid.Width), z = random.Next(grid.Depth);
            if (grid.IsPassable(x, z))
                return (x + 0.5, z + 0.5);
        }
    }

    /// <summary>Finds the length of the shortest route by brute force, using the lines of sight between all corners.</summary>
    static double ShortestByCorners(WalkGrid grid, (double X, double Z) start, (double X, double Z) end)
    {
        const double margin = 0.25;
        List<(double X, double Z)> points = [start, end];
        for (var z = -1; z <= grid.Depth; z++)
        {
            for (var x = -1; x <= grid.Width; x++)
            {
                if (!grid.IsPassable(x, z))
                {
                    points.AddRange([
                        (x - margin, z - margin), (x + 1 + margin, z - margin),
                        (x - margin, z + 1 + margin), (x + 1 + margin, z + 1 + margin)
                    ]);
                }
            }
        }
        // Drops corners that lie inside another widened cell. Start and end survive, being 0.5
        // away from the edges of their cells, and the start stays at index 0.
        points = points.Where(p => IsFree(grid, p, p, margin)).Distinct().ToList();

        var lengths = Enumerable.Repeat(double.PositiveInfinity, points.Count).ToArray();
        var settled = new bool[points.Count];
        lengths[0] = 0;
        for (var round = 0; round < points.Count; round++)
        {
            var next = -1;
            for (var i = 0; i < points.Count; i++)
            {
                if (!settled[i] && !double.IsInfinity(lengths[i]) && (next < 0 || lengths[i] < lengths[next]))
                    next = i;
            }
            // The start is settled in round 0, so afterwards a value below 1 can only be -1:
            // nothing reachable is left, and the end keeps its infinite length. Once the end is
            // the nearest point, its length is final. If start and end are equal, that happens at
            // once with 0.
            if (next <= 0 && round > 0 || next == points.IndexOf(end))
                break;
            settled[next] = true;
            for (var i = 0; i < points.Count; i++)
            {
                var length = lengths[next] + Distance(points[next], points[i]);
                if (length < lengths[i] && IsFree(grid, points[next], points[i], margin))
                    lengths[i] = length;
            }
        }
        return lengths[points.IndexOf(end)];
    }

    static bool IsFree(WalkGrid grid, (double X, double Z) a, (double X, double Z) b, double margin)
    {
        // Blocked cells are widened by the margin and then narrowed by this amount, so that a way
        // along a widened edge or through a corner point counts as free. Cell 3 covers about 2.75
        // to 4.25. A way is blocked if one stretch of it is within the bounds on both axes.
        const double touch = 1e-6;
        for (var z = -1; z <= grid.Depth; z++)
        {
            for (var x = -1; x <= grid.Width; x++)
            {
                if (grid.IsPassable(x, z))
                    continue;
                double from = 0, until = 1;
                if (Clip(a.X, b.X, x - margin + touch, x + 1 + margin - touch, ref from, ref until)
                    && Clip(a.Z, b.Z, z - margin + touch, z + 1 + margin - touch, ref from, ref until))
                    return false;
            }
        }
        return true;
    }

    static bool Clip(double a, double b, double low, double high, ref double from, ref double until)
    {
        if (Math.Abs(b - a) < 1e-12)
            return a > low && a < high;
        // Fractions of the way at which it crosses the bounds. From 0.5 to 4.5 with bounds 2.75
        // and 4.25 they are 0.5625 and 0.9375. Min and Max make this work in both directions.
        double first = (low - a) / (b - a), second = (high - a) / (b - a);
        from = Math.Max(from, Math.Min(first, second));
        until = Math.Min(until, Math.Max(first, second));
        return from < until;
    }

    static double Distance((double X, double Z) a, (double X, double Z) b) =>
        Math.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z));
}
