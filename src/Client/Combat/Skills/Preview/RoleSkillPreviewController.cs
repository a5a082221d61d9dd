using Engine;
using GCGame;
using SkillPreview;
using static GlobalDefine;

/// <summary>The window where players can try a profession's skills during character creation.</summary>
public class RoleSkillPreviewController : UIControllerBase<RoleSkillPreviewController>
{
    const string FirstPeople = "RenZu";
    const float DetailDelay = 0.1f;

    /// <summary>The profession that was selected when the window opened.</summary>
    static Profession chosen;

    /// <summary>The name and gender chosen before the window opened. They are restored when the player returns to character creation.</summary>
    static (string Name, bool? IsMale) wishes;

    public Profession PlayerProfession;

    /// <summary>The template of the preview stage. Each window has its own copy.</summary>
    public EngineObject? StageTemplate;
    SceneObject? stage;

    string mProfessionName = "";

    static RoleSkillPreviewController() => GameStatics.EndWithGame(static () => (chosen, wishes) = (Profession.PROFESSION_INVALID, default));

    public override void OnWake()
    {
        SetInstance(this);
        if (StageTemplate == null) return;
        stage = SceneObject.Copy(StageTemplate);
        // The character creation scenes are in the same position as the stage, so hide them.
        if (LoginUILogic.Instance().Lives(out var login)) login.ShowChooseRoleCamera();
    }

    public override void OnDestroyed()
    {
        if (stage != null) Destroy(stage);
        base.OnDestroyed();
    }

    public static void EnterSkillPreview(string professoinName)
    {
        (chosen, wishes) = RoleCreateController.Instance().Lives(out var creation) ? (creation.ChosenProfession, creation.Choices)
            : (Profession.PROFESSION_INVALID, default);
        UIManager.ShowUI(UIInfo.RoleSkillPreview, static (_, name) =>
        {
            if (!Instance().Lives(out var window)) return;
            window.Init((string?)name ?? "");
            if (!SkillPreviewLogic.Instance.Lives(out var stage)) return;
            stage.SetProfession(window.PlayerProfession);
            stage.Reset();
        }, professoinName);
    }

    /// <summary>Sets the profession that the name contains. If there is none, the profession selected during character creation is used.</summary>
    public void Init(string professionName)
    {
        mProfessionName = professionName;
        PlayerProfession = professionName.Contains("DaoKe", StringComparison.Ordinal) ? Profession.PROFESSION_JIANKE
            : professionName.Contains("LiShi", StringComparison.Ordinal) ? Profession.PROFESSION_LISHI : chosen;
    }

    public void OnBackToRoleCreate()
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.StartLoadRoleChooseScene(FirstPeople, LoadSceneCallBack);
        UIManager.ShowUI(UIInfo.RoleCreate, static (_, name) =>
        {
            if (!RoleCreateController.Instance().Lives(out var creation)) return;
            creation.Init();
            creation.Choices = wishes;
            creation.StartProfessionPreviewRoutin((string)name!);
            creation.ShowProDetailDelay(DetailDelay);
            if (SkillPreviewLogic.Instance.Lives(out var stage)) stage.CleanUp();
        }, mProfessionName);
    }

    public static void LoadSceneCallBack(string sceneName)
    {
        if (!LoginUILogic.Instance().Lives(out var login) || !login.PreviewOf(sceneName).Lives(out var preview)) return;
        preview.SceneRoot.SetShown(true);
        login.m_DengLuRoot.SetShown(false);
    }
}
