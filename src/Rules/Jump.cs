namespace Rules;

/// <summary>A conditional jump from one step of a skill to another. Read from the trigger's data. All conditions must be met.</summary>
/// <param name="Step">The index of the next step, from 0.</param>
/// <param name="Buff">The buff that the caster must have, or a value below 1 for none.</param>
/// <param name="Percent">The chance of the jump, as a percentage.</param>
/// <param name="Hits">Above 0 if the skill must have hit something, below 0 if it must not, 0 for either.</param>
/// <param name="HitsOnTarget">Like <paramref name="Hits"/>, but only for hits on the target.</param>
/// <param name="Farthest">The maximum distance between caster and target, or 0 for no limit.</param>
/// <param name="Nearest">The minimum distance between caster and target, or 0 for no limit.</param>
public readonly record struct Jump(int Step, int Buff, int Percent, int Hits, int HitsOnTarget, float Farthest, float Nearest)
{
    /// <summary>Reads a jump from a trigger's data.</summary>
    /// <param name="bytes">The trigger's ByteData, padded to its full length.</param>
    /// <param name="shorts">The trigger's ShortData, padded to its full length.</param>
    /// <param name="floats">The trigger's FloatData, padded to its full length.</param>
    public static Jump Of(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(bytes[0], shorts[0], shorts[1], shorts[2], shorts[3], floats[0], floats[1]);

    /// <summary>Returns whether all conditions are met.</summary>
    /// <param name="carriesBuff">Whether the caster has the required buff.</param>
    /// <param name="dice">A random number from 0 to 99.</param>
    /// <param name="hits">The number of hits since the skill started.</param>
    /// <param name="hitsOnTarget">The number of those hits that were on the target.</param>
    /// <param name="distance">The distance between caster and target, or null if there is no target.</param>
    public bool Happens(bool carriesBuff, int dice, int hits, int hitsOnTarget, float? distance) =>
        (Buff < 1 || carriesBuff) && dice < Percent && Fits(Hits, hits) && Fits(HitsOnTarget, hitsOnTarget)
        && (Farthest <= 0f || distance <= Farthest) && (Nearest <= 0f || distance >= Nearest);

    static bool Fits(int wanted, int count) => wanted == 0 || wanted > 0 == count > 0;
}
