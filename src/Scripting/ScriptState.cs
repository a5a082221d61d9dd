using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;

namespace Scripting;

/// <summary>
/// One interpreter with everything that scripts hold of the game. All of it belongs to one thread at a time;
/// <see cref="Register"/> may run on a worker as long as nothing else touches the state.
/// </summary>
public sealed unsafe partial class ScriptState : IDisposable
{
    static readonly Lock StatesGate = new();
    static ScriptState?[] states = new ScriptState?[4];

    readonly int id;
    Native.Gate* gate;

    /// <summary>The interpreter's thread that runs now: a script may call the game from any of its coroutines.</summary>
    nint current;

    /// <summary>
    /// Gives the bytes of a script by the name that <c>require</c> or <see cref="RunFile"/> was given, unchanged; null when there is none.
    /// </summary>
    public Func<string, byte[]?> Loader { get; set; } = _ => null;

    /// <summary>Runs the waits of script tasks.</summary>
    public IScriptHost? Host { get; set; }

    /// <summary>Hears what scripts print, and look-ups that found nothing.</summary>
    public Action<ScriptLog, string> Log { get; set; } = (_, _) => { };

    /// <summary>Whether an object still counts as one; scripts get nil for the others.</summary>
    public static Func<object, bool> Alive { get; set; } = _ => true;

    /// <summary>Only the thread that opened the state may run scripts; any other would damage the interpreter's memory.</summary>
    readonly int owner = Environment.CurrentManagedThreadId;

    /// <summary>Disposed of below a running script: the interpreter goes with the outermost call.</summary>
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
            throw new ScriptException("the interpreter can't be opened: no memory");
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
            throw new ScriptException("the script library is missing: src/Scripting/native/build.sh makes it");
        }
    }

    /// <summary>Binds every type of the catalogue.</summary>
    public void Register()
    {
        if (ScriptCatalog.Count == ScriptCatalog.FirstExported)
            throw new ScriptException("no bindings are loaded: whoever starts the program loads them first");
        var bound = new bool[ScriptCatalog.Count];
        for (var kind = ScriptCatalog.FirstExported; kind < bound.Length; kind++)
            BindAfterAncestors(kind, bound);
    }

    /// <summary>
    /// Gives scripts a table with the present values of a class's static fields: for long lists of constants, where a binding would
    /// cost a call at every look.
    /// </summary>
    public void AddConstants(Type holder)
    {
        Run($"{holder.Name} = {{}}");
        using var table = Table(holder.Name)!;
        foreach (var field in holder.GetFields(BindingFlags.Public | BindingFlags.Static))
            table.Set(field.Name, field.GetValue(null));
    }

    /// <summary>Opens what scripts need beyond the language: <c>require</c> through the loader, tasks, small helpers.</summary>
    public void Start() => RunEmbedded("Start.lua");

    /// <summary>Opens the modules "socket.core" and "mime.core". Only for a developer's debugger: they reach the network.</summary>
    public void OpenSockets() => Check(Native.gate_open_sockets(gate));

    /// <summary>Teaches the module "protocol" the game's messages, from a standard FileDescriptorSet.</summary>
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

    /// <summary>Frees what scripts and game have let go of. Call it once a frame.</summary>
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

    /// <summary>A full collection of the scripts' memory.</summary>
    public void CollectAll()
    {
        const int collect = 2;
        Drain();
        Native.lua_gc(Open(), collect, 0);
        Drain();
    }

    /// <summary>The scripts' memory in bytes.</summary>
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
            throw new ScriptException($"{Marshal.PtrToStringUTF8((nint)entry.Name)} can't be bound: {TakeText()}");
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

    /// <summary>Every member of every bound class is entered here.</summary>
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

/// <summary>Sorts of lines that a state has for the log.</summary>
public enum ScriptLog { Print, Missing }

/// <summary>Runs the waits that script tasks ask for.</summary>
public interface IScriptHost
{
    /// <summary>Calls <paramref name="resume"/> once the wait is over.</summary>
    void Wait(ScriptWait wait, Action resume);
}

/// <summary>
/// A wait of a script task: for the next frame, for seconds of game time, for the end of the frame, or for an operation of the game.
/// </summary>
[SuppressMessage("Design", "CA1815")]
public readonly record struct ScriptWait(ScriptWaitKind Kind, float Seconds, object? Operation);

public enum ScriptWaitKind { Frame, Seconds, FrameEnd, Operation }
