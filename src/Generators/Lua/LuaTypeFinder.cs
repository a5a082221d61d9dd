using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Lua;

/// <summary>Finds types by the names used in scripts, such as "Games.Scene.ActiveScene", "LoginData.ServerListData" or "Singleton&lt;ObjManager&gt;".</summary>
static class LuaTypeFinder
{
    static readonly SymbolDisplayFormat Display = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces,
        genericsOptions: SymbolDisplayGenericsOptions.IncludeTypeParameters);

    public static string NameOf(ITypeSymbol type) => type.ToDisplayString(Display);

    /// <summary>Returns the name without its namespace. Nested types include the outer type, as in "Widget.Pivot".</summary>
    public static string BareNameOf(INamedTypeSymbol type) =>
        type.ContainingNamespace is { IsGlobalNamespace: false } space ? NameOf(type).Substring(space.ToDisplayString().Length + 1) : NameOf(type);

    /// <summary>Returns all public types of a namespace, including nested ones but excluding generic ones.</summary>
    public static IEnumerable<INamedTypeSymbol> All(Compilation compilation, string space)
    {
        var place = compilation.GlobalNamespace;
        foreach (var part in space.Split('.')) place = place?.GetMembers(part).OfType<INamespaceSymbol>().FirstOrDefault();
        return place == null ? [] : place.GetTypeMembers().SelectMany(WithNested);
    }

    static IEnumerable<INamedTypeSymbol> WithNested(INamedTypeSymbol type) =>
        type.DeclaredAccessibility != Accessibility.Public || type.Arity > 0 || type.IsRefLikeType
            ? []
            : new[] { type }.Concat(type.GetTypeMembers().SelectMany(WithNested));

    static readonly Dictionary<string, SpecialType> keywords = new()
    {
        ["int"] = SpecialType.System_Int32, ["string"] = SpecialType.System_String, ["float"] = SpecialType.System_Single,
        ["bool"] = SpecialType.System_Boolean, ["object"] = SpecialType.System_Object,
    };

    public static INamedTypeSymbol? Find(Compilation compilation, string name)
    {
        if (keywords.TryGetValue(name, out var keyword)) return compilation.GetSpecialType(keyword);
        var open = name.IndexOf('<');
        var path = (open < 0 ? name : name.Substring(0, open)).Split('.');
        var arguments = new List<ITypeSymbol>();
        if (open >= 0)
            foreach (var argument in name.Substring(open + 1, name.LastIndexOf('>') - open - 1).Split(','))
            {
                if (Find(compilation, argument.Trim()) is not { } found) return null;
                arguments.Add(found);
            }

        IEnumerable<INamespaceOrTypeSymbol> places = [compilation.GlobalNamespace];
        for (var i = 0; i < path.Length; i++)
        {
            var arity = i == path.Length - 1 ? arguments.Count : 0;
            places = places.SelectMany(place => place.GetMembers(path[i]).OfType<INamespaceOrTypeSymbol>())
                .Where(found => found is not INamedTypeSymbol type || type.Arity == arity).ToList();
        }
        // Prefer the project's own types to types with the same name in libraries.
        var type = places.OfType<INamedTypeSymbol>()
            .OrderByDescending(found => SymbolEqualityComparer.Default.Equals(found.ContainingAssembly, compilation.Assembly))
            .FirstOrDefault(found => compilation.IsSymbolAccessibleWithin(found, compilation.Assembly));
        return arguments.Count == 0 ? type : type?.Construct(arguments.ToArray());
    }
}
