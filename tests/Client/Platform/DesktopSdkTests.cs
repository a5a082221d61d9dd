/*
 * Runs the desktop login, payment, goods list and event upload against a local page server that
 * plays back prepared answers. Configure points the platform settings at that server and has to
 * run before the call under test. Results come back as JSON through the PlatformGame callback,
 * where Receive stores the code and message, and Codes steps the game until enough of them have
 * arrived. The log is collected as well, to check that secrets stay out of it.
 */
using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using TvSdk;

/// <summary>Tests for the login, payment and event log of the desktop version, with a small local server.</summary>
public sealed class DesktopSdkTests : IDisposable
{
    readonly GameFixture world = new(start: false)
    {
        ExpectedErrors = ["login qr error", "上傳日志失敗", "gateway error", "the setting DesktopGateway is missing"],
    };
    readonly List<(int Code, string Message)> results = [];
    readonly List<string> log = [];

    public DesktopSdkTests()
    {
        PlatformGame.game().callback = Receive;
        Log.Received += Listen;
    }

    public void Dispose()
    {
        Log.Received -= Listen;
        world.Dispose();
    }

    void Listen(string text, string trace, LogKind kind) => log.Add(text);

    void Receive(string json)
    {
        var result = JsonNode.Parse(json)!;
        results.Add((result["state_code"]!.GetValue<int>(), result["message"]!.ToString()));
    }

    /// <summary>
    /// The gateway and the QR login share one address, so a single server sees the requests of
    /// both, while uploads go to a path below it.
    /// </summary>
    static void Configure(string address)
    {
        foreach (var (name, value) in ((string, string)[])[("DesktopGateway", address), ("DesktopQrLogin", address),
            ("DesktopUpload", address + "/up"), ("DesktopDesKey", "sharpkey"),
            ("DesktopAppKey", "1234567890123"), ("DesktopAppSecret", "topsecret"), ("DesktopLogChannel", "1000000001"), ("DesktopProject", "LAKE01")])
            PlatformSettings.Set(name, value);
    }

    /// <summary>
    /// The five extra steps give a surplus result time to arrive, so a comparison with the returned
    /// array also fails if too many are reported. Results add up over the whole test and are not
    /// cleared here.
    /// </summary>
    int[] Codes(int count)
    {
        Assert.True(world.StepUntil(() => results.Count >= count, 10000));
        world.Step(5);
        return [.. results.Select(static result => result.Code)];
    }

    const string Code = """{"ret": "ok", "qrcode": "c", "qrimg": "i"}""";

    /// <summary>
    /// Each answer leads to one code: the QR code gives 303, polling 304, scanned 305 and login
    /// 300. An expired code ends with 306, and an answer without a status, or one that is not JSON,
    /// ends with 307.
    /// </summary>
    [Theory]
    [InlineData(new[] { Code, """{"ret": "polling"}""", """{"ret": "scanned"}""",
        """{"ret": "login", "tvid": "1", "tvsid": "whisper", "ext": "{\"channel\": \"2001\", \"version\": \"9\"}"}""" }, new[] { 303, 304, 305, 300 })]
    [InlineData(new[] { Code, """{"ret": "expire"}""" }, new[] { 303, 306 })]
    [InlineData(new[] { Code, """{"tvsid": "whisper"}""" }, new[] { 303, 307 })]
    [InlineData(new[] { "whisper" }, new[] { 307 })]
    public void A_qr_code_login_reports_each_step(string[] answers, int[] codes)
    {
        using var server = PageServer.Saying(answers);
        Configure(server.Address);
        QRHelper.Instance.Login();
        Assert.Equal(codes, Codes(codes.Length));
        Assert.DoesNotContain(log, static line => line.Contains("whisper") || line.Contains("topsecret"));
    }

