/*
 * Plays through achievements, titles, daily rewards and world bosses with real client packets
 * against a server in an Arena. Open builds that server from small tables, a clock that the tests
 * move by hand and a database file, so opening a second arena on the same file acts as a restart.
 * Two kinds of time are involved: clock.Pass changes the date and time of day, while arena.Pass
 * and Server.Step advance the game. After moving the clock, a test has to step the server before
 * it can see the effect.
 */
using Server.Activities;
using Server.Items;
using Server.Tests.Combat;
using Server.Tests.Items;
using Server.World;

namespace Server.Tests.Activities;

/// <summary>Achievements, titles, rewards and world bosses.</summary>
public sealed class HonourTests : IDisposable
{
    const int Herb = 1, Rower = 11, Leaper = 12, Monster = 201;
    const string Titles = """[{"Id": 0, "Name": "none"}, {"Id": 11, "Name": "Rower"}, {"Id": 12, "Name": "Leaper"}]""";

    /// <summary>
    /// Ten minutes before midnight and one day before the end of the month, so short steps reach
    /// both a new day and a new month.
    /// </summary>
    readonly DayClock clock = new(new DateTimeOffset(2026, 1, 30, 23, 50, 0, TimeSpan.Zero));
    readonly string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    public void Dispose()
    {
        // SQLite can leave two files with these endings beside the database. File.Delete ignores
        // files that do not exist.
        foreach (var part in (string[])["", "-wal", "-shm"])
            File.Delete(file + part);
    }

    /// <summary>
    /// Achievement 1 needs one deed of type 2 and gives 10 points, just enough for title rank 1,
    /// which brings the title Rower and 7 more of attribute 24. Rank 2 needs 100 points.
    /// Achievement 3 needs two deeds of type 10 and gives the title Leaper. The reward tables also
    /// contain odd rows, such as an item -1 and an item without a matching sum, which must not
    /// yield anything.
    /// </summary>
    Arena Open() => new(new WandererPlan(Monster, 50, 50, 0))
    {
        Clock = clock, DataFile = file,
        ["ItemBase"] = """[{"Id": 1, "StackNum": 99}, {"Id": 2, "StackNum": 99}]""",
        ["HeadTitle"] = Titles,
        ["WLPAchievement"] = """
            [{"Id": 1, "Type": 2, "Value": "1", "Point": 10, "RewardID": [1], "Num": [3]}, {"Id": 2, "Type": 2, "Value": "50", "Point": 90},
             {"Id": 3, "Type": 10, "Value": "2", "Point": 5, "TitleID": 12}]
            """,
        ["WLPTitle"] = """[{"Id": 1, "NextID": 2, "Point": 10, "HeadTitle": 11, "Attr": [24], "Num": [7]}, {"Id": 2, "NextID": -1, "Point": 100}]""",
        ["WelfareSign"] = """[{"Id": 1, "Item": [1, 2, 1], "Sum": [1, 20, 1]}, {"Id": 2, "Item": [1], "Sum": [300]}]""",
        ["WelfareTime"] = """[{"Id": 1, "Time": 30, "Item": [2], "Sum": [1]}]""",
        ["WelfareLevel"] = """[{"Id": 1, "Level": 1, "Item": [2, -1, 1], "Sum": [4]}, {"Id": 2, "Level": 9, "Item": [2], "Sum": [4]}]""",
        ["WorldBoss"] = """[{"Id": 5, "MonsterId": 201, "ActivityId": 1, "SceneId": 2, "Xpos": 30, "Ypos": 40}]""",
        ["ActiveValue"] = """[{"Id": 1, "InvolveLevel": 1}]"""
    };

    static void Say(GameClient client) =>
        client.Send(new CG_CHAT { ChatType = (uint)GC_CHAT.CHATTYPE.CHAT_TYPE_NEAR, ChatInfo = Google.Protobuf.ByteString.CopyFromUtf8("hm") }, MessageID.PACKET_CG_CHAT);

    /// <summary>
    /// Without an ID, the field is not set at all, which differs from sending 0. TakeAll uses both
    /// forms.
    /// </summary>
    static void Take(GameClient client, uint kind, uint? id = null)
    {
        var request = new CG_REWARD_GET { RewardType = kind };
        if (id is { } row)
            request.RewardId = row;
        client.Send(request, MessageID.PACKET_CG_REWARD_GET);
    }

