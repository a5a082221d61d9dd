using Google.FlatBuffers;
using FlatTable = Google.FlatBuffers.Table;

namespace GCGame.Table;

/// <summary>The contents of a table file, and its name for error messages.</summary>
public sealed class TableFile(string name, byte[] bytes) : ByteBuffer(bytes)
{
    bool isReported;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;

    /// <summary>Returns all rows in file order, except damaged ones.</summary>
    public IEnumerable<TRow> Rows<TRow>() where TRow : class, ITableRow<TRow>
    {
        var root = new FlatTable(RootPosition, this);
        var first = root.FirstRow(out var count);
        for (var i = 0; i < count; i++)
            if (root.RowPosition(first, i) is not 0 and var position) yield return TRow.At(position, this);
    }

    /// <summary>Gets the position of the root table. Throws an <see cref="ArgumentOutOfRangeException"/> if the file does not contain one.</summary>
    internal int RootPosition => Bytes.Length >= 8 && GetInt(0) is var position && position >= 4 && position <= Bytes.Length - 4
        ? position
        : throw new ArgumentOutOfRangeException(nameof(Bytes), $"Cannot read {Name}: it has no root table");

    /// <summary>Logs that the file is damaged, but only the first time.</summary>
    internal void ReportDamage()
    {
        if (isReported) return;
        isReported = true;
        TableManager.damagedFiles.Enqueue(Name);
        TableManager.Host?.LogError($"Table file {Name} is damaged: an offset leads outside the file");
    }
}
