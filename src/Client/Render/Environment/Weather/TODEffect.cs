/*
 * Drives a weather cycle whose strength moves between 0 for sun and 1 for rain and scales a
 * colour, particle counts and a sound volume. Initialize has to run first, because it records the
 * full counts and volume that later scaling starts from. After that, each UpdateTOD call lets
 * PlayLogic pick the phase or obey a manual request, lets EffectAudioSwitch start or stop
 * playback, and then lets WeightCalculate advance the running transition. StartTransition only
 * records the start, target and timing; the values themselves move in WeightCalculate.
 */
using Engine;

/// <summary>Weather that changes between sunny and rainy, with a colour, particles and a sound.</summary>
public abstract class TODEffect : Component
{
    public enum TODState { Sunny = 1, ToRainy = 2, Rainy = 3, ToSunny = 4 }

    const float Audible = 0.01f;

    /// <summary>
    /// Scales the particle counts and the result of GetCurrentWeight, but not the sound volume or
    /// the colour.
    /// </summary>
    public float m_fWeightFactor = 1f;

    /// <summary>Whether the weather changes automatically. If not, set <see cref="ManualSwitch"/> to 1 for rain or to -1 for sun.</summary>
    public bool LoopPlay = true;
    public int ManualSwitch;
    public TODState CurrentState = TODState.Sunny;
    public float SunnyTime = 300f, RainyTime = 200f, TransitionTime = 30f;

    /// <summary>The random variation of each duration, as a fraction.</summary>
    public float TODTimeRate = 0.5f;
    public Colour DestColor = Colour.White;
    public Curve? ColorCurve, EffectCurve;
    public List<Particles?> Effects = [];
    public string SoundName = "";
    public bool EffectMoveWithCamera = true;
    public Vector3 EffectCameraOffset;

    /// <summary>
    /// When the current state began and how long it lasts, in seconds. PlayLogic leaves the state
    /// once their sum has passed.
    /// </summary>
    protected float m_fLoopTime, m_fDuringTime;
    AudioSource? m_AudioSource;
    float m_fMaxVolume;
    Colour m_cStartColor = Colour.White, m_cCurrentColor = Colour.White, m_cDestColor = Colour.White;
    float m_fStartWeatherFactor, m_fCurrentWeatherFactor, m_fDestWeatherFactor = 1f, m_fTransitionStartTime, m_fTransitionDuringTime, m_fFactor;
    bool m_bUpdateActive, m_bReverseCurve, m_bPlayRain, m_bUpdatedThisFrame;
    /// <summary>
    /// The particle maximum of each effect as Initialize found it, at the same index as in Effects.
    /// It is kept because UpdateEffect overwrites the live maximum.
    /// </summary>
    int[] m_fRainParams = [];

    protected static float Now => Clock.SinceSceneLoad;
    protected float WeatherFactor => m_fCurrentWeatherFactor;
    /// <summary>
    /// With a rate of 0.5, 300 seconds becomes a value between 150 and 450.
    /// </summary>
    float Spread(float seconds) => seconds * (1f + Dice.Range(-TODTimeRate, TODTimeRate));

    protected void Initialize()
    {
        m_fRainParams = new int[Effects.Count];
        for (var i = 0; i < Effects.Count; i++)
        {
            // A single missing effect switches the whole object off and ends the setup before a
            // sound is requested.
            if (!Effects[i].Lives(out var effect))
            {
                Object.Active = false;
                return;
            }
            m_fRainParams[i] = effect.Maximum;
            effect.Stop();
        }
        m_AudioSource = Get<AudioSource>();
        if (m_AudioSource != null) m_fMaxVolume = m_AudioSource.Volume;
        if (m_AudioSource != null && SoundName.Length > 0) BundleManager.LoadSoundInQueue(BundleManager.PathSceneSoundBg + SoundName, true, OnLoadSound2);
        (ManualSwitch, m_fLoopTime) = (0, Now);
        // Rainy and ToSunny get a length of 0, so in loop mode PlayLogic moves on from them as
        // soon as the clock has advanced.
        m_fDuringTime = CurrentState == TODState.Sunny ? Spread(SunnyTime) : CurrentState == TODState.ToRainy ? Spread(TransitionTime) : 0f;
    }

