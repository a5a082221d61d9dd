/*
 * Plays lightning flashes, one at a time, each followed by thunder. Setting ManualSwitch requests
 * a flash; OnFrame then picks an entry, stores the start time and starts the thunder task. While
 * the flash runs, the two factor methods read the entry's curves at its current age, and otherwise
 * they return 0. Sounds are loaded in OnStart, arrive through OnLoadSound2 and are released in
 * OnDestroyed.
 */
using System.Collections;
using Engine;

namespace AreaTOD;

/// <summary>
/// Describes one kind of flash. The sound name is set beforehand, and the clip is filled in once it
/// has loaded.
/// </summary>
public class LightningData
{
    public float LifeTime;

    /// <summary>Curves over the lifetime of a flash.</summary>
    public Curve? Brightness, PostEffect;
    public string? ThunderSoundName;
    public AudioClip? ThunderSound;
}

/// <summary>Controls when lightning flashes and when thunder follows. It draws nothing itself, but the scene is lit according to its brightness.</summary>
public class LightningEffect : Component
{
    /// <summary>
    /// Counts from the start of the flash, not its end. With a delay of 3 and a lifetime of 0.5,
    /// thunder starts 2.5 after the flash is over.
    /// </summary>
    public float ThunderSoundDelay = 3f;
    public List<LightningData> lightningData = [];

    /// <summary>Whether a flash starts whenever the component is enabled.</summary>
    public bool IsSkillEffect;

    /// <summary>Set this to 1 to start a flash.</summary>
    public int ManualSwitch;
    /// <summary>
    /// Chosen when a flash starts. It is -1 before the first one, so Factor checks m_bRunning
    /// before using it.
    /// </summary>
    int m_iRandomIndex = -1;
    float m_fStartTime = float.MinValue;
    AudioSource? m_AudioSource;
    bool m_bRunning;

    public override void OnStart()
    {
        // Passes the index along as param1, so each clip reaches its own entry in whatever order
        // the sounds finish loading.
        for (var i = 0; i < lightningData.Count; i++)
            if (lightningData[i].ThunderSoundName is { Length: > 0 } name) BundleManager.LoadSoundInQueue(BundleManager.PathSceneSoundBg + name, true, OnLoadSound2, i);
        m_AudioSource = Get<AudioSource>();
        EngineEffectsInterface.RegisterLightningEffect(this);
        // Without entries there is nothing to play, so the whole object is switched off.
        if (lightningData.Count == 0) Object.Active = false;
    }

    public override void OnEnabled()
    {
        if (IsSkillEffect) ManualSwitch = 1;
    }

    public void OnLoadSound2(string soundPath, EngineObject? curAudioClip, object? param1, object? param2, object? param3)
    {
        if (curAudioClip is AudioClip clip && clip != null && param1 is int index) lightningData[index].ThunderSound = clip;
    }

    public virtual float GetLightningBrightnessFactor() => Factor(static flash => flash.Brightness);
    public virtual float GetPostEffectFactor() => Factor(static flash => flash.PostEffect);

    /// <summary>
    /// Evaluates the curve at the elapsed share of the lifetime. A flash that started at 10 with a
    /// lifetime of 0.5 is read at 0.4 when the clock shows 10.2. The result is 0 without a running
    /// flash, a positive lifetime or a curve.
    /// </summary>
    float Factor(Func<LightningData, Curve?> curve)
    {
        if (!m_bRunning || lightningData[m_iRandomIndex] is not { LifeTime: > 0f } flash) return 0f;
        return curve(flash)?.Evaluate((Clock.SinceSceneLoad - m_fStartTime) / flash.LifeTime) ?? 0f;
    }

    /// <summary>
    /// Only stops a sound. Passing true starts nothing, as thunder is started by a flash.
    /// </summary>
    public void EffectAudioSwitch(bool isPlay)
    {
        if (!isPlay && m_AudioSource != null) m_AudioSource.Stop();
    }

    public void ReleaseSoundBundle()
    {
        foreach (var flash in lightningData)
            if (flash.ThunderSoundName != null) BundleManager.ReleaseCachedBundle(BundleManager.PathSceneSoundBg + flash.ThunderSoundName);
    }

    public override void OnDestroyed()
    {
        EngineEffectsInterface.UnRegisterLightningEffect(this);
        ReleaseSoundBundle();
    }

    public override void OnFrame()
    {
        if (lightningData.Count == 0) return;
        // A request made during a flash is not lost: ManualSwitch keeps its value until the
        // running flash has ended.
        if (!m_bRunning && ManualSwitch >= 1)
        {
            m_iRandomIndex = Dice.Range(0, lightningData.Count - 1);
            (m_fStartTime, m_bRunning, ManualSwitch) = (Clock.SinceSceneLoad, true, 0);
            // Without an audio source, or with sounds turned off, the flash still runs, but
            // silently.
            if (m_AudioSource != null && SceneSoundsMng.Instance is { EnablePlaySounds: true }) StartTask(WaitThunderPlay(m_AudioSource));
        }
        if (m_bRunning && Clock.SinceSceneLoad > m_fStartTime + lightningData[m_iRandomIndex].LifeTime) m_bRunning = false;
    }

    IEnumerator WaitThunderPlay(AudioSource thunder)
    {
        while (Clock.SinceSceneLoad < m_fStartTime + ThunderSoundDelay) yield return Wait.Frame;
        // The audio source may have been destroyed during the wait.
        if (thunder == null) yield break;
        thunder.Stop();
        thunder.Clip = lightningData[m_iRandomIndex].ThunderSound;
        thunder.Play();
        while (thunder != null && thunder.Playing) yield return Wait.Frame;
    }
}
