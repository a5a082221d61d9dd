/*
 * Supplies the fields of share and initialisation requests, and turns replies to shares into
 * notices. Callers fill in the public fields first, because WrappedRequest reads them only when
 * SDKLibsManager builds the request. The reply arrives later in RecvResult.
 */
using System.Text.Json.Nodes;

namespace tvKRSDK;

public enum eSocialShareContentType { Picture = 1, Text = 2, Url = 3, Unknown = 4 }

/// <summary>Shares pictures and links with friends. The fields keep the values of the last share.</summary>
public class WeChatSDK : ISDK
{
    public enum eWeChatSceneForAndroid { WXSceneSession = 0, WXSceneTimeline = 1, WXSceneFavorite = 2 }
    public enum eWeChatSceneForIOS { WXSceneSession = 0, WXSceneTimeline = 1, WXSceneFavorite = 2 }

    /// <summary>Credentials from the application's row in the table. They are never displayed.</summary>
    public string appID = "", appSecret = "";
    /// <summary>
    /// Both are sent as plain numbers, without a check against the enums.
    /// </summary>
    public int shareScene, shareContentType;
    public string shareUserID = "", shareTitle = "", shareDes = "", shareUrl = "", shareIconPath = "";
    public Action<int>? resultAction;

    public int ID => (int)eSDKID.WeChat;
    public bool IsOpenForPlatform => true;
    public bool Init(object[] args) => true;
    public void Close() { }

    /// <summary>
    /// For other requests the result is null, and the manager then sends just the module and
    /// request numbers.
    /// </summary>
    public Dictionary<string, object>? WrappedRequest(eRequestID requestID) => requestID switch
    {
        eRequestID.Share => new()
        {
            ["wechatShareScene"] = shareScene, ["wechatShareContentType"] = shareContentType, ["wechatShareUserID"] = shareUserID, ["wechatShareTitle"] = shareTitle,
            ["wechatShareDes"] = shareDes, ["wechatShareUrl"] = shareUrl, ["wechatShareIconPath"] = shareIconPath,
        },
        eRequestID.Init => new() { ["wechatAppID"] = appID, ["wechatAppSecret"] = appSecret },
        _ => null,
    };

    /// <summary>
    /// The action runs for success and failure alike, before any notice appears. Code -2 shows text
    /// 13009, while a code without a text, such as -7, is shown as a number with the error string
    /// from the reply.
    /// </summary>
    public void RecvResult(JsonObject value)
    {
        if (Number(value, SDKLibsManager.REQUEST_ID_KEY) != (int)eRequestID.Share) return;
        var code = Number(value, SDKLibsManager.ERROR_CODE_ID_KEY);
        resultAction?.Invoke(code);
        if (code == 0) return;
        if (TextOf((eErrorCode)code) is { } text) CentreNoticeLogic.AddNotice(text);
        else CentreNoticeLogic.AddNotice($"Error code:{code},{value[SDKLibsManager.ERROR_STRING_ID_KEY]}");
    }

    /// <summary>
    /// A missing or non-integer value counts as 0. As a request number that matches no share, and
    /// as an error code it means success.
    /// </summary>
    static int Number(JsonObject value, string key) => value[key] is JsonValue number && number.TryGetValue(out int result) ? result : 0;

    static int? TextOf(eErrorCode code) => code switch
    {
        eErrorCode.WechatNotInstalled => 12881,
        eErrorCode.WechatPicSizeError => 12882,
        eErrorCode.WXErrCodeCommon => 13008,
        eErrorCode.WXErrCodeUserCancel => 13009,
        eErrorCode.WXErrCodeSentFail => 13010,
        eErrorCode.WXErrCodeAuthDeny => 13011,
        eErrorCode.WXErrCodeUnsupport => 13012,
        _ => null,
    };
}
