namespace Engine;

public sealed class GuiSkin : EngineObject
{
    /// <summary>The text size in pixels at a scale of 1.</summary>
    public float TextSize { get; set; } = 14f;
    /// <summary>The text size on buttons. Text that does not fit is made smaller.</summary>
    public float ButtonTextSize { get; set; } = 14f;
    public float LineHeight { get; set; } = 22f;
    public Colour Text { get; set; } = new(0.93f, 0.94f, 0.96f);
    public Colour ButtonText { get; set; } = new(0.93f, 0.94f, 0.96f);
    public Colour Panel { get; set; } = new(0.1f, 0.12f, 0.16f, 0.9f);
    /// <summary>The background of a group within a panel.</summary>
    public Colour Box { get; set; } = new(0.03f, 0.04f, 0.06f, 0.55f);
    public Colour Control { get; set; } = new(0.24f, 0.28f, 0.36f, 0.95f);
    public Colour Marked { get; set; } = new(0.27f, 0.47f, 0.72f);
}

/// <summary>
/// Immediate-mode controls for developer pages. There is one pass per frame, and clicks take effect in the same pass. Coordinates are in pixels from
/// the top left. A press is remembered by its position instead of its control, because the number of controls can change between passes.
/// </summary>
public static partial class Gui
{
    const float Padding = 4f, BarWidth = 12f, TitleHeight = 18f;
    /// <summary>The maximum distance in pixels that the window may be dragged during a click. If it moves further, its buttons ignore the click.</summary>
    const float MaxSlip = 3f;

    static readonly GuiSkin plainSkin = new();
    static GuiSkin? skin;
    static Matrix4 matrix = Matrix4.Identity;

    public static GuiSkin? Skin
    {
        get => skin != null ? skin : plainSkin;
        set => skin = value;
    }

    /// <summary>The transform applied to drawing and pointer positions.</summary>
    public static Matrix4 Matrix
    {
        get => matrix;
        set
        {
            matrix = value;
            ReadMatrix();
        }
    }

    /// <summary>A colour that is multiplied with everything that is drawn.</summary>
    public static Colour Colour { get; set; } = Colour.White;

    /// <summary>The text shown in the last pass, with its positions on the screen. Tests use them to find controls.</summary>
    public static IReadOnlyList<(string Text, Rect Place)> Shown => painter.Shown;

    /// <summary>The free space in the current group, for controls that fill it.</summary>
    public static float FreeWidth => Current.Free.width;
    public static float FreeHeight => Current.Free.height;

    /// <summary>The size of the screen in the coordinates of the controls.</summary>
    public static (float Width, float Height) ScreenSize => (GameWindow.Width / scale, GameWindow.Height / scale);

    static GuiSkin Look => Skin!;

    /// <summary>Draws a window with a title. Returns its new position, which changes while it is dragged.</summary>
    public static Rect Window(int id, Rect rect, Action<int> draw, string title)
    {
        var outer = windowId;
        windowId = id;
        painter.InWindow = true;
        var screen = ToScreen(rect);
        windows[id] = (screen, Clock.Frame, windowOrder++);
        solid.Add(screen);
        dragged = default;
        Box(rect, Look.Panel);
        Box(rect with { height = TitleHeight }, Look.Control);
        Centre(title, rect with { height = TitleHeight }, Look.TextSize, Look.Text);
        var depth = depthNow;
        Open(new Rect(rect.x + Padding, rect.y + TitleHeight + Padding, rect.width - 2f * Padding, rect.height - TitleHeight - 2f * Padding), true).Apart = true;
        windowCorner = new Vector2(rect.x, rect.y);
        painter.PushClip(screen);
        try { draw(id); }
        finally
        {
            CloseTo(depth);
            painter.PopClip();
            windowId = outer;
            painter.InWindow = outer >= 0;
        }
        return rect with { x = rect.x + dragged.x, y = rect.y + dragged.y };
    }

    /// <summary>
    /// Makes a part of the current window draggable. The area is relative to the window's corner. If it is empty, the whole window can be dragged.
    /// </summary>
    public static void DragWindow(Rect rect = default)
    {
        if (rect.width <= 0f || rect.height <= 0f) rect = new Rect(0f, 0f, 10000f, 10000f);
        var area = rect with { x = windowCorner.x + rect.x, y = windowCorner.y + rect.y };
        if (InputState.Frame.Button && !InputState.Frame.ButtonPressed && Mine && area.Contains(pressedAt + dragSum))
        {
            dragged = pointer - lastPointer;
            dragSum += dragged;
        }
    }

