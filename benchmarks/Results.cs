using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Text.Json;

namespace Benchmarks;

/// <summary>Measures one group of results.</summary>
public interface IBenchmark
{
    string Group { get; }
    void Run(Results results);
}

/// <summary>The target for a result. Targets are defined in targets.json, by group and name.</summary>
public sealed record Target(double? AtLeast, double? AtMost)
{
    public bool IsMet(double value) => !(value < AtLeast) && !(value > AtMost);

    public override string ToString() =>
        AtLeast is { } least ? $"at least {Results.Text(least)}" : $"at most {Results.Text(AtMost ?? 0)}";
}

public sealed class Targets(Dictionary<string, Dictionary<string, Target>> byGroup)
{
    public static Targets Read(string path) => new(JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, Target>>>(
        File.ReadAllText(path), JsonSerializerOptions.Web) ?? []);

    readonly HashSet<(string Group, string Name)> found = [];

    public Target? Find(string group, string name)
    {
        found.Add((group, name));
        return byGroup.GetValueOrDefault(group)?.GetValueOrDefault(name);
    }

    /// <summary>Returns the results of a group that have a target but were not measured.</summary>
    public IEnumerable<string> Unmeasured(string group) => byGroup.GetValueOrDefault(group, []).Keys.Where(name => !found.Contains((group, name)));
}

/// <summary>Prints results with their targets, and provides methods for measuring.</summary>
public sealed class Results(string group, Targets targets)
{
    /// <summary>Prints a result. Results without a target are only for comparison.</summary>
    public void Report(string name, double value, string unit)
    {
        var target = targets.Find(group, name);
        var verdict = target == null ? "" : target.IsMet(value) ? "ok" : "missed";
        Console.WriteLine($"{group,-9} {name,-52} {Text(value),12} {unit,-8} {target?.ToString() ?? "-",-20} {verdict}".TrimEnd());
    }

    /// <summary>
    /// Runs an action until the JIT compiler has almost finished optimising it, as it would after a while of playing. The compiler recompiles
    /// frequently called methods in the background after a delay, and again once it has profiled them. Call this before measuring anything except
    /// first runs.
    /// </summary>
    public static void Settle(Action run)
    {
        const int often = 30, pause = 300, rest = 5, longest = 10_000;
        long start = Stopwatch.GetTimestamp(), compiled = JitInfo.GetCompiledMethodCount(), before = compiled;
        for (var isSettled = false; !isSettled && Since(start) < longest;)
        {
            var from = Stopwatch.GetTimestamp();
            for (var runs = 0; runs < often || Since(from) < pause; runs++)
            {
                run();
                // Leave time for the compiler instead of running the action more often, because every run changes the state of the world.
                Thread.Sleep(rest);
            }
            var now = JitInfo.GetCompiledMethodCount();
            isSettled = (now - compiled) * 100 <= compiled - before;
            compiled = now;
        }
    }

    /// <summary>Returns the minimum of several rounds, because other load on the machine can only make them slower.</summary>
    public static double Best(Func<double> round, int rounds = 10)
    {
        Settle(() => round());
        return Enumerable.Range(0, rounds).Min(_ => round());
    }

    /// <summary>Returns the time of the fastest run, in milliseconds.</summary>
    public static double Milliseconds(Action run, int rounds = 10) => Best(() => Once(run), rounds);

    /// <summary>Returns the time of a single run in milliseconds. Use this for first runs, and for rounds that are combined in another way.</summary>
    public static double Once(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Since(start);
    }

    static double Since(long start) => Stopwatch.GetElapsedTime(start).TotalMilliseconds;

    /// <summary>Returns the managed memory that a run allocates on this thread, in bytes. The first run is not counted, because it fills caches.</summary>
    public static long AllocatedBytes(Action run)
    {
        run();
        var before = GC.GetAllocatedBytesForCurrentThread();
        run();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    internal static string Text(double value) =>
        value.ToString(Math.Abs(value) >= 100 ? "N0" : "0.###", CultureInfo.InvariantCulture);
}
