using GCGame.Table;

namespace GCGame;

public partial class Utils
{
    const int NoTransferScene = 58;

    /// <summary>Whether players can leave the scene whenever they want. A negative ID means the current scene.</summary>
    public static bool IsSceneCanTransfer(int scnID)
    {
        if (scnID < 0) scnID = GameManager.gameManager.RunningScene;
        return scnID != NoTransferScene
            && TableManager.GetSceneInfoByID(scnID, 0) is { ScnNum: <= 1, CannotGoOutScnFromClient: 0 };
    }

    public static bool IsSceneCanChange(int scnID) =>
        scnID < 0 || TableManager.GetSceneInfoByID(scnID, 0) is { CannotGoInScnFromClient: 0 };
}
