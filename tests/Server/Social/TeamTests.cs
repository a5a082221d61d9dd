/*
 * Sends team requests from five clients to one server and compares the teams that result on every
 * client's side. A player is known by an index from 0 to 4, which is the same in names, clients,
 * ids and teams. Ask sends a request and advances the server; Teams then takes the waiting
 * messages and lets Follow apply them to the lists in teams. Messages are gone once taken and the
 * lists carry over from call to call, so whatever takes team messages has to pass them to Follow
 * before Teams is used again.
 */
using Connection;
using Server.Net;
using Server.World;
using Reply = GC_Group.TYPE;
using Operation = CG_Group.TYPE;

namespace Server.Tests;

/// <summary>Five players in one place. Each client keeps its own list of members, as the game's scripts do.</summary>
public class TeamTests
{
    static readonly WorldPlan World = new() { Start = 101, Scenes = [new ScenePlan { Id = 101, Width = 200, Depth = 100, Entry = [20, 30] }] };

    readonly GameServer server = new(new ServerSettings { ProofRounds = Credentials.MinRounds }, World, seed: 1);
    /// <summary>
    /// The initials have to differ, because the expected strings name players by their first
    /// letter.
    /// </summary>
    readonly string[] names = ["ada", "bea", "carl", "dan", "eve"];
    readonly GameClient[] clients;
    readonly long[] ids;
    readonly List<long>[] teams = [[], [], [], [], []];

    public TeamTests()
    {
        clients = [.. names.Select(name => new GameClient(server).Enter(server, name))];
        // Relies on the server listing players in the order in which they entered. Otherwise, the
        // indexes would point to the wrong players.
        ids = [.. server.Players.Select(static player => player.Character!.Id)];
    }

    void Ask(int who, Operation operation, int whom = -1, int answer = 0)
    {
        // An answer of 0 accepts and 1 declines. Without a player in whom, the character ID stays
        // unset.
        var request = new CG_Group { NFlag = (int)operation, NData = answer };
        if (whom >= 0) request.NCharID = ids[whom];
        clients[who].Send(request, MessageID.PACKET_CG_GROUP);
        server.Step(0.1);
    }

    /// <summary>Returns the team of each player as seen by that player's client, for example "abc abc abc - -".</summary>
    string Teams()
    {
        for (var i = 0; i < clients.Length; i++)
        {
            // Changes to the team come on route 0xFC. The leader's position for followers comes on
            // the default route of Take and is not read here.
            foreach (var news in clients[i].Take<GC_Group>(MessageID.PACKET_GC_GROUP, 0xFC)) Follow(teams[i], news);
        }
        // The first letter is the leader. An ID that belongs to none of the five makes the lookup
        // fail, and the test with it.
        return string.Join(' ', teams.Select(team => team.Count == 0 ? "-" : string.Concat(team.Select(id => names[Array.IndexOf(ids, id)][0]))));
    }

    static void Follow(List<long> team, GC_Group news)
    {
        switch ((Reply)news.NFlag)
        {
            case Reply.Add:
                team.Add(news.NCharID);
                break;
            // A removal with ID 0 dissolves the whole list, so this case has to stand before the
            // one that removes a single member.
            case Reply.REM when news.NCharID == 0:
                team.Clear();
                break;
            case Reply.REM:
                team.Remove(news.NCharID);
                break;
            case Reply.Captain:
                // The new leader moves to the front and the others keep their order: "abc" becomes
                // "cab" when Carl takes over.
                team.Remove(news.NCharID);
                team.Insert(0, news.NCharID);
                break;
        }
    }

    void Join(int captain, int guest)
    {
        Ask(captain, Operation.Invite, guest);
        Ask(guest, Operation.Accept, captain);
    }

