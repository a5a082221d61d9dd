using System.Collections;
using Engine;
using Games.GlobeDefine;
using GCGame.Table;

/// <summary>Starts the game in a test scene, without a login or a server. Loads everything that the login would load, then activates the scene.</summary>
public class TestSceneStart : Component
{
    public int m_SceneId;
    public SceneObject? m_Scene;

    public override void OnWake()
    {
        if (GameManager.gameManager == null) SceneObject.Copy(BuiltIn.Load("Prefab/Logic/GameManager"), name: "GameManagerObject");
        StartTask(Begin());
    }

    IEnumerator Begin()
    {
        if (GlobeVar.s_FirstInitGame)
        {
            // The game manager creates the script state in its first frame.
            yield return Wait.Frame;
            yield return Wait.Frame;
            yield return StartTask(LoadGame());
            if (GameManager.gameManager.StartError != null) yield break;
        }
        GameManager.gameManager.RunningScene = m_SceneId;
        if (m_Scene != null) m_Scene.Active = true;
    }

    IEnumerator LoadGame()
    {
        EngineEffectsInterface.InitEffectQualityConfig();
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        yield return StartTask(BundleManager.LoadOneBundleFromQueue(null));
        yield return StartTask(BundleManager.LoadManifest());
        yield return StartTask(BundleManager.LoadFontUI());
        yield return StartTask(BundleManager.LoadLoginCommonUI());
        yield return StartTask(BundleManager.LoadAtalasSet(UIAtlasManager.OnLoadAtlasFinish));
        var list = $"{Folders.StreamingAssets}{BundleManager.PathLuaBundle}/{BundleManager.LuaAssetBundleListFileName}";
        if (File.Exists(list)) LuaManager.LuaBundleNames = BundleManager.SplitBundleList(File.ReadAllText(list));
        // Use the packaged tables, even if the last login has unpacked newer ones.
        var tables = TableManager.LoadFunc;
        if (new TableHost().OpenBundle("") is { } packed) TableManager.LoadFunc = packed.Load;
        yield return StartTask(GameManager.gameManager.InitGameThread());
        TableManager.LoadFunc = tables;
        yield return StartTask(BundleManager.LoadCommonUI());
        yield return StartTask(BundleManager.LoadMainUI());
    }
}
