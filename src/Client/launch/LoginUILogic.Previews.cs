/*
 * Loads the scenes that hold the role previews, keeps their number down, and opens the window for
 * choosing or creating a role. SingleRoleSceneInit does the loading: it waits for its turn, loads
 * bundle and scene, has Describe find and prepare the preview, tells the caller, and lets
 * UnloadOldest remove a scene beyond the limit. m_LoginSceneList goes by people and
 * m_LoginRoleInfoDic by preview name, so several names can share one scene, and an unload has to
 * clear both. CreateRoleClick and the animation queries use only previews that have been loaded
 * this way.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Engine;
using GCGame.Table;

// The small scenes in which roles are chosen and made, one for each people, and the road to their windows.
public partial class LoginUILogic
{
    public class LoginRoleInfo
    {
        /// <summary>
        /// Stays null if the loaded scene has no preview of that name, so it has to be checked
        /// before use.
        /// </summary>
        public NewPlayerSceneInfo? newPlayerSceneInfo;
        public SceneRef? roleScene;
        public SceneLoad? m_AsyncOp;
        public string sceneName = "";
    }

    public delegate void OnCreateRoleLoadSceneFinished(string charName);

    const int RoleMusic = 268;
    const string Enter = "chuchang_01", Approach = "chuchang03to02", StepBack = "chuchang02to03";

    /// <summary>Preview and variant by the index of role creation.</summary>
    public static readonly string[] roleNameArray =
    [
        "RenZu_1", "XianZu_2", "YaoZu_1", "YouXia_2", "RenZu_2", "XianZu_1", "YaoZu_2", "YouXia_1", "wuzun_1", "wuzun_2", "FeiYu_1", "FeiYu_2", "QuanShi_1",
        "QuanShi_2",
    ];

    static readonly string[] roleSceneNameArray = ["RenZu", "YaoZu", "XianZu", "FeiYu", "QuanShi"];

    /// <summary>The previews found so far, in the order in which they were.</summary>
    public readonly OrderedDictionary<string, LoginRoleInfo> m_LoginRoleInfoDic = [];

    /// <summary>Peoples whose scene stands, the oldest first.</summary>
    public readonly List<string> m_LoginSceneList = [];

    /// <summary>Peoples whose scene is on its way in or out: there is never a second one.</summary>
    public readonly List<string> isLoadingOrUnloadingList = [];
    /// <summary>
    /// The people of the last load that ran to its end. UnloadOldest spares it.
    /// </summary>
    string lastLoadScene = "";
    readonly List<Bundle> roleChooseSceneBundles = new(4);
    /// <summary>
    /// Lets PreLoadRoleScene do its work only once for this object.
    /// </summary>
    bool needPreloadScene = true;

    /// <summary>The login scene itself, to return to.</summary>
    public SceneRef? LoginScene;

    /// <summary>What stands behind the login window.</summary>
    public SceneObject? m_DengLuRoot;
    public ClipPlayer? m_CameraAni;
    public SceneObject? m_SanXianEffect1, m_SanXianEffect2, m_NvYaoEffect1;

    internal IEnumerable<NewPlayerSceneInfo> Previews
    {
        get
        {
            // Works on a copy, because a load or unload may change the dictionary while a caller
            // is still going through the previews.
            foreach (var info in m_LoginRoleInfoDic.Values.ToArray())
                if (info.newPlayerSceneInfo.Lives(out var preview)) yield return preview;
        }
    }

    internal NewPlayerSceneInfo? PreviewOf(string name) => m_LoginRoleInfoDic.GetValueOrDefault(name)?.newPlayerSceneInfo;

    /// <summary>
    /// Several names live in the scene of another: YouXia is found in Login_RenZu, together with
    /// RenZu itself. A name not listed is its own people.
    /// </summary>
    static string PeopleOf(string name) => name switch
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
        // The limit is applied before the check for the file, so a name without a scene still uses
        // up one of the places. The tasks start together but load one after the other, since each
        // waits for the loading list to be empty.
        foreach (var name in roleSceneNameArray.Take(maxLoadRoleSceneCount))
            if (HasScene(name)) StartTask(SingleRoleSceneInit(name, null));
    }

    /// <summary>A content with fewer peoples has fewer scenes.</summary>
    static bool HasScene(string name) =>
        File.Exists(BundleManager.GetLoadFromFileUrl(BundleManager.PathSceneData, "login_" + PeopleOf(name).ToLowerInvariant(), BundleManager.m_bundleExt));

    /// <param name="finished">Hears of this scene only, however many are on their way.</param>
    IEnumerator SingleRoleSceneInit(string name, OnCreateRoleLoadSceneFinished? finished)
    {
        while (isLoadingOrUnloadingList.Count > 0) yield return Wait.Frame;
        // Nothing yields between the wait above and the entry in the list below. Of several
        // waiting tasks, the first to go on claims the list and the others keep waiting.
        var people = PeopleOf(name);
        var info = new LoginRoleInfo { sceneName = "Login_" + people };
        // There are three cases: the scene has to be loaded, or it stands but this name is new to
        // it, or both are known already.
        if (!m_LoginSceneList.Contains(people))
        {
            isLoadingOrUnloadingList.Add(people);
            try
            {
                // On the game manager: the bundle arrives even when the player has left the login meanwhile.
                yield return GameManager.gameManager.StartTask(BundleManager.LoadSceneBundle(info.sceneName, LoadSceneBundleFinish));
                info.m_AsyncOp = Scenes.LoadAsync(info.sceneName, add: true);
                yield return info.m_AsyncOp;
            }
            finally
            {
                // Done even if the load throws, because a name left in the list would hold up all
                // later loads.
                isLoadingOrUnloadingList.Remove(people);
            }
            if (info.m_AsyncOp.Scene is null)
            {
                // The caller is told of a failure as well, so being called doesn't mean that a
                // preview exists. Nothing has been recorded, and a later request tries again.
                finished?.Invoke(name);
                yield break;
            }
            m_LoginSceneList.Add(people);
            m_LoginRoleInfoDic[name] = info;
        }
        else if (!m_LoginRoleInfoDic.TryAdd(name, info))
        {
            // The entry that exists is used again and described afresh; the new one is dropped.
            info = m_LoginRoleInfoDic[name];
        }
        Describe(name, people, info);
        finished?.Invoke(name);
        // Comes after the caller has been told, so that the window needn't wait for an old scene
        // to go.
        yield return UnloadOldest(people);
        // Set only after the unload, which needs the people of the load before this one.
        lastLoadScene = people;
    }

    void Describe(string name, string people, LoginRoleInfo info)
    {
        info.roleScene = Scenes.Get(info.sceneName);
        var lower = name.ToLowerInvariant();
        // The object's name is built in lower case: for YaoZu it is yaozu_xuanren_scene. If it is
        // missing, the entry stays in the dictionary without a preview.
        if (!FindPreview(info.roleScene, lower + "_xuanren_scene").Lives(out var preview))
        {
            Log.Warning($"{info.sceneName} has no preview of {name}.");
            return;
        }
        info.newPlayerSceneInfo = preview;
        preview.RaceName = people;
        // Crosswise: the first animation belongs to the second figure.
        preview.m_CameraAni1 = FirstAnimation(preview.NewPlayer2);
        preview.m_CameraAni2 = FirstAnimation(preview.NewPlayer1);
        switch (lower)
        {
            case "renzu": m_CameraAni = FirstAnimation(preview.SceneCamera); break;
            case "yaozu": m_NvYaoEffect1 = preview.Obj_1; break;
            case "xianzu": (m_SanXianEffect1, m_SanXianEffect2) = (preview.Obj_1, preview.Obj_2); break;
        }
        // ResetRotations puts the figures back to these rotations.
        preview.m_InitRotation1 = RotationOf(preview.NewPlayer1);
        preview.m_InitRotation2 = RotationOf(preview.NewPlayer2);
        preview.m_InitChooseRotation = RotationOf(preview.CurrertPlayer);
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

    /// <summary>Keeps the number of standing scenes down; neither this one nor the one before goes.</summary>
    IEnumerator UnloadOldest(string people)
    {
        if (m_LoginSceneList.Count <= maxLoadRoleSceneCount) yield break;
        // The list is in order of loading, so the first match is the oldest. With a limit of 2,
        // RenZu and YaoZu standing, YaoZu loaded last and XianZu just arrived, RenZu goes. If only
        // the two spared ones stand, nothing is unloaded and the limit is exceeded.
        var oldest = m_LoginSceneList.Find(loaded => loaded != people && loaded != lastLoadScene);
        if (oldest is null) yield break;
        isLoadingOrUnloadingList.Add(oldest);
        try
        {
            m_LoginSceneList.Remove(oldest);
            // All names that share the scene go with it, RenZu and YouXia for example. This
            // happens before the unload, so that nobody is handed a preview whose scene is
            // disappearing.
            foreach (var gone in m_LoginRoleInfoDic.Keys.Where(name => PeopleOf(name) == oldest).ToArray()) m_LoginRoleInfoDic.Remove(gone);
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
        // The load runs on the game manager and can outlast this object. Nobody would keep the
        // bundle then, so it is closed here.
        if (this == null) bundle.Close(true);
        else if (!roleChooseSceneBundles.Contains(bundle)) roleChooseSceneBundles.Add(bundle);
    }

    /// <summary>The login is through and the roles are known.</summary>
    public void LoginSuccess()
    {
        ShowLoadingBar(false);
        // After an agreed download the tables are initialised here, before the row for the music
        // is read from them.
        if (m_bDonwloadFile) GameManager.gameManager.TableManager.InitTable();
        if (TableManager.GetSoundsByID(RoleMusic, 0) is { } music && GameManager.gameManager.SoundManager.Lives(out var sounds))
            sounds.PlayBGMusic(RoleMusic, music.FadeOutTime, music.FadeInTime);
        if (LoginData.loginRoleList.Count == 0) EnterCreateRole();
        else EnterChooseRole();
    }

    public void EnterCreateRole()
    {
        LoginSelectType = LoginSelect.RoleCreate;
        UIManager.ShowUI(UIInfo.RoleCreate);
    }

    public void EnterChooseRole() => UIManager.ShowUI(UIInfo.RoleChoose, (_, _) => StartTask(StartWaitLoadingComplete()));

    /// <summary>
    /// The window gets its data only when the loading bar is full, or at once if there is no bar.
    /// </summary>
    IEnumerator StartWaitLoadingComplete()
    {
        while (m_UpdateLoadingBar != null && !m_UpdateLoadingBar.IsFull) yield return Wait.Frame;
        ShowLoadingBar(false);
        if (RoleChooseController.Instance().Lives(out var window)) window.SetRoleChooseData();
    }

    public void ShowChooseRoleUI()
    {
        if (m_DengLuRoot != null) m_DengLuRoot.Active = true;
        if (m_LoadingLogin != null) m_LoadingLogin.Active = false;
        ShowChooseRoleCamera();
        ShowLoadingBar(false);
    }

    public void ShowChooseRoleCamera()
    {
        foreach (var preview in Previews) Show(preview.SceneRoot, false);
    }

    /// <summary>Shows one preview and puts the others back.</summary>
    public void CreateRoleClick(string strChooseRole)
    {
        Show(m_DengLuRoot, false);
        var shownPeople = "";
        foreach (var (name, info) in m_LoginRoleInfoDic.ToArray())
        {
            if (!info.newPlayerSceneInfo.Lives(out var preview)) continue;
            if (name == strChooseRole)
            {
                // A preview that lacks one of its figures is left as it is, while the others are
                // still put back.
                if (preview.NewPlayer1 == null || preview.NewPlayer2 == null) continue;
                Show(preview.SceneRoot, true);
                // Protects the shared surroundings from previews that come later in the loop. One
                // that came earlier may have hidden them, but the line above has shown them again.
                shownPeople = preview.RaceName;
                if (info.roleScene is { } scene) Scenes.SetActive(scene);
                Show(m_SanXianEffect1, false);
                Show(m_NvYaoEffect1, false);
            }
            else
            {
                // Two previews of one people share what is around them.
                if (preview.RaceName != shownPeople) Show(preview.SceneRoot, false);
                Show(preview.NewPlayer1, false);
                Show(preview.NewPlayer2, false);
            }
            Show(preview.SceneIdleCamera1, false);
            Show(preview.SceneIdleCamera2, false);
            ResetRotations(preview);
        }
    }

    static void Show(SceneObject? part, bool shown)
    {
        if (part != null) part.Active = shown;
    }

    internal static void ResetRotations(NewPlayerSceneInfo preview)
    {
        if (preview.NewPlayer1 != null) preview.NewPlayer1.Transform.LocalRotation = preview.m_InitRotation1;
        if (preview.NewPlayer2 != null) preview.NewPlayer2.Transform.LocalRotation = preview.m_InitRotation2;
        if (preview.CurrertPlayer != null) preview.CurrertPlayer.Transform.LocalRotation = preview.m_InitChooseRotation;
    }

    /// <summary>The preview that role creation shows, and whether it is the first variant.</summary>
    internal bool ChosenPreview([NotNullWhen(true)] out NewPlayerSceneInfo? preview, out bool isFirst)
    {
        (preview, isFirst) = (null, false);
        // A negative index means that no role is chosen yet.
        if (!RoleCreateController.Instance().Lives(out var window) || window.m_ChooseIndex < 0) return false;
        // Index 3 is YouXia_2, which gives the preview YouXia and its second variant. The index
        // has to lie within the array.
        if (roleNameArray[window.m_ChooseIndex].Split('_') is not [var name, var variant, ..]) return false;
        isFirst = variant == "1";
        return PreviewOf(name).Lives(out preview);
    }

    /// <summary>Whether the chosen figure is on its way between two poses.</summary>
    public bool IsPlayingIdleAni()
    {
        if (!ChosenPreview(out var preview, out var isFirst)) return false;
        var clips = isFirst ? preview.m_CameraAni1 : preview.m_CameraAni2;
        // Missing clips count as a movement in progress, so the figure is then never reported as
        // being at rest.
        return clips == null || clips.IsPlaying(Approach) || clips.IsPlaying(StepBack) || clips.IsPlaying(Enter);
    }

    /// <summary>Whether the chosen figure still enters; it can't be touched meanwhile.</summary>
    public bool IsPlayingChuChangAni()
    {
        if (!ChosenPreview(out var preview, out var isFirst)) return false;
        var clips = isFirst ? preview.m_CameraAni1 : preview.m_CameraAni2;
        // Without clips the figure counts as still entering, but its collider isn't touched.
        if (clips == null) return true;
        if (!clips.IsPlaying(Enter)) return false;
        // The query has a side effect: as long as the entry clip plays, each call switches off the
        // collider of the current model.
        if (RoleCreateController.Instance().Lives(out var window) && window.m_currentModel != null && window.m_currentModel.Get<BoxCollider>().Lives(out var body))
            body.Enabled = false;
        return true;
    }
}
