/*
 * Keeps a character's mailbox and passes items from letters to the bag. On entering, the player
 * gets a welcome letter if none was ever written, old empty letters go, and the rest are sent to
 * the client. SendAfter moves items from Goods.Owed into letters, and Answer marks letters as
 * read, empties or deletes them on request. New letters come from Write, which numbers them and
 * adds them to Character.Letters, the list that the other methods share.
 */
using Server.Items;
using Server.Net;
using Server.World;

namespace Server.Social;

/// <summary>The player's mail.</summary>
sealed class LetterTopic(Player player) : Topic(player)
{
    const uint Day = 86_400;

    List<Letter> Letters => Character.Letters;

    /// <summary>Sends all letters when the player enters the game.</summary>
    public override void Enter()
    {
        // LastLetter only grows, so the welcome letter is written once, even if the player deletes
        // it later.
        if (Character.LastLetter == 0 && Server.World.Welcome is { } welcome)
        {
            var first = Write(welcome);
            first.Money = welcome.Money;
            first.Things.AddRange(welcome.Things.Select(static thing => new Loot { Kind = thing.Kind, Count = thing.Count }));
        }
        // The cast makes the difference signed. A letter dated in the future gives a negative age
        // and stays, where unsigned numbers would wrap to a huge age.
        Letters.RemoveAll(letter => letter.IsEmpty && Server.CalendarTime - (long)letter.SentAt > Letter.KeptDays * Day);
        foreach (var letter in Letters)
            SendLetter(letter);
    }

    Letter Write(LetterPlan plan)
    {
        var letter = new Letter { Number = ++Character.LastLetter, SentAt = Server.CalendarTime, Title = plan.Title, Text = plan.Text };
        Letters.Add(letter);
        MarkChanged();
        return letter;
    }

    void SendLetter(Letter letter) => Send(Messages.Letter(letter, Server.Settings.ServerId, Server.CalendarTime));

    /// <summary>Sends the player a letter with the items that do not fit in the bag. If the mailbox is full too, the items have to wait.</summary>
    public void SendAfter(IEnumerable<Loot> things)
    {
        if (Server.World.LeftBehind is not { } plan)
            return;
        // Collects the letters so that one that receives several items is sent only once, after
        // the loop.
        var changed = new HashSet<Letter>();
        foreach (var thing in things)
        {
            // Only the newest letter of this kind that still has attachments is filled up. With
            // five kinds in it, a sixth starts a new letter, but more of a kind it holds is added
            // to the count.
            if (Letters.FindLast(letter => letter.Title == plan.Title && !letter.IsEmpty) is not { } letter || !letter.Enclose(thing))
            {
                if (Letters.Count >= Letter.MaxLetters)
                    break;
                letter = Write(plan);
                letter.Enclose(thing);
            }
            letter.IsRead = false;
            // Items after a break stay owed. This list shrinks during the loop, so callers should
            // pass a copy of it.
            Character.Goods.Owed.Remove(thing);
            changed.Add(letter);
        }
        foreach (var letter in changed)
            SendLetter(letter);
        if (changed.Count > 0)
            MarkChanged();
    }

    public override bool Answer(PacketDistributed message)
    {
        if (message is not CG_Mail request)
            return false;
        Answer(request);
        return true;
    }

    void Answer(CG_Mail request)
    {
        if (request.mailIDList.Count == 0)
            Notify(Notice.NoLetterMarked);
        foreach (var id in request.mailIDList.Take(Letter.MaxLetters))
        {
            // The server ID, the time and the number must all match.
            if (Letters.Find(letter => (id.ServerID, id.Createtime, id.Sequence) == (Server.Settings.ServerId, (int)letter.SentAt, letter.Number)) is { } letter)
                Answer((CG_Mail.CG_Mail_Operate_type)request.Type, letter);
            else
                Player.LogInvalidRequest("requested a letter that does not exist");
        }
    }

    void Answer(CG_Mail.CG_Mail_Operate_type operation, Letter letter)
    {
        switch (operation)
        {
            case CG_Mail.CG_Mail_Operate_type.Read:
                letter.IsRead = true;
                break;
            // The condition applies to both operations. Empty letters fall through to the default
            // case, which returns without marking a change.
            case CG_Mail.CG_Mail_Operate_type.GetAttachment or CG_Mail.CG_Mail_Operate_type.GetAllAttachment when !letter.IsEmpty:
                Empty(letter);
                SendLetter(letter);
                break;
            case CG_Mail.CG_Mail_Operate_type.Delete when letter.IsEmpty:
                Letters.Remove(letter);
                Send(Messages.LetterGoes(letter, Server.Settings.ServerId));
                break;
            default:
                return;
        }
        MarkChanged();
    }

    /// <summary>Moves the attachments to the bag. Mail and bag are saved together, so no item can be lost or duplicated.</summary>
    void Empty(Letter letter)
    {
        letter.IsRead = true;
        var money = letter.Money;
        letter.Money = 0;
        Player.Earn(money);
        // The loop changes the list, so it runs over a copy.
        foreach (var thing in letter.Things.ToArray())
        {
            // Items that the content does not know stay in the letter.
            if (Server.Content?.Items.GetValueOrDefault(thing.Kind) is not { } kind)
                continue;
            // Add returns what did not fit. If 4 of 10 are left, the player is shown a gain of 6
            // and the letter keeps 4.
            var left = Character.Goods.Add(kind, thing.Count);
            Player.SendGain(thing.Kind, thing.Count - left);
            letter.Things.Remove(thing);
            if (left > 0)
                letter.Things.Add(new Loot { Kind = thing.Kind, Count = left });
        }
        if (letter.Things.Count > 0)
            Notify(Notice.RestStaysInLetter);
    }
}
