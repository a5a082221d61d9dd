using Engine;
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
        triggerCondition = Slots(TRIGGER_CONDITION_NUM, row.GetTriggerConditionbyIndex);
        byteData = Slots(TRIGGER_BYTEDATA_NUM, row.GetByteDatabyIndex);
        shortData = Slots(TRIGGER_SHORTDATA_NUM, row.GetShortDatabyIndex);
        floatData = Slots(TRIGGER_FLOATDATA_NUM, row.GetFloatDatabyIndex);
        stringData = Slots(TRIGGER_STRINGDATA_NUM, row.GetStringDatabyIndex);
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

    /// <summary>Of those that follow a judgement: it must have hurt somebody.</summary>
    internal bool WantsSuccess => triggerCondition[0] != 0;

    // Of those that answer to damage.
    internal int MinDamage => triggerCondition[0];
    internal bool TakesOverStep => triggerCondition[1] != 0;
    internal bool TurnsOnAttacker => triggerCondition[2] != 0;

    /// <summary>How often it fires in a run, as far as that is known beforehand.</summary>
    public int GetTriggerTimes() => triggerType == TriggerType.TRIGGER_TYPE_TIME ? Timetable.Times(FirstFrame, LastFrame, Interval) : 1;

    /// <summary>Whether a trigger that goes by the clock fires again.</summary>
    internal bool IsDue(int fired, float now, float length) => Timetable.IsDue(FirstFrame, LastFrame, Interval, fired, now, length);

    /// <summary>Acts once for a running step or unit.</summary>
    public void ImplementTrigger(MethodBase? mainObj, SkillTriggerData triggerData)
    {
        if (mainObj?.methodMainModel is null || !mainObj.sourceCha.Lives(out var source)) return;
        triggerData.triggerTimes++;
        DebugLogger.Log("ImplementTrigger {0}", triggerMethod);
        if (!IsServersBusiness) Act(mainObj, triggerData.triggerTimes, source);
    }

    /// <summary>Online the server moves, turns, summons and kills, and decides over buffs and jumps.</summary>
    bool IsServersBusiness => GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine && triggerMethod is
        TriggerMethod.TRIGGER_METHOD_FAKECOLLISIONJUDGE or TriggerMethod.TRIGGER_METHOD_MOVE or TriggerMethod.TRIGGER_METHOD_FACETOTARGET
        or TriggerMethod.TRIGGER_METHOD_ADDBUFF or TriggerMethod.TRIGGER_METHOD_DELETEBUFF or TriggerMethod.TRIGGER_METHOD_JUMPTOMETHOD
        or TriggerMethod.TRIGGER_METHOD_SUICIDE or TriggerMethod.TRIGGER_METHOD_SUMMON;

    /// <param name="run">The step or unit that the trigger belongs to.</param>
    /// <param name="firing">Counts from 1 in each run.</param>
    /// <param name="source">Whose skill it is.</param>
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

            // Counted, but nothing to see: the server has them for itself.
            case TriggerMethod.TRIGGER_METHOD_CAMERAFADE:
            case TriggerMethod.TRIGGER_METHOD_CALLSERVERSCRIPT:
            default: break;
        }
    }
}

/// <summary>What one run of a step remembers of a trigger.</summary>
public class SkillTriggerData
{
    public SkillTrigger trigger = null!;

    /// <summary>How often it fired; the present firing counts.</summary>
    public int triggerTimes;
}
