using GCGame.Table;
using Server.Net;

namespace Server.Story;

/// <summary>The player's missions. The client shows them and leads the way, and the server keeps track of the progress.</summary>
sealed class MissionTopic(Player player) : Topic(player)
{
    enum MissionRequest : uint { Accept = 0, TurnIn = 1, Abandon = 4, Explored = 5, Arrived = 6 }

    public const int Guilds = 571, Bag = 573, Forge = 575, Mounts = 578, Skills = 579, DayRewards = 584;

    /// <summary>Extra distance in metres, because clients only report their position twice per second.</summary>
    const double StepsAhead = 5;

    const double LooksForNewDay = 60;

    double untilNewDay = LooksForNewDay;

    MissionPlans? Plans => Server.Settings.HasStory ? Server.Content?.Missions : null;

    /// <summary>Whether a feature is unlocked. If there are no missions, everything is unlocked except the reminder to claim the daily reward.</summary>
    public bool IsOpen(int function) => Plans?.IsOpen(function, Character.Missions) ?? function != DayRewards;

    /// <summary>Sends all missions and features, because the client starts with none.</summary>
    public override void Enter()
    {
        Character.Missions ??= new MissionBook { HadAll = true };
        if (Plans != null)
        {
            foreach (var (id, errand) in Character.Missions.Own.Where(own => Plans.Find(own.Key) != null))
                Send(Messages.Mission(id, StateOf(errand), errand.Count));
            // The offers must follow the missions, because scripts go through all missions when they receive the offers.
            SendOffers();
            TakeWhatComes();
        }
        SendFunctions();
    }

    void SendFunctions() => Send(Messages.Flags([.. new[] { Guilds, Bag, Forge, Mounts, Skills, DayRewards }.Where(IsOpen)]));

    static GC_Mission_Update.STATE StateOf(Errand errand) => errand.IsComplete ? GC_Mission_Update.STATE.COMPLETE : GC_Mission_Update.STATE.DOING;

    /// <summary>Sends the finished missions and those that the player can accept.</summary>
    public void SendOffers()
    {
        if (Plans is { } plans)
            Send(Messages.Offers(Character.Missions!.Done, plans.All.Where(static plan => !plan.ComesByItself).Where(MayHave).Select(static plan => plan.Id)));
    }

    bool MayHave(MissionPlan plan)
    {
        var book = Character.Missions!;
        return !book.Own.ContainsKey(plan.Id) && book.Own.Count < MissionBook.Max && plan.Suits(Character.Level) && Plans!.IsReached(plan, book)
            && (plan.IsDaily ? book.Days.GetValueOrDefault(plan.Id) != Today : !book.Done.Contains(plan.Id));
    }

    static int Today => DateOnly.FromDateTime(DateTime.Now).DayNumber;

    /// <summary>
    /// Starts the missions that begin automatically, which are the first one and the daily ones. The client must not lead the player to them
    /// immediately.
    /// </summary>
    void TakeWhatComes()
    {
        if (Plans == null)
            return;
        foreach (var plan in Plans.All.Where(static plan => plan.ComesByItself).Where(MayHave).ToList())
            Begin(plan, isQuiet: true);
    }

    public override void Step(double seconds)
    {
        if (Player.Figure == null || (untilNewDay -= seconds) > 0)
            return;
        untilNewDay = LooksForNewDay;
        TakeWhatComes();
    }

    public override bool Answer(PacketDistributed message)
    {
        if (message is not CG_Misssion_Update request || Player.Fighter == null)
            return false;
        Answer(request);
        return true;
    }

    void Answer(CG_Misssion_Update request)
    {
        var operation = (MissionRequest)request.Type;
        if (Player.Fighter is not { IsDead: false } || Plans?.Find((int)request.MissionID) is not { } plan || !Grant(plan, operation))
            Player.LogInvalidRequest($"sent an invalid request for the mission {request.MissionID} ({operation})");
    }

