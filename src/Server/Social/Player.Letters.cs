/*
 * Keeps a player's letters: writes them, sends them, empties them into the bag and deletes them.
 * ShowLetters sends the whole box at the start, and SendAfter and Answer send letters again when
 * their contents change. Write only creates and stores a letter, so its callers have to fill it
 * before they Tell it. Money and things leave a letter through Empty, and a letter is removed only
 * once it is empty.
 */
using Server.Items;
using Server.Net;
using Server.Social;
using Server.World;

namespace Server;

// What the server writes to the player, and what he takes out of it.
public sealed partial class Player
{
    const uint Day = 86_400;

    List<Letter> Letters => character!.Letters;

    /// <summary>At the start of the game, when the client knows none.</summary>
    void ShowLetters()
    {
        // Write raises LastLetter, so at 0 no letter has been written yet and the welcome letter
        // is not repeated.
        if (character!.LastLetter == 0 && server.World.Welcome is { } welcome)
        {
            var first = Write(welcome);
            first.Money = welcome.Money;
            first.Things.AddRange(welcome.Things.Select(static thing => new Booty { Kind = thing.Kind, Count = thing.Count }));
        }
        // Letters with contents stay, however old they are. SentAt becomes a long so that a clock
        // set back gives a negative age instead of a huge one.
        Letters.RemoveAll(letter => letter.IsEmpty && server.CalendarTime - (long)letter.SentAt > Letter.KeptDays * Day);
        foreach (var letter in Letters)
            Tell(letter);
    }

    Letter Write(LetterPlan plan)
    {
        // The number rises before use, so the first letter is 1, and two letters written in the
        // same second still differ in their ids.
        var letter = new Letter { Number = ++character!.LastLetter, SentAt = server.CalendarTime, Title = plan.Title, Text = plan.Text };
        Letters.Add(letter);
        server.Accounts.MarkChanged(character);
        return letter;
    }

    void Tell(Letter letter) => Send(Messages.Letter(letter, server.Settings.ServerId, server.CalendarTime));

    /// <summary>What the bag has no room for follows in a letter. With a full letter box it waits on.</summary>
    void SendAfter(IEnumerable<Booty> things)
    {
        if (server.World.LeftBehind is not { } plan)
            return;
        var changed = new HashSet<Letter>();
        foreach (var thing in things)
        {
            // The newest letter with this title that still holds something takes the thing. If
            // there is none, or Enclose refuses, a new one is written.
            if (Letters.FindLast(letter => letter.Title == plan.Title && !letter.IsEmpty) is not { } letter || !letter.Enclose(thing))
            {
                // The things not yet handled stay in Owed.
                if (Letters.Count >= Letter.MostLetters)
                    break;
                letter = Write(plan);
                letter.Enclose(thing);
            }
            // Marked unread again, because its contents have grown.
            letter.IsRead = false;
            character!.Goods.Owed.Remove(thing);
            changed.Add(letter);
        }
        foreach (var letter in changed)
            Tell(letter);
        if (changed.Count > 0)
            server.Accounts.MarkChanged(character!);
    }

    void Answer(CG_Mail request)
    {
        if (request.mailIDList.Count == 0)
            Tell(Notice.NoLetterMarked);
        foreach (var id in request.mailIDList.Take(Letter.MostLetters))
        {
            // The id has to be compared just as Messages.About sends it, with SentAt cast to int,
            // or no letter would match.
            if (Letters.Find(letter => (id.ServerID, id.Createtime, id.Sequence) == (server.Settings.ServerId, (int)letter.SentAt, letter.Number)) is { } letter)
                Answer((CG_Mail.CG_Mail_Operate_type)request.Type, letter);
            else
                NoteOddity("asks for letters that he doesn't have");
        }
    }

    void Answer(CG_Mail.CG_Mail_Operate_type wish, Letter letter)
    {
        switch (wish)
        {
            case CG_Mail.CG_Mail_Operate_type.Read:
                letter.IsRead = true;
                break;
            // An empty letter fails the guard and ends in default, which returns before the
            // character is marked as changed.
            case CG_Mail.CG_Mail_Operate_type.GetAttachment or CG_Mail.CG_Mail_Operate_type.GetAllAttachment when !letter.IsEmpty:
                Empty(letter);
                Tell(letter);
                break;
            case CG_Mail.CG_Mail_Operate_type.Delete when letter.IsEmpty:
                Letters.Remove(letter);
                Send(Messages.LetterGoes(letter, server.Settings.ServerId));
                break;
            default:
                return;
        }
        server.Accounts.MarkChanged(character!);
    }

    /// <summary>Letter and bag are one record, so that nothing is ever in both or in neither.</summary>
    void Empty(Letter letter)
    {
        letter.IsRead = true;
        var money = letter.Money;
        letter.Money = 0;
        Earn(money);
        // The loop walks through a copy, because it removes and adds entries.
        foreach (var thing in letter.Things.ToArray())
        {
            // A thing of unknown kind stays in the letter.
            if (server.Content?.Items.GetValueOrDefault(thing.Kind) is not { } kind)
                continue;
            // With 10 things and room for 7, left is 3: the player is told of 7, and the letter
            // keeps a new entry of 3.
            var left = character!.Goods.Add(kind, thing.Count);
            TellGain(thing.Kind, thing.Count - left);
            letter.Things.Remove(thing);
            if (left > 0)
                letter.Things.Add(new Booty { Kind = thing.Kind, Count = left });
        }
        if (letter.Things.Count > 0)
            Tell(Notice.RestStaysInLetter);
    }

    void Earn(long money)
    {
        character!.Goods.Earn(money);
        TellGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Money, money);
    }

    void TellGain(int kind, int count) => TellGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Item, count, kind);

    /// <summary>Shows the player what he has won, also among the lines of chat.</summary>
    void TellGain(GC_AddPic_Notice.NTYPE what, long count, int kind = 0)
    {
        // Nothing is sent for 0, as when a letter holds no money or nothing fitted into the bag.
        if (count > 0)
            Send(Messages.Gain(what, count, kind));
    }
}
