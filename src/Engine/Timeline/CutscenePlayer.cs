using System.Collections;

namespace Engine;

/// <summary>
/// Plays a cutscene. Its groups, tracks and items are child objects and are processed in order. The game derives its own player, which provides the
/// actors.
/// </summary>
public abstract partial class CutscenePlayer : Component
{
    public enum CutsceneState { Inactive, Playing, PreviewPlaying, Scrubbing, Paused }

    public delegate void CustomAction();
    public delegate void CustomAction2(float time);

    public float duration = 30f;
    public float playbackSpeed = 1f;
    public bool isSkippable = true;
    public bool isLooping;
    public bool canOptimize = true;

    public CutsceneState state;
    public CustomAction? playCallBack, pauseCallBack, stopCallBack, arriveTimeCallBack;
    public CustomAction2? setTimeCallBack;
    public float arriveTime;
    public bool arrTimeCallBackTriggerOnStop = true, arrTimeCallBackHasbeenTriggered;

    TrackGroup[]? trackGroupCache;
    float runningTime;
    bool hasBeenOptimized, hasBeenInitialized, pausedBeforeStart;
    TaskHandle? frames, start;

    public EventHandler? CutsceneFinished, CutscenePaused;

    public float Duration { get => duration; set => duration = value; }
    public CutsceneState State => state;
    public bool IsSkippable { get => isSkippable; set => isSkippable = value; }
    public bool IsLooping { get => isLooping; set => isLooping = value; }
    public bool CanOptimize { get => canOptimize; set => canOptimize = value; }
    /// <summary>Whether the next <see cref="Play"/> starts from the beginning instead of resuming.</summary>
    public bool IsFreshPlay { get; private set; } = true;
    public TrackGroup[] TrackGroups => trackGroupCache ?? Object.GetAllInTree<TrackGroup>(inactive: true);

    public float RunningTime
    {
        get => runningTime;
        set => runningTime = Maths.Clamp(value, 0f, duration);
    }

    /// <summary>Creates the actors. The cutscene begins when this task has ended.</summary>
    protected virtual IEnumerator PrepareActors()
    {
        yield break;
    }

    /// <summary>Called when everything is ready, before the first frame is played.</summary>
    protected virtual void BeforeFirstFrame() { }

    /// <summary>Called when the first frame has been played.</summary>
    protected virtual void AfterFirstFrame() { }

    public void Play()
    {
        if (state == CutsceneState.Paused && pausedBeforeStart) state = CutsceneState.Inactive;
        if (state == CutsceneState.Paused)
        {
            state = CutsceneState.Playing;
            foreach (var group in TrackGroups) group.Resume();
            frames = StartTask(PlayFrames());
        }
        else if (state == CutsceneState.Inactive && start is not { Done: false })
        {
            start = StartTask(FreshPlay());
        }
    }

    public void Pause()
    {
        StopTask(frames);
        // If the cutscene has not started yet, there is nothing to resume, so Play starts from the beginning.
        if (state != CutsceneState.Paused) pausedBeforeStart = state == CutsceneState.Inactive;
        if (pausedBeforeStart) StopTask(start);
        if (state is CutsceneState.Playing or CutsceneState.PreviewPlaying or CutsceneState.Scrubbing)
            foreach (var group in TrackGroups) group.Pause();
        Notify(pauseCallBack, static told => told());
        state = CutsceneState.Paused;
        Notify(CutscenePaused, told => told(this, EventArgs.Empty));
        IsFreshPlay = false;
    }

    public void Stop()
    {
        StopTask(start);
        RunningTime = 0f;
        foreach (var group in TrackGroups) group.Stop();
        StopTask(frames);
        if (state == CutsceneState.Playing && isLooping)
        {
            state = CutsceneState.Inactive;
            Play();
        }
        else
        {
            Notify(stopCallBack, static told => told());
            state = CutsceneState.Inactive;
        }
        Notify(CutsceneFinished, told => told(this, EventArgs.Empty));
        IsFreshPlay = true;
        if (arrTimeCallBackTriggerOnStop) TriggerArriveTimeCallBack();
    }

