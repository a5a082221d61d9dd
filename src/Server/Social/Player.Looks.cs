using Server.Net;

namespace Server;

public sealed partial class Player
{
    /// <summary>Shows the data of another character. For characters who are offline, this is the data from their last visit.</summary>
    void LookAt(long whom)
    {
        var other = server.FindCharacter(whom)?.character ?? server.Accounts.FindCharacter(whom);
        var company = other == null ? null : server.Accounts.GuildOf(whom);
        Send(Messages.Looks(other, company, isForScripts: true));
        Send(Messages.Looks(other, company, isForScripts: false));
    }
}
