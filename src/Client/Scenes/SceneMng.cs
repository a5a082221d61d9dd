/*
 * Stores the map as one flat list of cells, row after row, and answers whether a cell can be
 * entered and who occupies it. InitSceneMapData finds the scene's table row and loads its file,
 * and LoadSceneInfo copies the result into cells that are kept from map to map. The width, depth
 * and cell count decide which part of the list is valid, so setting them to zero is enough to
 * empty the map. Lookups by coordinates go through GetEMU, which checks them against these sizes.
 */
using Engine;
using GCGame.Table;

/// <summary>The map of the current scene, with its walkable cells and the obstacles added by the server.</summary>
public partial class SceneMng : Singleton<SceneMng>
{
    const int EMU_POOL_SIZE = 90_000;
    /// <summary>
    /// Both bits together are 129, which does not fit in an sbyte, so unchecked is needed to store
    /// them as -127.
    /// </summary>
    const sbyte Blocked = unchecked((sbyte)(0x80 | 0x01));

    readonly List<EMU> emuPool = new(EMU_POOL_SIZE);
    readonly List<SPortalUnit> portalPool = [];
    /// <summary>
    /// The number of pool entries in use. Cells beyond realEMUSize can still hold data of a larger
    /// map loaded earlier.
    /// </summary>
    int realEMUSize, realPortalSize;
    int terrainWidthMulDivNum, terrainHeightMulDivNum;
    static ushort objIDCount;

    public const int subDivideNum = 1;
    public bool bLocalCopyScn;
    public int iScnPKMode, iScnMaxObjNum;

    public int MapWidth => terrainWidthMulDivNum / subDivideNum;
    public int MapDepth => terrainHeightMulDivNum / subDivideNum;
    public int CellCount => realEMUSize;
    /// <summary>
    /// The slice builds a new list on each read, so take it once before using it repeatedly.
    /// </summary>
    public IReadOnlyList<SPortalUnit> portalList => portalPool[..realPortalSize];

    public SceneMng()
    {
        for (var i = 0; i < EMU_POOL_SIZE; i++) emuPool.Add(new EMU());
    }

    public void Clear()
    {
        emuPool.Clear();
        portalPool.Clear();
        Empty();
    }

    public void Init() { }
    public void OnDestry() { }

    /// <summary>Loads the map of a scene. If it cannot be read, the grid is empty and nobody can walk.</summary>
    public void InitSceneMapData(int sceneId)
    {
        // For 0 or an ID without a table row, the map loaded before stays in use.
        if (sceneId == 0 || TableManager.GetSceneInfoByID(sceneId, 0) is not { } scene) return;
        var data = BundleManager.LoadMapData(scene.FileName + ".scn.txt");
        if (data == null || !LoadSceneInfo(data.Bytes)) Empty();
        bLocalCopyScn = scene.LocalCopyScn == 1;
        iScnMaxObjNum = scene.ThingLimit;
    }

    /// <summary>Loads a map file. Returns false and changes nothing if it is damaged.</summary>
    public bool LoadSceneInfo(byte[] data)
    {
        // The whole file is read before any field is assigned, which is what leaves the old map
        // intact on failure.
        if (SceneMapFile.Read(data) is not { } map) return false;
        (terrainWidthMulDivNum, terrainHeightMulDivNum) = (map.Width, map.Depth);
        realEMUSize = map.Width * map.Depth;
        for (var i = 0; i < realEMUSize; i++)
        {
            // The pool grows one cell at a time if the map is larger than the pool, or after Clear
            // has emptied it.
            if (i == emuPool.Count) emuPool.Add(new EMU());
            map.FillCell(i, emuPool[i]);
        }
        portalPool.Clear();
        portalPool.AddRange(map.Portals);
        realPortalSize = portalPool.Count;
        return true;
    }

    void Empty() => terrainWidthMulDivNum = terrainHeightMulDivNum = realEMUSize = realPortalSize = 0;

