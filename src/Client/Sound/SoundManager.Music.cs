using System.Collections;
using Engine;

// Background music. One track plays at a time, and fades out before the next one starts.
public partial class SoundManager
{
    public enum FadeMode { None = 0, FadeIn = 1, FadeOut = 2 }

    const float ShortestFade = 0.001f, ReplayFadeOut = 0.1f;

    /// <summary>The track that starts when the current one has faded out.</summary>
    SoundClip? m_NextSoundClip;
    int m_lastMusicID = -1;
    float m_CurBGVolume;

    FadeMode m_fadeMode;
    float m_fadeOutTime, m_fadeOutTimer, m_fadeInTime, m_fadeInTimer;

    /// <summary>The volume at which the fade-out started. It is below the full volume if another fade was running.</summary>
    float m_fadeOutVolume;

    /// <summary>The latest request. Clips of earlier requests are ignored if they arrive after it.</summary>
    SoundClipPools.SoundClipParam? m_wanted;
    TaskHandle? m_stopping;

    float MusicVolume => m_CurBGVolume * m_bgmVolume;

    /// <summary>The player's music volume, by which the volume of each track is multiplied. It takes effect immediately, even during a fade.</summary>
    public float m_bgmVolume
    {
        get;
        set
        {
            field = value;
            if (m_fadeMode == FadeMode.None) SetBGMVolume(MusicVolume);
        }
    } = 1f;

    /// <summary>Whether music is on. Switching it back on restarts the track that was requested last.</summary>
    public bool EnableBGM
    {
        get => m_EnableBGM;
        set
        {
            m_EnableBGM = value;
            var isPlaying = m_BGAudioSource.m_AudioSource.Playing;
            if (!value && isPlaying)
            {
                m_BGAudioSource.m_AudioSource.Stop();
                m_fadeMode = FadeMode.None;
                ForgetNext();
            }
            else if (value && !isPlaying && m_lastMusicID >= 0)
            {
                PlayBGMusic(m_lastMusicID, ReplayFadeOut, 0f);
            }
        }
    }

    /// <summary>Plays a track. While music is off, the track is only remembered.</summary>
    public void PlayBGMusic(int nClipID, float fadeOutTime, float fadeInTime)
    {
        if (AudioListener.Volume == 0f) return;
        if (nClipID < 0)
        {
            DebugLogger.LogError("PlayBGM id < 0");
            return;
        }
        m_lastMusicID = nClipID;
        if (!m_EnableBGM) return;
        m_wanted = new SoundClipPools.SoundClipParam(nClipID, fadeOutTime, fadeInTime);
        m_SoundClipPools.GetSoundClip(nClipID, playMusic, m_wanted);
    }

    void OnPlayBGMWithFade(SoundClip? clip, SoundClipPools.SoundClipParam param)
    {
        if (clip == null || param != m_wanted || m_NextSoundClip?.m_uID == clip.m_uID || !m_EnableBGM) return;
        StopTask(m_stopping);
        ForgetNext(clip.m_path);
        var source = m_BGAudioSource.m_AudioSource;
        m_fadeOutTime = source.Playing ? param.m_fadeOutTime : 0f;
        m_fadeInTime = param.m_fadeInTime;
        m_fadeOutTimer = m_fadeInTimer = 0f;
        m_CurBGVolume = clip.m_volume;
        clip.m_LastActiveTime = float.MaxValue;
        if (m_fadeOutTime < ShortestFade)
        {
            StartMusic(clip);
            return;
        }
        (m_NextSoundClip, m_fadeMode, m_fadeOutVolume) = (clip, FadeMode.FadeOut, source.Volume);
    }

    void StartMusic(SoundClip clip)
    {
        SetBGMAudioSource(clip);
        m_fadeMode = m_fadeInTime >= ShortestFade ? FadeMode.FadeIn : FadeMode.None;
        m_BGAudioSource.m_AudioSource.Volume = m_fadeMode == FadeMode.FadeIn ? 0f : MusicVolume;
        m_BGAudioSource.m_AudioSource.Play();
    }

    void SetBGMAudioSource(SoundClip clip)
    {
        var former = m_BGAudioSource.m_uID;
        if (former == clip.m_uID && m_BGAudioSource.m_AudioSource.Clip == clip.m_Audioclip) return;
        SetAudioSource(m_BGAudioSource, clip, 1f, Vector3.Zero, 0);
        if (former != clip.m_uID) m_SoundClipPools.ForceRemoveClipByID(former, clip.m_path);
    }

    /// <summary>Discards the track that was waiting to play. Its bundle is closed too, unless it is the given one.</summary>
    void ForgetNext(string path = "")
    {
        if (m_NextSoundClip is { } next && next.m_uID != m_BGAudioSource.m_uID) m_SoundClipPools.ForceRemoveClipByID(next.m_uID, path);
        m_NextSoundClip = null;
    }

    public override void OnFixedStep() => UpdateBGMusic();

    void UpdateBGMusic()
    {
        var source = m_BGAudioSource.m_AudioSource;
        if (m_fadeMode == FadeMode.FadeIn)
        {
            m_fadeInTimer += Clock.Delta;
            source.Volume = MathF.Min(m_fadeInTimer / m_fadeInTime, 1f) * MusicVolume;
            if (m_fadeInTimer >= m_fadeInTime) m_fadeMode = FadeMode.None;
        }
        else if (m_fadeMode == FadeMode.FadeOut)
        {
            m_fadeOutTimer += Clock.Delta;
            source.Volume = m_fadeOutVolume * (1f - m_fadeOutTimer / m_fadeOutTime);
            if (m_fadeOutTimer < m_fadeOutTime) return;
            var next = m_NextSoundClip!;
            m_NextSoundClip = null;
            StartMusic(next);
        }
    }

    public void StopBGM(float fadeTime)
    {
        if (!m_EnableBGM) return;
        m_wanted = null;
        ForgetNext();
        m_fadeMode = FadeMode.None;
        StopTask(m_stopping);
        m_stopping = StartTask(FadeAway(fadeTime));
    }

    IEnumerator FadeAway(float fadeTime)
    {
        var source = m_BGAudioSource.m_AudioSource;
        var from = source.Volume;
        for (var left = fadeTime; source.Playing; left -= Clock.Delta)
        {
            if (left <= 0f)
            {
                source.Stop();
                yield break;
            }
            source.Volume = left / fadeTime * from;
            yield return Wait.Frame;
        }
    }

    public void SetBGMVolume(float fVolume) => m_BGAudioSource.m_AudioSource.Volume = fVolume;
}
