using Games.Mission;
using SPacket.SocketInstance;
using static Games.Mission.MissionState;

public sealed class MissionBookTests : IDisposable
{
    const int Talk = 1, Kill = 2, Side = 3, Place = 4, Lonely = 5, Late = 2000, Nobody = 99;

    readonly MovementWorld world = new();

    public MissionBookTests()
    {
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
    List<(int, uint)> Asked => [.. world.Take<CG_Misssion_Update>(MessageID.PACKET_CG_MISSSION_UPDATE).Select(static wish => ((int)wish.MissionID, wish.Type))];

    static void Tell(int mission, uint state, uint num = 0) =>
        new GC_MISSION_UPDATEHandler().Execute(new GC_Mission_Update { MissionID = (uint)mission, State = state, Num = num });

    [Fact]
    public void The_server_leads_a_mission_from_start_to_end()
    {
        Tell(Kill, 2, 1);
        Assert.Equal(((byte)Mission_Accepted, 1), (Book.GetMissionState(Kill), Book.GetMissionParam(Kill, 0)));
        Assert.False(Book.CompleteMission(Kill));
        Tell(Kill, 2, 2);
        Assert.Equal(2, Book.GetMissionParam(Kill, 0));
        Tell(Kill, 3, 3);
        _ = Asked;
        Assert.True(Book.CompleteMission(Kill));
        Assert.Equal([(Kill, 1u)], Asked);
        Tell(Kill, 4);
        Assert.False(Book.IsHaveMission(Kill));
        Assert.True(Book.IsMissionHaveDone(Kill));
        Assert.False(Book.CanAcceptMission(Kill));
        // A guide starts now, so the player must not run off to the next mission.
        Assert.False(Book.bCanAutoDoNextMission);
        foreach (var state in (uint[])[0, 1, 5]) Tell(Side, state);
        Assert.Empty(Book.GetAllMissionID());
    }

    [Theory]
    [InlineData(Side, 5, true)]
    [InlineData(Side, 6, false)]
    [InlineData(Kill, 4, false)]
    [InlineData(Kill, 5, true)]
    [InlineData(Late, 9, true)]
    [InlineData(77, 9, false)]
    public void Levels_decide_who_may_have_a_mission(int mission, int level, bool may)
    {
        world.Player.chaLevel = level;
        Assert.Equal(may, Book.CanAcceptMission(mission));
        for (var i = 100; i < 110; i++) Book.AddMission(i, 0);
        Assert.False(Book.CanAcceptMission(mission));
    }

    [Fact]
    public void The_story_stands_first_and_the_hardest_of_it()
    {
        foreach (var mission in (int[])[Side, Talk, Place, Kill]) Book.AddMission(mission, 0);
        Assert.Equal([Kill, Talk, Place, Side], GameManager.gameManager.PlayerDataPool.MissionListSortList);
    }

    [Fact]
    public void High_numbers_leave_the_book_too()
    {
        Tell(Late, 2);
        Tell(Late, 4);
        Assert.False(Book.IsHaveMission(Late));
        Assert.False(Book.IsMissionHaveDone(Late));
    }

    [Fact]
    public void A_mission_that_nobody_waits_for_is_handed_in_from_afar()
    {
        Tell(Lonely, 3);
        world.Take<CG_Misssion_Update>(MessageID.PACKET_CG_MISSSION_UPDATE);
        Book.MissionPathFinder(Lonely, true);
        Assert.Equal([(Lonely, 1u)], Asked);
    }

    [Fact]
    public void The_next_character_begins_an_empty_book()
    {
        Tell(Talk, 2);
        Tell(Kill, 4);
        GameManager.gameManager.CleanUp();
        Assert.Empty(Book.GetAllMissionID());
        Assert.False(Book.IsMissionHaveDone(Kill));
    }
}
