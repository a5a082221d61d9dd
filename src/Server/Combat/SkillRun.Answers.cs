namespace Server.Combat;

// Reactions to hits on the caster.
abstract partial class SkillRun
{
    int suffered;

    /// <summary>Fires the triggers that react to damage, such as a counter-attack. Each one fires only once.</summary>
    internal void OnHurt(SkillRun blow, int damage)
    {
        suffered += damage;
        for (var i = 0; i < triggers.Count && !IsOver; i++)
        {
            if (triggers[i] is not { Trigger: { Moment: Moment.Hurt } trigger, Fired: 0 } || trigger.Conditions[0] > suffered)
                continue;
            if (trigger.Conditions[1] != 0)
                Origin.Borrowed = blow.Blow;
            if (trigger.Conditions[2] != 0)
                Target = blow.Caster;
            Fire(i);
        }
    }
}
