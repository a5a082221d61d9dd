// Stand-in: no item is offered for quick use, and none cools down.
public partial class ClientCI
{
    void UpdateFastUse(float delta) { }
    public void UpdateItemCDLogic(float delta) { }
}
