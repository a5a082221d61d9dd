/*
 * Handles a player's guild requests: founding, flag, invitations, joining and leaving. Answer
 * checks membership and leadership by the order of its cases, and the methods it calls rely on
 * that. The guild field and the ids in Guild.Members describe the same fact and have to change
 * together, before ShowGuild, which saves the guild and finds its online members by that field.
 * Invitations are recorded with the guest, not with the guild, and Join checks the guild again
 * when the answer arrives.
 */
using System.Text;
using Google.Protobuf;
using Rules;
using Server.Net;
using Server.Social;
using Operation = CG_TongCommonOperation.OperTypeEnum;

namespace Server;

// Creating a guild, changing its flag, and joining and leaving.
public sealed partial class Player
{
    static readonly UTF8Encoding strictUtf8 = new(false, throwOnInvalidBytes: true);

    /// <summary>The leaders who have invited the player to their guild, with the time of each invitation.</summary>
    readonly Dictionary<long, double> guildInvitations = [];

    /// <summary>
    /// Null without a guild. ShowGuild and SendMembers reach only the players in whom it is set.
    /// </summary>
    Guild? guild;

    void JoinAgain()
    {
        // Everyone online in the guild gets the new data, not just this player, because his online
        // status has changed for them too.
        guild = server.Accounts.GuildOf(character!.Id);
        if (guild != null)
            SendMembers(server, guild);
    }

    void Answer(CG_TongCommonOperation request)
    {
        var operation = (Operation)request.OperType;
        switch (operation)
        {
            case Operation.OperType_CreateTong:
                CreateGuild(request);
                break;
            case Operation.OperType_SomeOneInviteMeToJoinTong:
                // Any value other than Accept counts as a refusal.
                Join(request.Int64Param1, request.Param1 == (int)CG_TongCommonOperation.OperTypeEnum_SomeOneInviteMeToJoinTong_Rst.RstType_SomeOneInviteMeToJoinTong_Rst_Accept);
                break;
            case Operation.OperType_ReqMyTongData:
                SendGuild();
                break;
            // The guard covers all three operations. Past this case guild is not null for them,
            // which the later cases rely on.
            case Operation.OperType_QuiteTong or Operation.OperType_EditTongIcon or Operation.OperType_InviteSomeOneToJoinTong when guild == null:
                Notify(Notice.NoGuild);
                break;
            case Operation.OperType_QuiteTong:
                LeaveGuild(server, guild!, character!.Id);
                break;
            // Leaving is handled above, so it stays open to members who do not lead.
            case Operation.OperType_EditTongIcon or Operation.OperType_InviteSomeOneToJoinTong when guild!.Leader != character!.Id:
                Notify(Notice.LeadersOnly);
                break;
            // ReadFlag runs inside the guard and has already sent a notice or logged the request
            // when it returns null. Control then passes to the last case, which leaves out this
            // operation so that it is not logged a second time.
            case Operation.OperType_EditTongIcon when ReadFlag(request) is { } flag:
                (guild!.Flag, guild.Word) = flag;
                ShowGuild(server, guild);
                break;
            case Operation.OperType_InviteSomeOneToJoinTong:
                InviteIntoGuild(request.Int64Param1);
                break;
            case not Operation.OperType_EditTongIcon:
                LogInvalidRequest($"sent an unsupported guild request: {operation}");
                break;
        }
    }

    void CreateGuild(CG_TongCommonOperation request)
    {
        // The flag comes last because ReadFlag reports a bad one itself, so this chain needs no
        // final else.
        if (guild != null)
            Notify(Notice.HasGuild);
        else if (ReadGuildName(request.StringParam1) is not { } name)
            Notify(Notice.BadGuildName);
        else if (server.Accounts.IsGuildNameTaken(name))
            Notify(Notice.GuildNameTaken);
        else if (ReadFlag(request) is { } flag)
        {
            guild = server.Accounts.AddGuild(name, flag.Cloth, flag.Word, character!.Id);
            ShowGuild(server, guild);
        }
    }

