/// <summary>The active skills in the scene: units such as projectiles, and the groups of steps that characters are performing.</summary>
public partial class SceneMng
{
    /// <summary>The maximum number of units. The limit stops units that keep creating new ones.</summary>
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
        // Objects that are added by an update are updated in the same frame.
        for (var i = 0; i < running.Count; i++) running[i].Update();
    }

    /// <summary>Returns a unit to be initialised and added, or null if there are too many.</summary>
    public MethodUnit? NewMethodUnit()
    {
        if (methodUnitList.Count < MaxMethodUnits) return methodUnitPool.New();
        if (!isCrowded) DebugLogger.LogError($"More than {MaxMethodUnits} skill units are active. New ones are ignored.");
        isCrowded = true;
        return null;
    }

    /// <summary>Whether any unit created by this run of a skill step is still active.</summary>
    public bool HasUnitOfRun(uint globalID)
    {
        foreach (var unit in methodUnitList)
            if (unit.globalID == globalID) return true;
        return false;
    }

    /// <summary>Records that a unit has hit a character so that the other units of its group do not hit it again.</summary>
    public void AddBeAttackCha(MethodUnit striker, ClientCha struck)
    {
        foreach (var unit in methodUnitList)
            if (striker.IsSameGroup(unit)) unit.beAttackChaSet.Add(struck);
    }

    /// <summary>Adds a unit. Units of the same group hit each character only once, so the new unit copies the list of characters that have been hit.</summary>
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

    /// <summary>The active units created by skills.</summary>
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
