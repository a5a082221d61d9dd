// Stand-in: the main player's data are missing.
public class ClientCI
{
    public int[] gemSpiritPropertyIDArray = new int[128];
    public SkillLogicManager SkillManager { get; } = new();
    public static ClientCI? GetClientCI()
    {
        var net = ClientNetMng.GetInstance();
        return net == null ? null : net.clientCI;
    }

    public long GetCharID() => 0;
    public int GetAtb(GlobalDefine.CharAtb atb) => 0;
    public void ClearNeedFastUseItem() { }
}
