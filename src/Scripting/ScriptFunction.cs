namespace Scripting;

/// <summary>Something in the interpreter's memory that the game holds on to. Valid until the state is closed.</summary>
public abstract class ScriptReference : IDisposable
{
    internal readonly ScriptState State;
    internal int Reference;

    private protected ScriptReference(ScriptState state, int reference)
    {
        State = state;
        Reference = reference;
    }

    /// <summary>Whether it can still be used.</summary>
    public bool Alive => Reference != 0 && State.IsOpen;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Release();
    }

    // Finalizers run on a thread of their own, where the interpreter must not be touched: the state frees it later.
    ~ScriptReference() => Release();

    void Release()
    {
        var reference = Interlocked.Exchange(ref Reference, 0);
        if (reference != 0)
            State.ReleaseLater(reference);
    }
}

/// <summary>
/// A function of a script. The quick way to call it, without any allocation:
/// <code>function.Begin(); function.Push(1f); function.Call(1); float height = function.Result&lt;float&gt;(0); function.End();</code>
/// When <see cref="Call"/> or <see cref="Result"/> throws, the call is over: no <see cref="End"/> then.
/// </summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(ScriptState state, int reference) : base(state, reference) { }

    /// <summary>Begins a call and gives its place on the stack.</summary>
    public int Begin() => State.Begin(this);

    public void Push<T>(T value) => State.Push(value);

    /// <summary>Passes bytes as a script's text, which can hold any bytes.</summary>
    public void PushBytes(ReadOnlySpan<byte> bytes) => State.PushBytes(bytes);

    /// <exception cref="ScriptException">The script raised an error.</exception>
    public void Call(int results) => State.Call(results);

    public T Result<T>(int index) => State.Result<T>(index);

    public void End() => State.End();

    /// <summary>Calls it with the elements as arguments and gives all results; numbers come as <see cref="double"/>.</summary>
    public object?[] CallAll(params object?[] args)
    {
        Begin();
        return State.CallAll(args);
    }
}

/// <summary>A table of a script.</summary>
public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(ScriptState state, int reference) : base(state, reference) { }

    /// <summary>A field, read and written as a script would, with the table's own rules.</summary>
    public object? this[string key]
    {
        get => Get<object>(key);
        set => Set(key, value);
    }

    public object? this[int key]
    {
        get => State.ReadField<int, object>(this, key);
        set => State.WriteField(this, key, value);
    }

    public T? Get<T>(string key) => State.ReadField<string, T>(this, key);

    public void Set<T>(string key, T value) => State.WriteField(this, key, value);

    /// <summary>The number of elements from 1 on.</summary>
    public int Length => State.LengthOf(this);
}
