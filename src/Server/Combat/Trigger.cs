using GCGame.Table;

namespace Server.Combat;

/// <summary>When a trigger of a step fires.</summary>
enum Moment
{
    Collision = 0,
    Time = 1,
    NormalEnd = 2,
    End = 3,
    Hurt = 4
}

/// <summary>What triggers do that matters to a server; the others are for eyes and ears.</summary>
enum Act
{
    Judge = 0,
    Move = 3,
    LetBreak = 4,
    GiveBuff = 7,
    EndBuff = 8,
    SendUnit = 12,
    Break = 13,
    ScatterUnits = 17,
    SendRing = 18,
    FaceTarget = 19,
    Jump = 20,
    Die = 21,
    Summon = 22,
    ScaleSpeed = 23,
    Touch = 26
}

/// <summary>The smallest act of a skill, with all places of its data. What they mean is said where the act is done.</summary>
public sealed class Trigger(Tab_MethodTrigger row)
{
    internal Moment Moment { get; } = (Moment)row.TriggerType;
    internal Act Act { get; } = (Act)row.TriggerMethod;
    public int[] Conditions { get; } = Places(row.TriggerCondition, 5);
    public byte[] Bytes { get; } = Places(row.ByteData, 3);
    public short[] Shorts { get; } = Places(row.ShortData, 6);
    public float[] Floats { get; } = Places(row.FloatData, 12);

    /// <summary>Rows may leave out the last ones.</summary>
    internal static T[] Places<T>(T[] values, int count)
    {
        var places = new T[count];
        values.AsSpan(0, Math.Min(values.Length, count)).CopyTo(places);
        return places;
    }
}
