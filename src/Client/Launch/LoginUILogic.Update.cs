/*
 * Follows a resource update and turns its progress into bar positions, texts and notices.
 * StartUpdate starts an UpdateHelper, and WatchUpdate, called from OnFrame, polls its current
 * step. Each change of step goes to OnStep, which moves the bar, asks about the download or
 * handles the result. Success continues with FinishCheckRes, and failure opens a notice whose type
 * is kept in m_UpdateMessageType.
 */
using Engine;
using static UpdateHelper;
using static UserBehaviorDefine;

// The progress of an update, and the questions that the player is asked.
public partial class LoginUILogic
{
    const long Megabyte = 1048576;

    /// <summary>
    /// Null until StartUpdate has run. The methods that use it with "!" are reached only through
    /// WatchUpdate, which checks it.
    /// </summary>
    UpdateHelper? m_curUpdateHelper;
    bool m_bUpdating;
    /// <summary>
    /// The step that OnStep handled last, so that each step is handled once and not on every frame.
    /// </summary>
    UpdateStep m_lastUpateStep;

    /// <summary>Whether the player has agreed to a download.</summary>
    bool m_bDonwloadFile;
    /// <summary>
    /// The first becomes true as soon as download progress is shown, not when the download ends.
    /// The second is copied from the helper at the end of an update, also after a failure.
    /// </summary>
    bool isFinishWithDownloadRes, isFinishWithDownloadDll;

    void StartUpdate()
    {
        SDKCallback.Instance().gameEvent(EnumIndex.CheckHotUpdateRes);
        m_bDonwloadFile = false;
        // A helper that is already on this object is used again, so a repeated update does not add
        // a second one.
        if (Get<UpdateHelper>().Lives(out var standing)) m_curUpdateHelper = standing;
        else m_curUpdateHelper = Object.Add<UpdateHelper>();
        // Without this reset, a new update whose first visible step equals the last one of the
        // previous run would not be handled.
        m_lastUpateStep = UpdateStep.NONE;
        m_bUpdating = true;
        m_curUpdateHelper.StartCheckRes(PlatformHelper.Instance().GetResDonwloadUrl(), PlatformHelper.Instance().GetSecondResDownloadUrl());
    }

    /// <summary>
    /// Looks at the helper once per frame, so a step that starts and ends between two frames is not
    /// seen here.
    /// </summary>
    void WatchUpdate()
    {
        if (!m_bUpdating || m_curUpdateHelper == null) return;
        var step = m_curUpdateHelper.CurUpdateStep;
        if (step != m_lastUpateStep)
        {
            // Stored before the call, so that a change made to this field while OnStep runs is not
            // overwritten afterwards.
            m_lastUpateStep = step;
            OnStep(step);
        }
        // Outside the check for a new step, because the downloaded size grows while the step stays
        // the same.
        if (step == UpdateStep.DownloadRes) ShowDownload(m_curUpdateHelper.CurDownloadSize, m_curUpdateHelper.DownloadTotalSize);
    }

    /// <summary>
    /// DownloadRes has no case because WatchUpdate shows it on every frame. The bar waits at 0.4
    /// for the player's answer, which is where DownloadProgress starts.
    /// </summary>
    void OnStep(UpdateStep step)
    {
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
        if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.SetLoadingRealProgress(DownloadProgress(done, total));
        SetState(Tip(10, SizeText(done), SizeText(total)));
        isFinishWithDownloadRes = true;
    }

    /// <summary>Returns the position of the progress bar during a download, from 0.4 to 1. If all files are empty, it is 1.</summary>
    internal static float DownloadProgress(long done, long total) => (total > 0 ? (float)((double)done / total) : 1f) * 0.6f + 0.4f;

    /// <summary>
    /// An unknown tip gives an empty text instead of passing null on to Filled.
    /// </summary>
    static string Tip(int id, params object[] args) => CentreNoticeLogic.Filled(UpdateTips.GetTipByID(id) ?? "", args);

    /// <summary>
    /// Exactly 1048576 bytes still show as 1024K, and 1572864 bytes show as 1.50M, with the decimal
    /// sign of the current culture. Kilobytes are rounded down, so 1536 bytes show as 1K and
    /// anything under 1024 as 0K.
    /// </summary>
    internal static string SizeText(long bytes) =>
        bytes > Megabyte ? string.Format("{0:N2}M", (double)bytes / Megabyte) : string.Format("{0}K", bytes / 1024);

    /// <summary>Whether there is enough disk space. Each file takes up space twice, once in the cache and once where it is installed.</summary>
    internal static bool HasDiskSpace(long bytes, int freeMegabytes) => bytes * 2 / 1024 <= freeMegabytes * 1024L;

    /// <summary>
    /// Checks the disk before the network, so the player is not asked about a download that would
    /// not fit. An update of 100 MB needs 200 MB of free space.
    /// </summary>
    void AskForDownload(long size)
    {
        SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_AskUserToDowloadRemoteResFile);
        Show(0.4f, 3);
        if (!HasDiskSpace(size, PlatformHelper.Instance().GetAvailableDiskSpace(true)))
        {
            SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_DisSpaceIsLow);
            ShowNotice(UpdateMessageType.Notify_DiskSpaceIsFull, Tip(29, SizeText(size)));
            return;
        }
        // Only a local network counts as free. Any other state, including no connection, leads to
        // the question for larger downloads.
        var isFree = Device.Network == Reachability.Local;
        if (!isFree) SDKCallback.Instance().gameEvent(EnumIndex.HotUpdate_NotWiFiNetModel);
        // Also set when no question is shown, because OnUpdateFinished reads this type to choose
        // the notice after a failure.
        m_UpdateMessageType = UpdateMessageType.Notify_HowManyResToDownload;
        // On a network that is not free, a download of exactly 1 MB already needs the player's
        // consent.
        if (isFree || size < Megabyte) OnDoDownload();
        else ShowNotice(UpdateMessageType.Notify_HowManyResToDownload, Tip(32, SizeText(size)));
    }

    static string FailureText(UpdateResult result) => $"{UpdateTips.GetTipByID(9)} : {UpdateTips.GetUpdateErrorTip(result)}";

    /// <summary>
    /// Failures are sorted in a fixed order: no network first, then results that CheckNeedRetry
    /// accepts, then the rest. The first two reset the update so that it can run again, while the
    /// last leaves the helper as it is.
    /// </summary>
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
            // After some notices, the button would only close the box, or would download nothing and report success. The player would be left in an
            // empty scene, so offer to try again instead.
            var leadsNowhere = m_UpdateMessageType == UpdateMessageType.HideMessage
                || m_UpdateMessageType == UpdateMessageType.Notify_HowManyResToDownload && m_curUpdateHelper.DownloadTotalSize == 0;
            ShowNotice(leadsNowhere ? UpdateMessageType.Notify_ReRunResourceUpdateLogic : m_UpdateMessageType, FailureText(result));
        }
    }

    /// <summary>
    /// The helper's state and the flag for copied table files are reset together, so the next
    /// attempt does not build on half of the earlier one.
    /// </summary>
    void ResetUpdate()
    {
        m_curUpdateHelper!.ResetUpdateState();
        bHasCopyTableFiles = false;
    }
}