    static string? ReadGuildName(ByteString bytes)
    {
        // The byte limit comes first, so that an oversized name is not decoded at all. The exact
        // length is checked on the trimmed letters below.
        if (bytes.Length > 4 * Guild.MaxLetters)
            return null;
        try
        {
            var name = strictGbk.GetString(bytes.Span).Trim();
            return name.Length is >= Guild.MinLetters and <= Guild.MaxLetters && Guild.IsPlain(name) && name.All(Names.IsAllowed) ? name : null;
        }
        catch (DecoderFallbackException)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns null if the flag is invalid. If the client's window allows such a flag, the player gets a notice. Otherwise, an unmodified client
    /// would not have sent it, so it is logged.
    /// </summary>
    (uint Cloth, string Word)? ReadFlag(CG_TongCommonOperation request)
    {
        try
        {
            // A word with too many bytes becomes null, fails the test below and is logged, as
            // invalid UTF-8 is. Only a word of allowed length that is not plain gets the notice.
            var word = request.StringParam2.Length <= 4 * Guild.MaxFlagLetters ? strictUtf8.GetString(request.StringParam2.Span) : null;
            if (Guild.IsFlag((uint)request.Param1) && word is { Length: <= Guild.MaxFlagLetters })
            {
                if (Guild.IsPlain(word))
                    return ((uint)request.Param1, word);
                Notify(Notice.BadFlag);
                return null;
            }
        }
        catch (DecoderFallbackException)
        {
        }
        LogInvalidRequest("requested an invalid guild flag");
        return null;
    }

    void InviteIntoGuild(long whom)
    {
        // Relies on Answer having made sure that the player leads a guild. Join tests the member
        // limit again, since several invitations can be open at once.
        if (guild!.Members.Count >= Guild.MaxMembers)
            Notify(Notice.GuildIsFull);
        else if (Other(whom) is not { } guest)
            Notify(Notice.NobodyThere);
        else if (guest.guild != null)
            Notify(Notice.OtherHasGuild, guest.character!.Name);
        else if (IsNew(guest.guildInvitations))
        {
            guest.Send(Messages.GuildInvites(guild, character!));
            Notify(Notice.InvitationSent);
        }
    }

    /// <summary>Answers an invitation. The situation may have changed since it was sent.</summary>
    void Join(long whose, bool agrees)
    {
        if (!TakeAnswer(guildInvitations, whose, agrees))
            return;
        // A refusal is passed on whatever the state of either guild, but only if the inviter can
        // still be found on the server.
        if (!agrees)
            server.FindCharacter(whose)?.Notify(Notice.Refused, character!.Name);
        else if (guild != null)
            Notify(Notice.HasGuild);
        else if (server.Accounts.GuildOf(whose) is not { } host || host.Leader != whose)
            Notify(Notice.NobodyThere);
        else if (host.Members.Count >= Guild.MaxMembers)
            Notify(Notice.GuildIsFull);
        else
        {
            // The inviter's guild was looked up afresh, so this is reached only if he still leads
            // one. List and field both change before ShowGuild, so that the newcomer is saved with
            // the guild and gets its data.
            host.Members.Add(character!.Id);
            guild = host;
            ShowGuild(server, host);
        }
    }

    /// <summary>Removes a member from a guild. If the leader leaves, the next member takes over, and the guild is deleted when the last one leaves.</summary>
    static void LeaveGuild(GameServer server, Guild guild, long who)
    {
        guild.Members.Remove(who);
        // A member who is offline has no Player to update, so only the list changes.
        if (server.FindCharacter(who) is { } player)
        {
            // Cleared before ShowGuild, whose loops then skip him. That is why he gets his mark
            // and his guild data separately here.
            player.guild = null;
            player.ShowGuildMark();
            player.SendGuild();
        }
        ShowGuild(server, guild);
    }

    /// <summary>Saves a change to the guild and sends it to all members.</summary>
    static void ShowGuild(GameServer server, Guild guild)
    {
        server.Accounts.MarkChanged(guild);
        foreach (var member in server.Players.Where(player => player.guild == guild))
            member.ShowGuildMark();
        SendMembers(server, guild);
    }

    /// <summary>Sends the guild's data and its members' online status to all members.</summary>
    static void SendMembers(GameServer server, Guild guild)
    {
        foreach (var member in server.Players.Where(player => player.guild == guild))
            member.SendGuild();
    }

    void ShowGuildMark()
    {
        if (Figure != null)
            scene!.Broadcast(Figure, Messages.GuildMark(Figure, guild));
    }

    void SendGuild()
    {
        // Also runs with a null guild, as when LeaveGuild calls it, and then the member list is
        // left out.
        Send(Messages.OwnGuild(guild));
        // OfType drops the ids for which no character is found.
        if (guild != null)
            Send(Messages.GuildMembers(guild, guild.Members.Select(server.Accounts.FindCharacter).OfType<Accounts.Character>(), id => server.FindCharacter(id) != null));
    }
}
