using System.Globalization;
using GCGame.Table;
using Server.Activities;
using Server.Net;
using Server.Social;

namespace Server;

// What the player has done, and what it makes of him.
public sealed partial class Player
{
    const int Granted = 0, Refused = 1, TooFewPoints = -2, UnknownRank = -3, RankIsHigher = -6;

    Deeds Deeds => character!.Deeds;
    IEnumerable<Tab_WLPAchievement> Achievements => server.Content?.Achievements.Values ?? Enumerable.Empty<Tab_WLPAchievement>();

    /// <summary>Also those for achievements that no table knows any more are gone.</summary>
    long HonourPoints => Achievements.Where(row => Deeds.Done.ContainsKey(row.Id)).Sum(static row => (long)row.Point);

    Tab_WLPTitle? RankOf(int id) => server.Content?.Ranks.GetValueOrDefault(id);

    /// <summary>Of all ranks up to the player's own, and those that single deeds have earned.</summary>
    int[] Titles => [.. (server.Content?.Ranks.Values ?? Enumerable.Empty<Tab_WLPTitle>()).Where(rank => rank.Id <= Deeds.Rank).Select(static rank => rank.HeadTitle)
        .Concat(Achievements.Where(row => Deeds.Done.ContainsKey(row.Id)).Select(static row => row.TitleID)).Where(static title => title > 0).Distinct().Order()];

    /// <summary>He has done it once more.</summary>
    internal void Note(Deed deed) => Reach(deed, Deeds.Counts.GetValueOrDefault((int)deed) + 1);

    /// <summary>He has come so far with it, if never before.</summary>
    internal void Reach(Deed deed, long count)
    {
        if (character == null || count <= Deeds.Counts.GetValueOrDefault((int)deed))
            return;
        Deeds.Counts[(int)deed] = count;
        server.Accounts.MarkChanged(character);
        var finished = Achievements.Where(row => row.Type == (int)deed && !Deeds.Done.ContainsKey(row.Id) && count >= long.Parse(row.Value, CultureInfo.InvariantCulture)).ToList();
        if (finished.Count == 0)
            Send(Messages.Progress(deed, count));
        foreach (var row in finished)
            Finish(row, count);
    }

    void Finish(Tab_WLPAchievement row, long count)
    {
        Deeds.Done.Add(row.Id, Rewards.NumberOf(server.Today));
        Send(Messages.Achieves(row.Id, count, Deeds.Done[row.Id]));
        Send(Messages.HonourPoints(HonourPoints));
        if (row.TitleID > 0)
            TellTitles();
        Pay(row.RewardID, row.Num);
    }

    /// <summary>Tables fill what is empty with 0 or -1.</summary>
    void Pay(int[] things, int[] counts)
    {
        for (var i = 0; i < things.Length; i++)
        {
            if (things[i] > 0)
                Win(things[i], counts.ElementAtOrDefault(i));
        }
    }

    /// <summary>What he has done before this login; windows ask again.</summary>
    void ShowDeeds()
    {
        toldPower = 0;
        TellRank();
        TellTitles();
        TellDeeds();
    }

    void TellRank() => Send(Messages.Rank(Deeds.Rank, HonourPoints));
    void TellTitles() => Send(Messages.Titles(Deeds.Title, Titles));

    void TellDeeds() => Send(Messages.Achievements([.. Achievements.Select(row => (row.Id, Deeds.Counts.GetValueOrDefault(row.Type), Deeds.Done.GetValueOrDefault(row.Id)))]));

    /// <summary>False when the wish is about something else.</summary>
    bool AnswerHonour(PacketDistributed wish)
    {
        switch (wish)
        {
            case CG_AskallAchievementInfo:
                TellDeeds();
                break;
            case CG_AskTitle:
                TellRank();
                break;
            case CG_AskAllHeadTitle:
                TellTitles();
                break;
            case CG_ChangeTitle title:
                Answer(title);
                break;
            case CG_Levelup_Title_ByID rank:
                Answer(rank);
                break;
            case CG_REWARD_GET reward:
                Answer(reward);
                break;
            case CG_JoinActive activity:
                Join(activity.ActiveIndex);
                break;
            default:
                return false;
        }
        return true;
    }

    void Answer(CG_Levelup_Title_ByID wish)
    {
        var result = RankOf(wish.NID) is not { } next ? UnknownRank
            : next.Id <= Deeds.Rank ? RankIsHigher : next.Id != Deeds.Rank + 1 || HonourPoints < next.Point ? TooFewPoints : Granted;
        if (result == Granted)
        {
            Deeds.Rank = wish.NID;
            server.Accounts.MarkChanged(character!);
            Fit();
            TellPower();
        }
        Send(Messages.Rises(wish.NID, result, HonourPoints));
        if (result != Granted)
            return;
        TellRank();
        TellTitles();
    }

    void Answer(CG_ChangeTitle wish)
    {
        if (wish.TitleID != 0 && !Titles.Contains(wish.TitleID))
        {
            NoteOddity($"wants to be called {wish.TitleID}, which he isn't");
            Send(Messages.Title(wish.TitleID, Refused, ""));
            return;
        }
        Deeds.Title = wish.TitleID;
        server.Accounts.MarkChanged(character!);
        Send(Messages.Title(wish.TitleID, Granted, NameOfTitle));
        if (Figure != null)
            scene!.Tell(Figure, Messages.TitleOf(Figure, Deeds.Title, NameOfTitle), this);
    }

    string NameOfTitle => server.Content?.HeadTitles.GetValueOrDefault(Deeds.Title) is { Id: > 0 } title ? title.Name : "";

    /// <summary>Somebody comes into view: he sees what the player is called.</summary>
    void ShowTitleTo(Player other)
    {
        if (character != null && Deeds.Title != 0)
            other.Send(Messages.TitleOf(Figure!, Deeds.Title, NameOfTitle));
    }

    /// <summary>What the player's rank adds to an attribute.</summary>
    void AddHonour()
    {
        if (RankOf(Deeds.Rank) is not { } rank)
            return;
        foreach (var (atb, value) in rank.Attr.Zip(rank.Num).Where(static gain => gain is { First: > 0 and < Rules.Atb.Count, Second: > 0 }))
            gear[atb] += value;
    }

    /// <summary>All that one is worth in a fight, as tables weigh it.</summary>
    internal int Power => Fighter is { } fighter && server.Content is { } content
        ? (int)Math.Clamp(content.WorthOfHeroes.Sum(worth => (double)worth.Value * fighter.Atbs[worth.Key]), 0, int.MaxValue) : 0;

    int toldPower;

    /// <summary>Once a fight is over: what it brings and takes goes again.</summary>
    void TellPower()
    {
        const int power = 22;
        if (fights || Power == toldPower)
            return;
        toldPower = Power;
        Send(Messages.Number(power, toldPower));
    }
}
