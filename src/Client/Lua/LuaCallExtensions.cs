/*
 * Each overload opens the function with Begin, pushes the arguments in parameter order and ends
 * with Finish, which makes the call. LuaManager runs its update functions this way in every frame
 * and fixed step. The generic parameters carry the arguments to Push without an object array.
 */
using Scripting;

/// <summary>Calls script functions without returning results or allocating memory.</summary>
public static class LuaCallExtensions
{
    /// <summary>Calls the function after its arguments have been pushed.</summary>
    public static void Finish(this ScriptFunction function)
    {
        // Zero asks for no results, so nothing is read before End. LuaManager.OnInitUnevenContent,
        // in contrast, passes 1 and reads its result between the two calls.
        function.Call(0);
        function.End();
    }

    public static void BetterCall(this ScriptFunction function)
    {
        function.Begin();
        function.Finish();
    }

    /// <summary>
    /// The explicit type argument selects the generic overload. Without it, the call would bind to
    /// this method again and recurse endlessly.
    /// </summary>
    public static void BetterCall(this ScriptFunction function, float value) => function.BetterCall<float>(value);

    public static void BetterCall(this ScriptFunction function, float first, float second) => function.BetterCall<float, float>(first, second);

    public static void BetterCall<T>(this ScriptFunction function, T value)
    {
        function.Begin();
        function.Push(value);
        function.Finish();
    }

    public static void BetterCall<T1, T2>(this ScriptFunction function, T1 first, T2 second)
    {
        function.Begin();
        function.Push(first);
        function.Push(second);
        function.Finish();
    }

    public static void BetterCall<T1, T2, T3>(this ScriptFunction function, T1 first, T2 second, T3 third)
    {
        function.Begin();
        function.Push(first);
        function.Push(second);
        function.Push(third);
        function.Finish();
    }

    public static void BetterCall<T1, T2, T3, T4>(this ScriptFunction function, T1 first, T2 second, T3 third, T4 fourth)
    {
        function.Begin();
        function.Push(first);
        function.Push(second);
        function.Push(third);
        function.Push(fourth);
        function.Finish();
    }
}
