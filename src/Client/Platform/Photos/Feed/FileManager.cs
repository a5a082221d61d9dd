/*
 * Keeps count of the disk space used by downloads, and cleans up a folder in small steps. The
 * FileManager in com.trvn adds up file sizes and calls outOfDiskSpace at the limit, which a script
 * can answer with DeleteDirectory. That method resets the shared DeleteInfo, lists the folder and
 * sets the request to execute, and each call of the request's IsDone then deletes some files and
 * reports the progress. Because the DeleteInfo is shared, another DeleteDirectory call during a
 * clean-up starts it over with the new settings.
 */
using com.trvn.moments.net;
using Engine;
using LuaFramework;

namespace com.trvn
{
    public interface IFileManager
    {
        /// <summary>
        /// Deletes up to proNum files per step. Files older than timeSecond seconds count as old,
        /// the two limits are in bytes, and the last two numbers identify the script callbacks for
        /// progress and completion.
        /// </summary>
        void DeleteDirectory(string folderFullName, int proNum, int timeSecond, int limitDeleteSize, int limitDeleteSizeTo, int idProgress, int idFinsh);
        void SetOutOfDiskSpace(int callbackid);
        void SetRootFilePath(string path);
        void DeleteFile(string path);
    }

    /// <summary>The state of a folder clean-up.</summary>
    public class DeleteInfo
    {
        const int DefaultStep = 10;

        /// <summary>
        /// MaxFileSize and MaxFileNum keep the totals found at the start, while the Delete
        /// counterparts count down to what is left. Scripts receive both as progress.
        /// </summary>
        public long MaxFileSize, MaxFileSizeDelete;
        public int MaxFileNum, MaxFileNumDelete;

        /// <summary>
        /// Once the folder reaches the first size, in bytes, the oldest files are deleted until it has shrunk to the second. If both are 0, files are
        /// only deleted because of their age.
        /// </summary>
        public long LimitDeleteSize, LimitDeleteSizeTo;
        /// <summary>
        /// The index marks the next file to look at and survives between steps, and proNum is the
        /// largest number of files a step tries to delete.
        /// </summary>
        public int fileIndex, proNum = DefaultStep;

        /// <summary>Files created before this time count as old.</summary>
        public long timeTickes;

        /// <summary>The subfolders, with nested ones before their parents so that both can be deleted if they are empty.</summary>
        public readonly List<DirectoryInfo> directoryInfos = [];
        /// <summary>
        /// Entries become null once they have been handled.
        /// </summary>
        public readonly List<FileInfo?> fileSystemInfos = [];

        public void Clear()
        {
            directoryInfos.Clear();
            fileSystemInfos.Clear();
            MaxFileSize = MaxFileSizeDelete = LimitDeleteSize = LimitDeleteSizeTo = timeTickes = 0;
            MaxFileNum = MaxFileNumDelete = fileIndex = 0;
            proNum = DefaultStep;
        }

        /// <summary>
        /// The limits and timeTickes must be set before this call, because they decide which files
        /// are listed and whether they are sorted. A folder that does not exist gives empty lists
        /// and totals of 0.
        /// </summary>
        public void FindFileInfo(string path)
        {
            if (Directory.Exists(path)) List(new DirectoryInfo(path));
            // Only a size limit needs the oldest files first. Without one, each listed file is
            // deleted anyway.
            if (LimitDeleteSize > 0) fileSystemInfos.Sort(static (a, b) => a!.CreationTime.CompareTo(b!.CreationTime));
            MaxFileSizeDelete = MaxFileSize = fileSystemInfos.Sum(static file => file!.Length);
            MaxFileNum = MaxFileNumDelete = fileSystemInfos.Count;
        }

        /// <summary>
        /// With a size limit all files are listed, because the total is needed to compare with it.
        /// Without one, only old files are.
        /// </summary>
        void List(DirectoryInfo folder)
        {
            foreach (var entry in folder.EnumerateFileSystemInfos())
            {
                // Skip links, because they may point outside the folder.
                if (entry.LinkTarget is not null) continue;
                if (entry is DirectoryInfo inner)
                {
                    List(inner);
                    directoryInfos.Add(inner);
                }
                else if (entry is FileInfo file && (LimitDeleteSize != 0 || IsOld(file))) fileSystemInfos.Add(file);
            }
        }

        bool IsOld(FileInfo file) => file.CreationTime.Ticks < timeTickes;

        /// <summary>Deletes the next few files, and returns whether the clean-up is finished.</summary>
        public bool DeleteReturnIsDone()
        {
            // This compares the total from the start, not what is left, so a clean-up that has
            // begun is not cut short when it falls below the first limit.
            if (MaxFileSize < LimitDeleteSize) return true;
            for (var left = proNum; fileIndex < fileSystemInfos.Count;)
            {
                var file = fileSystemInfos[fileIndex]!;
                fileSystemInfos[fileIndex++] = null;
                // Suppose the limits are 100 and 60, and the files, oldest first, have 50, 40 and
                // 30 bytes. The total of 120 starts the clean-up, the first two deletions leave 70
                // and then 30, and the third file stays unless it is old. Skipped files do not use
                // up the step.
                if (MaxFileSizeDelete <= LimitDeleteSizeTo && !IsOld(file)) continue;
                // The counters go down before the attempt, so the progress also moves on for a
                // file that cannot be deleted.
                MaxFileSizeDelete -= file.Length;
                MaxFileNumDelete--;
                Try(file.Delete);
                // If the last file uses up the step, the folders are left for the next call.
                if (--left == 0) return false;
            }
            // The folder being cleaned is not in this list itself, so it stays even when it is
            // empty.
            foreach (var folder in directoryInfos)
                Try(() =>
                {
                    if (!folder.EnumerateFileSystemInfos().Any()) folder.Delete();
                });
            return true;
        }

