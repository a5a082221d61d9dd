/*
 * Reads a rectangle of the screen into a picture, which can then be saved or shared as JPEG. Blend
 * must finish first, because saving and picture sharing work from the picture and file name it
 * stores. For sharing, the JPEG is written to a file whose path goes to the platform. ShareResult
 * later passes the outcome to the script function held in shareResultCallback. Clean releases the
 * picture.
 */
using System.Collections;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>Captures part of the screen and shares it with friends. Scripts choose the area and are notified of the result.</summary>
public class ShareManager : Component
{
    public enum WeChatShareType { ToFriend = 0, ToFriendCircle = 1 }

    const int MAX_WIDTH = PictureScaling.MaxWidth, Quality = 80, PictureContent = 1, LinkContent = 3;

    /// <summary>
    /// Size of the captured area after clipping, not of the screen. Bytes takes the picture's
    /// proportions from it.
    /// </summary>
    int width, height;
    Picture? texture;
    string file_name = "";

    /// <summary>The script function that receives the result of the next share. It is called once.</summary>
    string? shareResultCallback;

    public void BlendTexture(string strfun, int x, int y, int w, int h) => StartTask(Blend(strfun, x, y, w, h));

    public IEnumerator Blend(string strfun, int x, int y, int w, int h)
    {
        Rendering.UseFullResolution();
        // The screen can only be read once the frame has been drawn.
        yield return Wait.FrameEnd;
        // Clips the area to the screen. With x = -50 and w = 200, left is 0 and right is 150. The
        // sum is a long so that large script values cannot overflow, and a negative w gives an
        // empty area.
        int left = Math.Clamp(x, 0, GameWindow.Width), right = (int)Math.Clamp((long)x + w, left, GameWindow.Width);
        int bottom = Math.Clamp(y, 0, GameWindow.Height), top = (int)Math.Clamp((long)y + h, bottom, GameWindow.Height);
        if (left == right || bottom == top)
        {
            Log.Error($"Cannot capture {w} × {h} pixels at {x}, {y}, because that area is outside the screen.");
            yield break;
        }
        (width, height) = (right - left, top - bottom);
        if (texture == null) texture = new Picture(width, height);
        texture.ReadScreen(new Rect(left, bottom, width, height));
        texture.Apply();
        // Set before the script is called, so the callback can save or share under the new name at
        // once.
        file_name = PictureScaling.NameOfNow();
        Scripts.Call(strfun);
    }

    public void Clean()
    {
        if (texture != null) Destroy(texture);
        texture = null;
    }

    byte[]? Bytes()
    {
        // Height divided by width preserves the proportions when scaling down: an area of 2400 ×
        // 1200 on a screen 2560 wide gives 0.5, and so 1920 × 960.
        if (texture != null) return PictureScaling.ToJpeg(texture, GameWindow.Width > MAX_WIDTH, (float)height / width, Quality);
        Log.Error("There is no picture to save or share.");
        return null;
    }

    public void SaveTexture()
    {
        if (Bytes() is { } picture) PlatformHelper.Instance().SavePhoto(picture, file_name);
    }

    /// <summary>
    /// Shares a link, so no captured picture is needed. It passes no result handler and leaves
    /// shareResultCallback as it was.
    /// </summary>
    public void WeChatShare(WeChatShareType shareType, string url, string content, string title, string urlIcon) =>
        KRSDKLibs.WeChatShare(url, (int)shareType, content, null, LinkContent, title, urlIcon);

    public void WeChatShare(WeChatShareType shareType, string shareText, string? callbackFunc)
    {
        if (Bytes() is not { } picture || PictureScaling.Save(picture, file_name) is not { } path) return;
        // Stored before the call, so that a result delivered during the call already finds it.
        shareResultCallback = callbackFunc;
        KRSDKLibs.WeChatShare(path, (int)shareType, shareText, ShareResult, PictureContent, "", "");
    }

    public void ShareOversea(Utils.ShareType shareType, Utils.ShareContentType shareContentType, string shareText, string? callbackFunc)
    {
        if (Bytes() is not { } picture || PictureScaling.Save(picture, file_name) is not { } path) return;
        Utils.ShareOversea(shareType, shareContentType, path, shareText, "", "");
        // ShareOversea clears the callback, so it is set afterwards.
        shareResultCallback = callbackFunc;
    }

    public void SetShareResultCallback(string? callbackFunc) => shareResultCallback = callbackFunc;

    /// <param name="errCode">0 for success.</param>
    public void ShareResult(int errCode)
    {
        Log.Info("ShareResult shareResultCallback " + shareResultCallback);
        if (shareResultCallback is not { Length: > 0 } waiting) return;
        // Cleared before the call, because the script may start another share and register a new
        // callback, which clearing afterwards would erase.
        shareResultCallback = null;
        Scripts.Call(waiting, errCode);
    }

    public bool IsWeChatEnvironmentOK() => KRSDKLibs.IsWeChatEnvironmentOK();

    /// <summary>
    /// Takes the first root whose scaling is not flexible, or 1 if there is none.
    /// </summary>
    public float GetPixelSizeAdjustment() => KitRoot.All.Where(static root => root.Scaling != Scaling.Flexible).Select(static root => root.UnitsPerPixel).FirstOrDefault(1f);

    public int GetShareScene(WeChatShareType shareType) => shareType == WeChatShareType.ToFriendCircle ? 1 : 0;
}
