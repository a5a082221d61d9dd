using Engine;
using WidgetKit;

/// <summary>
/// Slides parts of the main screen out of view and back in, with tween groups 10 and 11. While a part is hidden, it is not anchored to its side of
/// the screen.
/// </summary>
public static class HudSlide
{
    const int Out = 10, In = 11;

    public static void Hide(SceneObject? content)
    {
        SetAnchor(content, false);
        Play(content, Out, null);
    }

    /// <param name="then">Called when the part is back in its place.</param>
    public static void Show(SceneObject? content, Action? then = null) => Play(content, In, () =>
    {
        SetAnchor(content, true);
        then?.Invoke();
    });

    /// <summary>Plays another tween group, for parts that have groups of their own.</summary>
    public static void Play(SceneObject? content, int group, Action? then)
    {
        if (content == null || !content.GetInTree<TweenPlayer>(true).Lives(out var player)) return;
        player.Stop();
        player.Group = group;
        player.Finished.Clear();
        if (then != null) player.Finished.Add(new EventBinding(then));
        player.Play();
    }

    static void SetAnchor(SceneObject? content, bool on)
    {
        if (content != null && content.Get<ScreenAnchor>().Lives(out var anchor)) anchor.Enabled = on;
    }
}
