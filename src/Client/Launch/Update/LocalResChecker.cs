using GCGame;

/// <summary>
/// Checks the installed patch against its file list. If an installed file does not match the list, or there is no list, the whole patch is deleted,
/// and the next update installs it again.
/// </summary>
public static class LocalResChecker
{
    public static void CheckLocalRes()
    {
        var list = new Dictionary<string, UpdateHelper.FileInfo>();
        if (!UpdateHelper.ReadFileListToDic($"{UpdateHelper.LocalVersionPath}/{UpdateHelper.ResFileListName}", list))
        {
            DebugLogger.LogWaring("Local Res file don't have update.info, will clean all local res file");
            OnLocalResInvalid();
            return;
        }
        if (!Directory.Exists(BundleManager.LocalPathRoot)) return;
        foreach (var file in Directory.EnumerateFiles(BundleManager.LocalPathRoot, "*", SearchOption.AllDirectories))
        {
            if (!list.TryGetValue(Path.GetRelativePath(BundleManager.LocalPathRoot, file).Replace('\\', '/'), out var published)) continue;
            var md5 = Utils.GetMD5Hash(file);
            if (string.Equals(md5, published.md5, StringComparison.OrdinalIgnoreCase)) continue;
            DebugLogger.LogError($"{file.Replace('\\', '/')} md5 not equle update info list fileMD5:{md5.ToLowerInvariant()} updateInfoMD5{published.md5.ToLowerInvariant()}");
            DebugLogger.LogError("Local Res file md5 not equal, will clean all local res file");
            OnLocalResInvalid();
            return;
        }
    }

    public static void OnLocalResInvalid()
    {
        Utils.DeleteFolder(UpdateHelper.LocalVersionPath);
        Utils.DeleteFolder(BundleManager.LocalPathRoot);
    }
}
