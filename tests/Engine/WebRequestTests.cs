/*
 * Runs WebRequest against a real HttpListener on the loopback address and checks status, text,
 * headers and error phrases. The constructor starts the listener and its Serve loop, which picks
 * its behaviour from the request path: an echo of the request, an error status, silence, or a body
 * that never ends. Tests mostly pass a request to Finish, which sends it and steps the headless
 * engine until the request is done. Dispose closes the listener, which also ends the loop.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine;
using WebRequest = Engine.WebRequest;

namespace EngineTests;

public sealed class WebRequestTests : IDisposable
{
    readonly Headless run = Headless.Create();
    readonly HttpListener server = new();
    readonly string root;

    public WebRequestTests()
    {
        // The prefix needs a concrete port number. Binding to port 0 makes the system pick a free
        // one, and the probe releases it before the listener takes it.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            root = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        server.Prefixes.Add(root);
        server.Start();
        // The loop is not awaited because it runs until Dispose closes the listener.
        // GetContextAsync then throws, and Serve swallows that exception.
        _ = Serve();
    }

    public void Dispose()
    {
        server.Close();
        run.Dispose();
    }

    async Task Serve()
    {
        try
        {
            while (true)
            {
                var c = await server.GetContextAsync();
                // The response stays open without a single byte, so only the client's own time
                // limit can end the request.
                if (c.Request.Url!.AbsolutePath == "/slow") continue;
                if (c.Request.Url.AbsolutePath is "/drip" or "/flood")
                {
                    // Not awaited, so that the loop can accept further requests while the endless
                    // body is sent. A drip is 1 byte every 100 ms, a flood is blocks of 1 MiB
                    // without a pause.
                    _ = Pour(c.Response.OutputStream, c.Request.Url.AbsolutePath == "/drip" ? 1 : 1 << 20);
                    continue;
                }
                if (c.Request.Url.AbsolutePath == "/stuck")
                {
                    // Without the flush, the four bytes could stay in a buffer. The client must
                    // receive the start of an answer and then silence, unlike with /slow.
                    c.Response.OutputStream.Write("half"u8);
                    c.Response.OutputStream.Flush();
                    continue;
                }
                // A missing X-Our header and an empty body add nothing but leave their spaces, so
                // a plain GET of /page gives "GET /page" and two spaces.
                var text = $"{c.Request.HttpMethod} {c.Request.Url.AbsolutePath} {c.Request.Headers["X-Our"]} {await new StreamReader(c.Request.InputStream).ReadToEndAsync()}";
                c.Response.StatusCode = c.Request.Url.AbsolutePath switch { "/missing" => 404, "/broken" => 500, _ => 200 };
                c.Response.Headers["X-Answer"] = "yes";
                // An answer to HEAD must not have a body.
                if (c.Request.HttpMethod != "HEAD") c.Response.OutputStream.Write(Encoding.UTF8.GetBytes(text));
                c.Response.Close();
            }
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { }
    }

    /// <summary>Sends data until the client disconnects.</summary>
    static async Task Pour(Stream to, int bytes)
    {
        // A failed write is the only sign that the client has gone, so it is the normal end of the
        // endless loop below.
        try
        {
            for (var part = new byte[bytes]; ; await Task.Delay(bytes == 1 ? 100 : 0))
            {
                await to.WriteAsync(part);
                await to.FlushAsync();
            }
        }
        catch (Exception e) when (e is HttpListenerException or IOException or ObjectDisposedException) { }
    }

    WebRequest Finish(WebRequest request)
    {
        // Send must not complete the request on the spot, not even for a malformed address.
        // Callers can thus rely on Done being false until the engine has been stepped.
        request.Send();
        Assert.False(request.Done);
        Assert.True(run.StepUntil(() => request.Done, 2000));
        return request;
    }

    /// <summary>
    /// Answers with 404 and 500 still deliver their text and headers. The accented letter takes two
    /// bytes in UTF-8, so a wrong encoding in either direction would show.
    /// </summary>
    [Theory]
    [InlineData("GET", "page", "", 200, "GET /page yes ")]
    [InlineData("POST", "page", "bodý", 200, "POST /page yes bodý")]
    [InlineData("HEAD", "page", "", 200, "")]
    [InlineData("GET", "missing", "", 404, "GET /missing yes ")]
    [InlineData("GET", "broken", "", 500, "GET /broken yes ")]
    public void Responses_are_received(string method, string page, string body, int status, string text)
    {
        var request = new WebRequest(method, root + page, method == "POST" ? Encoding.UTF8.GetBytes(body) : null);
        request.SetHeader("X-Our", "yes");
        Finish(request);
        // The header is sent as X-Answer and looked up in lower case, so the lookup must ignore
        // case.
        Assert.Equal((status, text, "yes"), (request.Status, request.Text, request.Header("x-answer")));
        Assert.Equal((status >= 400, false, status == 200), (request.HttpError, request.NetworkError, request.Error.Length == 0));
        if (status == 404) Assert.Contains("not found", request.Error);
    }

    /// <summary>
    /// The numbers are TimeoutSeconds and SilenceSeconds. The drip case sends a byte every 100 ms
    /// and must still time out with a silence limit of 1 second, so a trickle does not count as
    /// activity. The flood has no limit set and must end because of its size.
    /// </summary>
    [Theory]
    [InlineData("slow", 1, 0, "time out")]
    [InlineData("stuck", 0, 1, "time out")]
    [InlineData("drip", 0, 1, "time out")]
    [InlineData("flood", 0, 0, "too large")]
    [InlineData("http://127.0.0.1:1/", 0, 0, "unreachable")]
    [InlineData("http://no-such-host.invalid/", 0, 0, "UnknownHostException")]
    [InlineData("htp:/:wrong", 0, 0, "MalformedURLException")]
    [InlineData("file:///no/such/file", 0, 0, "not found")]
    public void Errors_contain_the_phrases_that_callers_search_for(string address, int limit, int silence, string word)
    {
        // An address with a colon is used as it stands, and any other is a page of the test
        // server.
        var request = Finish(new WebRequest("GET", address.Contains(':') ? address : root + address) { TimeoutSeconds = limit, SilenceSeconds = silence });
        Assert.True(request.NetworkError && !request.HttpError);
        Assert.Contains(word, request.Error);
    }

    [Fact]
    public void Files_can_be_requested_and_streams_receive_the_data()
    {
        var path = Folders.Persistent + "/some.txt";
        File.WriteAllText(path, "from disk");
        Assert.Equal("from disk", Finish(new WebRequest("GET", "file://" + path)).Text);

        using var target = new MemoryStream();
        // With a Target, the data goes to the stream alone: Received counts the 11 bytes, while
        // Bytes stays empty.
        var request = Finish(new WebRequest("GET", root + "page") { Target = target });
        Assert.Equal("GET /page  ", Encoding.UTF8.GetString(target.ToArray()));
        Assert.Equal((11L, 0), (request.Received, request.Bytes.Length));
    }

    [Fact]
    public void A_cancelled_download_does_not_write_to_its_closed_stream()
    {
        // The request is disposed right after Send and before the stream, because nested using
        // statements end from the inside out.
        using (var target = new MemoryStream())
        using (var request = new WebRequest("GET", root + "stuck") { Target = target })
            request.Send();
        // These steps give late data a chance to reach the closed stream. An exception from that
        // would turn up among the engine's errors.
        for (var i = 0; i < 5; i++) run.Step();
        Assert.Empty(run.TakeErrors());
    }
}
