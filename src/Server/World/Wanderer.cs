namespace Server.World;

/// <summary>Walks a figure from place to place about its home.</summary>
sealed class Wanderer(WandererPlan plan, Figure figure)
{
    const double Notices = 4.5, Listens = 6, Patience = 600;

    double rest = 1;
    Figure? guest;
    double patience;

    public Figure Figure => figure;
    public WandererPlan Plan => plan;

    /// <summary>Stands still for somebody while he stays, but not for ever: whoever walks off ends the talk, also for slow readers.</summary>
    public void Attend(Figure whom) => (guest, patience, figure.Target) = (whom, Patience, null);

    /// <summary>Whoever can do something for people waits for those who come up. True when that stopped the figure.</summary>
    public bool Notice(Figure whom)
    {
        if (guest != null || !plan.Heals && plan.LeadsTo == 0 || figure.DistanceTo(whom.X, whom.Z) > Notices)
            return false;
        var walked = figure.Target != null;
        Attend(whom);
        return walked;
    }

    /// <summary>True when the figure has just set out.</summary>
    public bool Step(double seconds, Random random)
    {
        if (guest != null)
        {
            if (guest.HasLeft || figure.DistanceTo(guest.X, guest.Z) > Listens)
                guest = null;
            else if ((patience -= seconds) > 0)
                return false;
        }
        if (figure.Target != null || (rest -= seconds) > 0)
            return false;
        rest = 2 + 5 * random.NextDouble();
        double angle = 2 * Math.PI * random.NextDouble(), distance = plan.Radius * Math.Sqrt(random.NextDouble());
        figure.Target = ((float)(plan.X + distance * Math.Sin(angle)), (float)(plan.Z + distance * Math.Cos(angle)));
        return true;
    }
}
