using Rules;

namespace Server.Combat;

// The fighter's buffs and their effects.
public sealed partial class Fighter
{
    readonly List<Buff> buffs = [];
    float baseSpeed;

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<Buff> Buffs => buffs;

    /// <summary>The movement speed excluding buffs, in metres per second.</summary>
    public float BaseSpeed
    {
        get => baseSpeed;
        set
        {
            baseSpeed = value;
            this[Atb.Speed] = Buffed(Atb.Speed, (int)(value * 100));
            Figure.Speed = Atbs[Atb.Speed] / 100f;
        }
    }

    /// <summary>
    /// Whether a flag (see <see cref="RoleFlag"/>) is set. Buffs can only switch flags away from their default, so every flag returns to its default
    /// when the buffs end.
    /// </summary>
    public bool Has(int flag) => RoleFlag.IsOnByDefault(flag)
        ? !LacksByBirth(flag) && !buffs.Exists(buff => buff.Kind.Turns(flag))
        : buffs.Exists(buff => buff.Kind.Turns(flag));

    public bool Carries(int kind) => buffs.Exists(buff => buff.Kind.Id == kind);

    bool LacksByBirth(int flag) => flag switch
    {
        RoleFlag.Fall => Role.NoKnockDown,
        RoleFlag.Float => Role.NoHitFloat,
        RoleFlag.BePushed => Role.NoHitBack,
        RoleFlag.HaveDebuffs => Role.NoDebuff,
        _ => false
    };

    internal void Take(Buff buff)
    {
        buffs.Add(buff);
        if (buff.Kind.Atbs.Length > 0)
            Grow();
    }

    internal bool Drop(Buff buff)
    {
        if (!buffs.Remove(buff))
            return false;
        if (buff.Kind.Atbs.Length > 0)
            Grow();
        return true;
    }

    /// <summary>Applies all buffs to an attribute. The calculation always starts from the original value so that ended buffs leave no trace.</summary>
    int Buffed(int atb, int value)
    {
        foreach (var buff in buffs)
        {
            foreach (var change in buff.Kind.Atbs)
            {
                if (change.ValueType == atb)
                    value = BuffRules.Changed(value, change.Value, change.IsCent);
            }
        }
        return Math.Max(value, 0);
    }

    /// <summary>Returns the damage bonus that the fighter's buffs give against this victim.</summary>
    internal Bonus BonusAgainst(Fighter victim)
    {
        var bonus = default(Bonus);
        foreach (var buff in buffs)
        {
            foreach (var change in buff.Kind.DamageChanges)
            {
                if (change.AppendValue == victim.Figure.Role)
                    bonus = change.IsCent ? bonus with { Share = bonus.Share + change.Value } : bonus with { Flat = bonus.Flat + change.Value };
            }
        }
        return bonus;
    }
}
