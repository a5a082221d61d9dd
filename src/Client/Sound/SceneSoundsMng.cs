using System.Collections;
using AreaTOD;
using Engine;

/// <summary>
/// Plays the ambient sounds of a scene, which are children of this object. Some play continuously while the player is near, others at random. Sounds
/// that belong to an area are controlled by that area.
/// </summary>
public class SceneSoundsMng : Component
{
    /// <summary>
    /// A source that plays at random. <see cref="StopTime"/> is the length of its clip and <see cref="intervalTime"/> the pause after it, in seconds.
    /// </summary>
    public class AudioSourceData
    {
        public float StopTime, intervalTime;
        public bool bDoing;
        public int nRandom = Always;
        public AudioSource? MyAudioSource;
    }

    const int Always = 100;
    const float UpdateSeconds = 1f;

    static SceneSoundsMng? m_instance;

    // Set in the scene. The lists below may be shorter than this one.
    public AudioSource[] m_RandomAudioList = [];
    /// <summary>The probability of each random sound, in percent.</summary>
    public int[] RandomGroup = [];
    /// <summary>
    /// The pause after each random sound, in seconds. There is no pause if this is null. A source without an entry pauses for the length of its clip.
    /// </summary>
    public float[]? intervalTime;
    /// <summary>The clips to load for the sources, in order. A source without an entry keeps its own clip.</summary>
    public string[] AutoClipName = [];

    AudioSource[] m_AllSceneAudioList = [];
    readonly List<AudioSource> m_SimpleSceneAudioList = [];
    readonly Dictionary<AudioSource, AudioSourceData> m_RandomAudioGroupList = [];
    Transform? m_trans;
    Vector3 m_LastPosition;
    bool m_EnablePlaySounds;
    float m_time;
    int counter;

    /// <summary>The sounds of the current scene, or null if it has none.</summary>
    public static SceneSoundsMng? Instance => m_instance;

    public bool EnablePlaySounds
    {
        get => m_EnablePlaySounds;
        set
        {
            m_EnablePlaySounds = value;
            SetEnableSounds(value);
            EngineEffectsInterface.EngineEffectsAudioSwitch(value);
        }
    }

    public void SetTrans(Transform? trans) => m_trans = trans;

    public override void OnWake() => m_instance = this;

    public override void OnEnabled() => Init();

    void Init()
    {
        m_AllSceneAudioList = Object.GetAllInTree<AudioSource>(inactive: true);
        m_SimpleSceneAudioList.Clear();
        m_RandomAudioGroupList.Clear();
        counter = 0;
        for (var i = 0; i < m_AllSceneAudioList.Length; i++)
        {
            var source = m_AllSceneAudioList[i];
            if (i < AutoClipName.Length && !string.IsNullOrEmpty(AutoClipName[i]))
                BundleManager.LoadSoundInQueue(BundleManager.PathSceneSoundBg + AutoClipName[i], true, OnLoadSound, source);
            if (!m_RandomAudioList.Contains(source) && source.Get<AreaSound>() == null) m_SimpleSceneAudioList.Add(source);
        }
        EnablePlaySounds = !PlayerPreferenceData.CloseEffectSound;
    }

    void OnLoadSound(string soundPath, EngineObject? clip, object? param1, object? param2, object? param3)
    {
        var source = (AudioSource)param1!;
        if (clip != null && source == null)
        {
            BundleManager.ReleaseCachedBundle(soundPath);
            return;
        }
        if (clip != null) source!.Clip = clip as AudioClip;
        if (++counter == m_AllSceneAudioList.Length) ListRandomSources();
    }

    void ListRandomSources()
    {
        for (var i = 0; i < m_RandomAudioList.Length; i++)
        {
            var source = m_RandomAudioList[i];
            if (source == null || source.Clip == null) continue;
            var length = source.Clip.Length;
            m_RandomAudioGroupList[source] = new AudioSourceData
            {
                MyAudioSource = source, StopTime = length, nRandom = i < RandomGroup.Length ? RandomGroup[i] : Always,
                intervalTime = intervalTime is null ? 0f : i < intervalTime.Length ? intervalTime[i] : length,
            };
        }
    }

    public override void OnFrame()
    {
        if (!IsCanUpdate()) return;
        UpdateAudioSource(false);
        UpdateRandomAudio();
    }

    /// <summary>Returns true once a second.</summary>
    public bool IsCanUpdate()
    {
        m_time += Clock.Delta;
        if (m_time <= UpdateSeconds) return false;
        m_time = 0f;
        return true;
    }

    public static bool IsCanPlaySounds(int RandNum) => SoundTool.Succeeds(RandNum);

    /// <summary>Starts the continuous sounds that the listener is close enough to hear, and stops those that are too far away.</summary>
    /// <param name="bMandatory">Whether to update even if the listener has not moved.</param>
    void UpdateAudioSource(bool bMandatory)
    {
        if (m_trans == null || !m_EnablePlaySounds) return;
        var position = m_trans.Position;
        if (!bMandatory && position.Equals(m_LastPosition)) return;
        m_LastPosition = position;
        foreach (var source in m_SimpleSceneAudioList)
        {
            if (source == null) continue;
            var isNear = IsNear(source, position);
            if (isNear == source.Playing) continue;
            if (isNear) source.Play();
            else source.Stop();
        }
    }

    static bool IsNear(AudioSource source, Vector3 listener) => Vector3.Distance(source.Transform.Position, listener) <= source.MaxDistance;

    void UpdateRandomAudio()
    {
        if (!m_EnablePlaySounds || m_trans == null) return;
        foreach (var (source, data) in m_RandomAudioGroupList)
            if (!data.bDoing && source != null && IsNear(source, m_trans.Position)) StartTask(PlayInTurn(data, IsCanPlaySounds(data.nRandom)));
    }

    IEnumerator PlayInTurn(AudioSourceData data, bool isHeard)
    {
        if (data.MyAudioSource == null) yield break;
        data.bDoing = true;
        if (isHeard && m_EnablePlaySounds) data.MyAudioSource.Play();
        else data.MyAudioSource.Stop();
        yield return Wait.Seconds(data.StopTime);
        if (data.MyAudioSource != null) data.MyAudioSource.Stop();
        yield return Wait.Seconds(data.intervalTime);
        data.bDoing = false;
    }

    void SetEnableSounds(bool enable)
    {
        if (!enable)
            foreach (var source in m_AllSceneAudioList)
                if (source != null) source.Stop();
        UpdateAudioSource(enable);
    }

    public void UpdateAudioVolume(float fvolume)
    {
        foreach (var source in m_AllSceneAudioList)
            if (source != null) source.Volume *= fvolume;
    }

    public override void OnDestroyed()
    {
        foreach (var name in AutoClipName)
            if (!string.IsNullOrEmpty(name)) BundleManager.ReleaseCachedBundle(BundleManager.PathSceneSoundBg + name);
        // Keep the instance if it already belongs to the next scene.
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }
}
