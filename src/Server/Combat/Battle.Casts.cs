using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

/// <summary>Something that takes its time, shown with a bar: its row says what breaks it.</summary>
/// <param name="kind">How it looks.</param>
/// <param name="seconds">Until the bar is full.</param>
/// <param name="whenFull">Does what it was for. True to begin anew.</param>
/// <param name="target">The number of what it is done to, or 0.</param>
sealed class Cast(Tab_CastType kind, float seconds, bool loops, Func<bool> whenFull, uint target)
{
    public Tab_CastType Kind => kind;
    public float Seconds => seconds;
    public bool Loops => loops;
    public uint Target => target;

    /// <summary>How far the bar is.</summary>
    public float Now { get; private set; }

    public double Age { get; private set; }

    /// <summary>False when it has come to its end.</summary>
    public bool Step(float time)
    {
        Age += time;
        Now += time;
        if (Now < seconds)
            return true;
        Now -= seconds;
        return whenFull() && loops;
    }
}

// What takes its time.
public sealed partial class Battle
{
    /// <summary>Begins one in place of another that runs: clients refuse a second one.</summary>
    /// <returns>False for who can't do it now.</returns>
    internal bool BeginCast(Fighter who, int castType, float seconds, Func<bool> whenFull, bool loops = false, uint target = 0)
    {
        if (!content.Casts.TryGetValue(castType, out var kind))
        {
            ServerLog.Error($"There is no cast {castType}.");
            return false;
        }
        if (who.IsDead || who.IsHelpless(Now) || who.Run != null || who.Drive != null || who.Leap != null || !who.Has(RoleFlag.Cast))
            return false;
        BreakCast(who);
        who.Player?.GetOff();
        who.Cast = new Cast(kind, seconds, loops, whenFull, target);
        scene.Tell(who.Figure, Messages.StartCast(who.Figure, who.Cast));
        return true;
    }

    internal void BreakCast(Fighter who) => EndCast(who, isBroken: true);

    void EndCast(Fighter who, bool isBroken)
    {
        if (who.Cast == null)
            return;
        who.Cast = null;
        scene.Tell(who.Figure, Messages.EndCast(who.Figure, isBroken));
    }

    void StepCast(Fighter who, float seconds)
    {
        // What the cast was for may have taken its caster elsewhere.
        if (who.Cast is { } cast && !cast.Step(seconds) && who.Cast == cast)
            EndCast(who, isBroken: false);
    }
}
