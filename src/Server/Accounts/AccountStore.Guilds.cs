/*
 * Keeps the guilds in memory under ascending IDs and queues new or changed ones in the change set
 * that Save writes together with accounts and characters.
 */
using Server.Social;

namespace Server.Accounts;

public sealed partial class AccountStore
{
    readonly Dictionary<int, Guild> guilds = [];
    int nextGuild = 1;

    public IEnumerable<Guild> Guilds => guilds.Values;

    public Guild? GuildOf(long character) => guilds.Values.FirstOrDefault(guild => guild.Members.Contains(character));

    public bool IsGuildNameTaken(string name) => guilds.Values.Any(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public Guild AddGuild(string name, uint flag, string word, long founder)
    {
        var guild = new Guild { Id = nextGuild++, Name = name, Flag = flag, Word = word, Members = [founder] };
        guilds.Add(guild.Id, guild);
        MarkChanged(guild);
        return guild;
    }

    /// <summary>Marks a guild to be saved. If it has no members left, it is deleted.</summary>
    public void MarkChanged(Guild guild)
    {
        // An emptied guild leaves memory here but still enters the change set below, so that the
        // next save learns of it.
        if (guild.Members.Count == 0)
            guilds.Remove(guild.Id);
        changes.Guilds.Add(guild);
    }

    /// <summary>
    /// Goes through the accounts one by one, since they are keyed by name and not by character ID.
    /// </summary>
    public Character? FindCharacter(long id) => byName.Values.SelectMany(static account => account.Characters).FirstOrDefault(character => character.Id == id);
}
