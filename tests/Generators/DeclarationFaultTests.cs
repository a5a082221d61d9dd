/*
 * Checks that SchemaGenerator reports a fault in a message or table declaration as one error with
 * the exact text, file and line. Both theories pass their cases to AssertFault, which wraps the
 * text in a Declaration, runs the generator through Roslyn's driver on an empty compilation and
 * reads the diagnostics from the run result. Options supplies the build property that a project
 * would otherwise set.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Tests;

public class DeclarationFaultTests
{
    [Theory]
    [InlineData("message GC_A {\n  option (id) = 1;\n  optional int32 a = 1;\n  optional int32 b = 1;\n}", 4, "GC_A.a already has number 1")]
    [InlineData("message GC_A {\n  optional int32 a = 1;\n  optional int32 a = 2;\n}", 3, "GC_A already has a field a")]
    [InlineData("message GC_A {\n  optional float a = 1;\n}", 2, "unknown type 'float'. Use the name of a message or one of int32, uint32, int64, uint64, bytes")]
    [InlineData("message GC_A {\n  optional int32 a = 0;\n}", 2, "field number 0 is outside 1 to 2047")]
    [InlineData("message GC_A {\n  optional int32 a;\n}", 2, "expected '=', found ';'")]
    [InlineData("message GC_A {\n  int32 a = 1;\n}", 2, "expected a field, found 'int32'")]
    [InlineData("message GC_A {\n  option (id) = one;\n}", 2, "expected a number, found 'one'")]
    [InlineData("message GC_A {\n  option (di) = 1;\n}", 2, "unknown option 'di'")]
    [InlineData("message GC_A {", 1, "unexpected end of file")]
    [InlineData("import \"a;\n", 1, "the string is not closed")]
    [InlineData("message GC_A { option (id) = 1; }\nmessage GC_B { option (id) = 1; }", 2, "GC_B has the same id as GC_A. The next free id is 2")]
    [InlineData("message GC_A { option (id) = 1; }\nmessage GC_B { option (id) = 3; }", 2, "GC_B has id 3, but id 2 is not used")]
    [InlineData("message GC_A { }\nmessage Gc_a { }", 2, "Gc_a is declared more than once (names are not case-sensitive)")]
    public void Faulty_messages_are_reported_at_the_right_line(string text, int line, string fault) => AssertFault("mail.proto", text, line, fault);

    [Theory]
    [InlineData("table A (order: 1) {\n  Id: int64;\n}", 2, "unknown column type 'int64'")]
    [InlineData("table A (order: 1) {\n  Id: int32;\n  Id: string;\n}", 3, "A already has a column Id")]
    [InlineData("table A (order: 1) {\n  Id: [int32];\n}", 1, "the first column of A is its key, so it must be a single integer or string")]
    [InlineData("table A (order: 1) { }", 1, "A has no key column")]
    [InlineData("table A (order: 2) {\n  Id: int32;\n}", 1, "A has order 2, but order 1 is not used")]
    [InlineData("table A {\n  Id: int32;\n}", 1, "expected '(', found '{'")]
    [InlineData("table A (order: 1) {\n  Id: int32;\n  Item: [int32] (names: \"B\");\n}", 3, "unknown table 'B'")]
    [InlineData("table A (order: 1) {\n  Id: int32 (names: \"A\");\n  Items: string (names: \"A\");\n}", 3, "only integer columns can refer to rows")]
    public void Faulty_tables_are_reported_at_the_right_line(string text, int line, string fault) => AssertFault("texts.fbs", text, line, fault);

    static void AssertFault(string path, string text, int line, string fault)
    {
        // The declaration is passed as an additional file, not as C# source, so the compilation
        // itself can stay empty.
        var driver = CSharpGeneratorDriver.Create(
            [new SchemaGenerator().AsSourceGenerator()], [new Declaration(path, text)], optionsProvider: new Options());
        // A driver is immutable. RunGenerators returns a new one, and only that one holds the
        // result.
        var result = driver.RunGenerators(CSharpCompilation.Create("Schema")).GetRunResult();

        // One fault must not cause further errors, such as complaints about the rest of the
        // declaration after a syntax error.
        var error = Assert.Single(result.Diagnostics);
        var place = error.Location.GetLineSpan();
        // Roslyn counts lines from 0 and the test cases from 1.
        Assert.Equal((fault, path, line), (error.GetMessage(), place.Path, place.StartLinePosition.Line + 1));
        Assert.Equal(DiagnosticSeverity.Error, error.Severity);
        // The classes are generated despite the error. Otherwise, the error would be lost among those in all the code that uses the classes.
        Assert.Equal(["MessageID.g.cs", "TableManager.g.cs"], result.GeneratedTrees.Select(static tree => Path.GetFileName(tree.FilePath)).Intersect(["MessageID.g.cs", "TableManager.g.cs"]));
    }

    /// <summary>
    /// Keeps the declaration in memory, so no file has to exist. The path comes back in the
    /// location of the error. Inside this class, Path means this property and not System.IO.Path.
    /// </summary>
    sealed class Declaration(string path, string text) : AdditionalText
    {
        public override string Path => path;
        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }

    sealed class Options : AnalyzerConfigOptionsProvider
    {
        /// <summary>
        /// Roslyn hands MSBuild properties to generators as global options with the prefix
        /// build_property.
        /// </summary>
        public override AnalyzerConfigOptions GlobalOptions { get; } = new Values(new() { ["build_property.SchemaCode"] = "classes" });
        /// <summary>
        /// Options for single files are empty, so the global property is the only setting that the
        /// generator can find.
        /// </summary>
        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => new Values([]);
        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => new Values([]);

        sealed class Values(Dictionary<string, string> values) : AnalyzerConfigOptions
        {
            /// <summary>
            /// For a missing key, value is null despite its type, and callers have to go by the
            /// returned bool.
            /// </summary>
            public override bool TryGetValue(string key, out string value) => values.TryGetValue(key, out value!);
        }
    }
}
