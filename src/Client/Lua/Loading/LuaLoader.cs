using Engine;

namespace LuaFramework;

/// <summary>Loads the game's scripts, which are stored as text assets in bundles.</summary>
public class LuaLoader : LuaFileLoader
{
    public LuaLoader() => BundleMode = true;

    public void AddBundle(string bundleName)
    {
        var bundle = Bundle.Open(BundleManager.GetLoadFromFileUrl(BundleManager.PathLuaBundle, bundleName, ""));
        if (bundle == null)
        {
            DebugLogger.LogError("asset bundle create from memory failed");
            return;
        }
        AddScripts(bundleName, bundle.ReadAll<TextAsset>());
        bundle.Close(false);
    }
}
