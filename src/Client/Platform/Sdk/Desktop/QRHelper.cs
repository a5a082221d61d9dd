using System.Collections;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace TvSdk;

public enum QRType { Login = 0, Pay = 1 }

/// <summary>The addresses, result codes and messages for one login or payment by QR code.</summary>
public class QRModel(QRType qr)
{
    readonly bool isLogin = qr == QRType.Login;

    public QRType qr { get; } = qr;
    /// <summary>The status of the payment, which is sent with each status request.</summary>
    public int step { get; set; } = 1;
    /// <summary>The ID of the QR code or order.</summary>
    public string code { get; set; } = "";

    public string createUrl => isLogin ? WindowsUtils.GetLoginQRUrl() + WindowsSDKConfig.CREATE_LOGIN_QR : WindowsUtils.GetGateWayUrl() + WindowsSDKConfig.CREATE_ORDER_QR;
    public string checkUrl => isLogin ? WindowsUtils.GetLoginQRUrl() + WindowsSDKConfig.LOGIN_STATUS : WindowsUtils.GetGateWayUrl() + WindowsSDKConfig.ORDER_STATUS;

    public int success => isLogin ? ResultCode.LOGIN_SUCCESS : ResultCode.PAY_SUCCESS;
    public int error => isLogin ? ResultCode.LOGIN_QR_ERROR : ResultCode.PAY_QR_ERROR;
    public int waitScan => isLogin ? ResultCode.LOGIN_GET_QR_SUCCESS : ResultCode.PAY_GET_QR_SUCCESS;
    public int waitConfirm => isLogin ? ResultCode.LOGIN_SCANNED_OVER : ResultCode.PAY_SCANNED_OVER;
    public int confirmed => isLogin ? ResultCode.LOGIN_CONFIRMED : ResultCode.PAY_CONFIRMED;
    public int expired => isLogin ? ResultCode.LOGIN_SCAN_EXPIRED : ResultCode.PAY_SCAN_EXPIRED;

    public string success_msg => isLogin ? "登錄成功" : "支付成功";
    public string error_msg => isLogin ? "登錄失敗" : "支付失敗";
    public string waitScan_msg => isLogin ? "獲取登錄二維碼成功" : "獲取支付二維碼成功";
    public string waitConfirm_msg => isLogin ? "登錄掃碼成功，等待確認" : "支付掃碼成功，等待支付";
    public string confirmed_msg => isLogin ? "已確認登錄" : "已確認支付";
    public string expired_msg => "掃碼已過期，請關閉窗口重新打開";
}

/// <summary>Login and payment on a computer. The player scans a QR code with a phone, and the game polls the service until that is done.</summary>
public class QRHelper : Component
{
    static readonly Lock gate = new();

    public static QRHelper Instance
    {
        get
        {
            InitQRHelper();
            return WindowsUtils.OnSharedObject<QRHelper>();
        }
    }

    static void InitQRHelper()
    {
        lock (gate)
        {
            if (ResultCallback.Instance.Lives(out var shared) && shared.Get<QRHelper>() != null) return;
            TVLog.Log("init qrhelper start");
            WindowsUtils.OnSharedObject<QRHelper>();
            TVLog.Log("init qrhelper complete");
        }
    }

    public void Login()
    {
        if (WindowsSDKConfig.Has(WindowsSDKConfig.ForLogin)) StartTask(CreateLoginQR(new QRModel(QRType.Login)));
    }

    public void Pay(string user_id, string goods_id, string role_id, string role_name, string group_id, string group_name, string push_info)
    {
        if (string.IsNullOrEmpty(user_id) || string.IsNullOrEmpty(goods_id) || string.IsNullOrEmpty(role_id) || string.IsNullOrEmpty(group_id))
        {
            WindowsUtils.Send(ResultCode.PAY_FAILED, "", "支付參數錯誤");
            return;
        }
        if (!WindowsSDKConfig.Has(WindowsSDKConfig.ForGateway)) return;
        StartTask(CreatePayQR(new QRModel(QRType.Pay), user_id, new JsonObject
        {
            ["account_id"] = user_id, ["user_id"] = user_id, ["goods_id"] = goods_id, ["role_id"] = role_id, ["role_name"] = role_name, ["group_id"] = group_id,
            ["group_name"] = group_name, ["device_id"] = WindowsUtils.GetMacAddress(), ["push_info"] = push_info,
        }));
    }

    /// <summary>Cancels any login or payment in progress.</summary>
    public void Cancel() => StopAllTasks();

    IEnumerator CreateLoginQR(QRModel model)
    {
        using var request = new WebRequest("GET",
            $"{model.createUrl}?device={WindowsUtils.GetMacAddress()}&from=game_{GameConfig.APP_KEY}&action=login&retType=json");
        request.Send();
        yield return request;
        if (Read(model, request, "ret", "創建登錄信息錯誤", 5) is not { } reply) yield break;
        if (!Try(model, request, 6, () =>
        {
            (model.code, model.step) = (Text(reply, "qrcode"), 2);
            Report(model.waitScan, Text(reply, "qrimg"), model.waitScan_msg);
        })) yield break;
        yield return CheckLoginQR(model);
    }

