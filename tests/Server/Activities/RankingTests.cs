/*
 * Requests ranking pages the way a client does and checks their order, versions and contents. Ask
 * builds the special frame, steps the server once and returns its answer. The Time of a list
 * serves as its version: a client sends it back to get further pages of the same list. The server
 * also lists characters and guilds of its own, so the totals are far higher than the number of
 * players who enter.
 */
using System.Buffers.Binary;
using Server.Net;
using Server.Tests.Combat;

namespace Server.Tests.Activities;

/// <summary>Rankings belong to a second server, which has its own packet header on the same connection.</summary>
public class RankingTests
{
    readonly Arena arena = new();

    /// <summary>
    /// The header has four bytes: the route, a fixed 0x90 and the message ID in big-endian order.
    /// The protobuf body follows. The result is null if the server does not answer, and more than
    /// one answer would throw.
    /// </summary>
    GC_RANKINGLIST? Ask(GameClient client, int list, uint time = 0, int offset = 0, byte route = 0)
    {
        var request = new CG_REQUEST_RANKINGLIST { Type = list, Time = time, Offset = offset, Count = 30 };
        var frame = new byte[4 + request.SerializedSize()];
        (frame[0], frame[1]) = (route, 0x90);
        BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(2), (ushort)MessageID.PACKET_CG_REQUEST_RANKINGLIST);
        request.WriteTo(frame.AsSpan(4));
        client.Library.SendCmd(frame, frame.Length);
        arena.Server.Step(0.1);
        return client.Take<GC_RANKINGLIST>(MessageID.PACKET_GC_RANKINGLIST).SingleOrDefault();
    }

    static string Names(GC_RANKINGLIST_PLAYER page) => string.Join(',', page.ranksList.Select(static row => LegacyPackets.Gbk.GetString(row.Name.Span)));

    [Fact]
    public void A_new_player_is_on_the_third_page_of_the_ranking()
    {
        var anna = arena.Enter("anna");
        arena.Server.Accounts.Find("anna")!.Characters[0].Level = 2;
        var first = Ask(anna, 1)!.Player;
        var third = Ask(anna, 1, first.Time, 60, route: 1)!.Player;
        // With pages of 30, the third starts at 60 and holds the remaining 71 - 60 = 11 rows. Both
        // pages must carry the same version.
        Assert.Equal((71, 30, 60, 11, first.Time), (first.Total, first.ranksCount, third.Offset, third.ranksCount, third.Time));
        Assert.Equal((70, arena.Server.Accounts.Find("anna")!.Characters[0].Id), (third.ClientRank.Rank, third.ClientRank.Cid));
        Assert.Contains("anna", Names(third));
        var values = first.ranksList.Concat(third.ranksList).Select(static row => row.Value).ToArray();
        // The values must also descend from one page to the other, not just within each.
        Assert.Equal(values.OrderDescending(), values);
        // The server no longer has this version, so the list starts again.
        Assert.Equal(0, Ask(anna, 1, first.Time - 5, 30)!.Player.Offset);
        arena.Server.Accounts.AddGuild("Night Herons", 1, "", third.ClientRank.Cid);
        arena.Server.Accounts.Find("anna")!.Characters[0].Strength = 1;
        var guilds = Ask(anna, 17)!;
        // Guild ranks count from 1, so the guild ranked eighth is at index 7.
        Assert.Equal((8, 8, "anna", false), (guilds.Tong.Total, guilds.Tong.ClientRank.Rank, LegacyPackets.Gbk.GetString(guilds.Tong.ranksList[7].Master.Span), guilds.HasPlayer));
        // A list that does not exist gets no answer.
        Assert.Null(Ask(anna, 77));
    }

    [Fact]
    public void Rankings_are_updated_even_after_the_clock_was_set_back()
    {
        var clock = new DayClock(new DateTimeOffset(2026, 1, 30, 10, 0, 0, TimeSpan.Zero));
        // This must happen before the first Enter, which creates the server with the clock.
        arena.Clock = clock;
        var anna = arena.Enter("anna");
        var first = Ask(anna, 1)!.Player;
        clock.Pass(TimeSpan.FromDays(-7));
        // About 50 seconds after the first request the version is unchanged, and the next 10
        // seconds take it past a minute. It then rises by one although the clock is a week behind,
        // so clients do not see versions go backwards.
        arena.Server.Step(50);
        Assert.Equal(first.Time, Ask(anna, 1)!.Player.Time);
        arena.Server.Step(10);
        Assert.Equal(first.Time + 1, Ask(anna, 1)!.Player.Time);
    }

    [Fact]
    public void Players_without_money_are_not_ranked_by_wealth()
    {
        var anna = arena.Enter("anna");
        Assert.False(Ask(anna, 3)!.Player.HasClientRank);
        var bea = arena.Enter("bea");
        // The largest possible amount, so ranking it must not overflow.
        arena.Server.Accounts.Find("bea")!.Characters[0].Goods.Earn(long.MaxValue);
        Assert.Equal(70, Ask(bea, 3)!.Player.Total);
    }
}
