using Engine;

// Stand-in: packaged files only, without patches, queue and cache.
public class BundleManager
{
    public const string PathLuaBundle = "/LuaBundle";

    public static void UpateTick(Component host) { }

    public static string GetLoadFromFileUrl(string subFolder, string localName, string fileExt) =>
        $"{Folders.StreamingAssets}{subFolder}/{localName}{fileExt}";
}
