using System.Text;
using Engine;
using LuaFramework;

namespace com.trvn.moments.net;

/// <summary>The states of a request. <see cref="HttpNet"/> calls the method of the same name, and then moves on to the next state.</summary>
public enum NetStatus { Execute = 0, IsDone = 1, OnFinsh = 2, Dispose = 3, Other = 4 }

/// <summary>A request that can take several frames.</summary>
public abstract class INetRequest : IDisposable
{
    public NetStatus status;

    public virtual void Dispose() => GC.SuppressFinalize(this);
    public void NextStatus() => status++;
    public virtual void Execute() { }
    public virtual bool IsDone() => true;
    public virtual void OnFinsh() { }
    public virtual void DoDispose() => Dispose();

    /// <summary>Cancels the request without notifying scripts.</summary>
    public virtual void Drop() => DoDispose();
}

/// <summary>A request for a web address or for one of the game's files.</summary>
public class HttpRequset : INetRequest
{
    public WebRequest? www;
    public string wwwUrl = "";
    public byte[]? postData;

    /// <summary>Why the request was not sent. Empty if it was.</summary>
    string refusal = "";

    protected string Error => www is null ? refusal : www.Error;

    /// <summary>Sends the request. Scripts choose the address, so only web addresses and the game's own files are allowed.</summary>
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

/// <summary>A request from a script, with the IDs of its callbacks. -1 means that there is none.</summary>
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

    public override void ErrorFinsh(string text) => ProxyLua.Call(luaIdError, text);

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
