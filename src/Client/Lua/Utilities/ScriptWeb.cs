using Engine;

namespace LuaFramework;

/// <summary>Creates web requests for scripts. Only HTTP and HTTPS are allowed, because a <see cref="WebRequest"/> can also read local files.</summary>
public static class ScriptWeb
{
    public static WebRequest Request(string method, string address, byte[]? body = null) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps)
            ? new WebRequest(method, address, body)
            : throw new ArgumentException($"'{address}' is not a web address.");
}
