using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>Finds and calls methods by name, for delayed calls, tasks, messages, clip events and template bindings.</summary>
public static class NamedMethods
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    sealed class Named(MethodInfo method)
    {
        readonly MethodInvoker invoker = MethodInvoker.Create(method);
        readonly Type? wanted = method.GetParameters().FirstOrDefault()?.ParameterType;

        public MethodInfo Method => method;

        public object? Invoke(object target, object? arg)
        {
            var self = method.IsStatic ? null : target;
            return wanted is null ? invoker.Invoke(self) : invoker.Invoke(self, Fit(arg, wanted));
        }

        static object? Fit(object? arg, Type wanted)
        {
            if (arg is null) return wanted.IsValueType ? Activator.CreateInstance(wanted) : null;
            if (wanted.IsInstanceOfType(arg)) return arg;
            if (wanted.IsEnum && arg is int number) return Enum.ToObject(wanted, number);
            return arg is IConvertible && (wanted.IsPrimitive || wanted == typeof(string)) ? Convert.ChangeType(arg, wanted, CultureInfo.InvariantCulture) : arg;
        }
    }

    /// <summary>The overloads of a method, one without and one with an argument.</summary>
    readonly record struct Pair(Named? Plain, Named? WithArgument)
    {
        public Named? For(object? arg) => arg is null && Plain is not null ? Plain : WithArgument ?? Plain;
    }

    static readonly ConcurrentDictionary<(Type, string), Pair> known = new();

    /// <summary>Finds a method with at most one parameter by its exact name, including inherited and non-public ones. Returns null if there is none.</summary>
    public static MethodInfo? Find(Type type, string name) => Of(type, name).For("")?.Method;

    /// <summary>Calls a method by name. The argument is omitted if the method takes none. Exceptions are logged.</summary>
    public static object? Call(object target, string name, object? arg = null, bool needReceiver = true)
    {
        if (Of(target.GetType(), name).For(arg) is not { } method)
        {
            if (needReceiver) Log.Error($"{target.GetType().Name} has no method {name}.");
            return null;
        }
        try
        {
            return method.Invoke(target, arg);
        }
        catch (Exception e)
        {
            Log.Exception(e, target as EngineObject, name);
            return null;
        }
    }

    static Pair Of(Type type, string name) => known.GetOrAdd((type, name), static key =>
    {
        Named? plain = null, withArgument = null;
        for (var at = key.Item1; at is not null && (plain is null || withArgument is null); at = at.BaseType)
        {
            foreach (var m in at.GetMethods(Any))
            {
                if (m.Name != key.Item2 || m.IsGenericMethodDefinition || m.GetParameters() is not { Length: <= 1 } parameters) continue;
                if (parameters.Length == 0) plain ??= new Named(m);
                else if (!parameters[0].ParameterType.IsByRef) withArgument ??= new Named(m);
            }
        }
        return new Pair(plain, withArgument);
    });
}
