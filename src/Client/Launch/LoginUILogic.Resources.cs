/*
 * Takes the login scene from the resource check to its first window. BeginCheckRes either starts
 * the online update or unpacks the packaged tables, and success leads through CopyResourceFinish
 * to FinishCheckRes, which asks for a restart or starts BeignLoadRes. That task loads the bundles
 * in a fixed order, starts the game and hands over to gameInitComplete, which plays the movie and
 * calls InitUI. InitUI picks the window from LoginSelectType, usually the server selection, which
 * may be preceded by the update notice. A failure on the way ends the chain with a notice, whose
 * OK button repeats the check or quits.
 */
using System.Collections;
using System.Diagnostics;
using Engine;
using GCGame.Table;
using static UserBehaviorDefine;

// The steps from the version check to the first window.
public partial class LoginUILogic
{
    /// <summary>
    /// The name of a built-in text asset whose bytes are a zip archive.
    /// </summary>
    internal const string TableArchive = "tableZipFile";
    const string Movie = "CG_WLP.mp4";

    /// <summary>Whether the table archive has been unpacked during this update.</summary>
    bool bHasCopyTableFiles;

    /// <summary>Starts the update. If updates are disabled, unpacks the packaged tables instead, but only once per process.</summary>
    void BeginCheckRes()
    {
        if (PlatformHelper.Instance().IsEnableUpdate())
        {
            StartUpdate();
            return;
        }
        // The tables are already in place, so the unpacking is skipped and the flow continues
        // where it would have ended.
        if (m_bHasCopyTableAndLuaBundle)
        {
            FinishCheckRes(true);
            return;
        }
        try
        {
            // On success this call runs on through CopyResourceFinish to FinishCheckRes, so
            // calling FinishCheckRes here as well would start the loading twice.
            CopyTableToPersistentDataPath(true);
            SetProgress(0.9f);
            SetState(6);
        }
        catch (Exception e) when (!bHasCopyTableFiles)
        {
            // The filter above limits this to a failed unpacking. Once bHasCopyTableFiles is true,
            // an exception comes from a later step and is passed on. The message text decides only
            // which explanation is shown; both results use the kind whose OK button calls
            // BeginCheckRes again.
            var result = UpdateHelper.GetIOErrorTypeFromErrorString(e.Message) == UpdateHelper.IOErrorType.DiskIsFull
                ? UpdateHelper.UpdateResult.DiskSpaceIsFull : UpdateHelper.UpdateResult.UnKnown;
            ShowNotice(UpdateMessageType.Notify_ReRunResourceUpdateLogic, FailureText(result));
        }
    }

    /// <summary>Unpacks the tables that ship with the application. Errors are logged and rethrown.</summary>
    public void CopyTableToPersistentDataPath(bool overWrite)
    {
        var watch = Stopwatch.StartNew();
        try
        {
            var archive = BuiltIn.Load<TextAsset>(TableArchive);
            if (archive == null) throw new FileNotFoundException($"The built-in archive {TableArchive} is missing.");
            using (var stream = new MemoryStream(archive.Bytes))
                ZipUtils.UnZipFilesFromMemoryStream(stream, BundleManager.LocalPathRoot + BundleManager.PathTableData, overWrite);
            BuiltIn.Release(archive);
        }
        catch (Exception e)
        {
            Log.Error($"Cannot unpack the tables: {e.Message}");
            throw;
        }
        Log.Info($"CopyTableToPersistentDataPath time : {watch.Elapsed.TotalSeconds}");
        // Set only after a complete unpacking, so a retry after a failure unpacks again. The next
        // steps run outside the try block, so their errors are not logged as unpacking errors.
        m_bHasCopyTableAndLuaBundle = true;
        DownloadTableFileFinish(true);
    }

    void DownloadTableFileFinish(bool success)
    {
        // TableManager gets the same flag as this object. With false, CopyResourceFinish returns
        // at once and nothing further starts.
        bHasCopyTableFiles = TableManager.bHasCopyTableToPersistentFolder = success;
        CopyResourceFinish();
    }

