using System.Diagnostics;
using System.Reflection;
using Benchmarks;

const string alone = "BENCHMARKS_ALONE";

GameNames.Register();

// Every class that implements IBenchmark is found automatically. To add a group, write such a class and add its targets to targets.json.
var benchmarks = Assembly.GetExecutingAssembly().GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBenchmark)))
    .Select(type => (IBenchmark)Activator.CreateInstance(type)!)
    .OrderBy(benchmark => benchmark.Group, StringComparer.Ordinal)
    .ToList();

var unknown = args.Except(benchmarks.Select(benchmark => benchmark.Group)).ToList();
if (unknown.Count > 0)
{
    Console.Error.WriteLine($"Unknown benchmark group: {string.Join(", ", unknown)}. Available groups: " +
        string.Join(", ", benchmarks.Select(benchmark => benchmark.Group).Distinct()));
    return 2;
}

var wanted = benchmarks.Where(benchmark => args.Length == 0 || args.Contains(benchmark.Group)).ToList();
var groups = wanted.Select(benchmark => benchmark.Group).Distinct();
// Each group runs in its own process. Otherwise the memory use and compiled code of earlier groups would affect its results. For the same reason, the
// content is packed first.
if (Environment.GetEnvironmentVariable(alone) is null)
{
    _ = PackedContent.Folder;
    foreach (var group in groups)
    {
        var own = new ProcessStartInfo(Environment.ProcessPath!, [Assembly.GetExecutingAssembly().Location, group]) { Environment = { [alone] = "1" } };
        using var process = Process.Start(own)!;
        process.WaitForExit();
        if (process.ExitCode != 0) return process.ExitCode;
    }
    return 0;
}

Play.SavesPower = false;
var targets = Targets.Read(Path.Combine(AppContext.BaseDirectory, "targets.json"));
foreach (var benchmark in wanted) benchmark.Run(new Results(benchmark.Group, targets));
foreach (var group in groups)
    foreach (var name in targets.Unmeasured(group)) Console.WriteLine($"{group,-9} {name,-52} is in targets.json but was not measured");
return 0;