    [Fact]
    public void All_members_see_the_same_team_after_each_change()
    {
        Ask(0, Operation.Invite, 1);
        Assert.Equal("- - - - -", Teams());
        Ask(1, Operation.Accept, 0, answer: 1);
        Assert.Equal("- - - - -", Teams());
        Join(0, 1);
        Assert.Equal("ab ab - - -", Teams());
        // Carl applies to Bea, who does not lead, and yet it is Ada who can accept him.
        Ask(2, Operation.Apply, 1);
        Ask(0, Operation.Accept, 2);
        Assert.Equal("abc abc abc - -", Teams());
        Ask(0, Operation.Captain, 2);
        Assert.Equal("cab cab cab - -", Teams());
        Join(2, 3);
        Assert.Equal("cabd cabd cabd cabd -", Teams());
        // A team holds four players at most, so Eve's acceptance changes nothing.
        Join(2, 4);
        Assert.Equal("cabd cabd cabd cabd -", Teams());
        Ask(2, Operation.Rem, 0);
        Assert.Equal("- cbd cbd cbd -", Teams());
        // Members who remove themselves leave the team, which needs no leader.
        Ask(1, Operation.Rem, 1);
        Assert.Equal("- - cd cd -", Teams());
        Ask(2, Operation.Dismiss);
        Assert.Equal("- - - - -", Teams());
    }

    [Fact]
    public void Another_member_leads_when_the_leader_loses_the_connection()
    {
        Join(0, 1);
        Join(0, 2);
        clients[0].Transport.Newest!.Close();
        server.Step(6);
        server.Step(0.1);
        // Ada keeps her place as a member while she is offline, behind the new leader Bea. Her own
        // client is cut off, so only the end of the string is compared.
        Assert.EndsWith(" bac bac - -", Teams());
        server.Players[0].Dismiss();
        Assert.EndsWith(" bc bc - -", Teams());
    }

    /// <summary>Ada leads a team with Bea, and Carl is alone.</summary>
    [Theory]
    [InlineData(1, Operation.Invite, 2)]
    [InlineData(1, Operation.Rem, 0)]
    [InlineData(1, Operation.Captain, 1)]
    [InlineData(1, Operation.Dismiss, -1)]
    [InlineData(0, Operation.Rem, 2)]
    [InlineData(0, Operation.Captain, 0)]
    [InlineData(0, Operation.Invite, 0)]
    [InlineData(2, Operation.Accept, 0)]
    [InlineData(2, Operation.Rem, 2)]
    [InlineData(2, Operation.Apply, 2)]
    [InlineData(2, Operation.TransToCaptain, -1)]
    [InlineData(2, (Operation)99, -1)]
    public void Forbidden_team_requests_change_nothing(int who, Operation operation, int whom)
    {
        Join(0, 1);
        Ask(who, operation, whom);
        // Carl accepts an invitation from Bea that must not exist. This exposes the case in which
        // Bea, who does not lead, invites him: a wrongly stored invitation would show only now.
        Ask(2, Operation.Accept, 1);
        Assert.Equal("ab ab - - -", Teams());
    }

    [Fact]
    public void Two_players_who_invite_each_other_form_one_team()
    {
        Ask(0, Operation.Invite, 1);
        Ask(1, Operation.Invite, 0);
        // Ada accepts first and so joins Bea's team. Bea's acceptance then comes from a player who
        // already has a team and has no effect.
        Ask(0, Operation.Accept, 1);
        Ask(1, Operation.Accept, 0);
        Assert.Equal("ba ba - - -", Teams());
        Ask(2, Operation.Invite, 3);
        // Carl's invitation must not outlive his departure, so Dan's acceptance founds no team.
        clients[2].Library.LeaveGame();
        Ask(3, Operation.Accept, 2);
        Assert.Equal("ba ba - - -", Teams());
    }

    [Fact]
    public void A_player_whose_invitation_was_declined_can_still_join()
    {
        Ask(0, Operation.Apply, 1);
        Ask(0, Operation.Invite, 1);
        Ask(1, Operation.Accept, 0, answer: 1);
        // The refusal used up Ada's invitation but not her application, so this second answer
        // accepts the application. That is why Bea leads.
        Ask(1, Operation.Accept, 0);
        Assert.Equal("ba ba - - -", Teams());
    }

