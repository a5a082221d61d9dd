/*
 * Holds audio settings without producing sound: the properties of a source only store what they
 * are given, and the playback methods have empty bodies. Since no call changes any state, Time
 * stays where the caller last set it, and code that waits for a sound to end continues
 * immediately.
 */
namespace Engine;

// Stand-in: silent, and every clip ends at once.

public enum LoadState { Unloaded, Loading, Loaded, Failed }

public sealed partial class AudioClip : EngineObject
{
    public float Length { get; internal set; }
    /// <summary>
    /// Starts as Unloaded, the enum's zero value, until code in this assembly assigns it.
    /// </summary>
    public LoadState State { get; internal set; }
}

public sealed partial class AudioSource : Component
{
    public AudioClip? Clip { get; set; }
    public float Volume { get; set; } = 1f;
    public float Pitch { get; set; } = 1f;
    public float SpatialBlend { get; set; }
    public float MinDistance { get; set; } = 1f;
    public float MaxDistance { get; set; } = 500f;
    public float Spread { get; set; }
    public float Doppler { get; set; } = 1f;
    /// <summary>A larger number is less important.</summary>
    public int Priority { get; set; } = 128;
    public bool Loop { get; set; }
    public bool Mute { get; set; }
    public bool PlayOnWake { get; set; } = true;
    public float Time { get; set; }
    public bool Playing => false;
    public void Play(float delay = 0f) { }
    public void Stop() { }
    public void Pause() { }
    public static void PlayAt(AudioClip clip, Vector3 point, float volume = 1f) { }
}

public sealed partial class AudioListener : Component
{
    public static float Volume { get; set; } = 1f;
}
