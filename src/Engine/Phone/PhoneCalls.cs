namespace Engine;

public interface IPhoneHandler
{
    /// <summary>Calls a method of the platform. Returns a string, int, float, double, bool, object or null. Exceptions are passed to the caller.</summary>
    object? Call(string method, object?[] args);
}

/// <summary>Records the class, method and arguments of every call, in order.</summary>
public interface IPhoneLog
{
    void Record(string className, string method, object?[] args);
}

/// <summary>Forwards calls to platform services of a phone. Handlers are registered by class name.</summary>
public static class PhoneCalls
{
    static readonly Dictionary<string, IPhoneHandler> handlers = new(StringComparer.Ordinal);
    static readonly HashSet<string> reported = [];

    public static IPhoneLog? Recorder { get; set; }

    public static void Register(string className, IPhoneHandler handler) => handlers[className] = handler;

    public static T? Static<T>(string className, string method, params object?[] args)
    {
        Recorder?.Record(className, method, args);
        if (!handlers.TryGetValue(className, out var handler))
        {
            if (reported.Add(className)) Log.Warning($"There is no handler for the platform class {className}.");
            return default;
        }
        return handler.Call(method, args) is T answer ? answer : default;
    }

    public static void Static(string className, string method, params object?[] args) => Static<object>(className, method, args);

    internal static void Clear()
    {
        handlers.Clear();
        reported.Clear();
        Recorder = null;
    }
}

/// <summary>Delivers messages from the platform to an object by name. They arrive in a later frame, in order.</summary>
public static class PhoneMessages
{
    public static void Post(string objectName, string method, string text) => MainThread.Post(() =>
    {
        if (SceneObject.Find(objectName) is { } o) o.Send(method, text);
        else Log.Error($"Cannot deliver the platform message {method}: there is no object {objectName}.");
    });
}
