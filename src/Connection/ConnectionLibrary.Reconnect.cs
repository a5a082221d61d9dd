/*
 * Keeps a session alive when its link breaks. Each call of WatchLink moves matters one step on:
 * while connected it pings, otherwise Renew opens a link, sends Resume and passes the answers to
 * TakeRenewal. That attaches the new link to the same session, or GiveUp ends it. The address and
 * port come from the last successful login.
 */
namespace Connection;

public sealed partial class ConnectionLibrary
{
    static readonly TimeSpan PingEvery = TimeSpan.FromSeconds(5);
    static readonly TimeSpan RetryEvery = TimeSpan.FromSeconds(2);
    static readonly TimeSpan GiveUpAfter = TimeSpan.FromSeconds(30);

    string? lastAddress;
    int lastPort;
    long lastPing;
    /// <summary>
    /// No count of received data equals -1, so after a login or a renewal the first check pings
    /// instead of closing the link.
    /// </summary>
    long receivedAtPing = -1;
    long brokenSince;
    long lastTry;

    /// <summary>The new connection that will replace a broken one.</summary>
    ILink? renewal;

    bool hasGreeted;

    /// <summary>When the new connection was opened, or when the last record arrived on it.</summary>
    long lastAnswer;

    void WatchLink()
    {
        if (session == null)
            return;
        if (session.IsConnected)
        {
            // With a full inbox the check pauses, so silence during that time does not close the
            // link.
            if (time.GetElapsedTime(lastPing) > PingEvery && inbox.Size < MaxInbox)
                PingOrCut();
            return;
        }
        if (status != SlotStatus.Reconnecting)
        {
            status = SlotStatus.Reconnecting;
            // Set once per break, so the 30 seconds run across all attempts. Clearing renewal lets
            // the first attempt start at once.
            brokenSince = time.GetTimestamp();
            renewal = null;
            session.Detach();
        }
        Renew();
    }

    /// <summary>Sends a ping, or closes the connection if nothing has arrived since the last ping. A connection can fail without any notification.</summary>
    void PingOrCut()
    {
        lastPing = time.GetTimestamp();
        // If 40 was noted at the last ping and the total is still 40 at the next check, the link
        // is taken for dead.
        if (session!.TotalReceived == receivedAtPing)
        {
            session.Link!.Close();
            return;
        }
        receivedAtPing = session.TotalReceived;
        session.Ping();
    }

    void Renew()
    {
        if (renewal == null || renewal.State == LinkState.Closed)
        {
            // Tested only between attempts, so one that is still under way at 30 seconds may
            // finish.
            if (time.GetElapsedTime(brokenSince) > GiveUpAfter)
            {
                GiveUp();
                return;
            }
            if (renewal != null && time.GetElapsedTime(lastTry) < RetryEvery)
                return;
            renewal = transport.Connect(lastAddress!, lastPort);
            hasGreeted = false;
            lastTry = time.GetTimestamp();
        }

        if (renewal.State == LinkState.Connecting && time.GetElapsedTime(lastTry) > Patience)
            renewal.Close();
        if (renewal.State != LinkState.Open)
            return;
        if (!hasGreeted)
        {
            // Tells the server which session is meant and how much of it has arrived here.
            renewal.Send(writer.Start(RecordKind.Resume).Int64(session!.Id).Int64(session.Received).Record);
            hasGreeted = true;
            lastAnswer = time.GetTimestamp();
        }
        try
        {
            // Both are tested again each time, because TakeRenewal clears renewal on success and
            // both on refusal.
            while (session != null && renewal != null && renewal.TryReceive(out var record))
            {
                lastAnswer = time.GetTimestamp();
                TakeRenewal(record);
            }
        }
        catch (InvalidDataException)
        {
            renewal?.Close();
        }
        // Give up on servers that accept the connection but never respond.
        if (renewal != null && time.GetElapsedTime(lastAnswer) > Patience)
            renewal.Close();
    }

    void TakeRenewal(ReadOnlySpan<byte> record)
    {
        var reader = new RecordReader(record);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.ResumeChallenge:
                var proof = Credentials.Sign(session!.Key, reader.Bytes(Credentials.NonceSize));
                renewal!.Send(writer.Start(RecordKind.ResumeProof).Bytes(proof).Record);
                break;
            // The guard reads the result code, so on success the next field is the number that
            // Attach needs.
            case RecordKind.ResumeResult when reader.Int32() == LoginResult.Success:
                session!.Attach(renewal!, reader.Int64());
                renewal = null;
                receivedAtPing = -1;
                lastPing = time.GetTimestamp();
                status = SlotStatus.Connected;
                break;
            case RecordKind.ResumeResult:
                GiveUp();
                break;
        }
    }

    void GiveUp(int reason = SlotStatus.Lost)
    {
        // Links are closed before the references go. Without a session WatchLink does nothing more
        // until a new login.
        session?.Link?.Close();
        renewal?.Close();
        (session, renewal) = (null, null);
        status = reason;
    }
}
