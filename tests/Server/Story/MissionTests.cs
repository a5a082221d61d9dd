/*
 * Plays missions from acceptance to reward against an arena whose tables define six small
 * missions. Ask sends a request as the current client and advances the arena by one tick; Heard
 * takes the notices that came back, while Hero and Book read the state on the server. The first
 * mission, Talk, unlocks the others, so most tests call Begin to finish it and clear its notices.
 * The database lies in a temporary folder, so that stopping the arena and opening another
 * continues with the same character.
 */
using Server.Accounts;
using Server.Story;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests.Story;

public sealed class MissionTests : IDisposable
{
    /// <summary>
    /// The first six are mission IDs, Giver and Monster are IDs in RoleAttr, and Bag is the
    /// function that Talk unlocks. The tables below are filled from these constants, so both stay
    /// in step.
    /// </summary>
    const int Talk = 1, Kill = 2, Gather = 3, Explore = 4, Escort = 5, Daily = 6, Giver = 101, Monster = 201, Bag = 573;
    /// <summary>
    /// Request types. The states in the notices are other numbers: 1 after abandoning, 2 while
    /// something is left to do, 3 when the mission can be completed, and 4 when it is finished.
    /// </summary>
    const uint Accept = 0, TurnIn = 1, Abandon = 4, Explored = 5, Arrived = 6;

    readonly string folder = Directory.CreateTempSubdirectory("missions-").FullName;
    Arena arena;
    GameClient ada;

    public MissionTests()
    {
        arena = Open();
        ada = arena.Enter("ada");
    }

    /// <summary>
    /// Ada has to stand near the giver at (53, 50) for most requests, while the monster at (90, 90)
    /// is far from both. Talk and Daily start on their own, Gather needs level 50, and all except
    /// Talk wait until Talk is done.
    /// </summary>
    Arena Open() => new(new(Giver, 53, 50, 0), new(Monster, 90, 90, 0))
    {
        DataFile = folder + "/accounts.db",
        ["RoleAttr"] = """
            [{"Id": 2, "ModelId": 1, "Profession": 1, "HP": 600, "MP": 100, "PZ": 100, "AttackMin": 40, "RunSpeed": 500},
             {"Id": 101, "Group": 10, "ModelId": 1, "DialogID": 1}, {"Id": 201, "Group": 2, "ModelId": 3, "Level": 3, "HP": 100, "PZ": 50, "RunSpeed": 400}]
            """,
        ["ItemBase"] = """[{"Id": 1, "StackNum": 20}]""",
        ["MissionBaseNew"] = $$"""
            [{"Id": {{Talk}}, "Type": 1, "AutoAccept": 1, "MoneyReward": 10, "ExpReward": 30, "ItemID": [1], "ItemNum": [3], "FunctionOpenFlag": {{Bag}}, "PostMissionID": "2*3*4*5*6"},
             {"Id": {{Kill}}, "Type": 1, "TarCount": 2, "MoneyReward": 100}, {"Id": {{Gather}}, "Type": 1, "MinLv": 50},
             {"Id": {{Explore}}, "Type": 1, "MoneyReward": 100}, {"Id": {{Escort}}, "Type": 1, "MoneyReward": 100},
             {"Id": {{Daily}}, "Type": 2, "AutoAccept": 1, "TarCount": 1, "MoneyReward": 100}]
            """,
        ["MissionDictionary"] = $$"""
            [{"Id": {{Talk}}, "MissionType": 1, "CompleteNpcDataID": {{Giver}}}, {"Id": {{Kill}}, "MissionType": 2, "AcceptNpcDataID": {{Giver}}, "TargetNpcDataID": {{Monster}}, "CompleteNpcDataID": {{Giver}}},
             {"Id": {{Gather}}, "MissionType": 3, "AcceptNpcDataID": {{Giver}}},
             {"Id": {{Explore}}, "MissionType": 5, "AcceptNpcDataID": {{Giver}}, "CompleteNpcDataID": {{Giver}}, "ExploreSceneID": 1, "ExploreX": 20, "ExploreZ": 20, "EXploreRadius": 3},
             {"Id": {{Escort}}, "MissionType": 6, "AcceptNpcDataID": {{Giver}}, "CompleteNpcDataID": {{Giver}}, "ExploreSceneID": 1, "ExploreX": 20, "ExploreZ": 20, "EXploreRadius": 3},
             {"Id": {{Daily}}, "MissionType": 2, "TargetNpcDataID": {{Monster}}}]
            """,
    };

