/*
 * Shows one help text next to the button that asked for it. ShowUI keeps the button's position and
 * size in static fields, opens the window, and lets the callback store the instance and call
 * Adjust, which sizes and places it. The window registers for clicks elsewhere when it starts and
 * unregisters when it is destroyed.
 */
using Engine;
using WidgetKit;
using static UIEventDefaultHandler;

/// <summary>A short help text beside a button. It closes when the player clicks elsewhere.</summary>
public class HelpToolTipUILogic : Component
{
    const int Margin = 24, Gap = 10;

    static HelpToolTipUILogic? m_Instance;
    /// <summary>
    /// These two hold the button's geometry until the window has loaded and Adjust can read them.
    /// </summary>
    static Vector3 m_ClickBtnPos;
    static Vector2 m_ClickBtnSize;

    public Label? contentText;
    public Widget? toolTipContent;

    static HelpToolTipUILogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static HelpToolTipUILogic? Instance => m_Instance.Lives(out var tip) ? tip : null;

    /// <param name="position">The button's world position.</param>
    public static void ShowUI(string text, Vector3 position, Vector2 size)
    {
        // A request made while a tip is open is ignored, so the first text stays.
        if (Instance != null) return;
        (m_ClickBtnPos, m_ClickBtnSize) = (position, size);
        UIManager.ShowUI(UIInfo.HelpToolTipUI, static (success, text) =>
        {
            if (!success || !UIManager.Instance.Lives(out var windows) || !windows.GetUILogic<HelpToolTipUILogic>(UIInfo.HelpToolTipUI).Lives(out var tip)) return;
            m_Instance = tip;
            tip.Adjust(text as string ?? "");
        }, text);
    }

    public static void CloseUI()
    {
        UIManager.CloseUI(UIInfo.HelpToolTipUI);
        // Cleared here so that ShowUI can open a new tip without waiting for OnDestroyed.
        m_Instance = null;
    }

    public override void OnStart() => RegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, UIInfo.HelpToolTipUI);

    public override void OnDestroyed()
    {
        UnRegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, UIInfo.HelpToolTipUI);
        // A newer window may already have taken the field, and its reference must survive.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    /// <summary>Adjusts the height to the text, and places the window beside its button.</summary>
    public void Adjust(string text)
    {
        if (contentText == null || toolTipContent == null) return;
        contentText.Text = text;
        // The window only grows. With a height of 100, a text of 76 fits, while a text of 90
        // enlarges it to 114.
        if (contentText.Height > toolTipContent.Height - Margin)
        {
            toolTipContent.Height = contentText.Height + Margin;
            var at = contentText.Transform.LocalPosition;
            contentText.Transform.LocalPosition = new Vector3(at.x, contentText.Height / 2, at.z);
        }
        // Setting the world position first and reading back the local one converts the button's
        // position to the parent's units, in which PlaceBeside calculates.
        toolTipContent.Transform.Position = m_ClickBtnPos;
        toolTipContent.Transform.LocalPosition = PlaceBeside(toolTipContent.Transform.LocalPosition, m_ClickBtnSize, toolTipContent.Width, toolTipContent.Height);
    }

    /// <summary>Returns a position beside the button, towards the centre of the screen, and aligned with the button's outer edge.</summary>
    internal static Vector3 PlaceBeside(Vector3 button, Vector2 size, float width, float height)
    {
        // For a 60 by 40 button at (-300, 200) and a 200 by 100 tip, aside is 140 and up is 30.
        // The tip lands at (-160, 170), 10 units from the button and with both upper edges at 220.
        float aside = (size.x + width) * 0.5f + Gap, up = (height - size.y) * 0.5f;
        return new Vector3(button.x < 0f ? button.x + aside : button.x - aside, button.y < 0f ? button.y + up : button.y - up, button.z);
    }
}
