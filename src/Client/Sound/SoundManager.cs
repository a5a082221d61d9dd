using Engine;

/// <summary>Plays the sounds and music of the sound tables, using 62 channels for effects and one for music.</summary>
public partial class SoundManager : Component
{
    /// <summary>A channel and the sound that it last played.</summary>
    public class MyAudioSource(AudioSource source)
    {
        /// <summary>The ID of the variant. <see cref="m_uBaseID"/> is the ID of the sound that was requested.</summary>
        public short m_uID = -1;
        public int m_uBaseID = -1;
        public uint m_uGlobalID;
        public readonly AudioSource m_AudioSource = source;
    }

    const int Channels = 62;

    /// <summary>The maximum number of sounds kept loaded.</summary>
    public static int m_SFXChannelsCount = Channels;
    public static bool m_EnableBGM = true, m_EnableSFX = true;
    public static uint m_uGlobalIDGenerator = 1;

    public SoundClipPools m_SoundClipPools = new();
    public float m_sfxVolume = 1f;

    readonly MyAudioSource[] m_SFXChannel = new MyAudioSource[Channels];
    MyAudioSource m_BGAudioSource = null!;
    readonly HashSet<int> m_playedSoundEffectOneFrame = [];
    readonly SoundClipPools.GetSoundClipDelegate playEffect, playMusic;

    /// <summary>A finished request, kept for reuse.</summary>
    SoundClipPools.SoundClipParam? spareRequest;

    public SoundManager() => (playEffect, playMusic) = (OnPlaySoundEffect, OnPlayBGMWithFade);

    /// <summary>Whether new sound effects are played. Effects that are already playing continue when this is switched off.</summary>
    public bool EnableSFX
    {
        get => m_EnableSFX;
        set => m_EnableSFX = value;
    }

    static SoundManager() => GameStatics.EndWithGame(static () => (m_SFXChannelsCount, m_EnableBGM, m_EnableSFX, m_uGlobalIDGenerator) = (Channels, true, true, 1));

    public override void OnWake()
    {
        for (var i = 0; i < Channels; i++) m_SFXChannel[i] = AddChannel($"AudioSourceObj{i + 1}");
        m_BGAudioSource = AddChannel("AudioSourceObjBGM");
    }

    MyAudioSource AddChannel(string name)
    {
        var channel = new SceneObject(name);
        channel.Transform.SetParent(Transform, false);
        var source = channel.Add<AudioSource>();
        source.PlayOnWake = false;
        return new MyAudioSource(source);
    }

    public override void OnStart()
    {
        EnableBGM = !PlayerPreferenceData.CloseBGMSound;
        EnableSFX = !PlayerPreferenceData.CloseEffectSound;
    }

    public override void OnFrameEnd() => m_playedSoundEffectOneFrame.Clear();

    /// <summary>Returns an ID for stopping a sound. It is never 0, because 0 means that a sound was not played.</summary>
    public uint GenerateGlobalID()
    {
        var id = m_uGlobalIDGenerator;
        m_uGlobalIDGenerator = id == uint.MaxValue ? 1 : id + 1;
        return id;
    }

    public uint PlaySoundEffect(int nSoundID, float volumeFactor = 1f) => Request(nSoundID, Vector3.Zero, volumeFactor);

    public uint PlaySoundEffectAtPos(int nSoundID, Vector3 playSoundPos, float volumeFactor = 1f) =>
        nSoundID < 0 ? 0 : Request(nSoundID, playSoundPos, volumeFactor);

    /// <summary>
    /// Plays a sound without placing it in the world. Its volume depends on the distance between the two given positions. Beyond four metres, it is
    /// not played.
    /// </summary>
    public uint PlaySoundEffectAtPos(int nSoundID, Vector3 playSoundPos, Vector3 listenerPos) =>
        PlayNear(nSoundID, (0.4f - GlobalFunction.GetDistance2D(playSoundPos, listenerPos) / 10f) * 2.5f, 0.01f);

    /// <summary>Like <see cref="PlaySoundEffectAtPos(int, Vector3, Vector3)"/>, but audible up to six metres away.</summary>
    public uint PlaySoundEffectAtPos2(int nSoundID, Vector3 playSoundPos, Vector3 listenerPos) =>
        PlayNear(nSoundID, (0.6f - GlobalFunction.GetDistance2D(playSoundPos, listenerPos) / 10f) * 1.67f, 0.05f);

    uint PlayNear(int nSoundID, float factor, float min) => nSoundID < 0 || factor < min ? 0 : PlaySoundEffect(nSoundID, MathF.Min(factor, 1f));

