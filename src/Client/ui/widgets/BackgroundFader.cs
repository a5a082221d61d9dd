/*
 * Blends the loading picture by a weight that rises frame by frame towards a target and is handed
 * to the material when the picture renders. SetNextProgress sets the target, while SetProgress
 * changes the weight at once.
 */
using Engine;
using WidgetKit;

/// <summary>Blends the loading background towards its second picture; it never goes back by itself.</summary>
public class BackgroundFader : Component
{
    public float m_curProgressValue, m_nextProgressValue, m_curSpeed = 0.03f;

    public override void OnStart()
    {
        if (Get<TextureWidget>().Lives(out var picture)) picture.OnRender += material => material.Set("_BlendWeight", m_curProgressValue);
        SetProgress(0f);
    }

    public override void OnFrame()
    {
        // The smaller step prevents overshooting: from 0.98 towards 1, it adds 0.02 instead of
        // 0.03.
        if (m_nextProgressValue > m_curProgressValue) m_curProgressValue += MathF.Min(m_nextProgressValue - m_curProgressValue, m_curSpeed);
    }

    public void SetProgress(float value) => m_curProgressValue = value;
    public void SetNextProgress(float value) => m_nextProgressValue = value;
}
