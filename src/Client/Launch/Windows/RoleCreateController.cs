using Engine;
using GCGame;
using WidgetKit;

/// <summary>Creates a character with a race, gender and name. The character is shown in the preview scene of its race, and reacts to clicks.</summary>
public partial class RoleCreateController : UIControllerBase<RoleCreateController>
{
    public InputField? inputName;

    /// <summary>An object with one child for each race. The child describes the race, and its name contains the name of the race.</summary>
    public SceneObject? m_ProfessionDetail;

    /// <summary>An object with one child for each race, which is a button with a child called "select".</summary>
    public SceneObject? m_CharSelectRoot;
    public SceneObject? m_NameObject, m_BtnEnterGame;
    public AudioClip? m_SelectCharSound;
    public DragSpin? m_spinWIthMouse;
    public ClipPlayer? animation;
    public Button? btnShiPin, btnSkillPreview;
    public Toggle? btnMale, btnFeMale;
    public SceneObject? btnZoomIn, btnZoomOut, btnBack;

    /// <summary>The race whose scene was loaded last.</summary>
    string oldClickName = "";

    /// <summary>The index of the race and gender, from 0 to 13, or -1 if nothing is selected.</summary>
    public int m_ChooseIndex = -1;
    public SceneObject? m_currentModel, m_CurrentIdleCamera, m_CurrentCreateCamera;
    public int[] roleAttrIDIndex = [2, 3, 1, 4, 6, 7, 5, 8, 9, 10, 11, 12, 13, 14];
    public string m_strChooseRole = "";
    float m_showProDetailDelay;
    PlayerNameRandomUtils randomUtils = null!;
    LoginUILogic? m_LoginInLogic;
    bool m_initailized, isDrag;

    /// <summary>The last random name, and the name that the player typed.</summary>
    string m_curRandomName = "", m_manualName = "";

    /// <summary>The character's pose, which is <c>Near</c> or <c>Far</c>. Clicking the character switches between them.</summary>
    int animationState;
    bool m_isManual, m_isMale;
    public uint[] chuchuangSoundIDList = new uint[14];
    string old_strChooseRole = "";

    IEnumerable<NewPlayerSceneInfo> Previews => m_LoginInLogic != null ? m_LoginInLogic.Previews : [];

    public override void OnWake()
    {
        UIManager.CloseUI(UIInfo.ServerChooseListUI);
        UIManager.CloseUI(UIInfo.UpdateNotice);
        SetInstance(this);
        randomUtils = new PlayerNameRandomUtils();
        m_LoginInLogic = LoginUILogic.Instance();
    }

    public override void OnStart()
    {
        Init();
        SetRandomNameToInput();
    }

    /// <summary>Also called when the player returns from the skill preview.</summary>
    public void Init()
    {
        if (m_initailized) return;
        Object.Active = false;
        m_initailized = true;
        m_ChooseIndex = -1;
        LoginMessage.isWaiting = false;
        MessageBoxLogic.CloseBox();
        LoginData.m_randomNameList.Clear();
        OnClickProfession("RenZu");
        foreach (var preview in Previews) preview.CurrertPlayer.SetShown(false);
        oldClickName = "";
        m_strChooseRole = "RenZu";
    }

    /// <summary>Selects a race. Its scene may have to be loaded first.</summary>
    public void OnClickProfession(string race)
    {
        m_strChooseRole = race;
        if (m_LoginInLogic != null) m_LoginInLogic.StartLoadRoleChooseScene(race, OnCreateRoleSceneFinish);
    }

    public void OnCreateRoleSceneFinish(string sceneName)
    {
        if (IsNone) return;
        Object.Active = true;
        if (m_LoginInLogic == null) return;
        if (!m_LoginInLogic.PreviewOf(sceneName).Lives(out var preview))
        {
            MessageBoxLogic.OpenOKBox("These characters cannot be shown because a game file is missing or damaged.");
            return;
        }
        preview.SceneRoot.SetShown(true);
        m_LoginInLogic.m_DengLuRoot.SetShown(false);
        Scenes.SetActive(preview.Object.Scene);
        if (sceneName == oldClickName) return;
        oldClickName = m_strChooseRole = sceneName;
        StartProfessionPreviewRoutin(sceneName);
    }

    public void RoleCreateOnClick(string race)
    {
        m_strChooseRole = race;
        StartProfessionPreviewRoutin(race);
    }

