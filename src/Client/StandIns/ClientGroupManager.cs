// Stand-in: there is no team.
public class ClientGroupManager
{
    public List<object> GroupUnitList = [];
    public List<object> GroupMsgUnitList = [];
    public int GetGroupNum() => GroupUnitList.Count;
}
