namespace Engine;

/// <summary>
/// Plays a clip at the position of its object. Playback advances even without a sound device, and continues after the clip's bundle is closed.
/// </summary>
public sealed class AudioSource : Component
{
    AudioClip? clip;
    SoundData? sound;
    float volume = 1f;
    double wait;
    bool paused;

    internal ISoundVoice? Voice;
    /// <summary>
    /// Whether the next <see cref="Advance"/> leaves the position unchanged, because the sound has only just started or is still being decoded.
    /// Otherwise, short sounds would lose their beginning.
    /// </summary>
    internal bool Begins;

    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (ReferenceEquals(clip, value)) return;
            Stop();
            clip = value;
        }
    }

    public float Volume
    {
        get => volume;
        set => volume = Maths.Clamp01(value);
    }

    public float Pitch { get; set; } = 1f;
    /// <summary>0 for the same volume everywhere, 1 for a sound at the object's position.</summary>
    public float SpatialBlend { get; set; }
    /// <summary>The distance up to which the sound has full volume, in metres.</summary>
    public float MinDistance { get; set; } = 1f;
    /// <summary>The distance beyond which the volume no longer decreases, in metres.</summary>
    public float MaxDistance { get; set; } = 500f;
    public float Spread { get; set; }
    public float Doppler { get; set; } = 1f;
    /// <summary>Larger numbers are less important.</summary>
    public int Priority { get; set; } = 128;
    public bool Loop { get; set; }
    public bool Mute { get; set; }
    public bool PlayOnWake { get; set; } = true;
    /// <summary>The playback position in seconds.</summary>
    [NotCopied]
    public float Time { get; set; }

    public bool Playing => sound is not null && !paused;

    /// <summary>Gets the volume at the listener, from 0 to 1.</summary>
    public float Loudness
    {
        get
        {
            if (!Playing || Mute || wait > 0) return 0f;
            var far = 1f;
            if (SpatialBlend > 0f && AudioListener.Place is { } ear)
            {
                var distance = Maths.Clamp(Vector3.Distance(ear.Position, Transform.Position), MinDistance, MathF.Max(MinDistance, MaxDistance));
                far = distance <= 0f ? 1f : Maths.Lerp(1f, MinDistance / distance, SpatialBlend);
            }
            return Volume * AudioListener.Volume * far;
        }
    }

    /// <summary>
    /// Plays the clip from the beginning after a delay in seconds, or resumes it if it was paused. Does nothing while the source is disabled.
    /// </summary>
    public void Play(float delay = 0f)
    {
        if (paused && sound is not null)
        {
            paused = false;
            return;
        }
        Stop();
        if (!ActiveAndEnabled || clip == null) return;
        sound = clip.Data;
        wait = delay;
        Begins = true;
        Sounds.Add(this);
    }

    public void Stop()
    {
        if (sound is not null) Sounds.Remove(this);
        sound = null;
        paused = false;
        Time = 0f;
    }

    /// <summary>Pauses the sound. <see cref="Play"/> resumes it.</summary>
    public void Pause() => paused = sound is not null;

    /// <summary>Plays a clip once at a position, using a temporary object.</summary>
    /// <param name="spatialBlend">0 for the same volume everywhere, 1 for a sound at the given position.</param>
    public static void PlayAt(AudioClip clip, Vector3 point, float volume = 1f, float spatialBlend = 1f)
    {
        var o = new SceneObject("One shot audio");
        o.Transform.Position = point;
        var source = o.Add<AudioSource>();
        source.Clip = clip;
        source.Volume = volume;
        source.SpatialBlend = spatialBlend;
        source.Play();
        Destroy(o, clip.Length);
    }

    public override void OnEnabled()
    {
        if (PlayOnWake) Play();
    }

    public override void OnDisabled() => Stop();

    internal SoundData? Sound => sound;

    /// <summary>Advances playback. Returns false when the sound has ended.</summary>
    internal bool Advance(float seconds)
    {
        if (paused || sound is null) return sound is not null;
        if (wait > 0)
        {
            wait -= seconds;
            Begins = wait > 0;
            return true;
        }
        if (Begins)
        {
            Begins = false;
            return true;
        }
        Time += seconds * Pitch;
        if (Time < sound.Length) return true;
        if (!Loop) return false;
        Time = Maths.Repeat(Time, sound.Length);
        return true;
    }
}

/// <summary>The position from which sounds are heard. If several are enabled, the last one is used.</summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];
    static float volume = 1f;

    /// <summary>Gets or sets the master volume, from 0 to 1.</summary>
    public static float Volume
    {
        get => volume;
        set => volume = Maths.Clamp01(value);
    }

    internal static Transform? Place => all.Count > 0 ? all[^1].Transform : null;

    public override void OnEnabled() => all.Add(this);
    public override void OnDisabled() => all.Remove(this);

    internal static void Reset()
    {
        all.Clear();
        volume = 1f;
    }
}
