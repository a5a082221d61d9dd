namespace Server.World;

/// <summary>Walks a figure from place to place about its home.</summary>
sealed class Wanderer(WandererPlan plan, Figure figure)
{
    const double Notices = 4.5, Listens = 6, Patience = 600;

    /// <summary>Who is near for a talk, and when the patience with him ends.</summary>
    readonly Dictionary<Figure, double> guests = [];

    double rest = 1, now;

    public Figure Figure => figure;
    public WandererPlan Plan => plan;

    /// <summary>Stands still for somebody while he stays, but not for ever: whoever walks off ends the talk, also for slow readers.</summary>
    public void Attend(Figure whom) => (guests[whom], figure.Target) = (now + Patience, null);

    /// <summary>Whoever can do something for people waits for those who come up. True when that stopped the figure.</summary>
    public bool Notice(Figure whom)
    {
        if (guests.ContainsKey(whom) || !plan.Heals && plan.LeadsTo == 0 || figure.DistanceTo(whom.X, whom.Z) > Notices)
            return false;
        var walked = figure.Target != null;
        Attend(whom);
        return walked;
    }

    /// <summary>True when the figure has just set out.</summary>
    public bool Step(double seconds, Random random)
    {
        now += seconds;
        var isBusy = false;
        foreach (var (guest, until) in guests)
        {
            if (guest.HasLeft || figure.DistanceTo(guest.X, guest.Z) > Listens)
                guests.Remove(guest);
            else
                isBusy |= now < until;
        }
        if (isBusy || figure.Target != null || (rest -= seconds) > 0)
            return false;
        rest = 2 + 5 * random.NextDouble();
        double angle = 2 * Math.PI * random.NextDouble(), distance = plan.Radius * Math.Sqrt(random.NextDouble());
        figure.Target = ((float)(plan.X + distance * Math.Sin(angle)), (float)(plan.Z + distance * Math.Cos(angle)));
        return true;
    }
}
