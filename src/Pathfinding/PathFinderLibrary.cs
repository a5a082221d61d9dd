namespace Pathfinding;

/// <summary>
/// Plans routes on the current scene's walk grid and moves units along them. Positions are world units on the ground plane, with one unit per cell.
/// Yaw angles are in radians, starting at 0 along +z.
/// </summary>
/// <remarks>
/// Call the methods from the main thread only. <see cref="SetUsePathFinderThread"/> can make units move on a separate thread, but callbacks still run
/// on the caller's thread, from <see cref="UpdateTick"/> or <see cref="RaiseReadyPaths"/>.
/// </remarks>
public sealed partial class PathFinderLibrary : IDisposable
{
    /// <summary>Gets or sets the instance that the game uses. Tests replace it.</summary>
    public static PathFinderLibrary Current { get; set; } = new();

    readonly Lock gate = new();
    readonly Dictionary<uint, Unit> units = [];
    readonly Dictionary<uint, float> speeds = [];
    readonly Queue<uint> ready = new();
    RoutePlanner? planner;
    Action<uint>? pathReady;

    /// <summary>
    /// Copies the cells of a scene (index x + z × width, 1 = passable). <paramref name="tilesX"/> and <paramref name="tilesZ"/> are the size in tiles
    /// of 4 × 4 cells, rounded down. If the size in cells is not a multiple of 4, pass the exact <paramref name="width"/> and <paramref
    /// name="depth"/> as well.
    /// </summary>
    public void InitTerrain(int tilesX, int tilesZ, byte[] cells, bool localCopyScene, bool lowMode, int width = 0, int depth = 0)
    {
        var grid = new WalkGrid(width > 0 ? width : tilesX * 4, depth > 0 ? depth : tilesZ * 4, cells);
        lock (gate)
            planner = new RoutePlanner(grid);
    }

    /// <summary>Removes all units and the terrain. Speeds are kept, because the client sets them before it adds the units of a scene.</summary>
    public void GameEnd()
    {
        lock (gate)
        {
            units.Clear();
            ready.Clear();
            planner = null;
        }
    }

    public int AddUnit(uint id, float radius, float x, float y, float z, float yaw)
    {
        lock (gate)
            units[id] = new Unit { Radius = radius, X = x, Y = y, Z = z, Yaw = yaw, Speed = speeds.GetValueOrDefault(id) };
        return 0;
    }

    public void RemoveUnit(uint id)
    {
        lock (gate)
            units.Remove(id);
    }

    public void SetUnitPosition(uint id, float x, float y, float z, float yaw)
    {
        lock (gate)
        {
            if (units.TryGetValue(id, out var unit))
                (unit.X, unit.Y, unit.Z, unit.Yaw) = (x, y, z, yaw);
        }
    }

    public void GetUnitPosition(uint id, out float x, out float y, out float z, out float yaw)
    {
        lock (gate)
        {
            (x, y, z, yaw) = units.TryGetValue(id, out var unit)
                ? ((float)unit.X, unit.Y, (float)unit.Z, unit.Yaw)
                : (-1, -1, -1, 0);
        }
    }

    /// <summary>Sets a unit's speed in world units per second. The unit does not have to exist yet.</summary>
    public void SetSpeed(uint id, float speed)
    {
        lock (gate)
        {
            speeds[id] = speed = float.IsFinite(speed) && speed > 0 ? speed : 0;
            if (units.TryGetValue(id, out var unit))
                unit.Speed = speed;
        }
    }

    public void MoveToPointRange(uint id, float x, float z)
    {
        lock (gate)
        {
            if (units.TryGetValue(id, out var unit))
                unit.HeadFor(x, z);
        }
    }

    /// <summary>Makes a unit follow another one until the distance is at most <paramref name="max"/>. <paramref name="min"/> is ignored.</summary>
    public void MoveToTargetRange(uint id, uint target, float min, float max)
    {
        lock (gate)
        {
            if (!units.TryGetValue(id, out var unit))
                return;
            if (units.TryGetValue(target, out var prey))
                unit.HeadFor(prey.X, prey.Z, target, max);
            else
                unit.Finish();
        }
    }

