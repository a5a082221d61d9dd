namespace Engine;

// Contains the preview of a cutscene. It plays the items, but does not call the callbacks that announce the start of the cutscene.
public abstract partial class CutscenePlayer
{
    /// <summary>Gets the first track group that does not belong to an actor.</summary>
    public TrackGroup? DirectorGroup => Array.Find(TrackGroups, static group => group is not ActorTrackGroup);

    public TrackGroup[] GetTrackGroups() => Object.GetAllInTree<TrackGroup>(inactive: true);

    /// <summary>Updates the cached tracks. Call it after adding or removing tracks or items.</summary>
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

    /// <summary>Shows the cutscene at a given time.</summary>
    public void ScrubToTime(float time)
    {
        EnterPreviewMode();
        if (!IsPreview) return;
        StopTask(frames);
        state = CutsceneState.Scrubbing;
        Jump(time);
    }

    /// <summary>Plays the preview from the current time.</summary>
    public void PreviewPlay()
    {
        EnterPreviewMode();
        if (state != CutsceneState.Scrubbing) return;
        state = CutsceneState.PreviewPlaying;
        frames = StartTask(PlayFrames());
    }

    /// <summary>Advances a paused cutscene by one frame.</summary>
    public void NextFrame()
    {
        if (state is CutsceneState.Paused or CutsceneState.Scrubbing) UpdateCutscene(Clock.Delta);
    }

    bool IsPreview => state is CutsceneState.Scrubbing or CutsceneState.PreviewPlaying;
}
