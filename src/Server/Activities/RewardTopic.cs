using Server.Net;

namespace Server.Activities;

/// <summary>The rewards for daily logins, playing time and levels. Days begin at midnight in the server's time zone.</summary>
sealed class RewardTopic(Player player) : Topic(player)
{
    /// <summary>The types of rewards, which match the pages of the client's window.</summary>
    const int DayPage = 1, TimePage = 3, LevelPage = 4;

    const int MissedDay = 1, MaxTimes = 10, MaxLevels = 20;

    Rewards Rewards => Character.Rewards;

    public override void Enter()
    {
        if (Server.Content == null)
            return;
        Rewards.Turn(Server.Today);
        SendDays();
        Send(Messages.RewardsForTime(Rewards));
        Send(Messages.RewardsForLevels(Rewards));
    }

    void SendDays() => Send(Messages.RewardsForDays(Rewards));

    public override void Step(double seconds)
    {
        if (Player.Figure == null)
            return;
        Rewards.Played += seconds;
        if (Rewards.Turn(Server.Today))
            Enter();
    }

    public override bool Answer(PacketDistributed message)
    {
        if (message is not CG_REWARD_GET request)
            return false;
        Answer(request);
        return true;
    }

    void Answer(CG_REWARD_GET request)
    {
        Rewards.Turn(Server.Today);
        var isPaid = request.RewardType switch
        {
            DayPage => TakeDay(request.HasRewardId && request.RewardId == MissedDay ? Rewards.MakeUp() : Rewards.Sign()),
            TimePage => TakeTime((int)request.RewardId),
            LevelPage => TakeLevel((int)request.RewardId),
            _ => false
        };
        if (isPaid)
            MarkChanged();
        else
            Notify(Notice.NoReward);
    }

    /// <summary>
    /// Gives the player the reward for a day, if there is one. The last days of a long month may have none. Returns false if <paramref name="turn"/>
    /// is negative, which means that there was nothing to claim.
    /// </summary>
    bool TakeDay(int turn)
    {
        if (turn < 0)
            return false;
        if (Server.Content?.DayRewards.GetValueOrDefault(Rewards.Month) is { } month && turn < month.Item.Length)
            Player.Win([month.Item[turn]], [month.Sum.ElementAtOrDefault(turn)]);
        SendDays();
        return true;
    }

    bool TakeTime(int key)
    {
        if (key is < 1 or > MaxTimes || Server.Content?.TimeRewards.GetValueOrDefault(key) is not { } row || Rewards.Played < row.Time || (Rewards.Times >> key - 1 & 1) != 0)
            return false;
        Rewards.Times |= 1u << key - 1;
        Player.Win(row.Item, row.Sum);
        Send(Messages.RewardsForTime(Rewards));
        return true;
    }

    bool TakeLevel(int key)
    {
        if (key is < 1 or > MaxLevels || Server.Content?.LevelRewards.GetValueOrDefault(key) is not { } row
            || Character.Level < row.Level || (Rewards.Levels >> key - 1 & 1) != 0)
            return false;
        Rewards.Levels |= 1u << key - 1;
        Player.Win(row.Item, row.Sum);
        Send(Messages.RewardsForLevels(Rewards));
        return true;
    }
}
