using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;

namespace Scripting;

/// <summary>
/// A script interpreter and its references to game objects. Only the thread that created it can run scripts. <see cref="Register"/> can also run on a
/// background thread if nothing else uses the state.
/// </summary>
public sealed unsafe partial class ScriptState : IDisposable
{
    static readonly Lock StatesGate = new();
    static ScriptState?[] states = new ScriptState?[4];

    readonly int id;
    Native.Gate* gate;

    /// <summary>The coroutine that is currently running. Scripts can call the game from any coroutine.</summary>
    nint current;

    /// <summary>
    /// Gets or sets the function that returns the contents of a script, or null if it does not exist. It receives the name exactly as passed to
    /// <c>require</c> or <see cref="RunFile"/>.
    /// </summary>
    public Func<string, byte[]?> Loader { get; set; } = _ => null;

    /// <summary>Gets or sets the host that resumes waiting script tasks.</summary>
    public IScriptHost? Host { get; set; }

    /// <summary>Gets or sets the callback for text printed by scripts and for lookups that found nothing.</summary>
    public Action<ScriptLog, string> Log { get; set; } = (_, _) => { };

    /// <summary>Gets or sets the function that returns whether an object still exists. Scripts get nil for destroyed objects.</summary>
    public static Func<object, bool> Alive { get; set; } = _ => true;

    /// <summary>The thread that created the state. Only this thread may run scripts, because any other would corrupt the interpreter's memory.</summary>
    readonly int owner = Environment.CurrentManagedThreadId;

    /// <summary>Whether the state was disposed of while a script was running. The interpreter is then closed when the outermost call ends.</summary>
    bool closing;

    public bool IsOpen => gate != null && !closing;

    public ScriptState()
    {
        lock (StatesGate)
        {
            id = Array.IndexOf(states, null);
            if (id < 0)
            {
                id = states.Length;
                Array.Resize(ref states, id * 2);
            }
            states[id] = this;
        }
        gate = OpenGate(id);
        if (gate == null)
        {
            states[id] = null;
            throw new ScriptException("Cannot start the script interpreter: not enough memory");
        }
        current = gate->State;
        StartWatch();

        RunEmbedded("Base.lua", shape: true);
        for (var kind = ScriptCatalog.Object; kind < ScriptCatalog.FirstExported; kind++)
            if (ScriptCatalog.At(kind).Call != null)
                Bind(kind, 0);
    }

    static Native.Gate* OpenGate(int id)
    {
        try
        {
            return Native.gate_open(id, &Dispatch);
        }
        catch (DllNotFoundException)
        {
            throw new ScriptException("The script library is missing. Run src/Scripting/native/build.sh to build it");
        }
    }

    /// <summary>Binds all types in the catalogue.</summary>
    public void Register()
    {
        if (ScriptCatalog.Count == ScriptCatalog.FirstExported)
            throw new ScriptException("No script bindings are loaded. Load the assembly that contains them first");
        var bound = new bool[ScriptCatalog.Count];
        for (var kind = ScriptCatalog.FirstExported; kind < bound.Length; kind++)
            BindAfterAncestors(kind, bound);
    }

    /// <summary>
    /// Creates a global table with the current values of a class's static fields. For long lists of constants this is faster than a binding, which
    /// needs a call for each access.
    /// </summary>
    public void AddConstants(Type holder)
    {
        Run($"{holder.Name} = {{}}");
        using var table = Table(holder.Name)!;
        foreach (var field in holder.GetFields(BindingFlags.Public | BindingFlags.Static))
            table.Set(field.Name, field.GetValue(null));
    }

    /// <summary>Sets up what scripts need besides the language itself: <c>require</c>, tasks and a few helper functions.</summary>
    public void Start() => RunEmbedded("Start.lua");

    /// <summary>
    /// Adds the modules "socket.core" and "mime.core". They give scripts access to the network, so use them only for a debugger during development.
    /// </summary>
    public void OpenSockets() => Check(Native.gate_open_sockets(gate));

    /// <summary>Loads the definitions of the game's messages, a standard FileDescriptorSet, into the module "protocol".</summary>
    public void LoadMessages(ReadOnlySpan<byte> descriptors)
    {
        Begin("package.loaded.protocol.load");
        PushBytes(descriptors);
        Call(0);
        End();
    }

