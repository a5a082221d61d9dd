using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Generators.Lua;

/// <summary>Generates the body of a bound method, which reads the script's arguments, selects an overload and returns the results.</summary>
sealed class LuaCallWriter(INamedTypeSymbol owner)
{
    static readonly Dictionary<string, string> OperatorTexts = new()
    {
        ["op_Addition"] = "+", ["op_Subtraction"] = "-", ["op_Multiply"] = "*", ["op_Division"] = "/", ["op_Modulus"] = "%",
        ["op_UnaryNegation"] = "-", ["op_Equality"] = "==", ["op_LessThan"] = "<", ["op_LessThanOrEqual"] = "<=",
    };

    public string Write(List<IMethodSymbol> overloads)
    {
        if (overloads.Count == 1) return SkipObject(overloads[0]) + WriteCall(overloads[0], "        ");
        var code = new StringBuilder();
        var tried = overloads.OrderBy(overload => overload.Parameters.Sum(parameter => Vagueness(parameter.Type)))
            .ThenByDescending(overload => overload.Parameters.Length);
        foreach (var overload in tried)
            code.Append($"        if ({Condition(overload)})\n        {{\n{WriteCall(overload, "            ")}        }}\n");
        var name = overloads[0].Name.TrimStart('.');
        return code.Append($"        throw new ScriptException(\"no overload of {name} accepts these arguments\");\n").ToString();
    }

    /// <summary>Returns the expression that a member is called on: the type, the object, or a reference to the structure in the script's memory.</summary>
    public string Target(ISymbol member)
    {
        if (member.IsStatic) return Text(member.ContainingType);
        if (owner.IsValueType) return $"c.Place<{Text(owner)}>()";
        // If a derived class hides a member, this reaches the original through the class that declares it.
        return $"c.Self<{Text(member.ContainingType.TypeKind == TypeKind.Interface ? owner : member.ContainingType)}>()";
    }

    public static string Text(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>Returns how unspecific a parameter type is. Overloads with the lowest sum are tried first.</summary>
    static int Vagueness(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Object => 100,
        SpecialType.System_Double => 9,
        SpecialType.System_Single => 8,
        SpecialType.System_Int64 or SpecialType.System_UInt64 => 7,
        _ => 1,
    };

    /// <summary>Returns the index of the first parameter's argument. For instance methods, argument 1 is the object itself.</summary>
    static int FirstArgument(IMethodSymbol method) => method.IsStatic || method.MethodKind == MethodKind.Constructor ? 1 : 2;

    /// <summary>
    /// Returns the code that removes the object from the arguments if a script calls a static method on an instance. Structures and overloads do not
    /// support such calls, because their arguments have to match exactly.
    /// </summary>
    static string SkipObject(IMethodSymbol method)
    {
        var first = method.Parameters.FirstOrDefault(parameter => parameter.RefKind != RefKind.Out);
        if (first == null || !method.IsStatic || method.MethodKind != MethodKind.Ordinary || method.ContainingType is { IsStatic: true } or { IsValueType: true }) return "";
        var type = first.IsParams ? ((IArrayTypeSymbol)first.Type).ElementType : first.Type;
        return $"        c.SkipObject<{Text(method.ContainingType)}, {Text(type)}>();\n";
    }

    string Condition(IMethodSymbol method)
    {
        var first = FirstArgument(method);
        var taken = method.Parameters.Where(parameter => parameter.RefKind != RefKind.Out).ToList();
        var least = first - 1 + taken.Count(parameter => !parameter.IsOptional && !parameter.IsParams);
        var most = first - 1 + taken.Count;
        var open = taken.Count > 0 && taken[taken.Count - 1].IsParams;

        var tests = new List<string> { open ? $"c.Count >= {least}" : least == most ? $"c.Count == {least}" : $"c.Count is >= {least} and <= {most}" };
        if (first == 2) tests.Add($"c.Suits<{Text(owner)}>(1)");
        for (var i = 0; i < taken.Count && !taken[i].IsParams; i++)
        {
            var suits = $"c.Suits<{Text(taken[i].Type)}>({first + i})";
            tests.Add(taken[i].IsOptional ? $"(c.Count < {first + i} || {suits})" : suits);
        }
        return string.Join(" && ", tests);
    }

    string WriteCall(IMethodSymbol method, string indent)
    {
        var code = new StringBuilder();
        var arguments = new List<string>();
        var extra = new List<string>(); // Out and ref parameters are returned as additional results.
        var at = FirstArgument(method);
        foreach (var parameter in method.Parameters)
        {
            if (parameter.RefKind is not (RefKind.Out or RefKind.Ref))
            {
                arguments.Add(Argument(parameter, at++));
                continue;
            }
            string local = "p" + parameter.Ordinal, type = Text(parameter.Type);
            var given = parameter.RefKind == RefKind.Ref;
            code.Append($"{indent}{type} {local}{(given ? $" = c.Read<{type}>({at++})" : "")};\n");
            arguments.Add((given ? "ref " : "out ") + local);
            extra.Add(local);
        }

        var call = Invocation(method, arguments);
        var silent = method.ReturnsVoid && method.MethodKind != MethodKind.Constructor;
        var result = Text(method.MethodKind == MethodKind.Constructor ? owner : method.ReturnType);
        if (extra.Count == 0)
            return code.Append(silent ? $"{indent}{call};\n{indent}return 0;\n" : $"{indent}return c.Return<{result}>({call});\n").ToString();
        code.Append(silent ? $"{indent}{call};\n" : $"{indent}c.Push<{result}>({call});\n");
        foreach (var local in extra) code.Append($"{indent}c.Push({local});\n");
        return code.Append($"{indent}return {extra.Count + (silent ? 0 : 1)};\n").ToString();
    }

    static string Argument(IParameterSymbol parameter, int index)
    {
        var type = Text(parameter.Type);
        if (parameter.IsParams) return $"c.Rest<{Text(((IArrayTypeSymbol)parameter.Type).ElementType)}>({index})";
        if (!parameter.HasExplicitDefaultValue) return $"c.Read<{type}>({index})";
        var missing = parameter.ExplicitDefaultValue is { } value ? $"({type})({Literal(value)})" : $"default({type})";
        return $"c.ReadOr<{type}>({index}, {missing})";
    }

    string Invocation(IMethodSymbol method, List<string> arguments)
    {
        var all = string.Join(", ", arguments);
        var last = arguments.Count - 1;
        return method.MethodKind switch
        {
            MethodKind.Constructor => $"new {Text(owner)}({all})",
            MethodKind.UserDefinedOperator when last == 0 => OperatorTexts[method.Name] + all,
            MethodKind.UserDefinedOperator => $"{arguments[0]} {OperatorTexts[method.Name]} {arguments[1]}",
            MethodKind.PropertyGet => $"{Target(method)}[{all}]",
            MethodKind.PropertySet => $"{Target(method)}[{string.Join(", ", arguments.Take(last))}] = {arguments[last]}",
            _ => $"{Target(method)}.@{method.Name}({all})",
        };
    }

    static string Literal(object value) => value switch
    {
        float and (float.NaN or float.PositiveInfinity or float.NegativeInfinity) => $"(float)({Literal((double)(float)value)})",
        double.NaN => "double.NaN",
        double.PositiveInfinity => "double.PositiveInfinity",
        double.NegativeInfinity => "double.NegativeInfinity",
        _ => SymbolDisplay.FormatPrimitive(value, quoteStrings: true, useHexadecimalNumbers: false) +
            value switch { float => "f", double => "d", decimal => "m", ulong => "UL", long => "L", _ => "" },
    };
}
