using Engine;
using GCGame.Table;

/// <summary>A cache of loaded sounds. When it is full, the least recently played sound is removed.</summary>
public class SoundClipPools
{
    public delegate void GetSoundClipDelegate(SoundClip? soundClip, SoundClipParam param);

    /// <summary>The parameters of a request, which are passed on to its callback.</summary>
    public class SoundClipParam
    {
        public float m_volumeFactor = 1f, m_fadeOutTime, m_fadeInTime;

        /// <summary>The requested music track.</summary>
        public int m_clipID;

        /// <summary>The chosen variant.</summary>
        public int m_soundsID;

        /// <summary>The ID for stopping the sound, or 0 for music.</summary>
        public uint m_playGlobalID;
        public Vector3 m_playPosition;

        public SoundClipParam(float volumeFactor, Vector3 playPosition, uint playGlobalID) =>
            (m_volumeFactor, m_playPosition, m_playGlobalID) = (volumeFactor, playPosition, playGlobalID);

        public SoundClipParam(int clipID, float fadeOutTime, float fadeInTime) =>
            (m_clipID, m_fadeOutTime, m_fadeInTime) = (clipID, fadeOutTime, fadeInTime);
    }

    const float Never = 100000000f;

    public readonly Dictionary<int, SoundClip> m_SoundClipMap = [];

    /// <summary>Sounds whose clips are still loading. Stopping a sound removes it from this set, so its clip is dropped when it arrives.</summary>
    readonly HashSet<uint> loadingSounds = [];

    readonly BundleManager.LoadSingleFinish loaded;

    public SoundClipPools() => loaded = OnLoadSound2;

    /// <summary>Passes a variant of the sound to the callback, or null if there is none. Calls back immediately if the variant is already loaded.</summary>
    public void GetSoundClip(int nSoundId, GetSoundClipDelegate delFun, SoundClipParam param)
    {
        if (nSoundId < 0) return;
        var key = param.m_soundsID = SoundTool.GetChildSoundId(nSoundId);
        // If the clip is missing, load it again. Its bundle may have been closed together with another variant from the same bundle.
        if (m_SoundClipMap.TryGetValue(key, out var clip) && clip.m_Audioclip != null)
        {
            clip.m_LastActiveTime = Clock.RealNow;
            delFun(clip, param);
            return;
        }
        if (m_SoundClipMap.Count > SoundManager.m_SFXChannelsCount) RemoveLastUnUsedClip();
        if (TableManager.GetSoundsByID(nSoundId, 0) is not { } row)
        {
            DebugLogger.Log("sound id {0} is null", nSoundId);
            delFun(null, param);
            return;
        }
        if (SoundTool.GetFullPath(key) is not { Length: > 0 } path)
        {
            delFun(null, param);
            return;
        }
        if (param.m_playGlobalID != 0) loadingSounds.Add(param.m_playGlobalID);
        BundleManager.LoadSoundInQueue(path, true, loaded, row, delFun, param);
    }

    /// <summary>Cancels a sound that is still loading. Returns false if it is not loading.</summary>
    public bool ForgetLoading(uint playGlobalID) => loadingSounds.Remove(playGlobalID);

    void OnLoadSound2(string soundPath, EngineObject? curAudioClip, object? param1, object? param2, object? param3)
    {
        var (row, delFun, param) = ((Tab_Sounds)param1!, (GetSoundClipDelegate)param2!, (SoundClipParam)param3!);
        var isWanted = param.m_playGlobalID == 0 || loadingSounds.Remove(param.m_playGlobalID);
        SoundClip? clip = null;
        if (curAudioClip is not AudioClip audio || audio == null) DebugLogger.Log("sound clip {0} is null", soundPath);
        else if (audio.State == LoadState.Failed) DebugLogger.LogError($"Audio loaded failed:{soundPath}{audio.State}");
        else if (isWanted) clip = Keep(row, audio, soundPath, param.m_soundsID);
        else if (!m_SoundClipMap.ContainsKey(param.m_soundsID)) BundleManager.ReleaseCachedBundle(soundPath);
        delFun(clip, param);
    }

    SoundClip Keep(Tab_Sounds row, AudioClip audio, string path, int key)
    {
        // If the variant was requested twice before it was loaded, keep the first clip.
        if (m_SoundClipMap.TryGetValue(key, out var known) && known.m_Audioclip != null) return known;
        return m_SoundClipMap[key] = new SoundClip
        {
            m_Audioclip = audio, m_path = path, m_uID = (short)key, m_uBaseID = row.Id, m_name = row.Name, m_LastActiveTime = Clock.RealNow,
            m_delay = row.Delay, m_minDistance = row.MinDistance, m_panLevel = row.PanLevel, m_spread = row.Spread, m_volume = row.Volume,
            m_isLoop = row.IsLoop, m_curMaxPlayingCount = row.CurMaxPlayingCount, m_priority = row.Priority,
        };
    }

    void RemoveLastUnUsedClip()
    {
        var (oldest, when) = (-1, Never);
        foreach (var (key, clip) in m_SoundClipMap)
            if (clip.m_LastActiveTime < when) (oldest, when) = (key, clip.m_LastActiveTime);
        if (oldest >= 0) ForceRemoveClipByID(oldest, "");
    }

    /// <summary>Removes a clip. Its bundle is closed too, unless it is the given one.</summary>
    public void ForceRemoveClipByID(int uid, string path)
    {
        if (uid == -1 || !m_SoundClipMap.Remove(uid, out var clip)) return;
        if (clip.m_path != path) BundleManager.ReleaseCachedBundle(clip.m_path);
    }
}
