using static GlobalDefine;

/// <summary>Holds role flags while the buff lasts.</summary>
public class ChaFlagStateLogicHandler : LogicHandler
{
    /// <summary>By role flag: what the buff makes of it.</summary>
    public Dictionary<int, bool> affectFunction = [];

    /// <summary>Flags whose end has something to undo.</summary>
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

    /// <summary>A flag that is to be as it is by itself is not held: letting go of it would switch it for good.</summary>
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

/// <summary>Changes an attribute while the buff lasts, where no server does.</summary>
public class ChangeValueHandler : LogicHandler
{
    const int Whole = 1000;

    /// <summary>Number of the attribute.</summary>
    public int valueType;
    /// <summary>Seconds after which the change is made again.</summary>
    public float fInterval;
    /// <summary>In thousandths of what there is.</summary>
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

    /// <summary>Whatever else has happened to it meanwhile.</summary>
    public override void Exit(ClientCha cha, Buff buff) => cha.SetChaAtb(valueType, oldValue, false);

    public override void Reset()
    {
        base.Reset();
        (valueType, fInterval, isCent, value, oldValue, fCurrentInterval) = (0, 0f, false, 0, 0, 0f);
    }

    public override void Store() => BuffFactory.ChangeValueHandlerPool.Store(this);
}

/// <summary>Lets the character act in one way, for instance reel, whenever nothing stronger holds it.</summary>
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
