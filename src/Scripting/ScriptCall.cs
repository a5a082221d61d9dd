namespace Scripting;

/// <summary>A script's call of a member, as the generated bindings see it. Arguments count from 1; the object itself is the first.</summary>
public readonly struct ScriptCall
{
    readonly nint thread;

    public ScriptState State { get; }

    internal ScriptCall(ScriptState state, nint thread)
    {
        State = state;
        this.thread = thread;
    }

    /// <summary>The number of arguments.</summary>
    public int Count => Native.lua_gettop(thread);

    public T Read<T>(int index) => ScriptValues.Read<T>(State, thread, index)!;

    internal object? ReadAs(int index, Type type) => ScriptValues.ReadAs(State, thread, index, type);

    /// <summary>An argument of any type that the script may leave out.</summary>
    public T ReadOr<T>(int index, T missing) => Native.lua_type(thread, index) <= Native.TypeNil ? missing : Read<T>(index);

    /// <summary>The object that a method belongs to.</summary>
    public T Self<T>() where T : class =>
        ScriptValues.ReadAny(State, thread, 1) as T ?? throw new ScriptException($"{typeof(T).Name} expected as first argument: call methods with ':'");

    /// <summary>The structure that a method belongs to, where it lies: changes stay.</summary>
    public ref T Place<T>() where T : struct => ref ScriptValues.Place<T>(State, thread, 1);

    /// <summary>
    /// For a method of the class that is called on an object, <c>lamp:Buy(3)</c> for <c>Lamp.Buy(3)</c>: takes the object away from the arguments,
    /// unless it can be meant as the first parameter.
    /// </summary>
    public void SkipObject<TClass, TParameter>()
    {
        if (Native.lua_type(thread, 1) == Native.TypeUserdata && ScriptValues.ObjectAt(State, thread, 1) is not TParameter and TClass)
            Native.lua_remove(thread, 1);
    }

    /// <summary>The arguments from an index on, for a parameter that takes any number of them.</summary>
    public T[] Rest<T>(int from)
    {
        var count = Count - from + 1;
        if (count <= 0)
            return [];
        // A single array or table stands for all of them, and a single nil for none.
        if (count == 1 && Native.lua_type(thread, from) == Native.TypeNil)
            return [];
        if (count == 1 && (typeof(T) == typeof(object) ? IsList(from) : !Suits<T>(from) && Suits<T[]>(from)))
            return Read<T[]>(from);
        var rest = new T[count];
        for (var i = 0; i < count; i++)
            rest[i] = Read<T>(from + i);
        return rest;
    }

    /// <summary>Anything suits a parameter of any type, also a list that is meant as the whole.</summary>
    bool IsList(int index) =>
        Native.lua_type(thread, index) == Native.TypeTable ? ScriptValues.ClassAt(thread, index) == null : ScriptValues.ReadAny(State, thread, index) is object[];

    /// <summary>Whether an argument suits a parameter of this type: the choice between overloads.</summary>
    public bool Suits<T>(int index) => ScriptValues.Suits<T>(State, thread, index);

    /// <summary>Gives the script one more result.</summary>
    public void Push<T>(T value) => ScriptValues.Push(State, thread, value);

    public void PushBytes(ReadOnlySpan<byte> bytes) => ScriptValues.PushBytes(thread, bytes);

    /// <summary>Gives the script its only result.</summary>
    public int Return<T>(T value)
    {
        Push(value);
        return 1;
    }

    /// <summary>Gives the script bytes as text of its own.</summary>
    public int ReturnBytes(byte[]? bytes)
    {
        if (bytes == null) return Return<object?>(null);
        PushBytes(bytes);
        return 1;
    }

    /// <summary>The type that an argument names: a bound class, a type object, or the type of an object.</summary>
    internal Type? TypeAt(int index) => Native.lua_type(thread, index) == Native.TypeTable
        ? ScriptValues.ClassAt(thread, index)
        : ScriptValues.ReadAny(State, thread, index) is { } value ? value as Type ?? value.GetType() : null;
}
