using System.Diagnostics;
using System.Globalization;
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

    /// <summary>The figures of a group that have an aim, but weren't measured. A group without any measures in a process of its own, which tells.</summary>
    public IEnumerable<string> Missed(string group) =>
        found.Any(figure => figure.Group == group) ? byGroup.GetValueOrDefault(group, []).Keys.Where(name => !found.Contains((group, name))) : [];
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
    /// Milliseconds that one run takes: the best of several rounds, since other work on the machine only ever adds time.
    /// </summary>
    public static double Milliseconds(Action run, int rounds = 10)
    {
        var best = double.MaxValue;
        for (var round = 0; round < rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            run();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }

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
