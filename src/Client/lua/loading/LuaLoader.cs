using Engine;

namespace LuaFramework;

/// <summary>The game's script loader: scripts ship as texts inside bundles.</summary>
public class LuaLoader : LuaFileLoader
{
    public LuaLoader() => BundleMode = true;

    /// <summary>The names in the text file that lists the script bundles, one a line.</summary>
    public static List<string> ParseBundleList(string text) =>
        [.. text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)];

    public void AddBundle(string bundleName)
    {
        Bundle? bundle = Bundle.Open(BundleManager.GetLoadFromFileUrl(BundleManager.PathLuaBundle, bundleName, ""));
        if (bundle == null)
        {
            DebugLogger.LogError("asset bundle create from memory failed");
            return;
        }
        AddScripts(bundleName, bundle.ReadAll<TextAsset>());
        bundle.Close(false);
    }
}
