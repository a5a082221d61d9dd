namespace Pathfinding;

/// <summary>Plans routes on a grid whose cells can be blocked and opened at any time.</summary>
public sealed class RoutePlanner(WalkGrid grid)
{
    /// <summary>If the start or target is blocked, a free position up to this many cells away is used instead.</summary>
    const int SearchRadius = 8;

    RouteMesh? mesh;
    RouteSearch? search;

    public WalkGrid Grid => grid;

    public void SetPassable(int x, int z, bool walkable)
    {
        if (grid.IsPassable(x, z) == walkable)
            return;
        grid.SetPassable(x, z, walkable);
        mesh = null;
    }

    /// <summary>
    /// Writes the points of the route, excluding the start. The last one is the target, or the nearest reachable position if the target is blocked.
    /// Returns false if there is no route.
    /// </summary>
    public bool FindRoute(double x0, double z0, double x1, double z1, List<(double X, double Z)> route)
    {
        route.Clear();
        if (!IsUsable(x0, z0) || !IsUsable(x1, z1))
            return false;
        if (mesh == null || search == null)
        {
            mesh = new RouteMesh(grid);
            search = new RouteSearch(mesh);
        }

        double startX = x0, startZ = z0;
        var start = mesh.Locate(ref startX, ref startZ);
        if (start < 0)
        {
            if (!FindNearest(ref startX, ref startZ, -1))
                return false;
            start = mesh.Locate(ref startX, ref startZ);
            route.Add((startX, startZ));
        }

        double endX = x1, endZ = z1;
        var end = mesh.Locate(ref endX, ref endZ);
        if (end < 0)
        {
            if (!FindNearest(ref x1, ref z1, mesh.RegionOf(start)))
                return false;
            (endX, endZ) = (x1, z1);
            end = mesh.Locate(ref endX, ref endZ);
        }
        if (!search.Find(startX, startZ, start, endX, endZ, end, route))
            return false;

        // Planned routes keep a margin from walls, but the target can be inside that margin, so extend the route to the target itself.
        (double X, double Z) before = route.Count > 1 ? route[^2] : (x0, z0);
        if (grid.IsClear(before.X, before.Z, x1, z1))
            route[^1] = (x1, z1);
        else
            route.Add((x1, z1));
        return true;
    }

    /// <summary>Moves a point to the nearest passable position. A point that is passable stays where it is.</summary>
    public bool FindNearestPassable(ref double x, ref double z) =>
        IsUsable(x, z) && (grid.IsPassable(x, z) || FindNearest(ref x, ref z, -1, Math.Max(grid.Width, grid.Depth)));

    // Rejects points far outside the map, whose coordinates could overflow a cell index.
    static bool IsUsable(double x, double z) => Math.Abs(x) < 2 * WalkGrid.MaxSide && Math.Abs(z) < 2 * WalkGrid.MaxSide;

    bool FindNearest(ref double x, ref double z, int region, int radius = SearchRadius)
    {
        int middleX = (int)Math.Floor(x), middleZ = (int)Math.Floor(z);
        double best = double.PositiveInfinity, bestX = x, bestZ = z;

        // Cells in ring r are at least r - 1 away, so once a cell is found, at most one more ring can contain a closer one.
        for (var ring = 0; ring <= radius && ring - 1 < best; ring++)
        {
            for (var cellZ = middleZ - ring; cellZ <= middleZ + ring; cellZ++)
            {
                var step = Math.Abs(cellZ - middleZ) == ring ? 1 : Math.Max(1, 2 * ring);
                for (var cellX = middleX - ring; cellX <= middleX + ring; cellX += step)
                {
                    if (!grid.IsPassable(cellX, cellZ))
                        continue;
                    var nearX = Math.Clamp(x, cellX + RouteMesh.Margin, cellX + 1 - RouteMesh.Margin);
                    var nearZ = Math.Clamp(z, cellZ + RouteMesh.Margin, cellZ + 1 - RouteMesh.Margin);
                    var away = Math.Sqrt((nearX - x) * (nearX - x) + (nearZ - z) * (nearZ - z));
                    if (away < best && (region < 0 || IsIn(region, nearX, nearZ)))
                        (best, bestX, bestZ) = (away, nearX, nearZ);
                }
            }
        }
        (x, z) = (bestX, bestZ);
        return best < double.PositiveInfinity;
    }

    bool IsIn(int region, double x, double z)
    {
        var area = mesh!.Locate(ref x, ref z);
        return area >= 0 && mesh.RegionOf(area) == region;
    }
}
