using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Methods named by text: delayed calls, tasks, messages, clip events and template bindings all look here.</summary>
public static class NamedMethods
{
    private static readonly ConcurrentDictionary<(Type, string), MethodInfo?> known = new();

    /// <summary>By exact name, inherited and non-public ones included, with no or one argument; none when absent.</summary>
    public static MethodInfo? Find(Type type, string name) => known.GetOrAdd((type, name), static key =>
    {
        for (var at = key.Item1; at is not null; at = at.BaseType)
        {
            var found = at.GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(m => m.Name == key.Item2 && !m.IsGenericMethodDefinition && m.GetParameters().Length <= 1)
                .OrderByDescending(m => m.GetParameters().Length).FirstOrDefault();
            if (found is not null) return found;
        }
        return null;
    });

    /// <summary>Calls the method; the argument is left out when it takes none. An error is logged and ends only this call.</summary>
    public static object? Call(object target, string name, object? arg = null, bool needReceiver = true)
    {
        var method = Find(target.GetType(), name);
        if (method is null)
        {
            if (needReceiver) Log.Error($"{target.GetType().Name} has no method {name}.");
            return null;
        }
        try
        {
            return Invoke(method, target, arg);
        }
        catch (Exception e)
        {
            Log.Exception(e, target as EngineObject, name);
            return null;
        }
    }

    internal static object? Invoke(MethodInfo method, object target, object? arg)
    {
        var parameters = method.GetParameters();
        if (parameters.Length == 0) return method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null);
        var wanted = parameters[0].ParameterType;
        if (arg is null && wanted.IsValueType) arg = Activator.CreateInstance(wanted);
        else if (arg is IConvertible && !wanted.IsInstanceOfType(arg) && (wanted.IsPrimitive || wanted == typeof(string)))
            arg = Convert.ChangeType(arg, wanted, System.Globalization.CultureInfo.InvariantCulture);
        return method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, [arg], null);
    }
}
