using System.Diagnostics;
using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

/// <summary>
/// A test framework that can distribute the tests of an assembly over several processes. Each process takes the next method that no other process has
/// taken. The methods that took longest in the last run come first. The processes share the folder in TESTS_SHARED. Its file "count" contains the
/// number of methods. The folder "taken" must be deleted before the start, and "times" must be kept. If TESTS_SHARED is not set, one process runs all
/// tests.
/// </summary>
public sealed class SharedTests(IMessageSink log) : XunitTestFramework(log)
{
    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assembly) => new Executor(assembly, SourceInformationProvider, DiagnosticMessageSink);

    sealed class Executor(AssemblyName assembly, ISourceInformationProvider sources, IMessageSink log) : XunitTestFrameworkExecutor(assembly, sources, log)
    {
        protected override async void RunTestCases(IEnumerable<IXunitTestCase> cases, IMessageSink results, ITestFrameworkExecutionOptions options)
        {
            using var runner = Environment.GetEnvironmentVariable("TESTS_SHARED") is { Length: > 0 } folder
                ? new Runner(folder, TestAssembly, cases, DiagnosticMessageSink, results, options)
                : new XunitTestAssemblyRunner(TestAssembly, cases, DiagnosticMessageSink, results, options);
            await runner.RunAsync();
        }
    }

    sealed class Runner(string folder, ITestAssembly assembly, IEnumerable<IXunitTestCase> cases, IMessageSink log, IMessageSink results, ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, cases, log, results, options)
    {
        readonly string taken = Directory.CreateDirectory(folder + "/taken").FullName, times = Directory.CreateDirectory(folder + "/times").FullName;

        protected override async Task<RunSummary> RunTestCollectionsAsync(IMessageBus bus, CancellationTokenSource stop)
        {
            var summary = new RunSummary();
            var methods = TestCases.GroupBy(static c => $"{c.TestMethod.TestClass.Class.Name}.{c.TestMethod.Method.Name}").OrderByDescending(LastTime).ToList();
            if (!File.Exists(folder + "/count")) File.WriteAllText(folder + "/count", $"{methods.Count}");
            foreach (var method in methods)
            {
                if (stop.IsCancellationRequested) break;
                if (!Take(method.Key)) continue;
                var start = Stopwatch.GetTimestamp();
                summary.Aggregate(await RunTestCollectionAsync(bus, method.First().TestMethod.TestClass.TestCollection, method, stop));
                File.WriteAllText($"{times}/{method.Key}", $"{Stopwatch.GetElapsedTime(start).TotalMilliseconds:0}");
            }
            return summary;
        }

        /// <summary>
        /// Returns the duration of the last run in milliseconds, or the maximum value for new tests. They start first, because they might take a long
        /// time.
        /// </summary>
        int LastTime(IGrouping<string, IXunitTestCase> method) =>
            File.Exists($"{times}/{method.Key}") && int.TryParse(File.ReadAllText($"{times}/{method.Key}"), out var time) ? time : int.MaxValue;

        bool Take(string method)
        {
            var file = $"{taken}/{method}";
            try
            {
                File.Open(file, FileMode.CreateNew).Dispose();
                return true;
            }
            catch (IOException) when (File.Exists(file))
            {
                return false;
            }
        }
    }
}
