using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;
using Engine;

/// <summary>What fields hold, and what the objects in them hold, written down as text by path: so two moments or two objects compare.</summary>
sealed class HeldState
{
    const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    const int Depth = 6, MaxItems = 200;

    readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);

    /// <summary>What a part of a scene holds itself; other parts only count as there or not.</summary>
    public static HeldState Of(Component part)
    {
        var state = new HeldState();
        state.TakeFields(part.GetType().Name, part, Depth, static value => value is not EngineObject);
        return state;
    }

    /// <summary>What classes keep in statics.</summary>
    /// <param name="counts">Statics that it refuses are left out.</param>
    public static HeldState OfStatics(IEnumerable<Assembly> assemblies, Func<FieldInfo, bool> counts)
    {
        var state = new HeldState();
        var types = assemblies.SelectMany(static assembly => assembly.GetTypes()).SelectMany(Bases).Distinct()
            // Open generics hold nothing, and what the compiler keeps is its own business.
            .Where(static type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute))).ToArray();
        // Whatever wakes late may register with others.
        foreach (var type in types) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var type in types)
            foreach (var field in type.GetFields(Own | BindingFlags.Static))
                if (!field.IsLiteral && counts(field)) state.Take($"{type}.{Name(field)}", field.GetValue(null), Depth, static _ => true);
        return state;
    }

    /// <summary>What stands otherwise here than there; of an object that differs as a whole, no parts.</summary>
    public IEnumerable<string> DiffersFrom(HeldState other)
    {
        var last = "?";
        foreach (var path in values.Keys.Union(other.values.Keys).Order(StringComparer.Ordinal))
        {
            string here = values.GetValueOrDefault(path, "-"), there = other.values.GetValueOrDefault(path, "-");
            if (here == there || path.StartsWith(last + ".") || path.StartsWith(last + "[")) continue;
            last = path;
            yield return $"{path}: {here} instead of {there}";
        }
    }

    void Take(string path, object? value, int depth, Func<object, bool> opens)
    {
        // What was destroyed counts as nothing everywhere.
        if (value is EngineObject { IsDoomed: true }) value = null;
        values[path] = Text(value);
        if (depth == 0 || value is null or string or Delegate or MemberInfo or Enum || value.GetType().IsPrimitive || !opens(value)) return;
        if (!value.GetType().IsValueType && !seen.Add(value)) return;
        if (value is not ICollection many)
        {
            TakeFields(path, value, depth, opens);
            return;
        }
        var i = 0;
        foreach (var item in many)
            if (i < MaxItems) Take($"{path}[{i++}]", item, depth - 1, opens);
    }

    void TakeFields(string path, object owner, int depth, Func<object, bool> opens)
    {
        // What the engine notes on an object is its own business.
        foreach (var type in Bases(owner.GetType()).Where(type => owner is not EngineObject || type.Assembly != typeof(EngineObject).Assembly))
            foreach (var field in type.GetFields(Own | BindingFlags.Instance))
                Take($"{path}.{Name(field)}", field.GetValue(owner), depth - 1, opens);
    }

    static string Text(object? value) => value switch
    {
        null => "nothing",
        string text => $"\"{text}\"",
        Delegate call => string.Join(" + ", call.GetInvocationList().Select(static one => $"{one.Method.DeclaringType}.{one.Method.Name}").Order()),
        ICollection many => $"{many.Count} × {many.GetType().Name}",
        _ when value.GetType().IsPrimitive || value is Enum => FormattableString.Invariant($"{value}"),
        _ => value.GetType().ToString(),
    };

    /// <summary>Of the property, when the compiler made the field for one.</summary>
    public static string Name(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    /// <summary>The class and those that it derives from, as far as they are ours.</summary>
    static IEnumerable<Type> Bases(Type type)
    {
        for (var one = type; one is not null && UntouchedGame.Has(one.Assembly); one = one.BaseType) yield return one;
    }
}

/// <summary>The game's assemblies loaded once more: their statics are those of a process in which no game ever ran.</summary>
sealed class UntouchedGame : AssemblyLoadContext
{
    public static readonly Assembly[] Played =
    [
        typeof(GameManager).Assembly, typeof(WidgetKit.Widget).Assembly, typeof(SceneObject).Assembly, typeof(Scripting.ScriptState).Assembly,
        typeof(Connection.LoginResult).Assembly, typeof(GCGame.Table.TableManager).Assembly, typeof(Pathfinding.WalkGrid).Assembly,
    ];

    public UntouchedGame() : base(isCollectible: true)
    {
        Fresh = [.. Played.Select(played => LoadFromAssemblyPath(played.Location))];
        // Whoever starts the program does this first.
        Fresh[0].GetType(nameof(GameNames))!.GetMethod(nameof(GameNames.Register))!.Invoke(null, null);
    }

    public Assembly[] Fresh { get; }

    public static bool Has(Assembly assembly) => Played.Any(played => played.FullName == assembly.FullName);

    protected override Assembly? Load(AssemblyName name) =>
        Played.FirstOrDefault(played => played.GetName().Name == name.Name) is { } known ? LoadFromAssemblyPath(known.Location) : null;
}
