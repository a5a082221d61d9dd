/*
 * Runs the notice box of the login scene, whose two buttons mean different things for each
 * UpdateMessageType. ShowNotice stores the kind in m_UpdateMessageType, arranges the buttons, sets
 * the text and then shows the box. OnDoDownload answers the OK button and OnCancelDownload the
 * cancel button; both read the stored kind to choose between downloading, checking again, quitting
 * or closing the box. A new kind therefore needs a case in ChangeOkButtonPos and in the handler of
 * each button it offers.
 */
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;
using static UserBehaviorDefine;

// The notice box of the login scene.
public partial class LoginUILogic
{
    /// <summary>The kind of message in the box, which determines what its buttons do.</summary>
    public enum UpdateMessageType
    {
        /// <summary>
        /// HideMessage does not mean that the box is hidden: AppVersionIsNotMatch shows a text with
        /// it, and OK then only closes the box.
        /// </summary>
        HideMessage = 0, Notify_HowManyResToDownload = 1, Notify_ReRunResourceUpdateLogic = 2, Notify_DiskSpaceIsFull = 3, Notify_AppVersionIsNotMatch = 4,
        Notify_TVSDKInitFailed = 5, Notify_TVSDKGetHostFailed = 6, Notify_UpdateError_NeedReboot = 7, Notify_NoNetWork = 8,
        Notify_GetRemoteAppVersionNoNetWork = 9, Notify_NeedReboot = 10,
    }

    const int RestartText = 14351;

    // Sprites of the notice's buttons.
    const string WayOn = "button", LastResort = "button_dark";

    public SceneObject? m_ResDownloadTip, cancleButton;
    public Label? m_LabelResDownloadTip, LabelOk, LabelCancle;
    public Transform? OkButton;

    /// <summary>The positions of the OK button, first beside the cancel button and then on its own.</summary>
    public Vector2 OkButton1Pos, OkButton2Pos;
    public UpdateMessageType m_UpdateMessageType;

    void ShowNotice(bool shown)
    {
        m_ResDownloadTip.SetShown(shown);
    }

    /// <summary>
    /// Sets the kind and the text before the box appears, so that it never opens with the previous
    /// message or buttons. A null text becomes an empty one. Without a box in the scene the message
    /// goes to the log, but the kind is stored all the same.
    /// </summary>
    void ShowNotice(UpdateMessageType kind, string? text)
    {
        SetKind(kind);
        m_LabelResDownloadTip.SetText(text ?? "");
        if (m_ResDownloadTip == null) Log.Warning($"The login scene has no notice box for this message: {text}");
        ShowNotice(true);
    }

    /// <summary>
    /// Changes the kind and the buttons together, because the handlers act on the stored kind while
    /// the player goes by the captions.
    /// </summary>
    void SetKind(UpdateMessageType kind)
    {
        m_UpdateMessageType = kind;
        ChangeOkButtonPos(kind);
    }

    public void TVSDKInitFailedUI(int strId) => ShowNotice(UpdateMessageType.Notify_TVSDKInitFailed, TextOf(strId));
    public void TVSDKMessageUI(string str) => ShowNotice(UpdateMessageType.Notify_TVSDKInitFailed, str);
    public void TVSDKGetHostFailedUI(int strId) =>
        ShowNotice(UpdateMessageType.Notify_TVSDKGetHostFailed, ClientNetMng.WithServerError(TextOf(strId)));

    /// <summary>Returns a string from the dictionary. If the tables have not been loaded yet, returns a message that no game server is responding.</summary>
    static string TextOf(int dictionaryId)
    {
        // An empty string counts as missing too. If tip 22 is also missing, the result is an empty
        // string, so callers never get null.
        var text = Utils.GetDicByID(dictionaryId);
        return string.IsNullOrEmpty(text) ? UpdateTips.GetTipByID(22) ?? "" : text;
    }

    public void AppVersionIsNotMatch()
    {
        // With this kind, OK closes the box and leaves the game running. Tip 37 then goes to the
        // state line only, since SetLoadingProgressStr opens a notice just for 36.
        ShowNotice(UpdateMessageType.HideMessage, Captions.Of("App 版本不一致"));
        SetLoadingProgressStr(37);
    }

    public void SetLoadingProgressStr(int strId)
    {
        SetState(strId);
        // Tip 36 is shown twice, in the state line and in a notice whose OK button quits the game.
        if (strId == 36) ShowNotice(UpdateMessageType.Notify_NoNetWork, UpdateTips.GetTipByID(strId));
    }

    void AskForRestart()
    {
        // The table is checked for the entry first, so that the built-in caption is used when the
        // tables lack this text.
        var text = TableManager.GetStrDictionaryByID(RestartText, 0) is null ? Captions.Of("热更新成功，点击确定重启客户端") : Utils.GetDicByID(RestartText);
        ShowNotice(UpdateMessageType.Notify_NeedReboot, text);
    }

