/// <summary>Of a window for purchases; the platform's own pages and the scripts do its work.</summary>
public class RechargeController : UIControllerBase<RechargeController>
{
    public void UpdateMoney() { }
    public void UpdateYBPrizeRate() { }
    public void UpdateRechargeList() { }
    public void OnMakePay(string id, int times) { }
}
