/*
 * Eases a bar towards a target. SetNextProgress stores the target, OnFrame steps towards it, and
 * SetProgress draws the bar and cursor.
 */
using Engine;
using WidgetKit;

/// <summary>A progress bar with a cursor. The bar moves gradually towards the next value, unless <see cref="UseRealProgress"/> is set.</summary>
public class KRClipSlider : Component
{
    const float FinishSpeed = 0.02f;

    public int LoadingBarTotalLength;
    public Sprite? LoadingBarForground;
    public Widget? LoadingCursor;
    public bool UseRealProgress;
    public float m_nextProgressValue, m_curProgressValue, m_curSpeed = 0.001f;

    public float CurSpeed { get => m_curSpeed; set => m_curSpeed = value; }

    public override void OnWake() => SetProgress(0f, true);

    public override void OnFrame()
    {
        // The bar doesn't run backwards: a target below the current value has no effect here.
        if (UseRealProgress || m_nextProgressValue <= m_curProgressValue) return;
        // The step is per frame and is cut short so as not to pass the target.
        SetProgress(m_curProgressValue + MathF.Min(m_curSpeed, m_nextProgressValue - m_curProgressValue), true);
    }

    public void SetNextProgress(float value)
    {
        m_nextProgressValue = value;
        if (value == 1f) m_curSpeed = FinishSpeed;
    }

    public void SetProgress(float value, bool updateCurProgressValue)
    {
        if (LoadingBarForground != null) LoadingBarForground.FillAmount = value;
        // Centres the track on 0: a length of 600 puts the cursor at -300, 0 and 300 for values 0,
        // 0.5 and 1.
        if (LoadingCursor != null) LoadingCursor.Transform.LocalPosition = new Vector3(LoadingBarTotalLength * value - LoadingBarTotalLength / 2, -2f, 0f);
        if (updateCurProgressValue) m_curProgressValue = value;
    }
}
