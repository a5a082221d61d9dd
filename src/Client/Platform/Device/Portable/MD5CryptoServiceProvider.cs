/*
 * Computes an MD5 hash of a stream held wholly in memory. ComputeHash reads the stream into
 * m_byteInput and CaculateMD5Value pads it; CopyBlock then loads each 64-byte block into X, and
 * PerformTransformation mixes X into the running Digest. Blocks must be handled in order, since
 * each starts from the state that the previous one left. X and m_byteInput belong to the instance,
 * so one instance can compute only one hash at a time.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace OrvanePortMD5;

/// <summary>The four state words of an MD5 hash.</summary>
public sealed class Digest
{
    public uint A = MD5InitializerConstant.A, B = MD5InitializerConstant.B, C = MD5InitializerConstant.C, D = MD5InitializerConstant.D;

    /// <summary>
    /// MD5 writes each word low byte first, so the bytes are swapped before printing: an A of
    /// 0x67452301 appears as 01234567.
    /// </summary>
    public override string ToString() => $"{MD5Helper.ReverseByte(A):X8}{MD5Helper.ReverseByte(B):X8}{MD5Helper.ReverseByte(C):X8}{MD5Helper.ReverseByte(D):X8}";
}

public static class MD5InitializerConstant
{
    public const uint A = 0x67452301, B = 0xefcdab89, C = 0x98badcfe, D = 0x10325476;
}

public static class MD5Helper
{
    public static uint RotateLeft(uint value, int bits) => BitOperations.RotateLeft(value, bits);
    public static uint ReverseByte(uint value) => BinaryPrimitives.ReverseEndianness(value);
}

public class MD5ChangingEventArgs(byte[] data) : EventArgs
{
    public byte[] NewData => data;
}

public class MD5ChangedEventArgs(byte[] data, string hash) : EventArgs
{
    public byte[] NewData => data;
    public string FingerPrint => hash;
}

/// <summary>MD5 (RFC 1321) for platforms that have no implementation of their own.</summary>
public class MD5CryptoServiceProvider
{
    const int BlockBytes = 64, LengthBytes = 8, WordsPerBlock = 16;

    /// <summary>
    /// Entry i is the absolute sine of i + 1 radians times 2^32, cut to an integer, so T[0] is
    /// 0xd76aa478.
    /// </summary>
    static readonly uint[] T = [.. Enumerable.Range(1, 64).Select(static i => (uint)(Math.Abs(Math.Sin(i)) * 4294967296.0))];
    static readonly int[][] shifts = [[7, 12, 17, 22], [5, 9, 14, 20], [4, 11, 16, 23], [6, 10, 15, 21]];

    readonly uint[] X = new uint[WordsPerBlock];
    Digest m_digest = new();
    byte[] m_byteInput = [];

    /// <summary>Returns the hash as 32 upper-case hexadecimal digits.</summary>
    public string ComputeHash(Stream inputStream)
    {
        // The stream must support Length and stand at its start; from a later position ReadExactly
        // runs out of bytes and throws.
        m_byteInput = new byte[inputStream.Length];
        inputStream.ReadExactly(m_byteInput);
        m_digest = CaculateMD5Value();
        return m_digest.ToString();
    }

    Digest CaculateMD5Value()
    {
        var digest = new Digest();
        var buffer = CreatePaddedBuffer();
        for (var block = 0; block < buffer.Length / BlockBytes; block++)
        {
            CopyBlock(buffer, block);
            PerformTransformation(digest);
        }
        return digest;
    }

    /// <summary>Returns the input, padded to whole blocks with a set bit, zeros and its length in bits.</summary>
    byte[] CreatePaddedBuffer()
    {
        // Rounds up after adding the 0x80 byte and the length field: 55 bytes give 127 / 64 = 1
        // block, 56 give 128 / 64 = 2, and empty input still gives 1.
        var blocks = (m_byteInput.Length + 1 + LengthBytes + BlockBytes - 1) / BlockBytes;
        var buffer = new byte[blocks * BlockBytes];
        m_byteInput.CopyTo(buffer, 0);
        buffer[m_byteInput.Length] = 0x80;
        BinaryPrimitives.WriteUInt64LittleEndian(buffer.AsSpan(buffer.Length - LengthBytes), (ulong)m_byteInput.Length * 8);
        return buffer;
    }

    void CopyBlock(byte[] buffer, int block)
    {
        for (var i = 0; i < WordsPerBlock; i++) X[i] = BinaryPrimitives.ReadUInt32LittleEndian(buffer.AsSpan(block * BlockBytes + i * sizeof(uint)));
    }

    static uint TransF(uint x, uint y, uint z) => (x & y) | (~x & z);
    static uint TransG(uint x, uint y, uint z) => (x & z) | (y & ~z);
    static uint TransH(uint x, uint y, uint z) => x ^ y ^ z;
    static uint TransI(uint x, uint y, uint z) => y ^ (x | ~z);

    void PerformTransformation(Digest digest)
    {
        var (a, b, c, d) = (digest.A, digest.B, digest.C, digest.D);
        for (var i = 0; i < T.Length; i++)
        {
            // Each round of 16 steps reads every word of X once, in its own order. The index is
            // reduced below, so step 16 reads word 81 % 16 = 1.
            var (mix, word) = (i / WordsPerBlock) switch
            {
                0 => (TransF(b, c, d), i),
                1 => (TransG(b, c, d), 5 * i + 1),
                2 => (TransH(b, c, d), 3 * i + 5),
                _ => (TransI(b, c, d), 7 * i),
            };
            // MD5 adds modulo 2^32, so these sums must stay in an unchecked context.
            var turned = MD5Helper.RotateLeft(a + mix + X[word % WordsPerBlock] + T[i], shifts[i / WordsPerBlock][i % 4]);
            (a, d, c, b) = (d, c, b, b + turned);
        }
        (digest.A, digest.B, digest.C, digest.D) = (digest.A + a, digest.B + b, digest.C + c, digest.D + d);
    }
}
