using System.Security.Cryptography;
using System.Text;
using Engine;

/// <summary>Encrypts the password in the preferences. The key is created for each installation and kept in its secret store.</summary>
static class PasswordEncryption
{
    const string Mark = "sealed:";
    const string KeyName = "PasswordKey";
    const int KeySize = 32, NonceSize = 12, TagSize = 16;

    public static bool IsEncrypted(string stored) => stored.StartsWith(Mark, StringComparison.Ordinal);

    /// <summary>Encrypts a password. Returns an empty string if the key cannot be saved, so players have to enter their password again.</summary>
    public static string Encrypt(string? password)
    {
        if (string.IsNullOrEmpty(password)) return "";
        try
        {
            var text = Encoding.UTF8.GetBytes(password);
            var box = new byte[NonceSize + TagSize + text.Length];
            RandomNumberGenerator.Fill(box.AsSpan(0, NonceSize));
            using var cipher = new AesGcm(Key(), TagSize);
            cipher.Encrypt(box.AsSpan(0, NonceSize), text, box.AsSpan(NonceSize + TagSize), box.AsSpan(NonceSize, TagSize));
            return Mark + Convert.ToBase64String(box);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot save the password: {e.Message}");
            return "";
        }
    }

    /// <summary>Decrypts a password. Returns an empty string if it is damaged or was encrypted with another key.</summary>
    public static string Decrypt(string stored)
    {
        if (!IsEncrypted(stored)) return "";
        try
        {
            var box = Convert.FromBase64String(stored[Mark.Length..]);
            if (box.Length < NonceSize + TagSize) return "";
            var text = new byte[box.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(Key(), TagSize);
            cipher.Decrypt(box.AsSpan(0, NonceSize), box.AsSpan(NonceSize + TagSize), box.AsSpan(NonceSize, TagSize), text);
            return Encoding.UTF8.GetString(text);
        }
        catch (Exception e) when (e is FormatException or CryptographicException or IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    static byte[] Key() => Convert.FromBase64String(SecretStore.Keep(KeyName, static () => Convert.ToBase64String(RandomNumberGenerator.GetBytes(KeySize))));
}
