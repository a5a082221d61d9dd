using Engine;
using WidgetKit;

/// <summary>Chooses the virtual height of the screen in which all windows are laid out.</summary>
public class UIRootAdapter : Component
{
    /// <summary>Buttons on both sides of the main screen need as much.</summary>
    const int MinWidth = 800;

    /// <summary>A window that is hardly wider than high shows more above and below, and everything in it smaller.</summary>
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
