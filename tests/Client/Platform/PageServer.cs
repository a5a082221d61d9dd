using System.Net;
using System.Net.Sockets;
using System.Text;

/// <summary>A web server for tests. It responds on other threads, and records "METHOD path" and the body of each request.</summary>
sealed class PageServer : IDisposable
{
    readonly HttpListener listener;
    readonly List<(string Line, string Body)> requests = [];

    public PageServer(Action<HttpListenerContext, string> answer)
    {
        (listener, Address) = Listen();
        _ = Task.Run(async () =>
        {
            while (listener.IsListening)
                try
                {
                    var context = await listener.GetContextAsync();
                    using var reader = new StreamReader(context.Request.InputStream, Encoding.Latin1);
                    var body = await reader.ReadToEndAsync();
                    lock (requests) requests.Add(($"{context.Request.HttpMethod} {context.Request.Url!.PathAndQuery}", body));
                    answer(context, body);
                }
                catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException)
                {
                }
        });
    }

    /// <summary>Returns a server that sends the given responses in turn and then repeats the last one.</summary>
    public static PageServer Saying(params string[] answers)
    {
        var next = 0;
        return new PageServer((context, _) => Send(context, Encoding.UTF8.GetBytes(answers[Math.Min(next++, answers.Length - 1)])));
    }

    public string Address { get; }

    public (string Line, string Body)[] Requests
    {
        get
        {
            lock (requests) return [.. requests];
        }
    }

    public static void Send(HttpListenerContext context, byte[] body, int status = 200)
    {
        context.Response.StatusCode = status;
        context.Response.ContentLength64 = body.Length;
        if (context.Request.HttpMethod != "HEAD") context.Response.OutputStream.Write(body);
        context.Response.Close();
    }

    /// <summary>Opens a listener on a free port. Tries again if another process takes the port first.</summary>
    static (HttpListener, string) Listen()
    {
        for (var tries = 20; ; tries--)
        {
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            var address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}";
            probe.Stop();
            var listener = new HttpListener();
            listener.Prefixes.Add(address + "/");
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (tries > 0)
            {
            }
        }
    }

    public void Dispose() => listener.Close();
}
