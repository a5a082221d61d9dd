/*
 * Advances a particle system by hand with unscaled time, without end if bAlwaysPlay is set,
 * otherwise from Play until totalTime is reached.
 */
using Engine;

/// <summary>Keeps particles moving while game time is paused.</summary>
public class UIParticleSystemSimulate : Component
{
    public Particles? m_particleSystem;
    public float currentTime, totalTime;
    public bool bInPlay, bAlwaysPlay;

    public override void OnFrame()
    {
        if (m_particleSystem == null) return;
        if (bAlwaysPlay)
        {
            m_particleSystem.Advance(Clock.UnscaledDelta, true, false);
            return;
        }
        if (!bInPlay) return;
        // The check comes before the step, so the reset falls in the frame after the end: with
        // totalTime 1 and steps of 0.4, the time reaches 1.2 and the fourth frame resets it.
        if (currentTime >= totalTime)
        {
            (bInPlay, currentTime) = (false, 0f);
            m_particleSystem.Advance(0f, true, true);
            return;
        }
        m_particleSystem.Advance(Clock.UnscaledDelta, true, false);
        currentTime += Clock.UnscaledDelta;
    }

    public void Play()
    {
        if (bInPlay) return;
        (bInPlay, currentTime) = (true, 0f);
        if (m_particleSystem != null) m_particleSystem.Advance(0f, true, true);
    }
}
