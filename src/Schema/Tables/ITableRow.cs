using Google.FlatBuffers;

namespace GCGame.Table;

/// <summary>A row class. Its static members describe the table and create rows.</summary>
public interface ITableRow<TRow> where TRow : ITableRow<TRow>
{
    static abstract string Table { get; }

    /// <summary>Creates the row at a position in the file.</summary>
    static abstract TRow At(int position, ByteBuffer file);

    /// <summary>Gets the value of column 0, or null if it is text that does not contain a number.</summary>
    int? Key { get; }
}