    /// <summary>Calls the handlers one by one, because some of them come from scripts and may fail.</summary>
    void Notify<T>(T? listeners, Action<T> call) where T : Delegate => Listeners.Notify(listeners, call, this);

    public void Skip()
    {
        if (!isSkippable) return;
        SetRunningTime(duration);
        StopTask(frames);
        state = CutsceneState.Inactive;
        Stop();
    }

    /// <summary>Jumps to a time and triggers everything that begins or ends on the way.</summary>
    public void SetRunningTime(float time)
    {
        Jump(time);
        Notify(setTimeCallBack, told => told(runningTime));
    }

    void Jump(float time)
    {
        time = Maths.Clamp(time, 0f, duration);
        var before = runningTime;
        foreach (var milestone in Milestones(time))
        {
            foreach (var group in TrackGroups) group.SetRunningTime(milestone, milestone - before);
            before = milestone;
        }
        RunningTime = time;
    }

    /// <summary>
    /// Sets a callback that is called once when the given time has passed. If <paramref name="triggerAnyway"/> is true, it is called no later than
    /// the end of the cutscene.
    /// </summary>
    public void SetArriveTimeCallBack(float time, CustomAction? callback, bool triggerAnyway)
    {
        (arriveTime, arriveTimeCallBack, arrTimeCallBackTriggerOnStop, arrTimeCallBackHasbeenTriggered) = (time, callback, triggerAnyway, false);
    }

    public void TriggerArriveTimeCallBack()
    {
        if (arriveTimeCallBack == null || arrTimeCallBackHasbeenTriggered) return;
        arrTimeCallBackHasbeenTriggered = true;
        Notify(arriveTimeCallBack, static told => told());
    }

    public void Optimize()
    {
        if (canOptimize) trackGroupCache = Object.GetAllInTree<TrackGroup>(inactive: true);
        foreach (var group in TrackGroups) group.Optimize();
        hasBeenOptimized = true;
    }

    public void UpdateCutscene(float deltaTime)
    {
        var step = deltaTime * playbackSpeed;
        // Do not clamp this value. Otherwise, passing the end would not be detected.
        var reached = runningTime + step;
        RunningTime = reached;
        if (arriveTime < runningTime) TriggerArriveTimeCallBack();
        foreach (var group in TrackGroups) group.UpdateTrackGroup(runningTime, step);
        if (state != CutsceneState.Scrubbing && (reached < 0f || runningTime >= duration)) Stop();
    }

    IEnumerator FreshPlay()
    {
        yield return Wait.Frame;
        if (!hasBeenOptimized) Optimize();
        yield return PrepareActors();
        InitializeOnce();
        BeforeFirstFrame();
        arrTimeCallBackHasbeenTriggered = false;
        foreach (var group in TrackGroups) group.Resume();
        state = CutsceneState.Playing;
        Notify(playCallBack, static told => told());
        frames = StartTask(PlayFrames());
        yield return Wait.Frame;
        AfterFirstFrame();
    }

    void InitializeOnce()
    {
        if (hasBeenInitialized) return;
        hasBeenInitialized = true;
        foreach (var group in TrackGroups) group.Initialize();
    }

    IEnumerator PlayFrames()
    {
        UpdateCutscene(0f);
        while (state is CutsceneState.Playing or CutsceneState.PreviewPlaying)
        {
            yield return Wait.Frame;
            UpdateCutscene(Clock.Delta);
        }
    }

    /// <summary>Returns the times between now and the given time at which items begin or end, followed by the given time.</summary>
    List<float> Milestones(float to)
    {
        var times = new SortedSet<float> { to };
        float from = MathF.Min(runningTime, to), until = MathF.Max(runningTime, to);
        foreach (var item in TrackGroups.SelectMany(static g => g.Tracks).SelectMany(static t => t.Items))
            foreach (var time in new[] { item.FireTime, item.FireTime + item.Length })
                if (time > from && time < until) times.Add(time);
        return to >= runningTime ? [.. times] : [.. times.Reverse()];
    }
}
