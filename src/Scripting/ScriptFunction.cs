namespace Scripting;

/// <summary>A script value that the game keeps a reference to. It is valid until it is disposed of or the state is closed.</summary>
public abstract class ScriptReference : IDisposable
{
    internal readonly ScriptState State;
    internal int Reference;

    private protected ScriptReference(ScriptState state, int reference)
    {
        State = state;
        Reference = reference;
    }

    /// <summary>Whether the value can still be used.</summary>
    public bool Alive => Reference != 0 && State.IsOpen;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Release();
    }

    // Finalisers run on a separate thread that must not access the interpreter, so the state releases the reference later.
    ~ScriptReference() => Release();

    void Release()
    {
        var reference = Interlocked.Exchange(ref Reference, 0);
        if (reference != 0)
            State.ReleaseLater(reference);
    }
}

/// <summary>
/// A script function. It can be called without allocating memory:
/// <code>function.Begin(); function.Push(1f); function.Call(1); float height = function.Result&lt;float&gt;(0); function.End();</code>
/// If <see cref="Call"/> or <see cref="Result"/> throws an exception, the call has ended, so do not call <see cref="End"/>.
/// </summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(ScriptState state, int reference) : base(state, reference) { }

    /// <summary>Starts a call and returns its position on the stack.</summary>
    public int Begin() => State.Begin(this);

    public void Push<T>(T value) => State.Push(value);

    /// <summary>Passes bytes as a script string. Script strings can contain any bytes.</summary>
    public void PushBytes(ReadOnlySpan<byte> bytes) => State.PushBytes(bytes);

    /// <exception cref="ScriptException">The script raised an error.</exception>
    public void Call(int results) => State.Call(results);

    public T Result<T>(int index) => State.Result<T>(index);

    public void End() => State.End();

    /// <summary>Calls the function with the given arguments and returns all results. Numbers are returned as <see cref="double"/>.</summary>
    public object?[] CallAll(params object?[] args)
    {
        Begin();
        return State.CallAll(args);
    }
}

public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(ScriptState state, int reference) : base(state, reference) { }

    /// <summary>Gets or sets a field. Like access from a script, this uses the table's metatable.</summary>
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

    /// <summary>Gets the number of elements, which start at index 1.</summary>
    public int Length => State.LengthOf(this);
}
