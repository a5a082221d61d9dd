using Engine;

/// <summary>A loaded variant of a sound, with the settings of the row that asked for it first.</summary>
public class SoundClip
{
    public AudioClip? m_Audioclip;
    public short m_priority = 128;
    public string m_name = "", m_path = "";
    public float m_minDistance = 10f, m_volume = 1f, m_delay, m_panLevel, m_spread, m_pitch = 1f;
    public bool m_isLoop;

    /// <summary>Copies that may sound at once.</summary>
    public short m_curMaxPlayingCount = 1;

    /// <summary>The variant, and the sound whose row was asked for.</summary>
    public short m_uID = -1;
    public int m_uBaseID = -1;

    /// <summary>Seconds since the start; <see cref="float.MaxValue"/> for music, which nobody may evict.</summary>
    public float m_LastActiveTime;
}
