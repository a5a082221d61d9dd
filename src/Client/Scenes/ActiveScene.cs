using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

namespace Games.Scene;

/// <summary>The root objects, camera, sounds and selection of the current scene.</summary>
public class ActiveScene
{
    const int Login = 0, Loading = -1, FirstClientNpcId = 65537;

    /// <summary>The height at which markers are placed so that uneven ground does not cover them.</summary>
    static readonly Vector3 aboveGround = new(0f, 0.1f, 0f);

    Camera? m_MainCamera;
    SceneObject? m_UIRoot, m_MovingCircle, m_SelectCircle;
    TargetFrameLogic? m_TargetFrameLogic;

    public SceneObject ClientChaRoot { get; private set; } = null!;
    public SceneObject ClientItemRoot { get; private set; } = null!;
    public SceneObject ClientFakeModelRoot { get; private set; } = null!;
    public KitRoot? UIRootComponent { get; private set; }
    public SceneObject[] SceneAudioSources { get; private set; } = [];
    public SceneObject? SelectObj { get; private set; }
    public TargetFrameLogic TargetFrameLogic => m_TargetFrameLogic ??= new TargetFrameLogic();

    public Camera? MainCamera => m_MainCamera != null ? m_MainCamera : m_MainCamera = Camera.Main;

    public SceneObject? UIRoot
    {
        get
        {
            UIRootComponent = m_UIRoot != null ? m_UIRoot.Get<KitRoot>() : null;
            return m_UIRoot;
        }
        set => m_UIRoot = value;
    }

    static int RunningScene => GameManager.gameManager.RunningScene;

    public void PreInit()
    {
        FindWindowRoot();
        if (RunningScene is Login or Loading) return;
        if (DramaAnimManager.Instance == null) Make("Prefab/Logic/DramaAnimRoot", "DramaAnimRoot", null);
        if (HeadInfoManager.Instance == null) Make("Prefab/HeadInfo/HeadInfoRoot", "HeadInfoManager", GameManager.gameManager.Transform);
        ClientChaRoot = RootFor(ClientChaRoot, "ClientChaRoot");
        ObjManager.Instance.ClientChaRoot = ClientChaRoot.Transform;
        ClientItemRoot = RootFor(ClientItemRoot, "ClientItemRoot");
        if (ClientFakeModelRoot == null)
        {
            ClientFakeModelRoot = RootFor(null, "ClientFakeModelRoot");
            ClientFakeModelRoot.Survive();
        }
        if (SceneObject.Find("mainlight").Lives(out var sun) && sun.Get<Light>().Lives(out var light)) light.CullingMask &= ~Layers.Mask("FakeModel");
        // The camera turns as soon as the player moves, so trees that block the view must fade quickly.
        if (MainCamera.Lives(out var camera) && camera.Get<OccTransparent>() == null) camera.Object.Add<OccTransparent>().FadeInTimeout = 0.15f;
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSceneEffect);
        ObjManager.Instance.OnEnterScene();
    }

    /// <summary>Uses the window manager's object as the root of all windows. If there is none, uses the root in the scene or creates one.</summary>
    void FindWindowRoot()
    {
        if (UIManager.Instance.Lives(out var windows))
        {
            UIRoot = windows.Object;
            return;
        }
        var root = SceneObject.Find("UI Root");
        if (root == null) root = SceneObject.Find("UI Root(Clone)");
        if (root == null) root = SceneObject.Copy(BuiltIn.Load("Prefab/Logic/UI Root"));
        UIRoot = root;
        if (root != null && root.Get<UIManager>() == null) root.Add<UIManager>();
    }

    static void Make(string template, string name, Transform? parent)
    {
        var original = BuiltIn.Load(template);
        if (original == null)
        {
            DebugLogger.LogWaring("Cannot create {0} because the template is missing.", template);
            return;
        }
        var made = SceneObject.Copy(original, parent, name: name);
        if (made != null) made.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    static SceneObject RootFor(SceneObject? present, string name) => present != null ? present : new SceneObject(name);

    public void Init()
    {
        if (RunningScene == Login)
        {
            ObjManager.Instance.RemoveAllObj();
        }
        else if (RunningScene != Loading)
        {
            AddSceneLogic();
            m_TargetFrameLogic = new TargetFrameLogic();
        }
        SceneAudioSources = SceneObject.FindAllTagged("SceneSoundEffect");
        if (PlayerPreferenceData.SystemSoundEffect == 0) SetSceneSoundEffect(false);
        GlobeVariable.ClientNPCObjID = FirstClientNpcId;
        if (!UIManager.Instance.Lives(out var windows)) return;
        if (windows.UICamera.Lives(out var camera)) camera.Object.Active = true;
        if (windows.UIMsgCamera.Lives(out var messages)) messages.Object.Active = true;
    }

    static void AddSceneLogic()
    {
        switch ((SCENE_DEFINE)RunningScene)
        {
            case SCENE_DEFINE.SCENE_ZHUYAOYINGDI:
                new SceneObject("ZhuYaoYingDiLogic").Add<ZhuYaoYingDiLogic>();
                break;
            case SCENE_DEFINE.SCENE_NEWGUIDE:
                var tutorial = new SceneObject("NewBieCopySceneLogic");
                tutorial.Add<NewbieLogicScripts.NewbieLogic>();
                tutorial.Add<NewBieCopySceneLogic>();
                break;
            case SCENE_DEFINE.SCENE_CISHALANGWANGPLOT:
                new SceneObject("CSLWCopySceneLogic").Add<FBCSLWAnimationTrigger>().Set(5f, new Vector3(31f, 43f, -13f));
                break;
        }
    }

    public void Update()
    {
        if (m_SelectCircle == null || IsTracing) return;
        m_SelectCircle.Active = SelectObj != null;
        if (SelectObj != null) m_SelectCircle.Transform.Position = SelectObj.Transform.Position + aboveGround;
    }

    public void ActiveMovingCircle(Vector3 position)
    {
        m_MovingCircle = OnGround(m_MovingCircle, "MoveMark");
        if (m_MovingCircle == null) return;
        m_MovingCircle.Active = true;
        m_MovingCircle.Transform.Position = position + aboveGround;
        foreach (var particles in m_MovingCircle.GetAllInTree<Particles>(true))
        {
            particles.Clear();
            particles.Play();
        }
    }

    public void DeactiveMovingCircle()
    {
        m_MovingCircle.SetShown(false);
    }

    /// <summary>Whether the marker follows the player's position on the server instead of the selection. Used for debugging.</summary>
    static bool IsTracing => GameManager.gameManager.ShowMainPlayerServerTrace;

    public void ActiveSelectCircle(SceneObject? obj)
    {
        if (IsTracing) return;
        SelectObj = obj;
        if (obj != null) m_SelectCircle = OnGround(m_SelectCircle, "SelectMark");
        Update();
    }

    /// <summary>Creates a marker when it is first needed. It is destroyed with its scene.</summary>
    static SceneObject? OnGround(SceneObject? present, string mark) => present != null ? present : SceneObject.Copy(BuiltIn.Load("Prefab/Effect/" + mark));

    public void DeactiveSelectCircle() => ActiveSelectCircle(null);

    public void RelaseActiveSceneData()
    {
        m_UIRoot = m_MovingCircle = m_SelectCircle = null;
        m_TargetFrameLogic = null;
        SceneAudioSources = [];
    }

    public bool IsCopyScene() => SceneMng.IsCopyScene(TableManager.GetSceneInfoByID(RunningScene, 0));

    public void SetSceneSoundEffect(bool active)
    {
        foreach (var source in SceneAudioSources)
            source.SetShown(active);
    }
}
