using Engine;
using static GlobalDefine;

// Handles hits on the character. Online, the server decides the result and reports it afterwards. Without a server, it is calculated here.
public partial class ClientCha
{
    const float NumberHeight = 2f;

    /// <summary>The state of blocks, combos and death, and the result of the last hit.</summary>
    sealed class HitValues
    {
        public bool isDef, chaDefBreaked, isDie, isCreateDead, isDeadFloating;
        public uint defLoopEffectGlobalID;
        public ClientCha? attackCha;
        public bool attackDef, attackBreakDef, attackCrit, attackDoubleHit;
        public float comboHitTime, flashTime;
        public int comboHitNum, bePZComboHitNum, beHitAudioID;
        public ObjDestroyType clientDestroyType;
        public BeforeFlight? beforeFlight;
    }

    HitValues ofHits = new();

    public ref bool isDef => ref ofHits.isDef;
    public ref bool chaDefBreaked => ref ofHits.chaDefBreaked;
    public ref bool isDie => ref ofHits.isDie;
    public ref bool isCreateDead => ref ofHits.isCreateDead;
    public ref bool isDeadFloating => ref ofHits.isDeadFloating;
    public ref uint defLoopEffectGlobalID => ref ofHits.defLoopEffectGlobalID;
    public ref ClientCha? attackCha => ref ofHits.attackCha;
    public ref bool attackDef => ref ofHits.attackDef;
    public ref bool attackBreakDef => ref ofHits.attackBreakDef;
    public ref bool attackCrit => ref ofHits.attackCrit;
    public ref bool attackDoubleHit => ref ofHits.attackDoubleHit;
    public ref float comboHitTime => ref ofHits.comboHitTime;
    public ref int comboHitNum => ref ofHits.comboHitNum;
    public ref int bePZComboHitNum => ref ofHits.bePZComboHitNum;

    /// <summary>The sound that the character makes when hurt. It is played in addition to the sound of the hit.</summary>
    public ref int beHitAudioID => ref ofHits.beHitAudioID;
    public ref ObjDestroyType clientDestroyType => ref ofHits.clientDestroyType;

    public void ClearFightImpact() => attackDef = attackBreakDef = attackCrit = attackDoubleHit = false;

    /// <summary>
    /// Handles a hit from a skill that runs on this client while the server decides the result. Shows the impact at once. Everything else follows
    /// when the server reports the hit.
    /// </summary>
    /// <returns>False if the hit was blocked.</returns>
    public bool SetBeAttack(MethodBase? method, SkillTrigger trigger)
    {
        if (method is null) return false;
        ClearFightImpact();
        attackCha = method.sourceCha;
        if (attackCha.Lives(out var source) && source.bMainPlayer && source.targetChaID < 1) source.SendTargetChaID(objID);
        if (HandleBeAttackDef(method)) return false;
        ShowImpact(trigger);
        return true;
    }

    /// <summary>Handles a hit without a server, including its damage and effects.</summary>
    /// <returns>False if the hit was blocked.</returns>
    public bool SetBeAttack_Client(MethodBase? method, SkillTrigger trigger)
    {
        if (method is null) return false;
        ClearFightImpact();
        attackCha = method.sourceCha;
        if (attackCha.Lives(out var source))
        {
            if (targetChaID < 1) SendTargetChaID(source.objID);
            if (source.targetChaID < 1) source.SendTargetChaID(objID);
        }
        HandleBeAttackDef_Client(method);
        HandleBeAttackPZ_Client(method);
        HandleBeAttackHitType_Client(method);
        HandleBeAttackEffect_Client(method);
        HandleBeAttackSound_Client(method);
        if (source != null) source.SetComboHitNum_Client(method);
        CheckIsNeedShowBlood_Client(source);
        if (attackDef)
        {
            ChangeRagePoint_Client(Rules.Rage.FromBlock);
            return false;
        }
        HandleBeAttackDamage_Client(method);
        // The hit may have destroyed the character.
        if (IsNone) return true;
        HandleBeAttackMove_Client(method);
        HandleBeAttackBuff_Client(method);
        ShowImpact(trigger);
        return true;
    }

