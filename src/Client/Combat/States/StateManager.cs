using static GlobalDefine;

/// <summary>The current state of a character. Timed states end automatically.</summary>
public class StateManager
{
    public State? prevState, currState;
    public float stateTime, currTime;
    public ClientCha ownerCha;
    public bool enableTimeUpdate;

    public StateManager(ClientCha owner, RoleState type) => ownerCha = owner;

    public RoleState GetCurrStateType() => currState?.stateType ?? RoleState.STATE_INVALID;

    /// <summary>Whether the state's priority is high enough to replace the current state. The new state may still refuse the change.</summary>
    public bool CanChangeState(RoleState stateType) =>
        StateFactory.CreateState(stateType) is { } next && (currState is null || next.stateLevel >= currState.stateLevel);

    public bool ChangeState(RoleState changeStateType, float changeStateTime, bool forceChange)
    {
        if (changeStateTime < 0f || StateFactory.CreateState(changeStateType) is not { } next) return false;
        if (!forceChange && (next.stateLevel < currState?.stateLevel || !next.OnCanChangeState(this, changeStateTime))) return false;
        currState?.OnExitState(this, next);
        currState?.OnAfterExitState(this);
        (currTime, stateTime, prevState, currState) = (0f, changeStateTime, currState, next);
        next.OnEnterState(this);
        next.OnUpdate(this, 0f);
        next.OnAfterEnterState(this);
        return true;
    }

    public void OnUpdate(float delta)
    {
        if (currState is not { } state) return;
        if (enableTimeUpdate)
        {
            currTime += delta;
            if (stateTime <= currTime)
            {
                enableTimeUpdate = false;
                if (!state.OnTimeUp(this)) ChangeState(RoleState.STATE_IDLE, 0f, true);
                return;
            }
        }
        state.OnUpdate(this, delta);
    }
}

/// <summary>Holds the state objects, which are shared by all characters.</summary>
public static class StateFactory
{
    static readonly State?[] states = new State?[(int)RoleState.STATE_COUNT];

    static StateFactory()
    {
        State[] all =
        [
            new Idle_State(), new Run_State(), new Skill_State(), new BeHit_State(), new Def_BeHit_State(), new True_BeHit_State(), new Float_State(),
            new Ground_StandUp_State(), new HitDown_State(), new Die_State(), new Prepare_Skill_State(), new Cast_State(), new Idle02_State(),
            new PlayAct_State(), new QingGongBegin_State(), new QingGongEnd_State(), new PlayPose_State(), new End_Skill_State(),
        ];
        foreach (var state in all) states[(int)state.stateType] = state;
    }

    /// <summary>Returns the shared object of a state, or null if there is none.</summary>
    public static State? CreateState(RoleState stateType) => (int)stateType >= 0 && stateType < RoleState.STATE_COUNT ? states[(int)stateType] : null;
}
