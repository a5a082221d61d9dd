using System.Collections;
using System.Text;
using Engine;

namespace com.trvn.porndetect;

/// <summary>Carries the requests.</summary>
public class HttpManager : Component;

/// <summary>A request to the service that judges pictures.</summary>
public class Http
{
    const string Carrier = "PronHttpManager";

    /// <summary>Takes the answer's text and nothing else.</summary>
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

    /// <summary>Scripts choose the address, and a request could read files as well.</summary>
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
