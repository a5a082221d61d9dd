using System.Collections;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace TvSdk;

/// <summary>Requests the items for sale and the login address from the desktop gateway.</summary>
public class GatewayHelper : Component
{
    const string Ios = "2001";
    static readonly Lock gate = new();

    public static GatewayHelper Instance
    {
        get
        {
            lock (gate)
            {
                TVLog.Log("init GatewayHelper start");
                var helper = WindowsUtils.OnSharedObject<GatewayHelper>();
                TVLog.Log("init GatewayHelper complete");
                return helper;
            }
        }
    }

    public void GoodsData() => StartTask(Gateway(WindowsSDKConfig.T_GATEWAY + WindowsSDKConfig.PRODUCT_LIST, ""));

    public void GetHost()
    {
        var query = string.Create(CultureInfo.InvariantCulture,
            $"app_version={ClientGameInfo.version}&time={DateTime.Now:yyyyMMddHHmmss}&os={(ClientGameInfo.channelId == Ios ? "ios" : "android")}");
        StartTask(Gateway($"{WindowsSDKConfig.T_GATEWAY}{WindowsSDKConfig.GET_HOST}?{query}", query));
    }

    public IEnumerator Gateway(string url, string data)
    {
        if (!WindowsSDKConfig.Has(WindowsSDKConfig.ForGateway)) yield break;
        var (success, error) = url.Contains(WindowsSDKConfig.GET_HOST, StringComparison.Ordinal)
            ? (ResultCode.HOST_SUCCESS, ResultCode.HOST_FAILED) : (ResultCode.GOODS_SUCCESS, ResultCode.GOODS_FAILED);
        using var request = new WebRequest("GET", url);
        foreach (var (name, value) in WindowsUtils.SetGatewayHeader(data)) request.SetHeader(name, value);
        request.SetHeader("Content-Type", "application/x-www-form-urlencoded");
        request.Send();
        yield return request;
        if (request.Error.Length > 0)
        {
            TVLog.LogError("gateway error:" + request.Error);
            TVLog.LogError("gateway error info:" + WindowsUtils.ForLog(request.Text));
            WindowsUtils.Send(error, request.Error, "獲取失敗-2");
        }
        else if (Parse(request.Text) is { } reply) WindowsUtils.Send(success, reply, "獲取成功");
        else WindowsUtils.Send(error, "", "獲取失敗-1");
    }

    static JsonNode? Parse(string text)
    {
        try
        {
            return JsonText.Read(text);
        }
        catch (JsonException e)
        {
            TVLog.LogError("gateway error:" + e.Message);
            return null;
        }
    }
}
