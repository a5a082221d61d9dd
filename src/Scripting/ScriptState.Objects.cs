using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Manages references between scripts and the game.</summary>
public sealed unsafe partial class ScriptState
{
    readonly ObjectTable objects = new();
    readonly ConcurrentQueue<int> released = new();

    /// <summary>
    /// The script functions that the game references, by address. When a script removes a callback, it must get the same instance that was added.
    /// </summary>
    readonly Dictionary<nint, WeakReference<ScriptFunction>> functions = [];

    /// <summary>Gets the number of game objects that scripts reference.</summary>
    public int ObjectCount => objects.Count;

    /// <summary>The number of references to game objects that scripts have received since the last frame.</summary>
    int handedOver;

    internal void ReleaseLater(int reference) => released.Enqueue(reference);

    internal void PushObject(nint thread, object value)
    {
        var handle = objects.HandleOf(value);
        if (Native.gate_push_object(gate, thread, ScriptCatalog.KindOf(value.GetType()), handle) != 0)
        {
            objects.Keep(handle);
            handedOver++;
        }
    }

    /// <summary>
    /// Runs the scripts' garbage collector in small steps. A reference to a game object takes only a few bytes in a script but can keep a lot of game
    /// memory in use. The collector does not know about that memory, so each new reference is counted as one kilobyte.
    /// </summary>
    void CollectAhead()
    {
        const int step = 5, maxKilobytes = 600;
        if (handedOver > 0)
            Native.lua_gc(gate->State, step, Math.Min(handedOver, maxKilobytes));
        handedOver = 0;
    }

    internal void PushValue<T>(nint thread, int kind, T value) =>
        Native.gate_push_value(gate, thread, kind, Unsafe.AsPointer(ref value), Unsafe.SizeOf<T>());

    internal object ObjectAt(Native.Box* box)
    {
        if (box->Handle != 0)
            return objects[box->Handle];
        var makeObject = ScriptCatalog.At(box->Kind).Box;
        return makeObject != null ? makeObject(box + 1) : throw new ScriptException("the object no longer exists");
    }

    /// <summary>Returns the shared instance for a script function used as a callback. Do not dispose of it.</summary>
    internal ScriptFunction SharedFunction(nint thread, int index)
    {
        var address = Native.lua_topointer(thread, index);
        if (functions.TryGetValue(address, out var known) && known.TryGetTarget(out var function) && function.Alive)
            return function;
        if (functions.Count > 1000 && functions.Count > 4 * liveFunctions)
            ForgetDeadFunctions();
        function = new ScriptFunction(this, Native.gate_reference(thread, index));
        functions[address] = new WeakReference<ScriptFunction>(function);
        return function;
    }

    int liveFunctions;

    void ForgetDeadFunctions()
    {
        foreach ((var address, var known) in functions)
            if (!known.TryGetTarget(out var function) || !function.Alive)
                functions.Remove(address);
        liveFunctions = functions.Count;
    }

    /// <summary>
    /// The game objects that scripts reference, by handle. While a script references an object, it always gets the same userdata for that object. The
    /// garbage collector can free the userdata just as the game passes the object again, so each handle counts its userdata.
    /// </summary>
    sealed class ObjectTable
    {
        readonly Dictionary<object, int> handles = new(ReferenceEqualityComparer.Instance);
        readonly Stack<int> free = new();
        (object? value, int holders)[] slots = new (object?, int)[256];
        int used = 1;

        public int Count => handles.Count;

        public object this[int handle] => slots[handle].value!;

        public int HandleOf(object value)
        {
            if (handles.TryGetValue(value, out var handle))
                return handle;
            if (!free.TryPop(out handle))
            {
                if (used == slots.Length)
                    Array.Resize(ref slots, used * 2);
                handle = used++;
            }
            slots[handle] = (value, 0);
            handles.Add(value, handle);
            return handle;
        }

        public void Keep(int handle) => slots[handle].holders++;

        public void Drop(int handle)
        {
            ref var slot = ref slots[handle];
            if (--slot.holders > 0)
                return;
            handles.Remove(slot.value!);
            slot = default;
            free.Push(handle);
        }

        public void Clear()
        {
            handles.Clear();
            free.Clear();
            slots = new (object?, int)[256];
            used = 1;
        }
    }
}
