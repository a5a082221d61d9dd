// Stand-in: there is no quick-use window.
public class FastUseItemManager
{
    public static void ShowUI(bool show) { }
}
