// Stand-in: there is no quick-use window.
public class FastUseItemManager
{
    public static FastUseItemManager? Instance => null;

    /// <summary>The item that the window showed last.</summary>
    public static ushort lastItemID;
    public static void ShowUI(bool boShow) { }
    public void RefreshUIOnItemChange() { }
}
