/*
 * Serializes a patch file list to UTF-8 JSON in memory, then hands the finished bytes to TryWrite,
 * whose result becomes the return value.
 */
using System.Text.Json;

namespace GCGame;

public partial class Utils
{
    /// <summary>Writes the list of patched files as one line of JSON, in the order of the entries.</summary>
    public static bool GenerateResFileList(string targetFilePath, Dictionary<string, UpdateHelper.FileInfo> dicFileInfo)
    {
        using var bytes = new MemoryStream();
        // The writer buffers its output, so this inner block must dispose it before ToArray runs.
        // Otherwise the saved list would be incomplete or empty.
        using (var json = new Utf8JsonWriter(bytes))
        {
            json.WriteStartObject();
            json.WriteStartArray("FileList");
            foreach (var (path, info) in dicFileInfo)
            {
                json.WriteStartObject();
                json.WriteString("path", path);
                json.WriteString("hash", info.assetBundleHash);
                json.WriteString("md5", info.md5);
                json.WriteNumber("size", info.size);
                json.WriteEndObject();
            }
            json.WriteEndArray();
            json.WriteEndObject();
        }
        return TryWrite(targetFilePath, bytes.ToArray());
    }
}
