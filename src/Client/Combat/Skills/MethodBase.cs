// Stand-in: no skill runs. This is what the scene's lists and the characters ask of one that does.
public interface MethodObjWLP
{
    void Update();
    bool IsVanish();
    void Vanish();
    void OnDestroy();
}

public abstract class MethodBase : MethodObjWLP
{
    public ModelMethodMain? methodMainModel;
    public int sourceChaObjID;
    public uint globalID;
    /// <summary>
    /// The set lives as long as its object and is only emptied by Reset, so that targets from an
    /// earlier use do not carry over.
    /// </summary>
    public readonly HashSet<ClientCha> beAttackChaSet = [];
    protected bool isVanish;

    public virtual void Update() { }
    public bool IsVanish() => isVanish;
    /// <summary>
    /// Only raises the flag. Going back to the pool takes a separate call to Store.
    /// </summary>
    public virtual void Vanish() => isVanish = true;
    public float GetMethodCurrTime() => 0f;
    public int GetMethodID() => 0;
    public virtual void OnDestroy() { }
    public void SetLockFrameTime(float seconds) { }
    /// <summary>
    /// Ends the object through Vanish, whatever the three arguments are.
    /// </summary>
    public virtual void BreakMethod(bool selfBreak, bool endGroup, bool changeState) => Vanish();

    /// <summary>
    /// Also lowers the vanished flag, or a reused object would count as ended from the start.
    /// Overrides must call this version.
    /// </summary>
    public virtual void Reset()
    {
        methodMainModel = null;
        (sourceChaObjID, globalID, isVanish) = (0, 0, false);
        beAttackChaSet.Clear();
    }
}

/// <summary>A step.</summary>
public class MethodMain : MethodBase, IResetable
{
    public void Store() => SceneMng.Instance.methodMainPool.Store(this);
}

/// <summary>What a step sends into the world.</summary>
public class MethodUnit : MethodBase, IResetable
{
    public int unitGroup;

    /// <summary>
    /// A unit without a model matches nothing, not even itself. If source, step and globalID are
    /// equal, unitGroup 1 matches 1 but not 2.
    /// </summary>
    public bool IsSameGroup(MethodUnit other) => methodMainModel != null && sourceChaObjID == other.sourceChaObjID
        && methodMainModel.methodMainID == other.methodMainModel?.methodMainID && globalID == other.globalID && unitGroup == other.unitGroup;

    public override void Reset()
    {
        base.Reset();
        unitGroup = 0;
    }

    public void Store() => SceneMng.Instance.methodUnitPool.Store(this);
}

/// <summary>The steps of one skill.</summary>
public class MethodMainGroup : MethodObjWLP, IResetable
{
    bool isVanish;

    public virtual void Update() { }
    public bool IsVanish() => isVanish;
    /// <summary>
    /// Marks only the group, since steps carry flags of their own.
    /// </summary>
    public void Vanish() => isVanish = true;
    public void OnDestroy() { }
    public void Reset() => isVanish = false;
    public void Store() => SceneMng.Instance.methodGroupPool.Store(this);
}
