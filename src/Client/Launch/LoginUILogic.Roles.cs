using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Engine;
using GCGame.Table;

// The transition to the character windows, and the previews that they show.
public partial class LoginUILogic
{
    const int RoleMusic = 268;
    const string Enter = "chuchang_01", Approach = "chuchang03to02", StepBack = "chuchang02to03";

    /// <summary>The preview and variant for each index in the character creation window.</summary>
    public static readonly string[] roleNameArray =
    [
        "RenZu_1", "XianZu_2", "YaoZu_1", "YouXia_2", "RenZu_2", "XianZu_1", "YaoZu_2", "YouXia_1", "wuzun_1", "wuzun_2", "FeiYu_1", "FeiYu_2", "QuanShi_1",
        "QuanShi_2",
    ];

    /// <summary>Called when the login has succeeded and the characters are known.</summary>
    public void LoginSuccess()
    {
        ShowLoadingBar(false);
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

    IEnumerator StartWaitLoadingComplete()
    {
        while (m_UpdateLoadingBar != null && !m_UpdateLoadingBar.IsFull) yield return Wait.Frame;
        ShowLoadingBar(false);
        if (RoleChooseController.Instance().Lives(out var window)) window.SetRoleChooseData();
    }

    public void ShowChooseRoleUI()
    {
        m_DengLuRoot.SetShown(true);
        m_LoadingLogin.SetShown(false);
        ShowChooseRoleCamera();
        ShowLoadingBar(false);
    }

    public void ShowChooseRoleCamera()
    {
        foreach (var preview in Previews) preview.SceneRoot.SetShown(false);
    }

    /// <summary>Shows one preview and resets all others.</summary>
    public void CreateRoleClick(string strChooseRole)
    {
        m_DengLuRoot.SetShown(false);
        var shownRace = "";
        foreach (var (name, info) in m_LoginRoleInfoDic.ToArray())
        {
            if (!info.newPlayerSceneInfo.Lives(out var preview)) continue;
            if (name == strChooseRole)
            {
                if (preview.NewPlayer1 == null || preview.NewPlayer2 == null) continue;
                preview.SceneRoot.SetShown(true);
                shownRace = preview.RaceName;
                if (info.roleScene is { } scene) Scenes.SetActive(scene);
                m_SanXianEffect1.SetShown(false);
                m_NvYaoEffect1.SetShown(false);
            }
            else
            {
                // Previews of the same race share their surroundings, which must stay visible.
                if (preview.RaceName != shownRace) preview.SceneRoot.SetShown(false);
                preview.NewPlayer1.SetShown(false);
                preview.NewPlayer2.SetShown(false);
            }
            HideCameras(preview);
            ResetRotations(preview);
        }
    }

    static void HideCameras(NewPlayerSceneInfo preview)
    {
        preview.ChooseCamera.SetShown(false);
        preview.SceneCamera.SetShown(false);
        preview.SceneCamera2.SetShown(false);
        preview.SceneIdleCamera1.SetShown(false);
        preview.SceneIdleCamera2.SetShown(false);
    }

    internal static void ResetRotations(NewPlayerSceneInfo preview)
    {
        if (preview.NewPlayer1 != null) preview.NewPlayer1.Transform.LocalRotation = preview.m_InitRotation1;
        if (preview.NewPlayer2 != null) preview.NewPlayer2.Transform.LocalRotation = preview.m_InitRotation2;
        if (preview.CurrertPlayer != null) preview.CurrertPlayer.Transform.LocalRotation = preview.m_InitChooseRotation;
    }

    /// <summary>Gets the preview selected in character creation, and whether it is the first variant. Returns false if there is none.</summary>
    internal bool ChosenPreview([NotNullWhen(true)] out NewPlayerSceneInfo? preview, out bool isFirst)
    {
        (preview, isFirst) = (null, false);
        if (!RoleCreateController.Instance().Lives(out var window) || window.m_ChooseIndex < 0) return false;
        if (roleNameArray[window.m_ChooseIndex].Split('_') is not [var name, var variant, ..]) return false;
        isFirst = variant == "1";
        return PreviewOf(name).Lives(out preview);
    }

    /// <summary>Whether the chosen character is changing its pose or making its entrance.</summary>
    public bool IsPlayingIdleAni()
    {
        if (!ChosenPreview(out var preview, out var isFirst)) return false;
        var clips = isFirst ? preview.m_CameraAni1 : preview.m_CameraAni2;
        return clips == null || clips.IsPlaying(Approach) || clips.IsPlaying(StepBack) || clips.IsPlaying(Enter);
    }

    /// <summary>Whether the chosen character is still making its entrance. If so, this also disables clicks on the character.</summary>
    public bool IsPlayingChuChangAni()
    {
        if (!ChosenPreview(out var preview, out var isFirst)) return false;
        var clips = isFirst ? preview.m_CameraAni1 : preview.m_CameraAni2;
        if (clips == null) return true;
        if (!clips.IsPlaying(Enter)) return false;
        if (RoleCreateController.Instance().Lives(out var window) && window.m_currentModel != null && window.m_currentModel.Get<BoxCollider>().Lives(out var body))
            body.Enabled = false;
        return true;
    }
}
