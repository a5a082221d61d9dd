/*
 * Answers scripts' questions about the player's character and passes their orders on to it. The
 * character is looked up in ObjManager at each call, so nothing is kept here between calls. While
 * there is none, the questions and the state change give false, and turning does nothing.
 */
using Engine;

// The player's character and those around it.
public static partial class UtilsForLua
{
    private static ClientCha? Player => ObjManager.Instance.PlayerCha;

    public static int GetAllClientChaIdInSceneCount() => ObjManager.Instance.allClientChaIdInScene.Count;

    public static bool IsMainPlayerPathHasNode()
    {
        ClientCha? player = Player;
        return player != null && player.PathFinderIns is { } path && path.IsHavePathNode();
    }

    public static bool IsMainPlayerInSeekPathStatus()
    {
        ClientCha? player = Player;
        return player != null && player.PathFinderIns is { } path && path.IsAutoPath();
    }

    public static bool ChangeMainClientChaState(GlobalDefine.RoleState changeStateType, float changeStateTime, bool forceChange)
    {
        ClientCha? player = Player;
        return player != null && player.stateManager is { } states && states.ChangeState(changeStateType, changeStateTime, forceChange);
    }

    public static void FaceToClientCha(Vector3 targetPosition)
    {
        ClientCha? player = Player;
        if (player == null) return;
        // Normalising leaves the direction alone: from (1, 0, 1) to (4, 0, 1) the way is (1, 0,
        // 0), however far off the target lies.
        Vector3 way = (targetPosition - player.Transform.Position).Normalised;
        player.SetChaRotation(Quaternion.Look(way), true, false);
    }
}
