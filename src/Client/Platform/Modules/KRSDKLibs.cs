using System.Globalization;
using Engine;
using GCGame.Table;
using tvKRSDK;

/// <summary>Access to optional platform modules. The only module shares pictures and links, but the game does not register it yet.</summary>
public static class KRSDKLibs
{
    const int ThisPlatform = 2;

    /// <summary>The sharing module's table row for this application. Nothing can be shared while this is null.</summary>
    public static Tab_WechatSDKInfo? pWeChatInfo;
    static bool inited;

    static KRSDKLibs() => GameStatics.EndWithGame(static () => (pWeChatInfo, inited) = (null, false));

    /// <summary>Initialises the native side with the object and method that receive its replies.</summary>
    public static void InitSDKLibs()
    {
        if (inited) return;
        SDKLibsManager.Instance.Init(nameof(AndroidHelper), nameof(AndroidCallback.RecvMsgResult));
        inited = true;
    }

    public static bool OpenSDK(Tab_SDKInfo row) => row.OpenForAndroid != 0;

    public static Tab_WechatSDKInfo? GetWechatSDKInfo() => TableManager.GetWechatSDKInfo().Values.SelectMany(static rows => rows)
        .FirstOrDefault(static row => row.PlatformType == ThisPlatform && row.BundleID == App.Identifier);

    public static bool IsWeChatEnvironmentOK() => false;

    public static void WeChatShare(string? url, int nShareScene, string? strDescription, Action<int>? action, int nContentType, string? shareTitle, string? shareIconPath)
    {
        if (pWeChatInfo is null || SDKLibsManager.Instance.GetSDK<WeChatSDK>(eSDKID.WeChat) is not { } module) return;
        (module.resultAction, module.shareScene, module.shareContentType) = (action, nShareScene, nContentType);
        if (ClientCI.GetClientCI() is { } role) module.shareUserID = role.nCharID.ToString(CultureInfo.InvariantCulture);
        (module.shareTitle, module.shareDes, module.shareUrl, module.shareIconPath) = (shareTitle ?? "", strDescription ?? "", url ?? "", shareIconPath ?? "");
        SDKLibsManager.Instance.RequestToNativeSDK(eSDKID.WeChat, eRequestID.Share);
    }

    public static void RecvResult(string msg) => SDKLibsManager.Instance.RecvMsgFromAndroidNative(msg);
}
