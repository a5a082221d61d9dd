using Engine;
using WidgetKit;

/// <summary>A window that shows a web page, which is placed over a sprite in the template.</summary>
public class HouGongGaoPC : Component
{
    const int PageWidth = 847, PageHeight = 460;

    /// <summary>Whether a page has been requested.</summary>
    public bool webViewShowState;
    public Sprite? targetSprite;
    public WebPage? webViewLogic;

    /// <summary>Shown if the page cannot be loaded.</summary>
    public SceneObject? emptyTips;

    public override void OnStart() => GameWindow.Resized += OnScreenResize;

    public override void OnDestroyed()
    {
        if (webViewLogic != null) webViewLogic.FetchFailed -= OnFetchError;
        GameWindow.Resized -= OnScreenResize;
        GameWindow.PointerVisible = true;
    }

    /// <summary>Opens a page. Addresses come from scripts, so only HTTP and HTTPS are allowed.</summary>
    public void LoadURL(string url)
    {
        if (webViewLogic != null)
        {
            webViewLogic.Object.Active = true;
            webViewLogic.UpdateOnce();
            webViewLogic.FetchFailed -= OnFetchError;
            webViewLogic.FetchFailed += OnFetchError;
            if (Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps)) webViewLogic.Url = url;
            else Refuse(url);
        }
        UpdateSize(targetSprite);
        webViewShowState = true;
    }

    void Refuse(string url)
    {
        Log.Warning($"Cannot open {url} because it is not a web address.");
        OnFetchError(webViewLogic);
    }

    /// <summary>Places the page over a sprite.</summary>
    public void UpdateSize(Sprite? TargetSprite)
    {
        if (TargetSprite == null || webViewLogic == null || !UIManager.Instance.Lives(out var windows) || !windows.UICamera.Lives(out var kit)) return;
        if (!KitRoot.All.FirstOrDefault(static root => root != null && root.Scaling != Scaling.Flexible).Lives(out var root)) return;
        var area = AreaOver(kit.Camera.WorldToScreen(TargetSprite.Transform.Position), TargetSprite.Width, TargetSprite.Height, root.UnitsPerPixel, root.ActiveHeight);
        webViewLogic.LowerLeft = new Vector2((int)area.x, (int)(GameWindow.Height - area.height - area.y));
        webViewLogic.UpperRight = new Vector2((int)-(GameWindow.Width - area.x - area.width), (int)-area.y);
        webViewLogic.Resize(PageWidth, PageHeight);
    }

    /// <summary>Returns the area of a sprite in pixels, relative to the top left corner of the game window.</summary>
    internal static Rect AreaOver(Vector3 middle, int width, int height, float unitsPerPixel, int activeHeight) => new(
        middle.x - width / 2 / unitsPerPixel, activeHeight / unitsPerPixel - (middle.y + height / 2 / unitsPerPixel), width / unitsPerPixel, height / unitsPerPixel);

    public void OnFetchError(object? node)
    {
        webViewLogic.SetShown(false);
        emptyTips.SetShown(true);
    }

    public void OnScreenResize() => UpdateSize(targetSprite);

    /// <summary>Closes the page when another window needs to be visible, because web pages cover everything.</summary>
    public override void OnFrame()
    {
        if (UIManager.Instance.Lives(out var windows) && (windows.IsUIShow(UIInfo.MessageBox) || windows.IsHideLayer(UIPathData.UIType.TYPE_POP) || !Object.Active))
            UIManager.CloseUI(UIInfo.HouGongGaoPC);
    }
}
