using System.Collections;
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// All types that scripts can use, shared by all states. Generated code adds them when its assembly is loaded, and <see cref="ScriptState.Register"/>
/// binds them in a state.
/// </summary>
public static unsafe class ScriptCatalog
{
    internal const int Object = 1, Long = 2, ULong = 3, List = 4, Dictionary = 5, Delegate = 6, Host = 7, FirstExported = 8;

    /// <summary>The number of low bits that hold the member's index. The bits above hold the class. native/gate.c builds these values.</summary>
    internal const int MemberBits = 12;

    static readonly Lock Gate = new();
    static readonly Dictionary<Type, int> Exported = [];
    static readonly ConcurrentDictionary<Type, int> Nearest = [];
    static readonly ConcurrentDictionary<Type, Func<ScriptFunction, Delegate>> Delegates = [];
    static Entry[] entries = new Entry[64];
    static int count = FirstExported;

    internal struct Entry
    {
        public Type Type;
        public byte* Name, Members;
        public int Length;

        /// <summary>Calls the member with the given index. Null for enumerations and constants.</summary>
        public delegate*<in ScriptCall, int, int> Call;

        /// <summary>Creates an object from a value in the script's memory. Null for classes.</summary>
        public delegate*<void*, object> Box;

        /// <summary>Copies a boxed structure to the script.</summary>
        public delegate*<ScriptState, nint, object, void> Unbox;
    }

    static ScriptCatalog()
    {
        entries[Long] = new Entry { Type = typeof(long), Box = &BoxValue<long> };
        entries[ULong] = new Entry { Type = typeof(ulong), Box = &BoxValue<ulong> };
        ScriptBuiltins.Add(entries);
    }

    /// <summary>Adds a class, or a structure that contains references. Both strings must be UTF-8 literals (<c>"..."u8</c>).</summary>
    public static void AddClass(Type type, ReadOnlySpan<byte> name, ReadOnlySpan<byte> members, delegate*<in ScriptCall, int, int> call) =>
        Add(MakeEntry(type, name, members, call));

    /// <summary>Adds a structure that scripts store by value, without a game object.</summary>
    public static void AddStruct<T>(ReadOnlySpan<byte> name, ReadOnlySpan<byte> members, delegate*<in ScriptCall, int, int> call)
        where T : unmanaged
    {
        var entry = MakeEntry(typeof(T), name, members, call);
        entry.Box = &BoxValue<T>;
        entry.Unbox = &PushBoxed<T>;
        ValueKind<T>.Kind = Add(entry);
    }

    /// <summary>Adds an enumeration, or the constants of a class. Each value has the form "name=number" and ends with a zero byte.</summary>
    public static void AddNumbers(Type type, ReadOnlySpan<byte> name, ReadOnlySpan<byte> numbers) =>
        Add(MakeEntry(type, name, numbers, null), numbersOnly: true);

    /// <summary>Allows script functions to be passed as delegates of this type.</summary>
    public static void AddDelegate<T>(Func<ScriptFunction, T> make) where T : Delegate => Delegates[typeof(T)] = make;

    internal static int Count => count;

    internal static ref readonly Entry At(int kind) => ref entries[kind];

    internal static delegate*<ScriptState, nint, object, void> StructPusher(Type type) =>
        KindOf(type) is var kind && entries[kind].Type == type ? entries[kind].Unbox : null;

    internal static Func<ScriptFunction, Delegate>? DelegateMaker(Type type) => Delegates.GetValueOrDefault(type);

    /// <summary>
    /// Returns the number of the class that provides the members of an object of this type. This is the type itself, its nearest exported base class,
    /// or a built-in class such as the one for lists.
    /// </summary>
    internal static int KindOf(Type type) => Nearest.TryGetValue(type, out var kind) ? kind : Nearest[type] = FindNearest(type);

    /// <summary>Returns the class that a bound class inherits from.</summary>
    internal static int AncestorOf(Type type) => FindNearest(type, type.BaseType);

    static int FindNearest(Type type) => FindNearest(type, type);

    static int FindNearest(Type type, Type? from)
    {
        lock (Gate)
        {
            for (var at = from; at != null && at != typeof(object); at = at.BaseType)
                if (Exported.TryGetValue(at, out var kind))
                    return kind;
        }
        return typeof(IDictionary).IsAssignableFrom(type) ? Dictionary
            : typeof(IList).IsAssignableFrom(type) ? List
            : typeof(Delegate).IsAssignableFrom(type) ? Delegate
            : Object;
    }

    internal static Entry MakeEntry(Type type, ReadOnlySpan<byte> name, ReadOnlySpan<byte> members, delegate*<in ScriptCall, int, int> call) => new()
    {
        Type = type,
        // UTF-8 literals are part of the assembly's image, so their address never changes.
        Name = (byte*)Unsafe.AsPointer(ref MemoryMarshal.GetReference(name)),
        Members = (byte*)Unsafe.AsPointer(ref MemoryMarshal.GetReference(members)),
        Length = members.Length,
        Call = call,
    };

    static int Add(in Entry entry, bool numbersOnly = false)
    {
        lock (Gate)
        {
            if (count == entries.Length)
                Array.Resize(ref entries, count * 2);
            entries[count] = entry;
            if (!numbersOnly)
            {
                Exported[entry.Type] = count;
                Nearest.Clear();
            }
            return count++;
        }
    }

    static void PushBoxed<T>(ScriptState state, nint thread, object value) where T : unmanaged =>
        state.PushValue(thread, ValueKind<T>.Kind, (T)value);

    static object BoxValue<T>(void* value) where T : unmanaged => Unsafe.ReadUnaligned<T>(value);

    /// <summary>The number of a structure that is passed by value, or 0 for all other types.</summary>
    internal static class ValueKind<T>
    {
        public static int Kind;
    }
}
