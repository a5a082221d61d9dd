using System.Collections;
using Engine;
using GCGame;
using static UserBehaviorDefine;

/// <summary>
/// Updates the resources to the published version. Files are downloaded to a cache, checked and then installed. The new version is written last, so
/// an interrupted update is repeated from the beginning. The login scene shows the current step and the result.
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

    /// <summary>How long to wait, in seconds, while another instance of the game is installing.</summary>
    const float TurnSeconds = 30f;

    const int VersionTries = 3, VersionPatience = 5, VersionBytes = 4096;

    /// <summary>How long a server may take to return its version, in seconds.</summary>
    internal static int VersionSeconds = VersionPatience;

    string m_cacheDataPath = "", m_remoteDataPath = "", m_remoteSecondDataPath = "";

    /// <summary>The versions of the installed files and of the published ones.</summary>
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

    /// <summary>Held while downloading, because all instances of the game share the download folder.</summary>
    IDisposable? fetching;

    public UpdateStep CurUpdateStep => m_curUpdateStep;

    /// <summary>Only valid once the step is <see cref="UpdateStep.FINISH"/>.</summary>
    public UpdateResult CurUpdateResult => m_curUpdateResult;
    public long DownloadTotalSize => m_totalNeedDownloadSize;
    public long CurDownloadSize => m_dataFileDownloader?.AlreadyDownloadSize ?? 0;

    /// <summary>Whether a code file was installed. Such files are kept, but never loaded.</summary>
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

    static void Report(EnumIndex milestone) => SDKCallback.Instance().gameEvent(milestone);

    /// <summary>Determines the installed version, and unpacks the application's tables.</summary>
    IEnumerator GetResVersion()
    {
        Report(EnumIndex.HotUpdate_BeginLoadLocalResVersion);
        var versions = GameManager.AppVersion;
        while (!versions.StreamingAssetsVersionHasInit) yield return Wait.Frame;
        // If two instances start together, the second one waits until the first one has installed everything.
        IDisposable? turn;
        for (var start = Clock.RealNow; !TryClaimFolder(LocalPathRoot, out turn) && Clock.RealNow - start < TurnSeconds;) yield return Wait.Frame;
        using (turn) UnpackTables(versions);
    }

    /// <summary>
    /// Claims a folder for installing. Returns false while another instance is using it. If folders cannot be claimed, returns true so that nothing
    /// has to wait.
    /// </summary>
    static bool TryClaimFolder(string folder, out IDisposable? turn)
    {
        turn = null;
        try
        {
            turn = SafeFile.TryLock(folder);
            return turn is not null;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Warning($"Cannot claim {folder}, so another instance of the game could install at the same time: {e.Message}");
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
        // Only write the version if the files have been installed.
        if (!HandleAppVersionIsBigger()) return;
        Utils.WriteStringToFile(TablesPath, PackagedTables());
        if (WriteLocalResVersionFile(packagedApp, packaged)) return;
        // Stop the check for a published version, because it would report success.
        StopTask(remoteCheck);
        UpdateFinish(UpdateResult.GenerateVersionFileFail);
    }

    /// <summary>Whether the installed tables are those of this package. During development, tables change without a new version.</summary>
    static bool HasPackagedTables() => Utils.GetFileString(TablesPath, out var installed, -1) && installed.Trim() == PackagedTables();

    static string PackagedTables() => BuiltIn.Load<TextAsset>(LoginUILogic.TableArchive).Lives(out var archive) ? Utils.EncryptWithMD5(archive.Bytes) : "";

    /// <summary>
    /// Reads the installed version, or uses the packaged one if the file cannot be read. Returns false if the file is missing or invalid, in which
    /// case everything is installed again.
    /// </summary>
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

    /// <summary>Deletes everything that an older version of the application has left, and installs the tables.</summary>
    bool HandleAppVersionIsBigger()
    {
        Log.Info("app version is bigger than local, clean local path");
        return Install(() =>
        {
            Utils.DeleteFolder(LocalVersionPath);
            Utils.DeleteFolder(LocalPathRoot);
            Report(EnumIndex.HotUpdate_CopyAppTable2PresistentFolder_True);
            CopyTables(overWrite: true);
        });
    }

    void HandleAppVersionIsSmall()
    {
        Log.Info("app version is small than local, copy app file not overwrite");
        Report(EnumIndex.HotUpdate_CopyAppTable2PresistentFolder_False);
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

    /// <summary>Called when the application's tables have been unpacked.</summary>
    public void FinishCheckCompareAppAndLocalFile()
    {
        Report(EnumIndex.HotUpdate_EndLoadLocalResVersion);
        if (Device.Network == Reachability.None) UpdateFinish(UpdateResult.NoNetWork);
        else remoteCheck = StartTask(ReadRemoteFileVersion());
    }

    IEnumerator ReadRemoteFileVersion()
    {
        Report(EnumIndex.HotUpdate_LoadRemoteResVersion);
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
        Report(EnumIndex.HotUpdate_CompareRemoteVersionAndLocalResVersion);
        if (!success)
        {
            Log.Error("check verion fail");
            UpdateFinish(UpdateResult.GetVersionFail);
            return;
        }
        Log.Info($"version --appLocal:{m_localAppVersion} --localResVersion:{m_localResVersion}  --remote:{m_remoteAppVersion} --remoteResVersion:{m_remoteResVersion}");
        // Do nothing if the published resources belong to another version of the application, because this update cannot install that version.
        if (m_remoteAppVersion != m_localAppVersion || m_remoteResVersion!.ResVersionNumber <= m_localResVersion!.ResVersionNumber) UpdateFinish(UpdateResult.Success);
        else StartTask(FetchInTurn());
    }

    /// <summary>Downloads the patch once no other instance is doing so. If another instance has already installed it, there is nothing left to do.</summary>
    IEnumerator FetchInTurn()
    {
        while (!TryClaimFolder(ResCachePath, out fetching)) yield return Wait.Frame;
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

    /// <summary>Returns the published name of a file, which includes the version.</summary>
    string Published(string path) => $"{path}.{m_remoteAppVersion!.AppVersionInt}.{m_remoteResVersion!.ResVersionNumber}";
    string ListOf(string server) => Published($"{server}/{ResFileListName}");
    string Cached(string path) => $"{m_cacheDataPath}/{path}";
}
