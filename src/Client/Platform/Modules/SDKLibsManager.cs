/*
 * Connects platform modules to Android code by exchanging JSON texts. RegisterSDK creates,
 * initialises and stores a module. RequestToNativeSDK asks it for its fields, adds the numbers of
 * the module and the request, and sends the text to a Java class. A reply enters through
 * RecvMsgFromAndroidNative, which finds the module by the number in it and passes the whole object
 * on. Init must come before the first request, because it sets the class name that sending needs.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace tvKRSDK;

public enum eSDKID { WeChat = 10000 }
public enum eRequestID { Init = 100, LogIn = 200, Share = 300, BuyItem = 400, Exit = 1000 }

/// <summary>Result codes of module requests. 0 means success.</summary>
public enum eErrorCode
{
    /// <summary>
    /// Modules cast the number in a reply to this type, so the values must equal those the native
    /// side sends.
    /// </summary>
    WechatNotInstalled = -10001, WechatPicSizeError = -10002, WXErrCodeCommon = -1, WXErrCodeUserCancel = -2, WXErrCodeSentFail = -3, WXErrCodeAuthDeny = -4,
    WXErrCodeUnsupport = -5,
}

/// <summary>An optional platform module. It builds its requests and handles the replies.</summary>
public interface ISDK
{
    /// <summary>
    /// This number is written into requests, and replies are looked up by it, so it must equal the
    /// ID under which the module is registered.
    /// </summary>
    int ID { get; }
    bool Init(object[] args);
    bool IsOpenForPlatform { get; }
    /// <summary>
    /// Null means that the request has no fields of its own. The manager adds its keys to the
    /// returned dictionary, so a module must build a new one for each call, or the second request
    /// would be refused for containing them.
    /// </summary>
    Dictionary<string, object>? WrappedRequest(eRequestID requestID);
    void RecvResult(JsonObject value);
    void Close();
}

public static class SDKLibsFactory
{
    /// <summary>
    /// Null stands for an unknown module, which RegisterSDK reports as a failure.
    /// </summary>
    public static ISDK? CreateSDK(eSDKID id) => id == eSDKID.WeChat ? new WeChatSDK() : null;
}

/// <summary>Holds the registered modules, and converts their requests and replies to and from JSON.</summary>
public class SDKLibsManager
{
    public const string JAVA_CLASS_NAME = "com.tv.kr.sdk.libs.OrvaneBridge", JAVA_BRIDGE_INIT_METHOD_NAME = "Init", JAVA_BRIDGE_RECV_MSG_METHOD_NAME = "RecvRequestFromOrvane",
        SDK_ID_KEY = "__TV_KR_SDK_ID_KEY", REQUEST_ID_KEY = "__TV_KR_REQUEST_ID_KEY", ERROR_CODE_ID_KEY = "__TV_KR_ERROR_CODE_ID_KEY",
        ERROR_STRING_ID_KEY = "__TV_KR_ERROR_STRING_ID_KEY";

    public static SDKLibsManager Instance { get; private set; } = new();
    static SDKLibsManager() => GameStatics.EndWithGame(static () => Instance = new SDKLibsManager());

    readonly Dictionary<eSDKID, ISDK> sdkDic = [];

    /// <summary>Null until the native side is initialised.</summary>
    string? javaClass;

    public void Init(params object[] args) => InitAndroid(args);

    public void InitAndroid(object[] args)
    {
        javaClass = JAVA_CLASS_NAME;
        PhoneCalls.Static(javaClass, JAVA_BRIDGE_INIT_METHOD_NAME, args);
    }

    /// <summary>
    /// The module is stored only after its Init succeeds, so a failed registration leaves nothing
    /// behind and can be tried again.
    /// </summary>
    public bool RegisterSDK(eSDKID sdkID, params object[] args)
    {
        if (sdkDic.ContainsKey(sdkID)) return Fail("SDK with id : {0} has existed!", sdkID);
        if (SDKLibsFactory.CreateSDK(sdkID) is not { } module) return Fail("Cretae SDK error : {0}", sdkID);
        if (!module.Init(args)) return Fail("Init SDK error : {0}", sdkID);
        sdkDic.Add(sdkID, module);
        return true;
    }

    /// <summary>
    /// Stores a module without calling its Init, and replaces one that has the same ID.
    /// </summary>
    internal void Register(eSDKID id, ISDK module) => sdkDic[id] = module;

    public void UnregisterSDK(eSDKID sdkID) => sdkDic.Remove(sdkID);
    public T? GetSDK<T>(eSDKID sdkID) where T : class, ISDK => sdkDic.GetValueOrDefault(sdkID) as T;

    public bool RequestToNativeSDK(eSDKID sdkID, eRequestID requestID)
    {
        if (!sdkDic.TryGetValue(sdkID, out var module)) return Fail("SDK with id : {0} is not existed!", sdkID);
        var request = module.WrappedRequest(requestID) ?? [];
        // Both keys are reserved for the manager. Without this check, Add would throw on a
        // duplicate.
        if (request.ContainsKey(SDK_ID_KEY) || request.ContainsKey(REQUEST_ID_KEY)) return Fail("args can not contains key:{0} and {1}", SDK_ID_KEY, REQUEST_ID_KEY);
        request.Add(SDK_ID_KEY, module.ID);
        request.Add(REQUEST_ID_KEY, (int)requestID);
        SendMsgToAndroidNative(JsonSerializer.Serialize(request));
        return true;
    }

    public void SendMsgToAndroidNative(string msg)
    {
        if (javaClass is null) LogErrorFormat("Get java class:{0} error!", JAVA_CLASS_NAME);
        else PhoneCalls.Static(javaClass, JAVA_BRIDGE_RECV_MSG_METHOD_NAME, msg);
    }

    /// <summary>Passes a reply to its module. Invalid replies and replies for unknown modules are dropped.</summary>
    public void RecvMsgFromAndroidNative(string? msg)
    {
        if (string.IsNullOrEmpty(msg)) return;
        try
        {
            // The number must be a JSON integer: 10000 finds the module of eSDKID.WeChat, while
            // the string "10000" is dropped.
            if (JsonText.Read(msg) is JsonObject answer && answer[SDK_ID_KEY] is JsonValue id && id.TryGetValue(out int number)
                && sdkDic.TryGetValue((eSDKID)number, out var module)) module.RecvResult(answer);
        }
        catch (JsonException e)
        {
            Log.Warning($"Cannot read a reply from a platform module: {e.Message}");
        }
    }

    /// <summary>
    /// Returns false so that a check can log its error and leave in one statement.
    /// </summary>
    static bool Fail(string format, params object[] args)
    {
        LogErrorFormat(format, args);
        return false;
    }

    public static void LogErrorFormat(string format, params object[] args) => Log.Error(string.Format(System.Globalization.CultureInfo.InvariantCulture, format, args));
    public void Clear() { }
}