    [Fact]
    public void An_achievement_pays_once_and_others_see_its_title()
    {
        var arena = Open();
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        var player = arena.Server.Players[0];
        // Read before the rank is gained, so the bonus can be checked as a difference.
        var attack = player.Figure!.Fighter!.Atbs[Rules.Atb.Attack];
        // The first deed completes achievement 1. The second must not pay again, so there is one
        // message and three herbs, not six. Two deeds are still far from the 50 of achievement 2.
        player.Note(Deed.Foe);
        player.Note(Deed.Foe);
        Assert.Equal((1, 20260130), Assert.Single(ada.Take<GC_Achievement_ActiveRst>(MessageID.PACKET_GC_ACHIEVEMENT_ACTIVERST)) is var done ? (done.NID, done.NTime) : default);
        Assert.Equal(3, arena.Server.GoodsOf("ada").Count(Herb));

        // The second rank requires more points, and the first title has not been earned.
        foreach (var rank in (int[])[2, 9, 1, 1])
            ada.Send(new CG_Levelup_Title_ByID { NID = rank }, MessageID.PACKET_CG_LEVELUP_TITLE_BYID);
        foreach (var title in (int[])[Leaper, Rower])
            ada.Send(new CG_ChangeTitle { TitleID = title, Ntype = 2 }, MessageID.PACKET_CG_CHANGETITLE);
        arena.Pass(2);
        // The answers follow the order of the requests: rank 2 costs too many points (-2), rank 9
        // does not exist (-3), rank 1 succeeds (0), and asking for it again is refused (-6).
        Assert.Equal([-2, -3, 0, -6], ada.Take<GC_Title_LevelupRst>(MessageID.PACKET_GC_TITLE_LEVELUPRST).Select(static answer => answer.NState));
        Assert.Equal([1, 0], ada.Take<GC_ChangeTitle>(MessageID.PACKET_GC_CHANGETITLE).Select(static answer => answer.NState));
        Assert.Equal(attack + 7, player.Figure.Fighter.Atbs[Rules.Atb.Attack]);
        Assert.Equal("Rower", Assert.Single(bea.Take<GC_HeadTitle_Str>(MessageID.PACKET_GC_HEADTITLE_STR)).StrText.ToStringUtf8());
        // Two chat messages complete achievement 3, so the last list of titles also contains
        // Leaper.
        Say(ada);
        Say(ada);
        arena.Pass(2);
        Assert.Equal([Rower, Leaper], ada.Take<GC_IssuedAllTitle>(MessageID.PACKET_GC_ISSUEDALLTITLE)[^1].titleIDList);
        // Players who arrive later also see the title.
        Assert.Contains(arena.Enter("cid").Take<GC_HeadTitle_Str>(MessageID.PACKET_GC_HEADTITLE_STR), static title => title.TitleID == Rower);
        arena.Server.Stop();
    }

    /// <summary>The clock runs past midnight and then past the end of the month, with a server restart in between.</summary>
    [Fact]
    public void Each_reward_can_only_be_claimed_once()
    {
        var arena = Open();
        var ada = arena.Enter("ada");
        (int Herbs, int Others) Owned() => arena.Server.GoodsOf("ada") is var goods ? (goods.Count(1), goods.Count(2)) : default;
        // This and Owned read the variables arena and ada when they are called, so after the
        // restart they use the new server and client.
        void TakeAll()
        {
            // Requests for valid rewards are sent twice to show that the second is ignored. The
            // others ask for a level not yet reached, for rows that do not exist and for an
            // unknown kind.
            foreach (var (kind, id) in (ReadOnlySpan<(uint, uint?)>)[(1, null), (1, null), (3, 1), (3, 1), (4, 1), (4, 1), (4, 2), (4, 0), (4, 99), (3, uint.MaxValue), (7, 1)])
                Take(ada, kind, id);
            arena.Pass(2);
        }
        TakeAll();
        // The first sign-in gives one herb, and the reward for level 1 gives four of item 2. The
        // reward for 30 seconds of play is not due yet.
        Assert.Equal((1, 4), Owned());
        arena.Server.Step(40);
        TakeAll();
        // After 40 seconds the reward for playing time adds one of item 2, and nothing else is
        // paid again.
        Assert.Equal((1, 5), Owned());
        arena.Server.Stop();

        clock.Pass(TimeSpan.FromMinutes(20));
        arena = Open();
        // The character already exists in the file, so this goes straight to GameClient.Enter.
        // Arena.Enter would try to create it again.
        ada = new GameClient(arena.Server).Enter(arena.Server, "ada");
        TakeAll();
        // It is now 00:10 on the 31st. The second sign-in gives 20 of item 2, while the level
        // reward stays claimed and the new day has too little playing time for the other one.
        Assert.Equal((1, 25), Owned());
        // Most of the month was missed. Three days can be claimed later, and one of them has a reward.
        for (var i = 0; i < 5; i++)
            Take(ada, 1, 1);
        arena.Pass(2);
        Assert.Equal((2, 25, 3), (Owned().Herbs, Owned().Others, arena.Server.Accounts.Find("ada")!.Characters[0].Rewards.MadeUp));

        clock.Pass(TimeSpan.FromDays(1));
        arena.Pass(2);
        Assert.Equal((0u, 2u, 0u), ada.Take<GC_REWARD_SIGN_IN>(MessageID.PACKET_GC_REWARD_SIGN_IN)[^1] is var month
            ? (month.SignInCount, month.SignInMonth, month.TodaySigned) : default);
        // Going back to January and then forward again must not open any reward twice. Only the
        // first sign-in of February pays, with 300 herbs, so 2 become 302 and the other item stays
        // at 25.
        clock.Pass(TimeSpan.FromDays(-1));
        TakeAll();
        clock.Pass(TimeSpan.FromDays(1));
        TakeAll();
        Assert.Equal((302, 25), Owned());
        arena.Server.Stop();
    }

