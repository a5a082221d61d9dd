/*
 * Moves the object between two positions with a TweenPosition that is started by a TweenPlayer on
 * the same object. OnWake finds or adds both components, OnStart copies the public fields into
 * them, and Play or PlayReverse then runs the tween and sets its own flag at the end.
 */
using Engine;
using WidgetKit;

/// <summary>Moves an object into place with a bounce, and out again.</summary>
public class UIEaseEffect : Component
{
    const int BounceEaseOut = 38, BounceEaseIn = 39, OwnGroup = 1000;

    /// <summary>
    /// The initialiser 200 applies to ToPosY only; the other three start at 0. OnStart reads them
    /// once, so later changes do not reach the tween.
    /// </summary>
    public int FromPosX, FromPosY, ToPosX, ToPosY = 200;
    public float Duration = 1f;
    public bool isPlayFinished, isPlayReverseFinished;
    TweenPlayer playTween = null!;
    TweenPosition tweenPos = null!;

    public override void OnWake()
    {
        playTween = Get<TweenPlayer>().Lives(out var player) ? player : Object.Add<TweenPlayer>();
        tweenPos = Get<TweenPosition>().Lives(out var tween) ? tween : Object.Add<TweenPosition>();
        tweenPos.Enabled = false;
    }

    public override void OnStart()
    {
        (tweenPos.from, tweenPos.to) = (new Vector3(FromPosX, FromPosY, 0f), new Vector3(ToPosX, ToPosY, 0f));
        (tweenPos.Easing, tweenPos.Group, tweenPos.Duration) = (BounceEaseOut, OwnGroup, Duration);
        (playTween.Group, playTween.RewindFirst, playTween.Children, playTween.WhenDisabled) = (OwnGroup, true, true, EnableTarget.EnableThenPlay);
    }

    public void Play()
    {
        isPlayFinished = false;
        Begin(true, BounceEaseOut, () => isPlayFinished = true);
    }

    public void PlayReverse()
    {
        isPlayReverseFinished = false;
        Begin(false, BounceEaseIn, () => isPlayReverseFinished = true);
    }

    void Begin(bool forward, int easing, Action finished)
    {
        // Removes the callback of the previous run, so a Play interrupted by PlayReverse cannot
        // set isPlayFinished.
        playTween.Finished.Clear();
        playTween.Finished.Add(new EventBinding(finished));
        tweenPos.Easing = easing;
        playTween.Play(forward);
    }
}
