/*
 * Checks which null checks on engine objects DestroyedObjectAnalyzer reports. Each case puts one
 * expression into the Game source, compiles it against a small Engine assembly, makes sure that it
 * compiles and then counts the analyzer's diagnostics.
 */
using System.Collections.Immutable;
using Generators.SceneObjects;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Generators.Tests;

public class DestroyedObjectAnalyzerTests
{
    const string Engine = "namespace Engine { public class EngineObject { public string Name = \"\"; public EngineObject Parent; } }";

    /// <summary>
    /// EXPRESSION is replaced by the code of each case, which must convert to object. The field any
    /// covers a type parameter that is an engine object only through its constraint.
    /// </summary>
    const string Game = """
        using Engine;
        class Monster : EngineObject { }
        class Game<T> where T : Monster
        {
            Monster monster; T any; string text; object other;
            object Run() => EXPRESSION;
        }
        """;

    /// <summary>
    /// Comparisons with == and !=, type tests on a plain object and checks of a string are allowed.
    /// A property pattern on Name alone is allowed too, so the error for Parent: null comes from
    /// the null inside the pattern.
    /// </summary>
    [Theory]
    [InlineData("monster is null", 1)]
    [InlineData("monster is not null", 1)]
    [InlineData("monster is { }", 1)]
    [InlineData("monster is { Parent: null }", 1)]
    [InlineData("monster?.Name", 1)]
    [InlineData("monster ?? new Monster()", 1)]
    [InlineData("monster ??= new Monster()", 1)]
    [InlineData("any is null", 1)]
    [InlineData("monster == null || monster != null", 0)]
    [InlineData("monster is { Name: \"\" }", 0)]
    [InlineData("other is Monster", 0)]
    [InlineData("other is Monster { }", 0)]
    [InlineData("text ?? text?.Trim()", 0)]
    public async Task Null_checks_that_miss_destroyed_objects_are_errors(string expression, int errors)
    {
        var engine = Compile("Engine", Engine, []);
        var game = Compile("Game", Game.Replace("EXPRESSION", expression), [engine.ToMetadataReference()]);
        // A misspelt case could pass with 0 errors if it did not compile, so this is ruled out
        // first.
        Assert.Empty(game.GetDiagnostics().Where(found => found.Severity == DiagnosticSeverity.Error));

        // Returns the analyzer's diagnostics without the compiler's own warnings, which would
        // spoil the count.
        var found = await game.WithAnalyzers([new DestroyedObjectAnalyzer()]).GetAnalyzerDiagnosticsAsync();

        Assert.Equal(errors, found.Length);
        Assert.All(found, error => Assert.Equal("ENGINE001", error.Id));
    }

    static CSharpCompilation Compile(string name, string code, ImmutableArray<MetadataReference> references) => CSharpCompilation.Create(
        name, [CSharpSyntaxTree.ParseText(code)], references.Add(MetadataReference.CreateFromFile(typeof(object).Assembly.Location)),
        new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
}
