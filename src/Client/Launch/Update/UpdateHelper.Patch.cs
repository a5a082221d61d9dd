/*
 * Turns a downloaded file list into an installed patch, as a chain of callbacks that share the
 * lists and dictionaries of the class. The published list is compared with the local one, and
 * changed files that are not yet whole in the cache are queued. The chain then pauses until
 * DownloadCurFileList is called, or goes straight on if nothing is queued. OnDownloadRes checks
 * the cached files, installs them, writes the list and then the version, and clears the cache,
 * stopping at the first step that fails. UpdateFinish ends the run and releases the claim on the
 * download folder.
 */
using Engine;
using GCGame;
using static UserBehaviorDefine;

// The steps of an update from comparing the file lists to installing the files.
public partial class UpdateHelper
{
    /// <summary>The maximum number of characters of a damaged file that are written to the log.</summary>
    const int ShownCharacters = 1000;

    /// <summary>
    /// Without an installed list, the packaged one is fetched into its place first, so that files
    /// that match the package do not count as changed.
    /// </summary>
    void OnDownloadRemoteResFileList(bool success)
    {
        if (!success)
        {
            Log.Info("OnDownloadRemoteResFileList false set update result GetFileListFail");
            UpdateFinish(UpdateResult.GetFileListFail);
            return;
        }
        m_curUpdateStep = UpdateStep.CompareRes;
        Log.Info($"load file success: {CacheListPath}");
        if (File.Exists(LocalListPath)) OnDownloadLocalResFileList(true);
        else m_versionFileDownloader = DownloadHelper.StartDownload(this, GetAppDataUrl(AppVersionFolder, ResFileListName), false, LocalListPath, OnDownloadLocalResFileList);
    }

    /// <summary>
    /// Missing the local list is only logged, but an unreadable published list ends the update. The
    /// dictionaries must be cleared because reading a list adds its paths, and adding one twice
    /// makes the read fail.
    /// </summary>
    void OnDownloadLocalResFileList(bool success)
    {
        Report(EnumIndex.HotUpdate_CompareResFileList);
        if (!success) Log.Info("get local res file list fail");
        m_dicLocalFiles.Clear();
        m_dicRemoteFiles.Clear();
        m_listUpdateFiles.Clear();
        // If there is no local list, all files count as changed.
        if (File.Exists(LocalListPath)) ReadFileListToDic(LocalListPath, m_dicLocalFiles);
        if (!ReadFileListToDic(CacheListPath, m_dicRemoteFiles))
        {
            UpdateFinish(UpdateResult.LoadRomoteFailListError);
            return;
        }
        // Only the bundle hash decides: a file with the same hash but another md5 is not updated.
        // Paths that only the local list has are left installed and stay in the list.
        foreach (var (path, file) in m_dicRemoteFiles)
            if (!m_dicLocalFiles.TryGetValue(path, out var known) || known.assetBundleHash != file.assetBundleHash) m_listUpdateFiles.Add(path);
        ListDownloads();
        if (m_listDownloadFiles.Count > 0) m_curUpdateStep = UpdateStep.AskIsDonwload;
        else OnDownloadRes(true);
    }

    /// <summary>Lists the files to download. Files that an earlier run has downloaded completely are skipped.</summary>
    void ListDownloads()
    {
        // The download lists are parallel: index i is the same file in each. The second list is
        // either as long as the others or empty, because the second server's path does not change
        // during the loop.
        m_listDownloadFiles.Clear();
        m_listDownloadFileUrls.Clear();
        m_listSecondDownloadFileUrls.Clear();
        downloadSizes.Clear();
        m_totalNeedDownloadSize = 0;
        foreach (var path in m_listUpdateFiles)
        {
            // The existence test must come first, because IsWhole throws an exception for a
            // missing file. If files of 10, 20 and 30 bytes have changed and the second is whole
            // in the cache, the total is 40.
            if (File.Exists(Cached(path)) && IsWhole(path)) continue;
            m_listDownloadFiles.Add(Cached(path));
            m_listDownloadFileUrls.Add(Published($"{m_remoteDataPath}/{path}"));
            if (m_remoteSecondDataPath.Length > 0) m_listSecondDownloadFileUrls.Add(Published($"{m_remoteSecondDataPath}/{path}"));
            downloadSizes.Add(m_dicRemoteFiles[path].size);
            m_totalNeedDownloadSize += m_dicRemoteFiles[path].size;
        }
    }

    /// <summary>
    /// The file must exist. Comparing the size first avoids hashing a file that was cut short.
    /// </summary>
    bool IsWhole(string path) =>
        new System.IO.FileInfo(Cached(path)).Length == m_dicRemoteFiles[path].size
        && string.Equals(Utils.GetMD5Hash(Cached(path)), m_dicRemoteFiles[path].md5, StringComparison.OrdinalIgnoreCase);

    /// <summary>Starts the download after the player has agreed to it.</summary>
    public void DownloadCurFileList()
    {
        Report(EnumIndex.HotUpdate_LoadRemoteResFile);
        m_curUpdateStep = UpdateStep.DownloadRes;
        m_dataFileDownloader = m_listSecondDownloadFileUrls.Count > 0 && m_listSecondDownloadFileUrls.Count == m_listDownloadFileUrls.Count
            ? DownloadHelper.StartDownload(this, m_listDownloadFileUrls, m_listSecondDownloadFileUrls, true, m_listDownloadFiles, OnDownloadRes, downloadSizes)
            : DownloadHelper.StartDownload(this, m_listDownloadFileUrls, true, m_listDownloadFiles, OnDownloadRes, downloadSizes);
    }

