using Server.Net;

namespace Server.Social;

/// <summary>Up to four players with a leader, who comes first. Every change is sent to all members so that their clients have the same list.</summary>
sealed class Team
{
    public const int MaxMembers = 4;

    static int lastId;

    readonly List<Player> members = [];

    public Team(Player captain) => Add(captain);

    public int Id { get; } = Interlocked.Increment(ref lastId);
    public IReadOnlyList<Player> Members => members;
    public Player Captain => members[0];
    public bool IsFull => members.Count >= MaxMembers;

    public void Add(Player player)
    {
        foreach (var member in members)
            member.Send(Messages.Joins(player));
        members.Add(player);
        player.Team = this;
        foreach (var member in members)
            player.Send(Messages.Joins(member));
        player.ShowTeamMark();
        Captain.TakeApplications(player);
    }

    /// <summary>Removes a player. If the leader leaves, the next member takes over. A team with only one member left is disbanded.</summary>
    public void Remove(Player player)
    {
        var led = player == Captain;
        members.Remove(player);
        Part(player);
        foreach (var member in members)
            member.Send(Messages.Leaves(player.Character!.Id));
        if (members.Count == 1)
            Dissolve();
        else if (led && members.Count > 0)
            Follow(members[0]);
    }

    public void Dissolve()
    {
        foreach (var member in members)
            Part(member);
        members.Clear();
    }

    public void HandTo(Player player)
    {
        var former = Captain;
        members.Remove(player);
        members.Insert(0, player);
        Follow(player);
        former.ShowTeamMark();
        player.TakeApplications(former);
    }

    void Follow(Player captain)
    {
        foreach (var member in members)
            member.Send(Messages.Leads(captain.Character!.Id));
        captain.ShowTeamMark();
    }

    static void Part(Player player)
    {
        player.Team = null;
        player.Send(Messages.Leaves(Everybody));
        player.ShowTeamMark();
        player.TakeApplications(player);
    }

    /// <summary>Sent instead of a character's ID to players who are no longer in the team.</summary>
    const long Everybody = 0;
}
