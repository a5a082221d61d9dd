using Google.FlatBuffers;
using FlatTable = Google.FlatBuffers.Table;

namespace GCGame.Table;

/// <summary>A table of the registry. Its file and key index are loaded on first use and then kept.</summary>
abstract class TableStore(string name)
{
    /// <summary>
    /// Prevents threads from loading the table at the same time. The game can look up rows while all tables are being loaded in the background.
    /// </summary>
    protected readonly Lock gate = new();

    protected TableFile? file;

    public string Name { get; } = name;

    public void ReadRoot() => Root();
    public abstract bool BuildIndex();
    public abstract void Reset();

    protected FlatTable Root()
    {
        lock (gate)
        {
            file ??= TableManager.GetByteBuff(Name + ".bin.bytes");
            return new FlatTable(file.RootPosition, file);
        }
    }
}

sealed class TableStore<TRow>() : TableStore(TRow.Table) where TRow : class, ITableRow<TRow>
{
    volatile Dictionary<int, List<TRow>>? index;

    /// <summary>Gets the rows of each key. Keys and rows are in file order.</summary>
    public Dictionary<int, List<TRow>> Index
    {
        get
        {
            if (index == null) BuildIndex();
            return index!;
        }
    }

    public List<TRow>? Find(int key) => Index.GetValueOrDefault(key);

    public TRow? Find(int key, int place)
    {
        if (place < 0) return null;
        var rows = Find(key);
        return rows != null && place < rows.Count ? rows[place] : null;
    }

    public override bool BuildIndex()
    {
        lock (gate) index ??= ReadRows(Root());
        return true;
    }

    public override void Reset()
    {
        lock (gate)
        {
            index = null;
            file = null;
        }
    }

    Dictionary<int, List<TRow>> ReadRows(in FlatTable root)
    {
        var first = root.FirstRow(out var count);
        var rows = new Dictionary<int, List<TRow>>(count);
        for (var i = 0; i < count; i++)
        {
            var position = root.RowPosition(first, i);
            if (position == 0) continue;
            var row = TRow.At(position, root.bb);
            if (row.Key is not { } key)
            {
                TableManager.Host?.LogError($"Ignored row {i} of table {Name}, because its key is not a number");
                continue;
            }
            if (!rows.TryGetValue(key, out var same)) rows.Add(key, same = new List<TRow>(1));
            same.Add(row);
        }
        return rows;
    }
}
