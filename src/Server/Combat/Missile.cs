using System.Numerics;
using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>An object launched by a skill, such as an arrow, a homing spark or a falling stone.</summary>
sealed class Missile : SkillRun
{
    readonly Tab_MethodUnit unit;
    readonly Flight flight = new();
    readonly HashSet<Fighter>? together;

    /// <param name="sender">The skill step or unit that launches it.</param>
    /// <param name="step">The step that defines the effect of its hits.</param>
    /// <param name="from">The position and direction that the launch is relative to.</param>
    /// <param name="group">The number of the unit's group, or 0 if it has none. Each victim can only be hit by one unit of a group.</param>
    public Missile(SkillRun sender, Tab_MethodUnit unit, Tab_MethodMain step, Stand from, in Launch launch, int group)
        : base(sender.Battle, sender.Caster, unit.MethodUnitType == Flight.ToCaster ? sender.Caster : sender.Target, step, unit.TriggerIDList)
    {
        (this.unit, Origin) = (unit, sender.Origin);
        together = step.HitOnce != 0 && group > 0 ? Origin.StruckBy(group, step.MethodId) : null;
        flight.Begin(unit.MethodUnitType, Trigger.Places(unit.ShortData, 3), Trigger.Places(unit.FloatData, 3), launch, from, Target?.Stand);
        Length = flight.Life;
    }

    public override Vector2 Place => new(flight.Place.X, flight.Place.Z);
    public override float Yaw => flight.Yaw;

    public override Stand Stand =>
        new(flight.Place, Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(flight.Yaw), float.DegreesToRadians(flight.Pitch), 0));

    internal override StepRun Origin { get; }
    protected override HashSet<Fighter> Struck => together ?? base.Struck;

    public void ScaleSpeed(float scale) => flight.SpeedScale = scale;

    protected override void Move(float seconds)
    {
        var goal = unit.MethodUnitType == Flight.Returning ? Caster : Target;
        flight.Move(seconds, goal is { IsDead: false } && Battle.Fighters.Contains(goal) ? goal.Stand.Place : null);
        if (flight.IsOver)
            End();
    }
}
