/*
 * Gives game code a single object, TVSDK.Instance, for talking to the account platform. Plain
 * getters and requests pass straight on to the ConfigInterface or GameInterface of PlatformGame.
 * Requests that take a callback work in two halves: the request stores the callback in the slot
 * for its kind, and the matching Callback method later hands the reply text to whatever that slot
 * holds. A slot holds one callback, so a newer request of the same kind replaces the older one.
 * GameStatics is given an action that drops the instance, and the stored callbacks go with it.
 */
using System.Globalization;
using TvSdk;

/// <summary>A simpler interface to the account platform.</summary>
public class TVSDK
{
    public delegate void TVCallbackDelegate(string text);

    /// <summary>
    /// Results are grouped by hundreds, for example 100 to 102 for payment and 1101 to 1102 for the
    /// host. Constants are compiled into their callers, so other assemblies that use them must be
    /// rebuilt when a value changes.
    /// </summary>
    public const int PAY_SUC = 100, PAY_FAIL = 101, PAY_CANCEL = 102, LOGOUT_SUC = 200, LOGOUT_CANCEL = 201, LOGOUT_FAIL = 202, LOGIN_SUC = 300, LOGIN_FAIL = 301,
        LOGIN_CANCEL = 302, INIT_SUC = 400, INIT_FAIL = 401, SWITCH_USER_SUC = 600, SWITCH_USER_FAIL = 601, PAY_HISTORY_SUC = 700, PAY_HISTORY_FAIL = 701,
        GOODS_SUC = 800, GOODS_FAIL = 801, HOST_SUC = 1101, HOST_FAIL = 1102;
    public const int LOGOUT = 0, USER_CENTER = 2, SWITCH_USER = 3, SERVICE_CENTER = 5;
    public const int MODE_RELEASE = 0, MODE_DEBUG = 1, MODE_PRERELEAS = 2;

    static TVSDK? _instance;
    public static TVSDK Instance => _instance ??= new TVSDK();
    static TVSDK() => GameStatics.EndWithGame(static () => _instance = null);

    TVCallbackDelegate? logDelegate, goodsDelegate, loginDelegate, logoutDelegate, hostDelegate, paymentDelegate, exitDelegate;

    static GameInterface Game => PlatformGame.game();
    static ConfigInterface Config => PlatformGame.config();

    public void Init(TVCallbackDelegate? d) { }

    public string GetDeviceId() => Config.deviceId();
    public string GetAppKey() => Config.appKey();
    public string GetAppVersionName() => Config.appVersionName();
    public string GetChannelId() => Config.channelId();

    /// <summary>The ID of the event log, which is sent with every login.</summary>
    public string GetZelkAppId() => Config.zelkChannelId();
    public string GetZelkAppKey() => "";
    public string GetAppName() => Config.appName();
    public int GetAppVersionCode() => Config.appVersionCode();
    public string GetSdkVersionName() => Config.sdkVersionName();
    public int GetSdkVersionCode() => Config.sdkVersionCode();
    public string GetNetworkType() => Config.networkType();
    public string GetIp() => Config.ip();
    public string GetAppSecret() => Config.appSecret();
    public bool IsLandscape() => Config.isLandscape();
    /// <summary>
    /// Returns the mode number from the configuration, not a yes or no.
    /// </summary>
    public int DebugMode() => Config.mode();
    public int GetDebugMode() => Config.mode();

