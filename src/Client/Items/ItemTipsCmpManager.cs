using Engine;

// Stand-in: there are no tips that compare items.
public class ItemTipsCmpManager
{
    public static void ShowUI(SItemUnitClient item, Vector3 position, int style, int leftMargin) { }
}
