using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Scripting;
using Xunit.Abstractions;

public sealed class ExportTests(ITestOutputHelper output)
{
    /// <summary>
    /// Every class in the list of classes for scripts must be bound, unless the game does not have it yet. Missing classes are written to the output.
    /// </summary>
    [Fact]
    public void Every_listed_class_that_exists_is_bound()
    {
        using var state = new ScriptState();
        state.Register();
        var existing = typeof(LuaManager).Assembly.GetTypes()
            .Where(type => type.IsVisible).Select(type => type.FullName!.Replace('+', '.')).ToHashSet();
        string[] names = [.. Names()];
        string[] missing = [.. names.Where(name => !state.Run<bool>($"""
            local at = _G["{name}"]
            if not at then
              at = _G
              for part in ("{name}"):gmatch("[^.]+") do at = at and at[part] end
            end
            return at ~= nil
            """))];
        output.WriteLine($"{missing.Length} of {names.Length} classes do not exist yet: {string.Join(", ", missing)}");
        Assert.Empty(missing.Intersect(existing));
        Assert.True(missing.Length < names.Length);
    }

    /// <summary>A script that uses a missing table would only fail when its window is opened.</summary>
    [Fact]
    public void Scripts_only_use_tables_that_exist()
    {
        string[] scripts = [.. ScriptFiles.All().Select(static file => Encoding.UTF8.GetString(file.text.Bytes))];
        var given = Regex.Matches(scripts[^1], @"^(\w+) = {$", RegexOptions.Multiline).Select(static table => table.Groups[1].Value);
        var named = scripts[..^1].SelectMany(static script => Regex.Matches(script, @"\bTables\.(\w+)").Select(static table => table.Groups[1].Value));
        Assert.Empty(named.Except(given));
    }

    static IEnumerable<string> Names() =>
        from attribute in typeof(GameBindings).Assembly.GetCustomAttributesData()
        where attribute.AttributeType == typeof(ScriptExportAttribute) && attribute.NamedArguments.Count == 0
        from argument in attribute.ConstructorArguments
        where argument.Value is IReadOnlyCollection<CustomAttributeTypedArgument>
        from name in (IReadOnlyCollection<CustomAttributeTypedArgument>)argument.Value!
        select (string)name.Value!;
}