    [Fact]
    public void A_qr_code_payment_is_signed_and_tracked()
    {
        using var server = PageServer.Saying("""{"status": 0, "sn": "s", "data": "i"}""", """{"status": 1, "sn": "s"}""", """{"status": 2, "sn": "s"}""");
        QRHelper.Instance.Pay("u", "g", "r", "", "", "", "");
        QRHelper.Instance.Pay("u", "g", "r", "", "1", "", "");
        // The two calls made before Configure give a single 101 between them. It stays in the
        // list, which is why four codes are expected further down.
        Assert.Equal([101], Codes(1));
        Configure(server.Address);
        QRHelper.Instance.Pay("u", "g", "r", "", "1", "", "");
        Assert.Equal([101, 103, 104, 105], Codes(4));
        Assert.Equal("/trvn/order/qrcode/create.json", server.Requests[0].Line.Split(' ')[1]);
        // The first argument fills both account_id and user_id, and the fifth becomes group_id.
        Assert.StartsWith("""{"account_id":"u","user_id":"u","goods_id":"g","role_id":"r","role_name":"","group_id":"1",""", server.Requests[0].Body);
    }

    [Theory]
    [InlineData("[]", 800, "獲取成功")]
    [InlineData("nonsense", 801, "獲取失敗-1")]
    public void The_gateway_returns_the_goods_for_sale(string answer, int code, string message)
    {
        using var server = PageServer.Saying(answer);
        Configure(server.Address);
        GatewayHelper.Instance.GoodsData();
        // Called only to wait for the result; the line below also compares the message.
        Codes(1);
        Assert.Equal([(code, message)], results);
        Assert.Equal("", WindowsUtils.Md5_16(""));
        // The result is the middle half of the usual 32 digits: the MD5 of abc is
        // 900150983cd24fb0d6963f7d28e17f72, and the first and last eight digits are cut off.
        Assert.Equal("3cd24fb0d6963f7d", WindowsUtils.Md5_16("abc"));
    }

    [Theory]
    [InlineData("""{"success": true}""", 200, 1)]
    [InlineData("""{"success": true}""", 500, 2)]
    public void Events_are_kept_until_they_have_been_uploaded(string answer, int status, int left)
    {
        List<string> events = ["first"];
        using var server = new PageServer((context, _) =>
        {
            // Another event is added during the upload.
            UploadTask.AddGameEvent("second");
            PageServer.Send(context, Encoding.UTF8.GetBytes(answer), status);
        });
        Configure(server.Address);
        // The task works on this very list, so its count shows what is left. After status 200 only
        // the event added during the upload remains; after 500 both are kept for another try, even
        // though the body reports success.
        UploadTask.TaskInit(new TvUserInfo { GameUid = "Ann" }, events);
        UploadTask.Run();
        Assert.Equal(left, events.Count);
        Assert.Equal(status == 200, Directory.Exists(ZelkConfig.BACKUP_PATH));
        var body = Assert.Single(server.Requests).Body;
        Assert.Contains("Content-Transfer-Encoding: 8bit\r\n\r\nLAKE01\r\n--", body, StringComparison.Ordinal);
        // The marker is 34 characters long, so this is the first character of the archive. The
        // backward search in the next line finds the boundary that ends it.
        var start = body.IndexOf("application/zip; charset=UTF-8\r\n\r\n", StringComparison.Ordinal) + 34;
        var archive = body[start..body.LastIndexOf("\r\n--", body.Length - 5, StringComparison.Ordinal)];
        // Latin-1 maps each character from 0 to 255 to one byte, which restores the binary archive
        // from the body text. UTF-8 would corrupt it.
        using var zip = new ZipArchive(new MemoryStream(Encoding.Latin1.GetBytes(archive)));
        Assert.Equal(["gameevent_new.log", "online.log"], zip.Entries.Select(static entry => entry.Name).Order());
    }

    [Fact]
    public void The_first_start_is_recorded_once()
    {
        ZelkLogger.WriteLog(ZelkLogger.ActiveLog(), ZelkConfig.ACTIVE);
        Assert.Equal(12, File.ReadAllText(Folders.Persistent + "/zelklog/active.log").Split('\u0001').Length);
        // Deleting the log files must not make the next start count as the first one, so the
        // second write leaves no file behind.
        ZelkLogger.DeleteLog();
        ZelkLogger.WriteLog(ZelkLogger.ActiveLog(), ZelkConfig.ACTIVE);
        Assert.Equal(0, ZelkLogger.GetFilesCount());
    }
}
