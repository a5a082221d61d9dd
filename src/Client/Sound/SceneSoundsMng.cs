using System.Collections;
using AreaTOD;
using Engine;

/// <summary>
/// The voices of a scene, which lie below this object: some sound as long as the player is near, others now and then. Those that belong
/// to an area are driven by it.
/// </summary>
public class SceneSoundsMng : Component
{
    /// <summary>A source that sounds now and then, and its seconds of sound and of silence.</summary>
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

    // Set in the scene. Where a list is shorter than the sources, the rest does without.
    public AudioSource[] m_RandomAudioList = [];
    /// <summary>How often each of them sounds, in percent.</summary>
    public int[] RandomGroup = [];
    /// <summary>Silence after each of them; none without the list, the clip's own length without an entry.</summary>
    public float[]? intervalTime;
    /// <summary>Clips to load, in the order of all sources; a source without one keeps its own.</summary>
    public string[] AutoClipName = [];

    AudioSource[] m_AllSceneAudioList = [];
    readonly List<AudioSource> m_SimpleSceneAudioList = [];
    readonly Dictionary<AudioSource, AudioSourceData> m_RandomAudioGroupList = [];
    Transform? m_trans;
    Vector3 m_LastPosition;
    bool m_EnablePlaySounds;
    float m_time;
    int counter;

    /// <summary>None in a scene without voices.</summary>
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

    /// <summary>True once a second.</summary>
    public bool IsCanUpdate()
    {
        m_time += Clock.Delta;
        if (m_time <= UpdateSeconds) return false;
        m_time = 0f;
        return true;
    }

    public static bool IsCanPlaySounds(int RandNum) => SoundTool.Wins(RandNum);

    /// <summary>Lets the steady sources sound that are in reach.</summary>
    /// <param name="bMandatory">Also when the listener stands still.</param>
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
        // The next scene's may have woken already.
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }
}
