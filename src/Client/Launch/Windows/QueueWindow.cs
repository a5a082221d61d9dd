/*
 * Shows the player's place in the login queue from LoginData on start and at each call of
 * UpdateQueueInfo, and switches back to the server list on leaving.
 */
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>A simple panel with the queue number, which is updated by scripts.</summary>
public class QueueWindow : UIControllerBase<QueueWindow>
{
    const int NoPlaceText = 3285, PlaceText = 2172;

    public Label? labelTip;
    public SceneObject? FirstChild, objLeaveBtn;

    public override void OnWake() => SetInstance(this);
    public override void OnStart() => UpdateQueueInfo();

    public void UpdateQueueInfo()
    {
        if (labelTip == null) return;
        // The stored number counts from zero, so 0 is shown as place 1. From QueueDefaultNum
        // upwards, a text without a number is shown.
        labelTip.Text = LoginData.m_curQueueNum >= LoginData.QueueDefaultNum
            ? Utils.GetDicByID(NoPlaceText)
            : StrDictionary.GetClientDictionaryString("#{" + PlaceText + "}", LoginData.m_curQueueNum + 1);
    }

    public void OnLeaveQueueClick()
    {
        if (ServerChooseController.Instance().Lives(out var servers)) servers.SwitchWindow((int)ServerChooseController.Window.ServerList);
    }
}
