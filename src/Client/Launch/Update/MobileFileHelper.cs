/*
 * Unpacks the resources that ship with the application, guarded by a flag file so that later
 * starts skip the work. StartCheckRes looks for the flag. If there is none, it copies the file
 * list with DownloadHelper, reads it into a dictionary and starts a second download for the listed
 * files. Finish writes the flag only after that second download succeeds, so an interrupted copy
 * begins again at the next start. The steps are chained by callbacks and share the fields of a
 * single instance.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Engine;
using GCGame;

/// <summary>Copies the package's resources to the patch folder once. The XML file "update.info" lists them.</summary>
public class MobileFileHelper
{
    public class FileInfo
    {
        public string md5 = "";
        public long size;

        public FileInfo() { }
        public FileInfo(string md5, long size) => (this.md5, this.size) = (md5, size);
        /// <summary>
        /// Copies the values into the existing object, so other references to it see the change.
        /// </summary>
        public void CopyData(FileInfo other) => (md5, size) = (other.md5, other.size);
    }

    /// <param name="success">Whether everything has been copied, now or earlier.</param>
    public delegate void DelegateDownloadFinish(bool success);

    public const string ResFileListName = "update.info", ResCopyFlagFileName = "ResCopyFlag.txt", AppVersionFolder = "/VersionData";

    /// <summary>
    /// Unknown means that no flag has been read. Any other number in the flag file counts as
    /// copied, and Finish writes 1.
    /// </summary>
    const int Unknown = -1, Copied = 1;

    static MobileFileHelper? instance;
    public static MobileFileHelper Instance => instance ??= new MobileFileHelper();
    /// <summary>
    /// Drops the instance through GameStatics.EndWithGame. The next use of Instance then creates
    /// one with empty fields.
    /// </summary>
    static MobileFileHelper() => GameStatics.EndWithGame(static () => instance = null);

    readonly Dictionary<string, FileInfo> m_dicLocalFiles = [];
    int m_remoteVersion = Unknown;
    Component? m_hostComponent;
    DelegateDownloadFinish? m_curDelFun;

    public bool IsCopyFinished { get; private set; }

    public static string WWWPathRoot => Folders.StreamingAssets;
    public static string LocalPathRoot => Folders.Persistent;
    public static string LocalResPathRoot => Folders.Persistent + "/ResData";
    static string FlagPath => $"{LocalPathRoot}{AppVersionFolder}/{ResCopyFlagFileName}";

    public void StartCheckRes(Component component, DelegateDownloadFinish? callback)
    {
        (m_hostComponent, m_curDelFun, IsCopyFinished, m_remoteVersion) = (component, callback, false, Unknown);
        CheckLocalVersion();
    }

    void CheckLocalVersion()
    {
        if (File.Exists(FlagPath)) Utils.GetFileInt(FlagPath, out m_remoteVersion);
        if (m_remoteVersion != Unknown) m_curDelFun?.Invoke(true);
        else CopyList();
    }

    void CopyList()
    {
        var list = $"{AppVersionFolder}/{ResFileListName}";
        // The result of this download is ignored. CopyFiles decides by whether the list can be
        // read at the target path.
        DownloadHelper.StartDownload(m_hostComponent!, WWWPathRoot + list, false, LocalPathRoot + list, _ => CopyFiles(LocalPathRoot + list));
    }

    void CopyFiles(string list)
    {
        // Entries from an earlier run would otherwise be copied along with the new ones.
        m_dicLocalFiles.Clear();
        if (!ReadVersionFileToDic(list, m_dicLocalFiles))
        {
            Finish(false);
            return;
        }
        Directory.CreateDirectory(LocalResPathRoot);
        if (m_dicLocalFiles.Count == 0) return;
        List<string> from = [.. m_dicLocalFiles.Keys.Select(static path => $"{WWWPathRoot}/{path}")],
            to = [.. m_dicLocalFiles.Keys.Select(static path => $"{LocalResPathRoot}/{path}")];
        // Keys and Values of an unchanged dictionary have the same order, so each size belongs to
        // the path at the same position. DownloadHelper uses it as the limit for that file.
        DownloadHelper.StartDownload(m_hostComponent!, from, false, to, Finish, [.. m_dicLocalFiles.Values.Select(static file => file.size)]);
    }

    /// <summary>Records that everything has been copied. If anything failed, nothing is recorded, so the next start tries again.</summary>
    void Finish(bool success)
    {
        // Also set after a failure: it says that the attempt is over, not that it succeeded.
        IsCopyFinished = true;
        if (success)
        {
            m_remoteVersion = Copied;
            Utils.WriteStringToFile(FlagPath, Copied.ToString(CultureInfo.InvariantCulture));
        }
        m_curDelFun?.Invoke(success);
    }

    /// <summary>Reads the file list. Returns false if it does not exist or cannot be read.</summary>
    public static bool ReadVersionFileToDic(string path, Dictionary<string, FileInfo> dictionary)
    {
        // If reading fails halfway, the entries read before the error stay in the dictionary, so
        // callers should use it only when the result is true.
        if (!File.Exists(path)) return false;
        try
        {
            using var reader = XmlReader.Create(path);
            if (XDocument.Load(reader).Root is not { Name.LocalName: "FileList" } list) return false;
            foreach (var file in list.Elements())
            {
                // If an element occurs more than once in an entry, the last one counts. If it is
                // missing, the result is null.
                string? Last(string name) => file.Elements(name).LastOrDefault()?.Value;
                // An entry without a path is skipped, and the rest of the list is still read.
                if (Last("path") is not { } name) continue;
                // The path becomes part of a target path in CopyFiles. A single name outside the
                // folder therefore ends the reading of the whole list instead of being skipped.
                if (!PatchPaths.IsInside(name)) throw new InvalidDataException($"{name} is outside the patch folder");
                // A missing or unreadable size becomes 0, and the entry is kept.
                _ = long.TryParse(Last("size"), NumberStyles.Integer, CultureInfo.InvariantCulture, out var size);
                // If a path is listed twice, the later entry replaces the earlier one, where Add
                // would throw.
                dictionary[name] = new FileInfo(Last("md5") ?? "", size);
            }
            return true;
        }
        catch (Exception e) when (e is XmlException || FileFault.Is(e))
        {
            Log.Error($"Cannot read {path}: {e.Message}");
            return false;
        }
    }
}
