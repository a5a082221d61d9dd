/*
 * Drives the resource update of the login scene and the one notice box through which the player is
 * asked or told about it. StartUpdate sets the UpdateHelper going, and WatchUpdate, called
 * repeatedly, turns each change of its step into progress, text or a question through OnStep. The
 * box has no callbacks of its own: m_UpdateMessageType alone decides what OnDoDownload and
 * OnCancelDownload do, so it must be right before a button is pressed. A failed update ends in
 * OnUpdateFinished, which picks the kind of notice and with it the way onwards.
 */
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;
using static UpdateHelper;
using static UserBehaviorDefine;

// The notice box of the login scene, and what the player sees of a patch.
public partial class LoginUILogic
{
    /// <summary>What the box says, and so what its buttons do.</summary>
    public enum UpdateMessageType
    {
        HideMessage = 0, Notify_HowManyResToDownload = 1, Notify_ReRunResourceUpdateLogic = 2, Notify_DiskSpaceIsFull = 3, Notify_AppVersionIsNotMatch = 4,
        Notify_TVSDKInitFailed = 5, Notify_TVSDKGetHostFailed = 6, Notify_UpdateError_NeedReboot = 7, Notify_NoNetWork = 8,
        Notify_GetRemoteAppVersionNoNetWork = 9, Notify_NeedReboot = 10,
    }

    const int RestartText = 14351;
    const long Megabyte = 1048576;

    public SceneObject? m_ResDownloadTip, cancleButton;
    public Label? m_LabelResDownloadTip, LabelOk, LabelCancle;
    public Transform? OkButton;

    /// <summary>The OK button's place beside the cancel button, and alone.</summary>
    public Vector2 OkButton1Pos, OkButton2Pos;
    public UpdateMessageType m_UpdateMessageType;

    UpdateHelper? m_curUpdateHelper;
    /// <summary>
    /// WatchUpdate does nothing until StartUpdate has set this.
    /// </summary>
    bool m_bUpdating;
    /// <summary>
    /// The step last given to OnStep, so that a step is handled once and not on each call of
    /// WatchUpdate.
    /// </summary>
    UpdateStep m_lastUpateStep;

    /// <summary>The player agreed to a download.</summary>
    bool m_bDonwloadFile;
    bool isFinishWithDownloadRes, isFinishWithDownloadDll;

    void ShowNotice(bool shown)
    {
        if (m_ResDownloadTip != null) m_ResDownloadTip.Active = shown;
    }

    void ShowNotice(UpdateMessageType kind, string? text)
    {
        // The kind comes first, so that the buttons already fit when the box appears. Without a
        // box the text goes to the log, but the kind is set all the same.
        SetKind(kind);
        if (m_LabelResDownloadTip != null) m_LabelResDownloadTip.Text = text ?? "";
        if (m_ResDownloadTip == null) Log.Warning($"Nothing shows the notice: {text}");
        ShowNotice(true);
    }

    void SetKind(UpdateMessageType kind)
    {
        // Keeps kind and button layout in step. Code that assigns the field directly leaves the
        // buttons as they are.
        m_UpdateMessageType = kind;
        ChangeOkButtonPos(kind);
    }

    public void TVSDKInitFailedUI(int strId) => ShowNotice(UpdateMessageType.Notify_TVSDKInitFailed, TextOf(strId));
    public void TVSDKMessageUI(string str) => ShowNotice(UpdateMessageType.Notify_TVSDKInitFailed, str);
    public void TVSDKGetHostFailedUI(int strId) => ShowNotice(UpdateMessageType.Notify_TVSDKGetHostFailed, TextOf(strId));

    /// <summary>Failures come before the tables do; the start's own texts serve then.</summary>
    static string TextOf(int dictionaryId)
    {
        var text = Utils.GetDicByID(dictionaryId);
        return string.IsNullOrEmpty(text) ? UpdateTips.GetTipByID(22) ?? "" : text;
    }

    public void AppVersionIsNotMatch()
    {
        // With the kind HideMessage the OK button only closes the box. Tip 37 then changes the
        // status text without opening another notice.
        ShowNotice(UpdateMessageType.HideMessage, "App 版本不一致");
        SetLoadingProgressStr(37);
    }

    public void SetLoadingProgressStr(int strId)
    {
        SetState(strId);
        // Tip 36 also opens a notice, and its OK button quits the app. Other tips change only the
        // status text.
        if (strId == 36) ShowNotice(UpdateMessageType.Notify_NoNetWork, UpdateTips.GetTipByID(strId));
    }

    void AskForRestart()
    {
        // The dictionary may lack this row, for instance when the tables aren't loaded, so a fixed
        // text stands ready.
        var text = TableManager.GetStrDictionaryByID(RestartText, 0) is null ? "热更新成功，点击确定重启客户端" : Utils.GetDicByID(RestartText);
        ShowNotice(UpdateMessageType.Notify_NeedReboot, text);
    }

