namespace Engine;

/// <summary>A clip as one player plays it: where it stands, how fast, how much it counts.</summary>
public sealed partial class ClipState
{
    internal ClipState(string name, Clip clip, bool copy = false)
    {
        (Name, Clip, IsCopy) = (name, clip, copy);
        Wrap = clip.Wrap;
    }

    /// <summary>Loops go on for hours, and a single-precision clock would carry them in ever coarser steps.</summary>
    double time, passed;
    bool fresh = true;

    public string Name { get; }
    public Clip Clip { get; }
    public float Length => Clip.Length;
    public float Speed { get; set; } = 1f;
    public float Weight { get; set; }
    public WrapMode Wrap { get; set; }
    /// <summary>Higher layers cover lower ones.</summary>
    public int Layer { get; set; }
    public bool Enabled { get; set; }

    /// <summary>Seconds since the start, through all repetitions. A new value shows with the next sample.</summary>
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

    /// <summary>Made by <see cref="ClipPlayer.Queue"/>; goes once it has ended.</summary>
    internal readonly bool IsCopy;
    internal float FadeTo, FadePerSecond;
    internal bool StopsWhenFaded;
    /// <summary>The player's bone for each of the clip's tracks, -1 for none. Filled while <see cref="IsBound"/>.</summary>
    internal int[] Bones = [];
    internal bool IsBound;

    internal WrapMode ActualWrap => Wrap == WrapMode.Default ? WrapMode.Once : Wrap;

    /// <summary>The moment within the clip.</summary>
    internal float Moment => Length <= 0f ? 0f : ActualWrap switch
    {
        WrapMode.Loop => Within(Length),
        WrapMode.PingPong => Maths.PingPong(Within(Length * 2f), Length),
        _ => (float)Math.Clamp(time, 0, Length),
    };

    float Within(float period) => time >= 0 && time < period ? (float)time : (float)(time - Math.Floor(time / period) * period);

    internal void Start()
    {
        // One that was switched off without being stopped goes on where it stood.
        if (Weight <= 0f) Time = Speed < 0f ? Length : 0f;
        Enabled = true;
    }

    internal void End()
    {
        Enabled = false;
        Weight = FadePerSecond = 0f;
        Time = 0f;
    }

    /// <summary>Moves on and fades; false when a clip that plays once has reached its end.</summary>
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

    /// <summary>Calls the events between the last moment and this one, once for each repetition.</summary>
    internal void CallEvents(SceneObject target)
    {
        var from = passed;
        var first = fresh;
        (passed, fresh) = (time, false);
        if (Clip.Events.Count == 0 || Length <= 0f || time == from) return;
        double low = Math.Min(from, time), high = Math.Max(from, time);
        var repeats = ActualWrap is WrapMode.Loop or WrapMode.PingPong;
        // A long pause does not bring every step of it back.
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
