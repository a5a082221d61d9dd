namespace Server.World;

/// <summary>Moves a villager around its home.</summary>
sealed class Wanderer(WandererPlan plan, Figure figure)
{
    const double Notices = 4.5, Listens = 6, Patience = 600;

    /// <summary>The players who are talking to the figure, with the time when it stops waiting for them.</summary>
    readonly Dictionary<Figure, double> guests = [];

    double rest = 1, now;

    public Figure Figure => figure;
    public WandererPlan Plan => plan;

    /// <summary>
    /// Makes the figure wait for a player until the player leaves. The time is limited, but long enough for slow readers, because the conversation
    /// ends when the figure walks away.
    /// </summary>
    public void Attend(Figure whom) => (guests[whom], figure.Target) = (now + Patience, null);

    /// <summary>Stops a figure that offers a service when a player comes close. Returns true if it was walking.</summary>
    public bool Notice(Figure whom)
    {
        if (guests.ContainsKey(whom) || !plan.Heals && plan.LeadsTo == 0 || figure.DistanceTo(whom.X, whom.Z) > Notices)
            return false;
        var walked = figure.Target != null;
        Attend(whom);
        return walked;
    }

    /// <summary>Returns true if the figure has just started walking.</summary>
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
