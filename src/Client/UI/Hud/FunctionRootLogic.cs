// Stand-in: there are no function buttons, and no countdown to the end of a dungeon.
public class FunctionRootLogic : Engine.Component
{
    public static FunctionRootLogic? Instance() => null;
    public static void ShowRedPoint(bool show) { }
    public void Show() { }
    public void Hide() { }
    public void ShowExit(int text, int seconds) { }
}
