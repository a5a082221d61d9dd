/*
 * Each operation passes its path through a ScriptFolders check and Allow, and a refusal stops it
 * before it touches the file or directory. Queries need read permission, while changes need write
 * permission.
 */
using Engine;
using LuaFramework;

// Scripts are downloaded, so they can only access the game's own folders. Other paths are logged and ignored.
public static partial class UtilsForLua
{
    /// <summary>
    /// False means either refused or missing, but only a refusal is logged.
    /// </summary>
    public static bool IsDirectoryExists(string localPath) => Allow(ScriptFolders.MayRead(localPath), localPath) && Directory.Exists(localPath);
    public static bool IsFileExists(string localPath) => Allow(ScriptFolders.MayRead(localPath), localPath) && File.Exists(localPath);

    public static void CreateDirectory(string localPath)
    {
        if (Allow(ScriptFolders.MayWrite(localPath), localPath)) Directory.CreateDirectory(localPath);
    }

    public static void CreateText(string localPath)
    {
        // An existing file keeps its contents.
        if (Allow(ScriptFolders.MayWrite(localPath), localPath) && !File.Exists(localPath)) File.WriteAllBytes(localPath, []);
    }

    public static void DelFile(string localPath)
    {
        if (Allow(ScriptFolders.MayWrite(localPath), localPath) && File.Exists(localPath)) File.Delete(localPath);
    }

    public static void DelDirectory(string localPath)
    {
        // Deletes everything inside as well. MayWrite refuses the writable folders themselves and
        // their parents, so only folders below them get this far.
        if (Allow(ScriptFolders.MayWrite(localPath), localPath) && Directory.Exists(localPath)) Directory.Delete(localPath, recursive: true);
    }

    static bool Allow(bool allowed, string path)
    {
        if (!allowed) Log.Error($"A script cannot access '{path}' because it is outside the game's folders.");
        return allowed;
    }
}
