namespace Connection;

/// <summary>
/// One end of a session that can outlast its connection. Numbered records are kept until the other side confirms them, and are sent again over the
/// next connection if the current one breaks.
/// </summary>
public sealed class Session(long id, byte[] key)
{
    /// <summary>The limit for unconfirmed bytes. Beyond this, the other side is considered lost.</summary>
    const int MaxUnconfirmed = 5 << 20;

    const int ConfirmEvery = 64;

    /// <summary>The maximum number of protocol records to process in one call so that the other side cannot keep the caller busy with them.</summary>
    const int LinkRecordsAtOnce = 1000;

    readonly RecordBuffer unconfirmed = new();
    readonly RecordWriter writer = new();
    long sent;
    long confirmed;
    long lastConfirmation;

    public long Id => id;
    public byte[] Key => key;
    public ILink? Link { get; private set; }

    /// <summary>Gets the number of numbered records received.</summary>
    public long Received { get; private set; }

    /// <summary>Gets the total number of records received, of any kind. If it stops growing, the connection may have failed.</summary>
    public long TotalReceived { get; private set; }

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

    /// <summary>Returns whether at least this many numbered records have been sent. The other side cannot have received any more than that.</summary>
    public bool HasSent(long count) => count <= sent;

    /// <summary>Gets the next record for the caller. Confirmations are processed internally.</summary>
    /// <exception cref="InvalidDataException">The other side sent invalid data.</exception>
    public bool TryReceive(out ReadOnlySpan<byte> record)
    {
        for (var i = 0; i < LinkRecordsAtOnce && Link != null && Link.TryReceive(out record); i++)
        {
            TotalReceived++;
            if (record.IsEmpty)
                throw new InvalidDataException("Received an empty record.");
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

    /// <summary>Continues the session over a new connection.</summary>
    public void Attach(ILink link, long receivedThere)
    {
        Confirm(receivedThere);
        Detach();
        Link = link;
        for (var offset = 0; unconfirmed.TryPeek(offset, out var record); offset += RecordBuffer.LengthSize + record.Length)
            link.Send(record);
    }

    /// <summary>Closes a broken connection. Any records left in it must not be read, because they will be sent again over the next one.</summary>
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
            throw new InvalidDataException("The other side has confirmed more records than were sent.");
        for (; confirmed < count; confirmed++)
            unconfirmed.TryRead(out _);
    }
}
