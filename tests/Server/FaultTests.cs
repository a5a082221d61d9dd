/*
 * Causes errors on purpose and checks that the server removes only what is affected. Each test
 * breaks the state of a player or scene directly, lets time pass and then looks at who is left.
 * The accounts are kept in a temporary file, so that a test can reopen it and see what was saved.
 */
using Server.Accounts;
using Server.Combat;
using Server.Tests.Combat;
using Server.Tests.Items;
using Server.World;

namespace Server.Tests;

/// <summary>An error must only affect the player or scene that caused it.</summary>
public sealed class FaultTests : IDisposable
{
    readonly string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    readonly Arena arena;

    public FaultTests() => arena = new Arena { DataFile = file, ["CastType"] = """[{"CastTypeID": 1}]""" };

    public void Dispose()
    {
        // The store is closed before its file is deleted. One test has already closed it by then,
        // so closing twice must work.
        arena.Server.Accounts.Dispose();
        File.Delete(file);
    }

    [Theory]
    [InlineData("action")]
    [InlineData("appearance")]
    [InlineData("saved data")]
    public void An_error_caused_by_one_player_does_not_affect_others(string what)
    {
        arena.Enter("ada");
        arena.Enter("bea");
        var ada = arena.Server.Players[0];
        arena.Server.GoodsOf("bea").Earn(7);
        switch (what)
        {
            case "action":
                // The callback throws when the cast ends after 0.1 seconds, during the wait below.
                arena.Battle.BeginCast(ada.Figure!.Fighter!, 1, 0.1f, static () => throw new InvalidOperationException("It fails."));
                break;
            case "appearance":
                // The broken partner matters once Carl enters and Ada's appearance is needed.
                ada.Figure!.Partner = new Partner(1, null!);
                arena.Enter("carl");
                break;
            case "saved data":
                ada.Character!.X = float.NaN;
                // Without this mark, the store would not know that there is a change to save.
                arena.Server.Accounts.MarkChanged(ada.Character);
                break;
        }
        arena.Pass(10);
        Assert.DoesNotContain(ada, arena.Server.Players);
        Assert.DoesNotContain(arena.Server.FindScene(1)!.Figures, static figure => figure.Name == "ada");
        Assert.Contains(arena.Server.Players, static player => player is { Account.Name: "bea", Figure: not null });
        // Closed first so that the second store reads the finished file. Bea's 7 coins show that
        // her data was saved despite the error.
        arena.Server.Accounts.Dispose();
        using var kept = new AccountStore(file);
        Assert.Equal(7, kept.Find("bea")!.Characters[0].Goods.Money);
    }

    [Fact]
    public void A_scene_with_an_error_is_created_again()
    {
        // Ada moves to scene 2 and so survives the error in scene 1, which removes Bea.
        var ada = arena.Enter("ada");
        ada.Send(new CG_ChangeScene { NSceneID = 2 }, MessageID.PACKET_CG_CHANGESCENE);
        arena.Server.Step(0.1);
        ada.Library.SendCmd([11, 23, 0], 3);
        arena.Enter("bea");
        ((List<Figure>)arena.Server.FindScene(1)!.Figures).Add(null!); // Causes an error that does not belong to any player.
        arena.Pass(10);
        Assert.Equal("ada", arena.Server.Players.Single().Account.Name);
        arena.Enter("bea");
        // Single also shows that the null figure is gone, so this is a new scene.
        Assert.Equal("bea", arena.Server.FindScene(1)!.Figures.Single().Name);
    }
}
