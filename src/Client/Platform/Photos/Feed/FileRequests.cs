/*
 * Downloads files into the feed's folder and uploads files to cloud storage, telling scripts about
 * progress and outcome. FileDownLoad.Execute works out the target path and either ends at once or
 * lets the base class fetch the file, which OnFinsh then writes to disk. FileUpload uses the
 * static current as a lock: a waiting upload tries again in IsDone, and OnReply ends the running
 * one and frees the lock.
 */
using Engine;
using LuaFramework;

namespace com.trvn.moments.net;

/// <summary>Downloads a file to the feed's folder, unless it is already there.</summary>
public class FileDownLoad : LuaRequest
{
    /// <summary>
    /// Scripts receive one of these as the second value of the final callback. The first value is
    /// the saved path for Fresh and Present, and otherwise an error text or nothing.
    /// </summary>
    const int Fresh = 0, Present = 1, NotWritten = 2, NotFetched = 3;

    public string savepathfile = "", downLoadPath = "";

    public override void Execute()
    {
        Log.Info("wwwUrl：" + wwwUrl);
        var index = wwwUrl.IndexOf('?');
        Log.Info($"index：{index}");
        // The query is cut off before the name is taken, so "pics/a.png?size=2" is saved as
        // "a.png". The name is appended directly to downLoadPath, which therefore has to end with
        // a separator.
        var path = index >= 1 ? wwwUrl[..index] : wwwUrl;
        var name = path[(path.LastIndexOf('/') + 1)..];
        savepathfile = downLoadPath + name;
        Log.Info("savepathfile：" + savepathfile);
        // The name comes from the address, so it must not be able to lead out of the folder.
        // Backslashes are refused too, because Windows treats them as separators.
        if (!PatchPaths.IsInside(name) || name.Contains('\\') || !ScriptFolders.MayWrite(savepathfile))
        {
            Log.Error($"Cannot download {wwwUrl}, because it does not contain a valid file name.");
            Skip("", NotWritten);
        }
        else if (File.Exists(savepathfile))
        {
            Log.Warning("111 File.Exists：" + savepathfile);
            ProxyLua.Call(luaidProgress, 1.0);
            Skip(savepathfile, Present);
        }
        else
        {
            Log.Warning("222 DownLoadFromCOS：" + savepathfile);
            base.Execute();
        }
    }

    /// <summary>
    /// Reports the result itself and ends the request, because no download is started that could do
    /// so.
    /// </summary>
    void Skip(string content, int code)
    {
        ProxyLua.Call(luaIdFinsh, content, code);
        status = NetStatus.Dispose;
    }

    public override bool IsDone()
    {
        if (www is null) return true;
        ProxyLua.Call(luaidProgress, (double)www.Progress);
        return www.Done;
    }

    public override void OnFinsh()
    {
        if (Error.Length > 0)
        {
            Log.Error("连接服务器失败 url:" + savepathfile);
            Log.Error(Error);
            ProxyLua.Call(luaIdFinsh, Error, NotFetched);
            return;
        }
        try
        {
            SafeFile.Write(savepathfile, www!.Bytes);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error("文件写入失败 " + e.Message);
            ProxyLua.Call(luaIdFinsh, "", NotWritten);
            return;
        }
        ProxyLua.Call(luaidProgress, 1.0);
        ProxyLua.Call(luaIdFinsh, savepathfile, Fresh);
        // Counted after the script has heard of the file, because this call may report that the
        // space limit is reached.
        global::com.trvn.FileManager.instance.AddFile(savepathfile);
    }
}

/// <summary>Uploads a file to the cloud storage. Uploads run one at a time.</summary>
public class FileUpload : LuaRequest
{
    const float PollSeconds = 0.1f;
    const string Unreadable = "-1";

    static FileUpload? current;
    static float lastTime = -1f;
    static FileUpload() => GameStatics.EndWithGame(static () => (current, lastTime) = (null, -1f));

    public string url = "", dir = "";
    public long uploadFileTime = -1;
    /// <summary>
    /// Starts below 0 so that a first progress of 0 is also reported.
    /// </summary>
    float lastProgress = -1f;

    public override void Execute()
    {
        // The request stays waiting, and IsDone calls this method again once the lock is free.
        if (current is not null) return;
        current = this;
        Log.Info("url:" + url);
        Log.Info("dir:" + dir);
        if (!ScriptFolders.MayRead(url))
        {
            Log.Error($"Scripts cannot upload {url}, because it is outside the game's folders.");
            OnReply(Unreadable, url, "");
            return;
        }
        var storage = media.cos.TXCosManager.Instance;
        if (storage == null) return;
        // The storage has one action for its reply, so a second upload at the same time would take
        // over the reply of the first.
        storage.OnUploadFileAction = OnReply;
        storage.UploadFile(url, dir, uploadFileTime);
    }

    /// <summary>
    /// Starts the upload once no other one is running, and reports its progress. Always returns false, because the storage's reply ends the request.
    /// </summary>
    public override bool IsDone()
    {
        if (current is null) Execute();
        // Only the upload that holds the lock reports, at most once every 0.1 seconds.
        if (current != this || Clock.RealNow - lastTime <= PollSeconds) return false;
        lastTime = Clock.RealNow;
        var storage = media.cos.TXCosManager.Instance;
        var progress = storage == null ? 0f : storage.GetUpLoadProgress();
        // Only growing progress is sent. The value is remembered after BeginPush succeeds, so a
        // report that could not be started is tried again.
        if (progress <= lastProgress || !ProxyLua.BeginPush(luaidProgress)) return false;
        lastProgress = progress;
        ProxyLua.Push((double)progress);
        ProxyLua.EndPCall();
        return false;
    }

    void OnReply(string code, string localPath, string remotePath)
    {
        status = NetStatus.Dispose;
        // The lock is freed before the script is called, so an error in the callback cannot block
        // later uploads.
        current = null;
        try
        {
            ProxyLua.Call(luaIdFinsh, code, localPath, remotePath);
        }
        catch (Exception e)
        {
            Log.Error("Error at FileUpload" + e);
        }
    }

    public override void Dispose()
    {
        // Disposing of a waiting upload must not free the lock of the running one.
        if (current == this) current = null;
        base.Dispose();
    }
}
