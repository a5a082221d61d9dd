/*
 * Answers web requests from within the game loop, so page code can read the server's state without
 * locks. One accept is always pending; Step takes the requests that have come in, lets the photo
 * pages claim theirs, and picks a page, a patch file or "not found" for the rest. Afterwards it
 * answers the photo requests whose bodies are complete. All responses leave through Send, whose
 * tasks nobody awaits, so it has to deal with its own failures.
 */
using System.Net;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Server.Http;

/// <summary>
/// The web pages that a client reads when logging in, such as the server list, notices, versions, patches and the account's characters. <see
/// cref="PhotoPages"/> handles players' photos. Requests are answered in <see cref="Step"/>, when the game is not running, and only their bodies are
/// transferred in the background.
/// </summary>
public sealed class WebSite : IDisposable
{
    /// <summary>The current versions. Clients that are already up to date download nothing.</summary>
    const string Versions = "1.0.0\n1.1\n";

    const string News = """
        <!doctype html><meta charset="utf-8"><title>News from the lake</title>
        <body style="max-width: 36em; margin: 3em auto; font: 18px serif; background: #efe3c8; color: #2a211b">
        <h1>News from the lake</h1>
        <p>Every 15 minutes the Lantern-Eater attacks Maple Pass, and the lamps go out one by one. Players in the village are invited to the fight from level 5.</p>
        <p>Remember to claim your daily reward. Click the gift next to the map.</p>
        """;

    const int LoginServerId = 100;
    /// <summary>
    /// Limits the new requests accepted in one step, so that a flood of them cannot hold up the
    /// game. The rest wait for the next step.
    /// </summary>
    const int MaxAtOnce = 100;

    readonly GameServer server;
    readonly HttpListener listener = new();
    readonly PhotoPages photos;
    /// <summary>
    /// The pending accept. Step polls it and replaces it as soon as it completes.
    /// </summary>
    Task<HttpListenerContext> next;

    public WebSite(GameServer server)
    {
        this.server = server;
        photos = new PhotoPages(server);
        Address = $"http://{server.Settings.Address}:{server.Settings.HttpPort}";
        listener.Prefixes.Add(Address + "/");
        // HttpListener compares the host name in a request with its prefixes, so the numeric
        // address alone would not match requests for localhost.
        if (server.Settings.Address == "127.0.0.1")
            listener.Prefixes.Add($"http://localhost:{server.Settings.HttpPort}/");
        try
        {
            listener.Start();
        }
        catch (HttpListenerException e)
        {
            // Thrown again with the same error code, but with the address in the message, which
            // the plain system error does not name.
            throw new HttpListenerException(e.ErrorCode, $"Cannot serve web pages at {Address}: {e.Message}");
        }
        next = listener.GetContextAsync();
    }

    public string Address { get; }

    public void Step()
    {
        for (var i = 0; i < MaxAtOnce && next.IsCompleted; i++)
        {
            var request = next;
            // The next accept starts before this request is answered, so a failing answer cannot
            // stop the site from listening. An accept that failed itself is skipped.
            next = listener.GetContextAsync();
            if (request.IsCompletedSuccessfully)
                Try(request.Result, Answer);
        }
        // Ends when TakeArrived returns null, since the pattern only matches a value.
        while (photos.TakeArrived() is var (context, body))
            Try(context, context => photos.Answer(context, body));
    }

    /// <summary>Answers a request. If that fails, for example because of an invalid request or a full disk, the game is not affected.</summary>
    static void Try(HttpListenerContext context, Action<HttpListenerContext> answer)
    {
        // Covers only what happens before the answer is handed to Send. Errors during the transfer
        // are caught there.
        try
        {
            answer(context);
        }
        catch (Exception e)
        {
            ServerLog.Error($"A web request failed: {e}");
            // Apart from file errors, only an invalid request can cause an exception here.
            Refuse(context, e is IOException or UnauthorizedAccessException ? HttpStatusCode.InsufficientStorage : HttpStatusCode.BadRequest);
        }
    }

    /// <summary>
    /// Sends only the status with an empty body, and logs the path without its query.
    /// </summary>
    internal static void Refuse(HttpListenerContext context, HttpStatusCode why)
    {
        ServerLog.Info($"{context.Request.HttpMethod} {context.Request.Url?.AbsolutePath} was refused: {why}");
        _ = Send(context.Response, [], "text/plain", why);
    }

    public void Dispose() => listener.Close();

