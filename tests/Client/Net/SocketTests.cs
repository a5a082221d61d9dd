/*
 * Exercises the socket layer over real loopback connections. The constructor starts a listener,
 * connects the SocketInstance to it and accepts the other end as a plain socket, so a test begins
 * with a connected pair. The ring tests put output and input streams on that instance, the
 * PortSocket test opens a further connection to the same listener, and the cipher is checked on
 * plain bytes.
 */
using System.Net;
using System.Net.Sockets;
using SPacket.SocketInstance;

namespace ClientTests.Net;

public sealed class SocketTests : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly SocketInstance near = new();
    readonly Socket far;

    public SocketTests()
    {
        listener.Start();
        Assert.Equal("", near.connect("127.0.0.1", Port));
        far = listener.AcceptSocket();
    }

    /// <summary>
    /// Port 0 lets the system choose a free port, so the real number can be read only after Start
    /// has run.
    /// </summary>
    int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Dispose()
    {
        near.close();
        far.Dispose();
        listener.Dispose();
    }

    [Theory]
    [InlineData(8u, 6u, 8u)]
    [InlineData(8u, 7u, 12u)]
    [InlineData(8u, 30u, 32u)]
    public void An_output_ring_grows_before_it_is_full(uint ring, uint written, uint size)
    {
        // Six bytes leave a ring of 8 as it is, but seven already make it grow to 12, although one
        // byte would still be free. The write accepts all its bytes either way.
        var output = new RingProbe(near, ring);
        Assert.Equal(written, output.Write(new byte[written], written));
        Assert.Equal((size, written), (output.Size, output.Length()));
    }

    [Fact]
    public void Bytes_keep_their_order_when_the_rings_wrap_and_grow()
    {
        var output = new SocketOutputStream(near, 8, 4096);
        var input = new SocketInputStream(near, 16, 4096);
        var random = new Random(3);
        byte next = 0, expected = 0;
        var buffer = new byte[200];
        for (var round = 0; round < 300; round++)
        {
            // Pieces of 1 to 11 bytes pile up over at most three rounds, so no more than 33 bytes
            // are held and the echo fits the buffer. The fixed seed repeats the same sizes on a
            // given runtime, and both counters wrap from 255 to 0.
            var piece = Enumerable.Range(0, random.Next(1, 12)).Select(_ => next++).ToArray();
            output.Write(piece, (uint)piece.Length);
            if (round % 3 != 0) continue;
            var held = output.Length();
            Assert.Equal(held, output.Flush());
            Assert.Equal(0u, output.Length());

            // The other end echoes everything.
            for (var back = 0; back < held;) back += far.Send(buffer, far.Receive(buffer), SocketFlags.None);
            while (input.Length() < held) Assert.NotEqual(SocketRing.SOCKET_ERROR, input.Fill());
            Assert.True(input.Peek(buffer, 1) && buffer[0] == expected);
            for (var left = held; left > 0; left--, expected++) Assert.True(input.Read(buffer, 1) == 1 && buffer[0] == expected);
        }
        Assert.Equal(0u, input.Read(buffer, 1));
        // Round 297 is the last one that flushes, so rounds 298 and 299 leave bytes for this call,
        // and the next one finds nothing.
        output.Flush();
        Assert.Equal(0u, output.Flush());
    }

    [Fact]
    public void The_key_encrypts_and_decrypts()
    {
        Assert.Throws<ArgumentException>(() => XorCrypto.SetKey("short"));
        XorCrypto.SetKey("0123456789ABCDEF0123456789ABCDEF");
        var bytes = new byte[33];
        XorCrypto.XorEncrypt(bytes, bytes.Length);
        // A zero byte XORed with a key byte gives that key byte, and index 32 wraps around to the
        // first of the 32 key characters.
        Assert.Equal((byte)'0', bytes[32]);
        XorCrypto.XorDecrypt(bytes, bytes.Length);
        Assert.All(bytes, value => Assert.Equal(0, value));
    }

    [Fact]
    public void Received_bytes_are_returned_once_and_a_failed_connection_throws()
    {
        var socket = new PortSocket.Socket(PortSocket.AddressFamily.InterNetwork, PortSocket.SocketType.Stream, PortSocket.ProtocolType.Tcp);
        socket.Connect(new IPEndPoint(IPAddress.Loopback, Port));
        using var other = listener.AcceptSocket();
        var buffer = new byte[4];
        // Nothing has been sent yet, and Receive returns 0 instead of waiting.
        Assert.Equal(0u, socket.Receive(buffer, 4, PortSocket.SocketFlags.None));
        other.Send([1, 2, 3, 4, 5]);
        Assert.Equal(4u, socket.Receive(buffer, 4, PortSocket.SocketFlags.None));
        Assert.Equal(1u, socket.Available);
        Assert.Equal(1u, socket.Receive(buffer, 4, PortSocket.SocketFlags.None));
        // The second read overwrites only the first byte, so 2, 3 and 4 remain from the read
        // before.
        Assert.Equal([5, 2, 3, 4], buffer);
        Assert.Equal(3u, socket.Send([7, 8, 9], 3, PortSocket.SocketFlags.None));
        socket.Close();

        listener.Stop();
        var late = new PortSocket.Socket(PortSocket.AddressFamily.InterNetwork, PortSocket.SocketType.Stream, PortSocket.ProtocolType.Tcp);
        Assert.Throws<PortSocket.SocketException>(() => late.Connect(new IPEndPoint(IPAddress.Loopback, 1)));
        Assert.NotEqual("", new SocketInstance().connect("nowhere", 1));
    }

    sealed class RingProbe(SocketInstance socket, uint size) : SocketOutputStream(socket, size, 4096)
    {
        public uint Size => m_BufferLen;
    }
}
