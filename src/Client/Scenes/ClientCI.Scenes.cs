using Engine;
using GCGame;

// Requests to change the scene or line (a parallel copy of the scene), and the player's movement after a lost connection.
public partial class ClientCI
{
    const int AlreadyThere = 5190, NoTransferHere = 9562;

    /// <summary>Requests another scene, or another line of a scene. Returns false if the player is not allowed to change.</summary>
    public bool SendChangeScene(CG_ChangeScene.TYPE type, int scene, int line, int worldMap, bool stopAutoSearch)
    {
        if (scene < 1 && line < 1) return false;
        var running = GameManager.gameManager.RunningScene;
        // If only a line is given, it is a line of the current scene. The server always needs a scene ID.
        var target = scene >= 1 ? scene : running;
        if (type != CG_ChangeScene.TYPE.ExitFB)
        {
            if ((scene < 1 || scene == running) && (line < 1 || line == ClientCha.CurLineUniqueID))
            {
                CentreNoticeLogic.AddNotice(AlreadyThere, []);
                return true;
            }
            if (!Utils.IsSceneCanTransfer(-1))
            {
                CentreNoticeLogic.AddNotice(NoTransferHere, []);
                return false;
            }
            if (!Utils.IsSceneCanChange(target)) return false;
        }
        var request = CG_ChangeScene.Take();
        request.NType = (int)type;
        request.NSceneID = target;
        if (line >= 1) request.NLineUniqID = line;
        if (worldMap > 0) request.NWorldMapID = worldMap;
        if (stopAutoSearch) StopSearch();
        StopAutoFight();
        request.SendPacket();
        return true;
    }

    public bool SendChangeSceneForLua(int type, int scene, int line, int worldMap) =>
        SendChangeScene((CG_ChangeScene.TYPE)type, scene, line, worldMap, true);

    public static void OnNetBreak()
    {
        bWaitingServerPosition = true;
        if (AutoSearchManager.instance.Lives(out var search) && search.isAutoSearching) search.StopSearch();
    }

    /// <summary>Sends the player's position to the server. The player can move again when the server has replied.</summary>
    public static void OnNetReConnected()
    {
        if (GetClientCI()?.clientCha is ClientCha cha && cha != null)
        {
            var at = cha.transCached.Position;
            SendPlace(at, PathFinder.MoveStatus.StopAutoFindPath);
            SendPlace(at, PathFinder.MoveStatus.CurPosition);
        }
        Scripts.Call("ReCalcTimeZoneD");
    }

    static void SendPlace(Vector3 at, PathFinder.MoveStatus status)
    {
        var move = CG_Client_Obj_Move.Take();
        move.Posx = unchecked((uint)(int)(at.x * 100f));
        move.Posz = unchecked((uint)(int)(at.z * 100f));
        move.FDirRad = 0;
        move.Frame = 0;
        move.MoveType = (uint)status;
        move.SendPacket();
    }

    public static void OnServerPullBackPosition()
    {
        bWaitingServerPosition = false;
        GetClientCI()?.RestartRun();
    }

    public static void ClearNetBreak() => bWaitingServerPosition = false;
}
