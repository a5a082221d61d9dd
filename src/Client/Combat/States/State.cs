using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// The animations and restrictions of a character state. State objects are shared by all characters, so values that change are stored on the
/// character.
/// </summary>
public abstract class State(RoleState type, int level, bool synchronised = false)
{
    static readonly RoleFlagType[] free = [];

    public int stateLevel { get; set; } = level;
    public RoleState stateType { get; set; } = type;
    /// <summary>Whether the server controls this state.</summary>
    public bool stateNeedSyn { get; set; } = synchronised;
    public int actionStateType { get; set; }

    /// <summary>The role flags that are disabled during the state.</summary>
    protected virtual RoleFlagType[] Held => free;

    /// <summary>Whether the state can follow the current one. The priorities of the two states have already been compared.</summary>
    public virtual bool OnCanChangeState(StateManager manager, float stateTime) => manager.GetCurrStateType() != stateType;

    public virtual void OnAfterEnterState(StateManager manager) { }

    public virtual void OnEnterState(StateManager manager)
    {
        manager.enableTimeUpdate = false;
        Hold(manager, false);
    }

    public virtual void OnUpdate(StateManager manager, float delta) { }

    /// <summary>Called when the state's time is up. If it returns false, the character becomes idle.</summary>
    public virtual bool OnTimeUp(StateManager manager) => false;

    public virtual void OnExitState(StateManager manager, State nextState) => Hold(manager, true);
    public virtual void OnAfterExitState(StateManager manager) { }

    void Hold(StateManager manager, bool letGo)
    {
        foreach (var flag in Held) manager.ownerCha.EnableFlag(flag, letGo);
    }

    protected static bool IsAny(StateManager manager, params ReadOnlySpan<RoleState> states) => states.Contains(manager.GetCurrStateType());

    /// <summary>Whether the character cannot fight or be hit, because of an escort or a wedding procession.</summary>
    protected static bool IsExcludedFromCombat(ClientCha cha) => cha.IsEnbleFlag(RoleFlagType.ESCORT) || cha.IsEnbleFlag(RoleFlagType.YOUJIE);

    protected static Tab_RoleModel? ModelOf(ClientCha cha) => TableManager.GetRoleModelByID(cha.GetObjModelIDIncludeChangeModel(), 0);

    /// <summary>Returns the character's mount, or null if there is none or its model is still loading.</summary>
    protected static MountMng? MountOf(ClientCha cha) => cha.mountManager is { mountID: not 0 } mount && mount.animationController != null ? mount : null;

    protected static void Play(ClientCha cha, string? clip, WrapMode wrap, float fade, float speed = 1f, bool replay = false) =>
        Play(cha.animationController, clip, wrap, fade, speed, replay);

    protected static void Play(AnimationController? player, string? clip, WrapMode wrap, float fade, float speed = 1f, bool replay = false)
    {
        if (player != null) player.PlayAnimation(clip, replay, wrap, fade, speed);
    }

    protected static float LengthOf(ClientCha cha, string? clip) => cha.animationController != null ? cha.animationController.GetAnimationLength(clip) : 0f;

    protected static string? AnyOf(string?[]? clips) => clips is { Length: > 0 } ? clips[Dice.Range(0, clips.Length)] : null;

    protected static void BreakSkill(ClientCha cha) => cha.currMethod?.BreakMethod(false, true, false);
}