    public bool IsValidateIndex(int x, int z) => x >= 0 && z >= 0 && x < terrainWidthMulDivNum && z < terrainHeightMulDivNum;
    /// <summary>
    /// In a map 100 cells wide, cell (3, 2) is at index 3 + 2 * 100 = 203. Without the range check,
    /// x = 100 would give the first cell of the next row.
    /// </summary>
    public EMU? GetEMU(int i, int j) => IsValidateIndex(i, j) ? emuPool[i + j * terrainWidthMulDivNum] : null;
    public Vector3 GetNodePosition(int x, int z) => GetEMU(x, z)?.pos ?? Vector3.Zero;

    /// <summary>Whether a cell can be entered. Cells occupied by other objects are only blocked if an object ID is given.</summary>
    public bool IsPass(int x, int z, ushort objID = EMU.NoOwner) =>
        GetEMU(x, z) is { } cell && (objID == EMU.NoOwner || cell.wObjID == EMU.NoOwner || cell.wObjID == objID) && cell.IsPassable;

    /// <summary>
    /// Unlike IsPass, this ignores whether the cell is walkable.
    /// </summary>
    public bool IsPlaced(int x, int z, ushort objID) => GetEMU(x, z) is { } cell && (cell.wObjID == objID || cell.wObjID == EMU.NoOwner);

    /// <summary>
    /// Replaces any previous owner of the cell. Passing EMU.NoOwner frees it.
    /// </summary>
    public bool Obj_SetMapPos(int x, int z, bool force, ushort objID)
    {
        if (GetEMU(x, z) is not { IsPassable: true } cell) return false;
        cell.wObjID = objID;
        return true;
    }

    public void SetGridWalkable(int i, int j, bool walkable)
    {
        // Blocking keeps the other bits, but unblocking clears them all: 4 becomes -123 when
        // blocked, and then 0, not 4.
        if (GetEMU(i, j) is { } cell) cell.bAttrib = walkable ? (sbyte)0 : (sbyte)(cell.bAttrib | Blocked);
    }

    /// <summary>Blocks or unblocks the cells that a line crosses, except for the last one.</summary>
    public void SetMapObstructions(int type, float x0, float y0, float x1, float y1, bool walkable)
    {
        int i = (int)x0, j = (int)y0, endI = (int)x1, endJ = (int)y1;
        // The edge is the row boundary that the line would cross next: the far side of the cell
        // when j rises, its near side when j falls.
        int startI = i, startJ = j, stepI = Math.Sign(endI - i), stepJ = Math.Sign(endJ - j), edge = stepJ > 0 ? 1 : 0;
        while (i != endI)
        {
            SetGridWalkable(i, j, walkable);
            // If both ends of that boundary lie on the same side of the line, the line leaves
            // through the next column, otherwise through the next row. From (0, 0) to (2, 1) this
            // visits (0, 0), (1, 0) and (1, 1).
            if (stepJ == 0 || j == endJ || Side(i, j + edge) * Side(i + 1, j + edge) > 0) i += stepI;
            else j += stepJ;
        }
        // Finishes the rows that remain once the last column is reached, which is the whole way
        // for a line within one column.
        for (; j != endJ; j += stepJ) SetGridWalkable(i, j, walkable);

        // Gives 0 for a point exactly on the line, which counts as a crossing. The factors are
        // widened to long so that the products do not overflow an int.
        long Side(int x, int y) => Math.Sign((long)(endJ - startJ) * (x - startI) + (long)(startI - endI) * (y - startJ));
    }

    public static ushort GenObjID() => ++objIDCount;

    /// <summary>
    /// A type of 0 or more takes precedence over the scene here, whereas in IsCopyScene the scene
    /// takes precedence and the type is used only without one.
    /// </summary>
    public static bool IsTongScene(Tab_SceneInfo? scene, int type = -1) => (type >= 0 ? type : scene?.ScnType) == 100;
    public static bool IsCopyScene(Tab_SceneInfo? scene, int type = -1) => (scene?.ScnType ?? type) > 0;
    public static bool IsDuelScn(Tab_SceneInfo? scene) => scene?.ScnType == 102;
    public static bool IsCutsceneScn(int sceneId) => TableManager.GetSceneInfoByID(sceneId, 0)?.ScnType == 110;
    public static bool IsPrisonFuben(int type) => type == 30;
}
