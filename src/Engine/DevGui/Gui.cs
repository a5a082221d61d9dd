namespace Engine;

public sealed class GuiSkin : EngineObject
{
    /// <summary>Height of the letters in pixels.</summary>
    public float TextSize { get; set; } = 14f;
    public float LineHeight { get; set; } = 22f;
    public Colour Text { get; set; } = new(0.93f, 0.94f, 0.96f);
    public Colour Panel { get; set; } = new(0.1f, 0.12f, 0.16f, 0.9f);
    public Colour Control { get; set; } = new(0.24f, 0.28f, 0.36f, 0.95f);
    public Colour Marked { get; set; } = new(0.27f, 0.47f, 0.72f);
}

/// <summary>
/// Immediate-mode controls for developer pages: one pass a frame, and a click acts in the same pass. Places count in pixels from the top
/// left. Controls may change in number from pass to pass: a press belongs to the spot where it began, not to a control.
/// </summary>
public static partial class Gui
{
    const float Padding = 4f, BarWidth = 10f;

    static readonly GuiSkin plainSkin = new();
    static GuiSkin? skin;

    public static GuiSkin? Skin
    {
        get => skin != null ? skin : plainSkin;
        set => skin = value;
    }

    /// <summary>Moves and scales drawing and pointer alike.</summary>
    public static Matrix4 Matrix { get; set; } = Matrix4.Identity;
    /// <summary>Multiplied into everything that is drawn.</summary>
    public static Colour Colour { get; set; } = Colour.White;

    /// <summary>The texts of the last pass with their places on the screen, as a test or a reader would find them.</summary>
    public static IReadOnlyList<(string Text, Rect Place)> Shown => painter.Shown;

    static GuiSkin Look => Skin!;

    /// <summary>A panel with a title. Gives its place, which changes while it is dragged.</summary>
    public static Rect Window(int id, Rect rect, Action<int> draw, string title)
    {
        var outer = windowId;
        windowId = id;
        windows[id] = (ToScreen(rect), Clock.Frame, windowOrder++);
        dragged = default;
        painter.Box(rect, Look.Panel);
        painter.Box(rect with { height = Look.LineHeight }, Look.Control);
        Text(title, rect with { x = rect.x + Padding, height = Look.LineHeight });
        groups.Push(new Group(rect with { x = rect.x + Padding, y = rect.y + Look.LineHeight + Padding, width = rect.width - 2f * Padding, height = rect.height - Look.LineHeight - 2f * Padding }, true));
        windowCorner = new Vector2(rect.x, rect.y);
        try { draw(id); }
        finally
        {
            groups.Pop();
            windowId = outer;
        }
        return rect with { x = rect.x + dragged.x, y = rect.y + dragged.y };
    }

    /// <summary>The part of the window, counted from its corner, by which it can be moved; a size of 0 means all of it.</summary>
    public static void DragWindow(Rect rect = default)
    {
        if (rect.width <= 0f || rect.height <= 0f) rect = new Rect(0f, 0f, 10000f, 10000f);
        var area = rect with { x = windowCorner.x + rect.x, y = windowCorner.y + rect.y };
        if (InputState.Button && !InputState.ButtonPressed && Mine && area.Contains(PressedAt + dragSum))
        {
            dragged = Pointer - LastPointer;
            dragSum += dragged;
        }
    }

    public static void BeginHorizontal(string? style = null) => Begin(false, style);
    public static void EndHorizontal() => End(false);
    public static void BeginVertical(string? style = null) => Begin(true, style);
    public static void EndVertical() => End(true);

    public static void BeginArea(Rect rect) => groups.Push(new Group(rect, true) { Apart = true });
    public static void EndArea() => End(true);

    /// <summary>A part that is higher than its window. Gives the new position; the largest float means the end.</summary>
    public static Vector2 BeginScroll(Vector2 position, float width = 0f, float height = 0f)
    {
        var outer = Current;
        var view = Take(width > 0f ? width : outer.Free.width, height > 0f ? height : outer.Free.height);
        var content = scrollHeights.GetValueOrDefault(scrolls, view.height);
        var most = MathF.Max(0f, content - view.height);
        if (Mine && view.Contains(Pointer)) position.y -= InputState.Axis("Mouse ScrollWheel") * 60f;
        if (InputState.Button && !InputState.ButtonPressed && Mine && view.Contains(PressedAt) && Pointer != LastPointer) position.y -= Pointer.y - LastPointer.y;
        position.y = Maths.Clamp(position.y, 0f, most);
        position.x = MathF.Max(0f, MathF.Min(position.x, 0f));
        if (most > 0f)
        {
            var bar = new Rect(view.Right - BarWidth + 2f, view.y + view.height * position.y / content, BarWidth - 4f, view.height * view.height / content);
            painter.Box(bar, Look.Control);
        }
        groups.Push(new Group(view with { y = view.y - position.y, width = view.width - BarWidth, height = 1e6f }, true) { Apart = true, Scroll = scrolls++, View = view });
        painter.PushClip(ToScreen(view));
        return position;
    }

    public static void EndScroll()
    {
        if (groups.Count <= 1 || groups.Peek().Scroll < 0) return;
        var group = groups.Pop();
        scrollHeights[group.Scroll] = group.Used;
        painter.PopClip();
    }

    public static void Space(float pixels = 10f) => Current.Skip(pixels);

    /// <summary>Pushes what follows in this line to its end.</summary>
    public static void FlexibleSpace()
    {
        var group = Current;
        if (!group.Vertical) group.Skip(MathF.Max(0f, group.Free.width - lineEnds.GetValueOrDefault(group.Number)));
        group.FlexibleFrom = group.Used;
    }

