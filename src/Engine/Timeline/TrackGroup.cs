namespace Engine;

/// <summary>A group of tracks, which are on child objects.</summary>
public class TrackGroup : Component
{
    Track[]? tracks;

    public Track[] Tracks => tracks ?? Object.GetAllInTree<Track>(inactive: true);

    /// <summary>Gets the object that the items of this group act on, or null for groups without an actor.</summary>
    private protected virtual SceneObject? ActorObject => null;

    public virtual void Optimize()
    {
        tracks = Object.GetAllInTree<Track>(inactive: true);
        foreach (var track in tracks) track.Optimize();
    }

    public virtual void Initialize() => Notify(TimelineItem.Moment.Initialize);
    public virtual void Pause() => Notify(TimelineItem.Moment.Pause);
    public virtual void Resume() => Notify(TimelineItem.Moment.Resume);

    public virtual void Stop()
    {
        foreach (var track in Tracks) track.Stop(ActorObject);
    }

    public virtual void UpdateTrackGroup(float time, float delta)
    {
        foreach (var track in Tracks) track.Advance(ActorObject, time, delta);
    }

    public virtual void SetRunningTime(float time, float delta)
    {
        foreach (var track in Tracks) track.Jump(ActorObject, time, delta);
    }

    void Notify(TimelineItem.Moment moment)
    {
        foreach (var track in Tracks) track.Notify(moment, ActorObject);
    }
}

/// <summary>A group of tracks that act on one object.</summary>
public class ActorTrackGroup : TrackGroup
{
    public Transform? actor;

    public virtual Transform? Actor
    {
        get => actor;
        set => actor = value;
    }

    private protected override SceneObject? ActorObject => Actor is var a && a != null ? a.Object : null;
}
