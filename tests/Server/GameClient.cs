using System.Buffers.Binary;
using Connection;
using Server.Net;

namespace Server.Tests;

/// <summary>A client that consists only of the connection library and a list of received packets.</summary>
sealed class GameClient
{
    readonly byte[] buffer = new byte[1 << 20];

    public GameClient(ConnectionLibrary library) => Library = library;

    public GameClient(GameServer server, TimeProvider? time = null)
    {
        Transport = new MemoryTransport(server);
        Library = new ConnectionLibrary(Transport, time);
    }

    /// <summary>Only set for clients that connect to a server in the same process.</summary>
    public MemoryTransport Transport { get; } = null!;
    public ConnectionLibrary Library { get; }
    public List<byte[]> Packets { get; } = [];

    public int Login(string name, string password = "secret", int port = 3100) => Library.Login(name, password, "memory", port, 1, "device", 8);

    public void Receive()
    {
        var size = Library.RecvAllCmds(buffer, buffer.Length);
        for (var at = 0; at < size;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(buffer.AsSpan(at));
            Packets.Add(buffer[(at + 4)..(at + 4 + length)]);
            at += 4 + length;
        }
    }

    /// <summary>Returns the answers to character requests since the last call.</summary>
    public List<(CharacterCommand Command, CharacterResult Result)> TakeAnswers()
    {
        Receive();
        var answers = Packets.Where(packet => packet[0] == 0 && packet[1] == 0xD0)
            .Select(packet => ((CharacterCommand)packet[2], (CharacterResult)BitConverter.ToInt16(packet, 4))).ToList();
        Packets.Clear();
        return answers;
    }

    /// <param name="id">The ID of the messages to take out.</param>
    /// <param name="route">The recipient in the client, which is the game itself or, with 0xFC, its scripts.</param>
    public List<T> Take<T>(MessageID id, byte route = 0xFB) where T : PacketDistributed, new()
    {
        Receive();
        var found = Packets.Where(packet => packet[0] == route && packet[2] == ((int)id & 0xFF) && packet[3] == (int)id >> 8).ToList();
        Packets.RemoveAll(found.Contains);
        return found.Select(packet => (T)new T().ParseFrom(packet.AsSpan(4))).ToList();
    }

    public void Send(PacketDistributed message, MessageID id, bool fromScript = false)
    {
        var frame = new byte[4 + message.SerializedSize()];
        frame[0] = fromScript ? (byte)0xFD : (byte)0xFE;
        BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(2), (ushort)id);
        message.WriteTo(frame.AsSpan(4));
        if (Library.SendCmd(frame, frame.Length) != 0) throw new InvalidOperationException($"{id} was not sent.");
    }

    /// <summary>Reports a step of the player's own character. The direction is in degrees.</summary>
    public void Walk(float x, float z, float yaw = 0, bool stands = false, MoveType type = MoveType.Step)
    {
        var step = new CG_Client_Obj_Move();
        step.SetMoveType((uint)type);
        step.SetPosx(Server.Net.Messages.ToWire(x));
        step.SetPosz(Server.Net.Messages.ToWire(z));
        step.SetFDirRad((uint)(yaw * 100));
        if (stands)
            step.SetFrame(0);
        Send(step, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
    }

    /// <summary>Logs in, creates a character if there is none, and enters the game.</summary>
    public GameClient Enter(GameServer server, string name)
    {
        if (Login(name) != LoginResult.Success) throw new InvalidOperationException($"{name} can't log in.");
        if (server.Accounts.Find(name)!.Characters.Count == 0)
            Library.CreateReq(0, 1, 2, LegacyPackets.Gbk.GetBytes(name), name.Length);
        Library.SelectReq(0);
        if (Library.EnterGame() != 0) throw new InvalidOperationException($"{name} can't enter.");
        Library.SendCmd([11, 23, 0], 3);
        server.Step(0.2);
        return this;
    }
}

/// <summary>A clock that only advances when a test calls <see cref="Pass"/>.</summary>
sealed class HandClock : TimeProvider
{
    long now = 1;

    public override long TimestampFrequency => 1000;
    public override long GetTimestamp() => now;
    public void Pass(double seconds) => now += (long)(seconds * 1000);
}

/// <summary>A calendar that only changes when a test calls <see cref="Pass"/>, in either direction.</summary>
sealed class DayClock(DateTimeOffset now) : TimeProvider
{
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    public override DateTimeOffset GetUtcNow() => now;
    public void Pass(TimeSpan time) => now += time;
}
