namespace Engine;

public static partial class Gui
{
    /// <summary>A column or line of controls.</summary>
    sealed class Group(Rect area, bool vertical)
    {
        public readonly Rect Area = area;
        public readonly bool Vertical = vertical;
        public readonly int Number = groupNumber++;
        /// <summary>Length along the group, and the widest control across it.</summary>
        public float Used, Across;
        public float FlexibleFrom = -1f;
        /// <summary>Takes no room in the group around it.</summary>
        public bool Apart;
        public int Scroll = -1;
        public Rect? View;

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

        public bool Shows(Vector2 p) => View is not { } view || view.Contains(p);
    }

    static readonly GuiPainter painter = new();
    static readonly Stack<Group> groups = new();
    static readonly Dictionary<int, (Rect Place, int Frame, int Order)> windows = [];
    /// <summary>Known from the last pass: how high a scrolled part is, and how long a line's end behind its flexible space.</summary>
    static readonly Dictionary<int, float> scrollHeights = [], lineEnds = [];
    static int groupNumber, scrolls, windowId = -1, windowOrder, ownWindow = -1;
    /// <summary>On the screen, counted from the top.</summary>
    static Vector2 pressedOnScreen, lastOnScreen;
    static Vector2 dragged, dragSum, windowCorner;
    static Vector2? focus;

    /// <summary>A text field of the last pass takes what is typed.</summary>
    internal static bool Editing { get; private set; }

    static Group Current => groups.Peek();

    /// <summary>The pointer in the space of the controls.</summary>
    static Vector2 Pointer => FromScreen(OnScreen);
    static Vector2 LastPointer => FromScreen(lastOnScreen);
    static Vector2 PressedAt => FromScreen(pressedOnScreen);
    static Vector2 OnScreen => new(InputState.Pointer.x, GameWindow.Height - InputState.Pointer.y);
    static Vector2 FromScreen(Vector2 p) => Matrix.Inverse.Point(p);

    /// <summary>No other window lies over the pointer.</summary>
    static bool Mine => ownWindow == windowId;

    /// <summary>One pass over all pages.</summary>
    internal static void Pass()
    {
        painter.Begin();
        groups.Clear();
        Editing = false;
        (groupNumber, scrolls, windowOrder, windowId) = (0, 0, 0, -1);
        if (InputState.ButtonPressed) (pressedOnScreen, dragSum, lastOnScreen) = (OnScreen, default, OnScreen);
        if (!InputState.Button || InputState.ButtonPressed) ownWindow = WindowUnder(OnScreen);
        if (Phases.HasDevPages)
        {
            groups.Push(new Group(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height), true));
            Phases.RunDevPage();
        }
        Matrix = Matrix4.Identity;
        Colour = Colour.White;
        lastOnScreen = OnScreen;
        ShowNotices();
    }

    /// <summary>A short text of the program over everything, and a window that was asked to be darker.</summary>
    static void ShowNotices()
    {
        if (GameWindow.Toast is { Length: > 0 } toast)
        {
            float width = painter.Measure(toast, plainSkin) + 40f, height = plainSkin.LineHeight + 14f;
            var place = new Rect((GameWindow.Width - width) / 2f, GameWindow.Height * 0.82f, width, height);
            painter.Box(place, new Colour(0.05f, 0.06f, 0.08f, 0.8f));
            painter.Text(toast, place with { x = place.x + 20f, y = place.y + 7f }, plainSkin, marks: false);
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

    static void Begin(bool vertical, string? style)
    {
        var free = Current.Free;
        groups.Push(new Group(free, vertical));
        if (style is "box") painter.Box(free with { height = Look.LineHeight }, Look.Panel);
    }

    static void End(bool vertical)
    {
        // A page that closes more than it opened spoils only itself.
        if (groups.Count <= 1 || groups.Peek().Vertical != vertical) return;
        var group = groups.Pop();
        if (group.FlexibleFrom >= 0f) lineEnds[group.Number] = group.Used - group.FlexibleFrom;
        if (!group.Apart) Current.Take(vertical ? group.Across : group.Used, vertical ? group.Used : group.Across);
    }

    static Rect Take(float width, float height) => Current.Take(width, height);

    static Rect ToScreen(Rect r)
    {
        Vector3 a = Matrix.Point(new Vector3(r.x, r.y, 0f)), b = Matrix.Point(new Vector3(r.Right, r.Top, 0f));
        return new Rect(a.x, a.y, b.x - a.x, b.y - a.y);
    }
}
