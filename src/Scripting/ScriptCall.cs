namespace Scripting;

/// <summary>
/// A call from a script to a bound member, as passed to the generated bindings. Arguments are numbered from 1. For instance members, the first one is
/// the object itself.
/// </summary>
public readonly struct ScriptCall
{
    readonly nint thread;

    public ScriptState State { get; }

    internal ScriptCall(ScriptState state, nint thread)
    {
        State = state;
        this.thread = thread;
    }

    public int Count => Native.lua_gettop(thread);

    public T Read<T>(int index) => ScriptValues.Read<T>(State, thread, index)!;

    internal object? ReadAs(int index, Type type) => ScriptValues.ReadAs(State, thread, index, type);

    /// <summary>Returns an optional argument, or a default value if the script leaves it out.</summary>
    public T ReadOr<T>(int index, T missing) => Native.lua_type(thread, index) <= Native.TypeNil ? missing : Read<T>(index);

    /// <summary>Returns the object that the method is called on.</summary>
    public T Self<T>() where T : class =>
        ScriptValues.ReadAny(State, thread, 1) as T ?? throw new ScriptException($"{typeof(T).Name} expected as the first argument. Use ':' to call methods");

    /// <summary>Returns a reference to the structure that the method is called on. Changes to it take effect in the script.</summary>
    public ref T Place<T>() where T : struct => ref ScriptValues.Place<T>(State, thread, 1);

    /// <summary>
    /// Removes the object from the arguments if a static method is called on an instance, as in <c>lamp:Buy(3)</c> instead of <c>Lamp.Buy(3)</c>. The
    /// object stays if it can be the method's first parameter.
    /// </summary>
    public void SkipObject<TClass, TParameter>()
    {
        if (Native.lua_type(thread, 1) == Native.TypeUserdata && ScriptValues.ObjectAt(State, thread, 1) is not TParameter and TClass)
            Native.lua_remove(thread, 1);
    }

    /// <summary>Returns all arguments from an index on, for a <c>params</c> array.</summary>
    public T[] Rest<T>(int from)
    {
        var count = Count - from + 1;
        if (count <= 0)
            return [];
        // A single array or table contains all the values, and a single nil means none.
        if (count == 1 && Native.lua_type(thread, from) == Native.TypeNil)
            return [];
        if (count == 1 && (typeof(T) == typeof(object) ? IsList(from) : !Suits<T>(from) && Suits<T[]>(from)))
            return Read<T[]>(from);
        var rest = new T[count];
        for (var i = 0; i < count; i++)
            rest[i] = Read<T>(from + i);
        return rest;
    }

    /// <summary>
    /// Returns whether a single argument is a list that contains all the values of a <c>params</c> array. Parameters of type <see cref="object"/>
    /// accept any argument, so they need this check.
    /// </summary>
    bool IsList(int index) =>
        Native.lua_type(thread, index) == Native.TypeTable ? ScriptValues.ClassAt(thread, index) == null : ScriptValues.ReadAny(State, thread, index) is object[];

    /// <summary>Returns whether an argument can be converted to this type. Used to choose between overloads.</summary>
    public bool Suits<T>(int index) => ScriptValues.Suits<T>(State, thread, index);

    /// <summary>Adds a return value.</summary>
    public void Push<T>(T value) => ScriptValues.Push(State, thread, value);

    public void PushBytes(ReadOnlySpan<byte> bytes) => ScriptValues.PushBytes(thread, bytes);

    /// <summary>Returns a single value to the script.</summary>
    public int Return<T>(T value)
    {
        Push(value);
        return 1;
    }

    /// <summary>Returns bytes to the script as a string.</summary>
    public int ReturnBytes(byte[]? bytes)
    {
        if (bytes == null) return Return<object?>(null);
        PushBytes(bytes);
        return 1;
    }

    /// <summary>Returns the type that an argument represents: a bound class, a <see cref="System.Type"/>, or the type of an object.</summary>
    internal Type? TypeAt(int index) => Native.lua_type(thread, index) == Native.TypeTable
        ? ScriptValues.ClassAt(thread, index)
        : ScriptValues.ReadAny(State, thread, index) is { } value ? value as Type ?? value.GetType() : null;
}
