using System.Reflection;
using Benchmarks;

GameNames.Register();

// Every class that implements IBenchmark is found here; a new group needs only a file of its own and its aims in aims.json.
var benchmarks = Assembly.GetExecutingAssembly().GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBenchmark)))
    .Select(type => (IBenchmark)Activator.CreateInstance(type)!)
    .OrderBy(benchmark => benchmark.Group, StringComparer.Ordinal)
    .ToList();

var unknown = args.Except(benchmarks.Select(benchmark => benchmark.Group)).ToList();
if (unknown.Count > 0)
{
    Console.Error.WriteLine($"There is no group {string.Join(", ", unknown)}. Groups: " +
        string.Join(", ", benchmarks.Select(benchmark => benchmark.Group).Distinct()));
    return 2;
}

var aims = Aims.Read(Path.Combine(AppContext.BaseDirectory, "aims.json"));
var wanted = benchmarks.Where(benchmark => args.Length == 0 || args.Contains(benchmark.Group)).ToList();
foreach (var benchmark in wanted) benchmark.Run(new Figures(benchmark.Group, aims));
foreach (var group in wanted.Select(benchmark => benchmark.Group).Distinct())
    foreach (var name in aims.Missed(group)) Console.WriteLine($"{group,-8} {name,-52} has an aim in aims.json, but nothing measures it");
return 0;
