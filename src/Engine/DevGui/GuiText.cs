using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Parses text with nested tags: &lt;b&gt;, &lt;color=#rrggbbaa&gt; and &lt;color=yellow&gt;. Anything else is plain text.</summary>
static class GuiText
{
    const int LongestMark = 40;

    static readonly Dictionary<string, Colour> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Colour.White, ["black"] = Colour.Black, ["red"] = Colour.Red, ["green"] = new(0f, 0.5f, 0f), ["lime"] = Colour.Green,
        ["blue"] = Colour.Blue, ["yellow"] = Colour.Yellow, ["grey"] = Colour.Grey, ["cyan"] = new(0f, 1f, 1f), ["orange"] = new(1f, 0.65f, 0f),
        ["magenta"] = new(1f, 0f, 1f), ["purple"] = new(0.5f, 0f, 0.5f),
    };

    /// <summary>Returns the characters to draw. The colour is null outside colour tags.</summary>
    public static IEnumerable<(char Character, Colour? Colour, bool Bold)> Read(string text, bool marks = true)
    {
        var colours = new Stack<Colour>();
        var bold = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (marks && text[i] == '<' && text.IndexOf('>', i, Math.Min(LongestMark, text.Length - i)) is > 0 and var end && Apply(text[(i + 1)..end])) i = end;
            else yield return (text[i], colours.TryPeek(out var top) ? top : null, bold > 0);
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

/// <summary>The position of a character in the glyph texture, and its metrics in pixels.</summary>
readonly record struct GuiGlyph(Rect Uv, float Left, float Top, float Width, float Height, float Advance);

/// <summary>Text that is laid out in lines. All positions are in pixels from its top left corner.</summary>
sealed class GuiLayout
{
    /// <summary>Longer text, such as a log, is cut off.</summary>
    public const int MaxLetters = 8000;

    public readonly record struct Letter(GuiGlyph Glyph, float X, float Line, Colour? Colour, bool Bold);

    readonly List<Letter> letters = [];

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);
    public float Width { get; private set; }
    public float Height { get; private set; }
    /// <summary>Gets the position after the last character.</summary>
    public (float X, float Line) End { get; private set; }
    public int UsedIn { get; set; }

    /// <param name="width">The width at which lines are wrapped, or 0 for no limit.</param>
    public static GuiLayout Of(string text, bool marks, float width, float lineHeight, Func<char, GuiGlyph> glyphOf)
    {
        var layout = new GuiLayout();
        if (text.Length > MaxLetters) text = text[..MaxLetters] + " …";
        var (x, line, word) = (0f, 0f, 0);
        foreach (var (character, colour, bold) in GuiText.Read(text, marks))
        {
            var glyph = character == '\t' ? new GuiGlyph { Advance = 4f * glyphOf(' ').Advance } : character < ' ' ? default : glyphOf(character);
            if (width > 0f && x + glyph.Advance > width && x > 0f)
            {
                // Move the whole word to the next line, unless it is the first one of this line.
                var moved = word < layout.letters.Count && layout.letters[word] is { X: > 0f } first && first.Line == line ? first.X : x;
                layout.Width = MathF.Max(layout.Width, moved);
                for (var i = word; moved < x && i < layout.letters.Count; i++)
                    layout.letters[i] = layout.letters[i] with { X = layout.letters[i].X - moved, Line = line + lineHeight };
                x -= moved;
                line += lineHeight;
            }
            layout.letters.Add(new Letter(glyph, x, line, colour, bold));
            x += glyph.Advance;
            layout.Width = MathF.Max(layout.Width, x);
            if (character == '\n') (x, line) = (0f, line + lineHeight);
            if (character is '\n' or ' ' or '/' or ',' or ';') word = layout.letters.Count;
        }
        (layout.End, layout.Height) = ((x, line), line + lineHeight);
        return layout;
    }

    public (float X, float Line) PlaceOf(int letter) => letter < letters.Count ? (letters[letter].X, letters[letter].Line) : End;

    /// <summary>Returns the index of the character before which a click places the text cursor, or the number of characters for the end.</summary>
    public int IndexAt(float x, float y, float lineHeight)
    {
        var line = Math.Clamp(MathF.Floor(y / lineHeight), 0f, End.Line / lineHeight) * lineHeight;
        var last = letters.Count;
        for (var i = 0; i < letters.Count; i++)
        {
            if (letters[i].Line < line - 0.5f) continue;
            if (letters[i].Line > line + 0.5f) return Math.Max(0, i - 1);
            if (x < letters[i].X + letters[i].Glyph.Advance / 2f || letters[i].Glyph.Advance == 0f) return i;
        }
        return last;
    }
}
