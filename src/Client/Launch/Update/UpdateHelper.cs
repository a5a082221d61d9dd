using System.Collections;
using Engine;
using GCGame;
using static UserBehaviorDefine;

/// <summary>
/// Brings the resources up to the published version. Files are fetched into a cache, checked, then installed; the new version
/// is written last, so that a run that breaks off anywhere is simply done again. Shows nothing itself: the login scene watches
/// step and result.
/// </summary>
public partial class UpdateHelper : Component
{
    public delegate void DelegateGetResVersion(bool success);

    public enum UpdateStep
    {
        NONE = 0, CheckVersion = 1, GetFileList = 2, CompareRes = 3, AskIsDonwload = 4, DownloadRes = 5, CheckRes = 6, CopyRes = 7, CleanCache = 8, FINISH = 9,
    }

    public enum UpdateResult
    {
        NONE = 0, Success = 1, GetVersionFail = 2, GetFileListFail = 3, DownloadInComplete = 4, DownloadFail = 5, CopyDataFileFail = 6, GenerateVersionFileFail = 7,
        GenerateFileListFail = 8, CleanCacheFail = 9, LoadRomoteFailListError = 10, LoadReadOnlyFileListFail = 11, LoadRomoteFileListError = 12, DiskSpaceIsFull = 13,
        UnKnown = 14, NoNetWork = 15,
    }

    /// <summary>How long another game may install before this one does it too.</summary>
    const float TurnSeconds = 30f;

    const int VersionTries = 3, VersionPatience = 5, VersionBytes = 4096;

    /// <summary>How long a server may take to tell its version.</summary>
    internal static int VersionSeconds = VersionPatience;

    string m_cacheDataPath = "", m_remoteDataPath = "", m_remoteSecondDataPath = "";

    /// <summary>What the files in the persistent folder belong to, and what is published.</summary>
    AppVersion? m_localAppVersion, m_remoteAppVersion;
    ResVersion? m_localResVersion, m_remoteResVersion;
    readonly Dictionary<string, FileInfo> m_dicLocalFiles = [], m_dicRemoteFiles = [];
    readonly List<string> m_listUpdateFiles = [], m_listUpdateErrorFiles = [];
    readonly List<string> m_listDownloadFiles = [], m_listDownloadFileUrls = [], m_listSecondDownloadFileUrls = [];
    readonly List<long> downloadSizes = [];
    DownloadHelper? m_versionFileDownloader, m_dataFileDownloader;
    UpdateStep m_curUpdateStep;
    UpdateResult m_curUpdateResult;
    long m_totalNeedDownloadSize;
    TaskHandle? remoteCheck;

    /// <summary>Games share the folder into which patches are fetched.</summary>
    IDisposable? fetching;

    public UpdateStep CurUpdateStep => m_curUpdateStep;

    /// <summary>Means something once the step is <see cref="UpdateStep.FINISH"/>.</summary>
    public UpdateResult CurUpdateResult => m_curUpdateResult;
    public long DownloadTotalSize => m_totalNeedDownloadSize;
    public long CurDownloadSize => m_dataFileDownloader?.AlreadyDownloadSize ?? 0;

    /// <summary>A file of code was installed. Such files are kept, and never loaded.</summary>
    public bool HasDownloadDllRes { get; private set; }

    public override void OnWake()
    {
        m_cacheDataPath = $"{ResCachePath}/{DownloadDataFolder}";
        HasDownloadDllRes = false;
    }

    public override void OnDestroyed()
    {
        fetching?.Dispose();
        base.OnDestroyed();
    }

    public void StartCheckRes(string resServerUrl, string resSecondServerUrl)
    {
        m_versionFileDownloader?.Stop();
        m_dataFileDownloader?.Stop();
        fetching?.Dispose();
        (m_versionFileDownloader, m_dataFileDownloader) = (null, null);
        (m_localAppVersion, m_remoteAppVersion, m_localResVersion, m_remoteResVersion) = (null, null, null, null);
        if (resServerUrl.Length == 0) Log.Error("UpdateHelper resServerUrl is null");
        (m_resServerUrl, m_secondServerUrl) = (resServerUrl, resSecondServerUrl);
        m_remoteDataPath = DataFolderOf(resServerUrl);
        m_remoteSecondDataPath = DataFolderOf(resSecondServerUrl);
        m_totalNeedDownloadSize = 0;
        m_curUpdateStep = UpdateStep.CheckVersion;
        StartTask(GetResVersion());
    }

    static string DataFolderOf(string server) => server.Length == 0 ? "" : $"{server}/{DownloadDataFolder}";

