/*
 * Checks how a session survives connections that break, stall or fall silent, and when it is given
 * up. Client and server share one thread and an in-memory transport, so nothing happens by itself:
 * the server works when it is stepped, and the client works when its library is called, mostly
 * through RequestSlotStatus. The client's time comes from a clock moved by hand, the server's from
 * its steps, so either side can be left behind. The tests close a link from one end and then
 * alternate both sides with Reconnect.
 */
using Connection;
using Server.Net;

namespace Server.Tests;

public class LinkTests
{
    readonly GameServer server = new(new ServerSettings { ProofRounds = Credentials.MinRounds }, seed: 1);
    readonly HandClock clock = new();
    readonly GameClient client;

    public LinkTests()
    {
        client = new GameClient(server, clock).Enter(server, "ada");
        // Fetches and drops what arrived while entering, so that the tests see only their own
        // messages.
        client.Receive();
        client.Packets.Clear();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_connection_is_restored_without_losing_messages(bool cutByClient)
    {
        // The server has not been stepped since, so this ping may be lost with the link and must
        // be sent again later.
        Ping(1);
        if (cutByClient)
            client.Transport.Newest!.Close();
        else
            server.Players[0].Session.Link!.Close();
        Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
        // Sent without a connection: the client has to keep it. The server has to keep its
        // character list in the same way.
        Ping(2);
        server.Step(0.1);
        server.Players[0].SendCharacters();

        Reconnect();
        Ping(3);
        server.Step(0.1);
        // Each ping is answered once and in order, so nothing was lost and nothing was handled
        // twice.
        Assert.Equal([1u, 2, 3], client.Take<GC_RET_PING>(MessageID.PACKET_GC_RET_PING).Select(answer => answer.Request_time));
        Assert.Equal([(CharacterCommand.List, CharacterResult.Success)], client.TakeAnswers());
        Assert.NotNull(server.Players.Single().Figure);
    }

    [Fact]
    public void A_player_can_enter_the_game_even_if_the_connection_breaks()
    {
        client.Library.LeaveGame();
        client.Library.SelectReq(0);
        // The selection has been sent but not answered, so EnterGame has to restore the connection
        // itself before it can succeed.
        client.Transport.Newest!.Close();
        Assert.Equal(LoginResult.Success, client.Library.EnterGame());
    }

    [Fact]
    public void A_client_gives_up_on_a_stopped_server_after_a_while()
    {
        // Closing the link before stopping keeps the client from hearing about the shutdown, which
        // would end the session at once.
        server.Players[0].Session.Link!.Close();
        server.Stop();
        Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
        for (var i = 0; i < 20; i++)
        {
            clock.Pass(1);
            Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
        }
        // 35 seconds have passed in all. The client must still hope after 20 and have given up by
        // now.
        clock.Pass(15);
        Assert.Equal(SlotStatus.Lost, client.Library.RequestSlotStatus());
        Assert.True(client.Library.SendCmd([1], 1) < 0);

        // A new login starts from scratch.
        var next = new GameServer(server.Settings, seed: 1);
        Assert.Equal(LoginResult.Success, new GameClient(next).Login("ada"));
    }

    /// <summary>The server still accepts connections but does not answer.</summary>
    /// <param name="stepsBefore">With 0, the server never answers. With 1, it sends the challenge and nothing else.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_client_retries_a_silent_server_before_giving_up(int stepsBefore)
    {
        Ping(1);
        client.Transport.Newest!.Close();
        Ping(2);
        // This call notices the break and opens the next connection, which is remembered to see
        // when it is replaced.
        Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
        var first = client.Transport.Newest;
        for (var i = 0; i < stepsBefore; i++)
            server.Step(0.1);
        Wait(4);
        // After 4 seconds of silence the client still waits, and after 8 it has opened another
        // connection. Its patience lies in between.
        Assert.Same(first, client.Transport.Newest);
        Wait(4);
        Assert.NotSame(first, client.Transport.Newest);

        // When the server continues, messages from both connections are waiting.
        Reconnect();
        Reconnect();
        Assert.Equal([1u, 2], client.Take<GC_RET_PING>(MessageID.PACKET_GC_RET_PING).Select(answer => answer.Request_time));
        Assert.Equal(SlotStatus.Connected, client.Library.RequestSlotStatus());

        client.Transport.Newest!.Close();
        // The time limit starts anew with each outage. Were the 8 seconds from before included,
        // the session would be lost already, as 8 + 29 is more than the 36 at which it ends below.
        Wait(29);
        Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
        Wait(7);
        Assert.Equal(SlotStatus.Lost, client.Library.RequestSlotStatus());
    }

    [Fact]
    public void A_slow_server_is_reached_on_the_first_connection()
    {
        client.Transport.Newest!.Close();
        client.Library.RequestSlotStatus();
        var first = client.Transport.Newest;
        // Restoring takes two answers from the server. Each comes after 4 seconds, within the
        // client's patience, so the total of 8 must not cause a second connection.
        for (var i = 0; i < 2; i++)
        {
            Wait(4);
            server.Step(4);
        }
        Assert.Equal(SlotStatus.Connected, client.Library.RequestSlotStatus());
        Assert.Same(first, client.Transport.Newest);
    }

    [Fact]
    public void A_client_that_has_counted_too_many_records_has_to_log_in_again()
    {
        server.Players[0].Session.Link!.Send([(byte)RecordKind.Data]); // The client counts this record, but the server's session does not.
        // Lets the client receive and count the record before the link breaks.
        client.Library.RequestSlotStatus();
        client.Transport.Newest!.Close();
        client.Library.RequestSlotStatus();
        Reconnect();
        // The client claims more records than the session has sent, so the two cannot be matched
        // and the session ends instead of resuming.
        Assert.Equal(SlotStatus.Lost, client.Library.RequestSlotStatus());
        Assert.Equal(LoginResult.Success, client.Login("ada"));
    }

    [Fact]
    public void A_server_that_shuts_down_ends_the_session_immediately()
    {
        // The links are still open here, so the client learns of the shutdown and does not try to
        // reconnect.
        server.Stop();
        Assert.Equal(SlotStatus.Lost, client.Library.RequestSlotStatus());
    }

    [Fact]
    public void A_silent_connection_counts_as_broken()
    {
        client.Library.RequestSlotStatus();
        // The server is never stepped, so the client hears nothing for 18 seconds although no one
        // closed the link.
        for (var i = 0; i < 3; i++)
        {
            clock.Pass(6);
            client.Library.RequestSlotStatus();
        }
        Assert.Equal(SlotStatus.Reconnecting, client.Library.RequestSlotStatus());
    }

    /// <summary>
    /// The limits are tested from both sides: the player is present after 59 or 300 seconds and
    /// gone after 61 or 302. The background time is given in milliseconds, 301,000 being 301
    /// seconds.
    /// </summary>
    [Theory]
    [InlineData(false, 61)]
    [InlineData(true, 302)]
    public void A_player_stays_in_the_game_for_a_while_after_losing_the_connection(bool inBackground, int secondsToLose)
    {
        if (inBackground)
            client.Library.SetClientToBack(1, 301_000);
        // The server must read the request for background time before its link is closed.
        server.Step(0.1);
        server.Players[0].Session.Link!.Close();
        server.Step(secondsToLose - 2);
        Assert.Single(server.Players);
        server.Step(2);
        Assert.Empty(server.Players);

        client.Library.RequestSlotStatus();
        Reconnect();
        Assert.Equal(SlotStatus.Lost, client.Library.RequestSlotStatus());
    }

    [Fact]
    public void A_session_can_only_be_resumed_by_its_owner()
    {
        var session = server.Players[0].Session;
        (var thief, var end) = MemoryLink.CreatePair();
        server.Accept(end, 3100);
        // Names a session that belongs to someone else. The server replies with a record first and
        // decides only after the proof.
        thief.Send(new RecordWriter().Start(RecordKind.Resume).Int64(session.Id).Int64(0).Record);
        server.Step(0);
        Assert.True(thief.TryReceive(out _));
        thief.Send(new RecordWriter().Start(RecordKind.ResumeProof).Bytes(new byte[Credentials.KeySize]).Record);
        server.Step(0);
        Assert.True(thief.TryReceive(out var answer));
        // The first byte is the kind of the record, and the result follows it. The owner's
        // connection must survive the failed attempt.
        Assert.Equal(LoginResult.Failed, new RecordReader(answer[1..]).Int32());
        Assert.True(session.IsConnected);
    }

    /// <summary>Lets time pass for the client, but not for the server.</summary>
    void Wait(int seconds)
    {
        // Moves in single seconds because the client acts only when asked. One long jump would
        // give it a single chance to react.
        for (var i = 0; i < seconds; i++)
        {
            clock.Pass(1);
            client.Library.RequestSlotStatus();
        }
    }

    void Reconnect()
    {
        // One round carries records once in each direction, and resuming needs several. The server
        // moves last, so its final answers wait for the next call to the client.
        for (var i = 0; i < 3; i++)
        {
            clock.Pass(0.1);
            client.Library.RequestSlotStatus();
            server.Step(0.1);
        }
    }

    void Ping(uint time)
    {
        // The time comes back in the answer, so it serves as a number by which tests recognise
        // each ping.
        var ping = new CG_PING();
        ping.SetLocaltime(time);
        client.Send(ping, MessageID.PACKET_CG_PING);
    }
}