    [Fact]
    public void A_clock_that_was_ahead_costs_at_most_one_daily_reward()
    {
        var rewards = new Rewards();
        DateOnly today = new(2026, 3, 31);
        // The clock is 40 days ahead, on 10 May, and that day is claimed. Back on 31 March, no new
        // day begins and signing in is refused. The next day counts again although 1 April is
        // still before 10 May, so only one reward is lost.
        Assert.True(rewards.Turn(today.AddDays(40)));
        Assert.Equal(0, rewards.Sign());
        Assert.False(rewards.Turn(today));
        Assert.Equal(-1, rewards.Sign());
        Assert.True(rewards.Turn(today.AddDays(1)));
        Assert.Equal(0, rewards.Sign());
    }

    [Fact]
    public void A_world_boss_appears_on_schedule_and_players_can_join_the_fight()
    {
        var arena = Open();
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        // Moves Ada away from the entry. As no boss is present yet, her request to join must leave
        // her in scene 1.
        Arena.Put(arena.FighterOf("ada"), 80, 80);
        var request = new CG_JoinActive { ActiveIndex = 1 };
        ada.Send(request, MessageID.PACKET_CG_JOINACTIVE);
        arena.Pass(2);
        Assert.Equal(1, arena.Server.Players[0].Scene!.Plan.Id);
        // Players are not invited during a fight.
        arena.FighterOf("ada").FoughtAt = arena.FighterOf("bea").FoughtAt = double.PositiveInfinity;
        arena.Pass(3);
        // Midnight is the first scheduled time. Ada gets no invitation until her fight is over,
        // but then it still arrives.
        clock.Pass(TimeSpan.FromMinutes(10));
        arena.Pass(3);
        Assert.Empty(ada.Take<GC_WorldBossOpenMessage>(MessageID.PACKET_GC_WORLDBOSSOPENMESSAGE));
        arena.FighterOf("ada").FoughtAt = double.NegativeInfinity;
        arena.Pass(3);
        Assert.Equal(5, Assert.Single(ada.Take<GC_WorldBossOpenMessage>(MessageID.PACKET_GC_WORLDBOSSOPENMESSAGE)).BossID);
        // The team leader stays behind, and Ada is not led back.
        new Server.Social.Team(arena.Server.Players[1]).Add(arena.Server.Players[0]);
        ada.Send(new CG_Group { NFlag = (int)CG_Group.TYPE.GroupFollow }, MessageID.PACKET_CG_GROUP);
        ada.Send(request, MessageID.PACKET_CG_JOINACTIVE);
        for (var i = 0; i < 3; i++)
        {
            arena.Pass(20);
            ada.Library.SendCmd([11, 23, 0], 3);
        }
        var there = arena.Server.FindScene(2)!;
        // Fighters without a player are monsters. Scene 2 has no wanderers, so this can only be
        // the boss.
        var boss = there.Battle!.Fighters.Single(static fighter => fighter.Player == null);
        // Players arrive at some distance from the boss at (30, 40), not on top of it.
        Assert.InRange(arena.Server.Players[0].Figure!.DistanceTo(30, 40), 12, 17);
        there.Battle.Kill(boss);
        arena.Pass(3);
        arena.FighterOf("bea").FoughtAt = double.NegativeInfinity;
        // These 750 frames are 30 seconds. Bea is free to be invited now, but the boss is already
        // dead.
        arena.Pass(25 * 30);
        Assert.Empty(bea.Take<GC_WorldBossOpenMessage>(MessageID.PACKET_GC_WORLDBOSSOPENMESSAGE));
        // After its death, the boss only reappears at the next scheduled time.
        Assert.DoesNotContain(there.Battle.Fighters, static fighter => fighter.Player == null);
        clock.Pass(TimeSpan.FromMinutes(15));
        arena.Pass(3);
        Assert.Contains(there.Battle.Fighters, static fighter => fighter.Player == null);
        // The boss leaves if nobody fights it.
        arena.Server.Step(650);
        arena.Server.Step(0.1);
        Assert.DoesNotContain(there.Battle.Fighters, static fighter => fighter.Player == null);
        arena.Server.Stop();
    }
}
