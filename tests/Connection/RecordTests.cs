/*
 * Tests how the connection frames records, logs in, delivers packets and converts text. The login
 * runs against Packets, a small server in memory that answers with a challenge, then with the
 * login result and its data packets.
 */
using Connection;

namespace ConnectionTests;

public class RecordTests
{
    [Fact]
    public void Records_that_arrive_in_pieces_are_received_intact()
    {
        var random = new Random(2);
        RecordBuffer sender = new(), receiver = new();
        var sent = new Queue<byte[]>();
        for (var i = 0; i < 5000; i++)
        {
            // About one record in four has up to 2999 bytes and the others up to 39. Empty ones
            // can occur as well.
            var record = new byte[random.Next(4) == 0 ? random.Next(3000) : random.Next(40)];
            random.NextBytes(record);
            sender.Write(record);
            sent.Enqueue(record);

            // The cut can fall anywhere from nothing to all that is held, so a piece can end
            // within a length or a body, or carry several records.
            var piece = random.Next(sender.Size + 1);
            sender.Held[..piece].CopyTo(receiver.Reserve(piece));
            sender.Skip(piece);
            receiver.Commit(piece);
            while (receiver.TryRead(out var received))
                Assert.True(received.SequenceEqual(sent.Dequeue()));
        }
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(RecordBuffer.MaxRecord + 1)]
    public void An_impossible_record_length_is_an_error(int length)
    {
        var buffer = new RecordBuffer();
        // Only the four bytes of the length are there, so the error must come before the body is
        // awaited.
        BitConverter.TryWriteBytes(buffer.Reserve(4), length);
        buffer.Commit(4);
        Assert.Throws<InvalidDataException>(() => buffer.TryRead(out _));
    }

    [Fact]
    public void Only_complete_packets_are_delivered_and_the_rest_stay_queued()
    {
        var library = new ConnectionLibrary(new MemoryTransport(new Packets(6)));
        Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "memory", 1, 1, "", 8));
        var buffer = new byte[100];
        Assert.Equal(28, library.RecvAllCmds(buffer, 40)); // Two records of 14 bytes each. A third one would not fit.
        // Each record is a length of 4 bytes and 10 of content, without the byte for its kind. The
        // first length is at 0, the first packet's number at 4 and the second's at 14 + 4 = 18.
        Assert.Equal((10, 0, 1), (buffer[0], buffer[4], buffer[18]));
        Assert.Equal(56, library.RecvAllCmds(buffer, buffer.Length));
        Assert.Equal(2, buffer[4]);
        Assert.Equal(0, library.RecvAllCmds(buffer, buffer.Length));
    }

    [Fact]
    public void Text_can_be_converted_between_GBK_and_UTF_8()
    {
        INativeLibrary library = new ConnectionLibrary(new TcpTransport());
        var gbk = new byte[16];
        // The target encoding comes before the source. Each of the two characters takes three
        // bytes in UTF-8 and two in GBK.
        Assert.Equal(4, library.conver(gbk, "林夕"u8.ToArray(), 6, "gbk", "utf-8"));
        Assert.Equal("C1D6CFA600", Convert.ToHexString(gbk, 0, 5));
        var text = new byte[16];
        library.conver(text, gbk, 4, "utf-8", "gbk");
        Assert.Equal("林夕"u8.ToArray(), text[..6]);
    }

    /// <summary>A server that accepts one password and then sends a number of ten-byte packets.</summary>
    sealed class Packets(int count) : ILinkHost
    {
        readonly RecordWriter writer = new();
        ILink? link;
        /// <summary>
        /// Made at the login and needed again at the proof, which arrives in a later record.
        /// </summary>
        byte[] exchange = [];
        byte[] serverKey = [];

        public bool Accept(ILink newLink, int port)
        {
            link = newLink;
            return true;
        }

        public void Step(double seconds)
        {
            while (link!.TryReceive(out var record))
            {
                var reader = new RecordReader(record);
                switch ((RecordKind)reader.Byte())
                {
                    case RecordKind.Login:
                        // Fields can only be read in the order they were written, so these two are
                        // passed over to reach the name.
                        _ = (reader.Int32(), reader.Byte());
                        byte[] salt = Credentials.NewNonce(), nonce = Credentials.NewNonce();
                        exchange = Credentials.Exchange(System.Text.Encoding.UTF8.GetBytes(reader.Text()), reader.Bytes(16), salt, nonce);
                        // The key must come from the same salt and rounds as the challenge below,
                        // or the client cannot confirm the signature.
                        serverKey = Credentials.Derive("secret", salt, Credentials.MinRounds).ServerKey;
                        link.Send(writer.Start(RecordKind.Challenge).Byte(0).Bytes(salt).Int32(Credentials.MinRounds).Bytes(nonce).Record);
                        break;
                    case RecordKind.Proof:
                        link.Send(writer.Start(RecordKind.LoginResult).Int32(0).Int64(1).Text("").Text("").Text("")
                            .Bytes(Credentials.Sign(serverKey, exchange)).Record);
                        // These follow the login result in the same step, so the client gets them
                        // without asking.
                        for (var i = 0; i < count; i++)
                            link.Send(writer.Start(RecordKind.Data).Byte((byte)i).Bytes(new byte[9]).Record);
                        break;
                }
            }
        }
    }
}
