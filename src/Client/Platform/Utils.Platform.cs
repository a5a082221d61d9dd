using System.Text.Json;
using Engine;

namespace GCGame;

// The account platform, keys held down, templates under windows, and directions.
public partial class Utils
{
    public enum ShareType { ToLine = 0, ToFaceBook = 1 }
    public enum ShareContentType { ToFBPhoto = 1, FBContent = 3 }

    const float QuarterTurn = 1.5707964f, HalfTurn = 3.1415927f, FullTurn = 6.2831855f;
    const int PhonePlatform = 2;

    /// <summary>The movement keys that <see cref="DetectSkillMoveKey"/> last found; always this same list.</summary>
    public static readonly List<int> skillMoveKeyList = [];

    public static void SDKLoginOut(bool isClearToken) => SDKCallback.Instance().LogOutFromGameInner(isClearToken, false);
    public static bool IsSwitchLogOutApiAvailable() => SDKCallback.Instance().IsSwitchLogOutApiAvailable();

    public static string GetLoginUserId()
    {
        var id = SDKCallback.Instance().gameUID;
        return string.IsNullOrEmpty(id) ? ServerTopWindow.LoginUserName : id;
    }

    /// <summary>The server last logged into; "1" before the first.</summary>
    public static string GetServerID()
    {
        var id = ConverUtil.gbkToUtf8String(ClientNetMng.serverID);
        return string.IsNullOrEmpty(id) ? "1" : id;
    }

    public static string GetDeviceModel() => Device.Model;
    public static int GetDevicePlatForm() => PhonePlatform;
    public static bool IsTVChannel() => SDKCallback.Instance().channelId is "2001" or "4001";
    public static bool IsCoolpadChannel() => SDKCallback.Instance().channelId == "3040";

    /// <summary>Login by scanning a code is off.</summary>
    public static bool IsScanLogin() => false;
    public static bool OpenDebug() => false;

    public static void PermissionRequestUtil(SDKCallback.ModuleType type, int viewTitleID, int viewMessageID, int viewCancelID, int viewSettingID,
        bool constantRequestPar, string[] permissionsPar) =>
        SDKCallback.Instance().permissionReRequest(type, GetDicByID(viewTitleID), GetDicByID(viewMessageID), GetDicByID(viewCancelID),
            GetDicByID(viewSettingID), constantRequestPar, permissionsPar);

    public static bool ShareOversea(ShareType shareType, ShareContentType shareContentType, string? url, string? content, string? title, string? urlIcon)
    {
        SDKCallback.Instance().ShareOversea(JsonSerializer.Serialize(new
        {
            wechatShareContentType = (int)shareContentType,
            wechatShareScene = (int)shareType,
            wechatShareDes = content,
            wechatShareIconPath = urlIcon,
            wechatShareTitle = title,
            wechatShareUrl = url,
        }));
        GameManager.ShareManager.SetShareResultCallback(null);
        return true;
    }

    /// <summary>The template's copy in the middle of its new parent, at full size; none without either.</summary>
    public static SceneObject? BindObjToParent(EngineObject? resObject, SceneObject? parentObject, string? name)
    {
        if (resObject == null || parentObject == null) return null;
        var child = SceneObject.Copy(resObject, parentObject.Transform);
        if (child == null) return null;
        child.Transform.LocalScale = Vector3.One;
        child.Transform.LocalPosition = Vector3.Zero;
        if (name != null) child.Name = name;
        return child;
    }

    /// <summary>The grid counts no children from now on, so that it can be filled again at once.</summary>
    public static void CleanGrid(SceneObject? grid)
    {
        if (grid == null) return;
        for (var i = 0; i < grid.Transform.ChildCount; i++) EngineObject.Destroy(grid.Transform.Child(i).Object);
        grid.Transform.DetachChildren();
    }

    /// <summary>The server counts radians from the x axis, we turn about the vertical axis.</summary>
    public static Quaternion DirServerToClient(float rad) => Quaternion.FromEuler(0f, rad * -180f / HalfTurn + 90f, 0f);
    public static float DirClientToServer(Quaternion rotate) => rotate.Euler.y * -HalfTurn / 180f + QuarterTurn;

    /// <summary>Brings an angle into 0 to 2π.</summary>
    public static float NormaliseDirection(float fDirection)
    {
        if (fDirection >= FullTurn) return Maths.Clamp(fDirection - FullTurn * (int)(fDirection / FullTurn), 0f, FullTurn);
        if (fDirection < 0f) return Maths.Clamp(fDirection + FullTurn * ((int)(-fDirection / FullTurn) + 1), 0f, FullTurn);
        return fDirection;
    }
}
