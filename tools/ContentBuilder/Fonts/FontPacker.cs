/*
 * Pack reads a description, looks up each typeface by file name in an index of the system's font
 * folders, and passes the files it finds to KitFont.Write together with the measurements. The
 * index is built on first use and then shared, so typefaces installed later are not noticed by a
 * running process.
 */
using System.Text.Json;
using WidgetKit;

namespace ContentBuilder.Fonts;

/// <summary>
/// Combines installed typefaces into one font. The description lists the typefaces in the order in which they are searched for a character. Each can
/// name several files, and the first one that is installed is used.
/// </summary>
public static class FontPacker
{
    internal static readonly JsonDocumentOptions Notation = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly string[] folders = ["/usr/share/fonts", "/usr/local/share/fonts", "/Library/Fonts", "C:/Windows/Fonts"];
    static readonly Lazy<Dictionary<string, string>> installed = new(static () =>
    {
        var found = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var folder in folders.Where(Directory.Exists))
            foreach (var file in Directory.EnumerateFiles(folder, "*.*", SearchOption.AllDirectories)) found.TryAdd(Path.GetFileName(file), file);
        return found;
    });

    public static byte[] Pack(string path, ReadOnlyMemory<byte> description)
    {
        using var json = JsonDocument.Parse(description, Notation);
        var root = json.RootElement;
        var parts = new List<KitFont.Part>();
        foreach (var face in root.GetProperty("faces").EnumerateArray())
        {
            var files = face.GetProperty("files").EnumerateArray().Select(static f => f.GetString()!).ToArray();
            var file = files.Select(static f => installed.Value.GetValueOrDefault(f)).FirstOrDefault(static f => f is not null);
            // A typeface that is not installed is left out without an error, so the characters in
            // the result depend on the machine. Packing only fails if none is left.
            if (file is null) continue;
            parts.Add(new KitFont.Part(File.ReadAllBytes(file), (int)Number(face, "index", 0f), Number(face, "scale", 1f), Number(face, "raise", 0f)));
        }
        if (parts.Count == 0) throw new InvalidDataException($"{path}: none of the fonts it lists is installed.");
        return KitFont.Write((int)Number(root, "size", 20f), Number(root, "ascent", 0.88f), Number(root, "lineHeight", 1.16f), parts);

        // Missing numbers get a default, but a missing "faces" or "files" throws. Whole numbers
        // are read as fractions and cut off, so a size of 20.7 becomes 20.
        static float Number(JsonElement from, string name, float otherwise) => from.TryGetProperty(name, out var v) ? v.GetSingle() : otherwise;
    }
}
