/// <summary>What an act leaves to the garbage collector.</summary>
static class Litter
{
    /// <summary>In bytes. The runtime makes something of its own whenever it compiles a method anew, so the cleanest of a few times counts.</summary>
    public static long Of(Action act)
    {
        var least = long.MaxValue;
        for (var time = 0; time < 5 && least > 0; time++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            act();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
