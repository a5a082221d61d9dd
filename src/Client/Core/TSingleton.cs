namespace Quorvel;

// Stand-in: belongs to the behaviour trees.
public class TSingleton<T> where T : class, new()
{
    static T? made;
    public static T instance => made ??= new T();
}