    public void ResetUpdateState() => (m_curUpdateStep, m_curUpdateResult) = (UpdateStep.NONE, UpdateResult.NONE);

    void UpdateFinish(UpdateResult result)
    {
        fetching?.Dispose();
        (m_curUpdateStep, m_curUpdateResult) = (UpdateStep.FINISH, result);
    }

    static void Tell(EnumIndex milestone) => SDKCallback.Instance().gameEvent(milestone);

    /// <summary>Finds out what the persistent folder holds, and unpacks the application's tables into it.</summary>
    IEnumerator GetResVersion()
    {
        Tell(EnumIndex.HotUpdate_BeginLoadLocalResVersion);
        var versions = GameManager.AppVersion;
        while (!versions.StreamingAssetsVersionHasInit) yield return Wait.Frame;
        // Of two games that start together, the second one finds everything installed.
        IDisposable? turn;
        for (var start = Clock.RealNow; !IsMyTurn(LocalPathRoot, out turn) && Clock.RealNow - start < TurnSeconds;) yield return Wait.Frame;
        using (turn) UnpackTables(versions);
    }

    /// <summary>False while another game works there. Where no claim can be made, nobody waits for one.</summary>
    static bool IsMyTurn(string folder, out IDisposable? turn)
    {
        turn = null;
        try
        {
            turn = SafeFile.TryClaim(folder);
            return turn is not null;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Warning($"Another game could install at the same time: {e.Message}");
            return true;
        }
    }

    void UnpackTables(AppVersionManager versions)
    {
        var packagedApp = versions.StreamingAssetsAppVerison ?? versions.CurrentAppVersion;
        var packaged = versions.StreamingAssetsResVersion ?? ResVersion.Empty;
        var isKnown = ReadLocalVersion(packagedApp, packaged, out var localApp, out var local);

        if (packagedApp == localApp)
            Log.Info($"AppVersion is same streamResVersion:{packaged} localResVersion:{local}");
        else if (packagedApp > localApp)
            Log.Info($"streamAppVersion {packagedApp.AppVersionInt} > localAppVersion {localApp.AppVersionInt}");
        else
            Log.Error($"streamAppVersion {packagedApp} < localAppVersion {localApp}");

        var isPatched = packaged.ResVersionNumber < local.ResVersionNumber;
        if (isKnown && packagedApp == localApp && (isPatched || packaged.ResVersionNumber == local.ResVersionNumber && HasPackagedTables()))
        {
            (m_localAppVersion, m_localResVersion) = (localApp, local);
            HandleAppVersionIsSmall();
            return;
        }
        (m_localAppVersion, m_localResVersion) = (packagedApp, packaged);
        // A version stands only for files that are there.
        if (!HandleAppVersionIsBigger()) return;
        Utils.WriteStringToFile(TablesPath, PackagedTables());
        if (WriteLocalResVersionFile(packagedApp, packaged)) return;
        // The look at the published version has begun, and would report a success.
        StopTask(remoteCheck);
        UpdateFinish(UpdateResult.GenerateVersionFileFail);
    }

    /// <summary>Whether the installed tables are those of this package. During development, tables change without a new version.</summary>
    static bool HasPackagedTables() => Utils.GetFileString(TablesPath, out var installed, -1) && installed.Trim() == PackagedTables();

    static string PackagedTables() => BuiltIn.Load<TextAsset>(LoginUILogic.TableArchive).Lives(out var archive) ? Utils.EncryptWithMD5(archive.Bytes) : "";

    /// <summary>False when there is no version, or none that can be read: everything is installed anew then.</summary>
    static bool ReadLocalVersion(AppVersion packagedApp, ResVersion packaged, out AppVersion app, out ResVersion resources)
    {
        (app, resources) = (packagedApp, packaged);
        if (!File.Exists(LocalVersionFile)) return false;
        Log.Info("read local version:" + LocalVersionFile);
        if (!Utils.GetFileString(LocalVersionFile, out var text, -1))
        {
            DebugLogger.LogError("get localversionFile string error content " + text);
            return true;
        }
        if (!ResVersionFileReaderAndWriter.TryParse(text, out var localApp, out var local))
        {
            DebugLogger.LogWaring("PraseAppVersion wrong, set local version to stream version");
            return false;
        }
        (app, resources) = (localApp!, local!);
        return true;
    }

    /// <summary>Clears everything that an older application left.</summary>
    bool HandleAppVersionIsBigger()
    {
        Log.Info("app version is bigger than local, clean local path");
        return Install(() =>
        {
            Utils.DeleteFolder(LocalVersionPath);
            Utils.DeleteFolder(LocalPathRoot);
            Tell(EnumIndex.HotUpdate_CopyAppTable2PresistentFolder_True);
            CopyTables(overWrite: true);
        });
    }