    public static void Label(string text, float width = 0f, float height = 0f)
    {
        var lines = text.Count(static c => c == '\n') + 1;
        Text(text, Take(width > 0f ? width : TextWidth(text) + 2f, height > 0f ? height : Look.LineHeight * lines));
    }

    public static bool Button(string text, float width = 0f, float height = 0f)
    {
        var rect = TakeControl(text, width, height);
        Face(rect, text, false);
        return InputState.ButtonReleased && Pressed(rect);
    }

    /// <summary>True in every frame while it is held.</summary>
    public static bool RepeatButton(string text, float width = 0f, float height = 0f)
    {
        var rect = TakeControl(text, width, height);
        Face(rect, text, false);
        return InputState.Button && Pressed(rect);
    }

    public static bool Toggle(bool value, string text, float width = 0f, float height = 0f)
    {
        var rect = Take(width > 0f ? width : TextWidth(text) + Look.LineHeight + Padding, height > 0f ? height : Look.LineHeight);
        var box = new Rect(rect.x + 3f, rect.y + 4f, Look.LineHeight - 8f, Look.LineHeight - 8f);
        painter.Box(box, value ? Look.Marked : Look.Control);
        Text(text, rect with { x = rect.x + Look.LineHeight, width = rect.width - Look.LineHeight });
        return InputState.ButtonReleased && Pressed(rect) ? !value : value;
    }

    /// <summary>Several buttons in a row, one of them chosen.</summary>
    public static int Toolbar(int index, string[] texts, float height = 0f)
    {
        if (texts.Length == 0) return index;
        var rect = Take(Current.Vertical ? Current.Free.width : texts.Sum(TextWidth) + texts.Length * 4f * Padding, height > 0f ? height : Look.LineHeight);
        var each = rect.width / texts.Length;
        for (var i = 0; i < texts.Length; i++)
        {
            var part = rect with { x = rect.x + i * each, width = each - 1f };
            Face(part, texts[i], i == index);
            if (InputState.ButtonReleased && Pressed(part)) index = i;
        }
        return index;
    }

    public static float Slider(float value, float min, float max, float width = 0f)
    {
        var rect = Take(width > 0f ? width : Current.Vertical ? Current.Free.width : 150f, Look.LineHeight);
        const float knob = 10f;
        if (InputState.Button && Mine && rect.Contains(PressedAt)) value = Maths.Lerp(min, max, (Pointer.x - rect.x - knob / 2f) / MathF.Max(1f, rect.width - knob));
        painter.Box(new Rect(rect.x, rect.y + rect.height / 2f - 2f, rect.width, 4f), Look.Control);
        painter.Box(new Rect(rect.x + (rect.width - knob) * Maths.InverseLerp(min, max, value), rect.y + 3f, knob, rect.height - 6f), Look.Marked);
        return value;
    }

    /// <param name="maximum">Most characters; 0 for any number.</param>
    public static string TextField(string text, int maximum = 0, float width = 0f) => Edit(text, maximum, width, Look.LineHeight, false);
    public static string TextArea(string text, float height = 0f) => Edit(text, 0, 0f, height > 0f ? height : Look.LineHeight * 4f, true);

    static string Edit(string text, int maximum, float width, float height, bool lines)
    {
        var rect = Take(width > 0f ? width : Current.Vertical ? Current.Free.width : 150f, height);
        if (InputState.ButtonPressed && Mine) focus = rect.Contains(Pointer) ? rect.Centre : focus is { } f && rect.Contains(f) ? null : focus;
        var focused = focus is { } at && rect.Contains(at);
        Editing |= focused;
        if (focused)
        {
            foreach (var (key, typed) in InputState.TakeStrokes())
            {
                if (key == Keys.Backspace && text.Length > 0) text = text[..^1];
                else if (key == Keys.Enter && lines) text += "\n";
                else text += typed;
            }
            if (maximum > 0 && text.Length > maximum) text = text[..maximum];
        }
        painter.Box(rect, focused ? Look.Marked * new Colour(0.6f, 0.6f, 0.6f) : Look.Control * new Colour(0.7f, 0.7f, 0.7f));
        painter.PushClip(ToScreen(rect));
        painter.Text(focused ? text + "|" : text, rect with { x = rect.x + Padding }, Look, marks: false);
        painter.PopClip();
        return text;
    }

    static Rect TakeControl(string text, float width, float height)
    {
        var natural = TextWidth(text) + 4f * Padding;
        return Take(width > 0f ? width : Current.Vertical ? MathF.Max(natural, Current.Free.width) : natural, height > 0f ? height : Look.LineHeight);
    }

    static void Face(Rect rect, string text, bool chosen)
    {
        var under = Mine && rect.Contains(Pointer);
        var colour = chosen ? Look.Marked : Look.Control;
        painter.Box(new Rect(rect.x, rect.y + 1f, rect.width, rect.height - 2f), under ? colour * (InputState.Button ? 0.75f : 1.2f) : colour);
        Text(text, rect with { x = rect.x + (rect.width - TextWidth(text)) / 2f });
    }

    static float TextWidth(string text) => painter.Measure(text, Look);
    static void Text(string text, Rect rect) => painter.Text(text, rect, Look, marks: true);

    /// <summary>The press began here and the pointer is still here.</summary>
    static bool Pressed(Rect rect) => Mine && rect.Contains(Pointer) && rect.Contains(PressedAt) && Current.Shows(Pointer);
}
