namespace Engine;

public static partial class Gui
{
    /// <summary>A column or row of controls.</summary>
    sealed class Group
    {
        public Rect Area;
        public bool Vertical;
        public int Number;
        /// <summary>The length used along the group, and the size of the largest control across it.</summary>
        public float Used, Across;
        public float FlexibleFrom;
        /// <summary>Whether the group takes no space in its parent.</summary>
        public bool Apart;
        public bool Scroll;
        public int ScrollId;
        /// <summary>The index of the vertices that are reserved for the background box, or -1.</summary>
        public int Box;

        public Rect Free => Vertical
            ? new Rect(Area.x, Area.y + Used, Area.width, MathF.Max(0f, Area.height - Used))
            : new Rect(Area.x + Used, Area.y, MathF.Max(0f, Area.width - Used), Area.height);

        public void Skip(float length) => Used += length;

        public Rect Take(float width, float height)
        {
            var free = Free;
            Used += Vertical ? height + 1f : width + 2f;
            Across = MathF.Max(Across, Vertical ? width : height);
            return new Rect(free.x, free.y, width, height);
        }
    }

    static readonly GuiPainter painter = new();
    /// <summary>A pool of groups. The first <see cref="depthNow"/> ones are open.</summary>
    static readonly List<Group> groups = [];
    static readonly Dictionary<int, (Rect Place, int Frame, int Order)> windows = [];
    /// <summary>Measurements from the last pass: the height of scrolled content, and the length of what follows a flexible space.</summary>
    static readonly Dictionary<int, float> scrollHeights = [], lineEnds = [];
    /// <summary>The areas that block clicks on the game, in screen coordinates.</summary>
    static readonly List<Rect> solid = [];
    static int depthNow, groupNumber, scrolls, windowId = -1, windowOrder, ownWindow = -1;
    /// <summary>The pointer positions at the last press and in the last pass, in pixels from the top left of the screen.</summary>
    static Vector2 pressedOnScreen, lastOnScreen;
    /// <summary>The pointer positions now, in the last pass and at the last press, in the coordinates of the controls.</summary>
    static Vector2 pointer, lastPointer, pressedAt;
    static Vector2 dragged, dragSum, windowCorner;
    static float scale = 1f;
    /// <summary>Whether the press belongs to a control such as a slider or text field, so that dragging does not scroll.</summary>
    static bool isHeld;
    static int sliders, heldSlider;
    static float heldValue, heldPixel;

    static Group Current => groups[depthNow - 1];

    static Vector2 OnScreen => new(InputState.Frame.Pointer.x, GameWindow.Height - InputState.Frame.Pointer.y);

    static void ReadMatrix()
    {
        var back = matrix.Inverse;
        (pointer, lastPointer, pressedAt) = (back.Point(OnScreen), back.Point(lastOnScreen), back.Point(pressedOnScreen));
        scale = ToScreen(new Rect(0f, 0f, 1f, 1f)).height;
    }

    /// <summary>
    /// Whether the pointer belongs to the window that is being drawn. This is the topmost window under the pointer or, during a press, the one in
    /// which the press began.
    /// </summary>
    static bool Mine => ownWindow == windowId;
    /// <summary>Whether the pointer is in the visible part of the current area.</summary>
    static bool Reaches => painter.Shows(OnScreen);

    /// <summary>Returns whether a developer page covers a point, given in pixels from the bottom left. The game then ignores touches there.</summary>
    public static bool Covers(Vector2 point)
    {
        var p = new Vector2(point.x, GameWindow.Height - point.y);
        foreach (var place in solid)
            if (place.Contains(p)) return true;
        return false;
    }

    /// <summary>Clears the state of the last run.</summary>
    internal static void Reset()
    {
        solid.Clear();
        windows.Clear();
        Editing = false;
        LeaveField();
        skin = null;
        plainSkin.ButtonTextSize = plainSkin.TextSize;
    }

