using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

/// <summary>
/// A single action of a skill, such as a hit check, an effect or a dash. Each trigger is shared by all skills that use its ID, so the state of a run
/// is in <see cref="SkillTriggerData"/>. The data columns of the table have no names, because their meaning depends on the type of the trigger. The
/// other files of this class show what they mean for each type.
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

    /// <summary>Reads the trigger from its table row. Returns false if there is none.</summary>
    public bool InitTrigger(int triggerTabID)
    {
        if (TableManager.GetMethodTriggerByID(triggerTabID, 0) is not { } row) return false;
        (triggerID, triggerType, triggerMethod) = (row.TriggerId, (TriggerType)row.TriggerType, (TriggerMethod)row.TriggerMethod);
        triggerCondition = Slots(TRIGGER_CONDITION_NUM, row.GetTriggerConditionbyIndex);
        byteData = Slots(TRIGGER_BYTEDATA_NUM, row.GetByteDatabyIndex);
        shortData = Slots(TRIGGER_SHORTDATA_NUM, row.GetShortDatabyIndex);
        floatData = Slots(TRIGGER_FLOATDATA_NUM, row.GetFloatDatabyIndex);
        stringData = Slots(TRIGGER_STRINGDATA_NUM, row.GetStringDatabyIndex);
        return true;
    }

    /// <summary>Reads a fixed number of columns. Missing ones get the default value.</summary>
    internal static T[] Slots<T>(int count, Func<int, T> column)
    {
        var slots = new T[count];
        for (var i = 0; i < count; i++) slots[i] = column(i);
        return slots;
    }

    // Conditions of timed triggers, in frames.
    int FirstFrame => triggerCondition[0];
    int LastFrame => triggerCondition[1];
    int Interval => triggerCondition[2];

    /// <summary>Whether a trigger that follows a hit check only fires if a hit was successful.</summary>
    internal bool WantsSuccess => triggerCondition[0] != 0;

    // Conditions of triggers that fire when the caster takes damage.
    internal int MinDamage => triggerCondition[0];
    internal bool TakesOverStep => triggerCondition[1] != 0;
    internal bool TurnsOnAttacker => triggerCondition[2] != 0;

    /// <summary>Returns the number of times the trigger fires per run, which is 1 for triggers that depend on events.</summary>
    public int GetTriggerTimes() => triggerType == TriggerType.TRIGGER_TYPE_TIME ? Timetable.Times(FirstFrame, LastFrame, Interval) : 1;

    /// <summary>Whether a timed trigger has to fire now.</summary>
    internal bool IsDue(int fired, float now, float length) => Timetable.IsDue(FirstFrame, LastFrame, Interval, fired, now, length);

    /// <summary>Runs the trigger for a step or unit.</summary>
    public void ImplementTrigger(MethodBase? mainObj, SkillTriggerData triggerData)
    {
        if (mainObj?.methodMainModel is null || !mainObj.sourceCha.Lives(out var source)) return;
        triggerData.triggerTimes++;
        DebugLogger.Log("ImplementTrigger {0}", triggerMethod);
        if (!IsServersBusiness) Act(mainObj, triggerData.triggerTimes, source);
    }

    /// <summary>Whether the server handles this trigger. Online, it controls movement, rotation, summons, deaths, buffs and jumps.</summary>
    bool IsServersBusiness => GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine && triggerMethod is
        TriggerMethod.TRIGGER_METHOD_FAKECOLLISIONJUDGE or TriggerMethod.TRIGGER_METHOD_MOVE or TriggerMethod.TRIGGER_METHOD_FACETOTARGET
        or TriggerMethod.TRIGGER_METHOD_ADDBUFF or TriggerMethod.TRIGGER_METHOD_DELETEBUFF or TriggerMethod.TRIGGER_METHOD_JUMPTOMETHOD
        or TriggerMethod.TRIGGER_METHOD_SUICIDE or TriggerMethod.TRIGGER_METHOD_SUMMON;

    /// <param name="run">The step or unit that the trigger belongs to.</param>
    /// <param name="firing">The number of times the trigger has fired in this run, including this time.</param>
    /// <param name="source">The caster.</param>
    void Act(MethodBase run, int firing, ClientCha source)
    {
        switch (triggerMethod)
        {
            case TriggerMethod.TRIGGER_METHOD_COLLISIONJUDGE: Judge(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_FAKECOLLISIONJUDGE: CountTouched(run, source); break;

            case TriggerMethod.TRIGGER_METHOD_MOVE: Move(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_FACETOTARGET: FaceTarget(run, source); break;

            case TriggerMethod.TRIGGER_METHOD_METHODUNIT: Send(run, Volley.Single(byteData, shortData, floatData)); break;
            case TriggerMethod.TRIGGER_METHOD_RANDOMMETHODUNITS: Send(run, Volley.Strewn(firing, byteData, shortData, floatData)); break;
            case TriggerMethod.TRIGGER_METHOD_CIRCLEMETHODUNITS: Send(run, Volley.Ring(firing, byteData, shortData, floatData)); break;
            case TriggerMethod.TRIGGER_METHOD_METHODUNITSPEED: ScaleSpeed(run); break;

            case TriggerMethod.TRIGGER_METHOD_ADDBUFF: AddBuff(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_DELETEBUFF: DeleteBuff(source); break;

            case TriggerMethod.TRIGGER_METHOD_MANUALBREAK: run.canManualBreak = byteData[0] != 0; break;
            case TriggerMethod.TRIGGER_METHOD_BREAKMETHOD: Break(run); break;
            case TriggerMethod.TRIGGER_METHOD_JUMPTOMETHOD: Jump(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_SUICIDE: Die(source); break;
            case TriggerMethod.TRIGGER_METHOD_SUMMON: Summon(run, source); break;

            case TriggerMethod.TRIGGER_METHOD_PLAYAUDIO: PlaySound(run); break;
            case TriggerMethod.TRIGGER_METHOD_EFFECT: PlayEffect(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_GHOST: LeaveGhost(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_ANIMATIONSPEED: SetAnimationSpeed(source); break;
            case TriggerMethod.TRIGGER_METHOD_FADETOALPHA: Fade(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_ENABLEEQUIPVISUAL: run.ownerGroup?.EnableSourceEquipVisual(byteData[0], byteData[1] != 0); break;

            case TriggerMethod.TRIGGER_METHOD_CAMERASHAKE: ShakeCamera(run, source); break;
            case TriggerMethod.TRIGGER_METHOD_MOVECAMERA: MoveCamera(source); break;
            case TriggerMethod.TRIGGER_METHOD_BACKGROUNDBLACK: DarkenBackground(source); break;
            case TriggerMethod.TRIGGER_METHOD_SHOWNAME: ShowName(source); break;

            // These have no effect.
            case TriggerMethod.TRIGGER_METHOD_CAMERAFADE:
            case TriggerMethod.TRIGGER_METHOD_CALLSERVERSCRIPT:
            default: break;
        }
    }
}

/// <summary>The state of a trigger in one run of a step or unit.</summary>
public class SkillTriggerData
{
    public SkillTrigger trigger = null!;

    /// <summary>The number of times the trigger has fired in this run.</summary>
    public int triggerTimes;
}
