/// <summary>The models of one kind by their id. One that is missing is built when it is asked for; an unknown id asks the table each time.</summary>
public sealed class ModelPool<T>(Func<int, T?> build) : Dictionary<int, T> where T : class
{
    public T? Get(int id)
    {
        if (TryGetValue(id, out var known)) return known;
        if (build(id) is not { } built) return null;
        return this[id] = built;
    }

    /// <summary>Builds all anew.</summary>
    public void Fill(IEnumerable<int> ids)
    {
        Clear();
        foreach (var id in ids) Get(id);
    }
}