    void Answer(HttpListenerContext context)
    {
        // Some request bodies are never read. With keep-alive, the response would wait for them.
        if (context.Request.HasEntityBody)
            context.Response.KeepAlive = false;
        // Photo paths come first, as they depend on the request method. The pages below ignore it.
        if (photos.Take(context))
            return;
        var path = context.Request.Url?.AbsolutePath ?? "/";
        JsonNode? page = path switch
        {
            "/host" => Host(),
            "/servers" => Servers(),
            "/notice" => Notice(),
            "/roles" => Roles(context.Request.QueryString["accountID"]),
            _ => null
        };
        if (page != null)
            _ = Send(context.Response, Encoding.UTF8.GetBytes(page.ToJsonString(Format)), "application/json; charset=utf-8");
        else if (path == "/news")
            _ = Send(context.Response, Encoding.UTF8.GetBytes(News), "text/html; charset=utf-8");
        else if (FindPatch(path) is { } file)
            _ = Send(context.Response, () => File.OpenRead(file), "application/octet-stream");
        else if (path.EndsWith("/ResVersion.txt"))
            _ = Send(context.Response, Encoding.UTF8.GetBytes(Versions), "text/plain");
        else
            _ = Send(context.Response, "Not found"u8.ToArray(), "text/plain", HttpStatusCode.NotFound);
    }

    internal static readonly JsonSerializerOptions Format = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    JsonObject Host() => new()
    {
        ["host"] = server.Settings.Address,
        ["desp"] = "",
        ["port"] = server.Settings.GamePort.ToString(),
        ["status"] = 0,
        ["serverlist_url"] = Address + "/servers",
        ["resource_url"] = Address + "/patch"
    };

    JsonArray Servers()
    {
        var load = (double)server.Players.Count / server.Settings.MaxPlayers;
        // With 100 places, 59 players give 2, 60 to 99 give 3, and a full server gives 4.
        var status = load < 0.6 ? 2 : load < 1 ? 3 : 4;
        // The login entry has a fixed status, so its display does not change with the load.
        return
        [
            Entry(LoginServerId, server.Settings.ServerName + " Gate", server.Settings.LoginPort, 2),
            Entry(server.Settings.ServerId, server.Settings.ServerName, server.Settings.GamePort, status)
        ];
    }

    JsonObject Entry(int id, string name, int port, int status) => new()
    {
        ["boNo"] = id,
        ["serverName"] = name,
        ["ip1"] = server.Settings.Address,
        ["port1"] = port.ToString(),
        ["ip2"] = "",
        ["port2"] = "0",
        ["status"] = status,
        ["recommend"] = 1,
        ["serverId"] = id.ToString()
    };

    static JsonObject Notice() => new()
    {
        ["content"] = "",
        ["endDeclare"] = "",
        ["flag"] = false,
        ["reason"] = "",
        ["title"] = ""
    };

    /// <summary>
    /// An account that is not found gives an empty array rather than an error.
    /// </summary>
    JsonArray Roles(string? account) => new(
        (server.Accounts.Find(account ?? "")?.Characters ?? []).Select(JsonNode (character) => new JsonObject
        {
            ["serverId"] = server.Settings.ServerId,
            ["name"] = character.Name,
            ["level"] = character.Level,
            ["model"] = character.Model
        }).ToArray());

    /// <summary>Returns the file at this path, or null if it is not in the patch folder.</summary>
    string? FindPatch(string path)
    {
        const string start = "/patch/";
        if (server.Settings.PatchFolder == null || !path.StartsWith(start))
            return null;
        // Decoded before the path is resolved, so that an escaped ".." takes part in the folder
        // check below.
        var wanted = Uri.UnescapeDataString(path[start.Length..]);
        // GetFullPath throws an exception for a null character. Returning null here gives "not
        // found" instead.
        if (wanted.Contains('\0'))
            return null;
        // The separator at the end keeps out sibling folders. With the root /srv/patch/, a request
        // for ..%2Fpatch2%2Fa resolves to /srv/patch2/a, which would pass a comparison with
        // /srv/patch but fails this one. Combine returns an absolute path unchanged, and the same
        // comparison rejects it if it lies elsewhere.
        var root = Path.GetFullPath(server.Settings.PatchFolder) + Path.DirectorySeparatorChar;
        var file = Path.GetFullPath(Path.Combine(root, wanted));
        return file.StartsWith(root, StringComparison.Ordinal) && File.Exists(file) ? file : null;
    }

    internal static Task Send(HttpListenerResponse response, byte[] body, string type, HttpStatusCode status = HttpStatusCode.OK) =>
        Send(response, () => new MemoryStream(body), type, status);

    /// <summary>
    /// Takes a function instead of a stream so that opening happens inside the try block. A file
    /// that cannot be opened then ends in the log and an aborted response, not in an exception that
    /// nobody observes.
    /// </summary>
    static async Task Send(HttpListenerResponse response, Func<Stream> open, string type, HttpStatusCode status = HttpStatusCode.OK)
    {
        try
        {
            await using var body = open();
            response.StatusCode = (int)status;
            response.ContentType = type;
            // Must be set before the first byte is copied, because the headers go out with it. The
            // stream therefore has to know its length.
            response.ContentLength64 = body.Length;
            await body.CopyToAsync(response.OutputStream);
            response.Close();
        }
        catch (Exception e)
        {
            ServerLog.Info($"A web response was not sent completely: {e.Message}");
            response.Abort(); // Otherwise the socket would stay open.
        }
    }
}
