/*
 * Builds the messages for chat, notices, teams and following a leader. The team messages share one
 * type, GC_Group: Group sets the character and the kind, and About adds the player's name, level
 * and health. WayToCaptain uses the same numbered fields for a scene and a place instead. What
 * NData1 to NData5 mean therefore depends on the kind.
 */
using System.Numerics;
using Google.Protobuf;
using Rules;
using Server.Accounts;
using Server.Social;
using Server.World;
using Kind = GC_Group.TYPE;

namespace Server.Net;

// Chat lines, notices and team messages. Most of them are for the client's scripts.
public static partial class Messages
{
    /// <summary>
    /// Both questions go out as InviteMsg, and only this number in NData5 tells them apart.
    /// </summary>
    const int Invitation = 0, Application = 1;

    /// <summary>
    /// Names and texts pass through here because the messages carry them as GBK bytes, not as
    /// protobuf's UTF-8 strings.
    /// </summary>
    static ByteString Text(string text) => ByteString.CopyFrom(LegacyPackets.Gbk.GetBytes(text));

    /// <summary>
    /// Without a sender or receiver the matching fields stay unset, as for a line that comes from
    /// no player.
    /// </summary>
    public static ReadOnlySpan<byte> Line(GC_CHAT.CHATTYPE channel, string text, Character? sender = null, Character? receiver = null)
    {
        var message = GC_CHAT.Take();
        message.SetChatType((uint)channel);
        message.SetChatInfo(Text(text));
        if (sender != null)
        {
            message.SetSenderGuid((ulong)sender.Id);
            message.SetSenderName(Text(sender.Name));
            message.SetSenderIcon((uint)Professions.OfRole(sender.Model));
            message.SetSenderLevel((uint)sender.Level);
        }
        if (receiver != null)
        {
            message.SetReceiveGuid((ulong)receiver.Id);
            message.SetReceiveName(Text(receiver.Name));
        }
        return Record(message, ScriptRoute);
    }

    public static ReadOnlySpan<byte> Notice(Notice notice, string about, GC_Notice.TYPE place = GC_Notice.TYPE.CENTER)
    {
        var message = GC_Notice.Take();
        message.SetNNoticeID((int)notice);
        message.SetNType((int)place);
        message.SetSzStr(Text(about));
        return Record(message);
    }

    /// <summary>
    /// These four need player.Character to be set, because About reads it without a check. The ones
    /// below take only an id, so they need no Player at hand.
    /// </summary>
    internal static ReadOnlySpan<byte> Joins(Player player) => Record(About(player, Kind.Add), ScriptRoute);
    internal static ReadOnlySpan<byte> MemberHealth(Player player) => Record(About(player, Kind.MemberHpChanged), ScriptRoute);
    internal static ReadOnlySpan<byte> Invites(Player player) => Record(About(player, Kind.InviteMsg, Invitation), ScriptRoute);
    internal static ReadOnlySpan<byte> Applies(Player player) => Record(About(player, Kind.InviteMsg, Application), ScriptRoute);
    public static ReadOnlySpan<byte> Leaves(long character) => Record(Group(character, Kind.REM), ScriptRoute);
    public static ReadOnlySpan<byte> Leads(long character) => Record(Group(character, Kind.Captain), ScriptRoute);
    public static ReadOnlySpan<byte> Calls(long character) => Record(Group(character, Kind.AskTransToCaptain), ScriptRoute);

    /// <summary>The start or end of following the team leader.</summary>
    public static ReadOnlySpan<byte> Follows(long character, bool starts) => Record(Group(character, starts ? Kind.GroupFollow : Kind.CancelGroupFollow), ScriptRoute);

    /// <summary>Where to follow the team leader, and whom to fight. The leader's figure is left out, because clients would walk right up to it.</summary>
    public static ReadOnlySpan<byte> WayToCaptain(long captain, Vector2 place, int scene, Figure? foe)
    {
        var message = Group(captain, Kind.UpdateFollowData);
        message.SetNData1((uint)scene);
        // Coordinates are multiplied by Fine and cut to whole numbers, so they keep a precision of
        // 1 / Fine.
        message.SetNData3((uint)(place.X * Fine));
        message.SetNData4((uint)(place.Y * Fine));
        message.SetNData5((uint)scene);
        message.SetNData6(0);
        // This field carries the id of the foe's figure here, not a colour, and 0 if there is
        // nobody to fight.
        message.SetNHairColor(foe?.Id ?? 0);
        return Record(message);
    }

    static GC_Group Group(long character, Kind kind)
    {
        var message = GC_Group.Take();
        message.SetNCharID(character);
        message.SetNFlag((uint)kind);
        return message;
    }

    /// <summary>A player's name, level, profession, health and maximum health. Both health values are 0 if they are unknown.</summary>
    static GC_Group About(Player player, Kind kind, int question = 0)
    {
        var character = player.Character!;
        var message = Group(character.Id, kind);
        message.SetSzName(Text(character.Name));
        message.SetNData1((uint)character.Level);
        message.SetNData2((uint)Professions.OfRole(character.Model));
        message.SetNData3((uint)player.Health.Now);
        message.SetNData4((uint)player.Health.Max);
        message.SetNData5((uint)question);
        return message;
    }

    internal static ReadOnlySpan<byte> TeamMark(Player player)
    {
        var message = GC_GroupData_Changed.Take();
        // The player must have a figure, since its id is the subject of the message.
        message.SetWID(player.Figure!.Id);
        // Without a team the captain is null and never equals the player, so both this mark and
        // the group id are 0.
        message.SetBIsCaptain(player.Team?.Captain == player ? 1 : 0);
        message.SetNGroupID(player.Team?.Id ?? 0);
        message.SetBIsGroupFollow(player.Follows ? 1 : 0);
        return Record(message);
    }
}
