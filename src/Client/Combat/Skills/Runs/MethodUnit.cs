using Engine;
using Rules;
using static GlobalDefine;
using static RuleVectors;

/// <summary>
/// A projectile or other unit that a skill step launches, such as an arrow or a ring of blades. It has its own scene object and effect, and continues
/// after the step has ended.
/// </summary>
public partial class MethodUnit : MethodBase, IResetable
{
    ModelMethodUnit? methodUnitModel;

    /// <summary>The number of the unit's group, or 0 for none. Units of the same group share their hits if they belong to the same run.</summary>
    public int unitGroup;

    /// <summary>Effects that end with the unit.</summary>
    readonly List<uint> breakDestroyEffect = [];
    SceneObject? sourceSceneObject;
    Transform? sourceTransForm;

    public override MethodType GetMethodType() => MethodType.METHODTYPE_METHODUNIT;
    public override Vector3 GetTriggerPosition() => sourceTransForm != null ? sourceTransForm.Position : Vector3.Zero;
    public override Quaternion GetTriggerQuat() => sourceTransForm != null ? sourceTransForm.Rotation : Quaternion.Identity;
    public override Transform? GetTriggerTransform() => sourceTransForm != null ? sourceTransForm : base.GetTriggerTransform();
    public override void AddBreakDestroyEffect(uint effectID) => breakDestroyEffect.Add(effectID);

    /// <summary>Sets the unit's owner and target. Must be followed by <see cref="CreateMethodUnit"/> and <see cref="StartMethod"/>.</summary>
    public bool InitMethodUnit(int unitID, ClientCha? caster, int targetID, MethodManager manager, uint globalID, int unitGroup)
    {
        if (manager.GetModelMethodUnitByID(unitID) is not { } model || caster == null || model.Step is not { } step) return false;
        if (model.methodUnitType == MethodUnitType.METHODUNITTYPE_TRACESELF) targetID = caster.objID;
        if (model.methodUnitType == MethodUnitType.METHODUNITTYPE_TRACE && targetID == 0) return false;
        sourceSceneObject = new SceneObject($"MethodUnit{unitID}") { Layer = caster.Object.Layer };
        sourceTransForm = sourceSceneObject.Transform;
        (methodUnitModel, methodMainModel) = (model, step);
        (this.globalID, this.unitGroup, sourceCha) = (globalID, unitGroup, caster);
        sourceChaPosition = caster.transCached.Position;
        SetTarget(targetID);
        InitMethodTriggers(model.methodTriggerIDs, manager);
        return true;
    }

    /// <summary>Sets the unit's initial position and movement.</summary>
    /// <param name="ownerPosition">The reference position.</param>
    /// <param name="ownerRotation">The reference direction.</param>
    /// <param name="position">The initial position, relative to the reference.</param>
    /// <param name="angle">The angle from the reference direction in degrees.</param>
    /// <param name="speedX">The horizontal speed in units per second.</param>
    /// <param name="liveTime">The lifetime in seconds.</param>
    /// <param name="speedY">The vertical speed in units per second.</param>
    /// <param name="accX">Not used.</param>
    /// <param name="accY">The vertical acceleration in units per second squared.</param>
    public bool CreateMethodUnit(Vector3 ownerPosition, Quaternion ownerRotation, Vector3 position, float angle, float speedX, float liveTime,
        float speedY, float accX, float accY)
    {
        if (sourceCha == null || methodUnitModel is null || sourceTransForm == null) return false;
        SetMoveParameter(ownerPosition, ownerRotation, new Launch(Exactly(position), angle, speedX, liveTime, speedY, accY));
        Show();
        return true;
    }

    /// <summary>Starts the unit's effect and movement.</summary>
    public override bool StartMethod()
    {
        if (methodUnitModel is not { } model || methodMainModel is null || sourceSceneObject == null || !MayStart()) return false;
        ResetMethod();
        SceneMng.Instance.AddMethodUnit(this);
        methodStartPosition = GetTriggerPosition();
        started = true;
        if (Effects.Lives(out var effects))
            effects.PlayEffect(model.effectID, sourceSceneObject, Vector3.Zero, Quaternion.Identity, methodTotalTime, out _, sourceSceneObject.Layer,
                sourceCha.Lives(out var caster) && caster.IsMainPlayer());
        UpdateMove(0f);
        // The first move may already have ended the unit, for example because its target is gone.
        if (!IsVanish()) FireFirstTriggers();
        return true;
    }

    protected override void UpdateLock(float delta)
    {
        methodCurrTime += delta;
        if (methodTotalTime <= methodCurrTime)
        {
            Fire(TriggerType.TRIGGER_TYPE_NORMALEND);
            Vanish();
            return;
        }
        UpdateMove(delta);
        if (!IsVanish()) FireTimeTriggers();
    }

    public override void Vanish()
    {
        if (IsVanish()) return;
        base.Vanish();
        StopEffects(breakDestroyEffect);
        if (sourceSceneObject != null) EngineObject.Destroy(sourceSceneObject);
        (sourceSceneObject, sourceTransForm) = (null, null);
    }

    /// <summary>Whether the two units share their hits, so a target hit by one is not hit by the other.</summary>
    public bool IsSameGroup(MethodUnit other) => methodMainModel != null && sourceChaObjID == other.sourceChaObjID
        && methodMainModel.methodMainID == other.methodMainModel?.methodMainID && globalID == other.globalID && unitGroup == other.unitGroup;

    public override void AddBeAttackCha(ClientCha cha)
    {
        if (methodMainModel is { hitOnce: true } && unitGroup > 0) SceneMng.Instance.AddBeAttackCha(this, cha);
        else beAttackChaSet.Add(cha);
    }

    protected override void ResetMethod()
    {
        base.ResetMethod();
        breakDestroyEffect.Clear();
    }

    protected override void ClearMethod()
    {
        base.ClearMethod();
        methodUnitModel = null;
        methodMainModel = null;
        unitGroup = 0;
        sourceChaPosition = Vector3.Zero;
    }

    public void Reset()
    {
        Vanish();
        ClearMethod();
    }

    public void Store() => SceneMng.Instance.methodUnitPool.Store(this);
}