    void HandleAppVersionIsSmall()
    {
        Log.Info("app version is small than local, copy app file not overwrite");
        Tell(EnumIndex.HotUpdate_CopyAppTable2PresistentFolder_False);
        Install(() => CopyTables(overWrite: false));
    }

    static void CopyTables(bool overWrite)
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.CopyTableToPersistentDataPath(overWrite);
    }

    bool Install(Action install)
    {
        try
        {
            install();
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            UpdateFinish(GetIOErrorTypeFromErrorString(e.Message) == IOErrorType.DiskIsFull ? UpdateResult.DiskSpaceIsFull : UpdateResult.UnKnown);
            return false;
        }
    }

    /// <summary>The application's tables are unpacked.</summary>
    public void FinishCheckCompareAppAndLocalFile()
    {
        Tell(EnumIndex.HotUpdate_EndLoadLocalResVersion);
        if (Device.Network == Reachability.None) UpdateFinish(UpdateResult.NoNetWork);
        else remoteCheck = StartTask(ReadRemoteFileVersion());
    }

    IEnumerator ReadRemoteFileVersion()
    {
        Tell(EnumIndex.HotUpdate_LoadRemoteResVersion);
        for (var round = 0; round < VersionTries; round++)
            foreach (var server in new[] { m_resServerUrl, m_secondServerUrl })
            {
                var address = $"{server}/{VersionFileName}";
                Log.Info("ger version form " + address);
                if (server.Length == 0) continue;
                using var request = new WebRequest("GET", DownloadHelper.AddTimestampToUrl(address)) { TimeoutSeconds = VersionSeconds, MaxBytes = VersionBytes };
                request.Send();
                yield return request;
                if (request.Error.Length > 0)
                {
                    Log.Info($"get version from :{address} has error:{request.Error}");
                }
                else if (ResVersionFileReaderAndWriter.TryParse(request.Text, out m_remoteAppVersion, out m_remoteResVersion))
                {
                    OnCheckVersion(true);
                    yield break;
                }
                else
                {
                    Log.Info("ResVersionFileReaderAndWriter.PraseVersion error versionString :" + request.Text);
                }
            }
        OnCheckVersion(false);
    }

    void OnCheckVersion(bool success)
    {
        Tell(EnumIndex.HotUpdate_CompareRemoteVersionAndLocalResVersion);
        if (!success)
        {
            Log.Error("check verion fail");
            UpdateFinish(UpdateResult.GetVersionFail);
            return;
        }
        Log.Info($"version --appLocal:{m_localAppVersion} --localResVersion:{m_localResVersion}  --remote:{m_remoteAppVersion} --remoteResVersion:{m_remoteResVersion}");
        // A new application comes another way.
        if (m_remoteAppVersion != m_localAppVersion || m_remoteResVersion!.ResVersionNumber <= m_localResVersion!.ResVersionNumber) UpdateFinish(UpdateResult.Success);
        else StartTask(FetchInTurn());
    }

    /// <summary>Whoever waited for another game finds the patch installed.</summary>
    IEnumerator FetchInTurn()
    {
        while (!IsMyTurn(ResCachePath, out fetching)) yield return Wait.Frame;
        if (ReadLocalVersion(m_localAppVersion!, m_localResVersion!, out _, out var local) && local.ResVersionNumber >= m_remoteResVersion!.ResVersionNumber)
        {
            GameManager.AppVersion.CurrentResVersion = local;
            UpdateFinish(UpdateResult.Success);
            yield break;
        }
        Utils.DeleteFolder(CacheVersionPath);
        m_curUpdateStep = UpdateStep.GetFileList;
        m_versionFileDownloader = m_secondServerUrl.Length == 0
            ? DownloadHelper.StartDownload(this, ListOf(m_resServerUrl), true, CacheListPath, OnDownloadRemoteResFileList)
            : DownloadHelper.StartDownload(this, ListOf(m_resServerUrl), ListOf(m_secondServerUrl), true, CacheListPath, OnDownloadRemoteResFileList);
    }

    /// <summary>Published files carry the version in their names.</summary>
    string Published(string path) => $"{path}.{m_remoteAppVersion!.AppVersionInt}.{m_remoteResVersion!.ResVersionNumber}";
    string ListOf(string server) => Published($"{server}/{ResFileListName}");
    string Cached(string path) => $"{m_cacheDataPath}/{path}";
}
