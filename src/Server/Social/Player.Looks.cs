using Server.Net;

namespace Server;

// A look at somebody else.
public sealed partial class Player
{
    /// <summary>Also at those who are away: they are seen as they left.</summary>
    void LookAt(long whom)
    {
        var other = server.FindCharacter(whom)?.character ?? server.Accounts.FindCharacter(whom);
        var company = other == null ? null : server.Accounts.GuildOf(whom);
        Send(Messages.Looks(other, company, isForScripts: true));
        Send(Messages.Looks(other, company, isForScripts: false));
    }
}
