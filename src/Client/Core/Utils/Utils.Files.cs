using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace GCGame;

// Folders, small text files and checksums. "/" separates in paths.
public partial class Utils
{
    static readonly UTF8Encoding PlainUtf8 = new(encoderShouldEmitUTF8Identifier: false);

    public static string GetStreamingAssetPath() => App.Kind == PlatformKind.Phone8 ? Folders.Data + "/Raw" : Folders.StreamingAssets;

    /// <summary>Creates the missing folders of a path. A last part with a dot counts as a file's name and is not created.</summary>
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

    /// <summary>Deletes a folder with all it holds. Of a link only the link goes, never what it leads to.</summary>
    public static void DeleteFolder(string path)
    {
        // Behind a separator a link would stand for its target.
        var folder = new DirectoryInfo(Path.TrimEndingDirectorySeparator(path));
        if (!folder.Exists) return;
        folder.Delete(recursive: folder.LinkTarget == null);
    }

    public static void CopyPathFile(string srcPath, string distPath) => CopyFiles(new DirectoryInfo(srcPath), distPath, null);

    public static void CopyPathFileRecursion(string srcPath, string distPath, HashSet<string>? omitExtensions, HashSet<string>? omitDirNames)
    {
        // A copy can lie inside its source, where it must not meet itself.
        var copy = Path.TrimEndingDirectorySeparator(Path.GetFullPath(distPath));
        Copy(new DirectoryInfo(srcPath), distPath);

        void Copy(DirectoryInfo source, string to)
        {
            if (!CopyFiles(source, to, omitExtensions)) return;
            foreach (var folder in source.GetDirectories())
                if (omitDirNames?.Contains(folder.Name) != true && folder.FullName != copy) Copy(folder, to + "/" + folder.Name);
        }
    }

    /// <summary>False when there is no such folder.</summary>
    static bool CopyFiles(DirectoryInfo source, string to, HashSet<string>? omitExtensions)
    {
        if (!source.Exists) return false;
        Directory.CreateDirectory(to);
        foreach (var file in source.GetFiles())
            if (omitExtensions?.Contains(file.Extension) != true) file.CopyTo(to + "/" + file.Name, true);
        return true;
    }

    /// <summary>32 upper-case digits; empty when the file can't be read. A file that is still being written can be hashed.</summary>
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

    /// <summary>32 lower-case digits.</summary>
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

    /// <param name="lenght">The most characters wanted; -1 for all.</param>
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

    /// <summary>Writes the text and a line break as the file's whole content.</summary>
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
