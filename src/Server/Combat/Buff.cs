using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>Why a buff ends, as clients are told: ice that ends with its bearer's death takes him along, what is replaced goes unseen.</summary>
public enum BuffEnd
{
    Ended = 1,
    TimeUp = 2,
    Replaced = 3,
    Excluded = 4,
    Death = 5
}

/// <summary>A buff that somebody carries.</summary>
/// <param name="number">Tells it from all others in the scene.</param>
/// <param name="kind">What it does.</param>
/// <param name="source">Who caused it.</param>
/// <param name="seconds">How long; 0 or less for ever.</param>
/// <param name="shield">What it takes of blows before it breaks, if it is a shield.</param>
public sealed class Buff(int number, BuffKind kind, Fighter source, float seconds, int shield)
{
    readonly float[] waited = new float[kind.Drains.Length];

    public int Number => number;
    public BuffKind Kind => kind;
    public Fighter Source => source;
    public float Left { get; private set; } = seconds > 0 ? seconds : BuffRules.Endless;
    public int Shield { get; set; } = shield;

    /// <summary>How long it has lasted in this scene.</summary>
    public double Age { get; private set; }

    /// <summary>True when its time is up.</summary>
    internal bool Step(float time)
    {
        Age += time;
        if (Left < 0)
            return false;
        Left = Math.Max(Left - time, 0);
        return Left == 0;
    }

    /// <summary>The changes that are due again after so much time.</summary>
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
