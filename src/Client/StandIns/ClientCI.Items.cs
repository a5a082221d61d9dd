// Stand-in: the player has no items.
public partial class ClientCI
{
    void InitBags() { }
    void UpdateFastUse(float delta) { }
    void UpdateItemCDLogic(float delta) { }
    public void ClearNeedFastUseItem() { }
}
