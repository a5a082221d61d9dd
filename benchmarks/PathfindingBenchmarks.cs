/*
 * Measures route finding and unit movement on a generated map, and then routes on the map of the
 * village. Country makes the cells that both the planner and the unit library use, and
 * RoutesInVillage builds its own grid from the map data. One random generator with a fixed seed is
 * passed through all of this, so runs are repeatable, but an extra draw anywhere changes all
 * places drawn after it.
 */
using Engine;
using Pathfinding;

namespace Benchmarks;

/// <summary>Path finding and moving units on a grid of the maximum size, with woods and houses.</summary>
public sealed class PathfindingBenchmarks : IBenchmark
{
    /// <summary>
    /// InitTerrain gets Side / 4, so Side must be a multiple of 4. The route ends at 297.5 and the
    /// result's name says 300, so both depend on these values too.
    /// </summary>
    const int Side = 300, Units = 300;

    public string Group => "paths";

    public void Run(Results results)
    {
        var random = new Random(4);
        var cells = Country(random);
        var planner = new RoutePlanner(new WalkGrid(Side, Side, cells));
        var route = new List<(double X, double Z)>();
        // Both ends are always free: the border wall is one cell thick, and Country puts no block
        // in the cells 1 to 4 or 294 to 298.
        results.Report("route from corner to corner", Results.Milliseconds(() => planner.FindRoute(2.5, 2.5, 297.5, 297.5, route), 200), "ms");

        var open = false;
        results.Report("route after cells have changed", Results.Milliseconds(() =>
        {
            // Flips the cell on each call, so from the second call on the grid differs from the
            // one the last route was found on.
            planner.SetPassable(150, 150, open = !open);
            planner.FindRoute(2.5, 2.5, 297.5, 297.5, route);
        }, 50), "ms");

        using var library = new PathFinderLibrary();
        library.InitTerrain(Side / 4, Side / 4, cells, false, false);
        for (uint id = 1; id <= Units; id++)
        {
            library.SetSpeed(id, 5);
            library.AddUnit(id, 0.01f, random.Next(Side), 0, random.Next(Side), 0);
            library.MoveToPointRange(id, random.Next(Side), random.Next(Side));
        }
        // One tick runs untimed, so work that only follows new orders does not have to be part of
        // the mean.
        library.UpdateTick(0.02f);
        results.Report("update of 300 moving units", Results.Milliseconds(() => library.UpdateTick(0.02f), 200), "ms");
        var village = RoutesInVillage(random);
        results.Report("route through the village", village.Average(), "ms");
        results.Report("slowest of 200 routes through the village", village.Max(), "ms");
    }

    /// <summary>
    /// Returns one time for each of 200 routes, the best of ten tries. The caller's maximum is
    /// therefore a route that is really slow, not one that was disturbed once.
    /// </summary>
    static List<double> RoutesInVillage(Random random)
    {
        using var game = Headless.Create(new HeadlessOptions { ErrorsFail = false, Content = PackedContent.Folder });
        var map = new SceneMng();
        map.LoadSceneInfo(BundleManager.LoadMapData("lantern_lake.scn.txt")!.Bytes);
        var cells = new byte[map.CellCount];
        // Cells are stored row by row: the remainder is x and the quotient is z.
        for (var i = 0; i < cells.Length; i++) cells[i] = map.IsPass(i % map.MapWidth, i / map.MapWidth) ? (byte)1 : (byte)0;
        var grid = new WalkGrid(map.MapWidth, map.MapDepth, cells);
        var planner = new RoutePlanner(grid);
        var route = new List<(double X, double Z)>();
        // The places are drawn while the list is built, so each action repeats the same route and
        // the search for free places is not timed.
        List<Action> routes = [.. Enumerable.Range(0, 200).Select<int, Action>(_ =>
        {
            var (from, to) = (FreePlace(), FreePlace());
            return () => planner.FindRoute(from.X, from.Z, to.X, to.Z, route);
        })];
        Results.Settle(() => routes.ForEach(static find => find()));
        return routes.ConvertAll(static find => Enumerable.Range(0, 10).Min(_ => Results.Once(find)));

        (double X, double Z) FreePlace()
        {
            // Tries random cells until one is passable, so the map needs at least one. Adding 0.5
            // gives the centre of the cell.
            while (true)
            {
                double x = random.Next(grid.Width) + 0.5, z = random.Next(grid.Depth) + 0.5;
                if (grid.IsPassable(x, z)) return (x, z);
            }
        }
    }

    static byte[] Country(Random random)
    {
        var cells = new byte[Side * Side];
        Array.Fill(cells, (byte)1);
        // Places 100 blocks of 8 by 8 cells and 300 of 2 by 2. They may overlap.
        for (var i = 0; i < 400; i++) Block(i < 100 ? 8 : 2);
        // Closes all four edges in one pass. For i = 5 it clears the cells 5, 1500, 89705 and
        // 1799, which are on the first row, first column, last row and last column.
        for (var i = 0; i < Side; i++) cells[i] = cells[i * Side] = cells[(Side - 1) * Side + i] = cells[i * Side + Side - 1] = 0;
        return cells;

        void Block(int size)
        {
            int x = random.Next(5, Side - size - 5), z = random.Next(5, Side - size - 5);
            for (var i = 0; i < size * size; i++) cells[x + i % size + (z + i / size) * Side] = 0;
        }
    }
}
