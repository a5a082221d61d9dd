/*
 * Lists, selects, creates and deletes the characters of the player's account. The slots that
 * arrive are positions in account.Characters, in the order in which SendCharacters lists them.
 * Refusals are answered at once, but a successful Create only puts the character into unsaved, and
 * ReportCreation answers once the outcome of saving is known.
 */
using Rules;
using Server.Accounts;
using Server.Net;

namespace Server;

public sealed partial class Player
{
    /// <summary>
    /// Counts UTF-16 units. The limit in bytes applies as well: eight characters of four bytes take
    /// 32 bytes and are refused.
    /// </summary>
    const int LongestName = 12;

    internal void SendCharacters() => SendPacket(LegacyPackets.CharacterList(account.Characters, server.Settings.ServerId));

    void Select(int slot)
    {
        // Gives null for a slot outside the list, including a negative one.
        var chosen = account.Characters.ElementAtOrDefault(slot);
        // During play the selection stays as it is, and the answer is Failed.
        if (chosen != null && !IsPlaying)
            character = chosen;
        Answer(CharacterCommand.Select,
            chosen == null ? CharacterResult.NoSuchCharacter : IsPlaying ? CharacterResult.Failed : CharacterResult.Success, chosen);
    }

    void Delete(int slot)
    {
        var doomed = account.Characters.ElementAtOrDefault(slot);
        // The selected character cannot be deleted.
        if (doomed == null || doomed == character)
        {
            Answer(CharacterCommand.Delete, doomed == null ? CharacterResult.NoSuchCharacter : CharacterResult.Failed, doomed);
            return;
        }
        // Has to happen while the character still exists, so that the guild does not keep a member
        // who is gone.
        if (server.Accounts.GuildOf(doomed.Id) is { } left)
            LeaveGuild(server, left, doomed.Id);
        server.Accounts.RemoveCharacter(account, doomed);
        Answer(CharacterCommand.Delete, CharacterResult.Success, doomed);
        // A removal can shift the later slots, so the client needs the new list.
        SendCharacters();
    }

    void Create(int icon, int model, ReadOnlySpan<byte> nameBytes)
    {
        var name = LegacyPackets.Gbk.GetString(nameBytes);
        // The first check that fails decides the result: a taken name gives NameTaken even if the
        // slots are full too. A bad model or icon also counts as InvalidName.
        var result =
            name.Length is 0 or > LongestName || nameBytes.Length >= LegacyPackets.NameSize ? CharacterResult.InvalidName
            : name.Any(static letter => char.IsWhiteSpace(letter) || !Names.IsAllowed(letter)) ? CharacterResult.InvalidName
            : name.AsSpan().ContainsAny('[', ']') ? CharacterResult.InvalidName // Clients interpret brackets as formatting codes.
            : !LegacyPackets.Gbk.GetBytes(name).AsSpan().SequenceEqual(nameBytes) ? CharacterResult.InvalidName // Invalid encoding.
            : model is < 1 or > Professions.Count || icon is < 0 or > ushort.MaxValue ? CharacterResult.InvalidName
            : server.Accounts.IsNameTaken(name) ? CharacterResult.NameTaken
            : account.Characters.Count >= Account.MaxCharacters ? CharacterResult.SlotsFull
            : CharacterResult.Success;
        if (result == CharacterResult.Success)
        {
            // No answer is sent yet, because saving can still fail.
            unsaved = server.Accounts.AddCharacter(account, name, icon, model, server.CalendarTime);
            Dress(unsaved);
        }
        else
            Answer(CharacterCommand.Create, result, null);
    }

    /// <summary>Reports a new character at the end of the step, when it is known whether it was saved.</summary>
    void ReportCreation(bool isSaved)
    {
        if (unsaved is not { } created)
            return;
        // Cleared first so that each creation is reported only once.
        unsaved = null;
        var isMade = isSaved && !server.Accounts.IsFaulty(created);
        // Takes back what Create added, so a failed character does not occupy a slot.
        if (!isMade)
            server.Accounts.RemoveCharacter(account, created);
        // Send the reason first so that the player sees it before the refusal.
        if (!isSaved)
            Send(Messages.Notice(Notice.CannotSave, "", GC_Notice.TYPE.MessageBox));
        Answer(CharacterCommand.Create, isMade ? CharacterResult.Success : CharacterResult.Failed, isMade ? created : null);
    }

    void Answer(CharacterCommand command, CharacterResult result, Character? about) =>
        SendPacket(LegacyPackets.CharacterAnswer(command, result, about, server.Settings.ServerId));
}
