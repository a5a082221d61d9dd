using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>Shows the player's position in the queue of a full server, with a button for leaving the queue.</summary>
public class QueueUpUIMessageController : UIControllerBase<QueueUpUIMessageController>
{
    const int HeadingText = 12998, PositionText = 12999;

    /// <summary>The labels for the heading and the position.</summary>
    public Label?[]? m_QueueUpTips;

    public override void OnWake() => SetInstance(this);

    public static void SetQueueTipsInfo()
    {
        if (Instance().Lives(out var window)) window.ShowPlace();
        else UIManager.ShowUI(UIInfo.QueueUpMessage, LoadQueueUIComplete);
    }

    public static void LoadQueueUIComplete(bool success, object? param)
    {
        if (Instance().Lives(out var window)) window.ShowPlace();
    }

    void ShowPlace()
    {
        if (m_QueueUpTips is not [var heading, var place, ..]) return;
        heading.SetText(Utils.GetDicByID(HeadingText));
        if (place != null)
            place.Text = StrDictionary.GetClientDictionaryString("#{" + PositionText + "}", ClientNetMng.GetConnectionWaitPosition() + 1);
    }

    public void OnClickCancelQueue(SceneObject? go)
    {
        ClientNetMng.OnClickCancelQueue();
        // When returning to character selection, the login scene may still be loading. Make it open the login screen instead, because the character
        // list is empty.
        if (LoginUILogic.LoginSelectType == LoginUILogic.LoginSelect.RoleChoose) LoginUILogic.LoginSelectType = LoginUILogic.LoginSelect.ReLogin;
        CloseQueueUpUI();
    }

    public static void CloseQueueUpUI() => UIManager.CloseUI(UIInfo.QueueUpMessage);
}
