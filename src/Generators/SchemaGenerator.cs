using System.Text;
using Generators.Declarations;
using Generators.Messages;
using Generators.Tables;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators;

/// <summary>
/// Generates classes from the message (.proto) and table (.fbs) declarations in a project's additional files. The project property <c>SchemaCode</c>
/// selects what to generate: <c>classes</c> for the messages and tables themselves, <c>handlers</c> for the client's handlers, factories and pools.
/// </summary>
[Generator]
public sealed class SchemaGenerator : IIncrementalGenerator
{
    static readonly DiagnosticDescriptor Faulty = new(
        "SCHEMA001", "Invalid declaration", "{0}", "Schema", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var wanted = context.AnalyzerConfigOptionsProvider.Select(static (options, _) =>
            options.GlobalOptions.TryGetValue("build_property.SchemaCode", out var value) ? value : "");

        // Parse each file separately so that a change in one file does not cause the others to be parsed again.
        var files = context.AdditionalTextsProvider
            .Where(static text => text.Path.EndsWith(".proto") || text.Path.EndsWith(".fbs"))
            .Select(static (text, cancel) => Read(text.Path, text.GetText(cancel) ?? SourceText.From("")));
        var all = files.Collect().Select(static (read, _) => new DeclarationSet(read));

        context.RegisterSourceOutput(files.Combine(wanted), static (output, input) =>
        {
            var (file, code) = input;
            if (code != "classes") return;
            if (file.Messages.Count > 0) Add(output, $"messages/{file.Topic}", MessageClassWriter.WriteFile(file));
            if (file.Tables.Count > 0) Add(output, $"tables/{file.Topic}", TableClassWriter.WriteFile(file));
        });

        context.RegisterSourceOutput(all.Combine(wanted), static (output, input) =>
        {
            var (set, code) = input;
            if (code == "classes")
                foreach (var error in set.Errors)
                    output.ReportDiagnostic(Diagnostic.Create(Faulty, error.Location, error.Text));
            // Generate the classes even if there are errors. Otherwise all code that uses them would fail to compile, hiding the original error.
            if (code == "classes")
            {
                Add(output, "MessageID", MessageRegistryWriter.Write(set));
                Add(output, "TableManager", TableRegistryWriter.Write(set));
            }
            if (code == "handlers" && set.Errors.Count == 0)
            {
                Add(output, "Handlers", HandlerWriter.WriteHandlers(set));
                Add(output, "GameManager.Pools", HandlerWriter.WritePools(set));
            }
        });
    }

    static DeclarationFile Read(string path, SourceText text) =>
        path.EndsWith(".proto") ? ProtoReader.Read(path, text) : FbsReader.Read(path, text);

    static void Add(SourceProductionContext output, string name, string code) =>
        output.AddSource(name + ".g.cs", SourceText.From(code, Encoding.UTF8));
}
