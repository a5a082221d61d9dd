using System.Globalization;
using Engine;

namespace TvSdk;

/// <summary>The folders and file names of the event log, which is stored locally until it is sent.</summary>
public static class ZelkConfig
{
    public const string LOG_VERSION = "v2.1";
    public const int TIMER_INTERVAL = 60000;

    public const string ACTIVE = "active.log", REGISTER_BUT = "registerbut.log", REGISTER = "register.log", LOGIN_BUT = "loginbut.log", LOGIN = "login.log",
        ONLINE = "online.log", RECHARGE_BUT = "rechargebut.log", START = "start.log", SDK_START = "sdkstart.log", GAME_EVENT = "gameevent_new.log";

    public static string APP_PATH => Folders.Persistent;
    public static string LOG_PATH => APP_PATH + "/zelklog/";
    public static string BACKUP_PATH => APP_PATH + "/zelklogbak/";

    /// <summary>The path of a file that exists once the first start has been recorded.</summary>
    public static string ACTIVE_MARK => APP_PATH + "/active";
}

/// <summary>Builds and writes the records of the event log.</summary>
public static class ZelkLogger
{
    /// <summary>Separates the fields of a record.</summary>
    public const string c = "\u0001";
    const string None = "null";

    static readonly string macAddress = WindowsUtils.GetMacAddress();

    static string Now => DateTime.Now.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
    static string screen => string.Create(CultureInfo.InvariantCulture, $"{GameWindow.Width}*{GameWindow.Height}");
    static string memoryTotal => Device.Memory.ToString(CultureInfo.InvariantCulture);

    static string Record(params string[] fields) => string.Join(c, fields);

    static string[] BaseFileContent() =>
    [
        Now, macAddress, GameConfig.ZELK_CHANNEL_ID, ClientGameInfo.version.Length == 0 ? None : ClientGameInfo.version, "PC", Device.SystemText, Device.Model, screen,
        WindowsUtils.GetNetWorkType(), "0",
    ];

    public static string ActiveLog() => Record([.. BaseFileContent(), "1001", ZelkConfig.LOG_VERSION]);
    public static string RegisterButLog() => Record([.. BaseFileContent(), "1015", ZelkConfig.LOG_VERSION]);
    public static string RegisterLog(string userId) => Record([.. BaseFileContent(), userId, "1045", ZelkConfig.LOG_VERSION]);
    public static string LoginButLog() => Record([.. BaseFileContent(), "2015", ZelkConfig.LOG_VERSION]);
    public static string LoginLog(string userId, string serverId) => Record([.. BaseFileContent(), userId, serverId, userId, "2060", ZelkConfig.LOG_VERSION]);

    public static string OnlineLog(string serverId, string userId) =>
        Record([.. BaseFileContent(), serverId, userId, "9950", ZelkConfig.LOG_VERSION, Device.Name, None, None, memoryTotal, None]);

    public static string RechargeButLog(string serverId, string level, string userId, string roldId) =>
        Record([.. BaseFileContent(), serverId, level, userId, roldId, "5005", ZelkConfig.LOG_VERSION]);

    public static string StartLog() => Record([.. BaseFileContent(), "1000", ZelkConfig.LOG_VERSION, None]);
    public static string SdkStartLog() => Record([.. BaseFileContent(), "1003", ZelkConfig.LOG_VERSION, None]);

    public static string GameEventNewLog(string userId, string eventCode) => Record(Now, GameConfig.APP_KEY, WindowsSDKConfig.SDK_VERSION, Device.SystemText,
        GameConfig.ZELK_CHANNEL_ID, macAddress, userId, ClientGameInfo.version, "_" + eventCode, Device.Name, None, None, memoryTotal, None);

    public static void WriteLog(string line, string fileName) => WriteLog([line], fileName);

    /// <summary>Writes records to a file. The first start of an installation is only recorded once.</summary>
    public static void WriteLog(string[] lines, string fileName)
    {
        Directory.CreateDirectory(ZelkConfig.LOG_PATH);
        var isFirstStart = fileName == ZelkConfig.ACTIVE;
        if (isFirstStart && File.Exists(ZelkConfig.ACTIVE_MARK)) return;
        File.WriteAllLines(ZelkConfig.LOG_PATH + fileName, lines);
        if (isFirstStart) File.WriteAllLines(ZelkConfig.ACTIVE_MARK, [DateTime.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture)]);
    }

    public static int GetFilesCount() => Directory.Exists(ZelkConfig.LOG_PATH) ? Directory.GetFiles(ZelkConfig.LOG_PATH, "*.log").Length : 0;

    public static void DeleteLog()
    {
        try
        {
            foreach (var file in Directory.GetFiles(ZelkConfig.LOG_PATH)) File.Delete(file);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            TVLog.LogError("刪除文件錯誤\n" + e.Message);
        }
    }
}
