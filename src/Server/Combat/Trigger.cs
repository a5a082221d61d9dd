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

/// <summary>The trigger actions that matter to a server. All others only affect graphics and sound.</summary>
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

/// <summary>A trigger of a skill step with its parameters, whose meaning depends on the action.</summary>
public sealed class Trigger(Tab_MethodTrigger row)
{
    internal Moment Moment { get; } = (Moment)row.TriggerType;
    internal Act Act { get; } = (Act)row.TriggerMethod;
    public int[] Conditions { get; } = Places(row.TriggerCondition, 5);
    public byte[] Bytes { get; } = Places(row.ByteData, 3);
    public short[] Shorts { get; } = Places(row.ShortData, 6);
    public float[] Floats { get; } = Places(row.FloatData, 12);

    /// <summary>Copies the values to an array of fixed length, because rows may omit trailing values.</summary>
    internal static T[] Places<T>(T[] values, int count)
    {
        var places = new T[count];
        values.AsSpan(0, Math.Min(values.Length, count)).CopyTo(places);
        return places;
    }
}
