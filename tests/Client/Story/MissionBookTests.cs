/*
 * Drives the client's mission manager through server messages and direct calls, against small
 * mission tables that the constructor writes. Receive hands a message straight to its handler,
 * Book shows the state that results, and Requests takes the messages the client sent in return.
 * The constructor replaces the tables before it resets the table manager, and it leaves the player
 * at level 5, which the level limits in the tables refer to.
 */
using Games.Mission;
using SPacket.SocketInstance;
using static Games.Mission.MissionState;

public sealed class MissionBookTests : IDisposable
{
    /// <summary>
    /// These are row IDs in both mission tables, except Nobody, which stands for a villager that no
    /// test creates.
    /// </summary>
    const int Talk = 1, Kill = 2, Side = 3, Place = 4, Lonely = 5, Late = 2000, Nobody = 99;

    readonly MovementWorld world = new();

    public MissionBookTests()
    {
        // With two dollar signs, {{id}} is filled in here, while {0} and {1} reach the table as
        // literal placeholders. The optional part must begin with a comma, as it continues the
        // object.
        string Texts(int id, int kind, string more = "") =>
            $$"""{ "Id": {{id}}, "MissionType": {{kind}}, "MissionName": "{0}No. {{id}}{1}", "FollowText": "{0}{1} done", "IsAcceptAutoFindPath": true{{more}} }""";
        world.Game.Tables["MissionBaseNew"] = $$"""
            [{ "Id": {{Talk}}, "Type": 1, "MinLv": 1, "TarCount": 1 }, { "Id": {{Kill}}, "Type": 1, "MinLv": 5, "TarCount": 3, "GroupID": 9 },
             { "Id": {{Side}}, "Type": 3, "MinLv": 1, "MaxLv": 5, "TarCount": 3 }, { "Id": {{Place}}, "Type": 3, "MinLv": 8, "TarCount": 1 },
             { "Id": {{Lonely}}, "Type": 2, "MinLv": 1, "TarType": 1 }, { "Id": {{Late}}, "Type": 1 }]
            """;
        world.Game.Tables["MissionDictionary"] = "[" + string.Join(", ", Texts(Talk, 1), Texts(Kill, 2), Texts(Side, 3), Texts(Place, 5),
            Texts(Lonely, 1, $$""", "CompleteNpcDataID": {{Nobody}}"""), Texts(Late, 2)) + "]";
        GCGame.Table.TableManager.Reset();
        world.Player.chaLevel = 5;
    }

    public void Dispose() => world.Dispose();

    static MissionManager Book => GameManager.gameManager.MissionManager;
    List<(int, uint)> Requests => [.. world.Take<CG_Misssion_Update>(MessageID.PACKET_CG_MISSSION_UPDATE).Select(static request => ((int)request.MissionID, request.Type))];

    static void Receive(int mission, uint state, uint num = 0) =>
        new GC_MISSION_UPDATEHandler().Execute(new GC_Mission_Update { MissionID = (uint)mission, State = state, Num = num });

    [Fact]
    public void The_server_updates_a_mission_from_start_to_end()
    {
        Receive(Kill, 2, 1);
        Assert.Equal(((byte)Mission_Accepted, 1), (Book.GetMissionState(Kill), Book.GetMissionParam(Kill, 0)));
        Assert.False(Book.CompleteMission(Kill));
        Receive(Kill, 2, 2);
        Assert.Equal(2, Book.GetMissionParam(Kill, 0));
        Receive(Kill, 3, 3);
        // Discards what was sent so far, so that the comparison below sees just the request made
        // by CompleteMission.
        _ = Requests;
        Assert.True(Book.CompleteMission(Kill));
        Assert.Equal([(Kill, 1u)], Requests);
        // State 4 takes the mission out of the book and records it as done, which also rules out
        // accepting it again.
        Receive(Kill, 4);
        Assert.False(Book.IsHaveMission(Kill));
        Assert.True(Book.IsMissionHaveDone(Kill));
        Assert.False(Book.CanAcceptMission(Kill));
        // A guide starts at this point, so the player must not run off to the next mission.
        Assert.False(Book.bCanAutoDoNextMission);
        // None of these states puts a mission into the book. Kill has already left it, so the book
        // must be empty.
        foreach (var state in (uint[])[0, 1, 5]) Receive(Side, state);
        Assert.Empty(Book.GetAllMissionID());
    }

    [Theory]
    [InlineData(Side, 5, true)]
    [InlineData(Side, 6, false)]
    [InlineData(Kill, 4, false)]
    [InlineData(Kill, 5, true)]
    [InlineData(Late, 9, true)]
    [InlineData(77, 9, false)]
    public void The_level_decides_which_missions_can_be_accepted(int mission, int level, bool isAllowed)
    {
        // Both limits are inclusive: Side (1 to 5) is open at 5 and closed at 6, and Kill (from 5)
        // is closed at 4 and open at 5. Late names no limits, and 77 has no row.
        world.Player.chaLevel = level;
        Assert.Equal(isAllowed, Book.CanAcceptMission(mission));
        // Ten entries fill the book, so even the missions allowed above are refused. Entries
        // without a table row count too.
        for (var i = 100; i < 110; i++) Book.AddMission(i, 0);
        Assert.False(Book.CanAcceptMission(mission));
    }

    [Fact]
    public void Main_missions_are_listed_first_with_the_highest_level_on_top()
    {
        foreach (var mission in (int[])[Side, Talk, Place, Kill]) Book.AddMission(mission, 0);
        // Type 1 comes before type 3, and MinLv falls within each type: 5 and 1, then 8 and 1.
        // Place therefore stays below Talk despite its higher level.
        Assert.Equal([Kill, Talk, Place, Side], GameManager.gameManager.PlayerDataPool.MissionListSortList);
    }

    [Fact]
    public void Missions_with_high_IDs_are_removed_too()
    {
        Receive(Late, 2);
        Receive(Late, 4);
        Assert.False(Book.IsHaveMission(Late));
        // Unlike Kill, which gets the same state 4, a mission with ID 2000 is removed without
        // being recorded as done.
        Assert.False(Book.IsMissionHaveDone(Late));
    }

    [Fact]
    public void A_mission_is_turned_in_from_anywhere_if_its_villager_does_not_exist()
    {
        Receive(Lonely, 3);
        // Empties the queue, so that the request below can only come from MissionPathFinder.
        world.Take<CG_Misssion_Update>(MessageID.PACKET_CG_MISSSION_UPDATE);
        Book.MissionPathFinder(Lonely, true);
        Assert.Equal([(Lonely, 1u)], Requests);
    }

    [Fact]
    public void The_next_character_starts_without_missions()
    {
        Receive(Talk, 2);
        Receive(Kill, 4);
        GameManager.gameManager.CleanUp();
        Assert.Empty(Book.GetAllMissionID());
        Assert.False(Book.IsMissionHaveDone(Kill));
    }
}
