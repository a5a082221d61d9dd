/*
 * Keeps named secrets in a JSON file that maps each name, in plain text, to a Base64 string
 * encrypted with AES-GCM under a key from a second file. Both files are read again on each use, so
 * changes by other programs are seen. Write replaces the whole data file and has to run under the
 * lock that Keep and Set take, or a change made between its load and its write would be lost.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Engine;

/// <summary>Stores secrets with authenticated encryption. The key is generated for each installation, and only the user can read it.</summary>
public static class SecretStore
{
    /// <summary>
    /// A packed secret is the nonce, the tag and then the ciphertext, so 5 bytes of text take 12 +
    /// 16 + 5 = 33.
    /// </summary>
    const int NonceLength = 12, TagLength = 16;

    static string KeyFile => $"{Folders.Persistent}/secrets.key";
    static string DataFile => $"{Folders.Persistent}/secrets.json";

    /// <summary>Returns null if the secret does not exist or its stored data was modified.</summary>
    public static string? Get(string key)
    {
        if (!Load().TryGetValue(key, out var sealedText) || Key(create: false) is not { } secret) return null;
        try
        {
            var packed = Convert.FromBase64String(sealedText).AsSpan();
            // Shorter data would give a negative array length, whose OverflowException is not
            // caught below.
            if (packed.Length < NonceLength + TagLength) return null;
            var plain = new byte[packed.Length - NonceLength - TagLength];
            using var aes = new AesGcm(secret, TagLength);
            // The name is authenticated too, so a value copied to another name does not decrypt.
            aes.Decrypt(packed[..NonceLength], packed[(NonceLength + TagLength)..], packed.Slice(NonceLength, TagLength), plain, Encoding.UTF8.GetBytes(key));
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception e) when (e is CryptographicException or FormatException)
        {
            Log.Warning($"Cannot decrypt the secret {key}, so it is ignored.");
            return null;
        }
    }

    /// <summary>Returns the stored secret, or creates it if there is none. If two programs do this at the same time, both get the same secret.</summary>
    public static string Keep(string key, Func<string> make)
    {
        if (Get(key) is { } known) return known;
        using var turn = SafeFile.Lock(DataFile);
        // Another program may have stored the secret before the lock was obtained.
        if (Get(key) is { } others) return others;
        var made = make();
        // Set would wait for the lock already held here and then fail.
        Write(key, made);
        return made;
    }

    /// <summary>Stores a secret, or removes it if the value is null.</summary>
    public static void Set(string key, string? value)
    {
        using var turn = SafeFile.Lock(DataFile);
        Write(key, value);
    }

    static void Write(string key, string? value)
    {
        var all = Load();
        if (value is null)
        {
            if (!all.Remove(key)) return;
        }
        else
        {
            var plain = Encoding.UTF8.GetBytes(value);
            var packed = new byte[NonceLength + TagLength + plain.Length];
            // GCM needs a new nonce for each encryption with the same key.
            RandomNumberGenerator.Fill(packed.AsSpan(0, NonceLength));
            using var aes = new AesGcm(Key(create: true)!, TagLength);
            aes.Encrypt(packed.AsSpan(0, NonceLength), plain, packed.AsSpan(NonceLength + TagLength), packed.AsSpan(NonceLength, TagLength), Encoding.UTF8.GetBytes(key));
            all[key] = Convert.ToBase64String(packed);
        }
        SafeFile.Write(DataFile, JsonSerializer.SerializeToUtf8Bytes(all));
    }

    static Dictionary<string, string> Load()
    {
        if (!File.Exists(DataFile)) return [];
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(DataFile)) ?? [];
        }
        catch (JsonException e)
        {
            SafeFile.RenameDamaged(DataFile, e.Message);
            return [];
        }
    }

    static byte[]? Key(bool create)
    {
        // A key file of another length counts as missing. Once it is replaced, secrets encrypted
        // with the earlier key read as null.
        if (File.Exists(KeyFile) && File.ReadAllBytes(KeyFile) is { Length: 32 } known) return known;
        if (!create) return null;
        var made = RandomNumberGenerator.GetBytes(32);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        SafeFile.MoveFolderAway(KeyFile);
        // UnixCreateMode only applies to a newly created file, so an existing one would keep its
        // permissions.
        File.Delete(KeyFile);
        using var file = new FileStream(KeyFile, options);
        file.Write(made);
        return made;
    }
}