    /// <summary>The profession for the selected race and gender.</summary>
    internal GlobalDefine.Profession ChosenProfession =>
        (uint)m_ChooseIndex < (uint)roleAttrIDIndex.Length ? (GlobalDefine.Profession)Utils.GetProfessionID(roleAttrIDIndex[m_ChooseIndex])
            : GlobalDefine.Profession.PROFESSION_INVALID;

    /// <summary>The current name, and the gender if the player selected one. Both are kept while the player looks at the skill preview.</summary>
    internal (string Name, bool? IsMale) Choices
    {
        get => (inputName != null ? inputName.Value : "", m_isManual ? m_isMale : null);
        set
        {
            // Clear the old choice, because the character on the screen may have the other gender.
            if (value.IsMale is { } isMale) (m_isManual, m_isMale, old_strChooseRole) = (true, isMale, "");
            if (inputName == null || string.IsNullOrEmpty(value.Name)) return;
            inputName.Value = m_manualName = value.Name;
        }
    }

    public void BtnSkillPreviewHandler() => RoleSkillPreviewController.EnterSkillPreview(m_strChooseRole);

    public void BtnZoomInHandler() => ShowZoomOut(true);
    public void BtnZoomOutHandler() => ShowZoomOut(false);

    void ShowZoomOut(bool shown)
    {
        btnZoomIn.SetShown(!shown);
        btnZoomOut.SetShown(shown);
    }

    public void ShowProDetailDelay(float delay)
    {
        if (delay > 0f) m_showProDetailDelay = delay;
    }

    public void ShowProDetail()
    {
        ShowDetails(true);
        ObjectOf(btnSkillPreview).SetShown(false);
        btnBack.SetShown(Utils.IsSwitchLogOutApiAvailable());
        SetLookAtControllerEnable(true);
    }

    public void HideProDetail()
    {
        ShowDetails(false);
        ObjectOf(btnShiPin).SetShown(false);
        ObjectOf(btnSkillPreview).SetShown(false);
        btnBack.SetShown(false);
        m_showProDetailDelay = 0f;
        SetLookAtControllerEnable(false);
    }

    void ShowDetails(bool shown)
    {
        foreach (var part in new[] { m_ProfessionDetail, m_CharSelectRoot, m_NameObject, m_BtnEnterGame }) part.SetShown(shown);
    }

    /// <summary>Sets whether the characters turn their heads towards the camera. Not all of them can.</summary>
    public void SetLookAtControllerEnable(bool enable)
    {
        foreach (var preview in Previews)
            foreach (var figure in new[] { preview.NewPlayer1, preview.NewPlayer2 })
                if (figure != null && figure.Get("LookAtController").Lives(out var gaze)) gaze.Enabled = enable;
    }

    public void OnCloseClick()
    {
        if (LoginData.loginRoleList.Count == 0)
        {
            SDKCallback.Instance().LogOutFromGameInner(false, false);
            return;
        }
        if (m_LoginInLogic != null) m_LoginInLogic.EnterChooseRole();
        SetInstance(null);
    }

    /// <summary>Returns to the login screen after the account has been logged out.</summary>
    public void ReturnLogin()
    {
        if (m_LoginInLogic != null && m_LoginInLogic.LoginScene is { } scene) Scenes.SetActive(scene);
        LoginUILogic.LoginSelectType = LoginUILogic.LoginSelect.ReLogin;
        SetInstance(null);
        OnEnterLogin();
        foreach (var preview in Previews)
        {
            preview.SceneRoot.SetShown(false);
            preview.NewPlayer1.SetShown(false);
            preview.NewPlayer2.SetShown(false);
        }
        // The login screen takes a moment to open, and this window must not accept clicks until then.
        UIManager.CloseUI(UIInfo.RoleCreate);
    }

    public void OnEnterLogin()
    {
        if (m_LoginInLogic == null) return;
        ClientNetMng.SendLeaveGame();
        m_LoginInLogic.EnterServerChoose();
    }

    public override void OnDisabled()
    {
        if (m_LoginInLogic == null) return;
        foreach (var preview in Previews) LoginUILogic.ResetRotations(preview);
        if (GameManager.gameManager != null && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.StopAllSoundEffect();
    }

    public override void OnDestroyed()
    {
        m_isManual = false;
        m_ChooseIndex = -1;
        m_curRandomName = "";
        RoleChooseController.ReleaseBundles(UIInfo.MessageBox, UIInfo.RoleCreate);
        base.OnDestroyed();
    }

    static SceneObject? ObjectOf(Component? part) => part != null ? part.Object : null;
}
