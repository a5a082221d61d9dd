using Engine;
using LuaFramework;
using WidgetKit;
using static UIEventDefaultHandler;

// Hides the main screen for an unobstructed view, and shows it again at the next touch.
public partial class PlayerFrameLogic
{
    const int Out = 10, In = 11;

    public bool IsHidePlayerHead;

    /// <summary>Whether no slide animation is running.</summary>
    public bool IsFinished = true;

    public void OnClickMenu()
    {
        if (GameManager.gameManager.ClientNetType == GlobalDefine.ClientNetConnectType.Client_Local || !IsFinished) return;
        IsFinished = false;
        if (IsHidePlayerHead)
        {
            Unfold();
            return;
        }
        RegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI, UIInfo.PlayerFrameRoot);
        Slide(Out);
        HideOthers();
        IsHidePlayerHead = true;
    }

    /// <summary>Called when the player touches the world while the main screen is hidden.</summary>
    public void HandleCloseUI()
    {
        if (IsFinished && IsHidePlayerHead) Unfold();
    }

    void Unfold()
    {
        StopWaiting();
        Slide(In);
        ShowOthers();
        IsHidePlayerHead = false;
    }

    /// <summary>Stops waiting for a touch on the world. The main screen may also be shown again through the portrait, or closed at logout.</summary>
    static void StopWaiting() =>
        UnRegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI, UIInfo.PlayerFrameRoot);

    static void HideOthers()
    {
        if (JoyStickRootLogic.Instance.Lives(out var stick)) stick.Hide();
        if (SkillBarLogic.Instance().Lives(out var skills)) skills.Hide();
        if (KRMenuBarRootLogic.Instance().Lives(out var menu)) menu.Hide();
        if (ExpLogic.Instance().Lives(out var experience)) experience.Hide();
        if (MenuGroupInMainLogic.instance.Lives(out var team)) team.Hide();
        if (ChatMainUILogic.Instance().Lives(out var chat)) chat.Hide2();
        if (FunctionRootLogic.Instance().Lives(out var functions)) functions.Hide();
        if (MiniMapLogic.Instance().Lives(out var map)) map.Hide();
        if (SceneUILogic.Instance().Lives(out var modes)) modes.Hide();
    }

    static void ShowOthers()
    {
        if (JoyStickRootLogic.Instance.Lives(out var stick)) stick.Show();
        if (SkillBarLogic.Instance().Lives(out var skills)) skills.Show();
        if (KRMenuBarRootLogic.Instance().Lives(out var menu)) menu.Show();
        if (ExpLogic.Instance().Lives(out var experience)) experience.Show();
        if (MenuGroupInMainLogic.instance.Lives(out var team)) team.Show();
        if (ChatMainUILogic.Instance().Lives(out var chat)) chat.Show2();
        if (FunctionRootLogic.Instance().Lives(out var functions)) functions.Show();
        if (MiniMapLogic.Instance().Lives(out var map)) map.Show();
        if (SceneUILogic.Instance().Lives(out var modes)) modes.Show();
    }

    void Slide(int group)
    {
        if (!Get<TweenPlayer>().Lives(out var player)) return;
        player.Group = group;
        player.Play();
    }

    public void TweenFinishHandler() => IsFinished = true;

    public void InitUITweenerWhenChangeScene()
    {
        foreach (var collider in Object.GetAllInTree<BoxCollider>(inactive: true)) collider.Enabled = true;
    }
}

/// <summary>The script module of the portrait, which is notified when the player clicks elsewhere.</summary>
public class UIPlayerFrameModule : UIModule
{
    public new void HandleCloseUI()
    {
        if (LuaManager.GetInstance().Lives(out var scripts)) scripts.CallLuaFunctionScript("OnUIEvent", ModuleName, null, "HandleCloseUI", null);
    }
}
