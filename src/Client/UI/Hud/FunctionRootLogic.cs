// Stand-in: there are no function buttons.
public static class FunctionRootLogic
{
    public static void ShowRedPoint(bool show) { }
}
