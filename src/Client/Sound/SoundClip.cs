using Engine;

/// <summary>A loaded variant of a sound, with the settings of the sound that first requested it.</summary>
public class SoundClip
{
    public AudioClip? m_Audioclip;
    public short m_priority = 128;
    public string m_name = "", m_path = "";
    public float m_minDistance = 10f, m_volume = 1f, m_delay, m_panLevel, m_spread, m_pitch = 1f;
    public bool m_isLoop;

    /// <summary>The maximum number of copies that play at once.</summary>
    public short m_curMaxPlayingCount = 1;

    /// <summary>The ID of the variant. <see cref="m_uBaseID"/> is the ID of the sound that requested it.</summary>
    public short m_uID = -1;
    public int m_uBaseID = -1;

    /// <summary>When the clip was last used, in seconds since the start. <see cref="float.MaxValue"/> for music, which is never evicted.</summary>
    public float m_LastActiveTime;
}
