using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace TvSdk;

/// <summary>Uploads the event log every ten seconds on a separate thread.</summary>
public static class UploadTask
{
    const int Interval = 10000;

    /// <summary>Guards the event records, because the game adds new ones while they are being sent.</summary>
    static readonly Lock records = new();

    /// <summary>Allows only one upload at a time. The final one runs on the main thread, and could otherwise overlap with one started by the timer.</summary>
    static readonly Lock round = new();

    static System.Timers.Timer? timer;
    static TvUserInfo? user;
    static List<string> gameEvent = [];

    static UploadTask() => GameStatics.EndWithGame(static () =>
    {
        timer?.Dispose();
        (timer, user, gameEvent) = (null, null, []);
    });

    public static void TaskInit(TvUserInfo info, List<string> events)
    {
        lock (records) (user, gameEvent) = (info, events);
    }

    /// <summary>
    /// Adds a record. After <see cref="TaskInit"/> has been called, do not add records to its list directly, because only this method locks the list.
    /// </summary>
    public static void AddGameEvent(string record)
    {
        lock (records) gameEvent.Add(record);
    }

    public static void TaskStart()
    {
        if (!WindowsSDKConfig.Has(WindowsSDKConfig.ForUpload)) return;
        timer?.Dispose();
        timer = new System.Timers.Timer(Interval) { Enabled = true };
        timer.Elapsed += static (_, _) => Run();
        TVLog.Log("upload task start");
    }

    public static void TaskStop()
    {
        if (timer is { Enabled: true })
        {
            timer.Enabled = false;
            TVLog.Log("upload task stop");
        }
        if (WindowsSDKConfig.Has(WindowsSDKConfig.ForUpload)) Try(SendLogs);
    }

    public static void Run() => Try(static () =>
    {
        if (user is { GameUid.Length: > 0 } player)
            ZelkLogger.WriteLog(ZelkLogger.OnlineLog(player.ServerId.Length == 0 ? "null" : player.ServerId, player.GameUid), ZelkConfig.ONLINE);
        SendLogs();
    });

    /// <summary>Logs file errors, which the timer would otherwise swallow.</summary>
    static void Try(Action step)
    {
        lock (round)
            try
            {
                step();
            }
            catch (Exception e) when (FileFault.Is(e))
            {
                TVLog.LogError("上傳日志失敗" + e.Message);
            }
    }

    static void SendLogs()
    {
        string[] events;
        lock (records) events = [.. gameEvent];
        if (events.Length > 0) ZelkLogger.WriteLog(events, ZelkConfig.GAME_EVENT);
        if (ZelkLogger.GetFilesCount() == 0) return;
        var archive = string.Create(CultureInfo.InvariantCulture,
            $"{WindowsSDKConfig.PROJECT_NAME}_{GameConfig.APP_KEY}_{DateTime.Now:yyyyMMddHHmmss}_{WindowsSDKConfig.SDK_VERSION}.zip");
        if (!Pack(archive)) return;
        if (!Post(archive))
        {
            File.Delete(ZelkConfig.LOG_PATH + archive);
            return;
        }
        Directory.CreateDirectory(ZelkConfig.BACKUP_PATH);
        File.Move(ZelkConfig.LOG_PATH + archive, ZelkConfig.BACKUP_PATH + archive, overwrite: true);
        // Remove only what was sent, because more events may have been added since.
        lock (records) gameEvent.RemoveRange(0, Math.Min(events.Length, gameEvent.Count));
    }

    static bool Pack(string archive)
    {
        try
        {
            using var zip = ZipFile.Open(ZelkConfig.LOG_PATH + archive, ZipArchiveMode.Create, Encoding.UTF8);
            foreach (var file in Directory.GetFiles(ZelkConfig.LOG_PATH, "*.log")) zip.CreateEntryFromFile(file, Path.GetFileName(file));
            return true;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            TVLog.LogError($"{archive}壓縮錯誤\n{e.Message}");
            return false;
        }
    }

    static bool Post(string archive)
    {
        var reply = "";
        try
        {
            reply = UploadFile.PostLogFile(WindowsSDKConfig.POST_FILE_URL, archive);
            if (JsonText.Read(reply)?["success"] is JsonValue success && success.TryGetValue(out bool isTaken) && isTaken) return true;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or JsonException or InvalidOperationException || FileFault.Is(e))
        {
            TVLog.LogError(e.Message);
        }
        TVLog.LogError("上傳日志失敗" + WindowsUtils.ForLog(reply));
        return false;
    }
}

/// <summary>Uploads an archive as a form, in the exact layout that the service expects.</summary>
public static class UploadFile
{
    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(10) };

    /// <summary>Returns the text of the reply.</summary>
    public static string PostLogFile(string url, string zipFileName)
    {
        var boundary = Guid.NewGuid().ToString();
        string[] head =
        [
            "--" + boundary, "Content-Disposition: form-data; name=\"project\"", "Content-Type: text/plain; charset=UTF-8", "Content-Transfer-Encoding: 8bit", "",
            WindowsSDKConfig.PROJECT_NAME,
            "--" + boundary, $"Content-Disposition: form-data; name=\"file\"; filename=\"{zipFileName}\"", "Content-Type: application/zip; charset=UTF-8", "", "",
        ];
        byte[] body = [.. Encoding.UTF8.GetBytes(string.Join("\r\n", head)), .. File.ReadAllBytes(ZelkConfig.LOG_PATH + zipFileName),
            .. Encoding.UTF8.GetBytes($"\r\n--{boundary}--\r\n")];
        using var request = new HttpRequestMessage(HttpMethod.Post, url) { Content = new ByteArrayContent(body) };
        request.Content.Headers.TryAddWithoutValidation("Content-Type", $"multipart/form-data;charset=utf-8;boundary={boundary}");
        using var answer = client.Send(request);
        if (answer.StatusCode != System.Net.HttpStatusCode.OK)
            return WindowsUtils.Json(new JsonObject { ["message"] = answer.ReasonPhrase, ["success"] = false });
        using var text = new StreamReader(answer.Content.ReadAsStream(), Encoding.UTF8);
        return text.ReadToEnd();
    }
}