    void CopyResourceFinish()
    {
        if (!bHasCopyTableFiles) return;
        if (PlatformHelper.Instance().IsEnableUpdate())
        {
            // With updates enabled, the unpacking is only one step of the update, so control goes
            // back to the helper and the loading does not start here.
            if (m_curUpdateHelper != null) m_curUpdateHelper.FinishCheckCompareAppAndLocalFile();
            return;
        }
        SetProgress(1f);
        SetState("");
        if (m_UpdateLoadingBar != null && m_UpdateLoadingBar.SliderLoading != null) m_UpdateLoadingBar.SliderLoading.SetProgress(0f, true);
        FinishCheckRes(true);
    }

    void FinishCheckRes(bool bSuccess)
    {
        if (!bSuccess) return;
        EngineEffectsInterface.InitEffectQualityConfig();
        // The flag is cleared after the detection, so it is not repeated until something sets the
        // flag again.
        if (PlayerPreferenceData.needSystemDetection)
        {
            SystemDetection.SystemDeviceDetection();
            PlayerPreferenceData.needSystemDetection = false;
        }
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        // Without downloaded resources the game goes straight on. With them, it goes on only at
        // the first entry and without a new DLL: a first entry that downloaded a DLL still needs a
        // restart, as does any later entry.
        if (isFinishWithDownloadRes)
        {
            if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.SetLoadingRealProgress(0f);
            // Resources that are already loaded are not replaced, so the game must be restarted.
            if (!m_bFirstEnterGame || isFinishWithDownloadDll)
            {
                AskForRestart();
                return;
            }
        }
        // The previews load in tasks of their own, alongside BeignLoadRes. A second call does
        // nothing, because the method clears its own flag.
        PreLoadRoleScene();
        StartTask(BeignLoadRes());
    }

    /// <summary>
    /// Each yield waits for its step to finish, so the order of the lines is the order of loading.
    /// The manifest comes before the fonts, the shared login bundle and the login bundle, and the
    /// script list is read before InitGameThread runs.
    /// </summary>
    IEnumerator BeignLoadRes()
    {
        yield return StartTask(BundleManager.LoadOneBundleFromQueue(null));
        yield return StartTask(BundleManager.LoadManifest());
        SetProgress(0.75f);
        SetState(24);
        yield return StartTask(BundleManager.LoadFontUI());
        SetProgress(0.8f);
        SetState(25);
        yield return StartTask(BundleManager.LoadLoginCommonUI());
        SetProgress(0.75f);
        yield return StartTask(BundleManager.LoadLoginUI());
        SetProgress(0.8f);
        yield return StartTask(BundleManager.LoadAtalasSet(UIAtlasManager.OnLoadAtlasFinish));
        yield return LoadScriptList();
        yield return StartTask(GameManager.gameManager.InitGameThread());
        if (GameManager.gameManager.StartError is { } error)
        {
            // The game did not start, so the task ends before the movie and the login windows. OK
            // quits the game for this kind.
            ShowNotice(UpdateMessageType.Notify_UpdateError_NeedReboot, error);
            yield break;
        }
        yield return StartTask(gameInitComplete());
    }

    /// <summary>Loads the list of script bundles. If patched scripts are installed, their own list is used.</summary>
    IEnumerator LoadScriptList()
    {
        var path = $"{BundleManager.LocalPathRoot}{BundleManager.PathTableData}/{BundleManager.LuaAssetBundleListFileName}";
        if (GCGame.Utils.GetFileString(path, out var list, -1))
        {
            // The installed list is used only if it can be read and all its scripts exist.
            // Otherwise InstallAgain is called for it and the list at the bundle URL is loaded
            // below.
            if (LeadsToScripts(list))
            {
                LoadLuaAssetBundleNameListCallBack(path, list, false);
                yield break;
            }
            UpdateHelper.InstallAgain(path);
        }
        yield return StartTask(LoadFileListFile(
            BundleManager.GetBundleLoadUrl(BundleManager.PathLuaBundle, BundleManager.LuaAssetBundleListFileName, ""), LoadLuaAssetBundleNameListCallBack, false));
    }

