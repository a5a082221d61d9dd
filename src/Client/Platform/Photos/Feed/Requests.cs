using System.Text;
using Engine;
using LuaFramework;

namespace com.trvn.moments.net;

/// <summary>How far a request is. The walk calls the step of the same name and goes on to the next.</summary>
public enum NetStatus { Execute = 0, IsDone = 1, OnFinsh = 2, Dispose = 3, Other = 4 }

/// <summary>Something that takes some frames.</summary>
public abstract class INetRequest : IDisposable
{
    public NetStatus status;

    public virtual void Dispose() => GC.SuppressFinalize(this);
    public void NextStatus() => status++;
    public virtual void Execute() { }
    public virtual bool IsDone() => true;
    public virtual void OnFinsh() { }
    public virtual void DoDispose() => Dispose();

    /// <summary>Ends it at once, and nobody hears of it.</summary>
    public virtual void Drop() => DoDispose();
}

/// <summary>A web request, or one for a file of the game.</summary>
public class HttpRequset : INetRequest
{
    public WebRequest? www;
    public string wwwUrl = "";
    public byte[]? postData;

    /// <summary>Why nothing was sent.</summary>
    string refusal = "";

    protected string Error => www is null ? refusal : www.Error;

    /// <summary>Scripts choose the address; of this machine's files they get only the game's own.</summary>
    public override void Execute()
    {
        if (!MayLoad(wwwUrl))
        {
            refusal = "scripts may not load it";
            return;
        }
        www = new WebRequest(postData is null ? "GET" : "POST", wwwUrl, postData);
        LoginProof.AddTo(www);
        www.Send();
    }

    static bool MayLoad(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri))
            return uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps || uri.IsFile && ScriptFolders.MayRead(uri.LocalPath);
        return address.Length > 0 && ScriptFolders.MayRead($"{Folders.StreamingAssets}/{address}");
    }

    public override bool IsDone() => www is null || www.Done;

    public override void OnFinsh()
    {
        if (Error.Length == 0)
        {
            HandlerFinsh();
            return;
        }
        Log.Error($"error wwwUrl:{wwwUrl} www.error：{Error}");
        ErrorFinsh(Error);
    }

    public virtual void HandlerFinsh() { }
    public virtual void ErrorFinsh(string text) { }

    public override void Dispose()
    {
        www?.Dispose();
        (www, postData) = (null, null);
        base.Dispose();
    }
}

/// <summary>Scripts hear of it, by numbers of their own.</summary>
public class LuaRequest : HttpRequset
{
    public int luaIdFinsh = -1, luaIdError = -1, luaidProgress = -1;
    public Action<LuaRequest>? finshAction;

    public override void HandlerFinsh()
    {
        try
        {
            finshAction?.Invoke(this);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
        }
    }

    public override void ErrorFinsh(string text) => ProxyLua.Tell(luaIdError, text);

    public override void Drop()
    {
        luaIdFinsh = luaIdError = luaidProgress = -1;
        base.Drop();
    }

    public override void Dispose()
    {
        ProxyLua.DestoryId(ref luaIdFinsh);
        ProxyLua.DestoryId(ref luaIdError);
        ProxyLua.DestoryId(ref luaidProgress);
        finshAction = null;
        base.Dispose();
    }
}

/// <summary>Brings a file into the feed's folder, unless it is there.</summary>
public class FileDownLoad : LuaRequest
{
    const int Fresh = 0, Present = 1, NotWritten = 2, NotFetched = 3;

    public string savepathfile = "", downLoadPath = "";

    public override void Execute()
    {
        Log.Info("wwwUrl：" + wwwUrl);
        var index = wwwUrl.IndexOf('?');
        Log.Info($"index：{index}");
        var path = index >= 1 ? wwwUrl[..index] : wwwUrl;
        var name = path[(path.LastIndexOf('/') + 1)..];
        savepathfile = downLoadPath + name;
        Log.Info("savepathfile：" + savepathfile);
        if (!PatchPaths.IsInside(name) || name.Contains('\\') || !ScriptFolders.MayWrite(savepathfile))
        {
            Log.Error($"{wwwUrl} has no name for a file.");
            Skip("", NotWritten);
        }
        else if (File.Exists(savepathfile))
        {
            Log.Warning("111 File.Exists：" + savepathfile);
            ProxyLua.Tell(luaidProgress, 1.0);
            Skip(savepathfile, Present);
        }
        else
        {
            Log.Warning("222 DownLoadFromCOS：" + savepathfile);
            base.Execute();
        }
    }

    void Skip(string content, int code)
    {
        ProxyLua.Tell(luaIdFinsh, content, code);
        status = NetStatus.Dispose;
    }

    public override bool IsDone()
    {
        if (www is null) return true;
        ProxyLua.Tell(luaidProgress, (double)www.Progress);
        return www.Done;
    }

    public override void OnFinsh()
    {
        if (Error.Length > 0)
        {
            Log.Error("连接服务器失败 url:" + savepathfile);
            Log.Error(Error);
            ProxyLua.Tell(luaIdFinsh, Error, NotFetched);
            return;
        }
        try
        {
            SafeFile.Write(savepathfile, www!.Bytes);
        }
        catch (Exception e) when (UpdateHelper.IsFileError(e))
        {
            Log.Error("文件写入失败 " + e.Message);
            ProxyLua.Tell(luaIdFinsh, "", NotWritten);
            return;
        }
        ProxyLua.Tell(luaidProgress, 1.0);
        ProxyLua.Tell(luaIdFinsh, savepathfile, Fresh);
        global::com.trvn.FileManager.instance.AddFile(savepathfile);
    }
}

