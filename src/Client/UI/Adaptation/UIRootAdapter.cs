using Engine;
using WidgetKit;

/// <summary>Sets the virtual height of the screen, which the layout of all windows is based on.</summary>
public class UIRootAdapter : Component
{
    /// <summary>The minimum virtual width. The buttons on both sides of the main screen need this much space.</summary>
    const int MinWidth = 800;

    /// <summary>Returns the virtual height. It is greater on narrow screens, where everything is drawn smaller to fit the width.</summary>
    public static int GetLogicHeight() =>
        Math.Max(GameWindow.Height % 768 != 0 ? 640 : 720, GameWindow.Width == 0 ? 0 : MinWidth * GameWindow.Height / GameWindow.Width);

    public static int GetLogicWidth() => GameWindow.Height == 0 ? 0 : GameWindow.Width * GetLogicHeight() / GameWindow.Height;

    public override void OnEnabled()
    {
        GameWindow.Resized += Adapt;
        Adapt();
    }

    public override void OnDisabled() => GameWindow.Resized -= Adapt;

    void Adapt()
    {
        if (Get<KitRoot>().Lives(out var root)) root.manualHeight = GetLogicHeight();
    }
}
