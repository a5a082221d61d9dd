using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>What scripts hold of the game, and the game of scripts.</summary>
public sealed unsafe partial class ScriptState
{
    readonly ObjectTable objects = new();
    readonly ConcurrentQueue<int> released = new();

    /// <summary>
    /// Script functions that the game holds, by their address: a script that takes a callback away again must meet the same one.
    /// </summary>
    readonly Dictionary<nint, WeakReference<ScriptFunction>> functions = [];

    /// <summary>The number of objects that scripts hold.</summary>
    public int ObjectCount => objects.Count;

    /// <summary>Objects that scripts were given anew since the last frame.</summary>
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
    /// What scripts hold of an object takes them a few bytes, but may keep much of the game alive. Their collector doesn't see that, so it
    /// works ahead as if each one took a kilobyte.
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
        return makeObject != null ? makeObject(box + 1) : throw new ScriptException("the object was given up");
    }

    /// <summary>The function that callbacks are made of; nobody disposes of it.</summary>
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
    /// Objects by handle. A script sees the same userdata for the same object as long as it holds one; the collector may
    /// have taken one while the game already passes the object anew, so each handle counts its userdata.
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
