/*
 * Builds the messages about guilds: the mark on a figure, the player's own guild, its member list
 * and invitations. Posts are not stored anywhere in the guild but derived from Guild.Leader, the
 * first entry in its member list. The methods only read the guild and return the bytes from
 * Record.
 */
using Google.Protobuf;
using Rules;
using Server.Accounts;
using Server.Social;
using Server.World;

namespace Server.Net;

public static partial class Messages
{
    const int LeadersPost = 0, NoPost = 12;

    /// <summary>The guild shown above a figure's head, or an empty one. All fields are sent, because clients reset those that are missing.</summary>
    internal static ReadOnlySpan<byte> GuildMark(Figure figure, Guild? guild)
    {
        var message = GC_TongData_Changed.Take();
        message.SetWID(figure.Id);
        message.SetBTongName(Text(guild?.Name ?? ""));
        message.SetNTongID((uint)(guild?.Id ?? 0));
        message.SetNTongIconID(guild?.Flag ?? 0);
        message.SetNTongOffficeLevel((uint)(guild?.Leader == figure.CharacterId ? LeadersPost : NoPost));
        message.SetIsJiaoPai(0);
        message.SetStringOfficeName(ByteString.Empty);
        message.SetNEnemyTongID(0);
        message.SetSzTongIconText(ByteString.CopyFromUtf8(guild?.Word ?? ""));
        return Record(message);
    }

    /// <summary>
    /// Without a guild, the message carries only the ID 0, and the other fields are left unset.
    /// </summary>
    public static ReadOnlySpan<byte> OwnGuild(Guild? guild)
    {
        var message = GC_Tong_MyTongData.Take();
        message.SetNTongID(guild?.Id ?? 0);
        if (guild != null)
        {
            message.SetSzName(Text(guild.Name));
            message.SetNMemberNums(guild.Members.Count);
            // The cast keeps all 32 bits, but a high colour byte makes the number negative:
            // 0xFF000001 is sent as -16777215.
            message.SetNTongIconID((int)guild.Flag);
            message.SetSzTongIconText(ByteString.CopyFromUtf8(guild.Word));
        }
        return Record(message, ScriptRoute);
    }

    /// <summary>
    /// The caller supplies the characters, including those who are offline, and isHere decides by
    /// character ID who is shown as online. Rows keep the order of members.
    /// </summary>
    internal static ReadOnlySpan<byte> GuildMembers(Guild guild, IEnumerable<Character> members, Func<long, bool> isHere)
    {
        var message = GC_TongALLMember_Data.Take();
        message.SetNTongID(guild.Id);
        foreach (var member in members)
        {
            var row = GC_TongMember_Info.Take();
            row.SetNCharID(member.Id);
            row.SetSzName(Text(member.Name));
            row.SetNLevel(member.Level);
            // The leader is recognised by ID, so the order of the characters does not matter here.
            row.SetNOfficer(member.Id == guild.Leader ? LeadersPost : NoPost);
            row.SetNOnline(isHere(member.Id) ? 1 : 0);
            row.SetNProfession((uint)Professions.OfRole(member.Model));
            message.AddNMemberInfo(row);
        }
        return Record(message, ScriptRoute);
    }

    /// <summary>Invites a player to join the guild.</summary>
    public static ReadOnlySpan<byte> GuildInvites(Guild guild, Character leader)
    {
        // The guild's ID is not sent. The invitation names the guild and identifies its sender by
        // character ID, so the character passed in should be the one who leads this guild.
        var message = GC_TongCommonOperation_Rst.Take();
        message.SetRstTyp((int)GC_TongCommonOperation_Rst.RstTypeEnum.RstType_SomeoneInviteMe);
        message.SetInt64Param1(leader.Id);
        message.SetStringParam1(Text(leader.Name));
        message.SetStringParam2(Text(guild.Name));
        return Record(message, ScriptRoute);
    }
}
