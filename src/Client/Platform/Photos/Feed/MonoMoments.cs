using System.Text;
using com.common.utils;
using com.trvn.moments.net;
using Engine;
using LuaFramework;

namespace com.trvn.moments;

/// <summary>Carries the feed's requests from frame to frame.</summary>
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

    /// <summary>What still runs is dropped, and nobody hears of it.</summary>
    public static void ShutDown()
    {
        if (current == null) return;
        // It goes with the end of the frame, which would be one more step.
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

/// <summary>What the feed asks of its server and of the web.</summary>
public class NetHttp : INetHttp
{
    readonly RequestQuene<LuaRequest> wwwloadRequestQuene = new();
    string _downLoadPath = "";

    /// <summary>The feed's server.</summary>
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
        finshAction = static request => ProxyLua.Tell(request.luaIdFinsh, request.www!.Text),
    });

    public void HttpDownLoad(string url, int luaIdFinsh, int progressFunc) =>
        MonoMoments.Request(new FileDownLoad { wwwUrl = url, downLoadPath = downLoadPath, luaIdFinsh = luaIdFinsh, luaidProgress = progressFunc });

    public void QueneWWWLoad(string url, int luaIdFinsh) => wwwloadRequestQuene.Push(Load(url, luaIdFinsh));
    public void FourceWWWLoad(string url, int luaIdFinsh) => MonoMoments.Request(Load(url, luaIdFinsh));

    /// <summary>The scripts hear of the request itself, which is theirs only until they return.</summary>
    static LuaRequest Load(string url, int luaIdFinsh) => new()
    {
        wwwUrl = url, luaIdFinsh = luaIdFinsh, finshAction = static request => ProxyLua.Tell(request.luaIdFinsh, request.www),
    };

    public void QueneWWWLoadCancel(int luaIdFinsh)
    {
        if (luaIdFinsh != -1) wwwloadRequestQuene.Pop(wwwloadRequestQuene.Find(request => request.luaIdFinsh == luaIdFinsh));
    }
}

/// <summary>The folder for downloads, which scripts choose among the game's own.</summary>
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
            Log.Error($"Nothing is downloaded to {path}: it lies outside the game's folders.");
            return;
        }
        folder = Made(path);
        EventDispatcherStatic<string>.Dispatch("com.trvn.setrootpath", path);
    }
}
