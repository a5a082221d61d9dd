using System.Collections;
using Engine;
using static GlobalDefine;

/// <summary>
/// Everything that stands in the running scene, by object id. Ids up to the scene's limit are the server's; the 2000 above it are
/// for what the client makes itself.
/// </summary>
public partial class ObjManager : Singleton<ObjManager>
{
    public const int DefaultClientCreateSize = 200, DefaultCollectObjCreateSize = 20, DefaultItemObjCreateSize = 20;
    public const int MaxPrivateIDArrayLength = 2000;

    /// <summary>The main player's character.</summary>
    public ClientCha PlayerCha = null!;

    /// <summary>Other players only.</summary>
    public readonly Dictionary<int, ObjWLP> allPlayerChaIdInScene = new(DefaultClientCreateSize);
    public readonly Dictionary<int, ObjWLP> allClientChaIdInScene = new(DefaultClientCreateSize);
    public readonly Dictionary<int, ObjWLP> allCollectObjIdInScene = new(DefaultCollectObjCreateSize);
    public readonly Dictionary<int, ObjWLP> allItemObjIdInScene = new(DefaultItemObjCreateSize);
    readonly BitArray privateIDArray = new(MaxPrivateIDArrayLength);

    public int sceneMaxObjNum => SceneMng.Instance.iScnMaxObjNum;

    /// <summary>The lowest free id for an object of the client's own; -1 when all are taken. Registering takes it.</summary>
    public int freePrivateID
    {
        get
        {
            for (var i = 0; i < MaxPrivateIDArrayLength; i++)
                if (!privateIDArray[i]) return sceneMaxObjNum + i + 1;
            return -1;
        }
    }

    bool IsPrivate(int id, out int bit)
    {
        bit = id - sceneMaxObjNum - 1;
        return bit is >= 0 and < MaxPrivateIDArrayLength;
    }

    public bool AddObj(int id, ClientCha cha) => Register(allClientChaIdInScene, id, cha);
    public bool AddObj(int id, ClientCollectObj collectObj) => Register(allCollectObjIdInScene, id, collectObj);
    public bool AddObj(int id, ClientItemObj itemObj) => Register(allItemObjIdInScene, id, itemObj);

    bool Register(Dictionary<int, ObjWLP> kind, int id, ObjWLP obj)
    {
        if (IsPrivate(id, out var bit))
        {
            if (privateIDArray[bit]) DebugLogger.LogError($"私有ID({bit})重復！");
            privateIDArray[bit] = true;
        }
        // Without its id nobody could take the former one away.
        if (kind.TryGetValue(id, out var former) && former != null && !ReferenceEquals(former, obj))
        {
            DebugLogger.LogWaring($"Object {id} gives way to another one with its id.");
            if (former is ClientCha) RemoveChaInternal(id, 0f);
            else RemoveThing(kind, id);
        }
        kind[id] = obj;
        return true;
    }

    public ClientCha? GetObj(int id) =>
        allClientChaIdInScene.TryGetValue(id, out var obj) && obj is ClientCha cha && cha != null ? cha : null;

    /// <summary>Characters are searched first, then things to gather, then items; the first kind that knows the id decides.</summary>
    public T? GetObj<T>(int id) where T : EngineObject
    {
        if (!allClientChaIdInScene.TryGetValue(id, out var obj) && !allCollectObjIdInScene.TryGetValue(id, out obj)
            && !allItemObjIdInScene.TryGetValue(id, out obj)) return null;
        return obj is T wanted && wanted != null ? wanted : null;
    }

    public Dictionary<int, ObjWLP>.Enumerator GetEnumeratorByType(ObjType objType) => objType switch
    {
        ObjType.OBJTYPE_CHA => allClientChaIdInScene.GetEnumerator(),
        ObjType.OBJTYPE_ITEM => allItemObjIdInScene.GetEnumerator(),
        ObjType.OBJTYPE_COLLECT => allCollectObjIdInScene.GetEnumerator(),
        _ => nothing.GetEnumerator(),
    };

    static readonly Dictionary<int, ObjWLP> nothing = [];

    public ClientCha? FindChaInSceneByCharID(long charID)
    {
        foreach (var obj in allClientChaIdInScene.Values)
            if (obj is ClientCha cha && cha != null && cha.GetcharID() == charID) return cha;
        return null;
    }

    public int GetAllPlayerCount() => allPlayerChaIdInScene.Count;
}
