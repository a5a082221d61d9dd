/*
 * Fetches a list of files in order, as one task that waits for each request. The constructor
 * copies the lists, and StartDownload then runs the task on a component and returns the helper.
 * Each file is written under a temporary name by Create and gets its real name from Complete, so
 * an interrupted transfer never appears under the final path. The first file that fails in all its
 * tries ends the whole download, and files finished before it remain. The position in the address
 * list links each file to its second address, path and size.
 */
using System.Collections;
using System.Globalization;
using Engine;
using GCGame;

/// <summary>Downloads files one after another. Each file can have a second address, which is tried when the first one fails.</summary>
public class DownloadHelper
{
    public delegate void DelegateDownloadFinish(bool bSuccess);

    const int maxTryDownloadCount = 3, SilenceSeconds = 20;

    /// <summary>The maximum size of a file whose size is not known in advance, such as the list of all other files.</summary>
    const long ListBytes = 64 << 20;

    /// <summary>
    /// Grows only when a file has its final name, so it does not move while a single large file is
    /// being received.
    /// </summary>
    long m_alreadyDownloadSize;
    readonly string[]? m_curUrlArray;
    readonly string[]? m_curSecondUrlArray;
    readonly string[]? m_curFilePathArray;
    readonly long[] sizes;
    DelegateDownloadFinish? m_curDelFun;
    bool m_bStop;

    /// <param name="sizes">The expected size of each file, which is also the maximum accepted.</param>
    public DownloadHelper(List<string> urlList, List<string>? secondUrlList, bool bRemote, List<string> fileSavePathList, DelegateDownloadFinish? delFun,
        List<long>? sizes = null)
    {
        // A different count is only logged here. Fault rejects it when the task runs, except that
        // an empty second list counts as having none.
        if (secondUrlList is not null && secondUrlList.Count != urlList.Count)
            Log.Error($"DownloadHelper firstURLList count{urlList.Count} != secondUrlList count{secondUrlList.Count}");
        m_curUrlArray = Addresses(urlList, bRemote);
        m_curSecondUrlArray = secondUrlList is null ? null : Addresses(secondUrlList, bRemote);
        m_curFilePathArray = [.. fileSavePathList];
        m_curDelFun = delFun;
        // The list may be missing or shorter than the list of files. Files beyond its end get the
        // limit ListBytes, which is 64 * 1048576 = 67108864 bytes.
        this.sizes = [.. sizes ?? []];
    }

    /// <summary>
    /// The timestamp is added once, here, so all tries of a file use the same address.
    /// </summary>
    static string[] Addresses(List<string> list, bool isRemote) => [.. isRemote ? list.Select(AddTimestampToUrl) : list];

    /// <summary>The total size of the files that have been downloaded so far, in bytes.</summary>
    public long AlreadyDownloadSize => m_alreadyDownloadSize;

    public static DownloadHelper StartDownload(Component monoScript, string url, bool bRemote, string fileSavePath, DelegateDownloadFinish? delFun) =>
        Start(monoScript, bRemote, new DownloadHelper([url], null, bRemote, [fileSavePath], delFun));

    public static DownloadHelper StartDownload(Component monoScript, string url, string secondUrl, bool bRemote, string fileSavePath, DelegateDownloadFinish? delFun) =>
        Start(monoScript, bRemote, new DownloadHelper([url], [secondUrl], bRemote, [fileSavePath], delFun));

    public static DownloadHelper StartDownload(Component monoScript, List<string> urlList, bool bRemote, List<string> fileSavePathList, DelegateDownloadFinish? delFun,
        List<long>? sizes = null) => Start(monoScript, bRemote, new DownloadHelper(urlList, null, bRemote, fileSavePathList, delFun, sizes));

    public static DownloadHelper StartDownload(Component monoScript, List<string> urlList, List<string> secondUrlList, bool bRemote, List<string> fileSavePathList,
        DelegateDownloadFinish? delFun, List<long>? sizes = null) =>
        Start(monoScript, bRemote, new DownloadHelper(urlList, secondUrlList, bRemote, fileSavePathList, delFun, sizes));

    /// <summary>
    /// The caller gets the helper back and can call Stop or read AlreadyDownloadSize while the task
    /// runs.
    /// </summary>
    static DownloadHelper Start(Component host, bool isRemote, DownloadHelper download)
    {
        host.StartTask(isRemote ? download.DownloadRemoteFile() : download.DownloadLocalFile());
        return download;
    }

    /// <summary>Stops after the current file.</summary>
    public void Stop() => m_bStop = true;

