// Stand-in: the guild's data are missing.
public class ClientTongMgr
{
    public DateTime Servertime = GlobalFunction.LinuxTimeToDataTime(0);
    public int[] allTongBuildingAttrId = [];
    public bool IsInTongWar => false;
    public void InitTongBuildingAttrId() { }
    public void ClearUp() { }
}