    /// <summary>
    /// An empty list fails, and so does one missing file: of three names with two files present,
    /// the result is false.
    /// </summary>
    static bool LeadsToScripts(string list) => BundleManager.SplitBundleList(list) is { Count: > 0 } names
        && names.TrueForAll(static name => File.Exists(BundleManager.GetLoadFromFileUrl(BundleManager.PathLuaBundle, name, "")));

    /// <summary>
    /// The path and overWrite are not used; they are there to match the callback type of
    /// LoadFileListFile.
    /// </summary>
    void LoadLuaAssetBundleNameListCallBack(string path, string listText, bool overWrite) => LuaManager.LuaBundleNames = BundleManager.SplitBundleList(listText);

    /// <summary>
    /// On an error the callback is not called and the task still ends normally, so the caller
    /// continues and must not assume that the list was set.
    /// </summary>
    public IEnumerator LoadFileListFile(string assetBundleListPath, WWWLoadFileCallBack? loadCallBack, bool overWrite)
    {
        using var request = new WebRequest("GET", assetBundleListPath);
        request.Send();
        yield return request;
        if (request.Error.Length > 0) Log.Error($"Read {assetBundleListPath} failed: {request.Error}");
        else loadCallBack?.Invoke(assetBundleListPath, request.Text, overWrite);
    }

    IEnumerator gameInitComplete()
    {
        SetState(26);
        SetProgress(1f);
        while (m_UpdateLoadingBar != null && !m_UpdateLoadingBar.IsFull) yield return Wait.Frame;
        // The bar is hidden only once it is full. Without a bar the loop above ends at once.
        ShowLoadingBar(false);
        m_LoadingLogin.SetShown(false);
        SDKCallback.Instance().gameEvent(EnumIndex.Play_CG_Start);
        yield return StartTask(PlayMovie());
        SDKCallback.Instance().gameEvent(EnumIndex.Play_CG_End);
        InitUI();
        yield return StartTask(BundleManager.LoadCommonUI());
        // Keep the movie's last frame until the login screen is open, because it may show the same title.
        while (!UIManager.IsSubUIShow()) yield return Wait.Frame;
        GameWindow.HideMovie();
    }

    /// <summary>Plays the intro movie, which has its own music. Any other music starts afterwards.</summary>
    static IEnumerator PlayMovie()
    {
        var isOn = !PlayerPreferenceData.CloseBGMSound;
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.EnableBGM = false;
        // The movie follows the player's music setting: 0 if music is off, otherwise the music
        // volume, or 1 if there is no sound manager.
        yield return GameWindow.PlayMovie(Movie, !isOn ? 0f : sounds != null ? sounds.m_bgmVolume : 1f);
        yield return Wait.Seconds(0.3f);
        yield return Wait.FrameEnd;
        // The music is set to the player's preference, not to its state before the movie. The
        // manager is checked again because it may have gone during the waits.
        if (sounds != null) sounds.EnableBGM = isOn;
    }

    void InitUI()
    {
        UIManager.ShowUI(UIInfo.BackGround);
        switch (LoginSelectType)
        {
            case LoginSelect.UserNameAndPassword:
                LoginData.accountData.CleanData();
                EnterServerChoose();
                break;
            // RoleCreate may be left over from the previous login scene, so it leads to the server selection too.
            case LoginSelect.StartLogin or LoginSelect.ReLogin or LoginSelect.RoleCreate:
                EnterServerChoose();
                break;
            case LoginSelect.RoleChoose when ClientNetMng.LoginStatus == Connection.LoginResult.Success:
                EnterChooseRole();
                break;
            case LoginSelect.RoleChoose:
                EnterServerChoose();
                // The server selection is started first, then the message tells the player why the
                // login did not succeed.
                LoginMessage.ShowNameLogin(ClientNetMng.LoginStatus);
                break;
        }
    }

