using Engine;
using WidgetKit;

/// <summary>The window that shows the name of a finishing move. Its three parts appear one after another, and then fade out together.</summary>
public class DaBiShaLogic : Component
{
    const int Parts = 3;

    static readonly Vector3 size = new(1.5f, 1.5f, 1f);
    static float curCloseTime;
    static DaBiShaLogic? m_instance;

    /// <summary>The background, which is revealed from one side.</summary>
    public Sprite backGroudSpr = null!;
    TweenScale[] scale = [];
    public TweenAlpha alpha = null!;

    /// <summary>The time in seconds after which the window closes, even if its animations have not finished.</summary>
    public float autoCloseWindowTime = 2f;
    bool isShow = true;

    /// <summary>How fast the background is revealed. At 1, this takes one second.</summary>
    public float speed = 5f;

    static DaBiShaLogic() => GameStatics.EndWithGame(static () => curCloseTime = 0f);

    public static DaBiShaLogic? Instance() => m_instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_instance = this;

    public override void OnStart()
    {
        backGroudSpr.FillAmount = 0f;
        scale = [.. Object.GetAllInTree<TweenScale>(true)];
        Transform.LocalScale = size;
        Object.SetActive(false);
    }

    public void SetShow()
    {
        (isShow, curCloseTime) = (true, 0f);
        Object.SetActive(true);
        backGroudSpr.FillAmount = 0f;
        // Reset the animations, which the previous use may have left halfway or at their end.
        Rewind(alpha);
        foreach (var part in scale) Rewind(part);
        Restart(0);
    }

    static void Rewind(Tween tween)
    {
        tween.Enabled = false;
        tween.Rewind();
    }

    void Restart(int part)
    {
        if (scale.Length >= Parts) Restart(scale[part]);
    }

    static void Restart(Tween tween)
    {
        tween.Rewind();
        tween.Forward();
    }

    public void Scale1Finished() => Restart(1);
    public void Scale2Finished() => Restart(2);
    public void Scale3Finished() => Restart(alpha);

    public void AlphaFinished()
    {
        isShow = false;
        Object.SetActive(false);
    }

    public override void OnFrame() => backGroudSpr.FillAmount += speed * Clock.Delta;

    public override void OnFixedStep()
    {
        if (!isShow) return;
        if (curCloseTime < autoCloseWindowTime)
        {
            curCloseTime += Clock.FixedDelta;
            return;
        }
        curCloseTime = 0f;
        Object.SetActive(false);
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }
}
