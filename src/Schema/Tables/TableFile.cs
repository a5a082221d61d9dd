using Google.FlatBuffers;

namespace GCGame.Table;

/// <summary>The bytes of one table file, which know their file's name for the sake of clear errors.</summary>
public sealed class TableFile(string name, byte[] bytes) : ByteBuffer(bytes)
{
    bool isReported;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;

    /// <summary>Says once in the log that the file is damaged.</summary>
    internal void ReportDamage()
    {
        if (isReported) return;
        isReported = true;
        TableManager.damagedFiles.Enqueue(Name);
        TableManager.Host?.LogError($"Table file {Name} is damaged: an offset leads outside the file");
    }
}
