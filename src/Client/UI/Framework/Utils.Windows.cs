using Engine;
using WidgetKit;

namespace GCGame;

// Keys held down, and small helpers of windows.
public partial class Utils
{
    public static void SetTimeDiffToLabel(Label label, int timeDiff) => label.Text = GetTimeDiffFormatString(timeDiff);
    public static string ToTraditional(string source) => ChineseStringUtility.ToTraditional(source);

    /// <summary>The lowest code of the keys held down; 0 for none. While a text is typed only Escape counts.</summary>
    public static int DetectPressedKey()
    {
        var lowest = InputState.KeyHeld(Keys.Escape) ? Keys.Escape : Keys.None;
        foreach (var key in InputState.HeldKeys)
            if (lowest == Keys.None || key < lowest) lowest = key;
        return lowest;
    }

    /// <summary>The bound keys that are held down; null while a window takes the player's attention.</summary>
    public static List<int>? DetectSkillMoveKey()
    {
        if (UIManager.Instance == null || UIManager.Instance.IsHideLayer(UIPathData.UIType.TYPE_BASE) || UIManager.IsSubUIShow()) return null;
        skillMoveKeyList.Clear();
        foreach (var key in KeyBoardManager.Instance().KeyDatas)
            if (InputField.Focused == null && InputState.KeyHeld(key)) skillMoveKeyList.Add(key);
        return skillMoveKeyList;
    }

    /// <summary>A window item out of the built-in resources, under its new parent.</summary>
    public static SceneObject? LoadUIItem(SceneObject parent, string name, UIPathData uiData)
    {
        var template = ResourceManager.LoadResource(uiData.path);
        return template is Template or SceneObject ? BindObjToParent(template, parent, name) : null;
    }

    public static Vector2 CalculateDynamicFontSizeByFont(string textLabel, KitFont font, int labelFontSize) => font.PrintedSize(textLabel);

    /// <summary>A picture out of the Base64 form of a PNG or JPEG file. It takes the file's own size.</summary>
    public static Picture Base64ToTexter2d(string Base64STR, int width, int height)
    {
        var picture = new Picture(width, height);
        picture.Load(Convert.FromBase64String(Base64STR));
        return picture;
    }
}
