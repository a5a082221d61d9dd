/*
 * Plays a whole game, client and server together, and ends rides in different ways. Do performs
 * one named action and waits for its effect, and the tests chain such actions. The client's
 * character is compared with the server's Figure, so both sides must agree that the ride is over.
 * The sequences run in one game, so each starts from the state the last one left.
 */
using Benchmarks;
using Engine;
using GCGame.Table;

/// <summary>Tests for everything that can end a ride. The server applies the rules.</summary>
public sealed class RideEndTests : IDisposable
{
    const int Curse = 403, Mossback = 3, Cast = 1, WayHome = 2;

    readonly Play play = new(draws: false, level: 10);
    int shape;

    public RideEndTests()
    {
        play.Enter("ada");
        play.Until("the village", static () => Self.GetIsModelShow());
    }

    public void Dispose() => play.Dispose();

    static ClientCha Self => Play.Self!;
    /// <summary>
    /// A rider's model hangs on something other than the character itself. On foot it is a direct
    /// child of the character.
    /// </summary>
    static bool Sits => Self.modelObj!.Transform.Parent != Self.Transform;
    Server.World.Figure Figure => play.Server.Players[0].Figure!;

    void Wait(int frames)
    {
        for (var i = 0; i < frames; i++) play.Step();
    }

    void Do(string what)
    {
        switch (what)
        {
            case "ride":
                Wait(15);
                // The same call mounts and dismounts, depending on the current state, so the two
                // cases differ only in what they wait for.
                Assert.True(GameManager.gameManager.MountDataMgr.MountUpDown(false));
                play.Until("the saddle", static () => Sits);
                break;
            case "get off":
                Wait(15);
                Assert.True(GameManager.gameManager.MountDataMgr.MountUpDown(false));
                play.Until("the dismount", static () => !Self.IsOnMount());
                break;
            case "curse":
                play.Server.Players[0].Scene!.Battle!.Give(Figure.Fighter!, Curse, Figure.Fighter!, 1f);
                play.Until("the curse", static () => Self.IsModelChanged());
                // The curse changes the model, and by then the ride must have ended on the server
                // as well as on the client.
                Assert.Equal((0, false), (Figure.Mount, Self.IsOnMount()));
                play.Until("the end of the curse", static () => !Self.IsModelChanged());
                break;
            case "change":
                // Remembered before the change, because the new model is recognised only by being
                // a different object.
                var former = Self.modelObj;
                shape = Self.ChangeModel(Mossback);
                play.Until("the transformation", () => Self.modelObj != former);
                break;
            case "change back":
                // Needs the number that ChangeModel returned, so "change" must come earlier in the
                // sequence.
                Self.ChangeModelBack(shape);
                break;
        }
        // Checked after each action: the model may sit elsewhere only while the character counts
        // as mounted.
        Assert.Equal(Self.IsOnMount(), Sits);
    }

    [Fact]
    public void The_player_ends_on_foot_and_in_the_original_model()
    {
        foreach (var actions in (string[])["ride, curse", "ride, change, get off, change back", "ride, change, change back, get off", "change, ride, change back, get off"])
        {
            foreach (var action in actions.Split(", ")) Do(action);
            Wait(5);
            var body = Self.visualManager;
            Assert.True(body != null && body.Object.ActiveInTree && body.Object == Self.modelObj, actions);
            // A model taken off a mount must be back under the character, without any leftover
            // offset or scale from the saddle.
            Assert.Equal((Self.Transform, Vector3.Zero, Vector3.One * Self.objScale), (body!.Transform.Parent, body.Transform.LocalPosition, body.Transform.LocalScale));
            Assert.Equal((0, 5f), (Figure.Mount, Figure.Speed));
        }
        Assert.Empty(play.Run.TakeErrors());
    }

    /// <summary>There is no animation for returning home.</summary>
    [Fact]
    public void A_rider_who_returns_home_plays_the_idle_animation()
    {
        Do("ride");
        var request = CG_NormalAction.Take();
        (request.ActionType, request.ActionValue) = (Cast, WayHome);
        // Sent straight to the server, without the client's own checks, so the server decides what
        // happens to the ride.
        request.SendPacket();
        play.Until("the return home", static () => Self.castManager!.IsCasting());
        Wait(15);
        Assert.Equal(TableManager.GetRoleModelByID(Self.objModelID, 0)!.IdleAnim, Self.animationController!.currAnimationName);
    }
}
