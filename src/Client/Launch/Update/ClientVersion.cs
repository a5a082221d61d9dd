/*
 * Keeps one process-wide version in static fields, fills it from the version file inside the
 * application and formats it for display. SetClientVersion stores the numbers and sets a flag, and
 * most getters log an error while that flag is not set. Apart from this record,
 * LoadRemoteClientVersion compares the application number in the built-in file with the one on the
 * server and tells the login screen if they differ. Both loaders parse with PraseAppVersion, but
 * only LoadClientVersionFromApp changes the stored version.
 */
using System.Collections;
using System.Globalization;
using Engine;

/// <summary>A separate record of the client's version for scripts to display. It consists of an application, a resource and a revision number.</summary>
public static class ClientVersion
{
    /// <summary>
    /// The resource number takes the last three decimal digits of a combined version, which is why
    /// its maximum is 999.
    /// </summary>
    const int ResourceRange = 1000, Tries = 3;

    static int clientAppVersion, clientResourceVersion, clientSVNCommitVersion;
    static readonly int minClientAppVersion = 1, minClientResourceVersion = 1, maxClientResourceVersion = 999;
    static bool hasSetClientVersion;

    public static bool SetClientVersion(int appVersion, int resourceVersion, int svnCommitVersion)
    {
        // The range checks only log. The numbers are stored in any case, and the result is true.
        if (appVersion < minClientAppVersion) Log.Error("Set ClientVersion Wrong appVersion:" + appVersion);
        if (resourceVersion < minClientResourceVersion || resourceVersion > maxClientResourceVersion)
            Log.Error("Set ClientVersion Wrong resourceVersion:" + resourceVersion);
        (clientAppVersion, clientResourceVersion, clientSVNCommitVersion) = (appVersion, resourceVersion, svnCommitVersion);
        Log.Info($"AppVersion:{appVersion}, ResourceVersion:{resourceVersion}, SVNCommitVersion:{svnCommitVersion}");
        return hasSetClientVersion = true;
    }

    /// <summary>
    /// Only the flag is cleared. The numbers remain, so the getters still return them but log an
    /// error.
    /// </summary>
    public static void ClearClientVersion() => hasSetClientVersion = false;

