using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>A row of the buff table with the changes that it causes.</summary>
public sealed class BuffKind
{
    /// <summary>The value type for the capacity of a shield. Only the server uses it.</summary>
    const int Shield = 4101;

    const int DamageRecord = 4001, FarGuardRecord = 4002, Harm = 2;

    readonly int[] turned;
    readonly Tab_BuffValue[] shields;

    public BuffKind(Tab_BuffTable row, IReadOnlyDictionary<int, Tab_BuffValue> values)
    {
        Row = row;
        var changes = row.ValueTableID.Select(values.GetValueOrDefault).OfType<Tab_BuffValue>().ToArray();
        // Leave out flags that the buff sets to their default, because this changes nothing.
        turned =
        [
            .. changes.Where(static change => RoleFlag.Is(change.ValueType) && change.Value != 0 != RoleFlag.IsOnByDefault(change.ValueType))
                .Select(static change => change.ValueType)
        ];
        Drains = [.. changes.Where(static change => Atb.MaximumOf(change.ValueType) != 0)];
        Atbs = [.. changes.Where(static change => change.ValueType is > 0 and < Atb.Count && Atb.MaximumOf(change.ValueType) == 0)];
        DamageChanges = [.. changes.Where(static change => change.ValueType == DamageRecord)];
        shields = [.. changes.Where(static change => change.ValueType == Shield)];
        FarGuard = changes.Where(static change => change.ValueType == FarGuardRecord).Select(static change => (float)change.Value).DefaultIfEmpty(float.PositiveInfinity).Min();
    }

    public Tab_BuffTable Row { get; }
    public int Id => Row.Id;
    public bool IsHarmful => Row.BuffType == Harm;

    /// <summary>Recurring changes, for example to health. They are not undone when the buff ends.</summary>
    internal Tab_BuffValue[] Drains { get; }

    /// <summary>Changes that last as long as the buff.</summary>
    internal Tab_BuffValue[] Atbs { get; }

    /// <summary>Damage bonuses against certain victims.</summary>
    internal Tab_BuffValue[] DamageChanges { get; }

    /// <summary>Hits from this distance or farther away are blocked. Infinite if the buff does not block any.</summary>
    public float FarGuard { get; }

    public bool Turns(int flag) => turned.Contains(flag);
    public int ShieldFor(int health) => shields.Sum(shield => shield.IsCent ? (int)((long)health * shield.Value / 1000) : shield.Value);
}
