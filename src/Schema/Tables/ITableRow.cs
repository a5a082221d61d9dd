using Google.FlatBuffers;

namespace GCGame.Table;

/// <summary>A row that knows its table.</summary>
public interface ITableRow<TRow> where TRow : ITableRow<TRow>
{
    static abstract string Table { get; }

    /// <summary>The row at a place of the file.</summary>
    static abstract TRow At(int position, ByteBuffer file);

    /// <summary>Column 0; null for a text that is no number.</summary>
    int? Key { get; }
}
