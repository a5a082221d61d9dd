namespace Quorvel;

// Stand-in: belongs to the behaviour trees.
public class TSingleton<T> where T : class, new()
{
    public static T instance => Singleton<T>.Instance;
}
