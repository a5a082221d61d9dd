/*
 * Runs auto-navigation in a complete client session instead of an artificial area. A test enters
 * the game, waits until the player's model is shown, starts a run with Go and steps frames until
 * the state settles. Go passes no callbacks, so the outcome is read from the search flag, the
 * current scene and the player's position.
 */
using Benchmarks;
using Engine;

/// <summary>Tests for auto-navigation through the real scenes.</summary>
public sealed class JourneyTests : IDisposable
{
    const int Village = 101, Pass = 102;

    readonly Play play = new(draws: false, level: 30);

    public void Dispose() => play.Dispose();

    static AutoSearchManager Search => AutoSearchManager.instance!;
    static Vector3 At => Play.Self!.Transform.Position;

    static bool Go(int scene, Vector3 place) =>
        Search.SearchToTarget(scene, place, -1, -1, -1, GlobalDefine.ObjType.OBJTYPE_CHA, 1f, true, null, null, null);

    [Fact]
    public void The_player_arrives_in_another_scene_and_a_movement_key_ends_the_run()
    {
        play.Enter("ada");
        play.Until("the village", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());
        var goal = new Vector3(80f, 0f, 36f);
        Assert.True(Go(Pass, goal));
        // Both conditions are needed: the search must be over and the scene must have changed. The
        // limit of 3000 frames makes a stuck run fail instead of hanging.
        for (var i = 0; i < 3000 && (Search.isAutoSearching || GameManager.gameManager.RunningScene != Pass); i++) play.Step();
        Assert.Equal(Pass, GameManager.gameManager.RunningScene);
        Assert.InRange(GlobalFunction.GetDistance2D(goal, At), 0f, 0.5f);

        Assert.True(Go(Pass, new Vector3(80f, 0f, 20f)));
        for (var i = 0; i < 15; i++) play.Step();
        Assert.True(RoadGuide.Instance!.bIsValid);
        UIManager.CloseUI(UIInfo.HouGongGao);
        InputFeed.KeyDown('w');
        play.Step();
        play.Step();
        InputFeed.KeyUp('w');
        // Two frames with the key held must end the search, while the road guide gets 15 more
        // frames to disappear.
        Assert.False(Search.isAutoSearching);
        for (var i = 0; i < 15; i++) play.Step();
        Assert.False(RoadGuide.Instance.bIsValid);
    }

    [Fact]
    public void The_player_does_not_run_to_scenes_that_may_not_be_entered()
    {
        play.Enter("ada");
        play.Until("the village", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());
        foreach (var scene in (int[])[14, 999])
        {
            // The result is ignored, since a run may be accepted and given up later. Only the
            // state after 90 frames counts.
            Go(scene, new Vector3(80f, 0f, 36f));
            for (var i = 0; i < 90; i++) play.Step();
            Assert.Equal((Village, false), (GameManager.gameManager.RunningScene, Search.isAutoSearching));
        }
    }
}
