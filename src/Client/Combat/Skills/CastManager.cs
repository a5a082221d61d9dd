using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Manages actions that take time, such as meditating or mining. The server starts and ends them, and the client shows them.</summary>
public class CastManager(ClientCha owner)
{
    const int None = -1;

    public ClientCha ownerCha = owner;
    /// <summary>The elapsed and total time in seconds.</summary>
    public float currTime, totalTime;
    /// <summary>The ID of the row in the cast type table.</summary>
    public int typeID;
    public int targetID;
    /// <summary>Whether the cast restarts when the bar is full.</summary>
    public bool loopCast;
    bool started;
    uint soundGlobalID, effectGlobalID;
    int currWeaponVisualPos = None;

    /// <summary>The model whose weapon is hidden during the cast.</summary>
    ModelVisualManager? disarmed;

    public bool IsCasting() => started;

    /// <summary>Starts a cast. Returns false if the character cannot cast now or is already casting.</summary>
    public bool StartCast(int castTypeID, float castTotalTime, bool castLoop, float castCurrTime, int castTargetID)
    {
        if (started || castTypeID <= 0 || castTotalTime <= 0f || castTotalTime <= castCurrTime || !CanCast(ownerCha)) return false;
        (typeID, totalTime, loopCast, currTime, targetID, started) = (castTypeID, castTotalTime, castLoop, castCurrTime, castTargetID, true);
        if (TableManager.GetCastTypeByID(typeID, 0) is { } kind) Begin(kind);
        else DebugLogger.LogWaring("Unknown cast type {0}", typeID);
        return true;
    }

    static bool CanCast(ClientCha cha) =>
        cha != null && cha.IsEnbleFlag(RoleFlagType.CANCAST) && !cha.IsEnbleFlag(RoleFlagType.ESCORT) && !cha.IsEnbleFlag(RoleFlagType.YOUJIE);

    void Begin(Tab_CastType kind)
    {
        ownerCha.stateManager?.ChangeState(RoleState.STATE_CAST, 0f, false);
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) soundGlobalID = sounds.PlaySoundEffectAtPos(kind.SoundID, ownerCha.Transform.Position, 1f);
        if (GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(kind.SelfEffectID, PlaceOf(kind).Object, Vector3.Zero, Quaternion.Identity, -1f, out effectGlobalID, ownerCha.Object.Layer, ownerCha.IsMainPlayer());
        if (ownerCha.visualManager.Lives(out var body))
        {
            disarmed = body;
            body.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, false);
            currWeaponVisualPos = body.SetOtherHangingVisual(currWeaponVisualPos, kind.WeaponID, null, null, null, null);
        }
        if (!ownerCha.IsMainPlayer()) return;
        ownerCha.EnableFlag(RoleFlagType.MOUNT, false);
        if (kind.HideCastBar == 0 && CastBarLogic.Instance.Lives(out var bar)) bar.StartCast();
    }

    /// <summary>Returns the part of the model where the effect is shown, or the whole model if it lacks that part.</summary>
    Transform PlaceOf(Tab_CastType kind) => GlobalFunction.FindClientChaChildByName(ownerCha, kind.SelfEffectPos, false).Lives(out var part) ? part : ownerCha.Transform;

    public void OnUpdate(float delta)
    {
        if (!started) return;
        currTime += delta;
        // Characters that can walk while casting return to the casting pose when they stop.
        if (ownerCha.stateManager is { } states && states.GetCurrStateType() != RoleState.STATE_RUN) states.ChangeState(RoleState.STATE_CAST, 0f, false);
        if (ownerCha.IsMainPlayer() && CastBarLogic.Instance.Lives(out var bar)) bar.ChangeCastTime(currTime, totalTime);
        if (currTime < totalTime) return;
        if (loopCast) currTime -= totalTime;
        else End();
    }

    /// <summary>Ends the cast. Returns false if there is none.</summary>
    public bool EndCast() => End();
    public bool BreakCast(bool selfBreak) => End();

    bool End()
    {
        if (!started) return false;
        started = false;
        if (soundGlobalID != 0 && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.StopSoundEffectByGlobalID(soundGlobalID);
        if (effectGlobalID != 0 && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(effectGlobalID);
        if (ownerCha.GetCurrStateType() == RoleState.STATE_CAST) ownerCha.stateManager!.ChangeState(RoleState.STATE_IDLE, 0f, true);
        if (TableManager.GetCastTypeByID(typeID, 0) is { } kind) PutAway(kind);
        ResetCast();
        return true;
    }

    void PutAway(Tab_CastType kind)
    {
        if (ownerCha.IsMainPlayer())
        {
            ownerCha.EnableFlag(RoleFlagType.MOUNT, true);
            if (kind.HideCastBar == 0 && CastBarLogic.Instance.Lives(out var bar)) bar.EndCast();
        }
        if (disarmed.Lives(out var body))
        {
            body.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, true);
            body.ClearOtherHangingVisual(currWeaponVisualPos);
        }
        (disarmed, currWeaponVisualPos) = (null, None);
    }

    /// <summary>Clears the values of the cast without ending its effects.</summary>
    public void ResetCast() => (soundGlobalID, effectGlobalID, loopCast, currTime, totalTime, typeID, targetID) = (0, 0, false, 0f, 0f, 0, 0);

    /// <summary>Does nothing, because the server decides what interrupts a cast.</summary>
    public void OnEvent(EventType eventType) { }

    public void OnFinish() { }

    /// <summary>Sets the active state of the named object in a hand, and the opposite state for all others.</summary>
    public void SetWeaponActive(Transform? weaponPosTrans, string weaponName, bool active)
    {
        if (weaponPosTrans == null) return;
        for (var i = 0; i < weaponPosTrans.ChildCount; i++)
        {
            var thing = weaponPosTrans.Child(i).Object;
            thing.SetActive(thing.Name == weaponName == active);
        }
    }
}
