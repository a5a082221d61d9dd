using GCGame.Table;

/// <summary>Chooses the frame for the selected target, and passes the target's health on to it.</summary>
public class TargetFrameLogic
{
    public enum ShowType { MultiBlood = 0, OneBlood = 1, NoOne = 2 }

    /// <summary>The <c>ShowFace</c> value of normal targets. Higher values mark strong enemies.</summary>
    const int OrdinaryFace = 1;

    ShowType showType = ShowType.NoOne;
    ITargetFrameLogic? logic;

    /// <summary>
    /// The last selected target. In a fight, every character checks whether it is the target. Comparing the character with this one first avoids most
    /// calls to scripts.
    /// </summary>
    ClientCha? latest;

    public void ChangeTarget(ClientCha target)
    {
        // The dummies in the skill preview need no frame.
        if (target == null || SkillPreview.SkillPreviewLogic.Instance != null) return;
        latest = target;
        ShowTargetBlood(target);
        logic?.ChangeTarget(target);
    }

    void ShowTargetBlood(ClientCha target)
    {
        if (target.objAttrID < 0 || TableManager.GetRoleAttrByID(target.objAttrID, 0) is not { } role) return;
        if (role.ShowFace > OrdinaryFace)
        {
            ShowStrongEnemy(target);
            UIManager.CloseUI(UIInfo.TargetFrameRoot);
        }
        else if (role.ShowFace == OrdinaryFace)
        {
            UIManager.ShowUI(UIInfo.TargetFrameRoot, (_, _) => Opened(UIInfo.TargetFrameRoot, OneBloodBarLogic.Instance(), ShowType.OneBlood, target));
            UIManager.CloseUI(UIInfo.MultiBloodBar);
        }
    }

    void ShowStrongEnemy(ClientCha target)
    {
        if (!ClientCha.IsEnemy(ObjManager.Instance.PlayerCha, target))
        {
            UIManager.CloseUI(UIInfo.MultiBloodBar);
            showType = ShowType.NoOne;
        }
        else if (UIManager.Instance is var windows && windows != null && windows.IsUIShow(UIInfo.MultiBloodBar))
        {
            Use(MultiBloodBarLogic.Instance(), ShowType.MultiBlood, target);
        }
        else
        {
            UIManager.ShowUI(UIInfo.MultiBloodBar, (_, _) => Opened(UIInfo.MultiBloodBar, MultiBloodBarLogic.Instance(), ShowType.MultiBlood, target));
        }
    }

    /// <summary>Uses the frame, or closes it if the target has changed while it was opening.</summary>
    void Opened(UIPathData window, TargetBarModule? bar, ShowType type, ClientCha target)
    {
        if (ReferenceEquals(target, latest)) Use(bar, type, target);
        else UIManager.CloseUI(window);
    }

    void Use(TargetBarModule? bar, ShowType type, ClientCha target)
    {
        logic = bar != null ? bar : null;
        showType = type;
        if (target != null) logic?.ChangeTarget(target);
    }

    public void HideUI()
    {
        if (GameManager.gameManager != null && GameManager.gameManager.RunningScene == (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE) return;
        if (showType == ShowType.OneBlood) UIManager.CloseUI(UIInfo.TargetFrameRoot);
        if (showType == ShowType.MultiBlood) UIManager.CloseUI(UIInfo.MultiBloodBar);
        logic = null;
        latest = null;
    }

    public bool IsSameTarget(ClientCha target) => ReferenceEquals(target, latest) && logic?.IsSameTarget(target) == true;
    public void ChangeHP(int nCurHP, int nMaxHP) => logic?.ChangeHP(nCurHP, nMaxHP);
    public void ChangePZ(int nCurPZ, int nMaxPZ) => logic?.ChangePZ(nCurPZ, nMaxPZ);
    public void IsTargetUIShow() { }
    public void TargetClientChaHasDied(ClientCha target) { }
    public void CancelTarget() { }
}
