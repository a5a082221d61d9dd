using System.Linq;
using System.Security.Cryptography;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators;

/// <summary>
/// Notes in each assembly what its sources were: the same in debug and release builds, and in every folder. Whoever keeps results of
/// some code sees by it whether they are stale.
/// </summary>
[Generator]
public sealed class SourceVersionGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var code = context.CompilationProvider.Select(static (c, stop) => Join(c.SyntaxTrees.Where(static t => !IsWrittenByBuild(t.FilePath)).Select(t => Sum(t.GetText(stop)))));
        var declarations = context.AdditionalTextsProvider.Select(static (f, stop) => f.GetText(stop) is { } text ? Sum(text) : "").Collect().Select(static (sums, _) => Join(sums));
        context.RegisterSourceOutput(code.Combine(declarations), static (output, version) =>
            output.AddSource("SourceVersion.g.cs", $"[assembly: System.Reflection.AssemblyMetadata(\"Sources\", \"{Join([version.Left, version.Right])}\")]\n"));
    }

    static bool IsWrittenByBuild(string path) => path.Replace('\\', '/').Contains("/obj/");

    static string Sum(SourceText text) => string.Concat(text.GetChecksum().Select(static b => b.ToString("x2")));

    static string Join(System.Collections.Generic.IEnumerable<string> sums)
    {
        using var hash = SHA256.Create();
        return string.Concat(hash.ComputeHash(Encoding.ASCII.GetBytes(string.Join("|", sums.OrderBy(static s => s, System.StringComparer.Ordinal)))).Take(16).Select(static b => b.ToString("x2")));
    }
}
