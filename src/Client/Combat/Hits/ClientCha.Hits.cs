using Engine;
using static GlobalDefine;

// Being struck. Online the server decides what a blow does, and tells it afterwards; else the character works it out here.
public partial class ClientCha
{
    const float NumberHeight = 2f;

    /// <summary>The last hit, and what came of it.</summary>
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

    /// <summary>What the body itself sounds like when it is hurt.</summary>
    public ref int beHitAudioID => ref ofHits.beHitAudioID;
    public ref ObjDestroyType clientDestroyType => ref ofHits.clientDestroyType;

    public void ClearFightImpact() => attackDef = attackBreakDef = attackCrit = attackDoubleHit = false;

    /// <summary>A blow of a skill that runs here, while the server decides: the fighters feel it at once, all else follows.</summary>
    /// <returns>False when it was blocked.</returns>
    public bool SetBeAttack(MethodBase? method, SkillTrigger trigger)
    {
        if (method is null) return false;
        ClearFightImpact();
        attackCha = method.sourceCha;
        if (attackCha.Lives(out var source) && source.bMainPlayer && source.targetChaID < 1) source.SendTargetChaID(objID);
        if (HandleBeAttackDef(method)) return false;
        FeelBlow(trigger);
        return true;
    }

    /// <summary>The same where the client decides.</summary>
    /// <returns>False when it was blocked.</returns>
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
            ChangeRagePoint_Client(Rules.Rage.OfParry);
            return false;
        }
        HandleBeAttackDamage_Client(method);
        // It may have torn him to pieces.
        if (IsNone) return true;
        HandleBeAttackMove_Client(method);
        HandleBeAttackBuff_Client(method);
        FeelBlow(trigger);
        return true;
    }

    /// <summary>Shakes the body, and holds it still for a moment.</summary>
    void FeelBlow(SkillTrigger trigger)
    {
        var facing = attackCha.Lives(out var source) ? YawOf(source.chaRotation) : Quaternion.Identity;
        SetCollisionShake(facing * trigger.VictimShake, trigger.VictimShakeTime);
        if (!bIsBoss) SetLockFrameTime(trigger.VictimHold);
        castManager?.OnEvent(EventType.EVENT_TYPE_BEHIT);
    }

    static Quaternion YawOf(Quaternion rotation) => Quaternion.FromEuler(0f, rotation.Euler.y, 0f);

    /// <summary>Shows a hit that the server decided.</summary>
    /// <param name="damage">For the number.</param>
    /// <param name="srcID">Who struck. He may be gone.</param>
    /// <param name="attackType">Bits of <see cref="AttackImpactType"/>.</param>
    /// <param name="comboHitNumber">The striker's combo with this hit.</param>
    /// <param name="methodMainID">The step that struck.</param>
    /// <param name="attackDir">The way of the blow, in degrees.</param>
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
            // Not everything that hurts is a blow.
            if (methodMainID != 0) GlobalFunction.ReportOnce($"The server names step {methodMainID} of a skill, which is in no table.");
            return;
        }
        HandleBeAttackEffect(blow, way, source);
        HandleBeAttackSound(blow);
        HandleBeAttackHitType(blow);

        bool Was(AttackImpactType result) => (attackType & (int)result) != 0;
    }

    /// <summary>Only for those whom the player fights or watches.</summary>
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

    /// <summary>The number flies the way of the blow, as the camera sees it.</summary>
    void ShowDriftingNumber(int damage, DisplayNum.DisplayType type, Vector3 way)
    {
        if (attackDef) return;
        var aside = GameManager.gameManager.ActiveScene?.MainCamera.Lives(out var camera) == true ? camera.Transform.DirectionToLocal(way).x : 0f;
        DisplayNum.Display(damage, attackCrit, false, attackBreakDef, type, PlaceOfNumbers, new Vector2(aside, 1f));
    }

    Vector3 PlaceOfNumbers => GlobalFunction.FindClientChaChildByName(this, "DamagePos", false).Lives(out var place)
        ? place.Position : transCached.Position + new Vector3(0f, NumberHeight, 0f);
}
