/// <summary>The skills at work in the scene: what they sent flying, and the runs of steps that characters carry out.</summary>
public partial class SceneMng
{
    /// <summary>Where units send out more of their kind without end, this is the end.</summary>
    const int MaxMethodUnits = 1000;

    readonly List<MethodUnit> methodUnitList = [];
    readonly List<MethodMainGroup> methodGroupList = [];

    public readonly ObjectPoolWithReset<MethodUnit> methodUnitPool = new(150, 150);
    public readonly ObjectPoolWithReset<MethodMainGroup> methodGroupPool = new(100, 100);
    public readonly ObjectPoolWithReset<MethodMain> methodMainPool = new(200, 200);

    bool isCrowded;

    public void Update()
    {
        if (methodUnitList.Count == 0) isCrowded = false;
        Update(methodUnitList);
        Update(methodGroupList);
    }

    static void Update<T>(List<T> running) where T : MethodObjWLP, IResetable
    {
        for (var i = running.Count - 1; i >= 0; i--)
            if (running[i].IsVanish()) RemoveAt(running, i);
        // What an update adds has its turn in the same frame.
        for (var i = 0; i < running.Count; i++) running[i].Update();
    }

    /// <summary>A unit to be prepared and added; none while far too many are under way.</summary>
    public MethodUnit? NewMethodUnit()
    {
        if (methodUnitList.Count < MaxMethodUnits) return methodUnitPool.New();
        if (!isCrowded) DebugLogger.LogError($"More than {MaxMethodUnits} skill units are under way: further ones are left out.");
        isCrowded = true;
        return null;
    }

    /// <summary>Whether something that a run of a step sent out is still under way.</summary>
    public bool HasUnitOfRun(uint globalID)
    {
        foreach (var unit in methodUnitList)
            if (unit.globalID == globalID) return true;
        return false;
    }

    /// <summary>Whom one of them struck, none of its group strikes again.</summary>
    public void AddBeAttackCha(MethodUnit striker, ClientCha struck)
    {
        foreach (var unit in methodUnitList)
            if (striker.IsSameGroup(unit)) unit.beAttackChaSet.Add(struck);
    }

    /// <summary>Units of one group strike nobody twice: a new one knows whom the others have struck.</summary>
    public void AddMethodUnit(MethodUnit unit)
    {
        if (methodUnitList.Contains(unit))
        {
            DebugLogger.LogError("重復添加MethodUnit!");
            return;
        }
        if (unit is { unitGroup: > 0, methodMainModel: not null } && FirstOfGroup(unit) is { } other) unit.beAttackChaSet.UnionWith(other.beAttackChaSet);
        methodUnitList.Add(unit);
    }

    MethodUnit? FirstOfGroup(MethodUnit one)
    {
        foreach (var unit in methodUnitList)
            if (one.IsSameGroup(unit)) return unit;
        return null;
    }

    public void AddMethodMainGroup(MethodMainGroup group)
    {
        if (methodGroupList.Contains(group)) DebugLogger.LogError("重復添加MethodMainGroup!");
        else methodGroupList.Add(group);
    }

    /// <summary>What skills have sent out and is still under way.</summary>
    public IReadOnlyList<MethodUnit> MethodUnits => methodUnitList;

    public void RemoveMethodUnit(MethodUnit unit) => Remove(methodUnitList, unit, "刪除不存在的MethodUnit!");
    public void RemoveMethodMainGroup(MethodMainGroup group) => Remove(methodGroupList, group, "刪除不存在的MethodMainGroup!");
    public void RemoveAllMethodUnit() => RemoveAll(methodUnitList);
    public void RemoveAllMethodMainGroup() => RemoveAll(methodGroupList);

    static void Remove<T>(List<T> running, T one, string unknown) where T : IResetable
    {
        if (running.IndexOf(one) is >= 0 and var at) RemoveAt(running, at);
        else DebugLogger.LogError(unknown);
    }

    static void RemoveAll<T>(List<T> running) where T : IResetable
    {
        for (var i = running.Count - 1; i >= 0; i--) RemoveAt(running, i);
    }

    static void RemoveAt<T>(List<T> running, int at) where T : IResetable
    {
        var one = running[at];
        running.RemoveAt(at);
        one.Store();
    }
}