    public void Dispose()
    {
        arena.Server.Stop();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Looked up on every use, because a test may replace the arena and the old character would
    /// then be out of date.
    /// </summary>
    Character Hero => arena.Server.Accounts.Find("ada")!.Characters[0];
    MissionBook Book => Hero.Missions!;

    /// <summary>Returns the missions that the client has been notified of, as ID, state and count.</summary>
    List<(int Id, int State, int Count)> Heard(byte route = 0xFB) =>
        [.. ada.Take<GC_Mission_Update>(MessageID.PACKET_GC_MISSION_UPDATE, route).Select(static m => ((int)m.MissionID, (int)m.State, (int)m.Num))];

    void Ask(int mission, uint operation)
    {
        var request = new CG_Misssion_Update();
        request.SetMissionID((uint)mission);
        request.SetWID(-1);
        request.SetType(operation);
        ada.Send(request, MessageID.PACKET_CG_MISSSION_UPDATE);
        arena.Pass(1);
    }

    void Strike(int times = 1)
    {
        // Counts the kill directly for the player who entered first, without a fight. The notice
        // needs another tick, so callers advance the arena before they read it.
        for (; times > 0; times--)
            arena.Server.Players[0].CountFallen(Monster);
    }

    /// <summary>Advances the time by a minute. Silent clients would be disconnected, so this one keeps reporting its position.</summary>
    void PassMinute()
    {
        // Three rounds of 21 seconds at 25 ticks each make 63 seconds, just over the minute.
        for (var i = 0; i < 3; i++)
        {
            arena.Pass(21 * 25);
            ada.Walk(50, 50, stands: true);
        }
    }

    void Begin()
    {
        // The first request opens the conversation and the second completes the mission, which
        // pays 10 money. Later totals include that sum. Both routes are then emptied, so that
        // tests see only their own notices.
        Ask(Talk, Abandon);
        Ask(Talk, TurnIn);
        Heard();
        Heard(0xFC);
    }

    [Fact]
    public void A_talk_mission_unlocks_the_bag_and_pays_once()
    {
        // Talk has started by itself on entering. Such automatic starts are announced on route
        // 0xFC, and answers to most requests on the default one.
        Assert.Equal([(Talk, 2, 0)], Heard(0xFC));
        Ask(Talk, TurnIn);
        // Completing the mission before the conversation has no effect, so it is still open.
        Assert.Contains(Talk, Book.Own.Keys);
        Ask(Talk, Abandon); // In a talk mission, this request starts the conversation instead of abandoning the mission.
        Ask(Talk, TurnIn);
        Ask(Talk, TurnIn);
        Assert.Equal([(Talk, 4, 0)], Heard());
        Assert.Equal((10, 30, 3), (Hero.Goods.Money, Hero.Experience, Hero.Goods.Count(1)));
        Assert.Contains(ada.Take<GC_CharFlagChange_Big>(MessageID.PACKET_GC_CHARFLAGCHANGE_BIG), static change => change.nFlagArrayList.Contains(Bag));
    }

    [Fact]
    public void Kills_count_towards_a_mission_even_after_a_restart()
    {
        Begin();
        Ask(Kill, Accept);
        Strike();
        arena.Pass(1);
        // Daily counts the same monster, so its notices have to be filtered out here and below.
        Assert.Equal([(Kill, 2, 0), (Kill, 2, 1)], Heard().Where(static m => m.Id == Kill));
        arena.Server.Stop();

        arena = Open();
        ada = arena.Enter("ada");
        Assert.Equal([(Kill, 2, 1)], Heard().Where(static m => m.Id == Kill));
        Ask(Kill, TurnIn);
        // One kill was missing, so the request before this was refused. Of the five kills, one
        // counts: the count stops at the target of 2, with a single notice.
        Strike(5);
        arena.Pass(1);
        Assert.Equal([(Kill, 3, 2)], Heard().Where(static m => m.Id == Kill));
        Ask(Kill, TurnIn);
        // 10 from Talk and 100 from Kill, so the early request has paid nothing.
        Assert.Equal(110, Hero.Goods.Money);
        Assert.Contains(Kill, Book.Done);
    }

    /// <summary>
    /// The request comes too early in the story, at too low a level or from too far away, the mission or the request type is unknown, or the mission
    /// has not been accepted.
    /// </summary>
    [Theory]
    [InlineData(Kill, Accept, false, 50)]
    [InlineData(Gather, Accept, true, 50)]
    [InlineData(77, Accept, true, 50)]
    [InlineData(Kill, Accept, true, 80)]
    [InlineData(Kill, TurnIn, true, 50)]
    [InlineData(Explore, Explored, true, 20)]
    [InlineData(Escort, Arrived, true, 20)]
    [InlineData(Kill, 99u, true, 50)]
    public void Invalid_mission_requests_change_nothing(int mission, uint operation, bool hasBegun, float x)
    {
        if (hasBegun)
            Begin();
        var (own, done, money) = (Book.Own.Count, Book.Done.Count, Hero.Goods.Money);
        // At (50, 50), the giver is 3 away, and at (80, 80) about 40. The point (20, 20) is the
        // very destination of Explore and Escort, so these two can fail only because they were not
        // accepted.
        Arena.Put(arena.FighterOf("ada"), x, x);
        Ask(mission, operation);
        Assert.Equal((own, done, money), (Book.Own.Count, Book.Done.Count, Hero.Goods.Money));
        Assert.Empty(Heard());
    }

    [Fact]
    public void Players_have_to_reach_the_destination_of_a_mission()
    {
        Begin();
        Ask(Explore, Accept);
        Ask(Escort, Accept);
        // Escort goes straight to state 3 on acceptance, while Explore waits in state 2 for the
        // destination to be reached.
        Assert.Equal([(Explore, 2, 0), (Escort, 3, 0)], Heard());
        Ask(Explore, Explored);
        Ask(Escort, Arrived);
        Assert.Empty(Heard());
        // One unit from the destination, within its radius of 3. Before, Ada was about 42 away.
        Arena.Put(arena.FighterOf("ada"), 21, 20);
        Ask(Explore, Explored);
        Ask(Escort, Arrived);
        // Explore can now be completed at the giver, but Escort is finished on arrival and needs
        // no further request.
        Assert.Equal([(Explore, 3, 1), (Escort, 4, 0)], Heard());
        Ask(Explore, TurnIn); // The villager is too far away.
        // 10 from Talk and 100 from Escort. Payment for Explore would make it 210.
        Assert.Equal(110, Hero.Goods.Money);
    }

    [Fact]
    public void A_kill_counts_for_everyone_who_took_part()
    {
        GameClient[] both = [ada, arena.Enter("bea")];
        foreach (var client in both)
        {
            // Begin and Ask act for the client in this field, so it is switched to let Bea accept
            // the mission too.
            ada = client;
            Begin();
            Ask(Kill, Accept);
        }
        foreach (var player in arena.Server.Players)
            Arena.Put(player.Figure!.Fighter!, 90, 88.8f);
        for (var i = 0; arena.Monster is { } foe && i < 200; i++)
        {
            // Holds the monster in place, within reach of both players, who take turns so that
            // both have hit it before it falls. The limit of 200 rounds ends the test even if it
            // survives.
            foe.Figure.X = foe.Figure.Z = 90;
            Arena.Use(both[i % 2], 1);
            arena.Pass(25);
        }
        Assert.All(arena.Server.Players, static player => Assert.Equal(1, player.Character!.Missions!.Own[Kill].Count));
    }

    [Fact]
    public void An_abandoned_mission_can_be_accepted_again()
    {
        Begin();
        Ask(Kill, Accept);
        Strike();
        Ask(Kill, Abandon);
        Assert.Equal([(Kill, 1, 0)], Heard(0xFC));
        Ask(Kill, Accept);
        // The kill made before abandoning is lost, and counting starts again.
        Assert.Equal(0, Book.Own[Kill].Count);
    }

    [Fact]
    public void A_daily_mission_starts_once_a_day()
    {
        // Does the work of Begin by hand, because Begin would also discard the notice that Daily
        // has started.
        Ask(Talk, Abandon);
        Heard(0xFC);
        Ask(Talk, TurnIn);
        Assert.Equal([(Daily, 2, 0)], Heard(0xFC));
        Strike();
        Ask(Daily, TurnIn);
        PassMinute();
        Assert.Empty(Heard(0xFC));
        // Moves the recorded day back by one, as if the mission had last been done yesterday. The
        // next minute then starts it again, which the minute before did not.
        Book.Days[Daily]--;
        PassMinute();
        Assert.Equal([(Daily, 2, 0)], Heard(0xFC));
    }

    [Fact]
    public void Everything_is_unlocked_for_characters_created_before_missions_existed()
    {
        // The store has to be closed before the same file is opened again below.
        using (var accounts = new AccountStore(folder + "/old.db"))
        {
            accounts.AddHero("bea", "secret", 1, 50, 50);
            accounts.Save();
        }
        using var later = new AccountStore(folder + "/old.db");
        var hero = later.Find("bea")!.Characters[0];
        // A missing book has to stay missing after loading, since it marks the character as older
        // than the missions. An empty book would lock everything.
        Assert.Null(hero.Missions);
        Assert.True(arena.Server.Content!.Missions.IsOpen(Bag, hero.Missions));
        Assert.True(arena.Server.Content.Missions.IsOpen(Bag, new MissionBook { HadAll = true }));
        // Ada has a book and has not finished Talk, so the bag stays locked for her. Without this
        // contrast, a check that always says yes would pass.
        Assert.False(arena.Server.Content.Missions.IsOpen(Bag, Book));
    }
}