    /// <summary>Runs code that may throw, and closes the groups that it left open. Returns whether it succeeded.</summary>
    public static bool Try(Action part, Action<Exception> failed)
    {
        var (depth, clips) = (depthNow, painter.Clips);
        try
        {
            part();
            return true;
        }
        catch (Exception e)
        {
            CloseTo(depth);
            painter.PopTo(clips);
            failed(e);
            return false;
        }
    }

    public static void BeginHorizontal(string? style = null) => Begin(false, style);
    public static void EndHorizontal() => End(false);
    public static void BeginVertical(string? style = null) => Begin(true, style);
    public static void EndVertical() => End(true);

    /// <summary>Begins an area with a fixed position, relative to the corner of the surrounding window.</summary>
    public static void BeginArea(Rect rect) =>
        Open(windowId < 0 ? rect : rect with { x = windowCorner.x + rect.x, y = windowCorner.y + rect.y }, true).Apart = true;
    public static void EndArea() => End(true);

    /// <summary>Begins a scrollable area and returns the new scroll position. To scroll to the end, pass <see cref="float.MaxValue"/>.</summary>
    /// <param name="position">The current scroll position.</param>
    /// <param name="width">The width, or 0 for all available space.</param>
    /// <param name="height">The height, or 0 for all available space.</param>
    /// <param name="id">An ID that distinguishes areas shown alternately in the same place.</param>
    public static Vector2 BeginScroll(Vector2 position, float width = 0f, float height = 0f, int id = 0)
    {
        var outer = Current;
        var view = Take(width > 0f ? width : outer.Free.width, height > 0f ? height : outer.Free.height);
        if (id == 0) id = scrolls++;
        var known = scrollHeights.TryGetValue(id, out var content);
        if (!known) content = view.height;
        var most = known ? MathF.Max(0f, content - view.height) : position.y < float.MaxValue ? position.y : 0f;
        if (Mine && view.Contains(pointer) && Reaches)
            position.y -= InputState.Frame.Wheel * 60f;
        var bar = new Rect(view.Right - BarWidth + 2f, view.y, BarWidth - 2f, view.height);
        if (InputState.Frame.Button && !InputState.Frame.ButtonPressed && Mine && !isHeld && view.Contains(pressedAt) && pointer != lastPointer)
            position.y -= (pointer.y - lastPointer.y) * (bar.Contains(pressedAt) ? -content / view.height : 1f);
        position = new Vector2(0f, Maths.Clamp(position.y, 0f, most));
        if (most > 0f && known)
        {
            Box(bar, Look.Box);
            var length = MathF.Max(16f, view.height * view.height / content);
            Box(new Rect(bar.x + 1f, view.y + (view.height - length) * position.y / most, bar.width - 2f, length), Look.Control);
        }
        var group = Open(view with { y = view.y - position.y, width = view.width - BarWidth, height = 1e6f }, true);
        (group.Apart, group.Scroll, group.ScrollId) = (true, true, id);
        painter.PushClip(ToScreen(view));
        return position;
    }

    public static void EndScroll()
    {
        if (depthNow <= 1 || !Current.Scroll) return;
        var group = Close();
        scrollHeights[group.ScrollId] = group.Used;
        painter.PopClip();
    }

    public static void Space(float pixels = 10f) => Current.Skip(pixels);

    /// <summary>Aligns the rest of the row to its right end.</summary>
    public static void FlexibleSpace()
    {
        var group = Current;
        if (!group.Vertical) group.Skip(MathF.Max(0f, group.Free.width - lineEnds.GetValueOrDefault(group.Number)));
        group.FlexibleFrom = group.Used;
    }

    /// <summary>Shows text. Long lines are wrapped unless a height is given.</summary>
    public static void Label(string text, float width = 0f, float height = 0f)
    {
        var room = width > 0f ? width : Current.Free.width;
        var layout = Layout(text, Look.TextSize, height > 0f ? 0f : room);
        var rect = Take(width > 0f ? width : layout.Width / scale + 2f, height > 0f ? height : layout.Height / scale);
        Text(text, layout, rect, Look.TextSize, Look.Text);
    }

    public static bool Button(string text, float width = 0f, float height = 0f)
    {
        var rect = TakeControl(text, width, height);
        Face(rect, text, false);
        return InputState.Frame.ButtonReleased && Pressed(rect) && dragSum.Length < MaxSlip;
    }

