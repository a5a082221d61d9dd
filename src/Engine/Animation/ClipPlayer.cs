namespace Engine;

/// <summary>Plays clips by name on the bones below its object. The bones are looked up again each time the component is enabled.</summary>
public sealed partial class ClipPlayer : Component
{
    static readonly List<ClipPlayer> enabled = [];

    readonly List<ClipState> states = [];
    /// <summary>The clip copies that <see cref="Queue"/> has started.</summary>
    readonly List<ClipState> copies = [];
    /// <summary>Finished copies, kept for reuse because fights queue many clips.</summary>
    readonly List<ClipState> spare = [];
    /// <summary>
    /// The copy that is being advanced. Its events may end it and queue the same clip again, but the copy must not be reused until this update is
    /// over.
    /// </summary>
    ClipState? stepped;
    readonly List<(ClipState State, float Fade)> waiting = [];

    public Clip? Default { get; set; }
    public bool AutoPlay { get; set; } = true;
    /// <summary>Whether to animate even when no renderer is visible.</summary>
    public bool Always { get; set; }

    /// <summary>Gets or sets the clips that can be played. Setting it adds each clip under its own name without folders.</summary>
    public Clip[] Clips
    {
        get => [.. states.Select(static s => s.Clip)];
        set
        {
            foreach (var clip in value)
                if (clip != null) Add(clip, clip.Name[(clip.Name.LastIndexOf('/') + 1)..]);
        }
    }

    /// <summary>Gets the state of a clip, or null if there is none with that name.</summary>
    public ClipState? this[string name] => Find(name);
    public int Count => states.Count;
    public IEnumerable<ClipState> States => states;
    public bool Playing => states.Exists(static s => s.Enabled) || copies.Count > 0 || waiting.Count > 0;

    /// <summary>Returns whether the clip or a queued copy of it is playing. Looping and clamped clips play until they are stopped.</summary>
    public bool IsPlaying(string name)
    {
        foreach (var s in states)
            if (s.Enabled && s.Name == name) return true;
        foreach (var s in copies)
            if (s.Enabled && s.Name == name) return true;
        return false;
    }

    public void Add(Clip clip, string name)
    {
        Remove(name);
        states.Add(new ClipState(name, clip));
    }

    public void Remove(string name)
    {
        states.RemoveAll(s => s.Name == name);
        copies.RemoveAll(s => s.Name == name);
        spare.RemoveAll(s => s.Name == name);
        waiting.RemoveAll(w => w.State.Name == name);
    }

    public bool Play()
    {
        if (Default is not { IsNone: false } clip) return false;
        if (Find(clip.Name) is null) Add(clip, clip.Name);
        return Play(clip.Name);
    }

    /// <summary>
    /// Plays a clip and stops the others on its layer, or on all layers. A clip that is already playing continues. Returns false if there is no such
    /// clip.
    /// </summary>
    public bool Play(string name, bool stopAll = false)
    {
        if (Find(name) is not { } state) return false;
        int? layer = stopAll ? null : state.Layer;
        StopOthers(state, layer);
        DropWaiting(layer);
        if (!state.Enabled) state.Start();
        Fade(state, 1f, 0f);
        return true;
    }

    /// <summary>Like <see cref="Play(string, bool)"/>, but cross-fades from the other clips on the layer.</summary>
    public void CrossFade(string name, float seconds = 0.3f)
    {
        if (Find(name) is not { } state) return;
        DropWaiting(state.Layer);
        FadeIn(state, seconds);
    }

