/*
 * Packs the details of an overseas share into JSON for SDKCallback, then clears the share callback
 * so that an earlier share's script function does not receive this result.
 */
using System.Text.Json;

namespace GCGame;

public partial class Utils
{
    public enum ShareType { ToLine = 0, ToFaceBook = 1 }
    public enum ShareContentType { ToFBPhoto = 1, FBContent = 3 }

    public static bool ShareOversea(ShareType shareType, ShareContentType shareContentType, string? url, string? content, string? title, string? urlIcon)
    {
        // The property names become the JSON keys, so renaming one changes the message that the
        // receiver gets.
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
}
