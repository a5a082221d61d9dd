using GCGame.Table;
using static GlobalDefine;

/// <summary>A projectile or other unit that a skill step launches. The meaning of the data columns depends on its type, see <see cref="MethodUnit"/>.</summary>
public partial class ModelMethodUnit(Tab_MethodUnit row, MethodManager methods)
{
    public const int METHODUNIT_SHORTDATA_NUM = 4, METHODUNIT_FLOATDATA_NUM = 8, METHODUNIT_STRINGDATA_NUM = 2;

    public readonly int methodUnitID = row.MethodUnitID;
    public readonly MethodUnitType methodUnitType = (MethodUnitType)row.MethodUnitType;
    public readonly MethodUnitAppearType methodUnitAppearType = (MethodUnitAppearType)row.AppearType;
    public readonly int effectID = row.EffectID;
    public readonly float scale = row.Scale == 0f ? 1f : row.Scale;

    /// <summary>The step that defines the unit's hits.</summary>
    public readonly int modelMethodMainID = row.ModelMethodMainID;

    public readonly short[] shortData = SkillTrigger.Slots(METHODUNIT_SHORTDATA_NUM, row.GetShortDatabyIndex);
    public readonly float[] floatData = SkillTrigger.Slots(METHODUNIT_FLOATDATA_NUM, row.GetFloatDatabyIndex);
    public readonly string[] stringData = SkillTrigger.Slots(METHODUNIT_STRINGDATA_NUM, row.GetStringDatabyIndex);
    public readonly int[] methodTriggerIDs = row.TriggerIDList;

    internal ModelMethodMain? Step => methods.GetModelMethodMainByID(modelMethodMainID);
}
