/*
 * Fills the village with 200 simulated players and checks that the client shows no more than the
 * preferred number, and that a typical frame allocates nothing while they all walk.
 */
using Engine;
using Server.Tests;

public sealed class CrowdTests : IDisposable
{
    const int Crowd = 200;

    readonly VillageWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void With_two_hundred_players_only_the_allowed_number_is_shown_without_allocating_memory()
    {
        world.Enter();
        VillageWorld.LookFromAbove();
        GameClient[] others = [.. Enumerable.Range(0, Crowd).Select(i => world.Join($"p{i}"))];
        Assert.True(world.Game.StepUntil(static () => ObjManager.Instance.GetAllPlayerCount() == Crowd));
        PlayerPreferenceData.MaxPlayerNum = 30;
        world.Game.Step(200);
        Assert.InRange(Shown(), 1, 30);

        const int Frames = 150;
        var bytes = new long[Frames];
        for (var frame = 0; frame < Frames; frame++)
        {
            // Twice a second everyone gets a new goal in a grid 14 wide that drifts along x.
            // Player 30 starts at (102, 42) and is sent to (103, 42) at frame 60.
            if (frame % 15 == 0)
                for (var i = 0; i < Crowd; i++) others[i].Walk(100 + i % 14 + frame / 60f, 40 + i / 14, 90);
            world.Game.Server.Step(1 / 30f);
            foreach (var other in others) other.Receive();
            // Only the client's own step is measured. The server and the other players allocate
            // outside this window.
            var before = GC.GetAllocatedBytesForCurrentThread();
            world.Game.Run.Step();
            bytes[frame] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        // Check the median, because a few frames allocate memory when a collection grows.
        Assert.Equal(0, bytes.Order().ElementAt(Frames / 2));
        Assert.InRange(Shown(), 1, 30);
    }

    static int Shown() => AutoHideChaHandler.Instance.ShowModelListInView.Count;
}