    public void ChangeOkButtonPos(UpdateMessageType kind)
    {
        // The numbers are IDs of tips that serve as captions. A kind without a case leaves the
        // buttons as the notice before it did.
        switch (kind)
        {
            case UpdateMessageType.Notify_HowManyResToDownload:
                LayOut(hasCancel: true, 27);
                break;
            case UpdateMessageType.Notify_ReRunResourceUpdateLogic:
                LayOut(hasCancel: false, 31);
                break;
            case UpdateMessageType.Notify_TVSDKInitFailed:
                if (cancleButton != null) cancleButton.Active = false;
                // Both buttons are hidden for this kind, so the box only informs.
                if (OkButton != null) OkButton.Object.Active = false;
                SetCaption(LabelOk, 27);
                break;
            case UpdateMessageType.Notify_TVSDKGetHostFailed:
                LayOut(hasCancel: true, 33);
                SetCaption(LabelCancle, 34);
                // The only kind that brings the OK button back.
                if (OkButton != null) OkButton.Object.Active = true;
                break;
            case UpdateMessageType.HideMessage or UpdateMessageType.Notify_DiskSpaceIsFull or UpdateMessageType.Notify_AppVersionIsNotMatch
                or UpdateMessageType.Notify_UpdateError_NeedReboot or UpdateMessageType.Notify_NoNetWork or UpdateMessageType.Notify_NeedReboot:
                LayOut(hasCancel: false, 27);
                break;
        }
    }

    void LayOut(bool hasCancel, int okTip)
    {
        if (cancleButton != null) cancleButton.Active = hasCancel;
        var place = hasCancel ? OkButton1Pos : OkButton2Pos;
        if (OkButton != null) OkButton.LocalPosition = new Vector3(place.x, place.y, 0f);
        SetCaption(LabelOk, okTip);
    }

    static void SetCaption(Label? label, int tip)
    {
        // A tip without a text leaves the caption that is already there.
        if (label != null && UpdateTips.GetTipByID(tip) is { } text) label.Text = text;
    }