    void OnDownloadRes(bool success)
    {
        if (!success)
        {
            Log.Error("download res  error");
            UpdateFinish(UpdateResult.DownloadFail);
            return;
        }
        Log.Info("check res md5");
        m_curUpdateStep = UpdateStep.CheckRes;
        m_listUpdateErrorFiles.Clear();
        // Goes through all changed files, not just the downloaded ones, so files left in the cache
        // by an earlier run are checked too.
        foreach (var path in m_listUpdateFiles)
            if (!Check(path)) m_listUpdateErrorFiles.Add(path);
        if (m_listUpdateErrorFiles.Count > 0)
        {
            // Keep the cache so that the next run only downloads what is missing.
            Log.Info("check res fail");
            UpdateFinish(UpdateResult.DownloadInComplete);
            return;
        }
        Log.Info("check res success");
        if (CopyResToDataPath() && GenerateLocalFileList() && CopyVersionFile()) CleanCacheFiles();
    }

    /// <summary>
    /// Also records an accepted file in m_dicLocalFiles, from which GenerateLocalFileList later
    /// writes the installed list.
    /// </summary>
    bool Check(string path)
    {
        var cached = Cached(path);
        if (!File.Exists(cached))
        {
            Log.Warning("download file fail filePath:" + cached);
            return false;
        }
        var remote = m_dicRemoteFiles[path];
        if (!IsWhole(path))
        {
            Utils.GetFileString(cached, out var text, ShownCharacters);
            Log.Warning($"download file md5 error romote filePath:{path}, md5:{remote.md5} local filePath:{cached}, md5{Utils.GetMD5Hash(cached)}, fileText:{text}");
            return false;
        }
        if (m_dicLocalFiles.TryGetValue(path, out var local)) local.CopyData(remote);
        else m_dicLocalFiles.Add(path, remote);
        return true;
    }

    bool CopyResToDataPath()
    {
        Report(EnumIndex.HotUpdate_WriteLocalResVersionAndCopyDownloadedFile);
        Log.Info("copy res");
        m_curUpdateStep = UpdateStep.CopyRes;
        return Try(UpdateResult.CopyDataFileFail, "copy res error!", () =>
        {
            var targets = new List<string>();
            foreach (var path in m_listUpdateFiles)
            {
                var isCode = path.EndsWith(".dll", StringComparison.OrdinalIgnoreCase);
                if (isCode) HasDownloadDllRes = true;
                var target = $"{(isCode ? BundleManager.AssemblyPathRoot : LocalPathRoot)}/{path}";
                Utils.CheckTargetPath(target, true);
                // Everything is copied under temporary names before any target is replaced. If the
                // disk fills up here, the installed files and their version file are still
                // untouched.
                File.Copy(Cached(path), SafeFile.TemporaryPath(target), overwrite: true);
                targets.Add(target);
            }
            // If the installation is interrupted, old and new files are mixed. Delete the version file first so that the next start installs
            // everything again.
            File.Delete(LocalVersionFile);
            SafeFile.Replace(targets);
            return true;
        });
    }

    /// <summary>
    /// The list written is the old local one with the changed entries updated or added, so
    /// unchanged files remain in it.
    /// </summary>
    bool GenerateLocalFileList()
    {
        Log.Info("begin copy filelist");
        return Try(UpdateResult.GenerateVersionFileFail, "generate version file fail!", () => Utils.GenerateResFileList(LocalListPath, m_dicLocalFiles),
            UpdateResult.GenerateFileListFail);
    }

    bool CopyVersionFile()
    {
        Log.Info("copy version file");
        GameManager.AppVersion.CurrentResVersion = m_remoteResVersion;
        // Both versions are set here, because the patch only starts after they have been parsed.
        return Try(UpdateResult.GenerateVersionFileFail, "generate version file fail!", () => WriteLocalResVersionFile(m_remoteAppVersion!, m_remoteResVersion!));
    }

    void CleanCacheFiles()
    {
        Log.Info("will clean cache");
        m_curUpdateStep = UpdateStep.CleanCache;
        // The version is already written, so a failure here leaves the patch installed. Success is
        // reported only after the deletion, because UpdateFinish lets another instance use the
        // folder.
        if (Try(UpdateResult.CleanCacheFail, "clean cache fail!", () =>
        {
            Utils.DeleteFolder(m_cacheDataPath);
            Utils.DeleteFolder(CacheVersionPath);
            return true;
        })) UpdateFinish(UpdateResult.Success);
    }

    /// <param name="error">The result if the step throws an exception, or null to use <paramref name="failure"/>.</param>
    bool Try(UpdateResult failure, string note, Func<bool> step, UpdateResult? error = null)
    {
        // A step can fail by returning false or by a file error, and both end the update here, so
        // callers only have to stop. For the file list, false gives GenerateVersionFileFail and an
        // exception gives GenerateFileListFail.
        try
        {
            if (step()) return true;
            Log.Error(note);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(note + e.Message);
            failure = error ?? failure;
        }
        UpdateFinish(failure);
        return false;
    }
}
