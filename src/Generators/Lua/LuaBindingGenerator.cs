using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Lua;

/// <summary>
/// Generates the bindings for all types that an assembly exports to scripts with <c>ScriptExport</c>. Each class gets a method that calls a member by
/// its index. A module initialiser adds all classes to the catalogue.
/// </summary>
[Generator]
public sealed class LuaBindingGenerator : IIncrementalGenerator
{
    const string AttributeName = "Scripting.ScriptExportAttribute";

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(context.CompilationProvider, static (output, compilation) =>
        {
            var hidden = new HashSet<ISymbol>(SymbolEqualityComparer.Default);
            var exports = ReadExports(compilation, hidden);
            if (exports.Count == 0) return;
            var delegates = new LuaDelegateWriter();
            var classes = new LuaClassWriter(exports, new LuaMemberFilter(hidden), delegates);
            var initialiser = new StringBuilder();
            var number = 0;
            foreach (var export in exports)
            {
                output.CancellationToken.ThrowIfCancellationRequested();
                if (export.Key.TypeKind == TypeKind.Delegate)
                    delegates.Add(export.Key);
                else if (export.Key.TypeKind == TypeKind.Enum)
                    initialiser.Append(classes.WriteNumbers(export.Key, export.Value));
                else
                {
                    var code = classes.WriteClass(export.Key, export.Value, "Class" + number, out var registration);
                    initialiser.Append(registration);
                    output.AddSource($"lua/{number++:D3}.{FileName(export.Value)}.g.cs", SourceText.From(code, Encoding.UTF8));
                }
            }
            output.AddSource("lua/ScriptBindings.g.cs", SourceText.From(LuaClassWriter.Frame($$"""
                    [System.Runtime.CompilerServices.ModuleInitializer]
                    internal static void Fill()
                    {
                {{initialiser}}{{delegates.Registrations}}    }

                {{delegates.Methods}}
                """), Encoding.UTF8));
        });

    /// <summary>Returns the exported types and their names in scripts, in the order in which they are listed.</summary>
    static Dictionary<INamedTypeSymbol, string> ReadExports(Compilation compilation, HashSet<ISymbol> hidden)
    {
        var exports = new Dictionary<INamedTypeSymbol, string>(SymbolEqualityComparer.Default);
        foreach (var attribute in compilation.Assembly.GetAttributes())
        {
            if (attribute.AttributeClass?.ToDisplayString() != AttributeName || attribute.ConstructorArguments.Length == 0) continue;
            foreach (var (type, name) in ReadTypes(compilation, attribute))
            {
                if (type is null or { TypeKind: TypeKind.Error } || exports.ContainsKey(type)) continue;
                exports.Add(type, name ?? LuaTypeFinder.NameOf(type));
                foreach (var member in Setting(attribute, "Without")?.Values.Select(value => value.Value as string) ?? [])
                    hidden.UnionWith(type.GetMembers(member!));
            }
        }
        return exports;
    }

    static IEnumerable<(INamedTypeSymbol? type, string? name)> ReadTypes(Compilation compilation, AttributeData attribute)
    {
        var first = attribute.ConstructorArguments[0];
        if (first.Kind != TypedConstantKind.Array)
            return [(first.Value as INamedTypeSymbol, attribute.ConstructorArguments[1].Value as string)];
        var space = Setting(attribute, "Namespace")?.Value as string;
        return first.Values.Select(value => (string)value.Value!).SelectMany(name => name == "*"
            ? LuaTypeFinder.All(compilation, space ?? "").Select(type => ((INamedTypeSymbol?)type, (string?)LuaTypeFinder.BareNameOf(type)))
            : [(LuaTypeFinder.Find(compilation, space == null ? name : space + "." + name), name)]);
    }

    static TypedConstant? Setting(AttributeData attribute, string name) =>
        attribute.NamedArguments.Where(argument => argument.Key == name).Select(argument => (TypedConstant?)argument.Value).FirstOrDefault();

    static string FileName(string name) => new(name.Select(letter => char.IsLetterOrDigit(letter) || letter == '.' ? letter : '_').ToArray());
}
