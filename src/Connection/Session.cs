namespace Connection;

/// <summary>
/// One end of a session that outlives its link: numbered records are kept until the other end has them, and sent again
/// over the next link when the first one breaks.
/// </summary>
public sealed class Session(long id, byte[] key)
{
    /// <summary>With so much unconfirmed the other end is gone.</summary>
    const int MaxUnconfirmed = 5 << 20;

    const int ConfirmEvery = 64;

    /// <summary>So many records about the link itself are dealt with in one go; nobody may keep the owner busy with them.</summary>
    const int LinkRecordsAtOnce = 1000;

    readonly RecordBuffer unconfirmed = new();
    readonly RecordWriter writer = new();
    long sent;
    long confirmed;
    long lastConfirmation;

    public long Id => id;
    public byte[] Key => key;
    public ILink? Link { get; private set; }

    /// <summary>How many numbered records have arrived here.</summary>
    public long Received { get; private set; }

    /// <summary>Grows with everything that arrives, so that silence can be noticed.</summary>
    public long Heard { get; private set; }

    public bool IsConnected => Link is { State: LinkState.Open };
    public bool IsOverrun => unconfirmed.Size > MaxUnconfirmed;

    public void Send(ReadOnlySpan<byte> record)
    {
        if (IsOverrun)
            return;
        unconfirmed.Write(record);
        sent++;
        Link?.Send(record);
    }

    /// <summary>Whether the other end can have received this many records.</summary>
    public bool HasSent(long count) => count <= sent;

    /// <summary>The next record for the owner. Confirmations are dealt with here.</summary>
    /// <exception cref="InvalidDataException">The other end sends nonsense.</exception>
    public bool TryReceive(out ReadOnlySpan<byte> record)
    {
        for (var i = 0; i < LinkRecordsAtOnce && Link != null && Link.TryReceive(out record); i++)
        {
            Heard++;
            if (record.IsEmpty)
                throw new InvalidDataException("A record without a kind came.");
            switch ((RecordKind)record[0])
            {
                case RecordKind.Received:
                    Confirm(new RecordReader(record[1..]).Int64());
                    continue;
                case RecordKind.Ping:
                    SendConfirmation();
                    continue;
                case >= RecordKind.Data:
                    Received++;
                    if (Received - lastConfirmation >= ConfirmEvery)
                        SendConfirmation();
                    return true;
                default:
                    return true;
            }
        }
        record = default;
        return false;
    }

    /// <summary>Goes on over a new link, whose other end has received so many records.</summary>
    public void Attach(ILink link, long receivedThere)
    {
        Confirm(receivedThere);
        Detach();
        Link = link;
        for (var offset = 0; unconfirmed.TryPeek(offset, out var record); offset += RecordBuffer.LengthSize + record.Length)
            link.Send(record);
    }

    /// <summary>
    /// Drops a broken link. What it still holds comes again over the next one, so it must not be read as well.
    /// </summary>
    public void Detach()
    {
        Link?.Close();
        Link = null;
    }

    public void Ping() => Link?.Send([(byte)RecordKind.Ping]);

    void SendConfirmation()
    {
        lastConfirmation = Received;
        Link?.Send(writer.Start(RecordKind.Received).Int64(Received).Record);
    }

    void Confirm(long count)
    {
        if (!HasSent(count))
            throw new InvalidDataException("More records were confirmed than sent.");
        for (; confirmed < count; confirmed++)
            unconfirmed.TryRead(out _);
    }
}
