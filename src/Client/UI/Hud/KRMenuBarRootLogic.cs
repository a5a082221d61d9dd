// Stand-in: there is no menu of the game's features.
public class KRMenuBarRootLogic : Engine.Component
{
    public static KRMenuBarRootLogic? Instance() => null;
    public void Show() { }
    public void Hide() { }
}
