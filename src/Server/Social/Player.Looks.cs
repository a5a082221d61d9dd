using Server.Accounts;
using Server.Items;
using Server.Net;

namespace Server;

// A look at somebody else.
public sealed partial class Player
{
    /// <summary>Also at those who are away: they are seen as they left.</summary>
    void LookAt(long whom)
    {
        var other = server.FindCharacter(whom)?.character ?? server.Accounts.FindCharacter(whom);
        Send(Messages.Looks(other, StrengthOf(other), other == null ? null : server.Accounts.GuildOf(whom), isForScripts: true));
        Send(Messages.Looks(other, StrengthOf(other), other == null ? null : server.Accounts.GuildOf(whom), isForScripts: false));
    }

    /// <summary>What his pieces are worth in a fight.</summary>
    int StrengthOf(Character? character)
    {
        if (character == null || server.Content is not { } content)
            return 0;
        var worn = character.Goods.Items.Where(static item => Room.Worn.Holds(item.Place) && item.Count > 0);
        var traits = worn.SelectMany(item => content.Items.TryGetValue(item.Kind, out var kind) ? Trait.Of(item, kind, content) : []);
        return (int)traits.Sum(trait => trait.Sum * content.Worth.GetValueOrDefault(trait.Atb));
    }
}