    bool Grant(MissionPlan plan, MissionRequest operation)
    {
        var errand = Character.Missions!.Own.GetValueOrDefault(plan.Id);
        switch (operation)
        {
            case MissionRequest.Accept when !plan.ComesByItself && MayHave(plan) && IsWith(plan.Text.AcceptNpcDataID):
                Begin(plan);
                return true;
            case MissionRequest.TurnIn when errand is { IsComplete: true } && (IsWith(plan.Text.CompleteNpcDataID) || Player.Scene!.Plan.Ends == plan.Id):
            case MissionRequest.Arrived when plan.Kind == MissionKind.Escort && errand != null && IsAtGoal(plan.Text):
                Finish(plan);
                return true;
            // In talk missions, this request means that the conversation has started. When it ends, clients show the mission as complete.
            case MissionRequest.Abandon when plan.Kind == MissionKind.Talk && errand != null && IsWith(plan.Text.CompleteNpcDataID):
                errand.IsComplete = true;
                MarkChanged();
                return true;
            case MissionRequest.Abandon when plan.Kind != MissionKind.Talk && errand != null:
                Abandon(plan);
                return true;
            case MissionRequest.Explored when plan.Kind == MissionKind.Explore && errand != null:
                // Clients repeat this request until they receive the new state, so it is also valid for a completed mission.
                if (errand.IsComplete || !IsAtGoal(plan.Text))
                    return errand.IsComplete;
                Advance(plan, errand);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Whether the player is close to a villager with this role. If the mission does not name one, the player can be anywhere.</summary>
    bool IsWith(int role) => Server.Content!.Roles.GetValueOrDefault(role) == null
        || Player.Scene!.Figures.Any(figure => figure.Role == role && figure.CharacterId == 0 && Player.Figure!.DistanceTo(figure.X, figure.Z) <= Player.Earshot);

    bool IsAtGoal(Tab_MissionDictionary text) =>
        Player.Scene!.Plan.Id == text.ExploreSceneID && Player.Figure!.DistanceTo(text.ExploreX, text.ExploreZ) <= text.EXploreRadius + StepsAhead;

    void Begin(MissionPlan plan, bool isQuiet = false)
    {
        // Escort missions are complete from the start, because the player only has to reach the destination.
        var errand = new Errand { IsComplete = plan.Kind == MissionKind.Escort };
        Character.Missions!.Own.Add(plan.Id, errand);
        if (plan.IsDaily)
            Character.Missions.Days[plan.Id] = Today;
        Note(plan, StateOf(errand), 0, isQuiet);
    }

    void Abandon(MissionPlan plan)
    {
        Character.Missions!.Own.Remove(plan.Id);
        Note(plan, GC_Mission_Update.STATE.CANACCEPT, 0, isQuiet: true);
    }

    /// <summary>Adds one to the progress of a mission.</summary>
    void Advance(MissionPlan plan, Errand errand)
    {
        errand.Count++;
        errand.IsComplete = errand.Count >= plan.Goal;
        Note(plan, StateOf(errand), errand.Count);
    }

    /// <summary>Completes a mission. It is marked as finished before the rewards are given so that they cannot be given twice.</summary>
    void Finish(MissionPlan plan)
    {
        var (book, row) = (Character.Missions!, plan.Row);
        book.Own.Remove(plan.Id);
        book.Done.Add(plan.Id);
        Character.Goods.Earn(row.MoneyReward);
        Player.Win(row.ItemID, row.ItemNum);
        Note(plan, GC_Mission_Update.STATE.SUBMIT, 0);
        if (row.ExpReward > 0)
            Player.Gain(row.ExpReward);
        if (row.FunctionOpenFlag > 0)
            SendFunctions();
        TakeWhatComes();
    }

    void Note(MissionPlan plan, GC_Mission_Update.STATE state, int count, bool isQuiet = false)
    {
        MarkChanged();
        Send(Messages.Mission(plan.Id, state, count, isQuiet));
        if (state != GC_Mission_Update.STATE.DOING || count == 0)
            SendOffers();
    }

    public void CountFor(MissionKind kind, Func<MissionPlan, bool> isMeant)
    {
        foreach (var (plan, errand) in Unfinished(kind, isMeant))
            Advance(plan, errand);
    }

    /// <summary>Resends the state of missions, which makes the client lead the player to the next objective.</summary>
    public void LeadOn(MissionKind kind, Func<MissionPlan, bool> isMeant)
    {
        foreach (var (plan, errand) in Unfinished(kind, isMeant))
            Send(Messages.Mission(plan.Id, StateOf(errand), errand.Count));
    }

    (MissionPlan Plan, Errand Errand)[] Unfinished(MissionKind kind, Func<MissionPlan, bool> isMeant) => Player.Figure == null || Plans is not { } plans ? []
        : [.. Character.Missions!.Own.Where(static own => !own.Value.IsComplete).Select(own => (Plan: plans.Find(own.Key)!, own.Value))
            .Where(own => own.Plan?.Kind == kind && isMeant(own.Plan))];

    /// <summary>Whether a mission allows the player to enter the dungeon from anywhere.</summary>
    public bool IsSentInto(int dungeon) => Plans is { } plans
        && Character.Missions!.Own.Any(own => !own.Value.IsComplete && plans.Find(own.Key) is { Kind: MissionKind.Dungeon } plan && plan.Row.TarPara == dungeon);
}
