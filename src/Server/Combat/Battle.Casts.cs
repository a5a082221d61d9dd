using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

/// <summary>An action that takes time and is shown with a progress bar. Its table row defines what interrupts it.</summary>
/// <param name="seconds">The time until the bar is full.</param>
/// <param name="whenFull">Called when the bar is full. Returns whether to start again.</param>
/// <param name="target">The ID of the object that the action is for, or 0.</param>
sealed class Cast(Tab_CastType kind, float seconds, bool loops, Func<bool> whenFull, uint target)
{
    public Tab_CastType Kind => kind;
    public float Seconds => seconds;
    public bool Loops => loops;
    public uint Target => target;

    /// <summary>The progress of the bar, in seconds.</summary>
    public float Now { get; private set; }

    public double Age { get; private set; }

    /// <summary>Advances the bar. Returns false when the action is complete.</summary>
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

public sealed partial class Battle
{
    /// <summary>Starts an action and interrupts the previous one, because clients only accept one at a time.</summary>
    /// <returns>False if the fighter cannot do this now.</returns>
    internal bool BeginCast(Fighter who, int castType, float seconds, Func<bool> whenFull, bool loops = false, uint target = 0)
    {
        if (!content.Casts.TryGetValue(castType, out var kind))
        {
            ServerLog.Error($"Cast type {castType} does not exist.");
            return false;
        }
        if (who.IsDead || who.IsHelpless(Now) || who.Run != null || who.Drive != null || who.Leap != null || !who.Has(RoleFlag.Cast))
            return false;
        BreakCast(who);
        who.Player?.GetOff();
        who.Cast = new Cast(kind, seconds, loops, whenFull, target);
        scene.Broadcast(who.Figure, Messages.StartCast(who.Figure, who.Cast));
        return true;
    }

    internal void BreakCast(Fighter who) => EndCast(who, isBroken: true);

    void EndCast(Fighter who, bool isBroken)
    {
        if (who.Cast == null)
            return;
        who.Cast = null;
        scene.Broadcast(who.Figure, Messages.EndCast(who.Figure, isBroken));
    }

    void StepCast(Fighter who, float seconds)
    {
        // The completed action may have moved the caster to another scene.
        if (who.Cast is { } cast && !cast.Step(seconds) && who.Cast == cast)
            EndCast(who, isBroken: false);
    }
}
