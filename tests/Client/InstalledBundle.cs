using System.Text;
using Engine;

/// <summary>Writes bundles to the folder of installed content.</summary>
static class InstalledBundle
{
    /// <param name="folder">One of the folders named by the bundle manager.</param>
    public static void Write(string folder, string name, params PackedAsset[] assets)
    {
        var file = $"{BundleManager.LocalPathRoot}{folder}/{name.ToLowerInvariant()}{BundleManager.m_bundleExt}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var to = File.Create(file);
        BundleFormat.Write(to, name, [], assets);
    }

    public static PackedAsset Template(string name, string text = """{ "name": "thing" }""") => PackedAsset.Pack(name, "template", Encoding.UTF8.GetBytes(text));
}