    /// <summary>Shakes the character and pauses it briefly. Bosses are not paused.</summary>
    void ShowImpact(SkillTrigger trigger)
    {
        var facing = attackCha.Lives(out var source) ? YawOf(source.chaRotation) : Quaternion.Identity;
        SetCollisionShake(facing * trigger.TargetShake, trigger.TargetShakeTime);
        if (!bIsBoss) SetLockFrameTime(trigger.TargetPause);
        castManager?.OnEvent(EventType.EVENT_TYPE_BEHIT);
    }

    static Quaternion YawOf(Quaternion rotation) => Quaternion.FromEuler(0f, rotation.Euler.y, 0f);

    /// <summary>Shows a hit that the server reported.</summary>
    /// <param name="damage">The damage to display.</param>
    /// <param name="srcID">The object ID of the attacker, which may no longer be in view.</param>
    /// <param name="attackType">A combination of <see cref="AttackImpactType"/> flags.</param>
    /// <param name="comboHitNumber">The attacker's combo count, including this hit.</param>
    /// <param name="methodMainID">The skill step that hit, or 0 for damage from another source.</param>
    /// <param name="attackDir">The direction of the hit in degrees.</param>
    public void ShowAttackImpact(int damage, int srcID, int attackType, int comboHitNumber, int methodMainID, float attackDir)
    {
        ClearFightImpact();
        attackCrit = Was(AttackImpactType.ATTACKCRIT);
        attackDef = Was(AttackImpactType.ATTACKDEF);
        attackBreakDef = Was(AttackImpactType.ATTACKBREAK);
        var source = ObjManager.Instance.GetObj(srcID);
        CheckIsNeedShowBlood(source);
        var way = Quaternion.FromEuler(0f, attackDir, 0f);
        ShowImpactNumber(damage, source, comboHitNumber, way * Vector3.Forward);
        if (Models.GetModelMethodMainByID(methodMainID) is not { } blow)
        {
            // 0 is valid, because damage from sources other than skills has no step.
            if (methodMainID != 0) GlobalFunction.ReportOnce($"The server sent skill step {methodMainID}, which is not in the tables.");
            return;
        }
        HandleBeAttackEffect(blow, way, source);
        HandleBeAttackSound(blow);
        HandleBeAttackHitType(blow);

        bool Was(AttackImpactType result) => (attackType & (int)result) != 0;
    }

    /// <summary>Shows the damage number if the main player is involved in the fight or watching it.</summary>
    void ShowImpactNumber(int damage, ClientCha? source, int combo, Vector3 way)
    {
        var player = MainPlayer;
        if (bMainPlayer || IsFollowedByCamera)
        {
            if (targetChaID < 1 && source != null) SendTargetChaID(source.objID);
            DropCloseUp();
            ShowDriftingNumber(damage, DisplayNum.DisplayType.BEHIT, way);
        }
        else if (player != null)
        {
            if (source != player) return;
            ShowDriftingNumber(damage, DisplayNum.DisplayType.HITENEMY, way);
            player.ShowComboHitNum(combo);
        }
        else if (ClientCI.GetClientCI()?.IsInDuelScn() == true)
        {
            ShowDriftingNumber(damage, DisplayNum.DisplayType.HITENEMY, way);
        }
    }

    bool IsFollowedByCamera => MainCameraControl.Instance().Lives(out var camera) && ReferenceEquals(camera.followTarget, transCached);

    /// <summary>Shows a damage number that drifts in the direction of the hit, as seen by the camera.</summary>
    void ShowDriftingNumber(int damage, DisplayNum.DisplayType type, Vector3 way)
    {
        if (attackDef) return;
        var aside = GameManager.gameManager.ActiveScene?.MainCamera.Lives(out var camera) == true ? camera.Transform.DirectionToLocal(way).x : 0f;
        DisplayNum.Display(damage, attackCrit, false, attackBreakDef, type, PlaceOfNumbers, new Vector2(aside, 1f));
    }

    Vector3 PlaceOfNumbers => GlobalFunction.FindClientChaChildByName(this, "DamagePos", false).Lives(out var place)
        ? place.Position : transCached.Position + new Vector3(0f, NumberHeight, 0f);
}