    void DropWaiting(int? layer)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
            if (layer is null || waiting[i].State.Layer == layer) waiting.RemoveAt(i);
    }

    /// <summary>Plays a new copy of the clip, either now or after the current clips have ended. Returns null if there is no such clip.</summary>
    public ClipState? Queue(string name, QueueMode mode = QueueMode.AfterOthers, float fade = 0f)
    {
        if (Find(name) is not { } origin) return null;
        var copy = TakeSpare(name) ?? new ClipState(name, origin.Clip, copy: true);
        (copy.Speed, copy.Wrap, copy.Layer) = (origin.Speed, origin.Wrap, origin.Layer);
        if (mode == QueueMode.Now)
        {
            if (fade <= 0f) DropWaiting(copy.Layer);
            FadeIn(copy, fade);
        }
        else
        {
            waiting.Add((copy, fade));
        }
        return copy;
    }

    ClipState? TakeSpare(string name)
    {
        for (var i = spare.Count - 1; i >= 0; i--)
        {
            var copy = spare[i];
            if (copy.Name != name || copy == stepped) continue;
            spare.RemoveAt(i);
            // Reset the copy, because callers may have changed it after it ended.
            copy.End();
            return copy;
        }
        return null;
    }

    void EndCopy(int at)
    {
        var copy = copies[at];
        copies.RemoveAt(at);
        copy.End();
        spare.Add(copy);
    }

    public void Stop(string? name = null)
    {
        foreach (var s in states)
            if (name is null || s.Name == name) s.End();
        for (var i = copies.Count - 1; i >= 0; i--)
            if (name is null || copies[i].Name == name) EndCopy(i);
        if (waiting.Count > 0) waiting.RemoveAll(w => name is null || w.State.Name == name);
    }

    public override void OnEnabled()
    {
        Unbind();
        enabled.Add(this);
        if (AutoPlay && !Playing) Play();
    }

    public override void OnDisabled() => enabled.Remove(this);

    internal static void RunAll()
    {
        for (var i = 0; i < enabled.Count; i++)
        {
            var player = enabled[i];
            try { player.Run(Clock.Delta); }
            catch (Exception e) { Log.Exception(e, player, nameof(Sample)); }
        }
    }

    internal void Advance(float seconds) => Run(seconds);

    void Run(float seconds)
    {
        if (seconds <= 0f && !mustPose) return;
        for (var i = 0; i < states.Count; i++)
            if (states[i].Enabled && !Step(states[i], seconds)) states[i].End();
        for (var i = copies.Count - 1; i >= 0; i--)
        {
            var copy = stepped = copies[i];
            if (Step(copy, seconds) || i >= copies.Count || copies[i] != copy) continue;
            EndCopy(i);
        }
        stepped = null;
        StartWaiting();
        if (Always || Seen) Pose();
    }

    /// <summary>Advances a clip. Returns false when it has ended, after applying its last pose.</summary>
    bool Step(ClipState state, float seconds)
    {
        if (!state.Enabled) return true;
        var goesOn = state.Advance(seconds);
        state.CallEvents(Object);
        if (!goesOn && state.Weight > 0f && !state.StopsWhenFaded) Pose();
        return goesOn;
    }

    void StartWaiting()
    {
        while (waiting.Count > 0)
        {
            var (next, fade) = waiting[0];
            // With a fade, the next clip starts before the current one has ended.
            if (Busy(next.Layer, fade)) return;
            waiting.RemoveAt(0);
            FadeIn(next, fade);
        }
    }

    bool Busy(int layer, float before)
    {
        foreach (var s in states)
            if (Runs(s)) return true;
        foreach (var s in copies)
            if (Runs(s)) return true;
        return false;

        bool Runs(ClipState s) => s.Enabled && s.Layer == layer && !s.StopsWhenFaded
            && (s.ActualWrap != WrapMode.Once || s.Speed == 0f || (s.Length - s.Time) / s.Speed > before);
    }

    void FadeIn(ClipState state, float seconds)
    {
        if (seconds <= 0f)
        {
            StopOthers(state, state.Layer);
        }
        else
        {
            foreach (var s in states) FadeOut(s);
            for (var i = copies.Count - 1; i >= 0; i--)
            {
                // Copies that were disabled would never be enabled again, so end them here.
                if (copies[i] != state && copies[i].Layer == state.Layer && !copies[i].Enabled) EndCopy(i);
                else FadeOut(copies[i]);
            }
        }
        if (state.IsCopy && !copies.Contains(state)) copies.Add(state);
        if (!state.Enabled) state.Start();
        Fade(state, 1f, seconds);

        void FadeOut(ClipState s)
        {
            if (s == state || !s.Enabled || s.Layer != state.Layer) return;
            Fade(s, 0f, seconds);
            s.StopsWhenFaded = true;
        }
    }

    static void Fade(ClipState state, float to, float seconds)
    {
        state.StopsWhenFaded = false;
        state.FadeTo = to;
        if (seconds > 0f) state.FadePerSecond = 1f / seconds;
        else (state.Weight, state.FadePerSecond) = (to, 0f);
    }

    void StopOthers(ClipState state, int? layer)
    {
        foreach (var s in states)
            if (s != state && (layer is null || s.Layer == layer)) s.End();
        for (var i = copies.Count - 1; i >= 0; i--)
            if (copies[i] != state && (layer is null || copies[i].Layer == layer)) EndCopy(i);
    }

    ClipState? Find(string name)
    {
        foreach (var s in states)
            if (s.Name == name) return s;
        return null;
    }
}
