/*
 * Checks at the start whether the expansion file is in place, and loads the next scene if it is.
 * Otherwise it announces the download, and the click on the notice starts a chain of callbacks:
 * fetch the file into a cache folder, fetch its MD5, compare, copy to the final path and delete
 * the cache. After that the player quits, and the next start finds the file. The current step and
 * result are shared by the whole chain: together they select the notice text and the meaning of a
 * click, and OnFrame uses the step to choose the progress text.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>
/// The start scene of packages that keep most of their content in an expansion file from the app store. It downloads the file if it is missing, and
/// then continues to the login screen.
/// </summary>
public class LoginObbUILogic : Component
{
    public enum LoginObbStep
    {
        NONE = 0, CheckIsExistObb = 1, TellBeginDonwload = 2, DownloadObb = 3, DownloadMD5 = 4, VerifyMD5 = 5, CopyObb = 6, CleanCache = 7, FINISH = 8,
    }

    public enum LoginObbResult
    {
        NONE = 0, Success = 1, ReadStorageFail = 2, DownloadFail = 3, DownloadMD5Fail = 4, CopyDataFileFail = 5, VerifyMD5Fail = 6, CleanCacheFail = 7,
        DiskSpaceIsFull = 8, UnKnown = 9, NoNetWork = 10,
    }

    public enum NetErrorType
    {
        NoError = 0, UnKnown = 1, Unacceptable_certificate = 2, MalformedURLException = 3, UnknownHostException = 4, not_found = 5, time_out = 6, general = 7,
    }

    /// <summary>
    /// MaxTries limits the incomplete downloads. An MD5 has 16 bytes, which are written as 32
    /// hexadecimal digits.
    /// </summary>
    const int NeededMegabytes = 4097, MaxTries = 10, Md5Digits = 32;
    const string Activity = "currentActivity", AddressSetting = "ExpansionAddress";

    public SceneObject? loadPanel, tipPanel;
    public Sprite? progressImg;
    public Label? proText, tipText;
    public string mainFileName = $"main.1.{App.Identifier}.obb", nextScene = GameStart.FirstScene;

    string? obbFolderPath;
    string mainFilePath = "", cacheFolderPath = "", cacheMainFilePath = "", cacheMD5FilePath = "", firstFileUrl = "";
    /// <summary>
    /// FINISH is set only by End. A failed comparison stays at VerifyMD5, which gives the click on
    /// its notice a different effect.
    /// </summary>
    LoginObbStep m_curUpdateStep;
    LoginObbResult m_curUpdateResult;
    /// <summary>
    /// Any value but NoError stops OnFrame from writing progress, so the error text stays visible.
    /// </summary>
    NetErrorType m_errorType;
    DownloadHelper? m_versionFileDownloader;
    string jo = "";
    int iCount;

    public LoginObbStep CurUpdateStep => m_curUpdateStep;
    public LoginObbResult CurUpdateResult => m_curUpdateResult;

    /// <summary>Returns the path of the expansion file. The app store prescribes its name.</summary>
    static string MainFileIn(string folder) => string.Create(CultureInfo.InvariantCulture, $"{folder}/main.{App.VersionCode}.{App.Identifier}.obb");

    public override void OnWake()
    {
        // Must come before the check, which may show the notice at once. The progress appears only
        // when the download starts.
        loadPanel.SetShown(false);
        CheckIsExistObb();
    }

    void CheckIsExistObb()
    {
        m_curUpdateStep = LoginObbStep.CheckIsExistObb;
        obbFolderPath = PhoneCalls.Static<string>(Activity, "getObbDir");
        if (string.IsNullOrEmpty(obbFolderPath))
        {
            Log.Info("---------obb External storage is not available!");
            End(LoginObbResult.ReadStorageFail);
            return;
        }
        mainFilePath = MainFileIn(obbFolderPath);
        // The presence of the file alone decides here, so CopyObb must not use this name until the
        // copy is complete. The name contains the version code, so another version looks for
        // another file.
        if (File.Exists(mainFilePath))
        {
            Scenes.Load(nextScene);
            return;
        }
        Log.Info("---------obb expPath:" + obbFolderPath);
        Log.Info("---------obb mainPath_:" + mainFilePath);
        Log.Info("---------obb mainPath_ not exists");
        var free = PlatformHelper.Instance().GetAvailableDiskSpace(true);
        Log.Info($"GetAvailableDiskSpace:{free}");
        // The download and its copy exist side by side until the cache is deleted, so there must
        // be room for both. Exactly the required amount is enough.
        if (free < NeededMegabytes) End(LoginObbResult.DiskSpaceIsFull);
        else TellBeginDonwload();
    }

    public void TellBeginDonwload()
    {
        m_curUpdateStep = LoginObbStep.TellBeginDonwload;
        ShowTips();
    }

    /// <summary>Shows the result. After that, players can only quit.</summary>
    public void UpdateFinish(LoginObbResult result) => End(result);

    /// <summary>
    /// Both values are set before the notice is shown, because ShowTips selects the text by the
    /// pair.
    /// </summary>
    void End(LoginObbResult result)
    {
        (m_curUpdateStep, m_curUpdateResult) = (LoginObbStep.FINISH, result);
        ShowTips();
    }

    void ShowTips()
    {
        tipPanel.SetShown(true);
        // The announcement matches whatever the result is. A failed comparison is listed under
        // VerifyMD5, because that step does not change to FINISH.
        var text = (m_curUpdateStep, m_curUpdateResult) switch
        {
            (LoginObbStep.FINISH, LoginObbResult.Success) => "文件校驗成功，請重啟游戲",
            (LoginObbStep.FINISH, LoginObbResult.ReadStorageFail) => "無法讀取存儲路徑，請嘗試重啟游戲再試",
            (LoginObbStep.FINISH, LoginObbResult.DownloadFail) => "下載obb包失敗，請嘗試重啟游戲再試",
            (LoginObbStep.FINISH, LoginObbResult.DownloadMD5Fail) => "下載校驗文件失敗，請嘗試重啟游戲再試",
            (LoginObbStep.FINISH, LoginObbResult.CopyDataFileFail) => "拷貝文件失敗，請嘗試重啟游戲再試",
            (LoginObbStep.FINISH, LoginObbResult.CleanCacheFail) => "刪除緩存失敗，請嘗試重啟游戲再試",
            (LoginObbStep.FINISH, LoginObbResult.DiskSpaceIsFull) => "磁盤空間不夠，請清理空間再試",
            (LoginObbStep.FINISH, LoginObbResult.UnKnown) => "未知錯誤",
            (LoginObbStep.FINISH, LoginObbResult.NoNetWork) => "獲取遠程文件失敗，請嘗試重啟游戲再試",
            (LoginObbStep.VerifyMD5, LoginObbResult.VerifyMD5Fail) => "校驗失敗，請嘗試重啟游戲再試",
            (LoginObbStep.TellBeginDonwload, _) => "即將開始下載obb包",
            _ => null,
        };
        // A pair without a text keeps the previous one, although the panel is shown all the same.
        if (text is not null && tipText != null) tipText.Text = Captions.Of(text);
    }

    /// <summary>Handles a click on the notice's button.</summary>
    public void ExitGamePressed()
    {
        // The same button starts the download, quits, or deletes the cache after a failed
        // comparison and then quits. In the last case, the next start downloads the file again. In
        // other situations a click does nothing.
        if (m_curUpdateStep == LoginObbStep.TellBeginDonwload)
        {
            tipPanel.SetShown(false);
            StartFetchOBB();
        }
        else if (m_curUpdateStep == LoginObbStep.FINISH) App.Quit();
        else if (m_curUpdateResult == LoginObbResult.VerifyMD5Fail) CleanCache(false);
    }

    void StartFetchOBB()
    {
        // A setting that is missing or empty ends the attempt before anything is downloaded.
        if (PlatformSettings.Get(AddressSetting) is not { Length: > 0 } server)
        {
            Log.Error($"Cannot download the expansion file, because the setting {AddressSetting} is missing.");
            End(LoginObbResult.DownloadFail);
            return;
        }
        m_curUpdateStep = LoginObbStep.DownloadObb;
        loadPanel.SetShown(true);
        cacheFolderPath = Folders.Cache + "/krres/ObbData";
        // The server, the cache and the final folder all use the same file name, so only the
        // folder differs.
        firstFileUrl = MainFileIn(server);
        cacheMainFilePath = MainFileIn(cacheFolderPath);
        Fetch();
    }

    void Fetch() => StartTask(HttpDownLoad.instance.Start(firstFileUrl, cacheMainFilePath, OnFetchOBBFinish));

    void OnFetchOBBFinish(int result, string errorMsg)
    {
        switch (result)
        {
            case HttpDownLoad.Unreachable:
                // End sets the step and shows the notice. The more exact cause then goes into the
                // progress text, which OnFrame no longer overwrites.
                End(LoginObbResult.NoNetWork);
                SetErrorTypeStr(GetNetErrorTypeFromErrorString(errorMsg));
                break;
            // The guard itself counts, and it runs for each incomplete result. The first nine lead
            // to another attempt, and the tenth ends the download.
            case HttpDownLoad.Incomplete when ++iCount >= MaxTries:
                End(LoginObbResult.DownloadFail);
                break;
            case HttpDownLoad.Incomplete:
                Log.Error($"OnFetchOBBFinish iCount: {iCount}");
                Fetch();
                break;
            case HttpDownLoad.Complete:
                m_curUpdateStep = LoginObbStep.DownloadMD5;
                // The MD5 file has the name of the expansion file with an added ending, both on
                // the server and in the cache.
                cacheMD5FilePath = cacheMainFilePath + ".MD5";
                var address = firstFileUrl + ".MD5";
                m_versionFileDownloader = DownloadHelper.StartDownload(this, address, address, true, cacheMD5FilePath, OnDownloadRemoteResFileList);
                break;
        }
    }

    void OnDownloadRemoteResFileList(bool bSuccess)
    {
        if (bSuccess)
        {
            m_curUpdateStep = LoginObbStep.VerifyMD5;
            StartTask(Check());
            return;
        }
        End(LoginObbResult.NoNetWork);
        SetErrorTypeStr(NetErrorType.general);
    }

    IEnumerator Check()
    {
        // Waits a frame so that the text about the comparison can appear, because computing the
        // hash holds up the game until it is done.
        yield return Wait.Frame;
        if (string.Equals(ExpectedMd5(), Utils.GetMD5Hash(cacheMainFilePath), StringComparison.OrdinalIgnoreCase))
        {
            CopyObb();
            yield break;
        }
        // Only the result changes. With the step still at VerifyMD5, the click on the notice leads
        // to CleanCache.
        m_curUpdateResult = LoginObbResult.VerifyMD5Fail;
        ShowTips();
    }

    string ExpectedMd5()
    {
        var digits = new byte[Md5Digits];
        using var file = File.OpenRead(cacheMD5FilePath);
        // Only the first 32 bytes count, so a line break or a file name after the digits does no
        // harm. A shorter file raises no error: the remaining bytes stay zero, and the comparison
        // fails.
        file.ReadAtLeast(digits, Md5Digits, throwOnEndOfStream: false);
        return Encoding.UTF8.GetString(digits);
    }

    void CopyObb()
    {
        m_curUpdateStep = LoginObbStep.CopyObb;
        // Determined outside the try block, because the handler needs the path to delete a partial
        // copy.
        var copy = SafeFile.TemporaryPath(mainFilePath);
        try
        {
            Utils.CheckTargetPath(mainFilePath, true);
            // Copy to a temporary name first. A partial file with the final name would count as complete at the next start.
            File.Copy(cacheMainFilePath, copy, overwrite: true);
            // Reached only when the copy is complete, so the final name never belongs to a partial
            // file.
            SafeFile.Replace([mainFilePath]);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            End(LoginObbResult.CopyDataFileFail);
            // Delete the partial copy, which may have filled the disk.
            if (File.Exists(copy)) File.Delete(copy);
            return;
        }
        CleanCache(true);
    }

    /// <summary>
    /// Runs after a successful copy with true and after a failed comparison with false. If the
    /// folder can't be deleted, both cases end with CleanCacheFail. After a successful copy, the
    /// expansion file is already in place by then.
    /// </summary>
    void CleanCache(bool bSuccess)
    {
        m_curUpdateStep = LoginObbStep.CleanCache;
        try
        {
            Utils.DeleteFolder(cacheFolderPath);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            End(LoginObbResult.CleanCacheFail);
            return;
        }
        if (bSuccess) End(LoginObbResult.Success);
        else App.Quit();
    }

    /// <summary>
    /// The first match wins, so the order matters. "Host name not found" counts as an unknown host,
    /// because the host name is tested before "not found". Upper and lower case make no difference,
    /// and a text without a match gives UnKnown.
    /// </summary>
    public static NetErrorType GetNetErrorTypeFromErrorString(string error)
    {
        bool Has(string part) => error.Contains(part, StringComparison.OrdinalIgnoreCase);
        return Has("Unacceptable certificate") || Has("Chain validation failed") ? NetErrorType.Unacceptable_certificate
            : Has("MalformedURLException") ? NetErrorType.MalformedURLException
            : Has("UnknownHostException") || Has("host name") ? NetErrorType.UnknownHostException
            : Has("time out") ? NetErrorType.time_out
            : Has("not found") ? NetErrorType.not_found
            : Has("unreachable") ? NetErrorType.UnknownHostException
            : NetErrorType.UnKnown;
    }

    /// <summary>Shows an error instead of the progress.</summary>
    void SetErrorTypeStr(NetErrorType type)
    {
        m_errorType = type;
        // The general error has no text of its own and gets the last one.
        Say(type switch
        {
            NetErrorType.UnKnown => "未知錯誤",
            NetErrorType.Unacceptable_certificate => "證書過期",
            NetErrorType.MalformedURLException => "請求的url路徑不對",
            NetErrorType.UnknownHostException => "沒有網絡",
            NetErrorType.not_found => "找不到目標文件",
            NetErrorType.time_out => "連接超時",
            _ => "出現網絡錯誤",
        });
    }

    void Say(string text, string rest = "")
    {
        // Only the fixed text goes through Captions. The rest, such as a percentage, is appended
        // unchanged.
        proText.SetText(Captions.Of(text) + rest);
    }

    /// <summary>Updates the panels. In other scenes the game manager does this, but it does not exist yet.</summary>
    public override void OnFrameEnd()
    {
        if (GameManager.gameManager == null) Panel.UpdateAll();
    }

    public override void OnFrame()
    {
        if (m_errorType != NetErrorType.NoError) return;
        if (m_curUpdateStep == LoginObbStep.VerifyMD5)
        {
            // The comparison reports no progress, so the bar is simply full.
            Say("正在校驗obb包，請稍后");
            Fill(1f);
        }
        else if (m_curUpdateStep == LoginObbStep.DownloadObb)
        {
            var progress = HttpDownLoad.instance.progress;
            // Rounding to three places leaves one decimal in the percentage: 0.45678 becomes 0.457
            // and is shown as 45.7. The conversion to float removes stray digits that the
            // multiplication may leave.
            Say("正在下載obb包(1.2G)，", string.Create(CultureInfo.InvariantCulture, $"{(float)(Math.Round(progress, 3) * 100)} % "));
            Fill(progress);
        }
    }

    void Fill(float part)
    {
        if (progressImg != null) progressImg.FillAmount = part;
    }

    /// <summary>Asks the phone to restart the game.</summary>
    public void SwitchEmptyActivityToReload()
    {
        Log.Info("---------obb SwitchEmptyActivityToReload");
        jo = Activity;
        PhoneCalls.Static(jo, "swithEmptyActivity");
        Log.Info("---------obb Use swithEmptyActivity");
    }
}
