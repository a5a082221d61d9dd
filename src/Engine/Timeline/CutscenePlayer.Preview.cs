namespace Engine;

// Looks into a cutscene: its items act, but whoever waits for its beginning hears nothing.
public abstract partial class CutscenePlayer
{
    /// <summary>The tracks of the whole picture, which belong to no actor.</summary>
    public TrackGroup? DirectorGroup => Array.Find(TrackGroups, static group => group is not ActorTrackGroup);

    public TrackGroup[] GetTrackGroups() => Object.GetAllInTree<TrackGroup>(inactive: true);

    /// <summary>After tracks or items came or went.</summary>
    public void Refresh() => Optimize();

    public void EnterPreviewMode()
    {
        if (state != CutsceneState.Inactive || start is { Done: false }) return;
        if (!hasBeenOptimized) Optimize();
        start = StartTask(PrepareActors());
        InitializeOnce();
        state = CutsceneState.Scrubbing;
    }

    public void ExitPreviewMode()
    {
        if (!IsPreview) return;
        StopTask(start);
        StopTask(frames);
        RunningTime = 0f;
        foreach (var group in TrackGroups) group.Stop();
        state = CutsceneState.Inactive;
    }

    /// <summary>Shows one moment.</summary>
    public void ScrubToTime(float time)
    {
        EnterPreviewMode();
        if (!IsPreview) return;
        StopTask(frames);
        state = CutsceneState.Scrubbing;
        Jump(time);
    }

    /// <summary>Goes on from the moment that is shown.</summary>
    public void PreviewPlay()
    {
        EnterPreviewMode();
        if (state != CutsceneState.Scrubbing) return;
        state = CutsceneState.PreviewPlaying;
        frames = StartTask(PlayFrames());
    }

    /// <summary>One frame further while it is held.</summary>
    public void NextFrame()
    {
        if (state is CutsceneState.Paused or CutsceneState.Scrubbing) UpdateCutscene(Clock.Delta);
    }

    bool IsPreview => state is CutsceneState.Scrubbing or CutsceneState.PreviewPlaying;
}
