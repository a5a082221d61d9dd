using System.Collections;
using System.Text;
using Engine;

/// <summary>
/// Reads and writes "ResVersion.txt". Its first line is the version of the application, and its second line that of the resources. There are copies
/// in the application package, next to the patched files and on the patch server.
/// </summary>
public static class ResVersionFileReaderAndWriter
{
    public delegate void VersionCallBack(AppVersion? appVersion, ResVersion? resVersion);

    static string BuiltInPath => UpdateHelper.GetAppDataUrl(UpdateHelper.AppVersionFolder, UpdateHelper.VersionFileName);

    public static void ReadAppResVerisonFile(Component? monoScript, VersionCallBack? callBack) => ReadRemoteResVersionFile(BuiltInPath, monoScript, callBack);

    public static void ReadRemoteResVersionFile(string resFilePath, Component? monoScript, VersionCallBack? callBack)
    {
        if (monoScript == null || callBack is null) Log.Error("ReadAppResVersionFile Error: monoScript or callBack is null");
        else monoScript.StartTask(ReadAppResVersionFile(resFilePath, monoScript, callBack));
    }

    public static IEnumerator ReadAppResVersionFile(string resFilePath, Component monoScript, VersionCallBack callBack)
    {
        using var request = new WebRequest("GET", resFilePath);
        request.Send();
        yield return request;
        AppVersion? appVersion = null;
        ResVersion? resVersion = null;
        if (request.Error.Length == 0) TryParse(request.Text, out appVersion, out resVersion);
        callBack(appVersion, resVersion);
    }

    public static void ReadLocalResVersionFile(VersionCallBack? callBack)
    {
        if (callBack is null) return;
        var path = UpdateHelper.LocalVersionFile;
        AppVersion? appVersion = null;
        ResVersion? resVersion = null;
        if (GCGame.Utils.GetFileString(path, out var text, -1)) TryParse(text, out appVersion, out resVersion);
        else Log.Info("local res version file is not exist path:" + path);
        callBack(appVersion, resVersion);
    }

    /// <summary>Parses the text of the file. Returns false if it is invalid, and never throws an exception, because callers wait for a result.</summary>
    public static bool TryParse(string text, out AppVersion? appVersion, out ResVersion? resVersion)
    {
        try
        {
            return PraseVersion(text, out appVersion, out resVersion);
        }
        catch (Exception e) when (e is ArgumentException or FormatException or OverflowException)
        {
            Log.Warning("Cannot read a version: " + e.Message);
            (appVersion, resVersion) = (null, null);
            return false;
        }
    }

    public static bool PraseVersion(string resFileInfoContent, out AppVersion? appVersion, out ResVersion? resVersion)
    {
        Log.Info("PraseVersion content " + resFileInfoContent);
        return PraseVersion(resFileInfoContent.Split('\n', StringSplitOptions.TrimEntries), out appVersion, out resVersion);
    }

    public static bool PraseVersion(string[] resFileContentLines, out AppVersion? appVerison, out ResVersion? resVersion)
    {
        (appVerison, resVersion) = (null, null);
        switch (resFileContentLines)
        {
            case []:
                Log.Error("PraseVersion error, FileLines:0");
                return false;
            case [var only]:
                Log.Error("PraseVersion error, FileLines:1 FileContent" + only);
                return false;
        }
        appVerison = new AppVersion(resFileContentLines[0]);
        resVersion = new ResVersion(resFileContentLines[1]);
        return true;
    }

    /// <summary>
    /// Returns false if the file could not be written, in which case the old one is kept. Without a resource version, writes nothing and returns
    /// true.
    /// </summary>
    public static bool WriteResVersionFile(string resFilePath, AppVersion appVersion, ResVersion? resVersionFileInfo)
    {
        if (resVersionFileInfo is null) return true;
        try
        {
            SafeFile.Write(resFilePath, Encoding.UTF8.GetBytes($"{appVersion.AppVersionStr}\n{resVersionFileInfo.ResVersionStr}\n"));
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            return false;
        }
    }
}
