// Stand-in: there are no function buttons.
public class FunctionRootLogic : Engine.Component
{
    public static FunctionRootLogic? Instance() => null;
    public static void ShowRedPoint(bool show) { }
    public void Show() { }
    public void Hide() { }
}
