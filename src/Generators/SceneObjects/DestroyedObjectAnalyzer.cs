/*
 * Looks up Engine.EngineObject once per compilation and, if it is found in another assembly,
 * checks patterns, ?., ?? and ??= operations. Check maps an operation to the type it tests, the
 * form named in the message and the suggested replacement, and IsEngineObject decides whether that
 * type counts. The callbacks share only the immutable rule and the looked-up symbol, which lets
 * them run concurrently.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.SceneObjects;

/// <summary>
/// Reports null checks that do not recognise destroyed engine objects. These objects are equal to null, but only when compared with <c>==</c> or
/// <c>!=</c>. Other forms only check the reference, so the code would continue with a destroyed object.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor Rule = new(
        "ENGINE001",
        "Null check that does not recognise destroyed objects",
        "'{0}' does not recognise a destroyed {1}. Instead, {2}.",
        "Engine",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            // The engine itself is excluded, because it has to distinguish destroyed objects from null.
            var engineObject = start.Compilation.GetTypeByMetadataName("Engine.EngineObject");
            // A compilation that does not know the engine type registers no operation action, so
            // its code is never checked.
            if (engineObject == null || SymbolEqualityComparer.Default.Equals(engineObject.ContainingAssembly, start.Compilation.Assembly)) return;

            start.RegisterOperationAction(operation => Check(operation, engineObject),
                OperationKind.ConstantPattern, OperationKind.RecursivePattern,
                OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment);
        });
    }

    static void Check(OperationAnalysisContext context, INamedTypeSymbol engineObject)
    {
        // An empty recursive pattern is a null check only if it does not narrow the type. With a
        // variable of a base type, "is Enemy { }" is a type test and falls through to the null
        // case. "is not null" is reported through the constant pattern nested in it.
        var (tested, form, instead) = context.Operation switch
        {
            IConstantPatternOperation { Value.ConstantValue: { HasValue: true, Value: null } } pattern =>
                (pattern.InputType, "is null", "write == null or != null"),
            IRecursivePatternOperation { DeconstructionSubpatterns.Length: 0, PropertySubpatterns.Length: 0 } pattern
                when SymbolEqualityComparer.Default.Equals(pattern.InputType, pattern.MatchedType) =>
                (pattern.InputType, "is { }", "write != null"),
            IConditionalAccessOperation access => (access.Operation.Type, "?.", "test it with != null first"),
            ICoalesceOperation coalesce => (coalesce.Value.Type, "??", "write x != null ? x : y"),
            ICoalesceAssignmentOperation assignment => (assignment.Target.Type, "??=", "write if (x == null) x = y"),
            _ => (null, "", ""),
        };
        if (tested != null && IsEngineObject(tested, engineObject))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), form, tested.Name, instead));
    }

    static bool IsEngineObject(ITypeSymbol type, INamedTypeSymbol engineObject)
    {
        // A type parameter is judged by its constraints. The recursion also resolves chains such
        // as T : U with U : EngineObject, while an unconstrained T is not reported.
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(constraint => IsEngineObject(constraint, engineObject));
        // The walk starts at the type itself, so EngineObject counts too. An interface has no base
        // type and therefore yields false.
        for (var at = type; at != null; at = at.BaseType)
            if (SymbolEqualityComparer.Default.Equals(at, engineObject)) return true;
        return false;
    }
}
