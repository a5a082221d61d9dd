using GCGame.Table;
using Rules;
using static GlobalDefine;

/// <summary>
/// The smallest act of a skill: a judgement, an effect, a dash. One object serves all runs that name its id; what a run has to
/// remember stands in its <see cref="SkillTriggerData"/>. The table's data have no names of their own, so each kind of act says in its
/// file what the slots mean to it.
/// </summary>
public partial class SkillTrigger
{
    int triggerID;
    TriggerType triggerType;
    TriggerMethod triggerMethod;

    public int[] triggerCondition = [];
    public byte[] byteData = [];
    public short[] shortData = [];
    public float[] floatData = [];
    public string[] stringData = [];

    public int TriggerID => triggerID;
    public TriggerType TriggerType => triggerType;
    public TriggerMethod TriggerMethod => triggerMethod;

    /// <summary>Takes a row of the table; false when there is none.</summary>
    public bool InitTrigger(int triggerTabID)
    {
        if (TableManager.GetMethodTriggerByID(triggerTabID, 0) is not { } row) return false;
        (triggerID, triggerType, triggerMethod) = (row.TriggerId, (TriggerType)row.TriggerType, (TriggerMethod)row.TriggerMethod);
        triggerCondition = Slots(5, row.GetTriggerConditionbyIndex);
        byteData = Slots(3, row.GetByteDatabyIndex);
        shortData = Slots(6, row.GetShortDatabyIndex);
        floatData = Slots(12, row.GetFloatDatabyIndex);
        stringData = Slots(2, row.GetStringDatabyIndex);
        return true;
    }

    /// <summary>Rows may leave out the last ones.</summary>
    internal static T[] Slots<T>(int count, Func<int, T> column)
    {
        var slots = new T[count];
        for (var i = 0; i < count; i++) slots[i] = column(i);
        return slots;
    }

    // Conditions of triggers that go by the step's clock, in frames.
    int FirstFrame => triggerCondition[0];
    int LastFrame => triggerCondition[1];
    int Interval => triggerCondition[2];

    /// <summary>How often it fires in a run, as far as that is known beforehand.</summary>
    public int GetTriggerTimes() => triggerType == TriggerType.TRIGGER_TYPE_TIME ? Timetable.Times(FirstFrame, LastFrame, Interval) : 1;

    /// <summary>Whether a trigger that goes by the clock fires again.</summary>
    internal bool IsDue(int fired, float now, float length) => Timetable.IsDue(FirstFrame, LastFrame, Interval, fired, now, length);
}

/// <summary>What one run of a step remembers of a trigger.</summary>
public class SkillTriggerData
{
    public SkillTrigger trigger = null!;

    /// <summary>How often it fired; the present firing counts.</summary>
    public int triggerTimes;
}
