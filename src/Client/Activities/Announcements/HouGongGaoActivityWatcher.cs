using Engine;
using WidgetKit;

public enum HouGongGaoOpenState { NoState = 0, HaveNoticeNoOpen = 1, RealOpen = 2 }

/// <summary>The announcement as scripts once drove it. They may still ask: nothing happens.</summary>
public class HouGongGaoActivityWatcher : Component
{
    public static HouGongGaoOpenState isRealOpen;

    public bool webViewShowState;
    public Sprite? targetSprite;
    public SceneObject? emptyTips;

    static HouGongGaoActivityWatcher() => GameStatics.EndWithGame(static () => isRealOpen = HouGongGaoOpenState.NoState);

    public void InitWebView() { }
    public void LoadURL(string url) { }
    public void CleanCache() { }
    public void HideWebView() { }
    public void ShowWebView() { }
    public void UpdateSize(Sprite? TargetSprite) { }

    public override void OnFocus(bool focused) => Log.Info($"____________OnApplicationFocus,hasFocus:{focused}");
}

/// <summary>Marks the template of the activities' window.</summary>
public class ActivityUIRoot : Component;

/// <summary>A sign that reminds of something.</summary>
public class RemindIconData(int uniquenessId, bool operateType)
{
    public int uniquenessId = uniquenessId;
    public bool operateType = operateType;
}
