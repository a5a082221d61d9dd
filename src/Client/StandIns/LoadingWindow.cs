// Stand-in: there is no loading window; a scene replaces the old one at once.
public class LoadingWindow
{
    public static void LoadScene(int iSceneID)
    {
        if (GameManager.gameManager != null) GameManager.gameManager.RunningScene = iSceneID;
    }
}
