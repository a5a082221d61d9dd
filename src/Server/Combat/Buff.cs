using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>Why a buff ended. Some buffs end with an effect on the client, which depends on the reason. Replaced buffs end without one.</summary>
public enum BuffEnd
{
    Ended = 1,
    TimeUp = 2,
    Replaced = 3,
    Excluded = 4,
    Death = 5
}

/// <summary>A buff that is active on a fighter.</summary>
/// <param name="number">Identifies the buff within the scene.</param>
/// <param name="source">The fighter who caused it.</param>
/// <param name="seconds">The duration, or 0 or less if it never ends.</param>
/// <param name="shield">The damage that it absorbs before it breaks, or 0 if it is not a shield.</param>
public sealed class Buff(int number, BuffKind kind, Fighter source, float seconds, int shield)
{
    readonly float[] waited = new float[kind.Drains.Length];

    public int Number => number;
    public BuffKind Kind => kind;
    public Fighter Source => source;
    public float Left { get; private set; } = seconds > 0 ? seconds : BuffRules.Endless;
    public int Shield { get; set; } = shield;

    /// <summary>How long the buff has been active in this scene, in seconds.</summary>
    public double Age { get; private set; }

    /// <summary>Advances the time. Returns true when the buff has run out.</summary>
    internal bool Step(float time)
    {
        Age += time;
        if (Left < 0)
            return false;
        Left = Math.Max(Left - time, 0);
        return Left == 0;
    }

    /// <summary>Advances the time and returns the recurring changes that are due.</summary>
    internal IEnumerable<Tab_BuffValue> Due(float time)
    {
        for (var i = 0; i < waited.Length; i++)
        {
            if (kind.Drains[i].Time <= 0 || (waited[i] += time) < kind.Drains[i].Time)
                continue;
            waited[i] -= kind.Drains[i].Time;
            yield return kind.Drains[i];
        }
    }
}
