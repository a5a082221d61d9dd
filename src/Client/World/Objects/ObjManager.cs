using System.Collections;
using Engine;
using static GlobalDefine;

/// <summary>
/// All objects in the current scene, keyed by ID. IDs up to the scene's limit belong to the server. The 2,000 IDs above it are for objects that the
/// client creates.
/// </summary>
public partial class ObjManager : Singleton<ObjManager>
{
    public const int DefaultClientCreateSize = 200, DefaultCollectObjCreateSize = 20, DefaultItemObjCreateSize = 20;
    public const int MaxPrivateIDArrayLength = 2000;

    /// <summary>The main player's character.</summary>
    public ClientCha PlayerCha = null!;

    /// <summary>The other players in the scene.</summary>
    public readonly Dictionary<int, ObjWLP> allPlayerChaIdInScene = new(DefaultClientCreateSize);
    public readonly Dictionary<int, ObjWLP> allClientChaIdInScene = new(DefaultClientCreateSize);
    public readonly Dictionary<int, ObjWLP> allCollectObjIdInScene = new(DefaultCollectObjCreateSize);
    public readonly Dictionary<int, ObjWLP> allItemObjIdInScene = new(DefaultItemObjCreateSize);
    readonly BitArray privateIDArray = new(MaxPrivateIDArrayLength);

    public int sceneMaxObjNum => SceneMng.Instance.iScnMaxObjNum;

    /// <summary>
    /// Gets the lowest free ID for an object created by the client, or -1 if there is none. The ID remains free until the object is registered.
    /// </summary>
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
        // Remove the previous object with this ID, because it could not be found afterwards.
        if (kind.TryGetValue(id, out var former) && former != null && !ReferenceEquals(former, obj))
        {
            DebugLogger.LogWaring($"Object {id} was replaced by another one with the same ID.");
            if (former is ClientCha) RemoveChaInternal(id, 0f);
            else RemoveThing(kind, id);
        }
        kind[id] = obj;
        return true;
    }

    public ClientCha? GetObj(int id) =>
        allClientChaIdInScene.TryGetValue(id, out var obj) && obj is ClientCha cha && cha != null ? cha : null;

    /// <summary>Searches characters, then objects to gather, then items. If the first object with the ID is not of the requested type, returns null.</summary>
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