    public void EnterServerChoose()
    {
        if (GameManager.gameManager.SceneLogic.Lives(out var scene)) scene.PlaySceneMusic();
        // InitUI treats RoleCreate like a new login, so coming back to this scene with this value
        // leads to the server selection again.
        LoginSelectType = LoginSelect.RoleCreate;
        ShowLoadingBar(false);
        ShowChooseRoleUI();
        // A scan login without a token asks for one here, and the notice is not requested on this
        // path.
        if (GCGame.Utils.IsScanLogin() && SDKCallback.Instance().isTokenNull()) SDKCallback.Instance().TokenLogin((int)SDKCallback.CONNECT_BILLING_TYPE.PC_SCAN_LOGIN);
        else ShowUpdateNotice();
    }

    public void ShowUpdateNotice() => StartTask(BHasShowUpdateNotice ? ShowServerChooseUI() : ReqUpdateNoticeDataAndShowUIInternal());

    IEnumerator ReqUpdateNoticeDataAndShowUIInternal()
    {
        const float patience = 10f;
        // The request is not awaited, so the loop below can give up after 10 seconds of real time.
        // A later answer is ignored here and the server selection opens without a notice.
        StartTask(UpdateNoticeDataHodler.LoadUpdateNoticeData());
        for (var start = Clock.RealNow; !UpdateNoticeDataHodler.bRequestHasBack && Clock.RealNow - start <= patience;) yield return Wait.Frame;
        if (IsCharacterWindowOpen) yield break;
        if (UpdateNoticeDataHodler.bRequestHasBack && UpdateNoticeDataHodler.IsCanShowUpdateNotice())
        {
            UIManager.ShowUI(UIInfo.UpdateNotice, OnNoticeOpened);
            // Set only when the notice is opened, so after a timeout the next call of
            // ShowUpdateNotice asks again.
            BHasShowUpdateNotice = true;
            yield break;
        }
        ShowLoadingBar(false);
        ShowChooseRoleUI();
        OpenServerChoose();
    }

    void OnNoticeOpened(bool success, object? param)
    {
        ShowLoadingBar(false);
        ShowChooseRoleUI();
        // The server selection waits until the notice is closed. If the notice did not come up, it
        // opens at once, so the player is not left without a window.
        if (LuaFramework.UIUpdateNoticeModule.Instance.Lives(out var notice)) notice.OnClose = OpenServerChoose;
        else OpenServerChoose();
    }

    /// <summary>Whether a character window is open or loading. Players who waited in the queue can reach it before the login screen opens.</summary>
    static bool IsCharacterWindowOpen => RoleChooseController.Instance() != null || RoleCreateController.Instance() != null
        || UIManager.Instance.Lives(out var windows) && (windows.IsUILoading(UIInfo.RoleChoose.name) || windows.IsUILoading(UIInfo.RoleCreate.name));

    static void OpenServerChoose()
    {
        // Checked again here, because a character window may have opened while the player was
        // reading the notice.
        if (IsCharacterWindowOpen) return;
        LoginPlatform();
        UIManager.ShowUI(UIInfo.ServerChoose);
    }

    static void LoginPlatform()
    {
        // A scan login is left out, because EnterServerChoose requests its token with a different
        // type.
        if (!GCGame.Utils.IsScanLogin()) SDKCallback.Instance().TokenLogin((int)SDKCallback.CONNECT_BILLING_TYPE.FRIST_LOGIN);
    }

    IEnumerator ShowServerChooseUI()
    {
        // Used once the notice has been shown. The window opens first and the platform login
        // follows a frame later.
        UIManager.ShowUI(UIInfo.ServerChoose);
        yield return Wait.Frame;
        LoginPlatform();
        yield return Wait.Frame;
    }
}
