/*
 * Tracks a player's achievement counters and turns them into points, titles, rank bonuses and
 * rewards. Progress comes in through Note and Reach; when a counter satisfies achievements, Finish
 * records the date, informs the client and pays the reward. Answer serves the client's requests
 * for lists, a different title or a higher rank, and Step reports changes in combat power. The
 * lasting state is in the character's Deeds. Points and titles are computed from it and the game's
 * tables at each use, so Deeds has to be updated before a message is built.
 */
using System.Globalization;
using GCGame.Table;
using Server.Net;

namespace Server.Activities;

/// <summary>The player's achievements, achievement rank and titles.</summary>
sealed class DeedTopic(Player player) : Topic(player)
{
    const int Granted = 0, Refused = 1, TooFewPoints = -2, UnknownRank = -3, RankIsHigher = -6;

    /// <summary>
    /// The power last sent. SendPower stays silent while Player.Power equals it, and Enter sets it
    /// to 0 so that a power other than 0 is sent again.
    /// </summary>
    int toldPower;

    Deeds Deeds => Character.Deeds;
    IEnumerable<Tab_WLPAchievement> Achievements => Server.Content?.Achievements.Values ?? Enumerable.Empty<Tab_WLPAchievement>();

    /// <summary>The points for finished achievements, excluding those that are no longer in the table.</summary>
    long HonourPoints => Achievements.Where(row => Deeds.Done.ContainsKey(row.Id)).Sum(static row => (long)row.Point);

    Tab_WLPTitle? RankOf(int id) => Server.Content?.Ranks.GetValueOrDefault(id);

    /// <summary>The titles of all ranks up to the player's own, and those awarded for achievements.</summary>
    int[] Titles => [.. (Server.Content?.Ranks.Values ?? Enumerable.Empty<Tab_WLPTitle>()).Where(rank => rank.Id <= Deeds.Rank).Select(static rank => rank.HeadTitle)
        .Concat(Achievements.Where(row => Deeds.Done.ContainsKey(row.Id)).Select(static row => row.TitleID)).Where(static title => title > 0).Distinct().Order()];

    /// <summary>Adds one to a counter.</summary>
    public void Note(Deed deed) => Reach(deed, Deeds.Counts.GetValueOrDefault((int)deed) + 1);

    /// <summary>Raises a counter to the given value. Lower values are ignored.</summary>
    public void Reach(Deed deed, long count)
    {
        // With 5 stored, a count of 5 or less stops here, so repeated reports such as the level in
        // Arrive cost nothing.
        if (Player.Character == null || count <= Deeds.Counts.GetValueOrDefault((int)deed))
            return;
        Deeds.Counts[(int)deed] = count;
        MarkChanged();
        // A count of 10 finishes rows of this type with a Value of 5 or 10, unless they are
        // already in Done. The list is completed before Finish adds to Done, which this filter
        // reads.
        var finished = Achievements.Where(row => row.Type == (int)deed && !Deeds.Done.ContainsKey(row.Id) && count >= long.Parse(row.Value, CultureInfo.InvariantCulture)).ToList();
        // A plain progress message is needed only if nothing was finished, because the message
        // sent by Finish carries the count as well.
        if (finished.Count == 0)
            Send(Messages.Progress(deed, count));
        foreach (var row in finished)
            Finish(row, count);
    }

    void Finish(Tab_WLPAchievement row, long count)
    {
        // This comes before the messages, because HonourPoints and Titles both count only
        // achievements found in Done.
        Deeds.Done.Add(row.Id, Rewards.NumberOf(Server.Today));
        Send(Messages.Achieves(row.Id, count, Deeds.Done[row.Id]));
        Send(Messages.HonourPoints(HonourPoints));
        if (row.TitleID > 0)
            SendTitles();
        Player.Win(row.RewardID, row.Num);
    }

    /// <summary>Sends the progress so far. Windows request it again when they open.</summary>
    public override void Enter()
    {
        if (Server.Content == null)
            return;
        toldPower = 0;
        SendRank();
        SendTitles();
        SendDeeds();
    }

    public override void Arrive() => Reach(Deed.Level, Character.Level);

    public override void Step(double seconds)
    {
        if (Player.Fighter != null)
            SendPower();
    }

