using System.Text;

namespace Connection;

/// <summary>
/// The client side of the connection: logins, character slots, frames in both directions, and a session that survives a broken connection. The
/// transport determines whether the server is remote or in this process.
/// </summary>
public sealed partial class ConnectionLibrary(ITransport transport, TimeProvider? time = null) : INativeLibrary
{
    /// <summary>The time limit for logging in or entering the game, including the DNS lookup.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    /// <summary>
    /// The maximum number of received bytes to buffer. Beyond this, packets stay on the server until the game has read some of the buffered ones.
    /// </summary>
    const int MaxInbox = 4 << 20;

    readonly TimeProvider time = time ?? TimeProvider.System;
    readonly RecordBuffer inbox = new();
    readonly RecordWriter writer = new();
    Session? session;
    int status = SlotStatus.Connected;
    int? enterResult;

    /// <summary>Gets or sets the instance that the game uses. Tests and single-process play replace it.</summary>
    public static INativeLibrary Current { get; set; } = new ConnectionLibrary(new TcpTransport());

    public int EnterGame()
    {
        enterResult = null;
        Send(writer.Start(RecordKind.EnterGame));
        var start = time.GetTimestamp();
        // If the connection breaks during this loop, it is re-established and the result arrives over the new one.
        for (var round = 0; session != null && enterResult == null; round++)
        {
            if (!transport.Wait(session.Link ?? renewal, round) || time.GetElapsedTime(start) > Patience)
                return LoginResult.TimedOut;
            Pump();
        }
        return enterResult ?? LoginResult.NetworkError;
    }

    public int LeaveGame() => Send(writer.Start(RecordKind.LeaveGame));

    public void ReleaseNetWork()
    {
        ReleaseConnection();
        if (session != null)
        {
            session.Link?.Send([(byte)RecordKind.Farewell]);
            session.Link?.Close();
        }
        (session, renewal) = (null, null);
        inbox.Clear();
        status = SlotStatus.Connected;
    }

    public int CharListReq() => Send(writer.Start(RecordKind.CharacterList));

    public int SelectReq(int slot) => Send(writer.Start(RecordKind.SelectCharacter).Int32(slot));

    public int DeleteReq(int slot) => Send(writer.Start(RecordKind.DeleteCharacter).Int32(slot));

    public int CreateReq(int slot, int headIcon, int model, byte[] name, int nameLength) =>
        nameLength < 0 || nameLength > name.Length
            ? LoginResult.NetworkError
            : Send(writer.Start(RecordKind.CreateCharacter).Int32(slot).Int32(headIcon).Int32(model).Bytes(name.AsSpan(0, nameLength)));

    public int SendCmd(byte[] frame, int size) =>
        size < 1 || size > frame.Length
            ? LoginResult.NetworkError
            : Send(writer.Start(RecordKind.Data).Bytes(frame.AsSpan(0, size)));

    public int RecvAllCmds(byte[] buffer, int capacity)
    {
        Pump();
        var written = 0;
        while (inbox.TryPeek(written, out var packet))
        {
            var next = written + RecordBuffer.LengthSize + packet.Length;
            if (next > capacity || next > buffer.Length)
                break;
            written = next;
        }
        inbox.Held[..written].CopyTo(buffer);
        inbox.Skip(written);
        return written;
    }

    public int RequestSlotStatus()
    {
        Pump();
        return status;
    }

    public int SetClientToBack(int flag, int dropTime) => Send(writer.Start(RecordKind.Background).Int32(flag).Int32(dropTime));

    public int Talk_CharID(byte[] text, int length) =>
        Send(writer.Start(RecordKind.TalkCharacter).Text(Encoding.UTF8.GetString(text, 0, Math.Clamp(length, 0, text.Length))));

    public int conver(byte[] destination, byte[] source, int sourceLength, string targetCode, string sourceCode)
    {
        var text = Code(sourceCode).GetString(source, 0, Math.Clamp(sourceLength, 0, source.Length));
        var converted = Code(targetCode).GetBytes(text);
        var length = Math.Min(converted.Length, destination.Length - 1);
        Array.Clear(destination);
        converted.AsSpan(0, length).CopyTo(destination);
        return length;
    }

    public int SetProxyAddr(string? address, int port) => LoginResult.NetworkError;

    static Encoding Code(string name) =>
        name == "gbk" ? CodePagesEncodingProvider.Instance.GetEncoding("gb18030")! : Encoding.UTF8;

    int Send(RecordWriter record)
    {
        if (session == null || session.IsOverrun || record.Record.Length > RecordBuffer.MaxRecord)
            return LoginResult.NetworkError;
        session.Send(record.Record);
        return LoginResult.Success;
    }

    /// <summary>Processes received records and monitors the connection. Every polling method calls this.</summary>
    void Pump()
    {
        if (queue != null)
            ReadQueuePlace();
        if (session == null)
            return;
        try
        {
            while (inbox.Size < MaxInbox && session != null && session.TryReceive(out var record))
                Take(record);
        }
        catch (InvalidDataException)
        {
            session!.Link!.Close();
        }
        session?.Link?.Flush();
        WatchLink();
    }

    void Take(ReadOnlySpan<byte> record)
    {
        switch ((RecordKind)record[0])
        {
            case RecordKind.Data:
                inbox.Write(record[1..]);
                break;
            case RecordKind.EnterResult:
                enterResult = new RecordReader(record[1..]).Int32();
                break;
            case RecordKind.Farewell:
                GiveUp(record is [_, SlotStatus.Replaced] ? SlotStatus.Replaced : SlotStatus.Lost);
                break;
        }
    }
}
