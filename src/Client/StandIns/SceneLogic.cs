using Engine;

namespace Games.Scene;

// Stand-in: scenes are neither set up nor torn down; the first one only brings the game manager.
public class SceneLogic : Component
{
    public override void OnWake()
    {
        if (GameManager.gameManager == null)
        {
            AssetStore.ClearCache();
            SceneObject.Copy(BuiltIn.Load("Prefab/Logic/GameManager"), name: "GameManagerObject");
        }
        if (GameManager.gameManager != null) GameManager.gameManager.SceneLogic = this;
    }

    public void ResetInit(bool bChangeScene)
    {
        var net = ClientNetMng.GetInstance();
        if (net != null) net.SetLoadingScn(false);
    }
}
