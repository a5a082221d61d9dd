using Engine;
using WidgetKit;

namespace GCGame;

public partial class Utils
{
    /// <summary>The keys found by the last call to <see cref="DetectSkillMoveKey"/>, which reuses this list.</summary>
    public static List<int> skillMoveKeyList { get; set => field = value ?? throw new ArgumentNullException(nameof(value)); } = [];

    /// <summary>Returns the lowest code of all held keys, or 0 if there are none. While the player is typing, only Escape counts.</summary>
    public static int DetectPressedKey()
    {
        var lowest = InputState.KeyHeld(Keys.Escape) ? Keys.Escape : Keys.None;
        foreach (var key in InputState.HeldKeys)
            if (lowest == Keys.None || key < lowest) lowest = key;
        return lowest;
    }

    /// <summary>Returns the held keys that are bound to movement or skills, or null while a window is open in front of the main screen.</summary>
    public static List<int>? DetectSkillMoveKey()
    {
        if (!UIManager.Instance.Lives(out var windows) || !windows.IsMainScreenFree) return null;
        skillMoveKeyList.Clear();
        foreach (var key in KeyBoardManager.Instance().KeyDatas)
            if (InputField.Focused == null && InputState.KeyHeld(key)) skillMoveKeyList.Add(key);
        return skillMoveKeyList;
    }
}