    /// <summary>The invitation has expired. If the player who sent it has asked to join more recently, that request is accepted instead.</summary>
    [Theory]
    [InlineData(false, "- - - - -")]
    [InlineData(true, "ba ba - - -")]
    public void Players_who_accept_too_late_are_told(bool hasAsked, string teams)
    {
        Ask(0, Operation.Invite, 1);
        // The invitation is about 70 seconds old at the end, and the application from the fourth
        // round about 40. The test needs a time limit between the two.
        for (var i = 0; i < 7; i++)
        {
            if (hasAsked && i == 3) Ask(0, Operation.Apply, 1);
            server.Step(10);
            // Keeps the clients from being disconnected for their silence during the long wait.
            foreach (var client in clients) client.Send(new CG_PING(), MessageID.PACKET_CG_PING);
        }
        Ask(1, Operation.Accept, 0);
        Assert.Equal(teams, Teams());
        Assert.Equal(!hasAsked, clients[1].Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Exists(static notice => notice.NNoticeID == (int)Notice.TooLate));
    }

    /// <summary>
    /// Clients clear their lists of applications when a team changes, so the server sends them again. An application to a member who is not the
    /// leader is passed on.
    /// </summary>
    [Fact]
    public void Open_applications_are_passed_on_to_the_player_who_decides()
    {
        Ask(4, Operation.Apply, 0);
        Ask(3, Operation.Apply, 1);
        // Applications also passes all messages to Follow, so the final call to Teams still knows
        // every change. It sorts the applicants, so their order of arrival does not matter.
        Assert.Equal("a:e b:d", Applications());
        Join(0, 1);
        Assert.Equal("a:de", Applications());
        Ask(0, Operation.Captain, 1);
        Assert.Equal("b:de", Applications());
        Ask(1, Operation.Accept, 3);
        Assert.Equal("", Applications());
        Ask(1, Operation.Dismiss);
        // Eve first applied to Ada, but her application moved along with the leadership and stays
        // with Bea, the last leader, after the team is dissolved.
        Assert.Equal("b:e", Applications());
        Ask(1, Operation.Accept, 4);
        Assert.Equal("- be - - be", Teams());
    }

    /// <summary>Returns who has just received which applications, for example "a:de b:c".</summary>
    string Applications() => string.Join(' ', Enumerable.Range(0, clients.Length).Select(i => (Who: names[i][0], Others: string.Concat(
        clients[i].Take<GC_Group>(MessageID.PACKET_GC_GROUP, 0xFC).Select(news => { Follow(teams[i], news); return news; })
            .Where(static news => (Reply)news.NFlag == Reply.InviteMsg && news.NData5 == 1).Select(news => names[Array.IndexOf(ids, news.NCharID)][0]).Order())))
        .Where(static told => told.Others.Length > 0).Select(static told => $"{told.Who}:{told.Others}"));

    [Fact]
    public void Followers_receive_the_leaders_position_until_they_lead()
    {
        Join(0, 1);
        Ask(1, Operation.GroupFollow);
        server.Step(0.5);
        var way = clients[1].Take<GC_Group>(MessageID.PACKET_GC_GROUP).Last();
        Assert.Equal(((int)Reply.UpdateFollowData, ids[0], 101u), ((int)way.NFlag, way.NCharID, way.NData1));
        Ask(0, Operation.Captain, 1);
        // Discards positions sent up to the change of leader, so that the check below sees only
        // what comes after it.
        clients[1].Take<GC_Group>(MessageID.PACKET_GC_GROUP);
        server.Step(0.5);
        Assert.Empty(clients[1].Take<GC_Group>(MessageID.PACKET_GC_GROUP));
        Assert.Contains(clients[1].Take<GC_Group>(MessageID.PACKET_GC_GROUP, 0xFC), static news => news.NFlag == (uint)Reply.CancelGroupFollow);
    }
}
