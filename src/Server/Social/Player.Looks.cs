using Server.Net;

namespace Server;

public sealed partial class Player
{
    /// <summary>Shows the data of another character. Characters who are offline are shown as they last were.</summary>
    void LookAt(long whom)
    {
        var other = server.FindCharacter(whom)?.character ?? server.Accounts.FindCharacter(whom);
        var company = other == null ? null : server.Accounts.GuildOf(whom);
        Send(Messages.Looks(other, company, isForScripts: true));
        Send(Messages.Looks(other, company, isForScripts: false));
    }
}
