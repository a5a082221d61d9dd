/*
 * Works out which application and resource versions are running and which version the server
 * offers. OnWake starts with the version that the engine reports, then reads the packaged version
 * file, whose callback may correct the application version and goes on to the patched version
 * file. That order matters, because a patch is accepted only if it matches the corrected
 * application version. InitRemoteResVersion is a separate task that fills the remote version, and
 * AppVersionChecker gives static access to the results.
 */
using System.Collections;
using Engine;

/// <summary>The current versions of the application and its resources. This component belongs to the game manager's object.</summary>
public class AppVersionManager : Component
{
    const int InitRemoteTryTimes = 3;
    const int PatchFactor = 1000;

    int? m_BuildCount;
    /// <summary>
    /// Set when the missing resource version has been logged, so that repeated calls of
    /// GetServerVersion do not log it again.
    /// </summary>
    bool isWithoutResources;

    public AppVersion CurrentAppVersion { get; private set; } = AppVersion.Empty;

    /// <summary>Null until the packaged or the patched version file has been read.</summary>
    public ResVersion? CurrentResVersion { get; set; }
    public bool RemoteVersionHasInit { get; private set; }
    public AppVersion? RemoteAppVersion { get; private set; }

    /// <summary>Whether the attempt to read the packaged version file has finished, successfully or not.</summary>
    public bool StreamingAssetsVersionHasInit { get; private set; }
    public AppVersion? StreamingAssetsAppVerison { get; private set; }
    public ResVersion? StreamingAssetsResVersion { get; private set; }
    /// <summary>
    /// The platform is asked on the first use only, and the answer is kept for the life of this
    /// component.
    /// </summary>
    public int BuildCount => m_BuildCount ??= PlatformHelper.Instance().GetBuildCount();

    public override void OnWake()
    {
        StreamingAssetsVersionHasInit = RemoteVersionHasInit = false;
        try
        {
            // The constructor throws if the text is not a version. CurrentAppVersion then keeps
            // 0.0.0 until the packaged file supplies a better value.
            CurrentAppVersion = new AppVersion(App.Version);
        }
        catch (ArgumentException e)
        {
            Log.Error(e.Message);
        }
        ResVersionFileReaderAndWriter.ReadAppResVerisonFile(this, InitAppInternalResVersionCallBack);
    }

    public void InitAppInternalResVersionCallBack(AppVersion? appVersion, ResVersion? resVersion)
    {
        // Set before the results are examined, because it marks the end of the attempt and not its
        // success. Code that needs the values must still check them for null.
        StreamingAssetsVersionHasInit = true;
        if (appVersion is not null && resVersion is not null)
        {
            (StreamingAssetsAppVerison, StreamingAssetsResVersion, CurrentResVersion) = (appVersion, resVersion, resVersion);
            // The packaged file wins over the version that the engine reports. CurrentAppVersion
            // has to be replaced before the patched file is read, since OnLoadLocalResVersionFile
            // compares against it.
            if (appVersion != CurrentAppVersion)
            {
                Log.Warning($"AppVersion And ResFileText AppVersion is not same, AppVersion: {CurrentAppVersion}, ResFileAppVersion:{appVersion}");
                CurrentAppVersion = appVersion;
            }
        }
        else
        {
            Log.Error("InitAppInternalResVersion Error");
        }
        // The patched file is read even if the packaged one failed, so CurrentResVersion can still
        // come from a matching patch.
        ResVersionFileReaderAndWriter.ReadLocalResVersionFile(OnLoadLocalResVersionFile);
    }

    /// <summary>Uses the version of the installed patch, unless the patch belongs to another version of the application.</summary>
    public void OnLoadLocalResVersionFile(AppVersion? appVersion, ResVersion? resVersion)
    {
        // If either value is null or the application versions differ, the packaged resource
        // version stays in use.
        if (appVersion is not null && resVersion is not null && appVersion == CurrentAppVersion) CurrentResVersion = resVersion;
    }

