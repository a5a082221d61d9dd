using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>A row of the buff table with all that it changes.</summary>
public sealed class BuffKind
{
    /// <summary>Clients know the others; this one is the server's own: what a shield takes before it breaks.</summary>
    const int Shield = 4101;

    const int DamageRecord = 4001, FarGuardRecord = 4002, Harm = 2;

    readonly int[] turned;
    readonly Tab_BuffValue[] shields;

    public BuffKind(Tab_BuffTable row, IReadOnlyDictionary<int, Tab_BuffValue> values)
    {
        Row = row;
        var changes = row.ValueTableID.Select(values.GetValueOrDefault).OfType<Tab_BuffValue>().ToArray();
        // A flag that is given its usual value takes nothing, and has nothing to give back.
        turned =
        [
            .. changes.Where(static change => RoleFlag.Is(change.ValueType) && change.Value != 0 != RoleFlag.IsOnByDefault(change.ValueType))
                .Select(static change => change.ValueType)
        ];
        Drains = [.. changes.Where(static change => Atb.HighestOf(change.ValueType) != 0)];
        Atbs = [.. changes.Where(static change => change.ValueType is > 0 and < Atb.Count && Atb.HighestOf(change.ValueType) == 0)];
        DamageChanges = [.. changes.Where(static change => change.ValueType == DamageRecord)];
        shields = [.. changes.Where(static change => change.ValueType == Shield)];
        FarGuard = changes.Where(static change => change.ValueType == FarGuardRecord).Select(static change => (float)change.Value).DefaultIfEmpty(float.PositiveInfinity).Min();
    }

    public Tab_BuffTable Row { get; }
    public int Id => Row.Id;
    public bool IsHarmful => Row.BuffType == Harm;

    /// <summary>Changes of health and the like, which come again and again, and stay when the buff ends.</summary>
    internal Tab_BuffValue[] Drains { get; }

    /// <summary>Changes that last as long as the buff.</summary>
    internal Tab_BuffValue[] Atbs { get; }

    /// <summary>What the bearer's blows gain against some kinds of victims.</summary>
    internal Tab_BuffValue[] DamageChanges { get; }

    /// <summary>Blows from farther away are warded off.</summary>
    public float FarGuard { get; }

    public bool Turns(int flag) => turned.Contains(flag);
    public int ShieldFor(int health) => shields.Sum(shield => shield.IsCent ? (int)((long)health * shield.Value / 1000) : shield.Value);
}
