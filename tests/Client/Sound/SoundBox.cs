/*
 * Supplies sound tests with table rows and silent clips, so that they need no real recordings.
 * Fill writes both sound tables, resets the table manager and installs one clip for each ID
 * through Install, which packs a generated wave into a bundle. Clips are named after the last part
 * of their path, so Heard can be compared directly with IDs.
 */
using System.Text;
using Engine;

/// <summary>Silent sounds for tests, named after their IDs.</summary>
static class SoundBox
{
    const int Rate = 4000;

    /// <summary>
    /// The only variant is the sound itself, always chosen and always played, and up to nine may
    /// sound at once. Further JSON fields can be added through more.
    /// </summary>
    public static string Row(int id, string more = "") =>
        $$"""{ "Id": {{id}}, "SoundGroup": [{{id}}], "ShowProbability": [100], "PlayProbability": [100], "Volume": 1, "CurMaxPlayingCount": 9{{(more.Length > 0 ? ", " + more : "")}} }""";

    /// <summary>Installs the given rows of the sound table and a clip for each ID.</summary>
    public static void Fill(GameFixture game, float seconds, IEnumerable<int> clips, params string[] rows)
    {
        game.Tables["Sounds"] = $"[{string.Join(',', rows)}]";
        game.Tables["SoundsPath"] = $"[{string.Join(',', clips.Select(static id => $$"""{ "Id": {{id}}, "FullPathName": "Sounds/Test/{{id}}" }"""))}]";
        GCGame.Table.TableManager.Reset();
        foreach (var id in clips) Install($"Sounds/Test/{id}", seconds);
    }

    public static void Install(string path, float seconds) =>
        InstalledBundle.Write("/", path, PackedAsset.Pack(BundleManager.GetAssetName(path), "sound", Wave(seconds)));

    static byte[] Wave(float seconds)
    {
        // With one channel and 8 bits, a sample is one byte. Two seconds thus give 8000 samples,
        // and the same number serves as the data length.
        var samples = (int)(seconds * Rate);
        using var file = new MemoryStream();
        using var to = new BinaryWriter(file, Encoding.ASCII);
        to.Write("RIFF\0\0\0\0WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)1);
        to.Write(Rate);
        to.Write(Rate);
        to.Write((short)1);
        to.Write((short)8);
        to.Write("data"u8);
        to.Write(samples);
        // In unsigned 8-bit sound, silence is the middle value 128, not 0.
        to.Write(Enumerable.Repeat((byte)128, samples).ToArray());
        return file.ToArray();
    }

    /// <summary>Gets the names of the playing sounds, oldest first.</summary>
    public static string Heard => string.Join(' ', Sounds.Playing.Select(static source => source.Clip!.Name));
}
