using System.Security.Cryptography;
using System.Text;

namespace Connection;

/// <summary>
/// The data that a server stores for a password or token. This is enough to check a proof, but not to create one. The scheme is SCRAM (RFC 5802)
/// with SHA-256.
/// </summary>
public sealed record Verifier(byte[] Salt, int Rounds, byte[] StoredKey, byte[] ServerKey);

/// <summary>The proofs that client and server exchange to authenticate each other without revealing the secret.</summary>
public static class Credentials
{
    public const int KeySize = 32;
    public const int NonceSize = 16;

    /// <summary>
    /// The minimum number of hashing rounds. With fewer, a password could be guessed from a captured proof too cheaply. With more than <see
    /// cref="MaxRounds"/>, logins would take too long.
    /// </summary>
    public const int MinRounds = 4096;

    public const int MaxRounds = 1_000_000;

    public static byte[] NewNonce() => RandomNumberGenerator.GetBytes(NonceSize);

    /// <summary>Derives the client key and the server key from the secret.</summary>
    public static (byte[] ClientKey, byte[] ServerKey) Derive(string secret, ReadOnlySpan<byte> salt, int rounds)
    {
        var salted = Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(secret), salt, rounds, HashAlgorithmName.SHA256, KeySize);
        return (Sign(salted, "Client Key"u8), Sign(salted, "Server Key"u8));
    }

    public static byte[] StoredKey(byte[] clientKey) => SHA256.HashData(clientKey);

    public static byte[] Sign(byte[] key, params ReadOnlySpan<byte> text) => HMACSHA256.HashData(key, text);

    /// <summary>Returns a hash of the name, the salt and both nonces. It makes each proof valid for one login only.</summary>
    public static byte[] Exchange(ReadOnlySpan<byte> name, ReadOnlySpan<byte> clientNonce, ReadOnlySpan<byte> salt, ReadOnlySpan<byte> serverNonce)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(SHA256.HashData(name));
        hash.AppendData(clientNonce);
        hash.AppendData(salt);
        hash.AppendData(serverNonce);
        return hash.GetHashAndReset();
    }

    public static byte[] Prove(byte[] clientKey, byte[] exchange) => Xor(clientKey, Sign(StoredKey(clientKey), exchange));

    /// <summary>Returns the client key if the proof is correct, otherwise null.</summary>
    public static byte[]? Check(byte[] storedKey, byte[] exchange, ReadOnlySpan<byte> proof)
    {
        if (proof.Length != KeySize)
            return null;
        var clientKey = Xor(proof, Sign(storedKey, exchange));
        return CryptographicOperations.FixedTimeEquals(StoredKey(clientKey), storedKey) ? clientKey : null;
    }

    /// <summary>Returns the key that both sides share during one session. It is never transmitted.</summary>
    public static byte[] SessionKey(byte[] clientKey, byte[] exchange) => Sign(clientKey, exchange);

    /// <summary>Returns the token that identifies a client to the server's web pages while its session lasts.</summary>
    public static string AccessToken(byte[] sessionKey) => Convert.ToHexString(Sign(sessionKey, "access"u8));

    public static bool IsAccessToken(byte[] sessionKey, string token) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(AccessToken(sessionKey)), Encoding.UTF8.GetBytes(token));

    /// <summary>Returns the name that a server stores for a token. The token cannot be recovered from it.</summary>
    public static string TokenName(string token) => "t-" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes("token name " + token)))[..32];

    static byte[] Xor(ReadOnlySpan<byte> a, ReadOnlySpan<byte> b)
    {
        var result = new byte[a.Length];
        for (var i = 0; i < result.Length; i++)
            result[i] = (byte)(a[i] ^ b[i]);
        return result;
    }
}
