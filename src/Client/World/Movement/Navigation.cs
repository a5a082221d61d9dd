using Engine;
using Pathfinding;

/// <summary>
/// Hands the scene's walk grid to the path-finding library and passes calls on to it. Units are the characters' object ids.
/// </summary>
public class Navigation : Component
{
    /// <summary>The library counts the map in tiles of so many cells.</summary>
    public const int TERRAIN_TILE_SIZE = 4;

    public static bool ShowTerrainTile;

    static Navigation() => GameStatics.EndWithGame(Forget);

    static PathFinderLibrary Library => PathFinderLibrary.Current;

    static void Forget()
    {
        Library.Dispose();
        PathFinderLibrary.Current = new PathFinderLibrary();
        ShowTerrainTile = false;
    }

    public override void OnStart()
    {
        SetPathReadyCallback(OnPathReady);
        var map = SceneMng.Instance;
        int width = map.MapWidth, depth = map.MapDepth;
        var cells = new byte[width * depth];
        for (var z = 0; z < depth; z++)
            for (var x = 0; x < width; x++) cells[x + z * width] = map.GetEMU(x, z)!.IsMapPass() ? (byte)1 : (byte)0;
        // Tiles are whole, maps need not be: without its true size the map would be sheared.
        Library.InitTerrain(width / TERRAIN_TILE_SIZE, depth / TERRAIN_TILE_SIZE, cells, map.bLocalCopyScn, false, width, depth);
    }

    /// <summary>With the library on a thread of its own nobody ticks it; what became ready is then fetched here, on the main thread.</summary>
    public override void OnFrame() => Library.RaiseReadyPaths();

    /// <summary>A route was planned. The main player tells the server about a long one in sections.</summary>
    static void OnPathReady(uint id)
    {
        var player = ObjManager.Instance.PlayerCha;
        if (player == null || player.objID != id || ClientCI.bFindPathClientOnly || ClientCI.GetClientCI() is not { } data) return;
        player.StartTask(data.WaitPathToSendMove());
    }

    public static void InitTerrain(int width, int depth, byte[] cells, bool localCopyScene, bool lowMode) =>
        Library.InitTerrain(width, depth, cells, localCopyScene, lowMode);
    public static void GameEnd() => Library.GameEnd();
    public static int AddUnit(uint id, float radius, float x, float y, float z, float yaw) => Library.AddUnit(id, radius, x, y, z, yaw);
    public static void RemoveUnit(uint id) => Library.RemoveUnit(id);
    public static void SetUnitPosition(uint id, float x, float y, float z, float yaw) => Library.SetUnitPosition(id, x, y, z, yaw);
    public static void GetUnitPosition(uint id, out float x, out float y, out float z, out float yaw) => Library.GetUnitPosition(id, out x, out y, out z, out yaw);
    public static void UpdateTick(float seconds) => Library.UpdateTick(seconds);
    public static void MoveToPointRange(uint id, float x, float z) => Library.MoveToPointRange(id, x, z);
    public static void MoveToTargetRange(uint id, uint target, float min, float max) => Library.MoveToTargetRange(id, target, min, max);
    public static void StopMove(uint id) => Library.StopMove(id);
    public static void SetUnitPathFinish(uint id, bool finished) => Library.SetUnitPathFinish(id, finished);
    public static bool IsUnitPathFinish(uint id) => Library.IsUnitPathFinish(id);

    /// <summary>Units per second.</summary>
    public static void SetSpeed(uint id, float speed) => Library.SetSpeed(id, speed);
    public static void SetMapObstructions(int type, float x0, float z0, float x1, float z1, bool walkable) => Library.SetMapObstructions(type, x0, z0, x1, z1, walkable);
    public static bool GetCurrentPath(uint id, float[] buffer, int length) => Library.GetCurrentPath(id, buffer, length);
    public static void SetPathReadyCallback(Action<uint>? callback) => Library.SetPathReadyCallback(callback);
    public static void SetUsePathFinderThread(bool on) => Library.SetUsePathFinderThread(on);
    public static void FindNearestPassablePos(ref float x, ref float z) => Library.FindNearestPassablePos(ref x, ref z);

    /// <summary>Blocks or opens the cells along a line, for the library and for our own grid alike.</summary>
    public static void SetMapObstructionsLine(float x0, float z0, float x1, float z1, bool walkable)
    {
        SetMapObstructions(0, x0, z0, x1, z1, walkable);
        SceneMng.Instance.SetMapObstructions(0, x0, z0, x1, z1, walkable);
    }
}
