using System.Text;
using com.common.utils;
using com.trvn.moments.net;
using Engine;
using LuaFramework;

namespace com.trvn.moments;

/// <summary>Advances the feed's requests every frame.</summary>
public class MonoMoments : Component
{
    static MonoMoments? current;
    static MonoMoments() => GameStatics.EndWithGame(static () => current = null);

    readonly HttpNet httpNet = new();

    public static void Request(INetRequest request)
    {
        if (current == null)
        {
            var carrier = new SceneObject("Moments");
            carrier.Survive();
            current = carrier.Add<MonoMoments>();
        }
        current.httpNet.Request(request);
    }

    /// <summary>Cancels all running requests without notifying scripts.</summary>
    public static void ShutDown()
    {
        if (current == null) return;
        // The object is only destroyed at the end of the frame, so disable the component to prevent another update.
        current.Enabled = false;
        Destroy(current.Object);
        current = null;
    }

    public override void OnFrameEnd() => httpNet.Tick();

    public override void OnDestroyed()
    {
        if (ReferenceEquals(current, this)) current = null;
        httpNet.Drop();
    }
}

public interface INetHttp
{
    void SetHttpRequestUrl(string url);
    void HttpRequest(string actionData, int luaIdFinsh, int luaIdError);
    void HttpDownLoad(string url, int luaIdFinsh, int progressFunc);
    string downLoadPath { set; }
    void QueneWWWLoad(string url, int luaIdFinsh);
    void QueneWWWLoadCancel(int luaIdFinsh);
    void FourceWWWLoad(string url, int luaIdFinsh);
}

/// <summary>Requests to the feed's server and to other web addresses.</summary>
public class NetHttp : INetHttp
{
    readonly RequestQuene<LuaRequest> wwwloadRequestQuene = new();
    string _downLoadPath = "";

    /// <summary>The address of the feed's server.</summary>
    public string wwwurl { get; set; } = "";

    public void SetHttpRequestUrl(string url) => wwwurl = url;

    public string downLoadPath
    {
        get => FeedFolder.Made(_downLoadPath);
        set => FeedFolder.Set(ref _downLoadPath, value);
    }

    public void HttpRequest(string actionData, int luaIdFinsh, int luaIdError) => MonoMoments.Request(new LuaRequest
    {
        wwwUrl = wwwurl, postData = Encoding.UTF8.GetBytes(actionData), luaIdFinsh = luaIdFinsh, luaIdError = luaIdError,
        finshAction = static request => ProxyLua.Call(request.luaIdFinsh, request.www!.Text),
    });

    public void HttpDownLoad(string url, int luaIdFinsh, int progressFunc) =>
        MonoMoments.Request(new FileDownLoad { wwwUrl = url, downLoadPath = downLoadPath, luaIdFinsh = luaIdFinsh, luaidProgress = progressFunc });

    public void QueneWWWLoad(string url, int luaIdFinsh) => wwwloadRequestQuene.Push(Load(url, luaIdFinsh));
    public void FourceWWWLoad(string url, int luaIdFinsh) => MonoMoments.Request(Load(url, luaIdFinsh));

    /// <summary>
    /// Creates a request whose <see cref="WebRequest"/> is passed to the script callback. It is disposed when the callback returns, so scripts cannot
    /// keep it.
    /// </summary>
    static LuaRequest Load(string url, int luaIdFinsh) => new()
    {
        wwwUrl = url, luaIdFinsh = luaIdFinsh, finshAction = static request => ProxyLua.Call(request.luaIdFinsh, request.www),
    };

    public void QueneWWWLoadCancel(int luaIdFinsh)
    {
        if (luaIdFinsh != -1) wwwloadRequestQuene.Pop(wwwloadRequestQuene.Find(request => request.luaIdFinsh == luaIdFinsh));
    }
}

/// <summary>The download folder. Scripts can choose it, but only within the game's own folders.</summary>
static class FeedFolder
{
    public static string Made(string path)
    {
        if (path.Length > 0) Directory.CreateDirectory(path);
        return path;
    }

    public static void Set(ref string folder, string path)
    {
        if (!ScriptFolders.MayWrite(path + "/file"))
        {
            Log.Error($"Scripts cannot download files to {path}, because it is outside the game's folders.");
            return;
        }
        folder = Made(path);
        EventDispatcherStatic<string>.Dispatch("com.trvn.setrootpath", path);
    }
}
