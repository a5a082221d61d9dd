/*
 * Answers device queries from the engine or with constants, and forwards permission requests to
 * SDKCallback.
 */
using Engine;

namespace GCGame;

public partial class Utils
{
    const int PhonePlatform = 2;

    public static string GetDeviceModel() => Device.Model;
    public static int GetDevicePlatForm() => PhonePlatform;
    public static bool OpenDebug() => false;

    /// <summary>
    /// The four view arguments are ids, not text; each is looked up with GetDicByID before the
    /// request is passed on.
    /// </summary>
    public static void PermissionRequestUtil(SDKCallback.ModuleType type, int viewTitleID, int viewMessageID, int viewCancelID, int viewSettingID,
        bool constantRequestPar, string[] permissionsPar) =>
        SDKCallback.Instance().permissionReRequest(type, GetDicByID(viewTitleID), GetDicByID(viewMessageID), GetDicByID(viewCancelID),
            GetDicByID(viewSettingID), constantRequestPar, permissionsPar);
}
