using Engine;
using Pathfinding;

/// <summary>Passes the scene's walk grid and all calls to the path-finding library. Units are identified by the object IDs of characters.</summary>
public class Navigation : Component
{
    /// <summary>The side length of a tile in the library, in cells.</summary>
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
        // Pass the exact size, because maps need not consist of whole tiles. With a rounded width, each row of cells would be shifted.
        Library.InitTerrain(width / TERRAIN_TILE_SIZE, depth / TERRAIN_TILE_SIZE, cells, map.bLocalCopyScn, false, width, depth);
    }

    /// <summary>Handles the paths that the library has calculated on its own thread. This has to happen on the main thread.</summary>
    public override void OnFrame() => Library.RaiseReadyPaths();

    /// <summary>Called when a path has been calculated. For the main player, it is then reported to the server in sections.</summary>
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

    /// <summary>Sets the speed in units per second.</summary>
    public static void SetSpeed(uint id, float speed) => Library.SetSpeed(id, speed);
    public static void SetMapObstructions(int type, float x0, float z0, float x1, float z1, bool walkable) => Library.SetMapObstructions(type, x0, z0, x1, z1, walkable);
    public static bool GetCurrentPath(uint id, float[] buffer, int length) => Library.GetCurrentPath(id, buffer, length);
    public static void SetPathReadyCallback(Action<uint>? callback) => Library.SetPathReadyCallback(callback);
    public static void SetUsePathFinderThread(bool on) => Library.SetUsePathFinderThread(on);
    public static void FindNearestPassablePos(ref float x, ref float z) => Library.FindNearestPassablePos(ref x, ref z);

    /// <summary>Blocks or opens the cells along a line, both in the library and in the scene's own grid.</summary>
    public static void SetMapObstructionsLine(float x0, float z0, float x1, float z1, bool walkable)
    {
        SetMapObstructions(0, x0, z0, x1, z1, walkable);
        SceneMng.Instance.SetMapObstructions(0, x0, z0, x1, z1, walkable);
    }
}
