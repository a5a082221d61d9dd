/// <summary>The controller of a purchase window. It does nothing, because the platform's own pages and the scripts handle purchases.</summary>
public class RechargeController : UIControllerBase<RechargeController>
{
    public void UpdateMoney() { }
    public void UpdateYBPrizeRate() { }
    public void UpdateRechargeList() { }
    public void OnMakePay(string id, int times) { }
}
