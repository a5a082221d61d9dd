using Server.Net;

namespace Server;

// What the second server tells of rankings. Here it is the same one.
public sealed partial class Player
{
    const int MaxRows = 30;

    void Answer(CG_REQUEST_RANKINGLIST request)
    {
        if (server.Rankings.Find(request.Type, request.Time) is not { } ranking)
        {
            NoteOddity($"asks for the ranking {request.Type}, which nobody keeps");
            return;
        }
        // Who read on in an older one begins again.
        var first = request.Time == ranking.Time ? Math.Clamp(request.Offset, 0, ranking.Rows.Length) : 0;
        var rows = new ArraySegment<Activities.Ranked>(ranking.Rows, first, Math.Min(ranking.Rows.Length - first, Math.Clamp(request.Count, 1, MaxRows)));
        Send(Messages.Ranking(request.Type, ranking, rows, character!.Id, server.Accounts.GuildOf(character.Id)?.Id ?? 0));
    }
}
