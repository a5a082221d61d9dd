using System.IO.Compression;
using Engine;
using GCGame.Table;

/// <summary>Gives the design tables access to their files.</summary>
sealed class TableHost : ITableHost
{
    public string PersistentDataPath => Folders.Persistent;
    public string StreamingAssetsPath => Folders.StreamingAssets;

    /// <summary>Opens a bundle of tables, or the built-in table archive if the file does not exist.</summary>
    public ITableBundle? OpenBundle(string path)
    {
        if (File.Exists(path))
        {
            var bundle = Bundle.Open(path);
            return bundle != null ? new TableBundle(bundle) : null;
        }
        var archive = BuiltIn.Load<TextAsset>("tableZipFile");
        return archive != null ? new TableArchive(archive.Bytes) : null;
    }

    public void LogWarning(string text) => Log.Warning(text);
    public void LogError(string text) => Log.Error(text);

    sealed class TableBundle(Bundle bundle) : ITableBundle
    {
        public byte[]? Load(string fileName)
        {
            var file = bundle.Read<TextAsset>(fileName);
            return file != null ? file.Bytes : null;
        }
    }

    /// <summary>
    /// Tables in an archive. Access is locked, because tables are also loaded on a worker thread, and an archive only supports one reader at a time.
    /// </summary>
    sealed class TableArchive(byte[] bytes) : ITableBundle
    {
        readonly ZipArchive archive = new(new MemoryStream(bytes));

        public byte[]? Load(string fileName)
        {
            lock (archive)
            {
                if (archive.GetEntry(fileName) is not { } entry) return null;
                using var content = entry.Open();
                var file = new byte[entry.Length];
                content.ReadExactly(file);
                return file;
            }
        }
    }
}
