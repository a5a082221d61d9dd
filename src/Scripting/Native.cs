/*
 * Declares the native script library's entry points and the structures shared with it, so that
 * managed code can work on an interpreter's stack directly. Short calls skip the GC transition,
 * while calls that can run scripts or take longer keep it. Control returns to managed code through
 * the function pointer passed to gate_open. Signatures use only numbers and pointers because
 * runtime marshalling is disabled for the assembly, so text travels as byte pointers and flags as
 * int.
 */
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The script interpreter and the functions of native/gate.c. Only functions that cannot raise a script error may be called from here. Such an error
/// is a long jump, which ends the process if it crosses a managed frame.
/// </summary>
static unsafe class Native
{
    const string Library = "gamelua";

    public const int RegistryIndex = -10000;
    /// <summary>
    /// These must equal the results of lua_type. An index beyond the top of the stack gives -1, so
    /// ScriptCall.ReadOr catches both a missing argument and nil by testing for at most TypeNil.
    /// </summary>
    public const int TypeNil = 0, TypeBoolean = 1, TypeNumber = 3, TypeString = 4, TypeTable = 5, TypeFunction = 6, TypeUserdata = 7;

    // These functions are short and never call back into the game, so they can skip the runtime's GC transition.
    [DllImport(Library), SuppressGCTransition] public static extern int lua_gettop(nint state);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_settop(nint state, int index);
    /// <summary>
    /// Values above the index move down by one. ScriptCall.SkipObject relies on this: once the
    /// object at 1 is gone, the argument at 2 becomes number 1.
    /// </summary>
    [DllImport(Library), SuppressGCTransition] public static extern void lua_remove(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_type(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_toboolean(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern double lua_tonumber(nint state, int index);
    /// <summary>
    /// Converts a number to a string in place on the stack. The bytes belong to the interpreter, so
    /// copy them before the value is popped. They can contain zeros, so go by the length.
    /// </summary>
    [DllImport(Library), SuppressGCTransition] public static extern byte* lua_tolstring(nint state, int index, nuint* length);
    [DllImport(Library), SuppressGCTransition] public static extern nint lua_topointer(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern nuint lua_objlen(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnil(nint state);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnumber(nint state, double value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushboolean(nint state, int value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushlstring(nint state, byte* text, nuint length);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rawgeti(nint state, int index, int number);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rawget(nint state, int index);

    [DllImport(Library), SuppressGCTransition] public static extern int gate_begin(Gate* gate, nint state, int reference);
    [DllImport(Library), SuppressGCTransition] public static extern int gate_number(nint state, int index, double* number);
    [DllImport(Library), SuppressGCTransition] public static extern Box* gate_peek(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void gate_push_value(Gate* gate, nint state, int kind, void* value, int size);
    [DllImport(Library), SuppressGCTransition] public static extern int gate_push_object(Gate* gate, nint state, int kind, int handle);
    [DllImport(Library), SuppressGCTransition] public static extern int gate_take_dropped(Gate* gate, int** handles);
    [DllImport(Library), SuppressGCTransition] public static extern int gate_reference(nint state, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void gate_release(nint state, int reference);

    // These functions can run scripts, which can call the game, or take longer.
    [DllImport(Library)] public static extern int gate_room(nint state, int values);
    /// <summary>
    /// A script started here can call back into managed code, which is not allowed while the GC
    /// transition is skipped. A long run without the transition would also hold up garbage
    /// collection for the other threads.
    /// </summary>
    [DllImport(Library)] public static extern int gate_call(Gate* gate, nint state, int handler, int results);
    [DllImport(Library)] public static extern int gate_load(nint state, byte* text, nuint length, byte* name);
    [DllImport(Library)] public static extern int gate_bind(Gate* gate, ClassText* text, int numbers);
    [DllImport(Library)] public static extern void gate_set_shape(Gate* gate);
    [DllImport(Library)] public static extern void gate_set_budget(Gate* gate, int milliseconds, nuint memory);
    [DllImport(Library)] public static extern void gate_watch(Gate* gate);
    [DllImport(Library)] public static extern int gate_open_sockets(Gate* gate);
    /// <summary>
    /// A function pointer needs no delegate that must be kept alive, but its target has to be a
    /// static method marked UnmanagedCallersOnly, and no exception may leave that method.
    /// </summary>
    [DllImport(Library)] public static extern Gate* gate_open(int id, delegate* unmanaged<nint, int, int, int> dispatch);
    [DllImport(Library)] public static extern void gate_close(Gate* gate);
    [DllImport(Library)] public static extern int lua_gc(nint state, int what, int data);

    /// <summary>The first fields of the Gate structure in native/gate.h. The other fields are only used by native code.</summary>
    [StructLayout(LayoutKind.Sequential)]
    public struct Gate
    {
        /// <summary>
        /// Order and sizes must match the native header. Use a Gate only through its pointer,
        /// because a copy by value would lose the fields that are not declared here.
        /// </summary>
        public nint State;
        public int Id, Depth;
        public int Objects, Classes, OnError, Find, Read, Write;
    }

    [StructLayout(LayoutKind.Sequential)]
    public struct Box
    {
        public ulong Seal;
        public int Kind, Handle;
    }

    [StructLayout(LayoutKind.Sequential)]
    public struct ClassText
    {
        public int Kind, Base;
        /// <summary>
        /// In C#, unlike in C, the asterisk makes both fields pointers.
        /// </summary>
        public byte* Name, Members;
        public int Length;
    }
}
