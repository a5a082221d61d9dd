namespace Engine;

/// <summary>A track of a cutscene. Each item is on a child object.</summary>
public class Track : Component
{
    TimelineItem[]? items;

    /// <summary>Gets the items. The child objects are searched each time until <see cref="Optimize"/> caches the result.</summary>
    public TimelineItem[] Items => items ?? Object.GetAllInTree<TimelineItem>(inactive: true);

    public void Optimize() => items = Object.GetAllInTree<TimelineItem>(inactive: true);

    internal void Notify(TimelineItem.Moment moment, SceneObject? actor)
    {
        foreach (var item in Items) Notify(item, moment, actor);
    }

    internal void Stop(SceneObject? actor)
    {
        foreach (var item in Items)
        {
            Notify(item, TimelineItem.Moment.Stop, actor);
            item.Begun = item.Ended = false;
        }
    }

    /// <summary>Plays the items up to the given time.</summary>
    internal void Advance(SceneObject? actor, float time, float delta)
    {
        foreach (var item in Items)
        {
            if (time < item.FireTime || item.Ended) continue;
            if (!item.Begun)
            {
                item.Begun = true;
                Notify(item, TimelineItem.Moment.Trigger, actor);
            }
            var since = time - item.FireTime;
            if (item.Length <= 0f) item.Ended = true;
            else if (since >= item.Length) Finish(item, actor);
            else if (since > 0f) Notify(item, TimelineItem.Moment.Update, actor, since, delta);
        }
    }

    /// <summary>Jumps forwards or backwards to the given time.</summary>
    internal void Jump(SceneObject? actor, float time, float delta)
    {
        foreach (var item in Items)
        {
            var end = item.FireTime + item.Length;
            if (item.Ended && item.Length > 0f && time < end)
            {
                item.Ended = false;
                Notify(item, TimelineItem.Moment.ReverseEnd, actor);
            }
            if (item.Begun && time < item.FireTime)
            {
                item.Begun = item.Ended = false;
                Notify(item, TimelineItem.Moment.ReverseTrigger, actor);
            }
            if (!item.Begun && time >= item.FireTime)
            {
                item.Begun = true;
                item.Ended = item.Length <= 0f;
                Notify(item, TimelineItem.Moment.Trigger, actor);
            }
            if (item.Begun && !item.Ended && time >= end) Finish(item, actor);
            Notify(item, TimelineItem.Moment.SetTime, actor, time, delta);
        }
    }

    static void Finish(TimelineItem item, SceneObject? actor)
    {
        item.Ended = true;
        Notify(item, TimelineItem.Moment.End, actor);
    }

    /// <summary>Passes an event to an item. Exceptions are logged so that the other items continue.</summary>
    internal static void Notify(TimelineItem item, TimelineItem.Moment moment, SceneObject? actor, float time = 0f, float delta = 0f)
    {
        try { item.Meet(moment, actor, time, delta); }
        catch (Exception e) { Log.Exception(e, item, moment.ToString()); }
    }
}
