namespace Engine;

/// <summary>Text with marks: &lt;b&gt;, &lt;color=#rrggbbaa&gt;, &lt;color=yellow&gt;, nested. A stray "&lt;" is text.</summary>
static class GuiText
{
    static readonly Dictionary<string, Colour> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Colour.White, ["black"] = Colour.Black, ["red"] = Colour.Red, ["green"] = new(0f, 0.5f, 0f), ["lime"] = Colour.Green,
        ["blue"] = Colour.Blue, ["yellow"] = Colour.Yellow, ["grey"] = Colour.Grey, ["cyan"] = new(0f, 1f, 1f), ["orange"] = new(1f, 0.65f, 0f),
        ["magenta"] = new(1f, 0f, 1f), ["purple"] = new(0.5f, 0f, 0.5f),
    };

    public static IEnumerable<(char Character, Colour Colour, bool Bold)> Read(string text, Colour colour, bool marks = true)
    {
        var colours = new Stack<Colour>();
        var bold = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (marks && text[i] == '<' && text.IndexOf('>', i) is > 0 and var end && Apply(text[(i + 1)..end])) i = end;
            else yield return (text[i], colours.TryPeek(out var top) ? top : colour, bold > 0);
        }

        bool Apply(string mark)
        {
            if (mark == "b") return ++bold > 0;
            if (mark == "/b" && bold > 0) return --bold >= 0;
            if (mark == "/color") return colours.TryPop(out _);
            if (!mark.StartsWith("color=", StringComparison.Ordinal)) return false;
            var value = mark["color=".Length..].Trim('"');
            if (names.TryGetValue(value, out var named)) colours.Push(named);
            else if (value.StartsWith('#') && Colour.Parse(value) is { } parsed) colours.Push(parsed);
            else return false;
            return true;
        }
    }
}
