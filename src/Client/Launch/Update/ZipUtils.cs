using System.IO.Compression;
using Engine;

public static class ZipUtils
{
    /// <summary>
    /// Unpacks all files into the folder. Unless <paramref name="bOverWrite"/> is set, existing files are kept. The files only get their final names
    /// once all of them are complete and saved. Throws an exception if a file would end up outside the folder.
    /// </summary>
    public static void UnZipFilesFromMemoryStream(MemoryStream stream, string targetPath, bool bOverWrite)
    {
        Directory.CreateDirectory(targetPath);
        using var archive = new ZipArchive(stream, ZipArchiveMode.Read, leaveOpen: true);
        Unpack(archive, targetPath, bOverWrite);
    }

    public static void UnZipFiles(string srcPath)
    {
        if (!File.Exists(srcPath)) Log.Error("UnZip Files file not exist" + srcPath);
        using var archive = ZipFile.OpenRead(srcPath);
        Unpack(archive, ".", true);
    }

    static void Unpack(ZipArchive archive, string targetPath, bool isOverwriting)
    {
        var unpacked = new HashSet<string>();
        foreach (var entry in archive.Entries)
        {
            if (!PatchPaths.IsInside(entry.FullName)) throw new InvalidDataException($"{entry.FullName} is outside the target folder.");
            var path = $"{targetPath}/{entry.FullName}";
            if (entry.Name.Length == 0)
            {
                Directory.CreateDirectory(path);
                continue;
            }
            if (File.Exists(path) && !isOverwriting) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using var from = entry.Open();
            using var to = File.Create(SafeFile.TemporaryPath(path));
            from.CopyTo(to);
            unpacked.Add(path);
        }
        SafeFile.Replace(unpacked);
    }

    /// <param name="searchRegex">File name patterns, separated by "|".</param>
    public static void ZipFiles(string srcPath, string targetPath, string searchRegex)
    {
        try
        {
            using var archive = new ZipArchive(File.Create(targetPath), ZipArchiveMode.Create);
            foreach (var pattern in searchRegex.Split('|'))
                foreach (var file in Directory.GetFiles(srcPath, pattern))
                {
                    var entry = archive.CreateEntry(Path.GetFileName(file), CompressionLevel.SmallestSize);
                    using var to = entry.Open();
                    using var from = File.OpenRead(file);
                    from.CopyTo(to);
                }
        }
        catch (Exception e)
        {
            Log.Error($"Exception during processing {e}");
        }
    }
}
