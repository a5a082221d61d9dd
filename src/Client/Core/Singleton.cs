/// <summary>Gives a class one shared instance, made on first use. A class may derive from it or simply be reached through it.</summary>
public class Singleton<T> where T : class, new()
{
    static readonly Lock gate = new();
    static volatile T? _Instance;

    public static T Instance => GetInstance();

    public static T GetInstance() => _Instance ?? Create();
    public static T getInstance() => GetInstance();
    public static void CreateInstance() => GetInstance();

    /// <summary>Drops the shared instance; the next access makes a new one.</summary>
    public static void DestroyInstance() => _Instance = null;

    static T Create()
    {
        lock (gate)
        {
            if (_Instance is { } made) return made;
            Singletons.Made(DestroyInstance);
            return _Instance = new T();
        }
    }
}

/// <summary>Remembers which singletons exist, so that a second game in one process starts with none of the first one's.</summary>
public static class Singletons
{
    static readonly Lock gate = new();
    static readonly HashSet<Action> drops = [];

    internal static void Made(Action drop)
    {
        lock (gate) drops.Add(drop);
    }

    public static void DropAll()
    {
        Action[] all;
        lock (gate)
        {
            all = [.. drops];
            drops.Clear();
        }
        foreach (var drop in all) drop();
    }
}
