/*
 * Splits each photo request into a part answered at once and a part that waits for its body. Take
 * answers GET, DELETE and refusals directly, while an accepted POST is read by a background task
 * and put in a queue. The owner then empties that queue with TakeArrived and passes each entry to
 * Answer, so the board and the players are only touched from the caller's side and never from the
 * reading task. The queue and the counter of open requests are the state that both sides share.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Server.Social;

namespace Server.Http;

/// <summary>
/// The web pages for players' photos. <c>/photos</c> stores, returns and deletes images, and <c>/feed</c> lists them with their captions. Every
/// change requires the token of the player's login.
/// </summary>
sealed class PhotoPages(GameServer server)
{
    const string Pictures = "/photos/", Feed = "/feed";
    /// <summary>
    /// The second number limits the body of a feed request and also decides which of the two time
    /// limits applies to a body.
    /// </summary>
    const int MaxAtOnce = 20, MaxQuestionBytes = 4096;

    /// <summary>How long a request may take to arrive. Short ones get less time so that slow senders do not block others.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(20), patienceWithWords = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Photos lie in a folder beside the data file. Without a data file, the board gets null
    /// instead of a folder.
    /// </summary>
    readonly PhotoBoard board = new(server.Settings.DataFile is { } file ? Path.Combine(Path.GetDirectoryName(Path.GetFullPath(file))!, "photos") : null);

    /// <summary>Requests that have been received completely.</summary>
    readonly ConcurrentQueue<(HttpListenerContext Context, byte[] Body)> arrived = new();
    /// <summary>
    /// Counts bodies being read plus those waiting in the queue. Background tasks change it too,
    /// hence the interlocked access.
    /// </summary>
    int underway;

    /// <summary>Handles the request, or returns false if it is for another page.</summary>
    public bool Take(HttpListenerContext context)
    {
        var path = context.Request.Url?.AbsolutePath ?? "";
        var isPicture = path.StartsWith(Pictures, StringComparison.Ordinal);
        if (!isPicture && path != Feed)
            return false;
        switch (context.Request.HttpMethod)
        {
            case "GET" when isPicture:
                Give(context, path[Pictures.Length..]);
                break;
            case "DELETE" when isPicture:
                Delete(context, path[Pictures.Length..]);
                break;
            // The token is checked before a photo's body is read, so a stranger cannot occupy a
            // place with a large upload. A feed request passes without one, because listing needs
            // no login.
            case "POST" when !isPicture || Asker(context) != null:
                Receive(context, isPicture ? PhotoBoard.MaxBytes : MaxQuestionBytes);
                break;
            case "POST":
                Refuse(context, HttpStatusCode.Unauthorized);
                break;
            default:
                Refuse(context, HttpStatusCode.MethodNotAllowed);
                break;
        }
        return true;
    }

    /// <summary>Returns the next request that has been received completely, or null if there is none.</summary>
    public (HttpListenerContext Context, byte[] Body)? TakeArrived()
    {
        if (!arrived.TryDequeue(out var request))
            return null;
        // The place is freed only here, not when reading ends, so bodies that wait in the queue
        // still count towards the limit.
        Interlocked.Decrement(ref underway);
        return request;
    }

    public void Answer(HttpListenerContext context, byte[] body)
    {
        if (context.Request.Url!.AbsolutePath == Feed)
            AnswerFeed(context, body);
        else
            Keep(context, body);
    }

    /// <summary>
    /// Returns the player whose token is in the request, or null if the header is missing, has
    /// another scheme or matches no current session.
    /// </summary>
    Player? Asker(HttpListenerContext context)
    {
        const string scheme = "Bearer ";
        return context.Request.Headers["Authorization"] is { } proof && proof.StartsWith(scheme, StringComparison.Ordinal) ? server.FindToken(proof[scheme.Length..]) : null;
    }

    void Give(HttpListenerContext context, string name)
    {
        if (board.Find(name) is { } photo && board.Picture(photo) is { } picture)
            _ = WebSite.Send(context.Response, picture, "image/jpeg");
        else
            Refuse(context, HttpStatusCode.NotFound);
    }

    void Delete(HttpListenerContext context, string name)
    {
        // The photo is looked up first, so an unknown name gives "not found" even without a token.
        // A missing login yields a null name, which differs from the owner's and is refused like a
        // wrong one.
        if (board.Find(name) is not { } photo)
            Refuse(context, HttpStatusCode.NotFound);
        else if (Asker(context)?.Account.Name != photo.Account)
            Refuse(context, HttpStatusCode.Forbidden);
        else
        {
            board.Remove(photo);
            _ = WebSite.Send(context.Response, [], "text/plain");
        }
    }

    /// <summary>Receives the request's body in the background.</summary>
    void Receive(HttpListenerContext context, int most)
    {
        // The length is -1 if the request does not state it, for example with chunked transfer.
        // That passes the first check and is caught by the second, so Read always gets a length
        // from 0 to the limit.
        if (context.Request.ContentLength64 is var length && length > most)
            Refuse(context, HttpStatusCode.RequestEntityTooLarge);
        else if (length < 0)
            Refuse(context, HttpStatusCode.LengthRequired);
        else if (Volatile.Read(ref underway) >= MaxAtOnce)
            Refuse(context, HttpStatusCode.ServiceUnavailable);
        else
        {
            // Counted before reading starts, because Read can finish or fail at once and the count
            // must not drop first.
            Interlocked.Increment(ref underway);
            _ = Read(context, (int)length);
        }
    }

    async Task Read(HttpListenerContext context, int length)
    {
        try
        {
            var body = new byte[length];
            // A body of 4096 bytes gets 2 seconds and one of 4097 gets 20, whichever page it is
            // for. If the sender stops early, ReadExactlyAsync throws an EndOfStreamException,
            // which is an IOException. A timeout only ends the waiting; the abort below ends the
            // transfer itself.
            await context.Request.InputStream.ReadExactlyAsync(body).AsTask().WaitAsync(length > MaxQuestionBytes ? patience : patienceWithWords);
            arrived.Enqueue((context, body));
        }
        catch (Exception e) when (e is HttpListenerException or IOException or ObjectDisposedException or TimeoutException)
        {
            // A failed request never enters the queue, so TakeArrived cannot free its place.
            Interlocked.Decrement(ref underway);
            ServerLog.Info($"A web request was not received completely: {e.Message}");
            context.Response.Abort();
        }
    }

    void Keep(HttpListenerContext context, byte[] jpeg)
    {
        // Checked again, because the player may have left while the body was arriving.
        if (Asker(context) is not { } player)
            Refuse(context, HttpStatusCode.Unauthorized);
        else if (board.Add(player.Account, player.Character?.Name ?? player.Account.Name, jpeg) is { } name)
            _ = WebSite.Send(context.Response, Encoding.UTF8.GetBytes(name), "text/plain");
        else
            Refuse(context, HttpStatusCode.UnsupportedMediaType);
    }

    void AnswerFeed(HttpListenerContext context, byte[] question)
    {
        var asker = Asker(context);
        // The order matters: "list" works for everyone, and "show" needs a login. Without one,
        // "show" falls through to the default case and gets 401, while an unknown action from a
        // logged-in player gets 400.
        switch (Parse(question))
        {
            case { } words when Text(words, "action") == "list":
                Send(context, new JsonObject { ["photos"] = new JsonArray([.. board.Shown.Select(photo => Describe(photo, asker))]) });
                break;
            case { } words when Text(words, "action") == "show" && asker != null:
                Send(context, new JsonObject { ["shown"] = board.Show(asker.Account, Text(words, "photo"), Text(words, "text")) });
                break;
            case null:
                Refuse(context, HttpStatusCode.BadRequest);
                break;
            default:
                Refuse(context, asker == null ? HttpStatusCode.Unauthorized : HttpStatusCode.BadRequest);
                break;
        }
    }

    static JsonNode Describe(PhotoBoard.Photo photo, Player? asker) => new JsonObject
    {
        ["photo"] = photo.Name, ["author"] = photo.Author, ["text"] = photo.Text, ["time"] = photo.Time, ["own"] = photo.Account == asker?.Account.Name
    };

    /// <summary>
    /// Returns null for malformed JSON, for duplicate keys and for valid JSON that is not an
    /// object, such as an array.
    /// </summary>
    static JsonObject? Parse(byte[] body)
    {
        try
        {
            return JsonNode.Parse(body, documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false }) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// A missing key and a value that is not a string, such as a number, both give null.
    /// </summary>
    static string? Text(JsonObject words, string key) => words[key] is JsonValue value && value.TryGetValue(out string? text) ? text : null;

    static void Send(HttpListenerContext context, JsonObject answer) =>
        _ = WebSite.Send(context.Response, Encoding.UTF8.GetBytes(answer.ToJsonString(WebSite.Format)), "application/json; charset=utf-8");

    static void Refuse(HttpListenerContext context, HttpStatusCode why) => WebSite.Refuse(context, why);
}
