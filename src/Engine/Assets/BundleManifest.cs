using System.Text.Json;

namespace Engine;

/// <summary>Lists the dependencies between bundles. Names have the form "prefab/x.assetbundle", relative to the manifest's folder.</summary>
public sealed class BundleManifest : EngineObject, IPackedAsset<BundleManifest>
{
    readonly Dictionary<string, string[]> direct;

    BundleManifest(Dictionary<string, string[]> direct) => this.direct = direct;

    /// <summary>Returns all direct and indirect dependencies of a bundle. Each one comes after its own dependencies.</summary>
    public string[] AllDependencies(string bundleName)
    {
        var found = new List<string>();
        var seen = new HashSet<string> { bundleName };
        Visit(bundleName);
        return [.. found];

        void Visit(string name)
        {
            foreach (var needed in direct.GetValueOrDefault(name, []))
            {
                if (!seen.Add(needed)) continue;
                Visit(needed);
                found.Add(needed);
            }
        }
    }

    static string IPackedAsset<BundleManifest>.Kind => "manifest";
    static BundleManifest? IPackedAsset<BundleManifest>.Read(AssetData data) =>
        JsonSerializer.Deserialize<Dictionary<string, string[]>>(data.Bytes.Span) is { } direct ? new BundleManifest(direct) : null;
}
