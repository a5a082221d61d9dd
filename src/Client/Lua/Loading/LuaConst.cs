/*
 * Supplies the script folders and switches that LuaManager and LuaResLoader use; the folder
 * properties are rebuilt on each read.
 */
using Engine;

/// <summary>The folders of scripts that are not in bundles.</summary>
public static class LuaConst
{
    public static string luaDir => Folders.Data + "/KRMain/KRScript/LuaFramework/LuaScript";
    public static string bindingLuaDir => Folders.Data + "/KRMain/KRScript/LuaFramework/Binding/Lua";
    public static string osDir = "Android";
    public static string luaAssetBundleList = "VersionData/LuaAssetBundleList.txt";
    /// <summary>
    /// Follows osDir: with "Android" the path ends in "/Android/Lua", and zbsDir moves with it.
    /// </summary>
    public static string luaResDir => $"{Folders.Persistent}/{osDir}/Lua";
    public static string zbsDir => luaResDir + "/mobdebug/";
    public static bool openLuaSocket = true;
    public static bool openLuaDebugger = false;
}
