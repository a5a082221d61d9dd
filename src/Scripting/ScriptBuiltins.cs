/*
 * Implements the built-in classes that scripts see and enters each in its fixed slot of the
 * catalog. A call arrives as a ScriptCall and a member number, which is the position of the
 * member's name in the class's zero-separated list. The handler converts the arguments to the
 * types that the target object expects, acts on it, and returns how many values it pushed for the
 * script. Waiting tasks take a second path: the host receives a callback that later resumes the
 * script function.
 */
using System.Collections;

namespace Scripting;

/// <summary>
/// The bindings that every state has without any exports: objects of types that are not exported, lists, dictionaries, delegates, and the functions
/// used by Start.lua.
/// </summary>
static unsafe class ScriptBuiltins
{
    /// <summary>
    /// Runs in the catalog's static constructor and writes straight into the slots below
    /// FirstExported. These types therefore never enter the catalog's map of exported types, and
    /// KindOf falls back to them only when no exported class or base class matches.
    /// </summary>
    public static void Add(ScriptCatalog.Entry[] entries)
    {
        entries[ScriptCatalog.Object] = ScriptCatalog.MakeEntry(typeof(object), "script.Object\0"u8, "mToString\0mGetType\0o__tostring\0"u8, &Object);
        // The order of the names fixes the numbers in the switch of List: gCount is 2, gLength 3
        // and o__len 11, which share one case. Inserting a name earlier shifts all later numbers.
        entries[ScriptCatalog.List] = ScriptCatalog.MakeEntry(typeof(IList), "script.List\0"u8,
            "mget_Item\0mset_Item\0gCount\0gLength\0mAdd\0mInsert\0mRemove\0mRemoveAt\0mClear\0mContains\0mIndexOf\0o__len\0"u8, &List);
        entries[ScriptCatalog.Dictionary] = ScriptCatalog.MakeEntry(typeof(IDictionary), "script.Dictionary\0"u8,
            "mget_Item\0mset_Item\0gCount\0mAdd\0mRemove\0mClear\0mContainsKey\0gKeys\0gValues\0"u8, &Dictionary);
        entries[ScriptCatalog.Delegate] = ScriptCatalog.MakeEntry(typeof(Delegate), "script.Delegate\0"u8, "o__call\0o__add\0o__sub\0"u8, &CallDelegate);
        entries[ScriptCatalog.Host] = ScriptCatalog.MakeEntry(typeof(ScriptState), "script.Host\0"u8, "mLoad\0mPrint\0mIsNil\0mTypeOf\0mWait\0"u8, &Host);
    }

    static int Object(in ScriptCall call, int member) => member switch
    {
        1 => call.Return(call.Self<object>().GetType()),
        _ => call.Return(call.Self<object>().ToString()),
    };

    static int List(in ScriptCall call, int member)
    {
        var list = call.Self<IList>();
        var element = ElementOf(list.GetType());
        switch (member)
        {
            // Argument 1 is the list, so the index is argument 2. It is passed on unchanged, so
            // scripts count from 0.
            case 0: return call.Return(list[call.Read<int>(2)]);
            case 1: list[call.Read<int>(2)] = call.ReadAs(3, element); return 0;
            case 2 or 3 or 11: return call.Return(list.Count);
            case 4: list.Add(call.ReadAs(2, element)); return 0;
            case 5: list.Insert(call.Read<int>(2), call.ReadAs(3, element)); return 0;
            case 6: list.Remove(call.ReadAs(2, element)); return 0;
            case 7: list.RemoveAt(call.Read<int>(2)); return 0;
            // Arrays also arrive here. For them this resets the elements and keeps the length,
            // while Add, Insert, Remove and RemoveAt throw a NotSupportedException.
            case 8: list.Clear(); return 0;
            case 9: return call.Return(list.Contains(call.ReadAs(2, element)));
            default: return call.Return(list.IndexOf(call.ReadAs(2, element)));
        }
    }

