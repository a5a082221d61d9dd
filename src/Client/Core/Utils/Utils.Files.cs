using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace GCGame;

// Folders, small text files and checksums. Paths are separated by "/".
public partial class Utils
{
    static readonly UTF8Encoding PlainUtf8 = new(encoderShouldEmitUTF8Identifier: false);

    public static string GetStreamingAssetPath() => App.Kind == PlatformKind.Phone8 ? Folders.Data + "/Raw" : Folders.StreamingAssets;

    /// <summary>
    /// Creates the missing folders of a path. The last part counts as a file name, and is not created, if it contains a dot or if <paramref
    /// name="bIncludeFileName"/> is set.
    /// </summary>
    public static void CheckTargetPath(string targetPath, bool bIncludeFileName)
    {
        var path = targetPath.Replace('\\', '/');
        int dot = path.LastIndexOf('.'), slash = path.LastIndexOf('/');
        if (dot >= 1 && dot > slash)
        {
            if (slash < 0) return;
            path = path[..slash];
        }
        else if (bIncludeFileName && slash >= 1)
        {
            path = path[..slash];
        }
        if (path.Length > 0) Directory.CreateDirectory(path);
    }

    /// <summary>Deletes a folder and everything in it. If the folder is a link, only the link is deleted.</summary>
    public static void DeleteFolder(string path)
    {
        // With a separator at the end, the path would refer to the link's target.
        var folder = new DirectoryInfo(Path.TrimEndingDirectorySeparator(path));
        if (!folder.Exists) return;
        folder.Delete(recursive: folder.LinkTarget == null);
    }

    public static void CopyPathFile(string srcPath, string distPath) => CopyFiles(new DirectoryInfo(srcPath), distPath, null);

    public static void CopyPathFileRecursion(string srcPath, string distPath, HashSet<string>? omitExtensions, HashSet<string>? omitDirNames)
    {
        // The target can be inside the source folder. Skip it so that it is not copied into itself.
        var copy = Path.TrimEndingDirectorySeparator(Path.GetFullPath(distPath));
        Copy(new DirectoryInfo(srcPath), distPath);

        void Copy(DirectoryInfo source, string to)
        {
            if (!CopyFiles(source, to, omitExtensions)) return;
            foreach (var folder in source.GetDirectories())
                if (omitDirNames?.Contains(folder.Name) != true && folder.FullName != copy) Copy(folder, to + "/" + folder.Name);
        }
    }

    /// <summary>Returns false if the folder does not exist.</summary>
    static bool CopyFiles(DirectoryInfo source, string to, HashSet<string>? omitExtensions)
    {
        if (!source.Exists) return false;
        Directory.CreateDirectory(to);
        foreach (var file in source.GetFiles())
            if (omitExtensions?.Contains(file.Extension) != true) file.CopyTo(to + "/" + file.Name, true);
        return true;
    }

    /// <summary>Returns the hash as 32 upper-case digits, or an empty string if the file cannot be read. The file may still be open for writing.</summary>
    public static string GetMD5Hash(string pathName)
    {
        try
        {
            using var file = new FileStream(pathName, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            return Convert.ToHexString(MD5.HashData(file));
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            DebugLogger.LogError("read md5 file error :" + pathName + " e: " + e.Message);
            return "";
        }
    }

    /// <summary>Returns the hash as 32 lower-case digits.</summary>
    public static string EncryptWithMD5(byte[] source) => Convert.ToHexStringLower(MD5.HashData(source));

    public static bool GetFileInt(string path, out int retInt)
    {
        retInt = 0;
        try
        {
            if (!File.Exists(path)) return false;
            if (int.TryParse(File.ReadAllText(path), NumberStyles.Integer, CultureInfo.InvariantCulture, out retInt)) return true;
            DebugLogger.LogError("parse int error path:" + path);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            DebugLogger.LogError(e.Message);
        }
        retInt = 0;
        return false;
    }

    /// <param name="lenght">The maximum number of characters to return, or -1 for all of them.</param>
    public static bool GetFileString(string path, out string retString, int lenght)
    {
        retString = "";
        try
        {
            if (!File.Exists(path)) return false;
            var text = File.ReadAllText(path);
            retString = lenght != -1 && text.Length >= lenght ? text[..lenght] : text;
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            DebugLogger.LogError(e.Message);
            return false;
        }
    }

    /// <summary>Replaces the content of a file with the text and a line break.</summary>
    public static bool WriteStringToFile(string path, string text) => TryWrite(path, PlainUtf8.GetBytes(text + "\n"));

    static bool TryWrite(string path, byte[] content)
    {
        try
        {
            SafeFile.Write(path, content);
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            DebugLogger.LogError(e.Message);
            return false;
        }
    }
}
