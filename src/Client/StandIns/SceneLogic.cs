using Engine;

namespace Games.Scene;

// Stand-in: scenes are neither set up nor torn down.
public class SceneLogic : Component
{
    public override void OnWake()
    {
        if (GameManager.gameManager != null) GameManager.gameManager.SceneLogic = this;
    }

    public void ResetInit(bool bChangeScene)
    {
        var net = ClientNetMng.GetInstance();
        if (net != null) net.SetLoadingScn(false);
    }
}
