using Rules;
using Server.Net;
using Server.Social;

namespace Server;

// The player's team, with its invitations and applications.
public sealed partial class Player
{
    /// <summary>The time to answer an invitation or application, and the extra time allowed for network delays, in seconds.</summary>
    const double Patience = 60, Delay = 5;

    const double CaptainIsMissed = 5, SendHealthEvery = 0.5;
    const int Yes = 0;

    /// <summary>The characters who have invited the player or applied to join, with the time of each request.</summary>
    readonly Dictionary<long, double> invitations = [], applications = [];

    Team? team;
    double untilHealth;
    (int Health, int Max, int Level) toldTeam;

    internal Team? Team { get => team; set => team = value; }

    /// <summary>The current and maximum health that the team sees. Both are 0 in dungeons, where only the player's own client knows them.</summary>
    internal (int Now, int Max) Health => Fighter is { } fighter && Dungeon == null ? (fighter.Atbs[Atb.Health], fighter.Atbs[Atb.MaxHealth]) : default;

    bool IsCaptain => team?.Captain == this;

    /// <summary>Whether the player can add others to a team, either as its leader or by creating one.</summary>
    bool MayGather => team == null || IsCaptain;

    void Answer(CG_Group request)
    {
        var whom = request.HasNCharID ? request.NCharID : 0;
        switch ((CG_Group.TYPE)request.NFlag)
        {
            case CG_Group.TYPE.Invite:
                Invite(whom);
                break;
            case CG_Group.TYPE.Apply:
                Apply(whom);
                break;
            case CG_Group.TYPE.Accept:
                Decide(whom, request.NData == Yes);
                break;
            case CG_Group.TYPE.SelfCreate when team == null:
                _ = new Team(this);
                break;
            case CG_Group.TYPE.Rem when whom == character!.Id:
                team?.Remove(this);
                break;
            case CG_Group.TYPE.TransToCaptain when request.NData == Yes && team != null && !IsCaptain:
                if (Fighter is { IsDead: true })
                    break;
                if (fights)
                    Notify(Notice.NotInFight);
                else if (scene is { Plan.IsPrivate: true } || team.Captain.scene is { Plan.IsPrivate: true })
                    Notify(Notice.CaptainIsElsewhere);
                else
                    GoToCaptain();
                break;
            case CG_Group.TYPE.GroupFollow when team != null && !IsCaptain:
                if (IsApart)
                    StayBehind();
                else
                    Follow(true);
                break;
            case CG_Group.TYPE.CancelGroupFollow when follows:
                Follow(false);
                break;
            case CG_Group.TYPE.Dismiss or CG_Group.TYPE.Rem or CG_Group.TYPE.Captain or CG_Group.TYPE.CallTogether:
                if (IsCaptain)
                    Lead((CG_Group.TYPE)request.NFlag, team!.Members.FirstOrDefault(member => member != this && member.character!.Id == whom));
                else
                    Notify(team == null ? Notice.NoTeam : Notice.CaptainsOnly);
                break;
        }
    }

    void Lead(CG_Group.TYPE operation, Player? member)
    {
        switch (operation)
        {
            case CG_Group.TYPE.Dismiss:
                team!.Dissolve();
                break;
            case CG_Group.TYPE.CallTogether:
                foreach (var other in team!.Members.Skip(1))
                    other.Send(Messages.Calls(character!.Id));
                break;
            case CG_Group.TYPE.Rem when member != null:
                team!.Remove(member);
                member.Notify(Notice.RemovedFromTeam);
                break;
            case CG_Group.TYPE.Captain when member is { Session.IsConnected: true }:
                team!.HandTo(member);
                break;
            default:
                Notify(Notice.NobodyThere);
                break;
        }
    }

    void Invite(long whom)
    {
        if (!MayGather)
            Notify(Notice.CaptainsOnly);
        else if (team is { IsFull: true })
            Notify(Notice.TeamIsFull);
        else if (Other(whom) is not { } guest)
            Notify(Notice.NobodyThere);
        else if (guest.team != null)
            Notify(Notice.OtherHasTeam, guest.character!.Name);
        else
        {
            if (IsNew(guest.invitations))
                guest.Send(Messages.Invites(this));
            Notify(Notice.InvitationSent);
        }
    }

