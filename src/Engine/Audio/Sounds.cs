namespace Engine;

/// <summary>A sound that is playing on the device.</summary>
interface ISoundVoice
{
    /// <param name="direction">The direction of the sound relative to the listener: x right, y up, z forward. Zero for no direction.</param>
    void Set(float loudness, float pitch, Vector3 direction);
    void Stop();
}

interface ISoundDevice : IDisposable
{
    /// <summary>Starts a sound. Returns null while its samples are being decoded, or if all voices are in use.</summary>
    ISoundVoice? Start(SoundData sound, float at, bool loop);
    /// <summary>Reopens the output device if it was disconnected. Returns whether it was reopened, in which case all voices have stopped.</summary>
    bool ReopenIfDisconnected();
}

/// <summary>Manages all playing sounds and the sound device. Playback advances even without a device.</summary>
public static class Sounds
{
    /// <summary>
    /// The maximum number of sounds that are audible at once: music, 62 effects and the rest of the scene. If more are playing, the least important
    /// ones are silent.
    /// </summary>
    public const int MaxVoices = 80;

    const float RenewalPause = 1f;

    static readonly List<AudioSource> playing = [], byWeight = [];
    static float sinceRenewal;

    /// <summary>Whether the sound library was loaded. Also true on machines without a sound device.</summary>
    public static bool Available => Device is not null;

    internal static ISoundDevice? Device { get; set; }

    /// <summary>Gets the playing sources, in the order in which they were started.</summary>
    public static IReadOnlyList<AudioSource> Playing => playing;

    internal static void Add(AudioSource source) => playing.Add(source);

    internal static void Remove(AudioSource source)
    {
        playing.Remove(source);
        Silence(source);
    }

    /// <summary>Advances all sounds. They use real time, so slow motion does not affect them.</summary>
    internal static void Run()
    {
        for (var i = 0; i < playing.Count; i++)
        {
            var source = playing[i];
            if (source.Advance(Clock.UnscaledDelta)) continue;
            source.Stop();
            i--;
        }
        if (Device is not { } device) return;
        if ((sinceRenewal += Clock.UnscaledDelta) >= RenewalPause)
        {
            sinceRenewal = 0f;
            // Restart the sounds on the new device from their current positions.
            if (device.ReopenIfDisconnected()) playing.ForEach(Silence);
        }
        Play(device);
    }

    internal static void Clear()
    {
        foreach (var source in playing) Silence(source);
        playing.Clear();
        AudioListener.Reset();
    }

    static void Play(ISoundDevice device)
    {
        byWeight.Clear();
        byWeight.AddRange(playing);
        if (byWeight.Count > MaxVoices) byWeight.Sort(static (a, b) => a.Priority != b.Priority ? a.Priority.CompareTo(b.Priority) : b.Loudness.CompareTo(a.Loudness));
        var ear = AudioListener.Place;
        for (var i = 0; i < byWeight.Count; i++)
        {
            var source = byWeight[i];
            var loudness = source.Loudness;
            if (i >= MaxVoices || !source.Playing || loudness <= 0f)
            {
                Silence(source);
                continue;
            }
            if (source.Voice is null && (source.Voice = device.Start(source.Sound!, source.Time, source.Loop)) is null)
            {
                source.Begins = source.Time == 0f && source.Sound!.Awaited;
                continue;
            }
            var direction = ear == null || source.SpatialBlend <= 0f ? default
                : (ear.Rotation.Inverse * (source.Transform.Position - ear.Position)).Normalised * Maths.Clamp01(source.SpatialBlend);
            source.Voice.Set(loudness, source.Pitch, direction);
        }
    }

    static void Silence(AudioSource source)
    {
        source.Voice?.Stop();
        source.Voice = null;
    }
}
