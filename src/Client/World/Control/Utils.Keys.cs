using Engine;
using WidgetKit;

namespace GCGame;

// Keys held down.
public partial class Utils
{
    /// <summary>The movement keys that <see cref="DetectSkillMoveKey"/> last found; it fills this list anew each time.</summary>
    public static List<int> skillMoveKeyList { get; set => field = value ?? throw new ArgumentNullException(nameof(value)); } = [];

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
        if (!UIManager.Instance.Lives(out var windows) || !windows.IsMainScreenFree) return null;
        skillMoveKeyList.Clear();
        foreach (var key in KeyBoardManager.Instance().KeyDatas)
            if (InputField.Focused == null && InputState.KeyHeld(key)) skillMoveKeyList.Add(key);
        return skillMoveKeyList;
    }
}
