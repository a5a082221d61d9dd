/*
 * Gives scripts static calls to query and steer the player's character: its state, path, mount and
 * pose, plus a few lookups of others. The class keeps no state, so each call fetches the character
 * anew and falls back to false, null or a number if it is missing. Player takes the character from
 * the scene, while MainCharacter takes the one linked to the main player's data.
 * BindMainPlayerAndCI makes that link, and methods that use MainCharacter do nothing useful before
 * it exists.
 */
using Engine;
using static GlobalDefine;

// Script functions for the player and other characters.
public static partial class UtilsForLua
{
    /// <summary>
    /// While the character has this buff, IsCanChangeModel returns false.
    /// </summary>
    const int FixedModelBuff = 151;

    static ClientCha? Player => ObjManager.Instance.PlayerCha;

    /// <summary>The character that belongs to the main player's data.</summary>
    static ClientCha? MainCharacter => ClientCI.GetClientCI()?.GetClientCha();

    public static int GetAllClientChaIdInSceneCount() => ObjManager.Instance.allClientChaIdInScene.Count;

    /// <summary>
    /// Scans the values one by one. If several characters share the attribute ID, the first one
    /// enumerated is returned.
    /// </summary>
    public static ClientCha? GetClientChaByAttrID(int attrID) =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.objAttrID == attrID);

    /// <summary>
    /// Returns -1 if the character is not in the scene, whereas GetTargetPlayerTongID returns 0 for
    /// a missing target.
    /// </summary>
    public static int GetChaTongIDFromChaID(long chaId)
    {
        var cha = ObjManager.Instance.FindChaInSceneByCharID(chaId);
        return cha != null ? cha.TongInfo.tongId : -1;
    }

    public static int GetTargetPlayerTongID(ClientCha targetCha) => targetCha != null ? targetCha.TongInfo.tongId : 0;

    public static void FaceToClientCha(Vector3 targetPosition)
    {
        var player = Player;
        if (player == null) return;
        // The height difference stays in the direction, so a higher or lower target also tilts the
        // look rotation.
        var way = (targetPosition - player.Transform.Position).Normalised;
        player.SetChaRotation(Quaternion.Look(way), true, false);
    }

    /// <summary>
    /// False can mean a refused change, but also a missing player or state manager.
    /// </summary>
    public static bool ChangeMainClientChaState(RoleState changeStateType, float changeStateTime, bool forceChange)
    {
        var player = Player;
        return player != null && player.stateManager is { } states && states.ChangeState(changeStateType, changeStateTime, forceChange);
    }

    /// <summary>Attaches the name plate to the model if the player is in the air. Returns false otherwise.</summary>
    public static bool IsMainPlayerFloat()
    {
        const float plateHeight = 2f;
        var player = Player;
        if (player == null || player.GetCurrStateType() != RoleState.STATE_FLOAT) return false;
        player.headInfoHodler?.ChangeAttachPointToModel(plateHeight);
        return true;
    }

    public static void RefreshPKModel(ClientCha cha) => UIHeadInfoHolder.RefreshPKModel(cha);

    public static Obj_Init_Data CreateObjInitDataObj() => new();

    public static bool IsCanChangeModel()
    {
        var cha = MainCharacter;
        return cha != null && cha.buffManager is { } buffs && !buffs.HasBuff(FixedModelBuff);
    }

    /// <summary>Connects the main player's data and character. Creates the data if there is none.</summary>
    public static void BindMainPlayerAndCI()
    {
        var network = ClientNetMng.GetInstance();
        if (network == null) return;
        // The data is created before the player is looked up, so it exists even if there is no
        // player yet. A later call then completes the link in both directions.
        if (network.clientCI is null) network.CreateMainClientCI().InitWhenCreate();
        var player = Player;
        if (player == null) return;
        player.SetClientCI(network.clientCI);
        network.clientCI!.SetClientCha(player);
    }

    public static bool IsMainPlayerPathHasNode()
    {
        var player = Player;
        return player != null && player.PathFinderIns is { } path && path.IsHavePathNode();
    }

    public static bool IsMainPlayerInSeekPathStatus()
    {
        var player = Player;
        return player != null && player.PathFinderIns is { } path && path.IsAutoPath();
    }

    public static Vector3[]? GetMainPlayerPathNodes() => ClientCI.GetClientCI()?.GetMainPlayerPathPoint();

    public static bool IsMainPlayerMountUp()
    {
        var player = Player;
        return player != null && player.mountManager is { isOnMount: true };
    }

    public static void MountDown()
    {
        var cha = MainCharacter;
        var lua = LuaManager.GetInstance();
        // Tests mountID, whereas IsMainPlayerMountUp tests isOnMount, so the two need not agree at
        // every moment.
        if (cha != null && cha.mountManager is { mountID: not 0 } && lua != null) lua.CallFunction("MountUpDown");
    }

    /// <summary>Plays a pose. The name is stored even if the character cannot change its state now.</summary>
    public static bool PlayPose(string name)
    {
        var cha = MainCharacter;
        if (cha == null) return false;
        var changed = cha.stateManager?.ChangeState(RoleState.STATE_PLAY_POSE, 0f, false) ?? false;
        cha.poseAnimName = name;
        return changed;
    }

    public static void StopPose()
    {
        var cha = MainCharacter;
        // The change to idle below is forced, so this check keeps it from interrupting a state
        // other than the pose.
        if (cha == null || cha.GetCurrStateType() != RoleState.STATE_PLAY_POSE) return;
        cha.poseAnimName = "";
        cha.stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, true);
    }

    /// <summary>
    /// A nonzero mountID rules out a pose. PlayPose itself only asks the state manager, so scripts
    /// get the mount rule from here.
    /// </summary>
    public static bool IsCanPlayPose()
    {
        var cha = MainCharacter;
        return cha != null && cha.mountManager is not { mountID: not 0 } &&
            cha.stateManager is { } states && states.CanChangeState(RoleState.STATE_PLAY_POSE);
    }
}
