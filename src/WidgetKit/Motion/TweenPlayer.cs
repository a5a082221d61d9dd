using Engine;

namespace WidgetKit;

public enum EnableTarget { DoNothing, EnableThenPlay, IgnoreDisabled }
public enum DisableTarget { Never, AfterForward, AfterBackward }
public enum PlayWhen { Never, Click, Press, Hover, Enabled }

/// <summary>Plays all tweens of one group together and tells when the last one has ended.</summary>
public class TweenPlayer : Component
{
    readonly List<Tween> playing = [];
    int run;
    bool forwards;

    /// <summary>This object when absent.</summary>
    public SceneObject? Target { get; set; }
    public int Group { get; set; }
    /// <summary>Tweens below the target take part.</summary>
    public bool Children { get; set; }
    /// <summary>Each play begins at its own start.</summary>
    public bool RewindFirst { get; set; }
    /// <summary>What to do when the target is inactive.</summary>
    public EnableTarget WhenDisabled { get; set; }
    public DisableTarget DisableAfter { get; set; }
    public PlayWhen Trigger { get; set; }
    public List<EventBinding> Finished { get; set; } = [];

    /// <summary>The tween that ended last, while <see cref="Finished"/> handlers run.</summary>
    public static Tween? Current { get; private set; }
    public static TweenPlayer? CurrentPlayer { get; private set; }

    public bool IsPlaying => playing.Count > 0;

    SceneObject Played => Target != null ? Target : Object;

    /// <summary>An empty group ends at once, inside this call.</summary>
    public void Play(bool forward = true)
    {
        var target = Played;
        if (!target.ActiveInTree)
        {
            if (WhenDisabled == EnableTarget.DoNothing) return;
            if (WhenDisabled == EnableTarget.EnableThenPlay) target.Active = true;
        }
        var mine = ++run;
        forwards = forward;
        playing.Clear();
        var found = new List<Tween>();
        if (Children) target.GetAllInTree(inactive: true, found);
        else target.GetAll(found);
        foreach (var tween in found)
            if (tween.Group == Group) playing.Add(tween);
        if (playing.Count == 0)
        {
            End(null);
            return;
        }
        foreach (var tween in playing.ToArray())
        {
            tween.Ended = t => OnTweenEnded(t, mine);
            tween.Play(forward);
            if (RewindFirst) tween.Rewind();
        }
    }

    /// <summary>Leaves everything where it is. <see cref="Finished"/> doesn't run.</summary>
    public void Stop()
    {
        run++;
        foreach (var tween in playing)
            if (tween != null) tween.Enabled = false;
        playing.Clear();
    }

    void OnTweenEnded(Tween tween, int startedAs)
    {
        if (startedAs != run) return;
        playing.Remove(tween);
        if (playing.Count == 0) End(tween);
    }

    /// <summary>Tweens that were destroyed, hidden or switched off never end: nobody waits for them.</summary>
    public override void OnFrame()
    {
        if (playing.Count == 0 || !Played.ActiveInTree || playing.Exists(static t => t != null && t.ActiveAndEnabled)) return;
        run++;
        playing.Clear();
        End(null);
    }

    void End(Tween? last)
    {
        if (DisableAfter == (forwards ? DisableTarget.AfterForward : DisableTarget.AfterBackward)) Played.Active = false;
        var (outer, outerPlayer) = (Current, CurrentPlayer);
        (Current, CurrentPlayer) = (last, this);
        Bindings.Run(Finished);
        (Current, CurrentPlayer) = (outer, outerPlayer);
    }

    public void OnClick()
    {
        if (Enabled && Trigger == PlayWhen.Click) Play();
    }

    public void OnPress(bool down)
    {
        if (Enabled && Trigger == PlayWhen.Press) Play(down);
    }

    public void OnHover(bool over)
    {
        if (Enabled && Trigger == PlayWhen.Hover) Play(over);
    }

    public override void OnStart()
    {
        if (Trigger == PlayWhen.Enabled) Play();
    }
}
