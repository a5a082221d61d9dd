/// <summary>Provides one shared instance of a class, which is created on first use. The class can derive from this one, but does not have to.</summary>
public class Singleton<T> where T : class, new()
{
    static readonly Lock gate = new();
    static volatile T? _Instance;

    public static T Instance => GetInstance();

    public static T GetInstance() => _Instance ?? Create();
    public static T getInstance() => GetInstance();
    public static void CreateInstance() => GetInstance();

    /// <summary>Drops the shared instance. The next access creates a new one.</summary>
    public static void DestroyInstance() => _Instance = null;

    static T Create()
    {
        lock (gate)
        {
            // Do not register this in a static constructor, because every access would then have to check whether the constructor has run.
            GameStatics.EndWithGame(DestroyInstance);
            return _Instance ??= new T();
        }
    }
}
