/*
 * Shows a message text with a currency icon set into it. SetTextAnalyseSymbol clears the old
 * sprites, tries the marks in the order of the table and writes the text to the label. DrawIcon
 * swaps the mark for a gap and works out the icon's place, with LineStart and HalfLine measuring
 * the line it falls on. All widths come from Printed, which gives 0 without a font.
 */
using Engine;
using WidgetKit;

public partial class MessageBoxLogic
{
    /// <summary>Currency marks in texts, and the sprites that take their place.</summary>
    static readonly (string Symbol, string Icon)[] symbols = [("#q1", "qian1"), ("#q2", "qian2"), ("#q3", "qian3"), ("#q5", "qian5")];

    const string WideSpace = "\u3000";

    /// <summary>
    /// Negative until DrawIcon first measures the font; the value is then kept for later texts.
    /// </summary>
    float TextHeight = -1f;

    /// <summary>Sets the text; one kind of currency mark in it becomes an icon over a gap of wide spaces.</summary>
    public void SetTextAnalyseSymbol(string? text)
    {
        if (text is null || labelText == null) return;
        // Must run before DrawIcon loads the new icon, since it destroys all sprites it finds
        // under the message.
        if (m_MessageInfo != null)
            foreach (var old in m_MessageInfo.GetAllInTree<Sprite>(true)) Destroy(old.Object);
        foreach (var (symbol, icon) in symbols)
        {
            // A mark at the very start stays text.
            if (text.IndexOf(symbol, StringComparison.Ordinal) is not (> 0 and var at)) continue;
            // A failed attempt leaves the text unchanged, and the next kind of mark is tried.
            // After a success, marks of other kinds stay text.
            if (DrawIcon(ref text, symbol, icon, at)) break;
        }
        labelText.Text = text;
    }

    bool DrawIcon(ref string text, string symbol, string iconName, int at)
    {
        float wrap = labelText!.Width, gapUnit = Printed(WideSpace);
        // Without a width or a font there is nothing to place an icon by.
        if (wrap <= 0f || gapUnit <= 0f || m_MessageInfo == null) return false;
        if (!ResourceManager.LoadMessageIcon(m_MessageInfo).Lives(out var icon) || !icon.Get<Sprite>().Lives(out var sprite)) return false;
        if (TextHeight < 0f) TextHeight = m_Font!.PrintedSize(" ").y;

        var before = Printed(text[..at]);
        var line = (int)MathF.Floor(before / wrap);
        var lines = (int)MathF.Ceiling(Printed(text) / wrap);
        sprite.SpriteName = iconName;
        // Rounded up so that the gap is never narrower than the icon: a width of 50 over spaces of
        // 20 takes 3.
        var gaps = (int)MathF.Ceiling(sprite.Width / gapUnit);
        text = text.Replace(symbol, new string(WideSpace[0], gaps), StringComparison.Ordinal);

        var lineStart = LineStart(text, at, line * wrap);
        var half = HalfLine(text, at, lineStart, wrap);
        // Positions count from the middle of the text. Across, it is the gap's centre less half
        // the line; upwards, three lines of height 20 lie at 20, 0 and -20.
        icon.Transform.LocalPosition = new Vector3(
            before - lineStart + gapUnit * gaps * 0.5f - half, TextHeight * 0.5f * (lines - 1) - TextHeight * line, 0f);
        return true;
    }

    float LineStart(string text, int at, float limit)
    {
        var start = 0f;
        // Finds the widest beginning of the text that fits the limit: with a limit of 200 and
        // beginnings of 190 and 205, the line starts at 190. The first line has limit 0 and starts
        // at 0.
        for (var j = 0; limit > 0f && j < at; j++)
            if (Printed(text[..j]) is var width && width <= limit) start = MathF.Max(start, width);
        return start;
    }

    float HalfLine(string text, int at, float lineStart, float wrap)
    {
        var half = 0f;
        for (var j = at + 1; j < text.Length; j++)
        {
            var width = Printed(text[..j]) - lineStart;
            // The line is full here, so half keeps the last width that fitted.
            if (width > wrap) break;
            half = width * 0.5f;
        }
        return half;
    }

    float Printed(string text) => m_Font != null ? m_Font.PrintedSize(text).x : 0f;
}
