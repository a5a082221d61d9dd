using System.Collections;

namespace Engine;

/// <summary>
/// Plays a cutscene: groups, tracks and items below its object, in the order of the tree. The game's own player derives from it and brings
/// the actors.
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
    /// <summary>True while stopped, false once paused.</summary>
    public bool IsFreshPlay { get; private set; } = true;
    public TrackGroup[] TrackGroups => trackGroupCache ?? Object.GetAllInTree<TrackGroup>(inactive: true);

    public float RunningTime
    {
        get => runningTime;
        set => runningTime = Maths.Clamp(value, 0f, duration);
    }

    /// <summary>Makes the actors; the cutscene begins when this task has ended.</summary>
    protected virtual IEnumerator PrepareActors()
    {
        yield break;
    }

    /// <summary>Everything stands ready, nothing has moved yet: time for the first look through the camera.</summary>
    protected virtual void BeforeFirstFrame() { }

    /// <summary>The first frame has been played and is on its way to the screen.</summary>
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
        // There is nothing to resume yet, so Play starts from the beginning again.
        if (state != CutsceneState.Paused) pausedBeforeStart = state == CutsceneState.Inactive;
        if (pausedBeforeStart) StopTask(start);
        if (state is CutsceneState.Playing or CutsceneState.PreviewPlaying or CutsceneState.Scrubbing)
            foreach (var group in TrackGroups) group.Pause();
        Tell(pauseCallBack, static told => told());
        state = CutsceneState.Paused;
        Tell(CutscenePaused, told => told(this, EventArgs.Empty));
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
            Tell(stopCallBack, static told => told());
            state = CutsceneState.Inactive;
        }
        Tell(CutsceneFinished, told => told(this, EventArgs.Empty));
        IsFreshPlay = true;
        if (arrTimeCallBackTriggerOnStop) TriggerArriveTimeCallBack();
    }

    /// <summary>Scripts listen, too.</summary>
    void Tell<T>(T? listeners, Action<T> call) where T : Delegate => Listeners.Tell(listeners, call, this);

    public void Skip()
    {
        if (!isSkippable) return;
        SetRunningTime(duration);
        StopTask(frames);
        state = CutsceneState.Inactive;
        Stop();
    }

    /// <summary>Jumps, and lets everything happen that begins or ends on the way.</summary>
    public void SetRunningTime(float time)
    {
        Jump(time);
        Tell(setTimeCallBack, told => told(runningTime));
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

    /// <summary>Calls back once when the running time has passed, at the latest at the end if wanted.</summary>
    public void SetArriveTimeCallBack(float time, CustomAction? callback, bool triggerAnyway)
    {
        (arriveTime, arriveTimeCallBack, arrTimeCallBackTriggerOnStop, arrTimeCallBackHasbeenTriggered) = (time, callback, triggerAnyway, false);
    }

    public void TriggerArriveTimeCallBack()
    {
        if (arriveTimeCallBack == null || arrTimeCallBackHasbeenTriggered) return;
        arrTimeCallBackHasbeenTriggered = true;
        Tell(arriveTimeCallBack, static told => told());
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
        // Unclamped, so that the end is seen when it is passed.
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
        Tell(playCallBack, static told => told());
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

    /// <summary>Every time at which something begins or ends between here and there, and the goal itself.</summary>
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
