/*
 * Keeps the character's block, combo and death state in one HitValues object and exposes its
 * fields as ref properties, so reads and writes from outside land in the same storage. SetDeadWLP
 * and QuotaRevive both change death through SetDie, which also drives the state machine and the
 * head display. The SetBeAttack methods return true without reading their arguments or changing
 * that state.
 */
using Engine;
using static GlobalDefine;

// Stand-in: nobody is hit; whoever is dead only lies down.
public partial class ClientCha
{
    const float BodySeconds = 2f;

    /// <summary>The last hit, and what came of it.</summary>
    sealed class HitValues
    {
        public bool isDef, chaDefBreaked, isDie, isCreateDead, isDeadFloating;
        public uint defLoopEffectGlobalID;
        public ClientCha? attackCha;
        public bool attackDef, attackBreakDef, attackCrit, attackDoubleHit;
        public float comboHitTime;
        public int comboHitNum, bePZComboHitNum, beHitAudioID;
        public ObjDestroyType clientDestroyType;
    }

    HitValues ofHits = new();

    /// <summary>
    /// Assigning to one of these properties writes straight into ofHits. A ref taken earlier would
    /// keep pointing at the old object if ofHits were replaced.
    /// </summary>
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
    public ref int beHitAudioID => ref ofHits.beHitAudioID;
    public ref ObjDestroyType clientDestroyType => ref ofHits.clientDestroyType;

    public bool IsDie() => isDie;
    public bool IsCreateDead() => isCreateDead;
    public float GetDestroyDelayTime() => BodySeconds;
    public void QuotaRevive() => SetDie(false, false);
    public void ClearBeAttackFlash() { }
    public void HandleDeadBreakUp() { }
    public bool SetBeAttack(MethodBase method, SkillTrigger trigger) => true;
    public bool SetBeAttack_Client(MethodBase method, SkillTrigger trigger) => true;

    public void SetDeadWLP(MethodBase? method, ObjDestroyType destroyType)
    {
        // Stored before SetDie, so code that runs during the state change already sees the destroy
        // type.
        clientDestroyType = destroyType;
        SetDie(true, false);
    }

    public void HandleDeadFloat(ModelMethodMain blow, Vector3 direction) { }

    public void SetDie(bool die, bool createDead)
    {
        isDie = die;
        // Can only be true together with isDie: SetDie(false, true) leaves both flags false.
        isCreateDead = die && createDead;
        // A character created dead skips this change of state. The flags are already set here, so
        // the new state can read them.
        if (die && !createDead) stateManager?.ChangeState(RoleState.STATE_DIE, 0f, false);
        if (!die) isDeadFloating = false;
        headInfoHodler?.Die();
    }

    void ShowPZPoint() { }
    void UpdateComboHit(float delta) { }
    void HandleDissolveEffect(float secondsLeft) { }
}
