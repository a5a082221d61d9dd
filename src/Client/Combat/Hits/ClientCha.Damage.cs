using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

// Damage calculation without a server.
public partial class ClientCha
{
    /// <summary>Returns the damage of a hit, which is at least 1, or 0 if there is no attacker. Records whether it was a critical or double hit.</summary>
    public int CaculateSkillDamage(MethodBase? method)
    {
        if (method is null || !method.sourceCha.Lives(out var source)) return 0;
        var combo = source.comboHitNum is >= 2 and <= Damage.LongestCombo ? TableManager.GetCombohitByID(source.comboHitNum, 0)?.DamageIncreaseCent ?? 0f : 0f;
        var blow = Damage.Of(source.iAtb, iAtb, PowerOf(method, source), combo, BonusOf(source), Dice.Range(0, Damage.Dice));
        attackCrit |= blow.IsCritical;
        attackDoubleHit |= blow.IsDoubleHit;
        return blow.Damage;
    }

    static Power PowerOf(MethodBase method, ClientCha source)
    {
        if (method.GetModelMethodMainCopyFirst() is not { } blow) return default;
        var level = Models.GetModelPlayerSkillByMethodGroupID(blow.methodGroupID) is { } skill ? source.GetSkillLevel(skill.skillID) : 0;
        return new Power(blow.GetPhysicDamage(level), blow.GetPhysicDamageCent(level), blow.GetMagicDamage(level), blow.GetMagicDamageCent(level));
    }

    /// <summary>Returns the extra damage that the attacker's buffs give against this type of character.</summary>
    Bonus BonusOf(ClientCha source)
    {
        float flat = 0f, share = 0f;
        foreach (var value in source.buffManager?.GetAllRecordLogicHandler() ?? [])
        {
            if (value.ValueType != (int)BuffRecordLogicHandlerEnum.BuffRecordHandler_Damage || value.AppendValue != objAttrID) continue;
            if (value.IsCent) share += value.Value;
            else flat += value.Value;
        }
        return new Bonus(flat, share);
    }

    public float HandleAttackerBuffFixDamage(MethodBase? method, float total) =>
        method is not null && method.sourceCha.Lives(out var source) ? BonusOf(source).On(total) : total;

    public int DerateDamageCentDecrease(int damageCent) => Damage.EffectiveReduction(damageCent);

    /// <summary>Calculates damage with a simplified formula, for scripts. Combat does not use it.</summary>
    public static float CaculateDamage(float ap, float dp, float ignoreDP, float bonusCent, float derateCent) =>
        (1f - derateCent / 100f) * (bonusCent / 100f + 1f) * (ap * 0.5f - MathF.Max(dp - ignoreDP, 0f) / 3f);

    /// <returns>True if the hit used up the character's health. The character then dies, except for the main player, who is restored to half health.</returns>
    public bool HandleBeAttackDamage_Client(MethodBase? method)
    {
        if (method is null || method.sourceCha == null) return false;
        var damage = CaculateSkillDamage(method);
        ChangeRagePoint_Client(Rage.FromDamage(ragePoint, damage, (int)maxHitPoint));
        ChangeHitPoint_Client(-damage);
        currMethod?.OnOwnerGetDamage(method, damage);
        DisplayNum.Display(damage, attackCrit, false, attackBreakDef, bPlayer ? DisplayNum.DisplayType.BEHIT : DisplayNum.DisplayType.HITENEMY, PlaceOfNumbers);
        if (hitPoint >= 1f) return false;
        if (bMainPlayer) SetChaAtb((int)CharAtb.ChgAtb_HP, GetChaAtb(CharAtb.ChgAtb_MaxHP) / 2, true);
        else SetDeadWLP(method, ObjDestroyType.ObjDestroyType_DelayVanish);
        return true;
    }

    /// <summary>Returns the time between two attacks by a character of this type, in seconds.</summary>
    public float GetAttackInterval() => (TableManager.GetRoleAttrByID(objAttrID, 0)?.AttackWaitTime ?? 0) / ANIM_FPS;
}
