using Engine;
using Rules;
using static GlobalDefine;
using static RuleVectors;

/// <summary>
/// Something that a step sends into the world: an arrow, a homing spark, a ring of blades. It has an object of its own with an effect on
/// it, and goes on when the step has ended.
/// </summary>
public partial class MethodUnit : MethodBase, IResetable
{
    ModelMethodUnit? methodUnitModel;

    /// <summary>Units that one run of a step sends out with the same number strike as one; 0 for none.</summary>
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

    /// <summary>First of three steps: whose unit it is, and at whom it goes.</summary>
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

    /// <summary>Second: where it begins, and how it moves.</summary>
    /// <param name="ownerPosition">Where it comes from.</param>
    /// <param name="ownerRotation">The way ahead there.</param>
    /// <param name="position">Its beginning, as seen from there.</param>
    /// <param name="angle">Degrees beside the way ahead.</param>
    /// <param name="speedX">Units a second over the ground.</param>
    /// <param name="liveTime">Seconds.</param>
    /// <param name="speedY">Units a second upwards.</param>
    /// <param name="accX">Has no effect.</param>
    /// <param name="accY">What the speed upwards gains each second.</param>
    public bool CreateMethodUnit(Vector3 ownerPosition, Quaternion ownerRotation, Vector3 position, float angle, float speedX, float liveTime,
        float speedY, float accX, float accY)
    {
        if (sourceCha == null || methodUnitModel is null || sourceTransForm == null) return false;
        SetMoveParameter(ownerPosition, ownerRotation, new Launch(Exactly(position), angle, speedX, liveTime, speedY, accY));
        Show();
        return true;
    }

    /// <summary>Third: off it goes.</summary>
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
        // One whose target has just gone ends here.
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

    /// <summary>Whether a blow of one counts for the other too.</summary>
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