    public void ServiceCenter() => Game.serviceCenter();
    public bool ApiAvailable(int code) => Game.apiAvailable(code);
    public void ShowToast(string text) => Game.showToast(text);
    public void SwitchUser() => Game.switchUser();
    public void UserCenter() => Game.userCenter();
    public void TokenVerify(bool success, string gameUid, string channelOid, string accessToken) => Game.tokenVerify(success, gameUid, channelOid, accessToken);
    public void LoginSuccess(int serverId, string serverName) => Game.enterServer(serverId, serverName);
    public void GameStarted(string roleId, string roleName, int roleLevel, string partyName, int balance, int vipLevel, long roleCreateTime) =>
        Game.gameStarted(roleId, roleName, roleLevel, partyName, balance, vipLevel, roleCreateTime);
    public void RoleCreate(string roleId, string roleName, int roleLevel, long roleCreateTime) => Game.roleCreate(roleId, roleName, roleLevel, roleCreateTime);
    /// <summary>
    /// Only roleLevel is passed on; roleId and roleName do not reach the platform.
    /// </summary>
    public void RoleUpgrade(string roleId, string roleName, int roleLevel) => Game.roleUpgrade(roleLevel);
    public void GameEvent(string eventId) => Game.gameEvent(eventId);
    public void PayHistoryActivity() => Game.payHistoryView();
    public void ReplacementOrder() => Game.replaceOrder();
    /// <summary>
    /// On AccountPlatform, killGame quits at once, while exit asks the player first.
    /// </summary>
    public void DoExit() => Game.killGame();
    /// <summary>
    /// Neither overload of pay touches paymentDelegate, so a result still goes to the callback that
    /// the last call of Pay stored.
    /// </summary>
    public void pay(string goodsId, string pushInfo, int balance, int vipLevel) => Game.pay(goodsId, pushInfo, balance, vipLevel);
    public void pay(Goods goods, int balance, int vipLevel) => Game.pay(goods, balance, vipLevel);

    public void GetHost(TVCallbackDelegate? d) => Ask(ref hostDelegate, d, Game.getHost);
    public void Login(TVCallbackDelegate? d) => Ask(ref loginDelegate, d, Game.login);
    /// <summary>
    /// Shares its slot with setLogoutCallBackDelegate, so calling this with null also removes a
    /// callback that was set there.
    /// </summary>
    public void Logout(TVCallbackDelegate? d) => Ask(ref logoutDelegate, d, Game.logout);
    public void GetGoodsList(TVCallbackDelegate? d) => Ask(ref goodsDelegate, d, Game.goodsData);
    public void Exit(TVCallbackDelegate? d) => Ask(ref exitDelegate, d, Game.exit);

    static void Ask(ref TVCallbackDelegate? slot, TVCallbackDelegate? d, Action request)
    {
        // The callback is stored before the request starts, so that a reply which arrives during
        // the request finds the new callback and not the previous one. Null empties the slot, and
        // replies are then dropped.
        slot = d;
        request();
    }

    public void Pay(string goodsName, string goodsNumber, string goodsId, string goodsRegisterId, double price, string pushInfo, int balance, int vipLevel,
        TVCallbackDelegate? d)
    {
        paymentDelegate = d;
        // goodsNumber must be a whole number within the range of int: "3" gives 3, but "2.5"
        // throws a FormatException before anything is sent. By then paymentDelegate has already
        // been replaced.
        Game.pay(new Goods(goodsName, int.Parse(goodsNumber, CultureInfo.InvariantCulture), goodsId, goodsRegisterId, price).setPushInfo(pushInfo), balance, vipLevel);
    }

    public void setLogDelegate(TVCallbackDelegate? d) => logDelegate = d;
    public void setLogoutCallBackDelegate(TVCallbackDelegate? d) => logoutDelegate = d;

    public void writeLog(string text) => logDelegate?.Invoke(text);
    /// <summary>
    /// Calling a callback does not empty its slot, so a second reply without a new request reaches
    /// the same callback again. This holds for the Callback methods below too.
    /// </summary>
    public void CallbackHostResult(string text) => hostDelegate?.Invoke(text);
    public void CallbackLoginResult(string text) => loginDelegate?.Invoke(text);
    public void CallbackLogoutResult(string text) => logoutDelegate?.Invoke(text);
    public void CallbackGoodsDataResult(string text) => goodsDelegate?.Invoke(text);
    public void CallbackPayResult(string text) => paymentDelegate?.Invoke(text);
    public void CallbackExitResult(string text) => exitDelegate?.Invoke(text);
}

/// <summary>An item for sale, for callers of <see cref="TVSDK"/>.</summary>
public class TVGoods
{
    public string goods_id { get; set; } = "";
    public double goods_price { get; set; }
    public string goods_register_id { get; set; } = "";
    /// <summary>
    /// Kept as text because Pay takes it as text and converts it with int.Parse, which accepts only
    /// whole numbers.
    /// </summary>
    public string goods_number { get; set; } = "";
    public string goods_icon { get; set; } = "";
    public string goods_name { get; set; } = "";
    public string goods_describe { get; set; } = "";
    public int type { get; set; }
}
