using Google.FlatBuffers;
using FlatTable = Google.FlatBuffers.Table;

namespace GCGame.Table;

/// <summary>The bytes of one table file, which know their file's name for the sake of clear errors.</summary>
public sealed class TableFile(string name, byte[] bytes) : ByteBuffer(bytes)
{
    bool isReported;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;

    /// <summary>All rows in their order; damaged ones are left out.</summary>
    public IEnumerable<TRow> Rows<TRow>() where TRow : class, ITableRow<TRow>
    {
        var root = new FlatTable(RootPosition, this);
        var first = root.FirstRow(out var count);
        for (var i = 0; i < count; i++)
            if (root.RowPosition(first, i) is not 0 and var position) yield return TRow.At(position, this);
    }

    /// <summary>The place of the root table; a range error when the file is too short to have one.</summary>
    internal int RootPosition => Bytes.Length >= 8 && GetInt(0) is var position && position >= 4 && position <= Bytes.Length - 4
        ? position
        : throw new ArgumentOutOfRangeException(nameof(Bytes), $"{Name} is damaged: it has no root table");

    /// <summary>Says once in the log that the file is damaged.</summary>
    internal void ReportDamage()
    {
        if (isReported) return;
        isReported = true;
        TableManager.damagedFiles.Enqueue(Name);
        TableManager.Host?.LogError($"Table file {Name} is damaged: an offset leads outside the file");
    }
}
