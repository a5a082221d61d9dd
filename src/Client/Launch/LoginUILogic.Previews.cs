using System.Collections;
using Engine;

// The preview scenes for selecting and creating characters, one for each race.
public partial class LoginUILogic
{
    public class LoginRoleInfo
    {
        public NewPlayerSceneInfo? newPlayerSceneInfo;
        public SceneRef? roleScene;
        public SceneLoad? m_AsyncOp;
        public string sceneName = "";
    }

    public delegate void OnCreateRoleLoadSceneFinished(string charName);

    static readonly string[] roleSceneNameArray = ["RenZu", "YaoZu", "XianZu", "FeiYu", "QuanShi"];

    /// <summary>The previews that have been loaded, in the order of loading.</summary>
    public readonly OrderedDictionary<string, LoginRoleInfo> m_LoginRoleInfoDic = [];

    /// <summary>The races whose scenes are loaded, the oldest first.</summary>
    public readonly List<string> m_LoginSceneList = [];

    /// <summary>The races whose scenes are being loaded or unloaded. There is never more than one.</summary>
    public readonly List<string> isLoadingOrUnloadingList = [];
    string lastLoadScene = "";
    readonly List<Bundle> roleChooseSceneBundles = new(4);
    bool needPreloadScene = true;

    /// <summary>The login scene itself, to which the player can return.</summary>
    public SceneRef? LoginScene;

    /// <summary>The background of the login screen.</summary>
    public SceneObject? m_DengLuRoot;
    public ClipPlayer? m_CameraAni;
    public SceneObject? m_SanXianEffect1, m_SanXianEffect2, m_NvYaoEffect1;

    internal IEnumerable<NewPlayerSceneInfo> Previews
    {
        get
        {
            foreach (var info in m_LoginRoleInfoDic.Values.ToArray())
                if (info.newPlayerSceneInfo.Lives(out var preview)) yield return preview;
        }
    }

    internal NewPlayerSceneInfo? PreviewOf(string name) => m_LoginRoleInfoDic.GetValueOrDefault(name)?.newPlayerSceneInfo;

    static string RaceOf(string name) => name switch
    {
        "YouXia" => "RenZu",
        "wuzun" => "XianZu",
        "QuanShi" => "YaoZu",
        _ => name,
    };

    public void LoginSceneInit() => LoginScene = Scenes.Get(GameStart.FirstScene);

    public void StartLoadRoleChooseScene(string name, OnCreateRoleLoadSceneFinished? delFinish) => StartTask(SingleRoleSceneInit(name, delFinish));

    public void PreLoadRoleScene()
    {
        if (!needPreloadScene) return;
        needPreloadScene = false;
        foreach (var name in roleSceneNameArray.Take(maxLoadRoleSceneCount))
            if (HasScene(name)) StartTask(SingleRoleSceneInit(name, null));
    }

    /// <summary>Whether there is a scene for this race. Some content has fewer races.</summary>
    static bool HasScene(string name) =>
        File.Exists(BundleManager.GetLoadFromFileUrl(BundleManager.PathSceneData, "login_" + RaceOf(name).ToLowerInvariant(), BundleManager.m_bundleExt));

    /// <param name="finished">Called when the scene has been loaded or has failed to load.</param>
    IEnumerator SingleRoleSceneInit(string name, OnCreateRoleLoadSceneFinished? finished)
    {
        while (isLoadingOrUnloadingList.Count > 0) yield return Wait.Frame;
        var race = RaceOf(name);
        var info = new LoginRoleInfo { sceneName = "Login_" + race };
        if (!m_LoginSceneList.Contains(race))
        {
            isLoadingOrUnloadingList.Add(race);
            try
            {
                // Run this on the game manager so that the bundle still arrives if the player leaves the login scene.
                yield return GameManager.gameManager.StartTask(BundleManager.LoadSceneBundle(info.sceneName, LoadSceneBundleFinish));
                info.m_AsyncOp = Scenes.LoadAsync(info.sceneName, add: true);
                yield return info.m_AsyncOp;
            }
            finally
            {
                isLoadingOrUnloadingList.Remove(race);
            }
            if (info.m_AsyncOp.Scene is null)
            {
                finished?.Invoke(name);
                yield break;
            }
            m_LoginSceneList.Add(race);
            m_LoginRoleInfoDic[name] = info;
        }
        else if (!m_LoginRoleInfoDic.TryAdd(name, info))
        {
            info = m_LoginRoleInfoDic[name];
        }
        Describe(name, race, info);
        finished?.Invoke(name);
        yield return UnloadOldest(race);
        lastLoadScene = race;
    }

