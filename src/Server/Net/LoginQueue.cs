using Connection;
using Server.Accounts;

namespace Server.Net;

/// <summary>Accounts waiting for a free place on the server. Clients keep their place by logging in again every few seconds.</summary>
sealed class LoginQueue
{
    const double KeepFor = 20;

    readonly List<Waiting> waiting = [];
    readonly RecordWriter writer = new();

    sealed class Waiting(Account account, ILink link)
    {
        public Account Account => account;
        public ILink Link = link;
        public double Away;
    }

    /// <summary>Returns the account's position in the queue, or null if it can log in now.</summary>
    /// <param name="room">The number of free places on the server.</param>
    public int? Admit(Account account, ILink link, int room)
    {
        var place = waiting.FindIndex(entry => entry.Account == account);
        var isNew = place < 0;
        if (isNew)
            place = waiting.Count;
        if (place < room)
        {
            if (!isNew)
                Remove(place);
            return null;
        }
        if (isNew)
            waiting.Add(new Waiting(account, link));
        waiting[place].Link = link;
        waiting[place].Away = 0;
        return place;
    }

    public void Step(double seconds)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            var entry = waiting[i];
            if (!HasLeft(entry.Link) && (entry.Away += seconds) <= KeepFor)
                continue;
            entry.Link.Close();
            Remove(i);
        }
    }

    static bool HasLeft(ILink link)
    {
        try
        {
            return link.TryReceive(out var record) && !record.IsEmpty && record[0] == (byte)RecordKind.Farewell;
        }
        catch (InvalidDataException)
        {
            return true;
        }
    }

    void Remove(int place)
    {
        waiting.RemoveAt(place);
        for (var i = place; i < waiting.Count; i++)
        {
            waiting[i].Link.Send(writer.Start(RecordKind.QueuePlace).Int32(i).Record);
            waiting[i].Link.Flush();
        }
    }
}