    IEnumerator CheckLoginQR(QRModel model)
    {
        for (var goesOn = true; goesOn;)
        {
            using var request = new WebRequest("GET", $"{model.checkUrl}?code={model.code}");
            request.Send();
            yield return request;
            if (Read(model, request, "ret", "檢查登錄信息錯誤", 7) is not { } reply) yield break;
            if (!Try(model, request, 8, () => goesOn = HandleLogin(model, reply))) yield break;
        }
    }

    /// <summary>Handles the reply to a login check, and returns whether to keep polling.</summary>
    static bool HandleLogin(QRModel model, JsonObject reply)
    {
        model.code = reply["code"]?.ToString() ?? "";
        switch (reply["ret"]!.ToString())
        {
            case "polling":
                return true;
            case "scanned":
                Report(model.waitConfirm, "", model.waitConfirm_msg);
                return true;
            case "login":
                Report(model.confirmed, "", model.confirmed_msg);
                FinishLogin(model, reply);
                return false;
            case "expire":
                Report(model.expired, "", model.expired_msg);
                return false;
            default:
                Report(model.error, "", "返回參數錯誤");
                return false;
        }
    }

    static void FinishLogin(QRModel model, JsonObject reply)
    {
        var more = JsonText.Read(Text(reply, "ext")) as JsonObject ?? throw new FormatException("ext is not a JSON object");
        (ClientGameInfo.channelId, ClientGameInfo.version) = (Text(more, "channel"), Text(more, "version"));
        var who = WindowsUtils.GetValidateInfo(Text(reply, "tvid"), Text(reply, "tvsid"));
        Report(model.success, new JsonObject { ["validateInfo"] = who, ["channel_id"] = ClientGameInfo.channelId, ["opcode"] = "10001" }, model.success_msg);
    }

    IEnumerator CreatePayQR(QRModel model, string user, JsonObject order)
    {
        using var request = Post(model.createUrl, order);
        yield return request;
        if (Read(model, request, "status", "創建訂單錯誤", 1) is not { } reply) yield break;
        if (!Try(model, request, 2, () =>
        {
            (model.code, model.step) = (Text(reply, "sn"), 0);
            Report(model.waitScan, Text(reply, "data"), model.waitScan_msg);
        })) yield break;
        yield return CheckPayQR(model, user);
    }

    IEnumerator CheckPayQR(QRModel model, string user)
    {
        for (var goesOn = true; goesOn;)
        {
            using var request = Post(model.checkUrl, new JsonObject
            {
                ["account_id"] = user, ["user_id"] = user, ["sn"] = model.code, ["device_id"] = WindowsUtils.GetMacAddress(), ["status"] = model.step,
            });
            yield return request;
            if (Read(model, request, "status", "檢查訂單錯誤", 3) is not { } reply) yield break;
            if (!Try(model, request, 4, () => goesOn = HandlePayment(model, reply))) yield break;
        }
    }

    static bool HandlePayment(QRModel model, JsonObject reply)
    {
        (model.code, model.step) = (Text(reply, "sn"), reply["status"]!.GetValue<int>());
        switch (model.step)
        {
            case 0:
                return true;
            case 1:
                Report(model.waitConfirm, "", model.waitConfirm_msg);
                return true;
            case 2:
                Report(model.confirmed, "", model.confirmed_msg);
                return false;
            case -2:
                Report(model.expired, "", model.expired_msg);
                return false;
            default:
                Report(model.error, "", "返回參數錯誤");
                return false;
        }
    }

    static WebRequest Post(string url, JsonObject body)
    {
        var text = WindowsUtils.Json(body);
        var request = new WebRequest("POST", url, Encoding.UTF8.GetBytes(text));
        foreach (var (name, value) in WindowsUtils.SetGatewayHeader(text)) request.SetHeader(name, value);
        request.SetHeader("Content-Type", "application/json");
        request.Send();
        return request;
    }

    static void Report(int code, JsonNode? data, string message) => WindowsUtils.Send(code, data, message);
    static string Text(JsonObject reply, string key) => reply[key]?.ToString() ?? throw new FormatException($"There is no {key}");

    /// <summary>Returns the reply. If the request failed or the reply lacks the given key, reports an error and returns null.</summary>
    /// <param name="number">
    /// The number in the error message if the key is missing, by which the service's support team identifies the error. If the reply cannot be read,
    /// the message contains the next number.
    /// </param>
    static JsonObject? Read(QRModel model, WebRequest request, string key, string failure, int number)
    {
        if (request.Error.Length > 0)
        {
            LogFailure(model, request, request.Error);
            Report(model.error, request.Error, failure);
            return null;
        }
        JsonObject? reply = null;
        if (!Try(model, request, number + 1, () => reply = JsonText.Read(request.Text) as JsonObject ?? throw new FormatException("The reply is not a JSON object."))) return null;
        if (reply![key] is not null) return reply;
        Report(model.error, "", $"返回信息錯誤-{number}");
        return null;
    }

    static bool Try(QRModel model, WebRequest request, int number, Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException or System.Net.Sockets.SocketException
            or System.Security.Cryptography.CryptographicException)
        {
            LogFailure(model, request, e.Message);
            Report(model.error, e.Message, $"返回信息錯誤-{number}");
            return false;
        }
    }

    static void LogFailure(QRModel model, WebRequest request, string error)
    {
        var flow = model.qr == QRType.Login ? "login" : "pay";
        TVLog.LogError($"{flow} qr error:{error}");
        TVLog.LogError($"{flow} qr error info:{WindowsUtils.ForLog(request.Text)}");
    }
}
