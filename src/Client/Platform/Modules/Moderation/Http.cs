using System.Collections;
using System.Text;
using Engine;

namespace com.trvn.porndetect;

/// <summary>The component that runs the coroutines of moderation requests.</summary>
public class HttpManager : Component;

/// <summary>A request to the picture moderation service.</summary>
public class Http
{
    const string Carrier = "PronHttpManager";

    /// <summary>Called with the text of the reply. The error is always null.</summary>
    public delegate void HttpCallback(object? result, object? error);

    Dictionary<string, string> mHeaders = [];
    HttpCallback? mCallback;
    string mUrl = "", mBody = "";

    public void SetUrl(string url) => mUrl = url;
    public string GetUrl() => mUrl;
    public void SetBody(string body) => mBody = body;
    public string GetBody() => mBody;
    public void SetHeaders(Dictionary<string, string> headers) => mHeaders = headers;
    public Dictionary<string, string> GetHeaders() => mHeaders;
    public void SetCallback(HttpCallback? callback) => mCallback = callback;
    public void DoCallback(object? a, object? b) => mCallback?.Invoke(a, b);

    public void Execute()
    {
        if (!SceneObject.Find(Carrier).Lives(out var carrier))
        {
            carrier = new SceneObject(Carrier);
            carrier.Survive();
            carrier.Add<HttpManager>();
        }
        carrier.Get<HttpManager>()!.StartTask(HttpRequest());
    }

    /// <summary>Creates the request with ScriptWeb, because scripts choose the address and an ordinary request could also read local files.</summary>
    public WebRequest FetchWWW()
    {
        var request = LuaFramework.ScriptWeb.Request("POST", mUrl, Encoding.UTF8.GetBytes(mBody));
        foreach (var (name, value) in mHeaders) request.SetHeader(name, value);
        return request;
    }

    public IEnumerator HttpRequest()
    {
        using var request = FetchWWW();
        request.Send();
        yield return request;
        Log.Info("PornDetect HttpRequest result   " + request.Text);
        DoCallback(request.Text, null);
    }
}
