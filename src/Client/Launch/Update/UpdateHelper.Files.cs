using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using GCGame;

// The locations of a patch's versions, lists and files, and the parser for the list "update.info".
public partial class UpdateHelper
{
    /// <summary>A file in the list. The hash of its bundle shows whether it has changed.</summary>
    public class FileInfo
    {
        public string assetBundleHash = "";
        public string md5 = "";
        public long size;

        public FileInfo() { }
        public FileInfo(string md5, long size, string assetBundleHash = "") => (this.md5, this.size, this.assetBundleHash) = (md5, size, assetBundleHash);
        public void CopyData(FileInfo other) => (md5, size, assetBundleHash) = (other.md5, other.size, other.assetBundleHash);
    }

    public static class FileInfoFieldName
    {
        public const string FileListFieldName = "FileList", MD5FieldName = "md5", SizeFieldName = "size", HashFieldName = "hash", PathFieldName = "path";
    }

    public enum NetErrorType
    {
        NoError = 0, UnKnown = 1, Unacceptable_certificate = 2, MalformedURLException = 3, UnknownHostException = 4, not_found = 5, time_out = 6,
    }

    public enum IOErrorType { DiskIsFull = 0, UnKnown = 1 }

    public const string AppVersionFolder = "/VersionData", DownloadDataFolder = "StreamingAssets", VersionFileName = "ResVersion.txt", ResFileListName = "update.info";

    const string LocalServer = "http://127.0.0.1:3180/patch";

    public static string m_resServerUrl = LocalServer, m_secondServerUrl = "";

    public static string ResCachePath => Folders.Cache + "/krres";
    public static string LocalVersionPath => Folders.Persistent + AppVersionFolder;
    public static string CacheVersionPath => ResCachePath + AppVersionFolder;
    public static string LocalPathRoot => BundleManager.LocalPathRoot;
    internal static string LocalVersionFile => $"{LocalVersionPath}/{VersionFileName}";
    static string LocalListPath => $"{LocalVersionPath}/{ResFileListName}";
    static string TablesPath => $"{LocalVersionPath}/tables.md5";
    static string CacheListPath => $"{CacheVersionPath}/{ResFileListName}";

    static UpdateHelper() => GameStatics.EndWithGame(static () => (m_resServerUrl, m_secondServerUrl, VersionSeconds) = (LocalServer, "", VersionPatience));

    public static string GetAppDataUrl(string subFolder, string localName) => $"{Folders.StreamingAssets}{subFolder}/{localName}";

    /// <summary>Returns false if the file could not be written, in which case the old one is kept.</summary>
    public static bool WriteLocalResVersionFile(AppVersion appVersion, ResVersion resVersion) =>
        ResVersionFileReaderAndWriter.WriteResVersionFile(LocalVersionFile, appVersion, resVersion);

    public static bool ReadFileListToDic(string filePath, Dictionary<string, FileInfo> dictionary)
    {
        if (Utils.GetFileString(filePath, out var text, -1)) return ReadFileListTextToDict(text, dictionary);
        Log.Error("ReadFileListToDic filePath not exits: " + filePath);
        return false;
    }

    public static bool ReadFileListTextToDict(string text, Dictionary<string, FileInfo> dictionary) => ReadJsonToResFileInfoDict(new StringReader(text), dictionary);

    /// <summary>Reads a file list. After an error, the entries read so far remain in the dictionary.</summary>
    public static bool ReadJsonToResFileInfoDict(TextReader jsonReader, Dictionary<string, FileInfo> curDic)
    {
        try
        {
            var list = JsonText.Read(jsonReader.ReadToEnd())?[FileInfoFieldName.FileListFieldName] as JsonArray
                ?? throw new FormatException("There is no " + FileInfoFieldName.FileListFieldName);
            foreach (var entry in list)
            {
                JsonNode Field(string name) => entry?[name] ?? throw new FormatException("An entry has no " + name);
                var path = Field(FileInfoFieldName.PathFieldName).ToString();
                if (!PatchPaths.IsInside(path)) throw new FormatException($"{path} is outside the patch folder");
                curDic.Add(path, new FileInfo(Field(FileInfoFieldName.MD5FieldName).ToString(), Field(FileInfoFieldName.SizeFieldName).GetValue<long>(),
                    Field(FileInfoFieldName.HashFieldName).ToString()));
            }
            return true;
        }
        catch (Exception e) when (e is JsonException or FormatException or ArgumentException or InvalidOperationException)
        {
            DebugLogger.LogError($"Parse JSON failed. Exception type is '{e.GetType().Name}', message is '{e.Message}', stack trace is '{e.StackTrace}'.");
            return false;
        }
    }

    public static NetErrorType GetNetErrorTypeFromErrorString(string error)
    {
        bool Has(string part) => error.Contains(part, StringComparison.Ordinal);
        return Has("Unacceptable certificate") || Has("Chain validation failed") ? NetErrorType.Unacceptable_certificate
            : Has("MalformedURLException") ? NetErrorType.MalformedURLException
            : Has("UnknownHostException") || Has("host name") ? NetErrorType.UnknownHostException
            : Has("time out") ? NetErrorType.time_out
            : Has("not found") ? NetErrorType.not_found
            : Has("unreachable") ? NetErrorType.UnknownHostException
            : NetErrorType.UnKnown;
    }

    /// <summary>Recognises a full disk by the error message, which depends on the operating system.</summary>
    public static IOErrorType GetIOErrorTypeFromErrorString(string error) =>
        error.Contains("full", StringComparison.Ordinal) || error.Contains("No space left", StringComparison.Ordinal)
        || error.Contains("not enough space", StringComparison.Ordinal) ? IOErrorType.DiskIsFull : IOErrorType.UnKnown;

    /// <summary>
    /// Called when an installed file is damaged. The next start installs everything again, and the packaged files are used until then. A file that
    /// matches the published one is left alone, because installing it again would change nothing.
    /// </summary>
    internal static void InstallAgain(string path)
    {
        if (!File.Exists(LocalVersionFile) || IsAsPublished(path)) return;
        Log.Warning($"{path} is damaged. The next start will install everything again.");
        TryDelete(() => File.Delete(LocalVersionFile));
    }

    /// <summary>
    /// Like <see cref="InstallAgain"/>, but deletes all installed tables, because they must all come from the same version. The packaged ones are
    /// then used. Returns false if there are no installed tables or they cannot be deleted.
    /// </summary>
    internal static bool DropTables()
    {
        var folder = LocalPathRoot + BundleManager.PathTableData;
        if (!Directory.Exists(folder)) return false;
        InstallAgain(folder);
        return TryDelete(() => Utils.DeleteFolder(folder));
    }

    static bool IsAsPublished(string path)
    {
        var files = new Dictionary<string, FileInfo>();
        return File.Exists(path) && File.Exists(LocalListPath) && ReadFileListToDic(LocalListPath, files)
            && files.TryGetValue(Path.GetRelativePath(LocalPathRoot, path).Replace('\\', '/'), out var published)
            && string.Equals(Utils.GetMD5Hash(path), published.md5, StringComparison.OrdinalIgnoreCase);
    }

    static bool TryDelete(Action delete)
    {
        try
        {
            delete();
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            return false;
        }
    }
}
