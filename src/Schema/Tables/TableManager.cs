using System.Collections.Concurrent;

namespace GCGame.Table;

/// <summary>The services that the registry needs from the program that uses it.</summary>
public interface ITableHost
{
    string PersistentDataPath { get; }
    string StreamingAssetsPath { get; }

    /// <summary>Opens the bundle of table files that ships with the application. Returns null on failure.</summary>
    ITableBundle? OpenBundle(string path);

    void LogWarning(string text);
    void LogError(string text);
}

public interface ITableBundle
{
    /// <summary>Returns the contents of a file, or null if the bundle does not contain it.</summary>
    byte[]? Load(string fileName);
}

/// <summary>
/// The registry of all design tables. Each table has the methods <c>Get…ByID</c> and <c>Get…</c>, which are generated from the .fbs files in this
/// folder. A table's file is read and indexed on first use. Its rows are shared by all callers and never change.
/// </summary>
public partial class TableManager
{
    static readonly Lock bundleGate = new();
    static ITableBundle? m_TableFileBundle;

    // The host is asked for these paths only once.
    static string? persistentDataPath;
    static string? streamingAssetsPath;
    static ITableHost? host;

    /// <summary>Loads a table file by name. Returns null if it does not exist.</summary>
    public static Func<string, byte[]?> LoadFunc = Load;

    /// <summary>Whether the table files have been unpacked to the persistent folder. Set during start-up.</summary>
    public static bool bHasCopyTableToPersistentFolder;

    /// <summary>Gets or sets the host. It must be set before any table is used.</summary>
    public static ITableHost? Host
    {
        get => host;
        set
        {
            host = value;
            m_TableFileBundle = null;
            persistentDataPath = streamingAssetsPath = null;
        }
    }

    internal static readonly ConcurrentQueue<string> damagedFiles = [];

    /// <summary>
    /// Gets the names of the files that were found to be damaged since the last <see cref="Reset"/>. Data that cannot be read from them is treated as
    /// missing.
    /// </summary>
    public static IReadOnlyCollection<string> DamagedFiles => damagedFiles;

    /// <summary>Loads and indexes every table.</summary>
    public void InitTable() => InitAll();

    public static bool InitAll()
    {
        InitAllBin();
        InitAllDictionary();
        return true;
    }

    public static bool InitAllBin()
    {
        foreach (var table in tables) table.ReadRoot();
        return true;
    }

    public static bool InitAllDictionary()
    {
        foreach (var table in tables) table.BuildIndex();
        return true;
    }

    /// <summary>Unloads all tables. Their files are read again on the next lookup.</summary>
    public static bool Reset()
    {
        damagedFiles.Clear();
        foreach (var table in tables) table.Reset();
        return true;
    }

    public static string GetLoadPath(string localName) =>
        (persistentDataPath ??= Host?.PersistentDataPath) + "/ResData/Tables/" + localName;

    /// <summary>Returns the bundle of table files that ships with the application, or null if it cannot be opened.</summary>
    public static ITableBundle? GetTableAssetBundle()
    {
        lock (bundleGate)
        {
            if (m_TableFileBundle != null) return m_TableFileBundle;
            var path = (streamingAssetsPath ??= Host?.StreamingAssetsPath) + "/Tables" + "/" + "tablefilelist.assetbundle";
            m_TableFileBundle = Host?.OpenBundle(path);
            if (m_TableFileBundle == null) Host?.LogError("Get TableFileBundle error Bundle is null with path " + path);
            return m_TableFileBundle;
        }
    }

    internal static TableFile GetByteBuff(string file)
    {
        var bytes = LoadFunc(file) ?? throw new FileNotFoundException($"Table file {file} is missing", file);
        return new TableFile(file, bytes);
    }

    /// <summary>Loads a file from the persistent folder or, if it is not there, from the bundle that ships with the application.</summary>
    static byte[]? Load(string file)
    {
        if (!bHasCopyTableToPersistentFolder) Host?.LogWarning($"Load Table {file} Before Copy Table to Persistent Folder ");
        var path = GetLoadPath(file);
        if (File.Exists(path)) return File.ReadAllBytes(path);
        var bundle = GetTableAssetBundle();
        if (bundle == null)
        {
            Host?.LogError("tableAssetBundle is null " + file);
            return null;
        }
        var bytes = bundle.Load(file);
        if (bytes == null) Host?.LogError($"The table bundle has no file {file}");
        return bytes;
    }
}
