using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace TvSdk;

/// <summary>Shared functions for requests to the desktop services, such as signatures, device details and results.</summary>
public static class WindowsUtils
{
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static Dictionary<string, string> SetGatewayHeader(string data) => new()
    {
        ["app_key"] = GameConfig.APP_KEY, ["channel_id"] = ClientGameInfo.channelId, ["tag"] = CreateTag(), ["sign"] = CreateSign(data),
        ["clientVersion"] = ClientGameInfo.version, ["debug"] = "True", ["media_channel_id"] = GameConfig.ZELK_CHANNEL_ID,
    };

    public static string CreateTag() => Random.Shared.Next(100000, 9999999).ToString(CultureInfo.InvariantCulture);
    public static string CreateSign(string data) => Md5_16(GameConfig.APP_KEY + GameConfig.APP_SECRET + data);

    /// <summary>Returns the middle 16 characters of the MD5 hash.</summary>
    public static string Md5_16(string? text) => string.IsNullOrEmpty(text) ? "" : Md5_32(text)[8..24];
    public static string Md5_32(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public static string GetCallbackResultString(int state_code, string data, string message) => GetCallbackResultString(state_code, JsonValue.Create(data), message);

    public static string GetCallbackResultString(int state_code, JsonNode? data, string message) =>
        Json(new JsonObject { ["state_code"] = state_code, ["message"] = message, ["data"] = data?.DeepClone() });

    internal static string Json(JsonObject value) => value.ToJsonString(plain);

    public static string GetMacAddress()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces().Select(static card => card.GetPhysicalAddress().GetAddressBytes())
                .FirstOrDefault(static address => address.Length > 0)
                is { } bytes ? BitConverter.ToString(bytes).Replace('-', ':') : "";
        }
        catch (NetworkInformationException)
        {
            return "";
        }
    }

    public static string GetIP() =>
        Array.Find(Dns.GetHostAddresses(Dns.GetHostName()), static address => address.AddressFamily == AddressFamily.InterNetwork)?.ToString()
        ?? throw new InvalidOperationException("No network adapters with an IPv4 address in the system!");

    public static string GetNetWorkType() => Device.Network switch { Reachability.Carrier => "mobile", Reachability.Local => "normal", _ => "notreachable" };
    public static string GetGateWayUrl() => WindowsSDKConfig.T_GATEWAY;
    public static string GetLoginQRUrl() => WindowsSDKConfig.QR_LOGIN_URL;

    /// <summary>Returns the encrypted data by which the account service identifies the player.</summary>
    public static string GetValidateInfo(string uid, string token) => DesEncryption.DesEncrypt(Json(new JsonObject
    {
        ["uid"] = uid, ["system"] = "pc", ["gamechannel"] = GameConfig.ZELK_CHANNEL_ID, ["token"] = token, ["sdkversion"] = WindowsSDKConfig.SDK_VERSION, ["isdebug"] = "True",
        ["type"] = "o", ["userip"] = GetIP(), ["deviceid"] = GetMacAddress(),
    }));

    /// <summary>Returns a reply for the log, shortened and with secrets masked.</summary>
    internal static string ForLog(string answer)
    {
        const int most = 200;
        var text = SDKCallback.Masked(answer);
        return text.Length > most ? text[..most] + "…" : text;
    }

    internal static void Send(int code, JsonNode? data, string message)
    {
        if (ResultCallback.Instance.Lives(out var game)) game.onCommonResult(GetCallbackResultString(code, data, message));
    }

    /// <summary>Returns the component on the object that all services share, and adds it if it is missing.</summary>
    internal static T OnSharedObject<T>() where T : Component, new()
    {
        ResultCallback.InitCallback();
        var shared = ResultCallback.Instance!.Object;
        return shared.Get<T>().Lives(out var present) ? present : shared.Add<T>();
    }
}

/// <summary>DES encryption, the only kind that the account service accepts.</summary>
public static class DesEncryption
{
    public static string DesEncrypt(string text)
    {
        using var cipher = DES.Create();
        cipher.Key = Encoding.UTF8.GetBytes(WindowsSDKConfig.DES_KEY);
        return byteToHexStr(cipher.EncryptEcb(Encoding.UTF8.GetBytes(text), PaddingMode.PKCS7)).ToLowerInvariant();
    }

    public static string byteToHexStr(byte[]? bytes) => bytes is null ? "" : Convert.ToHexString(bytes);
}

/// <summary>Writes log lines with a timestamp.</summary>
public static class TVLog
{
    static string Stamped(string text) => string.Create(CultureInfo.InvariantCulture, $" {DateTime.Now:yyyy-MM-dd HH:mm:ss} {text}");

    public static void Log(string text) => Engine.Log.Info(Stamped(text));
    public static void LogWarning(string text) => Engine.Log.Warning(Stamped(text));
    public static void LogError(string text) => Engine.Log.Error(Stamped(text));
    public static void DebugLog(string text) { }
}
