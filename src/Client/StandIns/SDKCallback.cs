// Stand-in: there is no account platform.
public class SDKCallback
{
    public enum ModuleType
    {
        /// <summary>
        /// The values are written out, so a new module type can be added without shifting the
        /// numbers of the others.
        /// </summary>
        UNKNOWN = 0, LoginCamera = 1, SystemCamera = 2, PersonalSpaceMainCamera = 3, PersonalSpaceMoodCamera = 4, SystemAlertWindow = 5,
        ChatMainUIVoice = 6, PersonalSpaceVoice = 7, ChatWindowVoice = 8,
    }

    /// <summary>
    /// Created once when the type is initialised and shared by all callers of Instance.
    /// </summary>
    static readonly SDKCallback instance = new();
    public static SDKCallback Instance() => instance;
    /// <summary>
    /// Reads the preference on each call, so the answer follows a change of the last account.
    /// </summary>
    public string gameUID() => PlayerPreferenceData.LastAccount;
    public string channelId() => "";
    /// <summary>
    /// Answers true although LogOutFromGameInner does nothing, so a caller must not wait for that
    /// call to have an effect.
    /// </summary>
    public bool IsSwitchLogOutApiAvailable() => true;
    public void LogOutFromGameInner(bool isClearToken, bool force) { }
    public void GetGoodsList() { }
    /// <summary>
    /// Passes on the engine's device id, not a value kept here.
    /// </summary>
    public string GetDeiveId() => Engine.Device.Id;
    public void WaitLoginServer(string saveToken) { }
    public void ClearToken(bool force) { }
    public void RoleCreate(string roleId, string roleName, int roleLevel, long roleCreateTime) { }
    public void enterServer(int serverId, string serverName) { }
    public void GameStarted(string roleId, string roleName, int roleLevel, string partyName, int balance, int vipLevel, int roleCreateTime) { }
    public void RoleUpgrade(int level) { }
    public void gameEvent(int eventId) { }
    public void ShareOversea(string jsonShareContent) { }
    public void permissionReRequest(ModuleType moduleType, string viewTitle, string viewMessage, string viewCancel, string viewSetting,
        bool constantRequest, string[] permissions) { }
}
