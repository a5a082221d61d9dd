/*
 * Checks the paths that scripts pass to file functions before calling the functions of the same
 * name in Utils. Writable, Readable and Checked return a permitted path and throw for a refused
 * one, so the Utils function does not start in that case. The wrappers hide static methods, so the
 * check applies to calls made through this class, not to C# code that calls Utils directly.
 */
using LuaFramework;

namespace GCGame;

/// <summary>
/// The functions of <see cref="Utils"/> for scripts. Scripts are downloaded, so they can only access files and folders that belong to the game.
/// </summary>
public class UtilsForScripts : Utils
{
    UtilsForScripts() { }

    public static new void CheckTargetPath(string targetPath, bool bIncludeFileName) => Utils.CheckTargetPath(Writable(targetPath), bIncludeFileName);
    public static new void DeleteFolder(string path) => Utils.DeleteFolder(Writable(path));
    /// <summary>
    /// The source has to pass MayReadAll, not the MayRead check of the single-file readers below.
    /// Both paths are checked before copying starts.
    /// </summary>
    public static new void CopyPathFile(string srcPath, string distPath) => Utils.CopyPathFile(Checked(srcPath, ScriptFolders.MayReadAll(srcPath)), Writable(distPath));

    public static new void CopyPathFileRecursion(string srcPath, string distPath, HashSet<string>? omitExtensions, HashSet<string>? omitDirNames) =>
        Utils.CopyPathFileRecursion(Checked(srcPath, ScriptFolders.MayReadAll(srcPath)), Writable(distPath), omitExtensions, omitDirNames);

    public static new string GetMD5Hash(string pathName) => Utils.GetMD5Hash(Readable(pathName));
    /// <summary>
    /// A refused path raises an exception and is not reported as a false result.
    /// </summary>
    public static new bool GetFileInt(string path, out int retInt) => Utils.GetFileInt(Readable(path), out retInt);
    public static new bool GetFileString(string path, out string retString, int lenght) => Utils.GetFileString(Readable(path), out retString, lenght);
    public static new bool WriteStringToFile(string path, string text) => Utils.WriteStringToFile(Writable(path), text);

    public static new bool GenerateResFileList(string targetFilePath, Dictionary<string, UpdateHelper.FileInfo> dicFileInfo) =>
        Utils.GenerateResFileList(Writable(targetFilePath), dicFileInfo);

    static string Writable(string path) => Checked(path, ScriptFolders.MayWrite(path));
    static string Readable(string path) => Checked(path, ScriptFolders.MayRead(path));

    /// <summary>
    /// Returns the path unchanged, so the check can be written inside the argument list.
    /// </summary>
    static string Checked(string path, bool allowed) =>
        allowed ? path : throw new UnauthorizedAccessException($"Scripts cannot access {path} because it is outside the game's folders.");
}
