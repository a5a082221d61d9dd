namespace Server.Combat;

// How a run answers blows at its caster.
abstract partial class SkillRun
{
    int suffered;

    /// <summary>Parries strike back, each once in a run.</summary>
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
