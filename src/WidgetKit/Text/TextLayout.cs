using Engine;

namespace WidgetKit;

public enum TextAlignment { Automatic, Left, Centre, Right, Justified }

/// <summary>A character and its position: x from the left edge, and y from the top down to the baseline.</summary>
struct PlacedCharacter
{
    public int Character, Source, Line;
    public float X, Y, Advance;
    /// <summary>The colour set by a tag. A negative alpha means that there is none.</summary>
    public Colour Colour;
}

struct TextLine
{
    public int First, Count;
    public float Width;
    /// <summary>Whether the line ends with a line feed, and not because the text was wrapped.</summary>
    public bool EndsParagraph;
}

/// <summary>
/// Divides text into lines and positions each character. The result does not depend on the window's size, so text always wraps in the same places.
/// </summary>
sealed class TextLayout
{
    static readonly Colour noColour = new(0f, 0f, 0f, -1f);
    readonly List<Colour> marks = [];

    public KitFont Font = null!;
    public float Size = 20f;
    /// <summary>Additional space between characters and between lines.</summary>
    public Vector2 Spacing;
    /// <summary>The width at which lines wrap, or 0 for no wrapping.</summary>
    public float MaximumWidth;
    public int MaximumLines;
    public bool Markup = true, OneLine;
    /// <summary>Whether three dots replace text that does not fit.</summary>
    public bool EndsWithDots;
    public TextAlignment Alignment = TextAlignment.Left;

    public readonly List<PlacedCharacter> Characters = [];
    public readonly List<TextLine> Lines = [];
    public Vector2 PrintedSize;
    /// <summary>Whether the text needs more lines than allowed.</summary>
    public bool Truncated;

    public float LineHeight => Size * Font.LineHeight + Spacing.y;

    /// <summary>The x position of the next character in the line, and the code of the previous character.</summary>
    float x;
    int previous;
    int lineStart, breakAfter;

    public void Run(string text)
    {
        Characters.Clear();
        Lines.Clear();
        marks.Clear();
        Truncated = false;
        (x, previous, lineStart, breakAfter) = (0f, 0, 0, -1);
        Fill(text);

        var width = 0f;
        foreach (var line in Lines) width = MathF.Max(width, line.Width);
        PrintedSize = new Vector2(width, Lines.Count * LineHeight - Spacing.y);
        Arrange(MaximumWidth > 0f ? MathF.Max(MaximumWidth, width) : width);
    }

