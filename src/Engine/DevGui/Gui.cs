namespace Engine;

public sealed class GuiSkin : EngineObject;

/// <summary>Immediate-mode controls for developer pages: one pass a frame, a click acts in the same pass.</summary>
public static partial class Gui
{
    // Stand-in: nothing is drawn and nothing is ever clicked.
    public static GuiSkin? Skin { get; set; }
    public static Matrix4 Matrix { get; set; } = Matrix4.Identity;
    public static Colour Colour { get; set; } = Colour.White;
    public static Rect Window(int id, Rect rect, Action<int> draw, string title) => rect;
    public static void DragWindow(Rect rect) { }
    public static void BeginHorizontal(string? style = null) { }
    public static void EndHorizontal() { }
    public static void BeginVertical(string? style = null) { }
    public static void EndVertical() { }
    public static void BeginArea(Rect rect) { }
    public static void EndArea() { }
    public static Vector2 BeginScroll(Vector2 position, float width = 0f, float height = 0f) => position;
    public static void EndScroll() { }
    public static void Space(float pixels = 10f) { }
    public static void FlexibleSpace() { }
    public static void Label(string text, float width = 0f, float height = 0f) { }
    public static bool Button(string text, float width = 0f, float height = 0f) => false;
    public static bool RepeatButton(string text, float width = 0f, float height = 0f) => false;
    public static bool Toggle(bool value, string text, float width = 0f, float height = 0f) => value;
    public static int Toolbar(int index, string[] texts, float height = 0f) => index;
    public static float Slider(float value, float min, float max, float width = 0f) => value;
    public static string TextField(string text, int maximum = 0, float width = 0f) => text;
    public static string TextArea(string text, float height = 0f) => text;
}
