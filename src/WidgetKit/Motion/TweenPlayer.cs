using Engine;

namespace WidgetKit;

public enum EnableTarget { DoNothing, EnableThenPlay, IgnoreDisabled }
public enum DisableTarget { Never, AfterForward, AfterBackward }
public enum PlayWhen { Never, Click, Press, Hover, Enabled }

/// <summary>Plays all tweens of a group together and runs its handlers when the last one has ended.</summary>
public class TweenPlayer : Component
{
    readonly List<Tween> playing = [];
    int run;
    bool forwards;

    /// <summary>Gets or sets the object with the tweens. By default, this is the same object.</summary>
    public SceneObject? Target { get; set; }
    public int Group { get; set; }
    /// <summary>Whether to include tweens on objects below the target.</summary>
    public bool Children { get; set; }
    /// <summary>Whether to rewind the tweens before playing them.</summary>
    public bool RewindFirst { get; set; }
    /// <summary>Gets or sets what to do if the target is inactive.</summary>
    public EnableTarget WhenDisabled { get; set; }
    public DisableTarget DisableAfter { get; set; }
    public PlayWhen Trigger { get; set; }
    public List<EventBinding> Finished { get; set; } = [];

    /// <summary>Gets the tween that ended last, while the <see cref="Finished"/> handlers are running.</summary>
    public static Tween? Current { get; private set; }
    public static TweenPlayer? CurrentPlayer { get; private set; }

    public bool IsPlaying => playing.Count > 0;

    SceneObject Played => Target != null ? Target : Object;

    /// <summary>Plays the tweens. If the group is empty, it ends immediately, before this method returns.</summary>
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

    /// <summary>Stops the tweens where they are, without running the <see cref="Finished"/> handlers.</summary>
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

    /// <summary>Ends the group if all remaining tweens were destroyed, hidden or disabled. They would never end by themselves.</summary>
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