    /// <summary>Adds a changing parameter to an address so that proxies do not return an old copy.</summary>
    public static string AddTimestampToUrl(string url) => url + "?" + DateTime.Now.Millisecond.ToString(CultureInfo.InvariantCulture);

    public IEnumerator DownloadRemoteFile() => Download(isRemote: true);
    public IEnumerator DownloadLocalFile() => Download(isRemote: false);

    IEnumerator Download(bool isRemote)
    {
        // The lists are checked before the loop because it uses the same index for all of them.
        if (Fault() is { } fault)
        {
            DebugLogger.LogError(fault);
            m_curDelFun?.Invoke(false);
            yield break;
        }
        for (var i = 0; i < m_curUrlArray!.Length; i++)
        {
            // Stop is noticed only between files. In this case the task ends without invoking the
            // callback.
            if (m_bStop) yield break;
            var isWritten = false;
            // The addresses alternate: first, second, first, second and so on, for three rounds.
            // With two addresses a file gets at most six tries, and with one address three.
            if (Device.Network != Reachability.None)
                for (var round = 0; round < maxTryDownloadCount && !isWritten; round++)
                    foreach (var (address, isFirst) in AddressesOf(i))
                    {
                        if (isWritten) break;
                        // Each try creates the temporary file anew, which discards what a failed
                        // try left in it.
                        using var file = Create(m_curFilePathArray![i]);
                        // A file that cannot be created uses up this try without a request.
                        if (file is null) continue;
                        using var request = new WebRequest("GET", address) { SilenceSeconds = SilenceSeconds, Target = file, MaxBytes = i < sizes.Length ? sizes[i] : ListBytes };
                        request.Send();
                        yield return request;
                        // A complete transfer counts only if the renaming succeeds too. Otherwise
                        // the next address or round starts over.
                        isWritten = request.Error.Length == 0 ? Complete(file, m_curFilePathArray[i]) : Report(i, address, isFirst, isRemote, request.Error);
                    }
            if (isWritten) continue;
            m_bStop = true;
            Finish(false);
            yield break;
        }
        // An empty list arrives here at once and succeeds. If Stop was called during the last
        // file, the result is false, although that file may be complete.
        Finish(!m_bStop);
    }

    string? Fault()
    {
        if (m_curUrlArray is null || m_curFilePathArray is null) return "url array or file array is null ";
        if (m_curUrlArray.Length != m_curFilePathArray.Length) return "url array size is not equal file path size";
        // A second list that is null or empty is valid and means that there are no second
        // addresses.
        return m_curSecondUrlArray is { Length: > 0 } second && second.Length != m_curUrlArray.Length ? "second url array size is not equal file path size" : null;
    }

    IEnumerable<(string Address, bool IsFirst)> AddressesOf(int file)
    {
        yield return (m_curUrlArray![file], true);
        // If the second list is null, the comparison is false, so only the first address is
        // returned.
        if (m_curSecondUrlArray?.Length > file) yield return (m_curSecondUrlArray[file], false);
    }

    /// <summary>
    /// The result is false in every case, so that the caller can store it directly as the outcome
    /// of the try.
    /// </summary>
    bool Report(int file, string address, bool isFirst, bool isRemote, string error)
    {
        DebugLogger.LogError(isFirst || isRemote ? $"download file fail {address} error:{error}" : $"download file fail path: {m_curUrlArray![file]} error: {error}");
        return false;
    }

    static FileStream? Create(string path) => Try(() =>
    {
        Utils.CheckTargetPath(path, true);
        return File.Create(SafeFile.TemporaryPath(path));
    });

    /// <summary>Gives a completely downloaded file its final name.</summary>
    bool Complete(FileStream file, string path) => Try(() =>
    {
        // The length must be read before Dispose, because a closed stream throws when asked for
        // it. The file must be closed before it is renamed, since File.Create opens it without
        // sharing. The using statement in Download disposes it a second time, which has no effect.
        var size = file.Length;
        file.Dispose();
        SafeFile.Replace([path]);
        m_alreadyDownloadSize += size;
        // The stream is already closed. It is returned only because a non-null result means
        // success.
        return file;
    }) is not null;

    /// <summary>
    /// Turns the exceptions that FileFault.Is recognises into null, so that they cost one try.
    /// Others pass through and end the task.
    /// </summary>
    static FileStream? Try(Func<FileStream> step)
    {
        try
        {
            return step();
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            DebugLogger.LogError("download file error:" + e.Message);
            return null;
        }
    }

    void Finish(bool isSuccess)
    {
        // The field is cleared before the call, so the callback runs at most once through this
        // method, even if it leads back here.
        var callback = m_curDelFun;
        m_curDelFun = null;
        callback?.Invoke(isSuccess);
    }
}
