using Engine;
using Rules;
using static GlobalDefine;

// What a step sends into the world: one unit, some at random places, some in a ring.
public partial class SkillTrigger
{
    internal bool SendsUnits => triggerMethod is TriggerMethod.TRIGGER_METHOD_METHODUNIT or TriggerMethod.TRIGGER_METHOD_RANDOMMETHODUNITS
        or TriggerMethod.TRIGGER_METHOD_CIRCLEMETHODUNITS;

    internal int UnitId => shortData[0];

    /// <summary>At each firing; for those that send out several.</summary>
    internal int UnitCount => shortData[1];

    /// <summary>Units of one group strike as one; 0 for none.</summary>
    internal byte UnitGroup => byteData[0];

    /// <summary>Of one unit its place, of several the middle.</summary>
    Vector3 UnitPlace => new(floatData[0], floatData[1], floatData[2]);
    float UnitAngle => floatData[3];
    float UnitSpeed => floatData[4];
    float UnitLife => floatData[5] / ANIM_FPS;
    float SpreadRadius => floatData[6];

    /// <summary>Several units don't begin alike at each firing.</summary>
    bool VariesByFiring => byteData[1] != 0;

    void SendUnit(MethodBase run)
    {
        float speedY = floatData[6], accelerationY = floatData[7];
        int positionType = shortData[1], rotationType = shortData[2];
        Send(run, UnitPlace, UnitAngle, speedY, accelerationY, positionType, rotationType);
    }

    void Send(MethodBase run, Vector3 place, float angle, float speedY, float accelerationY, int positionType, int rotationType)
    {
        var unit = GenerateOneMethodUnit(UnitId, run, place, angle, UnitSpeed, UnitLife, UnitGroup, speedY, accelerationY, positionType, rotationType);
        if (unit?.StartMethod() == false) unit.Store();
    }

    void ScatterUnits(MethodBase run, int firing)
    {
        float speedY = floatData[7], accelerationY = floatData[8], highest = floatData[9];
        int seed = shortData[2], positionType = shortData[3], rotationType = shortData[4];
        if (VariesByFiring) seed += firing - 1;
        for (var i = 0; i < UnitCount; i++)
        {
            var drop = Rain.Drop(seed, i, SpreadRadius, highest);
            Send(run, UnitPlace + new Vector3(drop.X, drop.Y, drop.Z), UnitAngle, speedY, accelerationY, positionType, rotationType);
        }
    }

    void SendRing(MethodBase run, int firing)
    {
        float start = floatData[7], sweep = floatData[8] - start, speedY = floatData[9], accelerationY = floatData[10];
        int positionType = shortData[2], rotationType = shortData[3];
        var hasOneAngle = byteData[2] != 0;
        if (VariesByFiring) start += sweep * (firing - 1);
        for (var i = 0; i < UnitCount; i++)
        {
            var angle = start + sweep / UnitCount * i;
            var (sin, cos) = MathF.SinCos(angle * Maths.DegToRad);
            Send(run, UnitPlace + new Vector3(sin, 0f, cos) * SpreadRadius, hasOneAngle ? UnitAngle : angle, speedY, accelerationY, positionType, rotationType);
        }
    }

    void ScaleSpeed(MethodBase run)
    {
        if (triggerType == TriggerType.TRIGGER_TYPE_TIME && run is MethodUnit unit) unit.SetSpeedScale(floatData[0]);
    }

    /// <summary>Prepares a unit; whoever calls starts it. None when it can't be made.</summary>
    /// <param name="methodUnitID">Key of its table.</param>
    /// <param name="mainObj">The step or unit that sends it out.</param>
    /// <param name="methodInitPosition">Where it begins, as seen from its place of reference.</param>
    /// <param name="methodInitAngle">Degrees beside the way ahead there.</param>
    /// <param name="methodSpeedX">Units a second over the ground.</param>
    /// <param name="methodLiveTime">Seconds.</param>
    /// <param name="unitGroup">Units of one group strike as one; 0 for none.</param>
    /// <param name="methodSpeedY">Units a second upwards.</param>
    /// <param name="methodAccY">What that speed gains each second.</param>
    /// <param name="refPosType">A <see cref="MethodUnitReferencePosType"/>.</param>
    /// <param name="refRotType">A <see cref="MethodUnitReferenceRotationType"/>.</param>
    public static MethodUnit? GenerateOneMethodUnit(int methodUnitID, MethodBase mainObj, Vector3 methodInitPosition, float methodInitAngle,
        float methodSpeedX, float methodLiveTime, int unitGroup, float methodSpeedY, float methodAccY, int refPosType, int refRotType)
    {
        if (SceneMng.Instance.NewMethodUnit() is not { } unit) return null;
        var place = mainObj.GetTriggerPosition();
        var hasTarget = mainObj.GetTargetPosition(out var target);
        var rotation = ReferenceRotation(mainObj, refRotType, target - place);
        if (hasTarget && refPosType == (int)MethodUnitReferencePosType.METHODUNIT_REFERENCE_POS_TYPE_TARGET) place = target;
        if (unit.InitMethodUnit(methodUnitID, mainObj.sourceCha, mainObj.methodTargetID, GameManager.gameManager.MethodManager, mainObj.globalID, unitGroup)
            && unit.CreateMethodUnit(place, rotation, methodInitPosition, methodInitAngle, methodSpeedX, methodLiveTime, methodSpeedY, 0f, methodAccY)) return unit;
        unit.Store();
        return null;
    }

    static Quaternion ReferenceRotation(MethodBase run, int kind, Vector3 toTarget)
    {
        if (!run.GetTargetQuaternion(out var ofTarget)) return run.GetTriggerQuat();
        toTarget.y = 0f;
        return (MethodUnitReferenceRotationType)kind switch
        {
            MethodUnitReferenceRotationType.METHODUNIT_REFERENCE_ROTATION_TYPE_TARGET => ofTarget,
            MethodUnitReferenceRotationType.METHODUNIT_REFERENCE_ROTATION_SOURCETOTARGET when toTarget != Vector3.Zero => Quaternion.Look(toTarget),
            _ => run.GetTriggerQuat(),
        };
    }
}
