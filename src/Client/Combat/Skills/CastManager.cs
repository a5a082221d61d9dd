using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>What a character takes its time for, such as meditating. The server begins and ends it; the client shows it.</summary>
public class CastManager(ClientCha owner)
{
    const int None = -1;

    public ClientCha ownerCha = owner;
    /// <summary>Seconds.</summary>
    public float currTime, totalTime;
    /// <summary>Row of the cast types.</summary>
    public int typeID;
    public int targetID;
    /// <summary>Begins again when the bar is full.</summary>
    public bool loopCast;
    bool started;
    uint soundGlobalID, effectGlobalID;
    int currWeaponVisualPos = None;

    /// <summary>The body whose weapon is hidden meanwhile.</summary>
    ModelVisualManager? disarmed;

    public bool IsCasting() => started;

    /// <summary>False when the character can't cast now; a running cast goes on.</summary>
    public bool StartCast(int castTypeID, float castTotalTime, bool castLoop, float castCurrTime, int castTargetID)
    {
        if (started || castTypeID <= 0 || castTotalTime <= 0f || castTotalTime <= castCurrTime || !CanCast(ownerCha)) return false;
        (typeID, totalTime, loopCast, currTime, targetID, started) = (castTypeID, castTotalTime, castLoop, castCurrTime, castTargetID, true);
        if (TableManager.GetCastTypeByID(typeID, 0) is { } kind) Begin(kind);
        else DebugLogger.LogWaring("There is no cast type {0}", typeID);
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

    /// <summary>A figure without the part that the table names has the effect on the whole of it.</summary>
    Transform PlaceOf(Tab_CastType kind) => GlobalFunction.FindClientChaChildByName(ownerCha, kind.SelfEffectPos, false).Lives(out var part) ? part : ownerCha.Transform;

    public void OnUpdate(float delta)
    {
        if (!started) return;
        currTime += delta;
        // Who may walk while he casts takes the cast up again where he stops.
        if (ownerCha.stateManager is { } states && states.GetCurrStateType() != RoleState.STATE_RUN) states.ChangeState(RoleState.STATE_CAST, 0f, false);
        if (ownerCha.IsMainPlayer() && CastBarLogic.Instance.Lives(out var bar)) bar.ChangeCastTime(currTime, totalTime);
        if (currTime < totalTime) return;
        if (loopCast) currTime -= totalTime;
        else End();
    }

    /// <summary>False when nothing is cast.</summary>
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

    /// <summary>Forgets the cast without ending what it shows.</summary>
    public void ResetCast() => (soundGlobalID, effectGlobalID, loopCast, currTime, totalTime, typeID, targetID) = (0, 0, false, 0f, 0f, 0, 0);

    /// <summary>The server judges what breaks a cast.</summary>
    public void OnEvent(EventType eventType) { }

    public void OnFinish() { }

    /// <summary>Of the objects in a hand, only the named one shows; or all but that one.</summary>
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
