/*
 * Starts a new player with the story switched on, taps the opening words away and photographs the
 * cutscene until the village returns. Running looks the cutscene up anew on each use and becomes
 * null when its object is gone, which is how Watch recognises the end.
 */
using Engine;

namespace Tour;

/// <summary>What is told to players, with a picture every three seconds: to be looked at side by side.</summary>
public sealed class CutsceneStation() : Station(Village, x: 107, z: 50, hasStory: true)
{
    const float Every = 3f;

    [Fact]
    public void A_newcomer_comes_over_the_lake()
    {
        Desk.Until("the opening words", static () => Desk.Seen("StoryGuideLogic") != null);
        Desk.TapAt(new Vector2(640f, 200f));
        Watch("arrival");
        Desk.Until("the village again", static () => IsIn(Village));
        Desk.Wait(2);
        Desk.Shoot("village");
    }

    static Cutscene? Running => SceneObject.Find("DramaAnimRoot/cutScnInit").Lives(out var told) ? told.Get<Cutscene>() : null;

    void Watch(string name)
    {
        Desk.Until(name, static () => Running is { State: CutscenePlayer.CutsceneState.Playing });
        // Pictures fall in the middle of each interval: a cutscene of 10 s gives three, at 1.5,
        // 4.5 and 7.5 s.
        for (var at = Every / 2f; Running.Lives(out var told) && at < told.Duration; at += Every)
        {
            Desk.Until($"{name} at {at:0}", () => Running is not { State: CutscenePlayer.CutsceneState.Playing } now || now.RunningTime >= at);
            Desk.Shoot($"{name}-{at:00}");
        }
        Desk.Until("the end", static () => Running == null);
    }
}
