using Server.Activities;
using Server.World;

namespace Server.Net;

// What heroes have done, and what they get for it.
public static partial class Messages
{
    const int Done = 0, OfRanks = 1;

    public static ReadOnlySpan<byte> Progress(Deed deed, long count)
    {
        var message = New<GC_Achievement_UpdateSchedule>(MessageID.PACKET_GC_ACHIEVEMENT_UPDATESCHEDULE);
        message.SetNtype((int)deed);
        message.SetNschedule(count);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Achieves(int achievement, long count, int day)
    {
        var message = New<GC_Achievement_ActiveRst>(MessageID.PACKET_GC_ACHIEVEMENT_ACTIVERST);
        message.SetNID(achievement);
        message.SetNState(Done);
        message.SetNCurrentschedule(count);
        message.SetNTime(day);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Achievements(List<(int Id, long Count, int Day)> all)
    {
        var message = New<GC_AskallAchievementInfo>(MessageID.PACKET_GC_ASKALLACHIEVEMENTINFO);
        message.SetNum(all.Count);
        foreach (var (id, count, day) in all)
        {
            var one = New<GC_AchievementInfo>(MessageID.PACKET_GC_ACHIEVEMENTINFO);
            one.SetNID(id);
            one.SetFinshTime(day);
            one.SetNCurrentschedule(count);
            message.AddAchievementInfo(one);
        }
        return Record(message);
    }

    public static ReadOnlySpan<byte> HonourPoints(long points)
    {
        var message = New<GC_issuedAchievementPoint>(MessageID.PACKET_GC_ISSUEDACHIEVEMENTPOINT);
        message.SetNNum(points);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Rank(int rank, long points)
    {
        var message = New<GC_TitleInfo>(MessageID.PACKET_GC_TITLEINFO);
        message.SetNAchievementPoint(points);
        message.SetCuttentTitleID(rank);
        message.SetType(OfRanks);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Rises(int rank, int result, long points)
    {
        var message = New<GC_Title_LevelupRst>(MessageID.PACKET_GC_TITLE_LEVELUPRST);
        message.SetNID(rank);
        message.SetNState(result);
        message.SetAchievementPoint(points);
        return Record(message);
    }

    /// <param name="worn">Over the head; 0 for none.</param>
    /// <param name="owned">To choose from.</param>
    public static ReadOnlySpan<byte> Titles(int worn, int[] owned)
    {
        var message = New<GC_IssuedAllTitle>(MessageID.PACKET_GC_ISSUEDALLTITLE);
        message.SetNum(owned.Length);
        message.SetSelectID(worn);
        foreach (var title in owned)
            message.AddTitleID(title);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Title(int title, int result, string name)
    {
        var message = New<GC_ChangeTitle>(MessageID.PACKET_GC_CHANGETITLE);
        message.SetTitleID(title);
        message.SetNState(result);
        message.SetStrText(Text(name));
        return Record(message);
    }

    public static ReadOnlySpan<byte> TitleOf(Figure figure, int title, string name)
    {
        var message = New<GC_HeadTitle_Str>(MessageID.PACKET_GC_HEADTITLE_STR);
        message.SetStrText(Text(name));
        message.SetNID(figure.Id);
        message.SetTitleID(title);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForDays(Rewards rewards)
    {
        var message = New<GC_REWARD_SIGN_IN>(MessageID.PACKET_GC_REWARD_SIGN_IN);
        message.SetSignInCount((uint)rewards.Days);
        message.SetLeftAddSignInCount((uint)Math.Min(Rewards.MostMadeUp - rewards.MadeUp, Math.Max(rewards.Day % 100 - rewards.Days - (rewards.IsSigned ? 0 : 1), 0)));
        message.SetSignInMonth((uint)rewards.Month);
        message.SetTodaySigned(rewards.IsSigned ? 1u : 0);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForTime(Rewards rewards)
    {
        var message = New<GC_REWARD_ONLINE>(MessageID.PACKET_GC_REWARD_ONLINE);
        message.SetOnlinetime((uint)rewards.Played);
        message.SetRewardIds(rewards.Times);
        return Record(message);
    }

    public static ReadOnlySpan<byte> RewardsForLevels(Rewards rewards)
    {
        var message = New<GC_REWARD_LEVEL>(MessageID.PACKET_GC_REWARD_LEVEL);
        message.SetRewardIds(rewards.Levels);
        return Record(message);
    }

    /// <summary>A beast has come; clients ask those who may go there.</summary>
    public static ReadOnlySpan<byte> BeastComes(int beast)
    {
        var message = New<GC_WorldBossOpenMessage>(MessageID.PACKET_GC_WORLDBOSSOPENMESSAGE);
        message.SetBossID(beast);
        return Record(message);
    }

    /// <summary>A number that takes four flags, its lowest byte first.</summary>
    public static ReadOnlySpan<byte> Number(int firstFlag, int value)
    {
        var message = New<GC_CharFlagChange_Big>(MessageID.PACKET_GC_CHARFLAGCHANGE_BIG);
        for (var i = 0; i < sizeof(int); i++)
        {
            message.AddNFlagArray(firstFlag + i);
            message.AddNFlagArray(value >> 8 * i & 0xFF);
        }
        return Record(message);
    }
}