    /// <summary>Applies to join a team. The leader decides, even if another member was asked.</summary>
    void Apply(long whom)
    {
        if (team != null)
            Notify(Notice.HasTeam);
        else if (Other(whom) is not { } asked)
            Notify(Notice.NobodyThere);
        else if (asked.team is { IsFull: true })
            Notify(Notice.TeamIsFull);
        else
        {
            var captain = asked.team?.Captain ?? asked;
            if (IsNew(captain.applications))
                captain.Send(Messages.Applies(this));
            Notify(Notice.ApplicationSent);
        }
    }

    /// <summary>
    /// Sends open applications to the player who now decides about them. Clients forget theirs when a team is created, ends or changes its leader.
    /// </summary>
    /// <param name="former">The player who received the applications until now. This can be the same player.</param>
    internal void TakeApplications(Player former)
    {
        var open = former.applications.Where(application => server.Now - application.Value < Patience)
            .Select(application => server.FindCharacter(application.Key)).OfType<Player>().ToList();
        former.applications.Clear();
        foreach (var other in open.Where(other => other != this && other.team == null && other.IsNew(applications)))
            Send(Messages.Applies(other));
    }

    Player? Other(long whom) => whom == character!.Id ? null : server.FindCharacter(whom);

    /// <summary>Records a request. Returns false if the same one is still waiting for an answer.</summary>
    bool IsNew(Dictionary<long, double> questions)
    {
        if (questions.TryGetValue(character!.Id, out var at) && server.Now - at < Patience)
            return false;
        questions[character.Id] = server.Now;
        return true;
    }

    /// <summary>
    /// Answers an invitation or an application. They are stored separately, so declining a player's invitation still allows accepting the same
    /// player's application.
    /// </summary>
    void Decide(long whom, bool agrees)
    {
        var isInvited = TakeAnswer(invitations, whom, agrees && !applications.ContainsKey(whom));
        if (!isInvited && !TakeAnswer(applications, whom, agrees))
            return;
        if (Other(whom) is not { } other)
            Notify(Notice.NobodyThere);
        else if (!agrees)
            other.Notify(Notice.Refused, character!.Name);
        else if (isInvited)
            other.Admit(this, decides: this);
        else
            Admit(other, decides: this);
    }

    bool TakeAnswer(Dictionary<long, double> questions, long whom, bool agrees)
    {
        if (!questions.Remove(whom, out var at))
            return false;
        var isInTime = server.Now - at < Patience + Delay;
        if (!isInTime && agrees)
            Notify(Notice.TooLate);
        return isInTime;
    }

    /// <summary>Adds a player to the team. The situation may have changed since the request.</summary>
    void Admit(Player newcomer, Player decides)
    {
        if (newcomer.team != null)
            decides.Notify(newcomer == decides ? Notice.HasTeam : Notice.OtherHasTeam, newcomer.character!.Name);
        else if (!MayGather)
            decides.Notify(Notice.CaptainsOnly);
        else if (team is { IsFull: true })
            decides.Notify(Notice.TeamIsFull);
        else
        {
            (team ?? new Team(this)).Add(newcomer);
            foreach (var member in team!.Members)
                member.Reach(Activities.Deed.Company, 1);
        }
    }

    void LeaveTeam()
    {
        team?.Remove(this);
        follows = false;
        invitations.Clear();
        applications.Clear();
    }

    /// <summary>Sends the player's health to the team. If the leader loses the connection, another member takes over.</summary>
    void StepTeam(double seconds)
    {
        StepAfterCaptain(seconds);
        if (team == null)
            return;
        if (IsCaptain && brokenFor > CaptainIsMissed && team.Members.Skip(1).FirstOrDefault(static member => member.Session.IsConnected) is { } next)
            team.HandTo(next);
        // Players who join while this one is between scenes have not received the values, so send them again afterwards.
        if (Fighter == null)
            toldTeam = default;
        if (Fighter == null || (untilHealth -= seconds) > 0)
            return;
        untilHealth = SendHealthEvery;
        var now = (Health.Now, Health.Max, character!.Level);
        if (now == toldTeam)
            return;
        toldTeam = now;
        foreach (var member in team.Members)
            member.Send(Messages.MemberHealth(this));
    }

    /// <summary>Shows everyone who sees the player which team the player is in.</summary>
    internal void ShowTeamMark()
    {
        if (Figure != null)
            scene!.Broadcast(Figure, Messages.TeamMark(this));
    }
}
