/*
 * Tests conversations with villagers through the packets that a client sends. Each test gets its
 * own arena with four villagers in scene 1 and has ada enter it, then finds villagers by role and
 * sends an interact or option request. The helpers let the arena pass 1 after a request, so the
 * server has handled it before the test looks. An accepted conversation is answered with the
 * villager's id, and a refused one with nothing.
 */
using Rules;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests.Story;

public class TalkTests
{
    const int Healer = 101, Mute = 102, Ferryman = 103, Watcher = 104;

    /// <summary>
    /// Each villager starts 3 away from (50, 50), so a player there can reach all four. The healer
    /// and the watcher have a radius of 3 and can roam, which makes standing still observable.
    /// </summary>
    readonly Arena arena = new(new(Healer, 53, 50, 3, Heals: true), new(Mute, 47, 50, 0), new(Ferryman, 50, 53, 0, LeadsTo: 7), new(Watcher, 50, 47, 3))
    {
        ["RoleAttr"] = """
            [{"Id": 2, "ModelId": 1, "Profession": 1, "HP": 600, "MP": 100, "PZ": 100, "RunSpeed": 500},
             {"Id": 101, "Group": 10, "ModelId": 1, "DialogID": 1}, {"Id": 102, "Group": 10, "ModelId": 1, "DialogID": -1},
             {"Id": 103, "Group": 10, "ModelId": 1, "DialogID": 2}, {"Id": 104, "Group": 10, "ModelId": 1, "DialogID": 1}]
            """,
        Teleports = [new TeleportPlan(7, 10, 10, 1, 20, 30)],
    };

    readonly GameClient ada;

    public TalkTests() => ada = arena.Enter("ada");

    Figure Find(int role) => arena.Server.FindScene(1)!.Figures.First(figure => figure.Role == role);

    IEnumerable<int> TalkTo(uint id) => TalkTo(id, ada);

    /// <summary>
    /// This is no iterator, so the request goes out even if the caller drops the result.
    /// </summary>
    IEnumerable<int> TalkTo(uint id, GameClient who)
    {
        var request = new CG_InteractNPC();
        // The cast wraps large ids: uint.MaxValue is sent as -1.
        request.SetWID((int)id);
        request.SetMsg_Type(1);
        who.Send(request, MessageID.PACKET_CG_INTERACTNPC);
        arena.Pass(1);
        return who.Take<GC_InteractNPC>(MessageID.PACKET_GC_INTERACTNPC).Select(static answer => answer.WID);
    }

    void Choose(uint id, int answer)
    {
        var request = new CG_Option_Dialog();
        request.SetWID(id);
        request.SetOptionId(1);
        request.SetChooseid(answer);
        ada.Send(request, MessageID.PACKET_CG_OPTION_DIALOG, fromScript: true);
        arena.Pass(1);
    }

    [Fact]
    public void Villagers_stand_still_while_a_player_talks_to_them()
    {
        var oda = Find(Healer);
        arena.Pass(100);
        Assert.Equal([(int)oda.Id], TalkTo(oda.Id));
        var place = (oda.X, oda.Z);
        // The villager also waits for players who read slowly.
        for (var i = 0; i < 4; i++)
        {
            ada.Walk(50, 50, stands: true);
            arena.Pass(500);
        }
        Assert.Equal(place, (oda.X, oda.Z));
        // At x = 70 ada is too far away to hold the villager, so he roams again.
        Arena.Put(arena.FighterOf("ada"), 70, 50);
        arena.Pass(500);
        Assert.NotEqual(place, (oda.X, oda.Z));

        // Four refusals: too far away, a villager with DialogID -1, an unknown id, and an id that
        // turns negative.
        Assert.Empty(TalkTo(oda.Id));
        Assert.Empty(TalkTo(Find(Mute).Id));
        Assert.Empty(TalkTo(12345));
        Assert.Empty(TalkTo(uint.MaxValue));
    }

    /// <summary>Bea starts talking after Ada.</summary>
    [Theory]
    [InlineData("walks off")]
    [InlineData("leaves the game")]
    [InlineData("is cut off")]
    public void A_player_who_leaves_does_not_end_the_conversations_of_others(string how)
    {
        var sanu = Find(Watcher);
        var bea = arena.Enter("bea");
        TalkTo(sanu.Id);
        TalkTo(sanu.Id, bea);
        var place = (sanu.X, sanu.Z);
        if (how == "walks off")
            Arena.Put(arena.FighterOf("bea"), 70, 50);
        else if (how == "leaves the game")
            bea.Library.LeaveGame();
        else
            bea.Transport.Newest!.Close();
        for (var i = 0; i < 4; i++)
        {
            ada.Walk(50, 50, stands: true);
            arena.Pass(500);
        }
        Assert.Equal(place, (sanu.X, sanu.Z));
        // Once ada has left too, the villager moves, which proves that only her conversation was
        // still holding him.
        ada.Library.LeaveGame();
        arena.Pass(500);
        Assert.NotEqual(place, (sanu.X, sanu.Z));
    }

    [Fact]
    public void Villagers_can_heal_players_or_take_them_elsewhere()
    {
        var self = arena.FighterOf("ada");
        self.Atbs[Atb.Health] = 5;
        Choose(Find(Healer).Id, 2);
        // Answer 2 doesn't heal. The range tolerates a small gain, but stays far below the full
        // 600.
        Assert.InRange(self.Atbs[Atb.Health], 5, 100);
        Choose(Find(Healer).Id, 1);
        Assert.Equal(600, self.Atbs[Atb.Health]);

        Arena.Put(self, 80, 50);
        Choose(Find(Ferryman).Id, 1);
        // From (80, 50) the ferryman is about 30 away, so she must still be in the scene.
        Assert.NotNull(arena.Server.Players[0].Figure);
        Arena.Put(self, 50, 50);
        Choose(Find(Ferryman).Id, 1);
        ada.Library.SendCmd([11, 23, 0], 3);
        arena.Pass(1);
        Assert.Equal((20, 30), (arena.FighterOf("ada").Figure.X, arena.FighterOf("ada").Figure.Z));
    }
}
