namespace Pathfinding;

/// <summary>
/// Plans routes over the walk grid of the running scene and walks units along them. Positions are world units on the
/// ground plane, one unit to a cell; yaws are radians, 0 along +z.
/// </summary>
/// <remarks>
/// Call it from the main thread. With <see cref="SetUsePathFinderThread"/> the walking happens on a thread of its own;
/// callbacks still come only from <see cref="UpdateTick"/> or <see cref="RaiseReadyPaths"/>, on the caller's thread.
/// </remarks>
public sealed partial class PathFinderLibrary : IDisposable
{
    /// <summary>The library that the game uses. A test puts a fresh one here.</summary>
    public static PathFinderLibrary Current { get; set; } = new();

    readonly Lock gate = new();
    readonly Dictionary<uint, Unit> units = [];
    readonly Dictionary<uint, float> speeds = [];
    readonly Queue<uint> ready = new();
    RoutePlanner? planner;
    Action<uint>? pathReady;

    /// <summary>
    /// Takes a copy of the cells (x + z × width, 1 = passable). The first two values are the sizes in tiles of 4 cells,
    /// rounded down; pass the true sizes as well where they are no multiples of 4.
    /// </summary>
    public void InitTerrain(int tilesX, int tilesZ, byte[] cells, bool localCopyScene, bool lowMode, int width = 0, int depth = 0)
    {
        var grid = new WalkGrid(width > 0 ? width : tilesX * 4, depth > 0 ? depth : tilesZ * 4, cells);
        lock (gate)
            planner = new RoutePlanner(grid);
    }

    /// <summary>Drops units and terrain. Speeds stay: the client sets them before it adds a scene's units.</summary>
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

    /// <summary>Units per second. Remembered for units that are yet to come.</summary>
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

    /// <summary>Walks after another unit until it stands no farther than <paramref name="max"/> away.</summary>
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

    /// <summary>True once a unit has arrived, and when there was no way.</summary>
    public bool IsUnitPathFinish(uint id)
    {
        lock (gate)
            return units.TryGetValue(id, out var unit) && unit.HasFinished;
    }

    /// <summary>
    /// Writes what is left of a unit's route as pairs (x, z), the destination first and the unit's own place left out. A
    /// pair with x 0 ends a list that does not fill the buffer. Of a longer route the part next to the unit is given.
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

    /// <summary>Blocks or opens the cells along a segment; units on their way plan anew if it lies across.</summary>
    public void SetMapObstructions(int type, float x0, float z0, float x1, float z1, bool walkable)
    {
        // Such a segment could only be a mistake, and walking it cell by cell would take minutes.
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

    /// <summary>Moves the point onto the nearest passable place. A passable point stays as it is.</summary>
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

    /// <summary>The callback gets the id of each unit whose route was planned after a move request.</summary>
    public void SetPathReadyCallback(Action<uint>? callback) => pathReady = callback;

    /// <summary>Advances all units, then reports the routes that became ready.</summary>
    public void UpdateTick(float seconds)
    {
        lock (gate)
            Advance(seconds);
        RaiseReadyPaths();
    }

    /// <summary>
    /// Reports routes that became ready. Needed each frame only while the library walks on its own thread and nobody
    /// calls <see cref="UpdateTick"/>.
    /// </summary>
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
