using Engine;
using Rules;
using static GlobalDefine;

// Triggers that launch units: a single one, several at random positions, or a ring.
public partial class SkillTrigger
{
    internal bool SendsUnits => triggerMethod is TriggerMethod.TRIGGER_METHOD_METHODUNIT or TriggerMethod.TRIGGER_METHOD_RANDOMMETHODUNITS
        or TriggerMethod.TRIGGER_METHOD_CIRCLEMETHODUNITS;

    internal int UnitId => shortData[0];

    /// <summary>The number of units launched each time the trigger fires. Only used by triggers that launch several.</summary>
    internal int UnitCount => shortData[1];

    /// <summary>The group of the launched units, or 0 for none. Units of the same group share their hits.</summary>
    internal byte UnitGroup => byteData[0];

    static void Send(MethodBase run, in Volley volley)
    {
        for (var i = 0; i < volley.Count; i++)
        {
            var launch = volley[i];
            var unit = GenerateOneMethodUnit(volley.Unit, run, RuleVectors.Back(launch.Place), launch.Angle, launch.Speed, launch.Life, volley.Group,
                launch.Climb, launch.Gain, volley.PlaceOfReference, volley.WayOfReference);
            if (unit?.StartMethod() == false) unit.Store();
        }
    }

    void ScaleSpeed(MethodBase run)
    {
        if (triggerType == TriggerType.TRIGGER_TYPE_TIME && run is MethodUnit unit) unit.SetSpeedScale(floatData[0]);
    }

    /// <summary>Creates a unit without starting it. Returns null if it cannot be created.</summary>
    /// <param name="methodUnitID">The ID of the row in the unit table.</param>
    /// <param name="mainObj">The step or unit that launches it.</param>
    /// <param name="methodInitPosition">The initial position, relative to the reference position.</param>
    /// <param name="methodInitAngle">The angle from the reference direction in degrees.</param>
    /// <param name="methodSpeedX">The horizontal speed in units per second.</param>
    /// <param name="methodLiveTime">The lifetime in seconds.</param>
    /// <param name="unitGroup">The number of the unit's group, or 0 for none. Units of the same group share their hits.</param>
    /// <param name="methodSpeedY">The vertical speed in units per second.</param>
    /// <param name="methodAccY">The vertical acceleration in units per second squared.</param>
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
