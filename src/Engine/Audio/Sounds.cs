namespace Engine;

/// <summary>One sound on its way to the loudspeakers.</summary>
interface ISoundVoice
{
    /// <param name="direction">Where it comes from, as the listener is turned: x right, y up, z forward. Zero is everywhere.</param>
    void Set(float loudness, float pitch, Vector3 direction);
    void Stop();
}

interface ISoundDevice : IDisposable
{
    /// <summary>None while the samples are still being unpacked, or when all voices are taken.</summary>
    ISoundVoice? Start(SoundData sound, float at, bool loop);
    /// <summary>Asked now and then: true when the loudspeakers were gone and others took their place. All voices have fallen silent then.</summary>
    bool Renewed();
}

/// <summary>Everything that plays, and the device that makes it heard. Without one, time passes all the same.</summary>
public static class Sounds
{
    /// <summary>Music, 62 effects and the rest of the scene. The least important wait in silence.</summary>
    public const int MaxVoices = 80;

    const float RenewalPause = 1f;

    static readonly List<AudioSource> playing = [], byWeight = [];
    static float sinceRenewal;

    /// <summary>Somebody can hear them.</summary>
    public static bool Available => Device is not null;

    internal static ISoundDevice? Device { get; set; }

    /// <summary>Sources that play at the moment, in order of starting.</summary>
    public static IReadOnlyList<AudioSource> Playing => playing;

    internal static void Add(AudioSource source) => playing.Add(source);

    internal static void Remove(AudioSource source)
    {
        playing.Remove(source);
        Silence(source);
    }

    /// <summary>Sounds keep to the clock on the wall: slow motion does not stretch them.</summary>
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
            // They go on from where they are by now.
            if (device.Renewed()) playing.ForEach(Silence);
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
