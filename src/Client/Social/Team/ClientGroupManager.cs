// Stand-in: there is no team.
public class SGroupUnit
{
    public string? szName;
    public int nLevel;
}

public class ClientGroupManager : Singleton<ClientGroupManager>
{
    public List<SGroupUnit> GroupUnitList = [];
    public List<object> GroupMsgUnitList = [];
    public bool IsCaptain() => false;

    /// <summary>Counted from 1; null where nobody is.</summary>
    public SGroupUnit? GetAt(int index) => GroupUnitList.ElementAtOrDefault(index - 1);
    public void PlayerQuitGroup() { }
    public int GetGroupNum() => GroupUnitList.Count;
}