    void SendRank() => Send(Messages.Rank(Deeds.Rank, HonourPoints));
    void SendTitles() => Send(Messages.Titles(Deeds.Title, Titles));

    /// <summary>
    /// Rows of the same type share one counter. A missing counter or date is sent as 0, so day 0
    /// means that the achievement is unfinished.
    /// </summary>
    void SendDeeds() => Send(Messages.Achievements([.. Achievements.Select(row => (row.Id, Deeds.Counts.GetValueOrDefault(row.Type), Deeds.Done.GetValueOrDefault(row.Id)))]));

    public override bool Answer(PacketDistributed request)
    {
        switch (request)
        {
            case CG_AskallAchievementInfo:
                SendDeeds();
                break;
            case CG_AskTitle:
                SendRank();
                break;
            case CG_AskAllHeadTitle:
                SendTitles();
                break;
            case CG_ChangeTitle title:
                Answer(title);
                break;
            case CG_Levelup_Title_ByID rank:
                Answer(rank);
                break;
            default:
                return false;
        }
        return true;
    }

    void Answer(CG_Levelup_Title_ByID request)
    {
        // Ranks rise one at a time. At rank 2, asking for 2 gives RankIsHigher, asking for 4 gives
        // TooFewPoints whatever the points are, and asking for 3 is granted if HonourPoints
        // reaches that row's Point.
        var result = RankOf(request.NID) is not { } next ? UnknownRank
            : next.Id <= Deeds.Rank ? RankIsHigher : next.Id != Deeds.Rank + 1 || HonourPoints < next.Point ? TooFewPoints : Granted;
        if (result == Granted)
        {
            Deeds.Rank = request.NID;
            MarkChanged();
            Player.ApplyItems();
            // Sends a power changed by the new rank now instead of at the next Step.
            SendPower();
        }
        Send(Messages.Rises(request.NID, result, HonourPoints));
        if (result != Granted)
            return;
        SendRank();
        SendTitles();
    }

    void Answer(CG_ChangeTitle request)
    {
        // Title 0 takes the current title off, so it needs no ownership. A refusal leaves
        // Deeds.Title as it was.
        if (request.TitleID != 0 && !Titles.Contains(request.TitleID))
        {
            Player.LogInvalidRequest($"requested the title {request.TitleID}, which has not been earned");
            Send(Messages.Title(request.TitleID, Refused, ""));
            return;
        }
        // NameOfTitle looks up the stored title, so this assignment has to come before the
        // messages.
        Deeds.Title = request.TitleID;
        MarkChanged();
        Send(Messages.Title(request.TitleID, Granted, NameOfTitle));
        if (Player.Figure is { } figure)
            Player.Scene!.Broadcast(figure, Messages.TitleOf(figure, Deeds.Title, NameOfTitle), Player);
    }

    string NameOfTitle => Server.Content?.HeadTitles.GetValueOrDefault(Deeds.Title) is { Id: > 0 } title ? title.Name : "";

    /// <summary>Shows the player's title to someone who has come into view.</summary>
    public void ShowTitleTo(Player other)
    {
        if (Player.Character != null && Deeds.Title != 0)
            other.Send(Messages.TitleOf(Player.Figure!, Deeds.Title, NameOfTitle));
    }

    /// <summary>Adds the bonuses of the player's achievement rank.</summary>
    public void AddHonour(int[] gear)
    {
        if (RankOf(Deeds.Rank) is not { } rank)
            return;
        // Attributes and amounts are paired by position, and Zip ends with the shorter list.
        // Attribute 3 with amount 50 adds 50 to gear[3]; pairs with an attribute outside 1 to
        // Count - 1, or an amount of 0 or less, are skipped.
        foreach (var (atb, value) in rank.Attr.Zip(rank.Num).Where(static gain => gain is { First: > 0 and < Rules.Atb.Count, Second: > 0 }))
            gear[atb] += value;
    }

    /// <summary>Sends the combat power, and stores it for the rankings and for players who inspect this one.</summary>
    void SendPower()
    {
        // The first of four flags: Number spreads the value over flags 22 to 25.
        const int power = 22;
        if (Player.Power == toldPower)
            return;
        toldPower = Character.Strength = Player.Power;
        MarkChanged();
        Send(Messages.Number(power, toldPower));
    }
}
