using Engine;
using WidgetKit;

/// <summary>Chooses the virtual height of the screen in which all windows are laid out.</summary>
public class UIRootAdapter : Component
{
    public static int GetLogicHeight() => GameWindow.Height % 768 != 0 ? 640 : 720;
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
