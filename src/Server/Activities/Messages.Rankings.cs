/*
 * Builds one page of a ranking, either of guilds or of characters. Ranking picks the form by the
 * list's number, and Guilds or Heroes fills in the page, the total and the reader's own row. Both
 * number rows by their position in the whole ranking, so the page must be a segment of
 * ranking.Rows itself.
 */
using Server.Activities;

namespace Server.Net;

public static partial class Messages
{
    internal static ReadOnlySpan<byte> Ranking(int list, Ranking ranking, ArraySegment<Ranked> rows, long reader, int guild)
    {
        var message = GC_RANKINGLIST.Take();
        message.SetType(list);
        if (list is Rankings.GuildStrength or Rankings.GuildWealth)
            message.SetTong(Guilds(ranking, rows, guild));
        else
            message.SetPlayer(Heroes(ranking, rows, reader));
        return Record(message);
    }

    static GC_RANKINGLIST_PLAYER Heroes(Ranking ranking, ArraySegment<Ranked> rows, long reader)
    {
        var page = GC_RANKINGLIST_PLAYER.Take();
        (page.Time, page.Offset, page.Total) = (ranking.Time, rows.Offset, ranking.Rows.Length);
        // Searches the whole ranking, so readers see their own rank even if it is on another page.
        // Without an entry, the field is left unset.
        if (Array.FindIndex(ranking.Rows, row => row.Id == reader) is >= 0 and var own)
            page.SetClientRank(Row(own));
        // With an offset of 20, the first row is ranking.Rows[20] and gets rank 21.
        for (var i = 0; i < rows.Count; i++)
            page.AddRanks(Row(rows.Offset + i));
        return page;

        GC_RANKINTLIST_DATA_PLAYER Row(int at)
        {
            var hero = ranking.Rows[at];
            var row = GC_RANKINTLIST_DATA_PLAYER.Take();
            (row.Cid, row.Value, row.Rank, row.PreRank) = (hero.Id, (ulong)hero.Value, at + 1, ranking.Before.GetValueOrDefault(hero.Id));
            (row.Occupation, row.Icon, row.Name) = (hero.Calling, hero.Calling, Text(hero.Name));
            return row;
        }
    }

    static GC_RANKINGLIST_TONG Guilds(Ranking ranking, ArraySegment<Ranked> rows, int own)
    {
        var page = GC_RANKINGLIST_TONG.Take();
        (page.Time, page.Offset, page.Total) = (ranking.Time, rows.Offset, ranking.Rows.Length);
        // An ID of 0 means that the reader has no guild, so the search is skipped.
        if (own != 0 && Array.FindIndex(ranking.Rows, row => row.Id == own) is >= 0 and var at)
            page.SetClientRank(Row(at));
        for (var i = 0; i < rows.Count; i++)
            page.AddRanks(Row(rows.Offset + i));
        return page;

        GC_RANKINTLIST_DATA_TONG Row(int at)
        {
            // The index counts from 0 and the rank from 1. A guild without an entry in Before gets
            // the default as its previous rank.
            var guild = ranking.Rows[at];
            var row = GC_RANKINTLIST_DATA_TONG.Take();
            (row.Tid, row.Value, row.Rank, row.PreRank) = ((uint)guild.Id, (ulong)guild.Value, at + 1, ranking.Before.GetValueOrDefault(guild.Id));
            (row.Name, row.Master) = (Text(guild.Name), Text(guild.Master));
            return row;
        }
    }
}
