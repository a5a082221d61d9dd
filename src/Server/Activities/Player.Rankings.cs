using Server.Net;

namespace Server;

// Requests for rankings. Clients send them to a second server, which this one includes.
public sealed partial class Player
{
    const int MaxRows = 30;

    void Answer(CG_REQUEST_RANKINGLIST request)
    {
        if (server.Rankings.Find(request.Type, request.Time) is not { } ranking)
        {
            LogInvalidRequest($"requested the ranking {request.Type}, which does not exist");
            return;
        }
        // Start again if the client was reading an older version.
        var first = request.Time == ranking.Time ? Math.Clamp(request.Offset, 0, ranking.Rows.Length) : 0;
        var rows = new ArraySegment<Activities.Ranked>(ranking.Rows, first, Math.Min(ranking.Rows.Length - first, Math.Clamp(request.Count, 1, MaxRows)));
        Send(Messages.Ranking(request.Type, ranking, rows, character!.Id, server.Accounts.GuildOf(character.Id)?.Id ?? 0));
    }
}
