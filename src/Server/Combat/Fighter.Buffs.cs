using Rules;

namespace Server.Combat;

// What a fighter carries, and what that makes of him.
public sealed partial class Fighter
{
    readonly List<Buff> buffs = [];
    float pace;

    /// <summary>From the oldest to the newest.</summary>
    public IReadOnlyList<Buff> Buffs => buffs;

    /// <summary>Walking speed without buffs, in metres a second.</summary>
    public float Pace
    {
        get => pace;
        set
        {
            pace = value;
            this[Atb.Speed] = Buffed(Atb.Speed, (int)(value * 100));
            Figure.Speed = Atbs[Atb.Speed] / 100f;
        }
    }

    /// <summary>Whether a flag (<see cref="RoleFlag"/>) is on. Buffs only turn it away from its default, so nothing can stay turned when they are gone.</summary>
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

    /// <summary>An attribute as it is by all buffs at once: each time from the start, so that none leaves a trace.</summary>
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

    /// <summary>What his buffs add to his blows against such a victim.</summary>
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
