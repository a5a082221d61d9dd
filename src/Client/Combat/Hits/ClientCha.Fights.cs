using Engine;
using static GlobalDefine;

// Stand-in: nobody is hit; whoever is dead only lies down.
public partial class ClientCha
{
    const float BodySeconds = 2f;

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
        clientDestroyType = destroyType;
        SetDie(true, false);
    }

    public void HandleDeadFloat(ModelMethodMain blow, Vector3 direction) { }

    public void SetDie(bool die, bool createDead)
    {
        isDie = die;
        isCreateDead = die && createDead;
        if (die && !createDead) stateManager?.ChangeState(RoleState.STATE_DIE, 0f, false);
        if (!die) isDeadFloating = false;
        headInfoHodler?.Die();
    }

    void ShowPZPoint() { }
    void UpdateComboHit(float delta) { }
    void HandleDissolveEffect(float secondsLeft) { }
}