        /// <summary>Logs file errors so that one file that cannot be deleted does not stop the clean-up.</summary>
        static void Try(Action delete)
        {
            try
            {
                delete();
            }
            catch (Exception e) when (FileFault.Is(e))
            {
                Log.Error(e.Message);
            }
        }
    }

    /// <summary>Adds up the size of downloaded files, and reports when it reaches the limit.</summary>
    public class FileManager
    {
        /// <summary>
        /// 50 &lt;&lt; 20 is 52,428,800 bytes, or 50 MiB.
        /// </summary>
        const long DefaultLimit = 50 << 20;

        public static FileManager instance { get; private set; } = new();
        static FileManager() => GameStatics.EndWithGame(static () => instance = new FileManager());

        public readonly DeleteInfo deleteInfo = new();
        /// <summary>
        /// Both values are in bytes, including limitfileCount.
        /// </summary>
        long curfileSize, limitfileCount = DefaultLimit;
        public Action? outOfDiskSpace;

        public bool needDeleteFiles => curfileSize >= limitfileCount;

        public void AddFile(string path)
        {
            try
            {
                if (File.Exists(path)) AddFile(new FileInfo(path));
            }
            catch (Exception e)
            {
                Log.Error("FileManager.AddFile" + e);
                throw;
            }
        }

        /// <summary>
        /// The limit is checked even when the file is null, and the action is called again on each
        /// call until Reset sets the count back to 0.
        /// </summary>
        public void AddFile(FileInfo? file)
        {
            if (file is not null) curfileSize += file.Length;
            if (needDeleteFiles) outOfDiskSpace?.Invoke();
        }

        /// <summary>
        /// Clear has to come first, because it would erase the values set below. The first size
        /// limit also becomes the new limit for downloads. A timeSecond of 86400 makes files older
        /// than one day count as old.
        /// </summary>
        public void Reset(int proNum, int timeSecond, int limitDeleteSize, int limitDeleteSizeTo)
        {
            deleteInfo.Clear();
            deleteInfo.proNum = proNum;
            deleteInfo.timeTickes = DateTime.Now.Ticks - timeSecond * TimeSpan.TicksPerSecond;
            (deleteInfo.LimitDeleteSize, deleteInfo.LimitDeleteSizeTo) = (limitDeleteSize, limitDeleteSizeTo);
            (limitfileCount, curfileSize) = (limitDeleteSize, 0);
        }
    }
}

namespace com.trvn.moments.net
{
    /// <summary>A folder clean-up. Only one runs at a time, and a new one replaces it.</summary>
    public class DeleteFileRequset : LuaRequest
    {
        public static DeleteFileRequset? current;
        static DeleteFileRequset() => GameStatics.EndWithGame(static () => current = null);

        public string folderFullName = "";
        public DeleteInfo deleteInfo = new();

        public override void Execute() => current = this;

        /// <summary>
        /// Each call does one step of deleting and then reports what is left, so the work is spread
        /// over several calls.
        /// </summary>
        public override bool IsDone()
        {
            var isDone = deleteInfo.DeleteReturnIsDone();
            ProxyLua.Call(luaidProgress, (double)deleteInfo.MaxFileSizeDelete, (double)deleteInfo.MaxFileSize, deleteInfo.MaxFileNumDelete, deleteInfo.MaxFileNum, false);
            return isDone;
        }

        public override void OnFinsh() => ProxyLua.Call(luaIdFinsh);

        public override void Dispose()
        {
            // A request that has since been replaced must not clear the entry of its successor.
            if (current == this) current = null;
            base.Dispose();
        }
    }
}

namespace com.trvn.moments
{
    /// <summary>The feed's local files. Scripts can only delete files in the game's own folders.</summary>
    public class FileManager : IFileManager
    {
        string rootFilePath = "";

        public void SetRootFilePath(string path) => rootFilePath = path;

        /// <summary>
        /// Replaces the callback set before, so only the last one is told.
        /// </summary>
        public void SetOutOfDiskSpace(int callbackid) => global::com.trvn.FileManager.instance.outOfDiskSpace = () => ProxyLua.Call(callbackid);

        public void DeleteFile(string path)
        {
            if (MayDelete(path) && File.Exists(path)) File.Delete(path);
        }

        public void DeleteDirectory(string folderFullName, int proNum, int timeSecond, int limitDeleteSize, int limitDeleteSizeTo, int idProgress, int idFinsh)
        {
            try
            {
                // A running request is reused and only gets new values, so that it is not queued a
                // second time.
                if (DeleteFileRequset.current is not { } request)
                {
                    request = DeleteFileRequset.current = new DeleteFileRequset();
                    MonoMoments.Request(request);
                }
                var manager = global::com.trvn.FileManager.instance;
                // Reset empties the lists, so it must run before the folder is searched.
                manager.Reset(proNum, timeSecond, limitDeleteSize, limitDeleteSizeTo);
                (request.deleteInfo, request.folderFullName, request.luaidProgress, request.luaIdFinsh) = (manager.deleteInfo, folderFullName, idProgress, idFinsh);
                // A refused folder leaves the lists empty, so the first step has nothing to delete
                // and finishes at once.
                if (MayDelete(folderFullName)) manager.deleteInfo.FindFileInfo(folderFullName);
                request.status = NetStatus.Execute;
            }
            catch (Exception e)
            {
                Log.Error("DeleteDirectory:" + e);
                throw;
            }
        }

        static bool MayDelete(string path)
        {
            if (ScriptFolders.MayWrite(path)) return true;
            Log.Error($"Scripts cannot delete {path}, because it is outside the game's folders.");
            return false;
        }
    }
}
