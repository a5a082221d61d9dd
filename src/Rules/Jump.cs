namespace Rules;

/// <summary>When a skill goes on with another of its steps, as the trigger's data describe it: every condition must hold.</summary>
/// <param name="Step">The other step, from 0.</param>
/// <param name="Buff">That the caster must carry; below 1 for none.</param>
/// <param name="Percent">How often it happens at all.</param>
/// <param name="Hits">Of the run: above 0 there must be some, below 0 none.</param>
/// <param name="HitsOnTarget">The same for its target.</param>
/// <param name="Farthest">Of the target from the caster; 0 for anywhere.</param>
/// <param name="Nearest">The same.</param>
public readonly record struct Jump(int Step, int Buff, int Percent, int Hits, int HitsOnTarget, float Farthest, float Nearest)
{
    /// <param name="bytes">The trigger's ByteData, with all its places, like the others.</param>
    /// <param name="shorts">Its ShortData.</param>
    /// <param name="floats">Its FloatData.</param>
    public static Jump Of(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(bytes[0], shorts[0], shorts[1], shorts[2], shorts[3], floats[0], floats[1]);

    /// <param name="carriesBuff">Whether the caster has what the jump asks for.</param>
    /// <param name="dice">0 to 99.</param>
    /// <param name="hits">Of the run so far.</param>
    /// <param name="hitsOnTarget">And those on its target.</param>
    /// <param name="distance">From the caster to the target; null without one.</param>
    public bool Happens(bool carriesBuff, int dice, int hits, int hitsOnTarget, float? distance) =>
        (Buff < 1 || carriesBuff) && dice < Percent && Fits(Hits, hits) && Fits(HitsOnTarget, hitsOnTarget)
        && (Farthest <= 0f || distance <= Farthest) && (Nearest <= 0f || distance >= Nearest);

    static bool Fits(int wanted, int count) => wanted == 0 || wanted > 0 == count > 0;
}