    public void OnLoadSound2(string soundPath, EngineObject? curAudioClip, object? param1, object? param2, object? param3)
    {
        if (curAudioClip is AudioClip clip && clip != null)
        {
            // The source can be gone by the time the sound arrives. Nothing would play the clip
            // then, so its bundle is released here.
            if (m_AudioSource == null)
            {
                BundleManager.ReleaseCachedBundle(soundPath);
                return;
            }
            m_AudioSource.Clip = clip;
            // It may have started raining while the sound loaded.
            if (m_bPlayRain && SceneSoundsMng.Instance is { EnablePlaySounds: true }) m_AudioSource.Play();
            return;
        }
        // Without a clip the source has no use. Later code checks it for null, so the weather
        // carries on without sound.
        if (m_AudioSource != null) Destroy(m_AudioSource);
        m_AudioSource = null;
    }

    public void ReleaseSoundBundle()
    {
        if (SoundName.Length > 0) BundleManager.ReleaseCachedBundle(BundleManager.PathSceneSoundBg + SoundName);
    }

    public override void OnDestroyed() => ReleaseSoundBundle();

    protected virtual void TransitionEvent(bool isReverse) { }

    /// <summary>Starts a transition from the current weather.</summary>
    public void StartTransition(Colour destColor, float transitionTime, float weatherFactor, bool reverseCurve)
    {
        TransitionEvent(reverseCurve);
        (m_cStartColor, m_cDestColor) = (m_cCurrentColor, destColor);
        (m_fStartWeatherFactor, m_fDestWeatherFactor) = (m_fCurrentWeatherFactor, weatherFactor);
        (m_fTransitionStartTime, m_fTransitionDuringTime, m_bReverseCurve, m_bUpdateActive) = (Now, transitionTime, reverseCurve, true);
    }

    public void UpdateTOD()
    {
        m_bUpdatedThisFrame = false;
        PlayLogic();
        // Runs before WeightCalculate, so playback follows the strength that the previous call
        // left behind.
        EffectAudioSwitch();
        WeightCalculate();
    }

    protected virtual void PlayLogic()
    {
        if (!LoopPlay)
        {
            if (ManualSwitch == 1) StartTransition(DestColor, TransitionTime, 1f, false);
            else if (ManualSwitch == -1) StartTransition(Colour.White, TransitionTime, 0f, true);
            // Clearing the request makes it start one transition. Otherwise every call would
            // restart it from the current values.
            if (ManualSwitch is 1 or -1) ManualSwitch = 0;
            return;
        }
        // An undefined state stays as it is. Without the check, the last arm of the switch below
        // would treat it as ToSunny.
        if (Now <= m_fLoopTime + m_fDuringTime || !Enum.IsDefined(CurrentState)) return;
        m_fLoopTime = Now;
        (CurrentState, m_fDuringTime) = CurrentState switch
        {
            TODState.Sunny => (TODState.ToRainy, Spread(TransitionTime)),
            TODState.ToRainy => (TODState.Rainy, Spread(RainyTime)),
            TODState.Rainy => (TODState.ToSunny, Spread(TransitionTime)),
            _ => (TODState.Sunny, Spread(SunnyTime)),
        };
        // Only the two changing phases start a transition. Rainy and Sunny hold the strength that
        // was reached.
        if (CurrentState == TODState.ToRainy) StartTransition(DestColor, m_fDuringTime, 1f, false);
        else if (CurrentState == TODState.ToSunny) StartTransition(Colour.White, TransitionTime, 0f, true);
    }

