/// <summary>Caches models by ID. A missing model is created on first use. Unknown IDs are not cached, so each request searches the table again.</summary>
public sealed class ModelPool<T>(Func<int, T?> build) : Dictionary<int, T> where T : class
{
    public T? Get(int id)
    {
        if (TryGetValue(id, out var known)) return known;
        if (build(id) is not { } built) return null;
        return this[id] = built;
    }

    /// <summary>Clears the pool and creates the models with these IDs.</summary>
    public void Fill(IEnumerable<int> ids)
    {
        Clear();
        foreach (var id in ids) Get(id);
    }
}