    public void Dispose()
    {
        if (gate == null)
            return;
        closing = frames.Count > 0;
        if (closing)
            return;
        lock (StatesGate) states[id] = null;
        Native.gate_close(gate);
        gate = null;
        current = 0;
        objects.Clear();
    }

    /// <summary>Releases references that scripts or the game no longer use. Call this once per frame.</summary>
    public void Drain()
    {
        if (!IsOpen)
            return;
        while (released.TryDequeue(out var reference))
            Native.gate_release(gate->State, reference);
        CollectAhead();
        int* handles;
        var count = Native.gate_take_dropped(gate, &handles);
        for (var i = 0; i < count; i++)
            objects.Drop(handles[i]);
    }

    /// <summary>Runs a full garbage collection.</summary>
    public void CollectAll()
    {
        const int collect = 2;
        Drain();
        Native.lua_gc(Open(), collect, 0);
        Drain();
    }

    /// <summary>Gets the memory used by scripts, in bytes.</summary>
    public long MemoryUsed
    {
        get
        {
            const int kilobytes = 3, rest = 4;
            return Native.lua_gc(Open(), kilobytes, 0) * 1024L + Native.lua_gc(Open(), rest, 0);
        }
    }

    nint Open()
    {
        ObjectDisposedException.ThrowIf(!IsOpen, this);
        return current;
    }

    void BindAfterAncestors(int kind, bool[] bound)
    {
        if (bound[kind])
            return;
        bound[kind] = true;
        ref readonly var entry = ref ScriptCatalog.At(kind);
        var ancestor = entry.Call == null ? ScriptCatalog.Object : ScriptCatalog.AncestorOf(entry.Type);
        if (ancestor >= ScriptCatalog.FirstExported)
            BindAfterAncestors(ancestor, bound);
        Bind(kind, ancestor);
    }

    void Bind(int kind, int ancestor)
    {
        ref readonly var entry = ref ScriptCatalog.At(kind);
        var text = new Native.ClassText { Kind = kind, Base = ancestor, Name = entry.Name, Members = entry.Members, Length = entry.Length };
        if (Native.gate_bind(gate, &text, entry.Call == null ? 1 : 0) != 0)
            throw new ScriptException($"Cannot bind {Marshal.PtrToStringUTF8((nint)entry.Name)}: {TakeText()}");
    }

    void RunEmbedded(string name, bool shape = false)
    {
        using var stream = typeof(ScriptState).Assembly.GetManifestResourceStream(name)!;
        var text = new byte[stream.Length];
        stream.ReadExactly(text);
        BeginChunk(text, name);
        Call(shape ? 1 : 0);
        if (shape)
            Native.gate_set_shape(gate);
        End();
    }

    void Check(int result)
    {
        if (result != 0)
            throw new ScriptException(TakeText());
    }

    string TakeText()
    {
        var text = Text(current, -1) ?? "unknown error";
        Native.lua_settop(current, -2);
        return text;
    }

    internal static string? Text(nint state, int index)
    {
        nuint length;
        var text = Native.lua_tolstring(state, index, &length);
        return text == null ? null : Encoding.UTF8.GetString(text, checked((int)length));
    }

    /// <summary>Calls a bound member. All calls from scripts to the game go through this method.</summary>
    [UnmanagedCallersOnly]
    static int Dispatch(nint thread, int id, int member)
    {
        var state = states[id]!;
        var caller = state.current;
        var openCalls = state.frames.Count;
        state.current = thread;
        try
        {
            var call = new ScriptCall(state, thread);
            return ScriptCatalog.At(member >> ScriptCatalog.MemberBits).Call(call, member & ((1 << ScriptCatalog.MemberBits) - 1));
        }
        catch (Exception exception)
        {
            state.frames.Cut(openCalls);
            state.HandOver(exception);
            return -1;
        }
        finally
        {
            state.current = caller;
        }
    }
}

/// <summary>The types of messages that a state logs.</summary>
public enum ScriptLog { Print, Missing }

/// <summary>Resumes waiting script tasks.</summary>
public interface IScriptHost
{
    /// <summary>Calls <paramref name="resume"/> when the wait is over.</summary>
    void Wait(ScriptWait wait, Action resume);
}

/// <summary>What a script task waits for: the next frame, a number of seconds of game time, the end of the frame, or a game operation.</summary>
[SuppressMessage("Design", "CA1815")]
public readonly record struct ScriptWait(ScriptWaitKind Kind, float Seconds, object? Operation);

public enum ScriptWaitKind { Frame, Seconds, FrameEnd, Operation }
