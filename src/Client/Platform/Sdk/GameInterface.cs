/*
 * Sends the game's requests to the account platform by naming a Java class, a method and its
 * arguments. GameInterface declares the requests, and GameInterfaceImplPlatform passes each on
 * through Call or CallChannel, which differ only in the Java class. Both end in SdkCalls.Get,
 * which turns an exception into a log entry and a default value. Few requests return an answer
 * directly; the others are answered through ResultCallback.onCommonResult, which passes the JSON
 * text to callback. Therefore initSDK has to run before a request whose reply matters.
 */
using Engine;

namespace TvSdk;

/// <summary>Requests to the account platform. Replies arrive later through <see cref="callback"/>.</summary>
public abstract class GameInterface
{
    /// <summary>
    /// Set by initSDK. ResultCallback.onCommonResult throws an InvalidOperationException if a reply
    /// arrives while this is null.
    /// </summary>
    public OnResultCallback? callback { get; set; }

    public abstract void initSDK(OnResultCallback resultCallback);
    public abstract void login();
    /// <summary>
    /// SDKCallback reports both outcomes of a server login here. After a success it passes the IDs
    /// received from the server; after a refused token it passes false with an empty gameUid and
    /// channelOid.
    /// </summary>
    public abstract void tokenVerify(bool success, string gameUid, string channelOid, string accessToken);
    public abstract void enterServer(int serverId, string serverName);
    public abstract void gameStarted(string roleId, string roleName, int roleLevel, string partyName, int balance, int vipLevel, long roleCreateTime);
    public abstract void getHost();
    /// <summary>
    /// The reply reaches SDKCallback.GetGoodsListCallBack, which rebuilds the list of items.
    /// </summary>
    public abstract void goodsData();
    public abstract void roleCreate(string roleId, string roleName, int roleLevel, long roleCreateTime);
    public abstract void roleUpgrade(int newRoleLevel);
    public abstract void replaceOrder();
    /// <summary>
    /// Answers at once instead of through callback. SDKCallback.LogOutFromGameInner uses it to
    /// choose between switchUser and logout.
    /// </summary>
    public abstract bool apiAvailable(int code);
    public abstract void payHistory(int page, int pageSize);
    public abstract void payHistoryView();
    public abstract void payWilful(string goodsId, double totalPrice, string pushInfo, int balance, int vipLevel);
    public abstract void pay(string goodsId, string pushInfo, int balance, int vipLevel);
    public abstract void payPointCard(int balance, int vipLevel);
    public abstract void pay(Goods goods, int balance, int vipLevel);
    public abstract void exit();
    public abstract void logout();
    public abstract void switchUser();
    public abstract void userCenter();
    public abstract void serviceCenter();
    public abstract void gameEvent(string eventId);
    public abstract void shareOversea(string jsonContent);
    public abstract void fps(int fps);
    public abstract void killGame();
    public abstract void showToast(string toast);
    public abstract void isAuthention();
    public abstract void showBindingView();
    public abstract void otherVerify(string param);
    public abstract void QRCancel();
    public abstract void scan();
    public abstract void currencyReqMet(string pluginId, string methodName, string param);
    public abstract void channelExtend(string param1, string param2);
    public abstract void currencyReqMetJson(string pluginId, string methodName, string param);
    public abstract bool pluginAvailable(string pluginName);
    public abstract void callFunctionBaas(int requestMode, string url, string label, bool isDefaultParams, string headParamsJson, string requestParamsJson,
        bool isUseToken);
    public abstract void permissionReRequest(string viewTitle, string viewMessage, string viewCancel, string viewSetting, bool constantRequest, string[] permissions);
}

/// <summary>Forwards each request to the platform's Java classes.</summary>
public class GameInterfaceImplPlatform : GameInterface
{
    /// <summary>
    /// Class and method names are looked up as text at run time, so the compiler cannot detect a
    /// misspelled name. A wrong one shows up only as a logged error from SdkCalls.Get.
    /// </summary>
    public const string javaClass = "com.tarvolin.vrq.sdk.platform.api.orvane.GameBridge";
    public const string javaClassWrapper = "com.tarvolin.vrq.sdk.platform.channel.OrvaneChannelBriage";

    public override void initSDK(OnResultCallback resultCallback)
    {
        // Stored before the request goes out, because onCommonResult throws if it finds no
        // callback. A second initSDK replaces the callback but reuses the receiver object, which
        // InitCallback looks up by name.
        callback = resultCallback;
        // The receiver must exist before the first reply arrives.
        ResultCallback.InitCallback();
        Call("initSDK");
    }

    public override void login() => Call("login");
    public override void tokenVerify(bool success, string gameUid, string channelOid, string accessToken) =>
        Call("tokenVerify", success, gameUid, channelOid, accessToken);
    public override void enterServer(int serverId, string serverName) => Call("enterServer", serverId, serverName);
    public override void gameStarted(string roleId, string roleName, int roleLevel, string partyName, int balance, int vipLevel, long roleCreateTime) =>
        Call("gameStarted", roleId, roleName, roleLevel, partyName, balance, vipLevel, roleCreateTime);
    public override void getHost() => CallChannel("getHost");
    public override void goodsData() => Call("goodsData");
    public override void roleCreate(string roleId, string roleName, int roleLevel, long roleCreateTime) =>
        Call("roleCreate", roleId, roleName, roleLevel, roleCreateTime);

