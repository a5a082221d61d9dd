using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Text.Json;

namespace Benchmarks;

/// <summary>Measures the figures of one group.</summary>
public interface IBenchmark
{
    string Group { get; }
    void Run(Figures figures);
}

/// <summary>What a figure should reach. Aims stand in aims.json by group and name.</summary>
public sealed record Aim(double? AtLeast, double? AtMost)
{
    public bool IsMet(double value) => !(value < AtLeast) && !(value > AtMost);

    public override string ToString() =>
        AtLeast is { } least ? $"at least {Figures.Text(least)}" : $"at most {Figures.Text(AtMost ?? 0)}";
}

public sealed class Aims(Dictionary<string, Dictionary<string, Aim>> byGroup)
{
    public static Aims Read(string path) => new(JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, Aim>>>(
        File.ReadAllText(path), JsonSerializerOptions.Web) ?? []);

    readonly HashSet<(string Group, string Name)> found = [];

    public Aim? Find(string group, string name)
    {
        found.Add((group, name));
        return byGroup.GetValueOrDefault(group)?.GetValueOrDefault(name);
    }

    /// <summary>The figures of a group that have an aim, but weren't measured.</summary>
    public IEnumerable<string> Missed(string group) => byGroup.GetValueOrDefault(group, []).Keys.Where(name => !found.Contains((group, name)));
}

/// <summary>Prints figures, each on a line beside its aim, and helps to measure them.</summary>
public sealed class Figures(string group, Aims aims)
{
    /// <summary>A figure without an aim is there for comparison.</summary>
    public void Report(string name, double value, string unit)
    {
        var aim = aims.Find(group, name);
        var verdict = aim == null ? "" : aim.IsMet(value) ? "ok" : "short";
        Console.WriteLine($"{group,-8} {name,-52} {Text(value),12} {unit,-8} {aim?.ToString() ?? "-",-20} {verdict}".TrimEnd());
    }

    /// <summary>
    /// Runs something until the compiler has hardly anything left to improve in it, as in a game that is played for a while: what is called often
    /// it compiles anew, aside and after a pause, and once more when it has seen how that is used. All but first times is measured after this.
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
                // The compiler needs its time, while a world without rests would grow old.
                Thread.Sleep(rest);
            }
            var now = JitInfo.GetCompiledMethodCount();
            isSettled = (now - compiled) * 100 <= compiled - before;
            compiled = now;
        }
    }

    /// <summary>The least that some rounds say, since other work on the machine only ever adds time.</summary>
    public static double Best(Func<double> round, int rounds = 10)
    {
        Settle(() => round());
        return Enumerable.Range(0, rounds).Min(_ => round());
    }

    /// <summary>Milliseconds that one run takes, at its best.</summary>
    public static double Milliseconds(Action run, int rounds = 10) => Best(() => Once(run), rounds);

    /// <summary>Milliseconds that a run takes as it comes: for first times, and for rounds with more in them than what is measured.</summary>
    public static double Once(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Since(start);
    }

    static double Since(long start) => Stopwatch.GetElapsedTime(start).TotalMilliseconds;

    /// <summary>Managed bytes that one run allocates on this thread, after a first run that fills caches.</summary>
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
