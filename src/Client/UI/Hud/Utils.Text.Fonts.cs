using Engine;

namespace GCGame;

public partial class Utils
{
    public static partial class Text
    {
        static string chineseTxt = "";

        /// <summary>Renders all characters used in the game's text in advance so that none are missing when a window opens.</summary>
        public static void FixBrokenWord()
        {
            if (chineseTxt.Length == 0)
            {
                var characters = BuiltIn.Load<TextAsset>("Tips/chinese");
                if (characters != null) chineseTxt = characters.Text.Trim();
            }
            if (SceneUILogic.instance == null) return;
            var font = SceneUILogic.instance.AutoLabel.Font;
            if (font != null) GameManager.gameManager.StartTask(font.Prerender(chineseTxt));
        }
    }
}
