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
            // Not in a static constructor, which every access would have to ask for.
            GameStatics.EndWithGame(DestroyInstance);
            return _Instance ??= new T();
        }
    }
}