    /// <summary>Shows a button that returns true every frame while it is held.</summary>
    public static bool RepeatButton(string text, float width = 0f, float height = 0f)
    {
        var rect = TakeControl(text, width, height);
        Face(rect, text, false);
        if (!InputState.Frame.Button || !Pressed(rect)) return false;
        return isHeld = true;
    }

    /// <summary>Shows a check box. Long text is shrunk to fit the width, or wrapped if no width is given.</summary>
    public static bool Toggle(bool value, string text, float width = 0f, float height = 0f)
    {
        var (line, size) = (Look.LineHeight, Look.TextSize);
        var layout = width > 0f ? Fit(text, width - line, ref size) : Layout(text, size, height > 0f ? 0f : Current.Free.width - line);
        var rect = Take(width > 0f ? width : layout.Width / scale + line + Padding, height > 0f ? height : layout.Height / scale);
        Solid(rect);
        if (!painter.Shows(ToScreen(rect))) return value;
        Box(new Rect(rect.x + 4f, rect.y + 5f, line - 10f, line - 10f), value ? Look.Marked : Look.Control);
        Text(text, layout, rect with { x = rect.x + line, width = rect.width - line }, size, Look.Text);
        return InputState.Frame.ButtonReleased && Pressed(rect) ? !value : value;
    }

    /// <summary>Shows a row of buttons, one of which is selected. Their widths depend on their labels.</summary>
    public static int Toolbar(int index, string[] texts, float height = 0f, float maximumWidth = float.MaxValue)
    {
        if (texts.Length == 0) return index;
        var natural = 0f;
        foreach (var text in texts) natural += ButtonWidth(text);
        var rect = Take(MathF.Min(maximumWidth, Current.Vertical ? Current.Free.width : natural), height > 0f ? height : Look.LineHeight);
        var spare = MathF.Max(0f, rect.width - natural) / texts.Length;
        var shrink = MathF.Min(1f, rect.width / natural);
        var x = rect.x;
        for (var i = 0; i < texts.Length; i++)
        {
            var width = ButtonWidth(texts[i]) * shrink + spare;
            var part = rect with { x = x, width = width - 1f };
            x += width;
            Face(part, texts[i], i == index);
            if (InputState.Frame.ButtonReleased && Pressed(part)) index = i;
        }
        return index;
    }

    public static float Slider(float value, float min, float max, float width = 0f)
    {
        var rect = Take(width > 0f ? width : Current.Vertical ? Current.Free.width : 150f, Look.LineHeight);
        const float knob = 10f;
        var (number, way) = (sliders++, MathF.Max(1f, rect.width - knob));
        Solid(rect);
        if (InputState.Frame.ButtonPressed && Mine && Reaches && rect.Contains(pointer))
        {
            value = Maths.Lerp(min, max, (pointer.x - rect.x - knob / 2f) / way);
            (isHeld, heldSlider, heldValue, heldPixel) = (true, number, value, (max - min) / (way * scale));
        }
        // Use the distance from the start of the drag, because the slider may change the size of its own window.
        else if (InputState.Frame.Button && heldSlider == number) value = Maths.Clamp(heldValue + (OnScreen.x - pressedOnScreen.x) * heldPixel, min, max);
        Box(new Rect(rect.x, rect.y + rect.height / 2f - 2f, rect.width, 4f), Look.Control);
        Box(new Rect(rect.x + way * Maths.InverseLerp(min, max, value), rect.y + 3f, knob, rect.height - 6f), Look.Marked);
        return value;
    }

    static Rect TakeControl(string text, float width, float height)
    {
        var natural = ButtonWidth(text);
        return Take(width > 0f ? width : Current.Vertical ? MathF.Max(natural, Current.Free.width) : natural, height > 0f ? height : Look.LineHeight);
    }

    static float ButtonWidth(string text) => Layout(text, Look.ButtonTextSize).Width / scale + 4f * Padding;

    static void Face(Rect rect, string text, bool chosen)
    {
        Solid(rect);
        var under = Mine && Reaches && rect.Contains(pointer);
        var colour = chosen ? Look.Marked : Look.Control;
        Box(new Rect(rect.x, rect.y + 1f, rect.width, rect.height - 2f), under ? colour * (InputState.Frame.Button ? 0.75f : 1.2f) : colour);
        Centre(text, rect, Look.ButtonTextSize, Look.ButtonText);
    }

    /// <summary>Returns whether the press began in this area and the pointer is still there.</summary>
    static bool Pressed(Rect rect) => Mine && rect.Contains(pointer) && rect.Contains(pressedAt) && Reaches;
}
