using System.Collections;
using System.Collections.Concurrent;
using System.Security.Cryptography;
using Engine;

public delegate byte[]? GetBytesFromPath(string path);

/// <summary>A file to read on a background thread. <see cref="m_Data"/> is written before <see cref="m_Done"/> is set.</summary>
public class CPathBytes(string p, GetBytesFromPath? fun)
{
    public string m_Path = p;
    public GetBytesFromPath? m_Func = fun;
    public byte[]? m_Data;
    public volatile bool m_Done;

    public IEnumerator WaitForComplete()
    {
        while (!m_Done) yield return Wait.Frame;
    }
}

/// <summary>Keeps up to 16 records for reuse.</summary>
public class CPathBytesFactory : Singleton<CPathBytesFactory>
{
    const int MaxKept = 16;
    readonly Queue<CPathBytes> m_Cache = new();

    public CPathBytes GetItem(string p, GetBytesFromPath? fun)
    {
        if (!m_Cache.TryDequeue(out var spare)) return new CPathBytes(p, fun);
        (spare.m_Path, spare.m_Func, spare.m_Data, spare.m_Done) = (p, fun, null, false);
        return spare;
    }

    public void PutItem(CPathBytes cpb)
    {
        (cpb.m_Func, cpb.m_Path, cpb.m_Data, cpb.m_Done) = (null, "", null, false);
        if (m_Cache.Count < MaxKept) m_Cache.Enqueue(cpb);
    }
}

/// <summary>Decrypts files whose first byte identifies the cipher. No keys are built in, so they must be added before such files can be read.</summary>
public static class TrvnDecrypt
{
    const int HeaderLength = 12;
    const byte Des = 1, Aes = 2;

    /// <summary>The key and initialisation vector of each cipher.</summary>
    public static readonly ConcurrentDictionary<byte, (byte[] Key, byte[] Vector)> Keys = new();

    public static byte[]? GetBytes(string path) => File.ReadAllBytes(path);
    public static WebRequest GetWWW(string path) => new("GET", BundleManager.m_loadUrlHead + path);

    /// <summary>Returns null if the cipher is unknown, its key is missing or the data is damaged.</summary>
    public static byte[]? Decrypt(byte[]? encrypted)
    {
        if (encrypted is not { Length: >= HeaderLength } || !Keys.TryGetValue(encrypted[0], out var secret)) return null;
        // DES is only supported for reading existing files.
#pragma warning disable CA5351
        using SymmetricAlgorithm? cipher = encrypted[0] switch { Des => DES.Create(), Aes => System.Security.Cryptography.Aes.Create(), _ => null };
#pragma warning restore CA5351
        if (cipher is null) return null;
        try
        {
            cipher.Key = secret.Key;
            return cipher.DecryptCbc(encrypted.AsSpan(HeaderLength), secret.Vector);
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException)
        {
            return null;
        }
    }
}

public static partial class BundleManager
{
    public static byte[]? ReadBytesThread(string path) => TrvnDecrypt.GetBytes(path);
    public static byte[]? ReadBytesAndDecryptThread(string path) => TrvnDecrypt.Decrypt(TrvnDecrypt.GetBytes(path));

    /// <summary>Reads the file on a background thread. The returned task ends when the data is available.</summary>
    public static TaskHandle ThreadCoroutine(CPathBytes cpb)
    {
        cpb.m_Func = ReadBytesThread;
        CThreadWork.Instance.AddTask(cpb);
        return GameManager.gameManager.StartTask(cpb.WaitForComplete());
    }

    public static BundleOpen GetBundleMemory(CPathBytes cpb)
    {
        var data = cpb.m_Data ?? [];
        CPathBytesFactory.Instance.PutItem(cpb);
        return Bundle.OpenAsync(data);
    }

    public static BundleOpen GetBundleRequest(string path) => Bundle.OpenAsync(path);
}
