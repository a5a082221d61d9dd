using Connection;
using Server.Accounts;

namespace Server.Net;

/// <summary>
/// Accounts that wait for a place. Clients log in again every few seconds to ask; who stays away too long loses the
/// place.
/// </summary>
internal sealed class LoginQueue
{
    private const double KeepFor = 20;

    private readonly List<Waiting> waiting = [];
    private readonly RecordWriter writer = new();

    private sealed class Waiting(Account account)
    {
        public Account Account => account;
        public ILink? Link;
        public double Away;
    }

    /// <summary>The place in the queue, or nothing when the account may come in.</summary>
    public int? Admit(Account account, ILink link, bool hasRoom)
    {
        int place = waiting.FindIndex(entry => entry.Account == account);
        if (hasRoom && (place == 0 || waiting.Count == 0))
        {
            if (place == 0)
                Remove(place);
            return null;
        }
        if (place < 0)
        {
            place = waiting.Count;
            waiting.Add(new Waiting(account));
        }
        waiting[place].Link = link;
        waiting[place].Away = 0;
        return place;
    }

    public void Step(double seconds)
    {
        for (int i = waiting.Count - 1; i >= 0; i--)
        {
            Waiting entry = waiting[i];
            if (HasLeft(entry.Link))
                Remove(i);
            else if (entry.Link?.State != LinkState.Closed)
                entry.Away = 0;
            else if ((entry.Away += seconds) > KeepFor)
                Remove(i);
        }
    }

    private static bool HasLeft(ILink? link)
    {
        try
        {
            return link != null && link.TryReceive(out ReadOnlySpan<byte> record) && !record.IsEmpty && record[0] == (byte)RecordKind.Farewell;
        }
        catch (InvalidDataException)
        {
            return true;
        }
    }

    private void Remove(int place)
    {
        waiting.RemoveAt(place);
        for (int i = place; i < waiting.Count; i++)
            waiting[i].Link?.Send(writer.Start(RecordKind.QueuePlace).Int32(i).Record);
    }
}
