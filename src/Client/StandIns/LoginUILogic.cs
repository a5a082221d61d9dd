using System.Collections;
using Engine;
using GCGame.Table;
using Games.GlobeDefine;

// Stand-in: there is no login window, and nothing is checked, unpacked or patched; the game's services start all the same.
public class LoginUILogic : Component
{
    public static LoginUILogic? Instance() => null;
    public void EnterChooseRole() { }

    public enum LoginSelect { UserNameAndPassword = 0, StartLogin = 1, ReLogin = 2, RoleChoose = 3, RoleCreate = 4 }

    public static LoginSelect LoginSelectType;

    public override void OnStart() => StartTask(StartGame());

    IEnumerator StartGame()
    {
        if (!GlobeVar.s_FirstInitGame) yield break;
        TableManager.bHasCopyTableToPersistentFolder = true;
        LuaManager.LuaBundleNames = [.. File.ReadLines($"{Folders.StreamingAssets}{BundleManager.PathLuaBundle}/LuaAssetBundleList.txt")];
        yield return Wait.Frame;
        yield return GameManager.gameManager.InitGameThread();
        Log.Info(GameManager.gameManager.StartError ?? "Game services created");
    }
}
