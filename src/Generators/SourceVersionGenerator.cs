using System.Linq;
using System.Security.Cryptography;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators;

/// <summary>
/// Adds a hash of its source code to each assembly so that cached results that depend on the code can be recognised as outdated. The hash does not
/// depend on the folder or on whether this is a debug or release build. It is returned by a method, because changing any other kind of member would
/// recompile all dependent assemblies.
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
