/*
 * Raises the blend weight towards a target frame by frame, and hands it to the shader at each
 * render.
 */
using Engine;
using WidgetKit;

/// <summary>Fades the loading background from pale to full colour. It never fades back by itself.</summary>
public class BackgroundFader : Component
{
    public float m_curProgressValue, m_nextProgressValue, m_curSpeed = 0.03f;

    public override void OnStart()
    {
        if (Get<TextureWidget>().Lives(out var picture))
        {
            if (picture.Shader == null) picture.Shader = Shader.Find("Engine/WidgetEffects");
            picture.OnRender += material => material.Set("_BlendWeight", m_curProgressValue);
        }
        SetProgress(0f);
    }

    public override void OnFrame()
    {
        // The speed is per frame, not per second: from 0 to 0.05, the steps are 0.03 and 0.02. A
        // lower target changes nothing.
        if (m_nextProgressValue > m_curProgressValue) m_curProgressValue += MathF.Min(m_nextProgressValue - m_curProgressValue, m_curSpeed);
    }

    public void SetProgress(float value) => m_curProgressValue = value;
    public void SetNextProgress(float value) => m_nextProgressValue = value;
}
