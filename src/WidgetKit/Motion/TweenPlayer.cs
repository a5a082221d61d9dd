using Engine;

namespace WidgetKit;

public enum EnableTarget { DoNothing, EnableThenPlay, IgnoreDisabled }
public enum DisableTarget { Never, AfterForward, AfterBackward }
public enum PlayWhen { Never, Click, Press, Hover, Enabled }

/// <summary>Plays all tweens of one group together and tells when the last one has ended.</summary>
public class TweenPlayer : Component
{
    private readonly List<Tween> playing = [];
    private int run;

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

    /// <summary>An empty group ends at once, inside this call.</summary>
    public void Play(bool forward = true)
    {
        var target = Target != null ? Target : Object;
        if (!target.ActiveInTree)
        {
            if (WhenDisabled == EnableTarget.DoNothing) return;
            if (WhenDisabled == EnableTarget.EnableThenPlay) target.Active = true;
        }
        var mine = ++run;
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
            tween.Ended = t => OnTweenEnded(t, mine, forward);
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

    private void OnTweenEnded(Tween tween, int startedAs, bool forward)
    {
        if (startedAs != run) return;
        playing.Remove(tween);
        playing.RemoveAll(static t => t == null || t.IsDoomed);
        if (playing.Count > 0) return;
        if (DisableAfter == (forward ? DisableTarget.AfterForward : DisableTarget.AfterBackward)) (Target != null ? Target : Object).Active = false;
        End(tween);
    }

    private void End(Tween? last)
    {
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
