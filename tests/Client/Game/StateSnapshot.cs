using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;
using Engine;

/// <summary>A snapshot of fields and of the objects they refer to, stored as text by path. Two snapshots can be compared.</summary>
sealed class StateSnapshot
{
    const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    const int Depth = 6, MaxItems = 200;

    readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);

    /// <summary>Takes a snapshot of a component. For other engine objects, only their existence is recorded.</summary>
    public static StateSnapshot Of(Component part)
    {
        var state = new StateSnapshot();
        state.TakeFields(part.GetType().Name, part, Depth, static value => value is not EngineObject);
        return state;
    }

    /// <summary>Takes a snapshot of all static fields.</summary>
    /// <param name="counts">Whether to include a field.</param>
    public static StateSnapshot OfStatics(IEnumerable<Assembly> assemblies, Func<FieldInfo, bool> counts)
    {
        var state = new StateSnapshot();
        var types = assemblies.SelectMany(static assembly => assembly.GetTypes()).SelectMany(Bases).Distinct()
            // Skip open generic types, which have no values, and compiler-generated types.
            .Where(static type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute))).ToArray();
        // Run all static constructors first, because they may change fields of other classes.
        foreach (var type in types) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var type in types)
            foreach (var field in type.GetFields(Own | BindingFlags.Static))
                if (!field.IsLiteral && counts(field)) state.Take($"{type}.{Name(field)}", field.GetValue(null), Depth, static _ => true);
        return state;
    }

    /// <summary>Returns the differences from another snapshot. If an object differs as a whole, its parts are not listed.</summary>
    public IEnumerable<string> DiffersFrom(StateSnapshot other)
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
        // Destroyed objects count as null.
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
        // Skip the fields that the engine itself declares.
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

    /// <summary>Returns the name of a field, or of the auto-property that it belongs to.</summary>
    public static string Name(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    /// <summary>Returns the class and those of its base classes that belong to the game.</summary>
    static IEnumerable<Type> Bases(Type type)
    {
        for (var one = type; one is not null && FreshGame.Has(one.Assembly); one = one.BaseType) yield return one;
    }
}

/// <summary>A second copy of the game's assemblies. Their static fields have the values of a process in which no game has run.</summary>
sealed class FreshGame : AssemblyLoadContext
{
    public static readonly Assembly[] Played =
    [
        typeof(GameManager).Assembly, typeof(WidgetKit.Widget).Assembly, typeof(SceneObject).Assembly, typeof(Scripting.ScriptState).Assembly,
        typeof(Connection.LoginResult).Assembly, typeof(GCGame.Table.TableManager).Assembly, typeof(Pathfinding.WalkGrid).Assembly,
    ];

    public FreshGame() : base(isCollectible: true)
    {
        Fresh = [.. Played.Select(played => LoadFromAssemblyPath(played.Location))];
        // The program does this before it starts the game.
        Fresh[0].GetType(nameof(GameNames))!.GetMethod(nameof(GameNames.Register))!.Invoke(null, null);
    }

    public Assembly[] Fresh { get; }

    public static bool Has(Assembly assembly) => Played.Any(played => played.FullName == assembly.FullName);

    protected override Assembly? Load(AssemblyName name) =>
        Played.FirstOrDefault(played => played.GetName().Name == name.Name) is { } known ? LoadFromAssemblyPath(known.Location) : null;
}
