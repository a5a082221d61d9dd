/*
 * Moves values across a Lua stack in both directions. Push and Read choose a path by the static
 * type and leave the rest to PushAny and ReadAs, which work with runtime types; ReadAs in turn
 * falls back on ReadAny, which lets the Lua type decide. Suits tests an argument without
 * converting it, and Place gives access to a structure without copying it. Userdata is examined
 * through the box from gate_peek: with a handle other than 0 it stands for an object known to the
 * ScriptState, and with handle 0 the value itself follows the box in memory. A value that does not
 * fit ends in an exception from Unfit.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Scripting;

/// <summary>
/// Converts values between scripts and the game. Most numbers and enumerations become script numbers. <see cref="long"/> and <see cref="ulong"/>
/// become exact 64-bit values, exported structures are copied, and all other objects are passed as handles.
/// </summary>
static unsafe class ScriptValues
{
    public static void Push<T>(ScriptState state, nint thread, T value)
    {
        // The JIT resolves these type tests separately for each value type, so the casts through
        // object cost no allocation there. An unboxing cast needs the exact type, which is why
        // each type has its own branch.
        if (typeof(T) == typeof(int)) Native.lua_pushnumber(thread, (int)(object)value!);
        else if (typeof(T) == typeof(float)) Native.lua_pushnumber(thread, (float)(object)value!);
        else if (typeof(T) == typeof(double)) Native.lua_pushnumber(thread, (double)(object)value!);
        else if (typeof(T) == typeof(bool)) Native.lua_pushboolean(thread, (bool)(object)value! ? 1 : 0);
        else if (typeof(T) == typeof(byte)) Native.lua_pushnumber(thread, (byte)(object)value!);
        else if (typeof(T) == typeof(uint)) Native.lua_pushnumber(thread, (uint)(object)value!);
        else if (typeof(T) == typeof(long)) state.PushValue(thread, ScriptCatalog.Long, value);
        else if (typeof(T) == typeof(ulong)) state.PushValue(thread, ScriptCatalog.ULong, value);
        else if (typeof(T).IsValueType && ScriptCatalog.ValueKind<T>.Kind != 0) state.PushValue(thread, ScriptCatalog.ValueKind<T>.Kind, value);
        else PushAny(state, thread, value);
    }

    public static void PushAny(ScriptState state, nint thread, object? value)
    {
        switch (value)
        {
            case null: Native.lua_pushnil(thread); break;
            case string text: PushText(thread, text); break;
            case bool flag: Native.lua_pushboolean(thread, flag ? 1 : 0); break;
            // A double holds whole numbers exactly only up to 2^53. As a script number,
            // 9007199254740993 would arrive as 9007199254740992.
            case long whole: state.PushValue(thread, ScriptCatalog.Long, whole); break;
            case ulong whole: state.PushValue(thread, ScriptCatalog.ULong, whole); break;
            case Enum or int or float or double or byte or sbyte or short or ushort or uint or char or decimal:
                Native.lua_pushnumber(thread, value is char letter ? letter : Convert.ToDouble(value));
                break;
            // Scripts get their own table or function back from the registry, not a handle to its
            // wrapper. A released reference has to be rejected first, because its registry slot no
            // longer belongs to it.
            case ScriptReference reference:
                ObjectDisposedException.ThrowIf(!reference.Alive, reference);
                Native.lua_rawgeti(thread, Native.RegistryIndex, reference.Reference);
                break;
            // The pattern "is var" also matches null, so the second test is needed. A structure
            // without a pusher continues to the default case and is passed as a handle.
            case ValueType when ScriptCatalog.StructPusher(value.GetType()) is var push && push != null: push(state, thread, value); break;
            default:
                if (ScriptState.Alive(value)) state.PushObject(thread, value);
                else Native.lua_pushnil(thread);
                break;
        }
    }

    public static void PushBytes(nint thread, ReadOnlySpan<byte> bytes)
    {
        // The length is passed explicitly, so zero bytes within the data are kept. Lua copies the
        // bytes, so they only need to stay pinned during the call.
        fixed (byte* start = bytes)
            Native.lua_pushlstring(thread, start, (nuint)bytes.Length);
    }

    static void PushText(nint thread, string text)
    {
        const int small = 512;
        // This is the worst case, (length + 1) * 3 bytes. Up to 169 characters need at most 510
        // bytes and use the stack, while 170 could need 513 and use an array. Only the bytes
        // actually written are pushed.
        var most = Encoding.UTF8.GetMaxByteCount(text.Length);
        var bytes = most <= small ? stackalloc byte[small] : new byte[most];
        PushBytes(thread, bytes[..Encoding.UTF8.GetBytes(text, bytes)]);
    }

    public static T? Read<T>(ScriptState state, nint thread, int index)
    {
        if (typeof(T) == typeof(int)) return (T)(object)(int)Number(thread, index);
        if (typeof(T) == typeof(float)) return (T)(object)(float)Number(thread, index);
        if (typeof(T) == typeof(double)) return (T)(object)Number(thread, index);
        // Follows Lua's rule that only nil and false are false, so 0 and an empty string read as
        // true, and no type is rejected.
        if (typeof(T) == typeof(bool)) return (T)(object)(Native.lua_toboolean(thread, index) != 0);
        // The detour through long makes numbers outside the range wrap around predictably: -1
        // becomes 255 and 300 becomes 44.
        if (typeof(T) == typeof(byte)) return (T)(object)(byte)(long)Number(thread, index);
        if (typeof(T) == typeof(uint)) return (T)(object)(uint)(long)Number(thread, index);
        if (typeof(T) == typeof(long)) return (T)(object)Whole(thread, index);
        if (typeof(T) == typeof(ulong)) return (T)(object)(ulong)Whole(thread, index);
        if (typeof(T).IsValueType && ScriptCatalog.ValueKind<T>.Kind != 0)
            return Struct<T>(state, thread, index);
        if (typeof(T) == typeof(string))
            return (T?)(object?)TextAt(thread, index);
        // An object that already has the right type is returned at once. ReadAs handles everything
        // else, including nil and conversions from tables and functions.
        return ObjectAt(state, thread, index) is T known ? known : (T?)ReadAs(state, thread, index, typeof(T));
    }

    /// <summary>Returns a value converted to the given type.</summary>
    public static object? ReadAs(ScriptState state, nint thread, int index, Type type)
    {
        var wanted = Nullable.GetUnderlyingType(type) ?? type;
        var sort = Native.lua_type(thread, index);
        // Types below nil mean that there is no argument at all, which counts as nil. Only
        // reference types and nullable types accept it here. For a plain int, the code continues
        // and fails with "number expected, got nil".
        if (sort <= Native.TypeNil && (!type.IsValueType || wanted != type))
            return null;
        if (wanted.IsEnum)
            return Enum.ToObject(wanted, (long)Number(thread, index));
        if (wanted.IsPrimitive)
            return ReadPrimitive(thread, index, wanted);
        if (sort == Native.TypeFunction && typeof(Delegate).IsAssignableFrom(wanted))
            return ScriptCatalog.DelegateMaker(wanted) is { } make
                ? make(state.SharedFunction(thread, index))
                : throw new ScriptException($"a script function cannot be used as {wanted.Name}");
        // Must come before the test for byte[] below, which only handles strings. A table of
        // numbers can therefore also become a byte[].
        if (sort == Native.TypeTable && wanted.IsArray)
            return ReadArray(state, thread, index, wanted.GetElementType()!);
        // ReadArray has to be declared as returning Array. With object[], its elements would be
        // spread out as separate constructor arguments instead of being passed as one collection.
        if (sort == Native.TypeTable && IsList(wanted))
            return Activator.CreateInstance(wanted, ReadArray(state, thread, index, wanted.GetGenericArguments()[0]));
        if (wanted == typeof(string))
            return TextAt(thread, index);
        if (wanted == typeof(byte[]) && sort == Native.TypeString)
            return BytesAt(thread, index);
        if (wanted == typeof(Type) && sort == Native.TypeTable)
            return ClassAt(thread, index) ?? throw Unfit(thread, index, "bound class");
        var value = ReadAny(state, thread, index);
        // Null is not an instance of any type, so a value that ReadAny cannot represent is
        // rejected here too.
        return wanted.IsInstanceOfType(value) ? value : throw Unfit(thread, index, wanted.Name, value);
    }

    public static object? ReadAny(ScriptState state, nint thread, int index)
    {
        switch (Native.lua_type(thread, index))
        {
            case Native.TypeBoolean: return Native.lua_toboolean(thread, index) != 0;
            case Native.TypeNumber: return Native.lua_tonumber(thread, index);
            case Native.TypeString: return ScriptState.Text(thread, index);
            case Native.TypeTable: return new ScriptTable(state, Native.gate_reference(thread, index));
            case Native.TypeFunction: return new ScriptFunction(state, Native.gate_reference(thread, index));
            // Userdata without a box continues to the default case and reads as null.
            case Native.TypeUserdata when Native.gate_peek(thread, index) is var box && box != null: return state.ObjectAt(box);
            default: return null;
        }
    }

    /// <summary>Returns the game object at an index, or null if the value is stored in the script's memory.</summary>
    public static object? ObjectAt(ScriptState state, nint thread, int index) =>
        Native.gate_peek(thread, index) is var box && box != null && box->Handle != 0 ? state.ObjectAt(box) : null;

    /// <summary>Returns whether an argument can be converted to this type. Used to choose between overloads.</summary>
    public static bool Suits<T>(ScriptState state, nint thread, int index)
    {
        var sort = Native.lua_type(thread, index);
        // True for reference types and nullable types, whose default is null.
        if (sort <= Native.TypeNil)
            return default(T) == null;
        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        var box = sort == Native.TypeUserdata ? Native.gate_peek(thread, index) : null;
        var whole = box != null && box->Kind is ScriptCatalog.Long or ScriptCatalog.ULong;
        if (type == typeof(object)) return true;
        // From here on, the tests are stricter than the conversions. Read turns anything into a
        // bool and numbers into strings, but accepting that here would make overloads for bool,
        // string and int indistinguishable.
        if (type == typeof(bool)) return sort == Native.TypeBoolean;
        if (type == typeof(string)) return sort == Native.TypeString;
        if (type == typeof(long) || type == typeof(ulong)) return whole || sort == Native.TypeNumber;
        if (type == typeof(float) || type == typeof(double)) return sort == Native.TypeNumber;
        if (type.IsPrimitive || type.IsEnum)
            return sort == Native.TypeNumber && Native.lua_tonumber(thread, index) is var number && Math.Truncate(number) == number;
        // For arrays and lists, only the table itself is checked. An unsuitable element is not
        // noticed until ReadArray converts it.
        return sort switch
        {
            Native.TypeFunction => type == typeof(ScriptFunction) || typeof(Delegate).IsAssignableFrom(type),
            Native.TypeTable => type == typeof(ScriptTable) || type.IsArray || IsList(type) || (type == typeof(Type) && ClassAt(thread, index) != null),
            Native.TypeString => type == typeof(byte[]),
            Native.TypeUserdata => box != null && !whole && (box->Handle != 0
                ? type.IsInstanceOfType(state.ObjectAt(box))
                : type.IsAssignableFrom(ScriptCatalog.At(box->Kind).Type)),
            _ => false,
        };
    }

    /// <summary>Returns a reference to a structure in the script's memory, for methods that change it.</summary>
    public static ref T Place<T>(ScriptState state, nint thread, int index) where T : struct
    {
        var box = Native.gate_peek(thread, index);
        // Unbox refers to the inside of the boxed object, so changes reach the object that the
        // handle stands for. A normal cast would change a copy.
        if (box != null && box->Handle != 0 && state.ObjectAt(box) is T)
            return ref Unsafe.Unbox<T>(state.ObjectAt(box));
        if (box != null && box->Handle == 0 && box->Kind == ScriptCatalog.ValueKind<T>.Kind)
            return ref Unsafe.AsRef<T>(box + 1);
        throw Unfit(thread, index, typeof(T).Name);
    }

    static T Struct<T>(ScriptState state, nint thread, int index)
    {
        var box = Native.gate_peek(thread, index);
        // The kind must match exactly, because the bytes after the box are reinterpreted without
        // any further check. The read is unaligned because the box's size does not guarantee the
        // alignment that T needs.
        if (box != null && box->Handle == 0 && box->Kind == ScriptCatalog.ValueKind<T>.Kind)
            return Unsafe.ReadUnaligned<T>(box + 1);
        return box != null && box->Handle != 0 && state.ObjectAt(box) is T boxed ? boxed : throw Unfit(thread, index, typeof(T).Name);
    }

    public static double Number(nint thread, int index)
    {
        double number;
        // Throws instead of returning 0, which is what lua_tonumber would do for a value that is
        // not a number.
        return Native.gate_number(thread, index, &number) != 0 ? number : throw Unfit(thread, index, "number");
    }

    static long Whole(nint thread, int index)
    {
        var box = Native.gate_peek(thread, index);
        // Both 64-bit kinds are read as the same eight bytes. The largest ulong appears as -1
        // here, and the caller's cast to ulong restores it.
        return box != null && box->Kind is ScriptCatalog.Long or ScriptCatalog.ULong ? *(long*)(box + 1) : (long)Number(thread, index);
    }

    static object ReadPrimitive(nint thread, int index, Type type)
    {
        if (type == typeof(bool)) return Native.lua_toboolean(thread, index) != 0;
        if (type == typeof(float)) return (float)Number(thread, index);
        if (type == typeof(double)) return Number(thread, index);
        var whole = Whole(thread, index);
        // The arms have no common type, because long and ulong do not convert to each other
        // implicitly. Each result is therefore boxed as its own type. Without the ulong arm, all
        // of them would become boxed longs, which cannot be stored in an int[] or unboxed as an
        // int.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Byte => (byte)whole,
            TypeCode.SByte => (sbyte)whole,
            TypeCode.Int16 => (short)whole,
            TypeCode.UInt16 => (ushort)whole,
            TypeCode.Int32 => (int)whole,
            TypeCode.UInt32 => (uint)whole,
            TypeCode.UInt64 => (ulong)whole,
            TypeCode.Char => (char)whole,
            _ => whole,
        };
    }

    static string? TextAt(nint thread, int index)
    {
        switch (Native.lua_type(thread, index))
        {
            case <= Native.TypeNil: return null;
            case Native.TypeString: return ScriptState.Text(thread, index);
            // Formats the number here because lua_tolstring would change the value on the stack
            // into a string. The invariant culture keeps the decimal point on all systems.
            case Native.TypeNumber: return Native.lua_tonumber(thread, index).ToString("R", CultureInfo.InvariantCulture);
        }
        var box = Native.gate_peek(thread, index);
        return box != null && box->Kind == ScriptCatalog.Long ? (*(long*)(box + 1)).ToString(CultureInfo.InvariantCulture)
            : throw Unfit(thread, index, "string");
    }

    internal static byte[] BytesAt(nint thread, int index)
    {
        nuint length;
        var text = Native.lua_tolstring(thread, index, &length);
        // Copies the bytes, since Lua owns the memory and may free it once the string is no longer
        // in use. A length beyond the range of int throws an OverflowException.
        return new ReadOnlySpan<byte>(text, checked((int)length)).ToArray();
    }

    /// <summary>
    /// Matches List&lt;T&gt; itself, but not its interfaces or derived classes.
    /// </summary>
    static bool IsList(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    static Array ReadArray(ScriptState state, nint thread, int index, Type element)
    {
        var length = (int)Native.lua_objlen(thread, index);
        var array = Array.CreateInstance(element, length);
        for (var i = 0; i < length; i++)
        {
            Native.lua_rawgeti(thread, index, i + 1);
            // Uses the absolute index of the element rather than -1, because reading nested tables
            // pushes further values, after which -1 would mean something else.
            array.SetValue(ReadAs(state, thread, Native.lua_gettop(thread), element), i);
            // Removes the element, so that the stack does not grow with the length of the table.
            Native.lua_settop(thread, -2);
        }
        return array;
    }

    /// <summary>Returns the type of a class table, which stores the number of its class.</summary>
    internal static Type? ClassAt(nint thread, int index)
    {
        var key = "__kind"u8;
        PushBytes(thread, key);
        // The key is now on top of the stack, so the index must be absolute. A raw read ignores
        // metamethods, so only the table's own field counts.
        Native.lua_rawget(thread, index);
        var kind = (int)Native.lua_tonumber(thread, -1);
        Native.lua_settop(thread, -2);
        // A missing field reads as 0, which is not a class, so ordinary tables give null.
        return kind > 0 && kind < ScriptCatalog.Count ? ScriptCatalog.At(kind).Type : null;
    }

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can use it in throw
    /// expressions. If a converted value is given, the message names its .NET type, otherwise the
    /// Lua type.
    /// </summary>
    static ScriptException Unfit(nint thread, int index, string wanted, object? value = null)
    {
        var found = value != null ? value.GetType().Name : Native.lua_type(thread, index) switch
        {
            <= Native.TypeNil => "nil",
            Native.TypeBoolean => "boolean",
            Native.TypeNumber => "number",
            Native.TypeString => "string",
            Native.TypeTable => "table",
            Native.TypeFunction => "function",
            _ => "object",
        };
        return new ScriptException($"{wanted} expected, got {found}");
    }
}
