/*
 * Checks how a bundle gets from disk into memory, and how files with a 12-byte header are
 * decrypted. ThreadCoroutine fills a record from CPathBytesFactory, GetBundleMemory opens its
 * bytes as a bundle, and the record then goes back to the factory. The constructor registers the
 * key in the static TrvnDecrypt.Keys before each test.
 */
using System.Security.Cryptography;
using Engine;

public sealed class FileReadingTests
{
    const byte AesFile = 2;
    static readonly byte[] key = new byte[32], vector = new byte[16];

    public FileReadingTests() => TrvnDecrypt.Keys[AesFile] = (key, vector);

    [Fact]
    public void A_bundle_read_by_a_worker_opens_from_memory()
    {
        using var game = new GameFixture();
        InstalledBundle.Write(BundleManager.PathModelPrefab, "wolf", InstalledBundle.Template("wolf"));
        var file = BundleManager.GetLoadFromFileUrl(BundleManager.PathModelPrefab, "wolf", BundleManager.m_bundleExt);
        var record = CPathBytesFactory.Instance.GetItem(file, null);
        var reading = BundleManager.ThreadCoroutine(record);
        // The data arrives outside the game loop, so wait for it first; the next step then lets
        // the coroutine notice it.
        Assert.True(SpinWait.SpinUntil(() => record.m_Done, 5000));
        game.Step();
        Assert.True(reading.Done);
        var opening = BundleManager.GetBundleMemory(record);
        game.Step(2);
        Assert.True(opening.Bundle!.Contains("wolf"));
        opening.Bundle.Close(true);
        Assert.Equal((record, false, null), (CPathBytesFactory.Instance.GetItem("", null), record.m_Done, record.m_Data));
    }

    [Fact]
    public void An_encrypted_file_is_decrypted_with_its_key()
    {
        using var aes = Aes.Create();
        aes.Key = key;
        byte[] header = [AesFile, .. new byte[11]];
        Assert.Equal("lanterns"u8.ToArray(), TrvnDecrypt.Decrypt([.. header, .. aes.EncryptCbc("lanterns"u8, vector)]));
    }

    /// <summary>
    /// The cases are no data, less than a header, a cipher without a key here, and 8 bytes after
    /// the header, which is not a whole AES block of 16.
    /// </summary>
    [Theory]
    [InlineData(0, AesFile)]
    [InlineData(11, AesFile)]
    [InlineData(12, 3)]
    [InlineData(20, AesFile)]
    public void Damaged_data_and_unknown_ciphers_return_null(int length, byte cipher)
    {
        var data = new byte[length];
        if (length > 0) data[0] = cipher;
        Assert.Null(TrvnDecrypt.Decrypt(data));
    }
}
