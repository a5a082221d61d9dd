using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Lua;

/// <summary>Decides which members are available to scripts.</summary>
sealed class LuaMemberFilter(HashSet<ISymbol> hidden)
{
    public bool IsAvailable(ISymbol? member) =>
        member is { DeclaredAccessibility: Accessibility.Public } && HasUsableName(member) && !hidden.Contains(member) &&
        !HasAttribute(member, "HideFromScriptsAttribute") && !HasAttribute(member, "ObsoleteAttribute");

    /// <summary>Constructors, operators, accessors and indexers are called by names that the generator chooses.</summary>
    static bool HasUsableName(ISymbol member) =>
        member.CanBeReferencedByName || member is IMethodSymbol { MethodKind: not MethodKind.Ordinary } or IPropertySymbol { IsIndexer: true };

    public bool IsCallable(IMethodSymbol method) =>
        IsAvailable(method) && !method.IsGenericMethod && !method.ReturnsByRef && !method.ReturnsByRefReadonly &&
        (method.ReturnsVoid || IsUsable(method.ReturnType)) && method.Parameters.All(IsUsable);

    static bool IsUsable(IParameterSymbol parameter) =>
        IsUsable(parameter.Type) && parameter.RefKind is RefKind.None or RefKind.In or RefKind.Ref or RefKind.Out &&
        (!parameter.IsParams || parameter.Type is IArrayTypeSymbol);

    /// <summary>Returns whether values of a type can be passed to scripts. Pointers, spans and open type parameters cannot.</summary>
    public static bool IsUsable(ITypeSymbol type) => type switch
    {
        IErrorTypeSymbol or IPointerTypeSymbol or IFunctionPointerTypeSymbol or ITypeParameterSymbol => false,
        IArrayTypeSymbol array => IsUsable(array.ElementType),
        INamedTypeSymbol named => !named.IsRefLikeType && !named.IsStatic && named.SpecialType != SpecialType.System_Void &&
            named.TypeArguments.All(IsUsable) && (named.ContainingType == null || named.ContainingType.IsStatic || IsUsable(named.ContainingType)),
        _ => true,
    };

    public static bool HasAttribute(ISymbol member, string name) => member.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == name);
}
