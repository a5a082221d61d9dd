using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Lua;

/// <summary>
/// Generates a method for each delegate type used by bound members so that script functions can be passed as delegates. These are extension methods
/// of <c>ScriptFunction</c>. Two delegates created from the same function are therefore equal, and scripts can remove their callbacks.
/// </summary>
sealed class LuaDelegateWriter
{
    readonly HashSet<ITypeSymbol> known = new(SymbolEqualityComparer.Default);

    public StringBuilder Methods { get; } = new();
    public StringBuilder Registrations { get; } = new();

    public void Add(ITypeSymbol candidate)
    {
        if (candidate is not INamedTypeSymbol { TypeKind: TypeKind.Delegate, DelegateInvokeMethod: { } invoke } type || !known.Add(type)) return;
        if (invoke.ReturnsByRef || invoke.ReturnsByRefReadonly || invoke.Parameters.Any(parameter => !IsPlain(parameter)) ||
            type.TypeArguments.Any(argument => argument is ITypeParameterSymbol) || invoke.ReturnType.IsRefLikeType) return;

        var name = "Answer" + known.Count;
        var delegateType = LuaCallWriter.Text(type);
        Registrations.Append($"        ScriptCatalog.AddDelegate<{delegateType}>(static function => new {delegateType}(function.{name}));\n");

        var parameters = invoke.Parameters.Select(parameter =>
            $", {(parameter.RefKind == RefKind.In ? "in " : "")}{LuaCallWriter.Text(parameter.Type)} p{parameter.Ordinal}");
        var result = invoke.ReturnsVoid ? "void" : LuaCallWriter.Text(invoke.ReturnType);
        Methods.Append($"    static {result} {name}(this ScriptFunction function{string.Concat(parameters)})\n    {{\n");
        // A callback can still be called after the scripts have been closed.
        Methods.Append($"        if (!function.Alive) return{(invoke.ReturnsVoid ? "" : " default")};\n        function.Begin();\n");
        foreach (var parameter in invoke.Parameters) Methods.Append($"        function.Push(p{parameter.Ordinal});\n");
        Methods.Append($"        function.Call({(invoke.ReturnsVoid ? 0 : 1)});\n");
        if (!invoke.ReturnsVoid) Methods.Append($"        {result} result = function.Result<{result}>(0);\n");
        Methods.Append($"        function.End();\n{(invoke.ReturnsVoid ? "" : "        return result;\n")}    }}\n\n");
    }

    static bool IsPlain(IParameterSymbol parameter) =>
        parameter.RefKind is RefKind.None or RefKind.In && !parameter.Type.IsRefLikeType &&
        parameter.Type is not (IPointerTypeSymbol or IFunctionPointerTypeSymbol or IErrorTypeSymbol);
}
