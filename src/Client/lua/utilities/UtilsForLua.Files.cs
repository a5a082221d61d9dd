/*
 * Lets scripts look at, create and delete files and folders, after ScriptFolders has judged the
 * path. Looking needs CanRead, which also admits the packaged content; changing needs CanWrite. A
 * refused path gives false or no action.
 */
using LuaFramework;

// Scripts are downloaded: they reach the game's own folders only. A path elsewhere is logged and left alone.
public static partial class UtilsForLua
{
    public static bool IsDirectoryExists(string localPath) => ScriptFolders.CanRead(localPath) && Directory.Exists(localPath);
    public static bool IsFileExists(string localPath) => ScriptFolders.CanRead(localPath) && File.Exists(localPath);

    public static void CreateDirectory(string localPath)
    {
        if (ScriptFolders.CanWrite(localPath)) Directory.CreateDirectory(localPath);
    }

    public static void CreateText(string localPath)
    {
        // An existing file keeps its content; a missing one is created with no bytes.
        if (ScriptFolders.CanWrite(localPath) && !File.Exists(localPath)) File.WriteAllBytes(localPath, []);
    }

    public static void DelFile(string localPath)
    {
        if (ScriptFolders.CanWrite(localPath)) File.Delete(localPath);
    }

    public static void DelDirectory(string localPath)
    {
        // Directory.Delete throws if the folder is missing, hence the question before it.
        if (ScriptFolders.CanWrite(localPath) && Directory.Exists(localPath)) Directory.Delete(localPath, recursive: true);
    }
}
