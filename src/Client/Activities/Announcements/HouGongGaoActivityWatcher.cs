/*
 * Keeps the members that callers of the announcement view expect, with empty bodies, and logs
 * focus changes. The open state is static, so it is shared by all components and outlasts each of
 * them.
 */
using Engine;
using WidgetKit;

public enum HouGongGaoOpenState { NoState = 0, HaveNoticeNoOpen = 1, RealOpen = 2 }

/// <summary>Scripts used this to show announcements. The methods remain for compatibility but do nothing.</summary>
public class HouGongGaoActivityWatcher : Component
{
    public static HouGongGaoOpenState isRealOpen;

    public bool webViewShowState;
    public Sprite? targetSprite;
    public SceneObject? emptyTips;

    /// <summary>
    /// A static constructor runs before the first use of the class, so the reset is registered
    /// before isRealOpen can be changed.
    /// </summary>
    static HouGongGaoActivityWatcher() => GameStatics.EndWithGame(static () => isRealOpen = HouGongGaoOpenState.NoState);

    public void InitWebView() { }
    public void LoadURL(string url) { }
    public void CleanCache() { }
    public void HideWebView() { }
    public void ShowWebView() { }
    public void UpdateSize(Sprite? TargetSprite) { }

    public override void OnFocus(bool focused) => Log.Info($"____________OnApplicationFocus,hasFocus:{focused}");
}

/// <summary>Marks the template of the activity window.</summary>
public class ActivityUIRoot : Component;

public class RemindIconData(int uniquenessId, bool operateType)
{
    public int uniquenessId = uniquenessId;
    public bool operateType = operateType;
}
