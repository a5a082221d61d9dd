/*
 * Draws editable text fields and applies key strokes to the one with focus. The caller passes the
 * text in on each pass and must keep the returned text, while focus and caret are shared by all
 * fields. Pass clears the focus on a press before the pages run, so Edit can give it to the field
 * under the pointer. Edit then lets Type change the text and lays out the result, so changes show
 * in the same pass.
 */
namespace Engine;

// Contains the text fields. At most one of them has keyboard focus.
public static partial class Gui
{
    /// <summary>
    /// The centre of the focused field, in the coordinates of the controls. The field whose area
    /// contains this point has focus, so focus follows the place and not the text.
    /// </summary>
    static Vector2? focus;
    static int caret;

    /// <summary>Whether a text field had keyboard focus in the last pass.</summary>
    internal static bool Editing { get; private set; }

    /// <summary>Shows a text field and returns its new text.</summary>
    /// <param name="maximum">The maximum number of characters, or 0 for no limit.</param>
    /// <param name="width">The width, or 0 for the free width of a column.</param>
    public static string TextField(string text, int maximum = 0, float width = 0f) => Edit(text, maximum, width, Look.LineHeight, false);
    public static string TextArea(string text, float height = 0f) => Edit(text, 0, 0f, height > 0f ? height : Look.LineHeight * 4f, true);

    static void LeaveField() => focus = null;

    static string Edit(string text, int maximum, float width, float height, bool lines)
    {
        var rect = Take(width > 0f ? width : Current.Vertical ? Current.Free.width : 150f, height);
        var inner = rect with { x = rect.x + Padding, width = rect.width - 2f * Padding };
        float wrap = lines ? inner.width : 0f, lineHeight = Look.LineHeight * scale;
        Solid(rect);
        if (InputState.Frame.ButtonPressed && Mine && Reaches && rect.Contains(pointer))
        {
            focus = rect.Centre;
            isHeld = true;
            // Layouts measure in screen pixels, so the pointer's offset is multiplied by the
            // scale.
            caret = Layout(text, Look.TextSize, wrap, marks: false).IndexAt((pointer.x - inner.x) * scale, (pointer.y - inner.y) * scale, lineHeight);
        }
        var focused = focus is { } at && rect.Contains(at);
        if (focused)
        {
            Editing = true;
            text = Type(text, maximum, lines, wrap);
        }
        Box(rect, focused ? Look.Marked * new Colour(0.45f, 0.45f, 0.45f) : Look.Control * new Colour(0.6f, 0.6f, 0.6f));
        var layout = Layout(text, Look.TextSize, wrap, marks: false);
        var place = layout.PlaceOf(caret);
        // Scroll so that the text cursor stays visible.
        var (left, up) = focused ? (MathF.Max(0f, place.X / scale + 2f - inner.width), MathF.Max(0f, (place.Line + lineHeight) / scale - inner.height)) : (0f, 0f);
        painter.PushClip(ToScreen(rect));
        Text(text, layout, new Rect(inner.x - left, inner.y - up, MathF.Max(1f, inner.width + left), MathF.Max(1f, inner.height + up)), Look.TextSize, Look.Text);
        // With an inner width of 100 and the caret at 130, left is 32 and the caret is drawn at
        // 98, just inside the clip.
        if (focused) Box(new Rect(inner.x - left + place.X / scale, inner.y - up + place.Line / scale + 3f, 1.5f, Look.LineHeight - 6f), Look.Text);
        painter.PopClip();
        return text;
    }

    static string Type(string text, int maximum, bool lines, float wrap)
    {
        // The caller may pass a shorter text than in the last pass, and an index beyond its end
        // would make Insert throw.
        caret = Math.Clamp(caret, 0, text.Length);
        foreach (var (key, typed, control, _) in InputState.Frame.TakeStrokes())
        {
            if (typed.Length > 0) Insert(typed);
            else if (control) Control(key);
            else Press(key);
        }
        return text;

        void Insert(string typed)
        {
            typed = typed.ReplaceLineEndings("\n").Replace("\t", "  ");
            if (!lines) typed = typed.Replace('\n', ' ');
            // With a maximum of 10 and 8 characters present, only 2 of 5 typed ones are kept. Text
            // that is already too long is not cut.
            if (maximum > 0) typed = typed[..Math.Clamp(maximum - text.Length, 0, typed.Length)];
            text = text.Insert(caret, typed);
            caret += typed.Length;
        }

        void Control(int key)
        {
            if (key == 'v') Insert(GameWindow.Clipboard);
            else if (key == 'c') GameWindow.Clipboard = text;
        }

        void Press(int key)
        {
            switch (key)
            {
                case Keys.Backspace when caret > 0: text = text.Remove(--caret, 1); break;
                case Keys.Delete when caret < text.Length: text = text.Remove(caret, 1); break;
                case Keys.Left: caret = Math.Max(0, caret - 1); break;
                case Keys.Right: caret = Math.Min(text.Length, caret + 1); break;
                case Keys.Up when lines: MoveLine(-1f); break;
                case Keys.Down when lines: MoveLine(1f); break;
                // Searches from before the caret, so that a line break at the caret does not
                // count. In "ab\ncd", 5 becomes 3. Wrapped lines are not considered.
                case Keys.Home: caret = caret == 0 ? 0 : text.LastIndexOf('\n', caret - 1) + 1; break;
                case Keys.End: caret = text.IndexOf('\n', caret) is >= 0 and var end ? end : text.Length; break;
                case Keys.Enter when lines: Insert("\n"); break;
                case Keys.Tab when lines: Insert("\t"); break;
                case Keys.Escape: LeaveField(); break;
            }
        }

        void MoveLine(float by)
        {
            var layout = Layout(text, Look.TextSize, wrap, marks: false);
            var lineHeight = Look.LineHeight * scale;
            var (x, line) = layout.PlaceOf(caret);
            // Aims at the middle of the target line. With a line height of 22 and the caret's line
            // at 44, up gives 33 and down gives 77.
            caret = layout.IndexAt(x, line + (by + 0.5f) * lineHeight, lineHeight);
        }
    }
}
