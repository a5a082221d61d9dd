namespace Engine;

/// <summary>
/// Plays a clip at its object's place. Time passes with or without a sound device; a sound goes on although its clip was closed.
/// </summary>
public sealed class AudioSource : Component
{
    AudioClip? clip;
    SoundData? sound;
    float volume = 1f;
    double wait;
    bool paused;

    internal ISoundVoice? Voice;
    /// <summary>Time stands still before the first sample: short sounds live by their beginning.</summary>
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
    /// <summary>0 sounds the same everywhere, 1 comes from its place.</summary>
    public float SpatialBlend { get; set; }
    /// <summary>Full volume up to here, then less with distance.</summary>
    public float MinDistance { get; set; } = 1f;
    /// <summary>Beyond it the volume stays as it is there.</summary>
    public float MaxDistance { get; set; } = 500f;
    public float Spread { get; set; }
    public float Doppler { get; set; } = 1f;
    /// <summary>A larger number is less important.</summary>
    public int Priority { get; set; } = 128;
    public bool Loop { get; set; }
    public bool Mute { get; set; }
    public bool PlayOnWake { get; set; } = true;
    /// <summary>Seconds from the clip's beginning.</summary>
    [NotCopied]
    public float Time { get; set; }

    public bool Playing => sound is not null && !paused;

    /// <summary>As it arrives at the listener, 0 to 1.</summary>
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

    /// <summary>From the beginning, after some seconds. Nothing happens while the source is switched off.</summary>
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

    /// <summary><see cref="Play"/> goes on from here.</summary>
    public void Pause() => paused = sound is not null;

    /// <summary>Plays once at a place, whatever becomes of the caller.</summary>
    /// <param name="spatialBlend">0 sounds the same everywhere.</param>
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

    /// <summary>False once the sound is over.</summary>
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

/// <summary>The ear. The last one switched on counts.</summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];
    static float volume = 1f;

    /// <summary>Of everything; 0 silences.</summary>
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
