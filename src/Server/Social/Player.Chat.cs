/*
 * Receives a player's chat line, checks it and passes it on to those who may hear it. Say decodes
 * the text with ReadLine, then charges it against an allowance that refills with time, and only
 * then picks the listeners by channel. Whispers and the other channels all end in SayTo, which
 * builds the line anew for each listener. Text that cannot be used is dropped before it costs any
 * allowance.
 */
using System.Text;
using Google.Protobuf;
using Server.Net;
using ChatType = GC_CHAT.CHATTYPE;

namespace Server;

// Chat messages from the player.
public sealed partial class Player
{
    /// <summary>
    /// LongestLine counts decoded characters and only shortens a line, while MaxBytes counts raw
    /// bytes and rejects it before decoding.
    /// </summary>
    const int LongestLine = 120, MaxBytes = 1024;
    const double CarriesTo = 30, LinesPerSecond = 1, LinesAtOnce = 6;

    /// <summary>
    /// This decoder throws on invalid bytes, because ReadLine reports those instead of showing
    /// replacement characters.
    /// </summary>
    static readonly Encoding strictGbk =
        CodePagesEncodingProvider.Instance.GetEncoding(LegacyPackets.Gbk.CodePage, EncoderFallback.ReplacementFallback, DecoderFallback.ExceptionFallback)!;

    double breath = LinesAtOnce;
    double spokeAt;

    void Say(CG_CHAT line)
    {
        if (ReadLine(line.ChatInfo) is not { Length: > 0 } text)
            return;
        // After six lines at once breath is 0. Half a second later it is 0.5, so a line is refused
        // but the 0.5 is kept, and after another half second one passes.
        breath = Math.Min(breath + (server.Now - spokeAt) * LinesPerSecond, LinesAtOnce);
        spokeAt = server.Now;
        if (breath < 1)
        {
            Notify(Notice.TooManyLines);
            return;
        }
        breath--;
        Note(Activities.Deed.Line);
        switch ((ChatType)line.ChatType)
        {
            case ChatType.CHAT_TYPE_NEAR when Figure is { } speaker:
                // A player without a figure has a null distance, and comparing that gives false,
                // so he is left out.
                SayTo(server.Players.Where(other => other.scene == scene && other.Figure?.DistanceTo(speaker.X, speaker.Z) <= CarriesTo), ChatType.CHAT_TYPE_NEAR, text);
                break;
            case ChatType.CHAT_TYPE_WORLD:
                SayTo(server.Players, ChatType.CHAT_TYPE_WORLD, text);
                break;
            case ChatType.CHAT_TYPE_TEAM when team != null:
                SayTo(team.Members, ChatType.CHAT_TYPE_TEAM, text);
                break;
            case ChatType.CHAT_TYPE_TEAM:
                Notify(Notice.NoTeam);
                break;
            case ChatType.CHAT_TYPE_FRIEND or ChatType.CHAT_TYPE_STRANGER:
                Whisper((long)line.ReceiveGuid, text);
                break;
            default:
                LogInvalidRequest($"sent a message to the chat channel {line.ChatType}, which does not accept any");
                break;
        }
    }

    /// <summary>Returns the text to show, shortened to the maximum length, or null if the message is invalid or far too long.</summary>
    string? ReadLine(ByteString bytes)
    {
        if (bytes.Length > MaxBytes)
        {
            LogInvalidRequest("sent a chat message that is too long");
            return null;
        }
        try
        {
            // Line breaks and other control characters become spaces before the trim, so a line of
            // nothing else ends up empty and Say ignores it.
            var text = string.Concat(strictGbk.GetString(bytes.Span).Select(static letter => char.IsControl(letter) ? ' ' : letter)).Trim();
            return text.Length > LongestLine ? text[..LongestLine] : text;
        }
        catch (DecoderFallbackException)
        {
            LogInvalidRequest("sent a chat message with an invalid encoding");
            return null;
        }
    }

    void Whisper(long whom, string text)
    {
        // The speaker is one of the two listeners, so he gets a copy of his own whisper.
        if (whom == character!.Id || server.FindCharacter(whom) is not { } listener)
            Notify(Notice.NobodyThere);
        else
            SayTo([this, listener], ChatType.CHAT_TYPE_FRIEND, text, listener.character);
    }

    void SayTo(IEnumerable<Player> listeners, ChatType channel, string text, Accounts.Character? receiver = null)
    {
        foreach (var listener in listeners)
        {
            if (listener.IsPlaying)
                listener.Send(Messages.Line(channel, text, character, receiver));
        }
    }

    /// <summary>Shows a notice in the middle of the screen.</summary>
    internal void Notify(Notice notice, string about = "") => Send(Messages.Notice(notice, about));
}
