using static GlobalDefine;

/// <summary>Sets role flags while the buff lasts.</summary>
public class ChaFlagStateLogicHandler : LogicHandler
{
    /// <summary>The value that the buff gives to each role flag.</summary>
    public Dictionary<int, bool> affectFunction = [];

    /// <summary>The flags that were changed and must be restored when the buff ends.</summary>
    readonly List<RoleFlagType> held = [];

    public void Init(Dictionary<int, bool>? dic)
    {
        if (dic is not null)
        {
            affectFunction = dic;
            return;
        }
        DebugLogger.LogError("affect function is null");
        affectFunction.Clear();
    }

    /// <summary>
    /// Sets the flags. Flags that the buff sets to their default value are skipped, because <see cref="Exit"/> would switch them to the opposite
    /// value.
    /// </summary>
    public override void Enter(ClientCha cha, Buff buff)
    {
        foreach (var (type, value) in affectFunction)
        {
            var flag = (RoleFlagType)type;
            var before = cha.GetFlagStateValue(flag);
            if (ChaStateFlagManager.DefaultOf(flag) is { } usual && usual == value) continue;
            cha.EnableFlag(flag, value);
            if (flag != RoleFlagType.SCALE || cha.GetFlagStateValue(flag) != before) held.Add(flag);
        }
    }

    public override void Exit(ClientCha cha, Buff buff)
    {
        foreach (var flag in held) cha.EnableFlag(flag, !affectFunction[(int)flag]);
        held.Clear();
    }

    public override void Reset()
    {
        base.Reset();
        affectFunction.Clear();
        held.Clear();
    }

    public override void Store() => BuffFactory.ChaFlagStateLogicHandlerPool.Store(this);
}

/// <summary>Changes an attribute while the buff lasts. Only has an effect when there is no server.</summary>
public class ChangeValueHandler : LogicHandler
{
    const int Whole = 1000;

    /// <summary>The attribute's number, see <see cref="CharAtb"/>.</summary>
    public int valueType;
    /// <summary>The interval in seconds at which the change is repeated.</summary>
    public float fInterval;
    /// <summary>Whether the change is in thousandths of the current value.</summary>
    public bool isCent;
    public int value, oldValue;
    public float fCurrentInterval;

    public override void Enter(ClientCha cha, Buff buff)
    {
        oldValue = cha.GetChaAtb(valueType);
        Change(cha);
    }

    public override void Update(ClientCha cha, float deltTime, Buff buff)
    {
        fCurrentInterval += deltTime;
        if (fCurrentInterval <= fInterval) return;
        Change(cha);
        fCurrentInterval = 0f;
    }

    void Change(ClientCha cha)
    {
        long now = cha.GetChaAtb(valueType);
        var then = isCent ? ((long)value + Whole) * now / Whole : now + value;
        cha.SetChaAtb(valueType, (int)Math.Clamp(then, int.MinValue, int.MaxValue), false);
    }

    /// <summary>Restores the original value, discarding any changes made while the buff was active.</summary>
    public override void Exit(ClientCha cha, Buff buff) => cha.SetChaAtb(valueType, oldValue, false);

    public override void Reset()
    {
        base.Reset();
        (valueType, fInterval, isCent, value, oldValue, fCurrentInterval) = (0, 0f, false, 0, 0, 0f);
    }

    public override void Store() => BuffFactory.ChangeValueHandlerPool.Store(this);
}

/// <summary>Keeps the character in a certain animation, such as dizziness, whenever no other state takes priority.</summary>
public class ChangeStateHandler : LogicHandler
{
    public RoleState changeToState = RoleState.STATE_PLAY_ACT;
    public PlayActType actToPlay = PlayActType.PlayAct_Invalid;
    public float actStateTotalTime;

    public void Init(PlayActType _actToPlay, float totalTime) => (actToPlay, actStateTotalTime) = (_actToPlay, totalTime);

    public override void Update(ClientCha cha, float deltTime, Buff buff)
    {
        if (cha.stateManager is not { } states || actToPlay == PlayActType.PlayAct_Invalid) return;
        if (StateFactory.CreateState(changeToState) is not { stateNeedSyn: false }) return;
        cha.actToPlay = actToPlay;
        states.ChangeState(changeToState, actStateTotalTime, false);
    }

    public override void Exit(ClientCha cha, Buff buff)
    {
        if (cha.stateManager is { } states && states.GetCurrStateType() == changeToState) states.ChangeState(RoleState.STATE_IDLE, 0f, true);
    }

    public override void Reset()
    {
        base.Reset();
        (changeToState, actToPlay, actStateTotalTime) = (RoleState.STATE_PLAY_ACT, PlayActType.PlayAct_Invalid, 0f);
    }

    public override void Store() => BuffFactory.ChangeStateHandlerPool.Store(this);
}
