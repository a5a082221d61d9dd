static class Allocations
{
    /// <summary>
    /// Returns the number of bytes that an action allocates. This is the minimum of up to five runs, because the runtime itself allocates when it
    /// compiles a method.
    /// </summary>
    public static long Of(Action act)
    {
        var min = long.MaxValue;
        for (var time = 0; time < 5 && min > 0; time++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            act();
            min = Math.Min(min, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return min;
    }
}
