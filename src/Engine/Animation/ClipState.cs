namespace Engine;

/// <summary>The playback state of a clip in one <see cref="ClipPlayer"/>: time, speed and weight.</summary>
public sealed partial class ClipState
{
    internal ClipState(string name, Clip clip, bool copy = false)
    {
        (Name, Clip, IsCopy) = (name, clip, copy);
        Wrap = clip.Wrap;
    }

    /// <summary>Double precision, because loops run for hours and a float would become too coarse.</summary>
    double time, passed;
    bool fresh = true;

    public string Name { get; }
    public Clip Clip { get; }
    public float Length => Clip.Length;
    public float Speed { get; set; } = 1f;
    public float Weight { get; set; }
    public WrapMode Wrap { get; set; }
    /// <summary>Higher layers override lower ones.</summary>
    public int Layer { get; set; }
    public bool Enabled { get; set; }

    /// <summary>Gets or sets the seconds since the start, including all repetitions. A new value takes effect with the next pose.</summary>
    public float Time
    {
        get => (float)time;
        set
        {
            time = value;
            passed = value;
            fresh = true;
        }
    }

    public float NormalTime
    {
        get => Length > 0f ? Time / Length : 0f;
        set => Time = value * Length;
    }

    /// <summary>Whether this is a copy made by <see cref="ClipPlayer.Queue"/>, which is removed when it ends.</summary>
    internal readonly bool IsCopy;
    internal float FadeTo, FadePerSecond;
    internal bool StopsWhenFaded;
    /// <summary>The index of the bone for each track of the clip, or -1 if the bone does not exist. Valid while <see cref="IsBound"/> is true.</summary>
    internal int[] Bones = [];
    internal bool IsBound;

    internal WrapMode ActualWrap => Wrap == WrapMode.Default ? WrapMode.Once : Wrap;

    /// <summary>Gets the time within the clip, in seconds.</summary>
    internal float Moment => Length <= 0f ? 0f : ActualWrap switch
    {
        WrapMode.Loop => Within(Length),
        WrapMode.PingPong => Maths.PingPong(Within(Length * 2f), Length),
        _ => (float)Math.Clamp(time, 0, Length),
    };

    float Within(float period) => time >= 0 && time < period ? (float)time : (float)(time - Math.Floor(time / period) * period);

    internal void Start()
    {
        // A clip that was disabled without being stopped resumes from the same time.
        if (Weight <= 0f) Time = Speed < 0f ? Length : 0f;
        Enabled = true;
    }

    internal void End()
    {
        Enabled = false;
        Weight = FadePerSecond = 0f;
        Time = 0f;
    }

    /// <summary>Advances the time and the fade. Returns false when the clip has ended or faded out.</summary>
    internal bool Advance(float seconds)
    {
        if (FadePerSecond > 0f)
        {
            Weight = Maths.MoveTowards(Weight, FadeTo, FadePerSecond * seconds);
            if (Weight == FadeTo)
            {
                FadePerSecond = 0f;
                if (StopsWhenFaded) return false;
            }
        }
        time += seconds * Speed;
        return ActualWrap != WrapMode.Once || (Speed >= 0f ? time < Length || Speed == 0f : time > 0f);
    }

    /// <summary>Calls the events that playback has passed since the last call, once for each repetition.</summary>
    internal void CallEvents(SceneObject target)
    {
        var from = passed;
        var first = fresh;
        (passed, fresh) = (time, false);
        if (Clip.Events.Count == 0 || Length <= 0f || time == from) return;
        double low = Math.Min(from, time), high = Math.Max(from, time);
        var repeats = ActualWrap is WrapMode.Loop or WrapMode.PingPong;
        // After a long pause, only call the events of the last two repetitions.
        var round = repeats ? Math.Max(Math.Floor(low / Length), Math.Floor(high / Length) - 1) : 0;
        for (; round * Length <= high && (repeats || round == 0); round++)
        {
            var back = ActualWrap == WrapMode.PingPong && round % 2 != 0;
            for (var i = 0; i < Clip.Events.Count && Enabled; i++)
            {
                var e = Clip.Events[back ? Clip.Events.Count - 1 - i : i];
                var at = round * Length + (back ? Length - e.Time : e.Time);
                if ((at > low || (first && at == low)) && at <= high) target.Send(e.Method, e.Argument, needReceiver: false);
            }
        }
    }
}
