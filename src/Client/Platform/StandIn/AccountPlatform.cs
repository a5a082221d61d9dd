/*
 * Answers the game's calls to the account platform inside the game itself. Calls arrive at Call by
 * method name, and their results mostly travel separately: Answer packs a code, a message and data
 * into JSON and posts it to ResultCallback. Only the availability checks return their result
 * directly. initSDK has to come first, because Answer drops replies until then. Asking for the
 * host runs as a coroutine and replies when the web request ends. AccountSettings is independent
 * of this and returns each setting at once.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using TvSdk;

/// <summary>
/// Replaces the account platform on desktop computers. Players are identified by a secret that is stored in this installation, and the local server
/// provides the login address.
/// </summary>
sealed class AccountPlatform : IPhoneHandler
{
    /// <summary>
    /// Secret is the name under which SecretStore keeps the player's secret, not the secret itself.
    /// </summary>
    const string Secret = "account.platform", Opcode = "1", LeaveQuestion = "Quit the game?";
    const int HostSeconds = 4, HostBytes = 1 << 16;
    const float HostPause = 1f;

    bool isStarted;

    public object? Call(string method, object?[] args)
    {
        switch (method)
        {
            case "initSDK":
                // Must be set before Answer, which would otherwise drop the reply to initSDK
                // itself.
                isStarted = true;
                Answer(ResultCode.INIT_SUCCESS);
                break;
            case "getHost":
                // The coroutine lets this call return at once. It runs on ResultCallback, whose
                // instance must exist by now.
                ResultCallback.Instance!.StartTask(AskForHost());
                break;
            case "login":
                Answer(ResultCode.LOGIN_SUCCESS, data: Identity());
                break;
            case "logout":
                Answer(ResultCode.LOGOUT);
                break;
            case "switchUser":
                // The stored secret is cleared first, so that Identity creates a new one. In the
                // opposite order, the reply would carry the old account.
                SecretStore.Set(Secret, null);
                Answer(ResultCode.SWITCH_USER_SUCCESS, data: Identity());
                GameWindow.ShowToast("You can now log in with another account.");
                break;
            case "serviceCenter" or "userCenter":
                GameWindow.ShowToast("Customer support is not available.");
                break;
            case "exit":
                AskToLeave();
                break;
            case "killGame":
                App.Quit();
                break;
            case "apiAvailable":
                // True only for exactly one argument that is one of these two codes. These are the
                // calls that have a real effect here; the user and service centres only show a
                // message.
                return args is [ApiCode.LOGOUT or ApiCode.SWITCH_USER];
            case "pluginAvailable":
                return false;
            case "showToast":
                GameWindow.ShowToast(args is [string text] ? text : "");
                break;
            case "goodsData":
                // An empty list counts as success, so the caller sees that there is nothing to buy
                // and not an error.
                Answer(ResultCode.GOODS_SUCCESS, data: new JsonArray());
                break;
            case "pay" or "payWilful" or "payPointCard":
                // Payments with real money are not available.
                Answer(ResultCode.PAY_CANCEL);
                break;
            case "permissionReRequest":
                // The permissions are the last argument. All of them are reported as granted
                // without asking the player, and an argument of another type becomes an empty
                // list.
                Answer(ResultCode.PERMISSION_SUCCESS, data: new JsonObject { ["granted"] = true, ["grantedJson"] = JsonSerializer.SerializeToNode(args[^1] as string[] ?? []) });
                break;
            case "shareOversea":
                Share(args is [string content] ? Parse(content) : null);
                break;
            // Kept apart from the default case, which logs all arguments, so that the access token
            // in the last argument is not written to the log.
            case "tokenVerify":
                Log.Info($"Call to the account platform: tokenVerify {args[0]} {args[1]}");
                break;
            default:
                Log.Info($"Call to the account platform: {method} {string.Join(' ', args)}");
                break;
        }
        return null;
    }

    /// <summary>Asks whether to quit, unless another message box is already open.</summary>
    void AskToLeave()
    {
        // Quitting is left to whoever receives EXIT_GAME. If the player cancels, no reply is sent.
        if (!MessageBoxLogic.IsAnyOpen) MessageBoxLogic.OpenOKCancelBox(LeaveQuestion, App.Title, () => Answer(ResultCode.EXIT_GAME));
    }

    /// <summary>
    /// Copies a shared link, or the path of a shared photo, to the clipboard, because this platform has no sharing service. The photo itself is
    /// copied to the player's pictures.
    /// </summary>
    void Share(JsonObject? content)
    {
        const int photo = (int)GCGame.Utils.ShareContentType.ToFBPhoto;
        // Content that is null or has no type is treated as a link, because comparing null with
        // the photo type gives false.
        var (isPhoto, link) = (content?["wechatShareContentType"]?.GetValue<int>() == photo, content?["wechatShareUrl"]?.ToString() ?? "");
        var (success, failed) = isPhoto ? (ResultCode.SHAREFACEBOOKPICTURE_SUCCESS, ResultCode.SHAREFACEBOOKPICTURE_FAILED)
            : (ResultCode.SHAREFACEBOOK_SUCCESS, ResultCode.SHAREFACEBOOK_FAILED);
        try
        {
            if (isPhoto && !LuaFramework.ScriptFolders.MayRead(link)) throw new UnauthorizedAccessException($"{link} is outside the game's folders.");
            // SaveToGallery takes the folder and the file name separately: "shots/a.png" becomes
            // "shots" and "a.png".
            GameWindow.Clipboard = isPhoto ? PhoneDevice.SaveToGallery(Path.GetDirectoryName(link)!, Path.GetFileName(link)) : link;
            GameWindow.ShowToast(isPhoto ? "The photo was saved to your pictures, and its path was copied to the clipboard." : "The link was copied to the clipboard.");
            Answer(success);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"Cannot share {link}: {e.Message}");
            Answer(failed);
        }
    }

    /// <summary>
    /// Builds a new object for each reply, because a JsonNode can have only one parent and Answer
    /// places it inside the reply.
    /// </summary>
    static JsonObject Identity()
    {
        // The 16 random bytes become 32 hexadecimal characters. The secret is what identifies the
        // account, so losing it means losing access to that account.
        var secret = SecretStore.Keep(Secret, static () => Convert.ToHexString(System.Security.Cryptography.RandomNumberGenerator.GetBytes(16)));
        return new JsonObject { ["validateInfo"] = secret, ["opcode"] = Opcode, ["channel_id"] = PlatformSettings.Get("ChannelId") };
    }

    IEnumerator AskForHost()
    {
        var address = PlatformSettings.Get("HostAddress");
        using var request = new WebRequest("GET", address) { TimeoutSeconds = HostSeconds, MaxBytes = HostBytes };
        request.Send();
        yield return request;
        // A reply without an error still counts as a failure if its text is not a JSON object, for
        // example an HTML page or "[]".
        if (request.Error.Length == 0 && Parse(request.Text) is { } host)
        {
            Answer(ResultCode.HOST_SUCCESS, data: host);
            // Without this, the failure below would be reported after the success.
            yield break;
        }
        Log.Warning($"Cannot get the server's address from {address}: {request.Error}");
        // Wait before reporting a failure, because another client may still be starting the server.
        yield return Wait.Seconds(HostPause);
        Answer(ResultCode.HOST_FAILED, "The game server is not responding. Check that it is running.");
    }

    /// <summary>
    /// Returns null both for invalid JSON and for valid JSON that is not an object, such as "[1]",
    /// so callers have one case to check.
    /// </summary>
    static JsonObject? Parse(string text)
    {
        try
        {
            return JsonText.Read(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// SDKCallback.onResult reads these same three fields, so their names must match there. Missing
    /// data is sent as an empty object.
    /// </summary>
    void Answer(int code, string message = "", JsonNode? data = null)
    {
        // Drop replies until initSDK has been called, because nothing can receive them before that.
        if (!isStarted) return;
        PhoneMessages.Post(ResultCallback.CB_OBJ, nameof(ResultCallback.onCommonResult),
            new JsonObject { ["state_code"] = code, ["message"] = message, ["data"] = data ?? new JsonObject() }.ToJsonString());
    }
}

/// <summary>Information about the application, as the account platform would return it.</summary>
sealed class AccountSettings : IPhoneHandler
{
    /// <summary>
    /// Names must match exactly, and an unknown one gives null. Settings are looked up again on
    /// each call, and none of them depends on initSDK.
    /// </summary>
    public object? Call(string method, object?[] args) => method switch
    {
        "isLog" => true,
        "isLandscape" => true,
        "mode" => ResultCode.MODE_DEBUG,
        "appVersionCode" => App.VersionCode,
        "sdkVersionCode" => 1,
        "ip" => "127.0.0.1",
        "appVersionName" => App.Version,
        "deviceId" => Device.Id,
        "sdkVersionName" or "channelVersion" => "1.0",
        "appKey" => PlatformSettings.Get("AppKey"),
        "appSecret" => PlatformSettings.Get("AppSecret"),
        "channelId" => PlatformSettings.Get("ChannelId"),
        "zelkChannelId" => PlatformSettings.Get("LogChannel"),
        "appName" => App.Title,
        "networkType" => Device.Network.ToString(),
        _ => null,
    };
}
