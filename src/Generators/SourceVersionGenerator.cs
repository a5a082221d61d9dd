using System.Linq;
using System.Security.Cryptography;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators;

/// <summary>
/// Notes in each assembly what its sources were: the same in debug and release builds, and in every folder. Whoever keeps results of
/// some code sees by it whether they are stale. It stands in a method, since a change of anything else that an assembly declares compiles
/// all that stands on it.
/// </summary>
[Generator]
public sealed class SourceVersionGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var folder = context.AnalyzerConfigOptionsProvider.Select(static (options, _) => options.GlobalOptions.TryGetValue("build_property.ProjectDir", out var path) ? path : "");
        var code = context.CompilationProvider.Combine(folder).Select(static (from, stop) =>
            Join(from.Left.SyntaxTrees.Where(t => !IsWrittenByBuild(t.FilePath, from.Right)).Select(t => Sum(t.GetText(stop)))));
        var declarations = context.AdditionalTextsProvider.Select(static (f, stop) => f.GetText(stop) is { } text ? Sum(text) : "").Collect().Select(static (sums, _) => Join(sums));
        context.RegisterSourceOutput(code.Combine(declarations), static (output, version) =>
            output.AddSource("SourceVersion.g.cs", $"static class SourceVersion {{ static string Get() => \"{Join([version.Left, version.Right])}\"; }}\n"));
    }

    static bool IsWrittenByBuild(string path, string project) => path.StartsWith(project + "obj" + System.IO.Path.DirectorySeparatorChar, System.StringComparison.Ordinal);

    static string Sum(SourceText text) => string.Concat(text.GetChecksum().Select(static b => b.ToString("x2")));

    static string Join(System.Collections.Generic.IEnumerable<string> sums)
    {
        using var hash = SHA256.Create();
        return string.Concat(hash.ComputeHash(Encoding.ASCII.GetBytes(string.Join("|", sums.OrderBy(static s => s, System.StringComparer.Ordinal)))).Take(16).Select(static b => b.ToString("x2")));
    }
}