    public void ChangeOkButtonPos(UpdateMessageType kind)
    {
        // The button that continues is green. This is normally the OK button. If the server's address could not be requested, it is the cancel
        // button, which tries again, while OK quits the game.
        var isOkLast = kind == UpdateMessageType.Notify_TVSDKGetHostFailed;
        if (OkButton != null) SetLook(OkButton.Object, isOkLast ? LastResort : WayOn);
        if (cancleButton != null) SetLook(cancleButton, isOkLast ? WayOn : LastResort);
        switch (kind)
        {
            case UpdateMessageType.Notify_HowManyResToDownload:
                LayOut(hasCancel: true, 27);
                break;
            case UpdateMessageType.Notify_ReRunResourceUpdateLogic or UpdateMessageType.Notify_DiskSpaceIsFull:
                LayOut(hasCancel: false, 31);
                break;
            case UpdateMessageType.Notify_TVSDKInitFailed:
                // This kind hides both buttons, so the box shows only its message. The OK caption
                // is still set.
                cancleButton.SetShown(false);
                OkButton.SetShown(false);
                SetCaption(LabelOk, 27);
                break;
            case UpdateMessageType.Notify_TVSDKGetHostFailed:
                LayOut(hasCancel: true, 33);
                SetCaption(LabelCancle, 34);
                // An earlier notice may have hidden the OK button, so show it again. The other kinds do not do this.
                OkButton.SetShown(true);
                break;
            case UpdateMessageType.HideMessage or UpdateMessageType.Notify_AppVersionIsNotMatch or UpdateMessageType.Notify_UpdateError_NeedReboot
                or UpdateMessageType.Notify_NoNetWork or UpdateMessageType.Notify_NeedReboot:
                LayOut(hasCancel: false, 27);
                break;
        }
    }

    /// <summary>
    /// Derives the other sprite names from the base name: "button_dark" gives "button_dark_hover"
    /// and "button_dark_pressed". The atlas must contain all three. An object without a live Button
    /// is left as it is.
    /// </summary>
    static void SetLook(SceneObject o, string picture)
    {
        if (!o.Get<Button>().Lives(out var button)) return;
        (button.hoverSprite, button.pressedSprite) = (picture + "_hover", picture + "_pressed");
        button.NormalSprite = picture;
    }

    void LayOut(bool hasCancel, int okTip)
    {
        cancleButton.SetShown(hasCancel);
        var place = hasCancel ? OkButton1Pos : OkButton2Pos;
        // OK takes its place beside the cancel button or alone, depending on hasCancel. The local
        // z is reset to 0.
        if (OkButton != null) OkButton.LocalPosition = new Vector3(place.x, place.y, 0f);
        SetCaption(LabelOk, okTip);
    }

    static void SetCaption(Label? label, int tip)
    {
        // If the tip does not exist, the label keeps the caption it had before.
        if (label != null && UpdateTips.GetTipByID(tip) is { } text) label.Text = text;
    }

    public void OnDoDownload()
    {
        switch (m_UpdateMessageType)
        {
            case UpdateMessageType.HideMessage:
                ShowNotice(false);
                break;
            case UpdateMessageType.Notify_HowManyResToDownload:
                SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_UserConfirmDownloadResFile);
                m_bDonwloadFile = true;
                ShowNotice(false);
                if (m_curUpdateHelper != null) m_curUpdateHelper.DownloadCurFileList();
                break;
            case UpdateMessageType.Notify_ReRunResourceUpdateLogic or UpdateMessageType.Notify_DiskSpaceIsFull:
                m_bDonwloadFile = true;
                ShowNotice(false);
                // The kind must be reset before BeginCheckRes, which may fail at once and open a
                // notice with its own kind. Resetting it afterwards would make OK start a download
                // instead of another check.
                SetKind(UpdateMessageType.Notify_HowManyResToDownload);
                if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.FoceChangeLoadingPercent(0f);
                BeginCheckRes();
                break;
            case UpdateMessageType.Notify_TVSDKInitFailed or UpdateMessageType.Notify_TVSDKGetHostFailed or UpdateMessageType.Notify_UpdateError_NeedReboot
                or UpdateMessageType.Notify_NoNetWork or UpdateMessageType.Notify_NeedReboot:
                App.Quit();
                break;
        }
    }

    public void OnCancelDownload()
    {
        switch (m_UpdateMessageType)
        {
            case UpdateMessageType.Notify_HowManyResToDownload:
                // Declining closes the box without starting the download and leaves tip 19 in the
                // state line.
                StopWith(19);
                SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_UserCancleLoadRemoteFile);
                break;
            case UpdateMessageType.Notify_DiskSpaceIsFull:
                StopWith(30);
                break;
            case UpdateMessageType.Notify_TVSDKGetHostFailed:
                SDKGetHost();
                ShowNotice(false);
                break;
        }
    }

    void StopWith(int tip)
    {
        ShowNotice(false);
        SetState(tip);
    }
}