    public void StopMove(uint id)
    {
        lock (gate)
        {
            if (units.TryGetValue(id, out var unit))
                unit.Stop();
        }
    }

    public void SetUnitPathFinish(uint id, bool finished)
    {
        lock (gate)
        {
            if (units.TryGetValue(id, out var unit))
                unit.HasFinished = finished;
        }
    }

    /// <summary>Returns whether a unit has arrived, found no route or lost its target.</summary>
    public bool IsUnitPathFinish(uint id)
    {
        lock (gate)
            return units.TryGetValue(id, out var unit) && unit.HasFinished;
    }

    /// <summary>
    /// Writes the rest of a unit's route as pairs (x, z), from the destination back to the unit, whose own position is left out. A pair with x = 0
    /// ends the list if it does not fill the buffer. If the route is too long for the buffer, only the part closest to the unit is written.
    /// </summary>
    public bool GetCurrentPath(uint id, float[] buffer, int length)
    {
        var room = Math.Min(length, buffer.Length) / 2;
        lock (gate)
        {
            var count = 0;
            if (units.TryGetValue(id, out var unit))
            {
                count = Math.Min(room, unit.Route.Count - unit.Next);
                for (var i = 0; i < count; i++)
                {
                    (var x, var z) = unit.Route[unit.Next + count - 1 - i];
                    buffer[2 * i] = x == 0 ? 0.001f : (float)x;
                    buffer[2 * i + 1] = (float)z;
                }
            }
            if (count < room)
                buffer[2 * count] = buffer[2 * count + 1] = 0;
            return count > 0;
        }
    }

    /// <summary>Blocks or opens the cells along a segment. Units whose route is now blocked plan a new one.</summary>
    public void SetMapObstructions(int type, float x0, float z0, float x1, float z1, bool walkable)
    {
        // Ignore segments far outside the map. They can only be mistakes, and visiting every cell would take minutes.
        const float reach = 4 * WalkGrid.MaxSide;
        if (!(Math.Abs(x0) < reach && Math.Abs(z0) < reach && Math.Abs(x1) < reach && Math.Abs(z1) < reach))
            return;

        lock (gate)
        {
            if (planner == null)
                return;
            foreach ((var x, var z) in WalkGrid.Line((int)x0, (int)z0, (int)x1, (int)z1))
                planner.SetPassable(x, z, walkable);
            foreach (var unit in units.Values)
                unit.CheckRoute = true;
        }
    }

    /// <summary>Moves a point to the nearest passable position. A point that is passable stays where it is.</summary>
    public void FindNearestPassablePos(ref float x, ref float z)
    {
        lock (gate)
        {
            double nearX = x, nearZ = z;
            if (planner == null || planner.Grid.IsPassable(nearX, nearZ) || !planner.FindNearestPassable(ref nearX, ref nearZ))
                return;
            (x, z) = ((float)nearX, (float)nearZ);
        }
    }

    /// <summary>Sets the callback that receives the ID of each unit whose route is ready after a move request.</summary>
    public void SetPathReadyCallback(Action<uint>? callback) => pathReady = callback;

    /// <summary>Moves all units, then reports the routes that are ready.</summary>
    public void UpdateTick(float seconds)
    {
        lock (gate)
            Advance(seconds);
        RaiseReadyPaths();
    }

    /// <summary>Reports the routes that are ready. If units move on a separate thread, call this every frame instead of <see cref="UpdateTick"/>.</summary>
    public void RaiseReadyPaths()
    {
        while (true)
        {
            uint id;
            lock (gate)
            {
                if (!ready.TryDequeue(out id))
                    return;
            }
            pathReady?.Invoke(id);
        }
    }

    public void Dispose()
    {
        SetUsePathFinderThread(false);
        GameEnd();
    }
}
