/*
 * Describes the application and device through an abstract class, so callers need not know where
 * the answers come from. ConfigInterfaceImplPlatform gets each answer by calling a method of the
 * Java class through SdkCalls. It stores nothing itself, and its text answers go through one
 * helper that replaces null.
 */
namespace TvSdk;

/// <summary>Information that the account platform provides about the application and the device.</summary>
public abstract class ConfigInterface
{
    public abstract bool isLog();
    public abstract string ip();

    /// <summary>Returns <see cref="ResultCode.MODE_RELEASE"/>, MODE_DEBUG or MODE_PRERELEAS.</summary>
    public abstract int mode();
    public abstract bool isLandscape();
    /// <summary>
    /// The version name is text, while appVersionCode is a number and can be compared by size. The
    /// SDK version below is split in the same way.
    /// </summary>
    public abstract string appVersionName();
    public abstract int appVersionCode();
    public abstract string deviceId();
    public abstract string sdkVersionName();
    public abstract int sdkVersionCode();
    public abstract string channelVersion();
    public abstract string appKey();
    public abstract string appSecret();
    /// <summary>
    /// Separate from zelkChannelId, which is requested through its own Java method. The two must
    /// not be interchanged.
    /// </summary>
    public abstract string channelId();
    public abstract string zelkChannelId();
    public abstract string appName();
    public abstract string networkType();
}

public class ConfigInterfaceImplPlatform : ConfigInterface
{
    /// <summary>
    /// Must match the full name of the Java class, because the calls below find it by this text.
    /// </summary>
    public const string javaClass = "com.tarvolin.vrq.sdk.platform.api.orvane.ConfigBridge";

    /// <summary>
    /// The quoted name selects the Java method, so renaming the C# method alone does not affect the
    /// call. The type argument must fit what Java returns.
    /// </summary>
    public override bool isLog() => SdkCalls.Get<bool>(javaClass, "isLog");
    public override string ip() => Text("ip");
    public override int mode() => SdkCalls.Get<int>(javaClass, "mode");
    public override bool isLandscape() => SdkCalls.Get<bool>(javaClass, "isLandscape");
    public override string appVersionName() => Text("appVersionName");
    public override int appVersionCode() => SdkCalls.Get<int>(javaClass, "appVersionCode");
    public override string deviceId() => Text("deviceId");
    public override string sdkVersionName() => Text("sdkVersionName");
    public override int sdkVersionCode() => SdkCalls.Get<int>(javaClass, "sdkVersionCode");
    public override string channelVersion() => Text("channelVersion");
    public override string appKey() => Text("appKey");
    public override string appSecret() => Text("appSecret");
    public override string channelId() => Text("channelId");
    public override string zelkChannelId() => Text("zelkChannelId");
    public override string appName() => Text("appName");
    public override string networkType() => Text("networkType");

    /// <summary>
    /// Turns a null answer into an empty string, which keeps the promise of the non-nullable return
    /// types. Callers therefore test for an empty string to detect a missing value.
    /// </summary>
    static string Text(string method) => SdkCalls.Get<string>(javaClass, method) ?? "";
}