    public void WeightCalculate()
    {
        if (!m_bUpdateActive) return;
        var elapsed = Now - m_fTransitionStartTime;
        if (elapsed >= m_fTransitionDuringTime)
        {
            m_bUpdateActive = false;
            return;
        }
        var t = MathF.Min(elapsed / m_fTransitionDuringTime, 1f);
        // A reverse transition reads the curves from right to left. After a quarter of the time t
        // is 0.75, and Progress turns a linear 0.75 back into a share of 0.25, so the values still
        // move from start to destination.
        if (m_bReverseCurve) t = 1f - t;
        var share = Progress(ColorCurve, t);
        m_cCurrentColor = m_cStartColor * (1f - share) + m_cDestColor * share;
        m_fCurrentWeatherFactor = m_fStartWeatherFactor + (m_fDestWeatherFactor - m_fStartWeatherFactor) * Progress(EffectCurve, t);
        UpdateEffect();
        // This is the position on the curve, not the share, so GetCurrentWeight falls towards 0
        // while the weather clears.
        m_fFactor = t;
    }

    float Progress(Curve? curve, float t)
    {
        var value = curve is { Keys.Length: > 0 } ? curve.Evaluate(t) : t;
        return m_bReverseCurve ? 1f - value : value;
    }

    public void UpdateEffect()
    {
        // Limits the work to one run per UpdateTOD call, which clears the flag.
        if (m_bUpdatedThisFrame) return;
        m_bUpdatedThisFrame = true;
        for (var i = 0; i < m_fRainParams.Length; i++)
            if (Effects[i].Lives(out var effect)) effect.Maximum = (int)(m_fRainParams[i] * m_fCurrentWeatherFactor * m_fWeightFactor);
        if (m_AudioSource != null) m_AudioSource.Volume = m_fMaxVolume * m_fCurrentWeatherFactor;
    }

    /// <summary>Starts or stops the particles and the sound, depending on the strength of the weather.</summary>
    public void EffectAudioSwitch()
    {
        // Acts only when the strength crosses the threshold, so playback is not restarted on each
        // call. At exactly 0.01 neither branch applies and the state is kept.
        if (m_bPlayRain && m_fCurrentWeatherFactor < Audible)
        {
            m_bPlayRain = false;
            foreach (var effect in Effects)
                if (effect != null) effect.Stop();
            if (m_AudioSource != null) m_AudioSource.Stop();
        }
        else if (!m_bPlayRain && m_fCurrentWeatherFactor > Audible)
        {
            m_bPlayRain = true;
            foreach (var effect in Effects)
                if (effect != null) effect.Play();
            if (m_AudioSource != null && SceneSoundsMng.Instance is { EnablePlaySounds: true }) m_AudioSource.Play();
        }
    }

    /// <summary>
    /// Switches only the sound. The particles and m_bPlayRain stay as they are, and sound is not
    /// started while the weather is too weak to hear.
    /// </summary>
    public void EffectAudioSwitch(bool isPlay)
    {
        if (m_AudioSource == null) return;
        if (!isPlay) m_AudioSource.Stop();
        else if (m_fCurrentWeatherFactor > Audible) m_AudioSource.Play();
    }

    public void SetWeight(float weight) => m_fWeightFactor = weight;

    /// <summary>Resets the weather to sunny so that it does not resume halfway when it is enabled again.</summary>
    public void ClearWeatherWeight()
    {
        (m_fCurrentWeatherFactor, m_fFactor, m_cCurrentColor, m_bUpdateActive) = (0f, 0f, Colour.White, false);
        // A sunny phase that is already running keeps its timer; any other phase is replaced by a
        // new sunny one.
        if (CurrentState != TODState.Sunny) (CurrentState, m_fLoopTime, m_fDuringTime) = (TODState.Sunny, Now, Spread(SunnyTime));
        // The strength is already 0 here, so this call stops the particles and sound if they were
        // playing.
        EffectAudioSwitch();
    }

    public Colour GetCurrentColor() => m_cCurrentColor;
    public float GetCurrentWeight() => m_fFactor * m_fWeightFactor;
}
