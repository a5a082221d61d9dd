/*
 * Builds the server's messages about dungeon time, achievements, ranks, titles, rewards and world
 * bosses. Each method takes a message object, fills its fields from the arguments and has Record
 * turn it into the bytes to send. The methods decide nothing and keep no state of their own, so
 * callers such as DeedTopic must pass values that are already up to date.
 */
using Server.Activities;
using Server.World;

namespace Server.Net;

public static partial class Messages
{
    const int Done = 0, OfRanks = 1, UntilClosing = 2;

    /// <summary>The time left in a dungeon.</summary>
    public static ReadOnlySpan<byte> TimeInside(double seconds)
    {
        var message = GC_ShowTimerToClient.Take();
        message.SetTimerType(UntilClosing);
        // The cast drops the fraction, so 59.9 seconds are sent as 59.
        message.SetTimeLefted((int)seconds);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Progress(Deed deed, long count)
    {
        var message = GC_Achievement_UpdateSchedule.Take();
        message.SetNtype((int)deed);
        message.SetNschedule(count);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Achieves(int achievement, long count, int day)
    {
        var message = GC_Achievement_ActiveRst.Take();
        message.SetNID(achievement);
        // The state is constant because DeedTopic sends this message only for an achievement it
        // has just finished.
        message.SetNState(Done);
        message.SetNCurrentschedule(count);
        // The day is a number in the form 20260131, the same value that is stored in Deeds.Done.
        message.SetNTime(day);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Achievements(List<(int Id, long Count, int Day)> all)
    {
        var message = GC_AskallAchievementInfo.Take();
        message.SetNum(all.Count);
        foreach (var (id, count, day) in all)
        {
            // Each achievement becomes a nested message. Its day is 0 while it is unfinished, and
            // its count is that of the counter for its type, not one of its own.
            var one = GC_AchievementInfo.Take();
            one.SetNID(id);
            one.SetFinshTime(day);
            one.SetNCurrentschedule(count);
            message.AddAchievementInfo(one);
        }
        return Record(message);
    }

    public static ReadOnlySpan<byte> HonourPoints(long points)
    {
        var message = GC_issuedAchievementPoint.Take();
        message.SetNNum(points);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Rank(int rank, long points)
    {
        var message = GC_TitleInfo.Take();
        message.SetNAchievementPoint(points);
        message.SetCuttentTitleID(rank);
        message.SetType(OfRanks);
        return Record(message);
    }

    /// <summary>
    /// The result is one of DeedTopic's codes: 0 if the rank was granted, otherwise -2, -3 or -6.
    /// The points are sent in either case.
    /// </summary>
    public static ReadOnlySpan<byte> Rises(int rank, int result, long points)
    {
        var message = GC_Title_LevelupRst.Take();
        message.SetNID(rank);
        message.SetNState(result);
        message.SetAchievementPoint(points);
        return Record(message);
    }

    /// <param name="worn">The title shown above the player's head, or 0 for none.</param>
    /// <param name="owned">The titles that the player can choose from.</param>
    public static ReadOnlySpan<byte> Titles(int worn, int[] owned)
    {
        var message = GC_IssuedAllTitle.Take();
        message.SetNum(owned.Length);
        message.SetSelectID(worn);
        foreach (var title in owned)
            message.AddTitleID(title);
        return Record(message);
    }

    /// <summary>
    /// DeedTopic passes 0 as the result if the title was accepted and 1 if it was refused. In a
    /// refusal, the title is the requested one and the name is empty.
    /// </summary>
    public static ReadOnlySpan<byte> Title(int title, int result, string name)
    {
        var message = GC_ChangeTitle.Take();
        message.SetTitleID(title);
        message.SetNState(result);
        message.SetStrText(Text(name));
        return Record(message);
    }

    public static ReadOnlySpan<byte> TitleOf(Figure figure, int title, string name)
    {
        var message = GC_HeadTitle_Str.Take();
        message.SetStrText(Text(name));
        // The figure's ID tells the receiving client whose title this is, as the message goes to
        // other players.
        message.SetNID(figure.Id);
        message.SetTitleID(title);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForDays(Rewards rewards)
    {
        var message = GC_REWARD_SIGN_IN.Take();
        message.SetSignInCount((uint)rewards.Days);
        // The days that can still be made up are the missed days, limited by what is left of the
        // allowance. The last two digits of Day give the day of the month, and today is not missed
        // while it is unsigned. On day 20 with 15 days signed but not today, 20 - 15 - 1 = 4 days
        // were missed; with 3 left in the allowance, 3 is sent. The inner Max keeps the missed
        // days from falling below 0.
        message.SetLeftAddSignInCount((uint)Math.Min(Rewards.MaxMadeUpDays - rewards.MadeUp, Math.Max(rewards.Day % 100 - rewards.Days - (rewards.IsSigned ? 0 : 1), 0)));
        message.SetSignInMonth((uint)rewards.Month);
        message.SetTodaySigned(rewards.IsSigned ? 1u : 0);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForTime(Rewards rewards)
    {
        var message = GC_REWARD_ONLINE.Take();
        // The conversion to uint drops any fraction of the played time.
        message.SetOnlinetime((uint)rewards.Played);
        message.SetRewardIds(rewards.Times);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForLevels(Rewards rewards)
    {
        var message = GC_REWARD_LEVEL.Take();
        message.SetRewardIds(rewards.Levels);
        return Record(message);
    }

    /// <summary>The arrival of a world boss. If the player's level is high enough, the client offers to take them there.</summary>
    public static ReadOnlySpan<byte> WorldBossAppears(int boss)
    {
        var message = GC_WorldBossOpenMessage.Take();
        message.SetBossID(boss);
        return Record(message);
    }

    /// <summary>Stores a number in four consecutive flags, one byte in each, starting with the lowest byte.</summary>
    public static ReadOnlySpan<byte> Number(int firstFlag, int value)
    {
        var message = GC_CharFlagChange_Big.Take();
        for (var i = 0; i < sizeof(int); i++)
        {
            message.AddNFlagArray(firstFlag + i);
            // Flags and bytes alternate in one array. Number(22, 1000) adds 22, 232, 23, 3, 24, 0,
            // 25, 0, since 1000 is 3 * 256 + 232. The mask also keeps each byte of a negative
            // value within 0 to 255.
            message.AddNFlagArray(value >> 8 * i & 0xFF);
        }
        return Record(message);
    }
}