    void Describe(string name, string race, LoginRoleInfo info)
    {
        info.roleScene = Scenes.Get(info.sceneName);
        var lower = name.ToLowerInvariant();
        if (!FindPreview(info.roleScene, lower + "_xuanren_scene").Lives(out var preview))
        {
            Log.Warning($"{info.sceneName} has no preview of {name}.");
            return;
        }
        info.newPlayerSceneInfo = preview;
        preview.RaceName = race;
        // These are swapped on purpose, because the first animation belongs to the second character.
        preview.m_CameraAni1 = FirstAnimation(preview.NewPlayer2);
        preview.m_CameraAni2 = FirstAnimation(preview.NewPlayer1);
        switch (lower)
        {
            case "renzu": m_CameraAni = FirstAnimation(preview.SceneCamera); break;
            case "yaozu": m_NvYaoEffect1 = preview.Obj_1; break;
            case "xianzu": (m_SanXianEffect1, m_SanXianEffect2) = (preview.Obj_1, preview.Obj_2); break;
        }
        preview.m_InitRotation1 = RotationOf(preview.NewPlayer1);
        preview.m_InitRotation2 = RotationOf(preview.NewPlayer2);
        preview.m_InitChooseRotation = RotationOf(preview.CurrertPlayer);
        GroundSpot.StandInForSun(preview.NewPlayer1);
        GroundSpot.StandInForSun(preview.NewPlayer2);
    }

    static NewPlayerSceneInfo? FindPreview(SceneRef? scene, string name)
    {
        if (scene is null) return null;
        foreach (var root in scene.Roots)
            foreach (var preview in root.GetAllInTree<NewPlayerSceneInfo>(true))
                if (preview.Object.Name == name) return preview;
        return null;
    }

    static ClipPlayer? FirstAnimation(SceneObject? o) => o != null ? o.GetInTree<ClipPlayer>(true) : null;
    static Quaternion RotationOf(SceneObject? o) => o != null ? o.Transform.LocalRotation : Quaternion.Identity;

    /// <summary>Unloads the oldest scene if too many are loaded. The given scene and the previous one are never unloaded.</summary>
    IEnumerator UnloadOldest(string race)
    {
        if (m_LoginSceneList.Count <= maxLoadRoleSceneCount) yield break;
        var oldest = m_LoginSceneList.Find(loaded => loaded != race && loaded != lastLoadScene);
        if (oldest is null) yield break;
        isLoadingOrUnloadingList.Add(oldest);
        try
        {
            m_LoginSceneList.Remove(oldest);
            foreach (var gone in m_LoginRoleInfoDic.Keys.Where(name => RaceOf(name) == oldest).ToArray()) m_LoginRoleInfoDic.Remove(gone);
            yield return Scenes.Unload("Login_" + oldest);
            AssetStore.ReleaseUnused();
        }
        finally
        {
            isLoadingOrUnloadingList.Remove(oldest);
        }
    }

    public void LoadSceneBundleFinish(string? sceneName, Bundle? bundle)
    {
        if (bundle == null) return;
        if (this == null) bundle.Close(true);
        else if (!roleChooseSceneBundles.Contains(bundle)) roleChooseSceneBundles.Add(bundle);
    }
}
