/*
 * Gives the design tables their folders, bundles and log through the engine. An opened bundle is
 * wrapped in a TableBundle, which hands out the bytes of its files; a bundle or file that isn't
 * found gives null.
 */
using Engine;
using GCGame.Table;

/// <summary>Where the design tables find their files.</summary>
sealed class TableHost : ITableHost
{
    public string PersistentDataPath => Folders.Persistent;
    public string StreamingAssetsPath => Folders.StreamingAssets;

    public ITableBundle? OpenBundle(string path)
    {
        var bundle = Bundle.Open(path);
        return bundle != null ? new TableBundle(bundle) : null;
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
}
