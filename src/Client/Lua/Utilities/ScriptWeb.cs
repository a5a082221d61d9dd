using Engine;

namespace LuaFramework;

/// <summary>Web requests of scripts: to web addresses only, since a request can read local files as well.</summary>
public static class ScriptWeb
{
    public static WebRequest Request(string method, string address, byte[]? body = null) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps)
            ? new WebRequest(method, address, body)
            : throw new ArgumentException($"'{address}' is no web address.");
}