    /// <summary>
    /// Registers Forget, because static fields would otherwise carry the version over into a later
    /// game in the same process.
    /// </summary>
    static ClientVersion() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        (clientAppVersion, clientResourceVersion, clientSVNCommitVersion) = (0, 0, 0);
        ClearClientVersion();
    }

    public static int GetClientAppVersion() => Checked(clientAppVersion);
    public static int GetClientResourceVersion() => Checked(clientResourceVersion);
    public static int GetClientVersionByOneIntExceptCommitVersion() => Checked(CombineAppAndResourceVersion(clientAppVersion, clientResourceVersion));
    public static string GetClientVersionDescription() => Checked(Describe(clientAppVersion, clientResourceVersion, clientSVNCommitVersion));
    /// <summary>
    /// Unlike the other getters, this one does not go through Checked, so it returns 0 without an
    /// error if nothing has been set.
    /// </summary>
    public static int GetSvnCommitVersion() => clientSVNCommitVersion;

    /// <summary>
    /// Reports the missing version but still returns the value, so callers must be able to handle 0
    /// before the first SetClientVersion.
    /// </summary>
    static T Checked<T>(T value)
    {
        if (!hasSetClientVersion) DebugLogger.LogError("GetClientVersion Error Do not init client version");
        return value;
    }

    /// <summary>
    /// Application 12 with resource 34 gives 12 * 1000 + 34 = 12034. Dividing by 1000 restores 12,
    /// and the remainder is 34. This works only for resource numbers from 0 to 999.
    /// </summary>
    public static int CombineAppAndResourceVersion(int clientAppVersion, int clientResourceVersion) => clientAppVersion * ResourceRange + clientResourceVersion;

    public static void GetAppAndResourceVersionFromCombineVersion(int combinedVersion, out int appVersion, out int resourceVersion) =>
        (appVersion, resourceVersion) = (combinedVersion / ResourceRange, combinedVersion % ResourceRange);

    public static string GetClientVersionDescription(int combinedVersion, int clientSVNCommitVerison) =>
        Describe(combinedVersion / ResourceRange, combinedVersion % ResourceRange, clientSVNCommitVerison);

    /// <summary>
    /// The resource number is padded to three digits, so 12, 34 and 567 give "12.034.567".
    /// PraseAppVersion reads that text back as the same numbers, since leading zeros do not matter
    /// to it.
    /// </summary>
    static string Describe(int app, int resource, int revision) => string.Create(CultureInfo.InvariantCulture, $"{app}.{resource:D3}.{revision}");

    /// <summary>Parses a version. If the text does not have three parts, all of them are 1. Throws an exception if a part is not a number.</summary>
    public static bool PraseAppVersion(string? versionDesc, out int appVersion, out int resourceVersion, out int svnCommitVersion)
    {
        appVersion = resourceVersion = svnCommitVersion = 1;
        if (string.IsNullOrEmpty(versionDesc))
        {
            Log.Error("verisonDesc is nullOrEmpty");
            return false;
        }
        if (versionDesc.Trim().Split('.') is [var app, var resource, var revision])
        {
            (appVersion, resourceVersion, svnCommitVersion) = (Number(app), Number(resource), Number(revision));
            return true;
        }
        Log.Error("versionDesc format is wrong not have .");
        return false;
    }

    static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    static string BuiltInPath => UpdateHelper.GetAppDataUrl(UpdateHelper.AppVersionFolder, UpdateHelper.VersionFileName);

    public static IEnumerator LoadClientVersionFromApp()
    {
        using var request = new WebRequest("GET", BuiltInPath);
        request.Send();
        yield return request;
        // There is a single attempt. If the request or the parsing fails, the version that was
        // stored before stays in place.
        if (request.Error.Length > 0) Log.Error($"read app version:{BuiltInPath} error:{request.Error}");
        else if (PraseAppVersion(request.Text, out var app, out var resource, out var revision)) SetClientVersion(app, resource, revision);
        else Log.Error("Prase App local version failed");
    }

    public static IEnumerator LoadRemoteClientVersion()
    {
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.CheckAppVersion);
        // Zero means that no request has been answered yet, because text without three parts still
        // yields 1.
        int local = 0, remote = 0;
        yield return ReadApp(() => BuiltInPath, version => local = version);
        // Without a local number there is nothing to compare, so the server is not asked.
        if (local < 1) yield break;
        var address = $"{PlatformHelper.Instance().GetResDonwloadUrl()}/{UpdateHelper.VersionFileName}";
        yield return ReadApp(() => DownloadHelper.AddTimestampToUrl(address), version => remote = version);
        // The local number is at least 1 here. A remote number that is still 0 after all tries
        // therefore counts as different too.
        if (local != remote && LoginUILogic.Instance().Lives(out var login)) login.AppVersionIsNotMatch();
    }

    /// <summary>
    /// The address is a function so that it is built again for each try, which gives each remote
    /// request a new timestamp. The number is handed over through a callback because an iterator
    /// cannot have out parameters.
    /// </summary>
    static IEnumerator ReadApp(Func<string> address, Action<int> found)
    {
        for (var left = Tries; left > 0; left--)
        {
            using var request = new WebRequest("GET", address());
            request.Send();
            yield return request;
            if (request.Error.Length > 0)
            {
                Log.Error(request.Error);
                continue;
            }
            var isRead = PraseAppVersion(request.Text, out var app, out _, out _);
            // Called before the result is checked, so a reply in the wrong format passes on 1. A
            // later try can replace it.
            found(app);
            if (isRead) yield break;
            Log.Info("PraseAppVerison failed, Try again");
        }
    }
}