    public void OnDoDownload()
    {
        // Acts on the kind that is current at the time of the call. AskForDownload calls this too,
        // without a press, when the player needn't be asked.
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
            case UpdateMessageType.Notify_ReRunResourceUpdateLogic:
                m_bDonwloadFile = true;
                ShowNotice(false);
                // Replaces the re-run kind, so that a later press isn't taken for another request
                // to start over. SetKind also brings back the layout with two buttons while the
                // box is closed.
                SetKind(UpdateMessageType.Notify_HowManyResToDownload);
                if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.FoceChangeLoadingPercent(0f);
                BeginCheckRes();
                break;
            case UpdateMessageType.Notify_DiskSpaceIsFull:
                StopWith(30);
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
                StopWith(19);
                SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_UserCancleLoadRemoteFile);
                break;
            case UpdateMessageType.Notify_DiskSpaceIsFull:
                StopWith(30);
                break;
            case UpdateMessageType.Notify_TVSDKGetHostFailed:
                // Cancel means another try here: the host is asked for again, while OK would quit
                // the app.
                SDKGetHost();
                ShowNotice(false);
                break;
        }
    }

    void StopWith(int tip)
    {
        // Closes the box and leaves the reason as the status text. The update helper isn't told.
        ShowNotice(false);
        SetState(tip);
    }

    void StartUpdate()
    {
        SDKCallback.Instance().gameEvent(EnumIndex.CheckHotUpdateRes);
        // Each run needs a new agreement, which OnDoDownload records.
        m_bDonwloadFile = false;
        // A helper that is already on this object is used again, so that repeated runs don't pile
        // up components.
        if (Get<UpdateHelper>().Lives(out var standing)) m_curUpdateHelper = standing;
        else m_curUpdateHelper = Object.Add<UpdateHelper>();
        // Makes WatchUpdate report the first step of this run even if it equals the last step of
        // the run before.
        m_lastUpateStep = UpdateStep.NONE;
        m_bUpdating = true;
        m_curUpdateHelper.StartCheckRes(PlatformHelper.Instance().GetResDonwloadUrl(), PlatformHelper.Instance().GetSecondResDownloadUrl());
    }

    void WatchUpdate()
    {
        if (!m_bUpdating || m_curUpdateHelper == null) return;
        var step = m_curUpdateHelper.CurUpdateStep;
        if (step != m_lastUpateStep)
        {
            m_lastUpateStep = step;
            OnStep(step);
        }
        // The sizes grow while the step stays the same, so the download is drawn on each call and
        // not only when the step changes.
        if (step == UpdateStep.DownloadRes) ShowDownload(m_curUpdateHelper.CurDownloadSize, m_curUpdateHelper.DownloadTotalSize);
    }

    void OnStep(UpdateStep step)
    {
        // DownloadRes has no case because WatchUpdate draws it continuously. The helper can't be
        // null in the last two cases: WatchUpdate has just read the step from it.
        switch (step)
        {
            case UpdateStep.CheckVersion: Show(0f, 0); break;
            case UpdateStep.GetFileList: Show(0.1f, 1); break;
            case UpdateStep.CompareRes: Show(0.4f, 2); break;
            case UpdateStep.CheckRes: Show(0.8f, 5); break;
            case UpdateStep.CopyRes: Show(0.85f, 6); break;
            case UpdateStep.CleanCache: Show(0.88f, 7); break;
            case UpdateStep.AskIsDonwload: AskForDownload(m_curUpdateHelper!.DownloadTotalSize); break;
            case UpdateStep.FINISH: OnUpdateFinished(m_curUpdateHelper!.CurUpdateResult); break;
        }
    }

    void Show(float progress, int tip)
    {
        SetProgress(progress);
        SetState(tip);
    }

    void ShowDownload(long done, long total)
    {
        // The download fills the bar from 0.4 to 1. With 50 of 200 bytes done it stands at 0.25 *
        // 0.6 + 0.4 = 0.55.
        if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.SetLoadingRealProgress(DownloadProgress(done, total));
        SetState(Tip(10, SizeText(done), SizeText(total)));
        isFinishWithDownloadRes = true;
    }

    /// <summary>Where the bar stands. Files without content are there at once.</summary>
    internal static float DownloadProgress(long done, long total) => (total > 0 ? (float)((double)done / total) : 1f) * 0.6f + 0.4f;

    static string Tip(int id, params object[] args) => CentreNoticeLogic.Filled(UpdateTips.GetTipByID(id) ?? "", args);

    /// <summary>
    /// Only sizes above one megabyte are given in M: 1572864 bytes become 1.50M, but exactly
    /// 1048576 become 1024K. Whole kilobytes are rounded down, so 1023 bytes show as 0K.
    /// </summary>
    internal static string SizeText(long bytes) =>
        bytes > Megabyte ? string.Format("{0:N2}M", (double)bytes / Megabyte) : string.Format("{0}K", bytes / 1024);

    /// <summary>The cache and the installed files need the space twice.</summary>
    internal static bool HasRoom(long bytes, int freeMegabytes) => bytes * 2 / 1024 <= freeMegabytes * 1024L;

    void AskForDownload(long size)
    {
        SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_AskUserToDowloadRemoteResFile);
        Show(0.4f, 3);
        // Checked before the question, so that nobody agrees to a download that can't fit. The
        // comparison is in kilobytes: 100 megabytes need 204800, which 200 free megabytes just
        // cover and 199 don't.
        if (!HasRoom(size, PlatformHelper.Instance().GetAvailableDiskSpace(true)))
        {
            SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_DisSpaceIsLow);
            ShowNotice(UpdateMessageType.Notify_DiskSpaceIsFull, Tip(29, SizeText(size)));
            return;
        }
        var isFree = Device.Network == Reachability.Local;
        if (!isFree) SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_NotWiFiNetModel);
        // Set even if no box appears, because OnDoDownload looks at the kind to know that it
        // should download.
        m_UpdateMessageType = UpdateMessageType.Notify_HowManyResToDownload;
        // On a local network, or below one megabyte, the download starts without a question: 500K
        // goes ahead on any connection, while 5M on a mobile one asks first.
        if (isFree || size < Megabyte) OnDoDownload();
        else ShowNotice(UpdateMessageType.Notify_HowManyResToDownload, Tip(32, SizeText(size)));
    }

    static string FailureText(UpdateResult result) => $"{UpdateTips.GetTipByID(9)} : {UpdateTips.GetUpdateErrorTip(result)}";

    void OnUpdateFinished(UpdateResult result)
    {
        isFinishWithDownloadDll = m_curUpdateHelper!.HasDownloadDllRes;
        if (result == UpdateResult.Success)
        {
            SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_Finish);
            SetState(8);
            m_UpdateMessageType = UpdateMessageType.Notify_HowManyResToDownload;
            FinishCheckRes(true);
            return;
        }
        SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_Failed);
        SetState(FailureText(result));
        // A missing network is looked for before the retry, since checking again at once would
        // have nothing to connect to. Its notice quits the app instead.
        if (Device.Network == Reachability.None)
        {
            ShowNotice(UpdateMessageType.Notify_NoNetWork, UpdateTips.GetTipByID(41));
            ResetUpdate();
        }
        else if (UpdateTips.CheckNeedRetry(result))
        {
            SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_ReTry);
            ShowNotice(UpdateMessageType.Notify_ReRunResourceUpdateLogic, FailureText(result));
            ResetUpdate();
        }
        else
        {
            // A button that only closed the box, or downloaded nothing and called that a success, would leave the player in an empty scene.
            var leadsNowhere = m_UpdateMessageType == UpdateMessageType.HideMessage
                || m_UpdateMessageType == UpdateMessageType.Notify_HowManyResToDownload && m_curUpdateHelper.DownloadTotalSize == 0;
            // A download question with a size above zero keeps its kind, so OK calls
            // DownloadCurFileList once more. The helper isn't reset in this branch and still holds
            // its state for that.
            ShowNotice(leadsNowhere ? UpdateMessageType.Notify_ReRunResourceUpdateLogic : m_UpdateMessageType, FailureText(result));
        }
    }

    void ResetUpdate()
    {
        m_curUpdateHelper!.ResetUpdateState();
        bHasCopyTableFiles = false;
    }
}