    static int Dictionary(in ScriptCall call, int member)
    {
        var dictionary = call.Self<IDictionary>();
        var types = dictionary.GetType().GetGenericArguments() is { Length: 2 } known ? known : [typeof(object), typeof(object)];
        switch (member)
        {
            // Through IDictionary, a missing key gives null instead of an exception.
            case 0: return call.Return(dictionary[call.ReadAs(2, types[0])!]);
            case 1: dictionary[call.ReadAs(2, types[0])!] = call.ReadAs(3, types[1]); return 0;
            case 2: return call.Return(dictionary.Count);
            case 3: dictionary.Add(call.ReadAs(2, types[0])!, call.ReadAs(3, types[1])); return 0;
            case 4: dictionary.Remove(call.ReadAs(2, types[0])!); return 0;
            case 5: dictionary.Clear(); return 0;
            case 6: return call.Return(dictionary.Contains(call.ReadAs(2, types[0])!));
            // The key and value collections of a Dictionary are not an IList, so scripts could not
            // index them. The copied array gets the members of List, and later changes to the
            // dictionary do not affect it.
            default: return call.Return(CopyOf(member == 7 ? dictionary.Keys : dictionary.Values));
        }
    }

    /// <summary>Calls a delegate, or adds or removes a callback, as in <c>x.OnClose = x.OnClose + Refresh</c>.</summary>
    static int CallDelegate(in ScriptCall call, int member)
    {
        var target = call.Self<Delegate>();
        if (member != 0)
        {
            // Combine and Remove need two delegates of the same type, so a script function is
            // converted to the target's type. Removing the last callback gives null.
            var other = (Delegate?)call.ReadAs(2, target.GetType());
            return call.Return(member == 1 ? Delegate.Combine(target, other) : Delegate.Remove(target, other));
        }
        var parameters = target.Method.GetParameters();
        // If the delegate has a bound first argument, its method has one more parameter than the delegate.
        var skip = parameters.Length - target.GetType().GetMethod("Invoke")!.GetParameters().Length;
        // For an Action<int> bound to the first argument of a static method Show(panel, id), the
        // method has 2 parameters and Invoke has 1. So skip is 1, and script argument 2 is
        // converted to the type of id.
        var args = new object?[parameters.Length - skip];
        for (var i = 0; i < args.Length; i++)
            args[i] = call.ReadAs(i + 2, parameters[i + skip].ParameterType);
        return call.Return(target.DynamicInvoke(args));
    }

    static int Host(in ScriptCall call, int member)
    {
        var state = call.State;
        switch (member)
        {
            case 0:
                if (state.Loader(call.Read<string>(1)) is not { } text)
                    return 0;
                call.PushBytes(text);
                return 1;
            case 1:
                state.Log(ScriptLog.Print, call.Read<string>(1));
                return 0;
            case 2:
                var value = call.Read<object>(1);
                return call.Return(value == null || !ScriptState.Alive(value));
            case 3:
                return call.Return(call.TypeAt(1));
            default:
                Wait(state, call);
                return 0;
        }
    }

    /// <summary>
    /// Lets a script task wait. This is not part of <see cref="Host"/>, because the closure would then be allocated on every call to that method.
    /// </summary>
    static void Wait(ScriptState state, in ScriptCall call)
    {
        var kind = (ScriptWaitKind)call.Read<int>(1);
        // The kind decides what argument 2 means: a duration, an operation, or nothing. The
        // function to resume is argument 3 in each case.
        var seconds = kind == ScriptWaitKind.Seconds ? call.Read<float>(2) : 0;
        var wait = new ScriptWait(kind, seconds, kind == ScriptWaitKind.Operation ? call.Read<object>(2) : null);
        var resume = call.Read<ScriptFunction>(3);
        (state.Host ?? throw new ScriptException("Tasks cannot wait here, because this script state has no host")).Wait(wait, () => Resume(resume));
    }

    /// <summary>
    /// The function is disposed after this single run, even if the task is no longer alive or the
    /// step throws.
    /// </summary>
    static void Resume(ScriptFunction step)
    {
        using (step)
        {
            if (!step.Alive)
                return;
            step.Begin();
            step.Call(0);
            step.End();
        }
    }

    /// <summary>
    /// Gives int for List&lt;int&gt;, string for string[], and object for a type without exactly
    /// one generic argument of its own, such as ArrayList.
    /// </summary>
    static Type ElementOf(Type list) =>
        list.IsArray ? list.GetElementType()! : list.GetGenericArguments() is [var element] ? element : typeof(object);

    static object[] CopyOf(ICollection items)
    {
        var copy = new object[items.Count];
        items.CopyTo(copy, 0);
        return copy;
    }
}