    void Fill(string text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (Markup && text[i] == '[' && TextMarkup.Read(text, ref i, marks))
            {
                i--;
                continue;
            }
            int source = i, c = text[i];
            if (char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1])) c = char.ConvertToUtf32(text[i], text[++i]);
            if (c == '\r') continue;
            if (c == '\n' && !OneLine)
            {
                if (!StartLine(Characters.Count, true)) return;
                continue;
            }
            if (!Add(c == '\n' ? ' ' : c, source)) return;
            if (LineBreaks.Allowed(previous, i + 1 < text.Length ? text[i + 1] : '\0')) breakAfter = Characters.Count;
        }
        EndLine(Characters.Count, true);
    }

    /// <summary>Adds a character. Returns false if it needs a new line but no more are allowed.</summary>
    bool Add(int c, int source)
    {
        var advance = Font.Advance(c, Size);
        if (previous != 0) x += Font.Kerning(previous, c, Size);
        if (MaximumWidth > 0f && !OneLine && x + advance > MaximumWidth + 0.01f && Characters.Count > lineStart && c != ' ')
        {
            // Wrap after the last position that allows it. A word that is longer than the line is split.
            if (!StartLine(breakAfter > lineStart ? breakAfter : Characters.Count, false)) return false;
        }
        Characters.Add(new PlacedCharacter { Character = c, Source = source, X = x, Advance = advance, Colour = marks.Count > 0 ? marks[^1] : noColour });
        x += advance + Spacing.x;
        previous = c;
        return true;
    }

    void EndLine(int end, bool endsParagraph)
    {
        var last = end - 1;
        // Spaces where a line wraps do not count towards its width.
        while (!endsParagraph && last >= lineStart && Characters[last].Character == ' ') last--;
        var width = last >= lineStart ? Characters[last].X + Characters[last].Advance : 0f;
        Lines.Add(new TextLine { First = lineStart, Count = end - lineStart, Width = width, EndsParagraph = endsParagraph });
    }

    /// <summary>
    /// Ends the current line and moves the text after the break to the next one. If no more lines are allowed, removes that text and returns false.
    /// </summary>
    bool StartLine(int end, bool endsParagraph)
    {
        EndLine(end, endsParagraph);
        if (MaximumLines > 0 && Lines.Count >= MaximumLines)
        {
            Truncated = true;
            Characters.RemoveRange(end, Characters.Count - end);
            if (EndsWithDots) AddDots();
            return false;
        }
        var shift = end < Characters.Count ? Characters[end].X : 0f;
        x = 0f;
        for (var k = end; k < Characters.Count; k++)
        {
            var moved = Characters[k];
            moved.X -= shift;
            Characters[k] = moved;
            x = moved.X + moved.Advance + Spacing.x;
        }
        (lineStart, breakAfter) = (end, -1);
        previous = Characters.Count > end ? Characters[^1].Character : 0;
        return true;
    }

    /// <summary>Ends the last line with three dots, replacing characters if there is not enough space.</summary>
    void AddDots()
    {
        const int dots = 3;
        var line = Lines[^1];
        var advance = Font.Advance('.', Size);
        while (line.Count > 1 && (Characters[^1].Character == ' ' || MaximumWidth > 0f && Characters[^1].X + Characters[^1].Advance + dots * advance > MaximumWidth))
        {
            Characters.RemoveAt(Characters.Count - 1);
            line.Count--;
        }
        if (line.Count == 0) return;
        var last = Characters[^1];
        for (var i = 0; i < dots; i++)
        {
            last.X += last.Advance;
            (last.Character, last.Advance) = ('.', advance);
            Characters.Add(last);
        }
        (line.Count, line.Width) = (line.Count + dots, last.X + advance);
        Lines[^1] = line;
    }

    /// <summary>Positions the lines one below the other and aligns them horizontally.</summary>
    public void Arrange(float areaWidth)
    {
        for (var l = 0; l < Lines.Count; l++)
        {
            var line = Lines[l];
            var free = areaWidth - line.Width;
            var shift = Alignment switch { TextAlignment.Centre => free * 0.5f, TextAlignment.Right => free, _ => 0f };
            // Only stretch lines that fill most of the width.
            var stretch = Alignment == TextAlignment.Justified && !line.EndsParagraph && line.Count > 1 && free < areaWidth * 0.35f ? free / (line.Count - 1) : 0f;
            var start = line.Count > 0 ? Characters[line.First].X : 0f;
            for (var k = 0; k < line.Count; k++)
            {
                var c = Characters[line.First + k];
                c.X += shift - start + stretch * k;
                c.Y = l * LineHeight + Size * Font.Ascent;
                c.Line = l;
                Characters[line.First + k] = c;
            }
        }
    }
}

/// <summary>Determines where lines can wrap.</summary>
static class LineBreaks
{
    const string NotAtStart = "、。，．：；！？）〉》」』】〕”’…—～·,.:;!?)]}%";
    const string NotAtEnd = "（〈《「『【〔“‘([{";

    public static bool Allowed(int after, char next)
    {
        if (after is ' ' or '\t' or '-') return true;
        if (after < 0x10000 && NotAtEnd.Contains((char)after) || NotAtStart.Contains(next)) return false;
        return IsWide(after) || IsWide(next);
    }

    static bool IsWide(int c) => c is >= 0x2E80 and < 0xD800 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000;
}

/// <summary>Reads colour tags. "[RRGGBB]" and "[RRGGBBAA]" start a colour, and "[-]" ends it. All other text in brackets is left as it is.</summary>
public static class TextMarkup
{
    /// <summary>Skips a tag at this position. Returns false if there is none.</summary>
    internal static bool Read(string text, ref int i, List<Colour>? marks)
    {
        if (i + 2 < text.Length && text[i + 1] == '-' && text[i + 2] == ']')
        {
            if (marks is { Count: > 0 }) marks.RemoveAt(marks.Count - 1);
            i += 3;
            return true;
        }
        foreach (var length in (ReadOnlySpan<int>)[6, 8])
        {
            if (i + length + 1 >= text.Length || text[i + length + 1] != ']') continue;
            if (Colour.Parse(text.AsSpan(i + 1, length)) is not { } colour || text[i + 1] == '#') continue;
            marks?.Add(colour);
            i += length + 2;
            return true;
        }
        return false;
    }

    /// <summary>Returns the text without colour tags.</summary>
    public static string Strip(string text)
    {
        if (!text.Contains('[')) return text;
        var plain = new System.Text.StringBuilder(text.Length);
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '[' && Read(text, ref i, null)) continue;
            plain.Append(text[i++]);
        }
        return plain.ToString();
    }
}
