// Stand-in: there is no team.
public class ClientGroupManager
{
    public List<object> GroupUnitList = [];
    public List<object> GroupMsgUnitList = [];
    public bool IsCaptain() => false;
    public int GetAverageLevel() => 0;
    public string GetMemberName(int index) => "";
    public void PlayerQuitGroup() { }
    /// <summary>
    /// Counts GroupUnitList alone. PlayerQuitGroup doesn't empty that list, so entries added by
    /// callers remain counted.
    /// </summary>
    public int GetGroupNum() => GroupUnitList.Count;
}
