// Stand-in: there are no item tips.
public class ItemTipsManager
{
    public static void CloseUI() { }
}