    /// <summary>Returns the version number that is sent with every login. It does not include the application's patch number or the revision.</summary>
    public int GetServerVersion()
    {
        if (CurrentResVersion is null && !isWithoutResources)
        {
            isWithoutResources = true;
            Log.Warning("The resource version is unknown, so logins are sent with version 0.");
        }
        // For application 1.2.3 with resource version 45, the result is 10200 * 1000 + 45 =
        // 10200045. The resource number must stay below 1000, or it would run into the digits of
        // the application version. The largest application part, 999900 * 1000, still fits into an
        // int.
        return CurrentAppVersion.AppVersionExceptPatchVersion * PatchFactor + (CurrentResVersion?.ResVersionNumber ?? 0);
    }

    public string GetVersionDescription()
    {
        // The packaged resource version stands in while the current one is null. If both are null,
        // an error is logged and the description is empty.
        if ((CurrentResVersion ?? StreamingAssetsResVersion) is { } resources)
            return $"App:{CurrentAppVersion.AppVersionStr} Res:{resources.ResVersionNumber} Build:{BuildCount} R{resources.SVNCommitVersion}";
        Log.Error("Version has not be set,but will get version Description");
        return "";
    }

    public IEnumerator InitRemoteResVersion()
    {
        var failure = UpdateHelper.NetErrorType.NoError;
        var platform = PlatformHelper.Instance();
        (string Address, string Note)[] sources =
            [(platform.GetResDonwloadUrl(), "get version form "), (platform.GetSecondResDownloadUrl(), "get version form second resDownloadURL ")];
        // Each round asks the main address and then the second one, so there are at most six
        // requests. If a version was already found by an earlier run, nothing is requested and
        // success is reported again.
        for (var round = 0; round < InitRemoteTryTimes && !RemoteVersionHasInit; round++)
            foreach (var (address, note) in sources)
            {
                // This leaves only the inner loop. The condition of the outer loop then ends the
                // rounds.
                if (RemoteVersionHasInit) break;
                var file = $"{address}/{UpdateHelper.VersionFileName}";
                using var request = new WebRequest("GET", DownloadHelper.AddTimestampToUrl(file));
                request.Send();
                yield return request;
                if (request.Error.Length > 0)
                {
                    Log.Info(note + file);
                    Log.Error(request.Error);
                    // A later network error replaces an earlier one, so the last one decides which
                    // number is reported below. A reply that cannot be parsed leaves this value as
                    // it was.
                    failure = UpdateHelper.GetNetErrorTypeFromErrorString(request.Error);
                }
                else if (ResVersionFileReaderAndWriter.TryParse(request.Text, out var version, out _))
                {
                    (RemoteAppVersion, RemoteVersionHasInit) = (version, true);
                    Log.Info($"RemoteAppVersion is {version}");
                }
                else
                {
                    Log.Error("ResVersionFileReaderAndWriter.PraseVersion error versionString :" + request.Text);
                }
            }
        if (!LoginUILogic.Instance().Lives(out var login)) yield break;
        // A success counts even if earlier requests failed. If there were only unreadable replies,
        // failure is still NoError and the default of 40 applies.
        login.SetLoadingProgressStr(RemoteVersionHasInit ? 35 : failure switch
        {
            UpdateHelper.NetErrorType.Unacceptable_certificate => 38,
            UpdateHelper.NetErrorType.UnknownHostException => 36,
            _ => 40,
        });
    }
}

/// <summary>The version check at launch. It always succeeds, because the update finds outdated resources by itself.</summary>
public static class AppVersionChecker
{
    public enum AppVersionCheckResult { GetRemoteVersionFiled = 0, UserCancled = 1 }

    /// <summary>
    /// The body does not run when the method is called, but when the returned enumerator is first
    /// advanced. The callback is invoked in that same step, without waiting for a frame.
    /// </summary>
    public static IEnumerator CheckAppVersion(Action<bool>? checkCallBack)
    {
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.CheckAppVersion);
        checkCallBack?.Invoke(true);
        yield break;
    }

    /// <summary>
    /// Null until InitRemoteResVersion has read a version from one of its addresses.
    /// </summary>
    public static AppVersion? GetRemoteAppVersion() => GameManager.AppVersion.RemoteAppVersion;
    public static AppVersion GetLocalAppVersion() => GameManager.AppVersion.CurrentAppVersion;
}

public class AppVersionDebuggerWindow : KRCommon.DebuggerManager.ScrollableDebuggerWindowBase
{
    protected override void OnDrawScrollableWindow() { }
}
