/// <summary>The skills at work in the scene: what they sent flying, and the runs of steps that characters carry out.</summary>
public partial class SceneMng
{
    readonly List<MethodUnit> methodUnitList = [];
    readonly List<MethodMainGroup> methodGroupList = [];

    public readonly ObjectPoolWithReset<MethodUnit> methodUnitPool = new(150, 150);
    public readonly ObjectPoolWithReset<MethodMainGroup> methodGroupPool = new(100, 100);
    public readonly ObjectPoolWithReset<MethodMain> methodMainPool = new(200, 200);

    public void Update()
    {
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

    /// <summary>Units of one group strike nobody twice: a new one knows whom the others have struck.</summary>
    public void AddMethodUnit(MethodUnit unit)
    {
        if (methodUnitList.Contains(unit))
        {
            DebugLogger.LogError("重復添加MethodUnit!");
            return;
        }
        if (unit is { unitGroup: > 0, methodMainModel: not null } && methodUnitList.Find(unit.IsSameGroup) is { } other)
            unit.beAttackChaSet.UnionWith(other.beAttackChaSet);
        methodUnitList.Add(unit);
    }

    public void AddMethodMainGroup(MethodMainGroup group)
    {
        if (methodGroupList.Contains(group)) DebugLogger.LogError("重復添加MethodMainGroup!");
        else methodGroupList.Add(group);
    }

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