    /// <summary>Runs one pass over all pages.</summary>
    internal static void Pass()
    {
        painter.Begin();
        Editing = false;
        solid.Clear();
        (depthNow, groupNumber, scrolls, sliders, windowOrder, windowId) = (0, 0, 1, 0, 0, -1);
        if (InputState.Frame.ButtonPressed)
        {
            (pressedOnScreen, dragSum, lastOnScreen, isHeld, heldSlider) = (OnScreen, default, OnScreen, false, -1);
            LeaveField();
        }
        if (!InputState.Frame.Button || InputState.Frame.ButtonPressed) ownWindow = WindowUnder(OnScreen);
        if (Phases.HasDevPages)
        {
            Matrix = Matrix4.Identity;
            Open(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height), true);
            Phases.RunDevPage();
            Matrix = Matrix4.Identity;
            Colour = Colour.White;
        }
        lastOnScreen = OnScreen;
        painter.InWindow = true;
        ShowNotices();
    }

    /// <summary>Draws the current notice, and darkens the screen if the brightness is reduced.</summary>
    static void ShowNotices()
    {
        if (GameWindow.Toast is { Length: > 0 } toast)
        {
            var layout = painter.Layout(toast, plainSkin.TextSize, plainSkin.LineHeight, marks: false);
            float width = layout.Width + 40f, height = plainSkin.LineHeight + 14f;
            var place = new Rect((GameWindow.Width - width) / 2f, GameWindow.Height * 0.9f, width, height);
            painter.Box(place, new Colour(0.05f, 0.06f, 0.08f, 0.8f));
            painter.Text(toast, layout, place with { x = place.x + 20f, y = place.y + 7f }, plainSkin.TextSize, plainSkin.LineHeight, plainSkin.Text);
        }
        if (GameWindow.Dim is >= 0f and < 1f) painter.Box(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height), new Colour(0f, 0f, 0f, 0.85f * (1f - GameWindow.Dim)));
    }

    internal static DrawBatch? Picture => painter.End();

    static int WindowUnder(Vector2 p)
    {
        int found = -1, highest = -1;
        foreach (var (id, (place, frame, order)) in windows)
            if (frame >= Clock.Frame - 1 && place.Contains(p) && order > highest) (found, highest) = (id, order);
        return found;
    }

    static Group Open(Rect area, bool vertical)
    {
        if (groups.Count == depthNow) groups.Add(new Group());
        var group = groups[depthNow++];
        (group.Area, group.Vertical, group.Number) = (area, vertical, groupNumber++);
        (group.Used, group.Across, group.FlexibleFrom, group.Apart, group.Scroll, group.Box) = (0f, 0f, -1f, false, false, -1);
        return group;
    }

    static Group Close() => groups[--depthNow];

    static void CloseTo(int depth) => depthNow = Math.Min(depthNow, depth);

    static void Begin(bool vertical, string? style)
    {
        var free = Current.Free;
        if (style is not "box")
        {
            Open(free, vertical);
            return;
        }
        var inside = new Rect(free.x + Padding, free.y + Padding, free.width - 2f * Padding, free.height - 2f * Padding);
        Open(inside, vertical).Box = painter.Reserve();
    }

    static void End(bool vertical)
    {
        // Ignore surplus End calls so that they do not affect other pages.
        if (depthNow <= 1 || Current.Vertical != vertical || Current.Scroll) return;
        var group = Close();
        if (group.FlexibleFrom >= 0f) lineEnds[group.Number] = group.Used - group.FlexibleFrom;
        if (group.Apart) return;
        var (width, height) = vertical ? (group.Across, group.Used) : (group.Used, group.Across);
        if (group.Box >= 0) (width, height) = (MathF.Max(width + 2f * Padding, Current.Vertical ? Current.Free.width : 0f), height + 2f * Padding);
        var place = Current.Take(width, height);
        if (group.Box >= 0) painter.Fill(group.Box, ToScreen(place), Look.Box);
    }

    static Rect Take(float width, float height) => Current.Take(width, height);

    static Rect ToScreen(Rect r)
    {
        Vector3 a = matrix.Point(new Vector3(r.x, r.y, 0f)), b = matrix.Point(new Vector3(r.Right, r.Top, 0f));
        return new Rect(a.x, a.y, b.x - a.x, b.y - a.y);
    }

    /// <summary>Marks an area as blocking clicks. Controls in windows do not need it, because a window blocks clicks in its whole area.</summary>
    static void Solid(Rect rect)
    {
        if (windowId < 0) solid.Add(ToScreen(rect));
    }

    static void Box(Rect rect, Colour colour) => painter.Box(ToScreen(rect), colour);

    static GuiLayout Layout(string text, float size, float width = 0f, bool marks = true) =>
        painter.Layout(text, size * scale, Look.LineHeight * scale, width * scale, marks);

    static void Text(string text, GuiLayout layout, Rect rect, float size, Colour colour) =>
        painter.Text(text, layout, ToScreen(rect), size * scale, Look.LineHeight * scale, colour);

    /// <summary>Draws text in the centre of an area, and shrinks it if necessary.</summary>
    static void Centre(string text, Rect rect, float size, Colour colour)
    {
        var layout = Fit(text, rect.width - 4f, ref size);
        var lines = MathF.Round(layout.Height / (Look.LineHeight * scale));
        if (rect.height * 0.85f < size * lines)
        {
            size = rect.height * 0.85f / lines;
            layout = Layout(text, size);
        }
        float x = rect.x + MathF.Max(2f, (rect.width - layout.Width / scale) / 2f), y = rect.y + (rect.height - layout.Height / scale) / 2f;
        Text(text, layout, rect with { x = x, y = y }, size, colour);
    }

    static GuiLayout Fit(string text, float width, ref float size)
    {
        var layout = Layout(text, size);
        if (layout.Width <= width * scale || width <= 0f) return layout;
        size *= width * scale / layout.Width;
        return Layout(text, size);
    }
}
