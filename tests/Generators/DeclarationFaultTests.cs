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
    [InlineData("message GC_A {\n  optional float a = 1;\n}", 2, "there is no message 'float'; plain types are int32, uint32, int64, uint64, bytes")]
    [InlineData("message GC_A {\n  optional int32 a = 0;\n}", 2, "field number 0 is outside 1 to 2047")]
    [InlineData("message GC_A {\n  optional int32 a;\n}", 2, "'=' expected instead of ';'")]
    [InlineData("message GC_A {\n  int32 a = 1;\n}", 2, "a field expected instead of 'int32'")]
    [InlineData("message GC_A {\n  option (id) = one;\n}", 2, "a number expected instead of 'one'")]
    [InlineData("message GC_A {\n  option (di) = 1;\n}", 2, "there is no option 'di'")]
    [InlineData("message GC_A {", 1, "the file ends too early")]
    [InlineData("import \"a;\n", 1, "the text has no end")]
    [InlineData("message GC_A { option (id) = 1; }\nmessage GC_B { option (id) = 1; }", 2, "GC_B has id 1 like GC_A; the next free one is 2")]
    [InlineData("message GC_A { option (id) = 1; }\nmessage GC_B { option (id) = 3; }", 2, "GC_B has id 3, but nothing has 2")]
    [InlineData("message GC_A { }\nmessage Gc_a { }", 2, "Gc_a is declared twice (case doesn't count)")]
    public void Faulty_messages_are_reported_at_the_right_line(string text, int line, string fault) => AssertFault("mail.proto", text, line, fault);

    [Theory]
    [InlineData("table A (order: 1) {\n  Id: int64;\n}", 2, "there is no column type 'int64'")]
    [InlineData("table A (order: 1) {\n  Id: int32;\n  Id: string;\n}", 3, "A already has a column Id")]
    [InlineData("table A (order: 1) {\n  Id: [int32];\n}", 1, "column 0 of A can't be a key: it must hold one whole number")]
    [InlineData("table A (order: 1) { }", 1, "A has no key column")]
    [InlineData("table A (order: 2) {\n  Id: int32;\n}", 1, "A has order 2, but nothing has 1")]
    [InlineData("table A {\n  Id: int32;\n}", 1, "'(' expected instead of '{'")]
    [InlineData("table A (order: 1) {\n  Id: int32;\n  Item: [int32] (names: \"B\");\n}", 3, "there is no table 'B'")]
    [InlineData("table A (order: 1) {\n  Id: int32 (names: \"A\");\n  Items: string (names: \"A\");\n}", 3, "only whole numbers name rows")]
    public void Faulty_tables_are_reported_at_the_right_line(string text, int line, string fault) => AssertFault("texts.fbs", text, line, fault);

    static void AssertFault(string path, string text, int line, string fault)
    {
        var driver = CSharpGeneratorDriver.Create(
            [new SchemaGenerator().AsSourceGenerator()], [new Declaration(path, text)], optionsProvider: new Options());
        var result = driver.RunGenerators(CSharpCompilation.Create("Schema")).GetRunResult();

        var error = Assert.Single(result.Diagnostics);
        var place = error.Location.GetLineSpan();
        Assert.Equal((fault, path, line), (error.GetMessage(), place.Path, place.StartLinePosition.Line + 1));
        Assert.Equal(DiagnosticSeverity.Error, error.Severity);
        // The classes are generated despite the error. Otherwise all code that uses them would also fail and hide it.
        Assert.Equal(["MessageID.g.cs", "TableManager.g.cs"], result.GeneratedTrees.Select(static tree => Path.GetFileName(tree.FilePath)).Intersect(["MessageID.g.cs", "TableManager.g.cs"]));
    }

    sealed class Declaration(string path, string text) : AdditionalText
    {
        public override string Path => path;
        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }

    sealed class Options : AnalyzerConfigOptionsProvider
    {
        public override AnalyzerConfigOptions GlobalOptions { get; } = new Values(new() { ["build_property.SchemaCode"] = "classes" });
        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => new Values([]);
        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => new Values([]);

        sealed class Values(Dictionary<string, string> values) : AnalyzerConfigOptions
        {
            public override bool TryGetValue(string key, out string value) => values.TryGetValue(key, out value!);
        }
    }
}
