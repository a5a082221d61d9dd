using System.Collections.Concurrent;

namespace GCGame.Table;

/// <summary>What the registry needs of the program around it.</summary>
public interface ITableHost
{
    string PersistentDataPath { get; }
    string StreamingAssetsPath { get; }

    /// <summary>Opens the bundle that ships tables with the application; null when it can't be opened.</summary>
    ITableBundle? OpenBundle(string path);

    void LogWarning(string text);
    void LogError(string text);
}

/// <summary>A bundle of table files.</summary>
public interface ITableBundle
{
    /// <summary>The file's bytes, or null when the bundle doesn't hold it.</summary>
    byte[]? Load(string fileName);
}

/// <summary>
/// The registry of all design tables. Every table has <c>Get…ByID</c> and <c>Get…</c>, generated from the .fbs files beside this one.
/// A table's file is read and indexed when it is first asked for; its rows are then shared by all and never change.
/// </summary>
public partial class TableManager
{
    static readonly Lock bundleGate = new();
    static ITableBundle? m_TableFileBundle;

    // The folders are asked for once; later loads keep to them.
    static string? persistentDataPath;
    static string? streamingAssetsPath;
    static ITableHost? host;

    /// <summary>Finds a table file's bytes by its name; null when there is no such file.</summary>
    public static Func<string, byte[]?> LoadFunc = Load;

    /// <summary>Set by the launch once the table files stand unpacked in the persistent folder.</summary>
    public static bool bHasCopyTableToPersistentFolder;

    /// <summary>The program installs itself here before it asks for a table.</summary>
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

    /// <summary>The files that turned out damaged since the last <see cref="Reset"/>; what can't be read of them counts as absent.</summary>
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

    /// <summary>Forgets every table; the next look-up reads its file again.</summary>
    public static bool Reset()
    {
        damagedFiles.Clear();
        foreach (var table in tables) table.Reset();
        return true;
    }

    public static string GetLoadPath(string localName) =>
        (persistentDataPath ??= Host?.PersistentDataPath) + "/ResData/Tables/" + localName;

    /// <summary>The bundle of table files that ships with the application, opened on first use; null when it can't be opened.</summary>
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

    /// <summary>Looks in the persistent folder first, then in the bundle that ships with the application.</summary>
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
