using Engine;
using WidgetKit;

/// <summary>An image that grows on the screen and disappears after a few seconds. Its tweens run one after another.</summary>
public class SimpleSpriteTips : Component
{
    public class SimpleSpriteTipsInfo
    {
        public string SimpleSpriteTipsSpr = "";
        public float SimpleSpriteTipsTime;
    }

    static SimpleSpriteTips? m_Instance;

    readonly List<TweenScale> scales = [];
    public Sprite? TipsSprite;

    static SimpleSpriteTips() => GameStatics.EndWithGame(static () => m_Instance = null);

    public override void OnWake() => m_Instance = this;
    public override void OnStart() => Object.GetAllInTree(inactive: true, scales);

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    /// <summary>The callback that scripts pass when they open the window.</summary>
    public static void OnOpenWindow(bool success, object? info)
    {
        if (!success || info is not SimpleSpriteTipsInfo shown || !m_Instance.Lives(out var tip)) return;
        if (tip.TipsSprite != null) tip.TipsSprite.SpriteName = shown.SimpleSpriteTipsSpr;
        // The window may still be open with the previous image. Cancel that image's timer, or it would close the window too early.
        tip.CancelCalls(nameof(Close));
        tip.CallLater(nameof(Close), shown.SimpleSpriteTipsTime);
    }

    public void Close() => UIManager.CloseUI(UIInfo.SimpleSpriteTips);
    public void ScaleFinished() => PlayAgain(1);
    public void Scale2Finished() => PlayAgain(2);

    void PlayAgain(int index)
    {
        if (index >= scales.Count || !scales[index].Lives(out var next)) return;
        next.Forward();
        next.Rewind();
    }
}