/// <summary>Brings a file to the cloud storage, one after the other.</summary>
public class FileUpload : LuaRequest
{
    const float PollSeconds = 0.1f;
    const string Unreadable = "-1";

    static FileUpload? current;
    static float lastTime = -1f;
    static FileUpload() => GameStatics.EndWithGame(static () => (current, lastTime) = (null, -1f));

    public string url = "", dir = "";
    public long uploadFileTime = -1;
    float lastProgress = -1f;

    public override void Execute()
    {
        if (current is not null) return;
        current = this;
        Log.Info("url:" + url);
        Log.Info("dir:" + dir);
        if (!ScriptFolders.MayRead(url))
        {
            Log.Error($"Scripts can't give {url} away.");
            OnReply(Unreadable, url, "");
            return;
        }
        var storage = media.cos.TXCosManager.Instance;
        if (storage == null) return;
        storage.OnUploadFileAction = OnReply;
        storage.UploadFile(url, dir, uploadFileTime);
    }

    /// <summary>The storage's answer ends it. Until the one before has its own, it waits.</summary>
    public override bool IsDone()
    {
        if (current is null) Execute();
        if (current != this || Clock.RealNow - lastTime <= PollSeconds) return false;
        lastTime = Clock.RealNow;
        var storage = media.cos.TXCosManager.Instance;
        var progress = storage == null ? 0f : storage.GetUpLoadProgress();
        if (progress <= lastProgress || !ProxyLua.BeginPush(luaidProgress)) return false;
        lastProgress = progress;
        ProxyLua.Push((double)progress);
        ProxyLua.EndPCall();
        return false;
    }

    void OnReply(string code, string localPath, string remotePath)
    {
        status = NetStatus.Dispose;
        current = null;
        try
        {
            ProxyLua.Tell(luaIdFinsh, code, localPath, remotePath);
        }
        catch (Exception e)
        {
            Log.Error("Error at FileUpload" + e);
        }
    }

    public override void Dispose()
    {
        if (current == this) current = null;
        base.Dispose();
    }
}

/// <summary>Requests that run one at a time. To the walk it is one that ends when it has run empty, and comes back with the next.</summary>
public class RequestQuene<T> : INetRequest where T : INetRequest
{
    const NetStatus BeforeExecute = (NetStatus)(-1);

    readonly List<T> requestList = [];
    T? cureentItem;
    bool isDisposeFlag = true;

    public void Push(T request)
    {
        requestList.Add(request);
        if (!isDisposeFlag) return;
        isDisposeFlag = false;
        status = NetStatus.Execute;
        MonoMoments.Request(this);
    }

    public void Pop(INetRequest? request)
    {
        if (request is not T item) return;
        item.status = NetStatus.Dispose;
        requestList.Remove(item);
    }

    public T? Find(Predicate<T> match) => requestList.Find(match);

    public override void Execute()
    {
        if (requestList.Count == 0)
        {
            status = NetStatus.Dispose;
            return;
        }
        cureentItem = requestList[0];
        cureentItem.Execute();
    }

    public override bool IsDone() => cureentItem?.IsDone() ?? true;

    public override void OnFinsh()
    {
        if (cureentItem is { } done)
        {
            done.OnFinsh();
            requestList.Remove(done);
            done.Dispose();
            cureentItem = null;
        }
        if (requestList.Count > 0) status = BeforeExecute;
    }

    public override void DoDispose() => isDisposeFlag = true;
    public override void Dispose() { }

    public override void Drop()
    {
        foreach (var request in requestList) request.Drop();
        requestList.Clear();
        cureentItem = null;
        base.Drop();
    }
}

/// <summary>The requests that run. All take a step at the end of each frame, the oldest first.</summary>
public class HttpNet
{
    readonly List<INetRequest> requestingList = [];

    /// <summary>Those that come while the others take their step begin with the next one.</summary>
    readonly List<INetRequest> arriving = [];

    public void Request(INetRequest request) => arriving.Add(request);

    public void Drop()
    {
        foreach (var request in (INetRequest[])[.. requestingList, .. arriving]) request.Drop();
        requestingList.Clear();
        arriving.Clear();
    }

    public void Tick()
    {
        foreach (var request in arriving) requestingList.Insert(0, request);
        arriving.Clear();
        for (var i = requestingList.Count - 1; i >= 0; i--)
            if (Advance(requestingList[i])) requestingList.RemoveAt(i);
    }

    /// <summary>Whether it is over.</summary>
    static bool Advance(INetRequest request)
    {
        while (true)
            switch (request.status)
            {
                case NetStatus.Execute:
                    request.Execute();
                    request.NextStatus();
                    break;
                case NetStatus.IsDone:
                    if (!request.IsDone()) return false;
                    request.NextStatus();
                    break;
                case NetStatus.OnFinsh:
                    request.OnFinsh();
                    request.NextStatus();
                    break;
                case NetStatus.Dispose or NetStatus.Other:
                    request.DoDispose();
                    return true;
                default:
                    return false;
            }
    }
}