    uint Request(int nSoundID, Vector3 position, float volumeFactor)
    {
        if (AudioListener.Volume == 0f || !m_EnableSFX || !m_playedSoundEffectOneFrame.Add(nSoundID)) return 0;
        var id = GenerateGlobalID();
        var request = spareRequest ?? new SoundClipPools.SoundClipParam(volumeFactor, position, id);
        spareRequest = null;
        (request.m_volumeFactor, request.m_playPosition, request.m_playGlobalID) = (volumeFactor, position, id);
        m_SoundClipPools.GetSoundClip(nSoundID, playEffect, request);
        return id;
    }

    void OnPlaySoundEffect(SoundClip? clip, SoundClipPools.SoundClipParam param)
    {
        if (clip != null) PlaySoundEffect(clip, param.m_volumeFactor, param.m_playPosition, param.m_playGlobalID);
        spareRequest = param;
    }

    void PlaySoundEffect(SoundClip soundClip, float volumeFactor, Vector3 playSoundPos, uint playGlobalID)
    {
        if (!m_EnableSFX || string.IsNullOrEmpty(soundClip.m_path)) return;
        if (soundClip.m_Audioclip == null)
        {
            DebugLogger.LogError("PlaySoundEffect soundClip.Audioclip is null");
            return;
        }
        if (ChooseChannel(soundClip) is not { } channel) return;
        channel.m_AudioSource.Stop();
        SetAudioSource(channel, soundClip, volumeFactor, playSoundPos, playGlobalID);
        channel.m_AudioSource.Play(soundClip.m_delay);
    }

    /// <summary>
    /// Returns an idle channel, preferably one that last played the same sound, or else the channel with the least important sound. Returns null if
    /// the maximum number of copies is already playing.
    /// </summary>
    MyAudioSource? ChooseChannel(SoundClip soundClip)
    {
        int firstIdle = -1, sameIdle = -1, playing = 0, lowest = 0;
        for (var i = 0; i < m_SFXChannel.Length; i++)
        {
            var source = m_SFXChannel[i].m_AudioSource;
            var held = source.Clip;
            if (firstIdle < 0 && !source.Playing && (held == null || held.State == LoadState.Loaded)) firstIdle = i;
            if (held == null) continue;
            if (m_SFXChannel[i].m_uID == soundClip.m_uID)
            {
                if (source.Playing)
                {
                    if (++playing >= soundClip.m_curMaxPlayingCount) break;
                }
                else if (sameIdle < 0)
                {
                    sameIdle = i;
                }
            }
            if (source.Priority > m_SFXChannel[lowest].m_AudioSource.Priority) lowest = i;
        }
        if (playing >= soundClip.m_curMaxPlayingCount) return null;
        return m_SFXChannel[sameIdle >= 0 ? sameIdle : firstIdle >= 0 ? firstIdle : lowest];
    }

    void SetAudioSource(MyAudioSource channel, SoundClip soundClip, float volumeFactor, Vector3 position, uint playGlobalID)
    {
        if (soundClip.m_Audioclip == null)
        {
            DebugLogger.LogError("Error Clip null, please resolve");
            return;
        }
        var source = channel.m_AudioSource;
        source.Clip = soundClip.m_Audioclip;
        source.Volume = soundClip.m_volume * volumeFactor * m_sfxVolume;
        source.Spread = soundClip.m_spread;
        source.Pitch = SoundTool.GetRandPitch(soundClip.m_uBaseID);
        source.Priority = soundClip.m_priority;
        source.SpatialBlend = soundClip.m_panLevel;
        source.MinDistance = soundClip.m_minDistance;
        source.Loop = soundClip.m_isLoop;
        source.Doppler = 0f;
        source.Transform.Position = position;
        (channel.m_uID, channel.m_uBaseID, channel.m_uGlobalID) = (soundClip.m_uID, soundClip.m_uBaseID, playGlobalID);
    }

    public void StopSoundEffect(int nSoundID)
    {
        foreach (var channel in m_SFXChannel)
            if (channel.m_uBaseID == nSoundID) channel.m_AudioSource.Stop();
    }

    /// <summary>Stops a sound, or cancels it if it is still loading.</summary>
    public void StopSoundEffectByGlobalID(uint playGlobalID)
    {
        if (m_SoundClipPools.ForgetLoading(playGlobalID)) return;
        foreach (var channel in m_SFXChannel)
            if (channel.m_uGlobalID == playGlobalID) channel.m_AudioSource.Stop();
    }

    public void SetSfxSoundVolumeByGlobalID(uint playGlobalID, float fVolume)
    {
        foreach (var channel in m_SFXChannel)
            if (channel.m_uGlobalID == playGlobalID) channel.m_AudioSource.Volume = fVolume;
    }

    public void StopAllSoundEffect()
    {
        foreach (var channel in m_SFXChannel) channel.m_AudioSource.Stop();
    }

    public bool IsSoundPlaying(int nSoundID)
    {
        foreach (var channel in m_SFXChannel)
            if (channel.m_uBaseID == nSoundID && channel.m_AudioSource.Playing) return true;
        return false;
    }
}