    /// <summary>
    /// Informs both Java classes of the new level. Each call catches its own exceptions, so the
    /// second is still made if the first fails.
    /// </summary>
    public override void roleUpgrade(int newRoleLevel)
    {
        Call("roleUpgrade", newRoleLevel);
        CallChannel("roleUpgradegameEvent", newRoleLevel);
    }

    public override void replaceOrder() => Call("replaceOrder");
    /// <summary>
    /// A failed call gives false, so an unreachable platform looks like one that lacks the feature.
    /// LogOutFromGameInner then skips both platform requests and only logs out of the game.
    /// </summary>
    public override bool apiAvailable(int code) => SdkCalls.Get<bool>(javaClass, "apiAvailable", code);
    public override void payHistory(int page, int pageSize) => Call("payHistory", page, pageSize);
    public override void payHistoryView() => Call("payHistoryView");

    public override void payWilful(string goodsId, double totalPrice, string pushInfo, int balance, int vipLevel)
    {
        // Written before the call, so the entry exists even if the call fails. The invariant
        // culture keeps the decimal point the same on every device: a price of 12.5 is never
        // written as 12,5.
        Log.Error(FormattableString.Invariant($"{goodsId}{totalPrice}{pushInfo}{balance}{vipLevel}"));
        Call("payWilful", goodsId, totalPrice, pushInfo, balance, vipLevel);
    }

    public override void pay(string goodsId, string pushInfo, int balance, int vipLevel) => Call("pay", goodsId, pushInfo, balance, vipLevel);
    public override void payPointCard(int balance, int vipLevel) => CallChannel("payPointCard", balance, vipLevel);
    /// <summary>
    /// Only the ID and push info leave the Goods object; its name and price are not sent. Set the
    /// push info first, as SDKCallback.PayKR does, or an empty text is sent.
    /// </summary>
    public override void pay(Goods goods, int balance, int vipLevel) => pay(goods.getGoodsId(), goods.getPushInfo(), balance, vipLevel);
    public override void exit() => Call("exit");
    public override void logout() => Call("logout");
    public override void switchUser() => Call("switchUser");
    public override void userCenter() => Call("userCenter");
    public override void serviceCenter() => Call("serviceCenter");
    public override void gameEvent(string eventId) => CallChannel("gameEvent", eventId);
    public override void shareOversea(string jsonContent) => CallChannel("shareOversea", jsonContent);
    public override void fps(int fps) => Call("fps", fps);
    public override void killGame() => Call("killGame");
    public override void showToast(string toast) => Call("showToast", toast);
    public override void isAuthention() => Call("isAuthention");
    public override void showBindingView() => Call("showBindingView");
    public override void otherVerify(string param) => Call("otherVerify", param);
    public override void QRCancel() { }
    /// <summary>
    /// Scanning is a plugin request, not a Java method of its own. It goes through
    /// currencyReqMetJson with the same text as method name and parameter.
    /// </summary>
    public override void scan() => currencyReqMetJson("ScanCodePlugin", "StartScanCode", "StartScanCode");
    /// <summary>
    /// Both request forms end in the same Java method, so a change to currencyReqMetJson also
    /// affects this one and scan.
    /// </summary>
    public override void currencyReqMet(string pluginId, string methodName, string param) => currencyReqMetJson(pluginId, methodName, param);
    public override void channelExtend(string param1, string param2) => Call("channelExtend", param1, param2);
    public override void currencyReqMetJson(string pluginId, string methodName, string param) => Call("currencyReqMetJson", pluginId, methodName, param);
    public override bool pluginAvailable(string pluginName) => SdkCalls.Get<bool>(javaClass, "pluginAvailable", pluginName);
    public override void callFunctionBaas(int requestMode, string url, string label, bool isDefaultParams, string headParamsJson, string requestParamsJson,
        bool isUseToken) => Call("callFunctionBaas", requestMode, url, label, isDefaultParams, headParamsJson, requestParamsJson, isUseToken);
    /// <summary>
    /// The permissions array stays a single argument because it is passed along with others. Java
    /// receives six arguments however many permissions are listed.
    /// </summary>
    public override void permissionReRequest(string viewTitle, string viewMessage, string viewCancel, string viewSetting, bool constantRequest, string[] permissions) =>
        Call("permissionReRequest", viewTitle, viewMessage, viewCancel, viewSetting, constantRequest, permissions);

    /// <summary>
    /// The result is dropped and exceptions are caught in SdkCalls.Get, so callers cannot tell
    /// whether the request was made. The args array is handed on as it is, not wrapped in another
    /// array.
    /// </summary>
    static void Call(string method, params object[] args) => SdkCalls.Get<object>(javaClass, method, args);
    static void CallChannel(string method, params object[] args) => SdkCalls.Get<object>(javaClassWrapper, method, args);
}

/// <summary>Calls the platform's Java classes. A failed call is logged and returns the default value.</summary>
static class SdkCalls
{
    /// <summary>
    /// For a value type such as bool, T? is still plain bool here, so a failure gives false and not
    /// null. A caller cannot tell that from a real answer of false.
    /// </summary>
    public static T? Get<T>(string javaClass, string method, params object[] args)
    {
        try
        {
            return PhoneCalls.Static<T>(javaClass, method, args);
        }
        catch (Exception e)
        {
            // Names the method but leaves out its arguments, which can include an access token.
            Log.Error($"Cannot call {method} on the account platform: {e.Message}");
            return default;
        }
    }
}
