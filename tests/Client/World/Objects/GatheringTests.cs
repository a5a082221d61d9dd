/*
 * Checks which plants a player may gather and where a gathering mission sends the player. Each
 * test starts with a fresh village whose tables describe two kinds of plant and one mission, and
 * then places plants through the object manager. Small Lua functions stand in for the game's
 * scripts, and their globals record what was asked or shown. The path tests mark plants as mission
 * objects, report the mission's progress through its message handler, start the path finder and
 * read the destination from AutoSearchManager. The player must exist first, so the constructor
 * creates it after the field initializer has opened the world.
 */
using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for plants and other objects that players gather.</summary>
public sealed class GatheringTests : IDisposable
{
    /// <summary>
    /// Kind 1 needs level 30, names a mission and has a limit flag; kind 2 has none of these.
    /// Mission 3 wants three items. Its giver is at (44, 45) and its fallback target at (52, 50),
    /// so the destination shows which rule chose it. Both characters use data ID 2, the same number
    /// as plant kind 2.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null,
        ("CollectAttr", """[{ "Id": 1, "Name": "Herb", "ModelId": 1, "CollectLevel": 30, "MissionID": [4], "CollectLimitFlag": 7 }, { "Id": 2, "ModelId": 1 }]"""),
        ("MissionBaseNew", """[{ "Id": 3, "Type": 3, "TarCount": 3 }]"""),
        ("MissionDictionary", """[{ "Id": 3, "MissionType": 3, "IsAcceptAutoFindPath": true, "TargetNpcSceneID": 101, "TargetNpcPosX": 52, "TargetNpcPosZ": 50, "TargetNpcDataID": 2, "AccepteNpcSceneID": 101, "AccepteNpcPosX": 44, "AccepteNpcPosZ": 45, "AcceptNpcDataID": 2 }]"""),
        ("StrDictionary", """[{ "Id": 12993, "StrDictionary": "Come back at level {0}" }]""")).Open();

    public GatheringTests() => VillageWorld.CreateSelf();

    public void Dispose() => world.Dispose();

    static ClientCollectObj Create(int id, int kind, float x = 40f)
    {
        ObjManager.Instance.CreateCollectObj(new Collect_Init_Data { m_ObjID = id, m_AttrID = kind, m_fX = x, m_fZ = 40f });
        return ObjManager.Instance.GetObj<ClientCollectObj>(id)!;
    }

    [Fact]
    public void Objects_can_only_be_gathered_for_a_mission_and_at_the_required_level()
    {
        LuaManager.GetInstance().DoString("UICenterNoticeLogic = { AddStrNotice = function(self, text) seen = text end }");
        var herb = Create(70, 1);
        // The herb is refused here because it is not yet marked as a mission object.
        Assert.False(herb.CanInteract(true));
        herb.IsMissionCollectObj = true;
        ClientCI.GetClientCI()!.SetAtb((int)CharAtb.ChgAtb_Level, 29, 0);
        // The argument decides whether the player is told the reason. With false the level check
        // still refuses, but "seen" stays nil.
        Assert.False(herb.CanInteract(false));
        Assert.Null(LuaManager.GetInstance().DoString<string>("return seen"));
        Assert.False(herb.CanInteract(true));
        Assert.Equal("Come back at level 30", LuaManager.GetInstance().DoString<string>("return seen"));
        ClientCI.GetClientCI()!.SetAtb((int)CharAtb.ChgAtb_Level, 30, 0);
        Assert.True(herb.CanInteract(true));
        // Level 30 is just enough, so this refusal can only come from the escort flag.
        VillageWorld.Self.EnableFlag(RoleFlagType.ESCORT, true);
        Assert.False(herb.CanInteract(true));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("return 'yes'", false)]
    [InlineData("return 1", true)]
    public void Objects_are_not_needed_unless_a_script_says_so(string answer, bool isNeeded)
    {
        // An empty answer makes the function return nothing. That and a string both count as "not
        // needed"; the number 1 counts as "needed".
        LuaManager.GetInstance().DoString($"MissionManager = {{ CheckCollectMission = function() {answer} end }}");
        Assert.Equal(isNeeded, Create(70, 1).CheckMission());
    }

    [Theory]
    [InlineData(true, 40f, 40f)]
    [InlineData(false, 52f, 50f)]
    public void A_mission_leads_to_the_remaining_herbs(bool isNeeded, float x, float z)
    {
        // A marked plant at (40, 40) is preferred. Without one, the path falls back to the target
        // position in the mission table.
        Create(70, 2).IsMissionCollectObj = isNeeded;
        new GC_MISSION_UPDATEHandler().Execute(new GC_Mission_Update { MissionID = 3, State = 2, Num = 1 });
        GameManager.gameManager.MissionManager.MissionPathFinder(3, true);
        AssertLeadsBeside(x, z);
    }

    /// <summary>The player is at x = 50. The other player is in the same place or at one of the plants, and may already be gathering.</summary>
    [Theory]
    [InlineData(10, 50f, 46f)]
    [InlineData(8, 50f, 42f)]
    [InlineData(10, 46f, 42f)]
    [InlineData(8, 42f, 46f)]
    [InlineData(8, 50f, 46f, 112)]
    public void Players_gather_different_herbs(int friend, float place, float goal, int work = 0)
    {
        // With both players in the same place, the lower ID gets the nearer herb. Against friend
        // 10 the player, as 9, goes to 46; against friend 8 it goes to 42.
        VillageWorld.Self.objID = 9;
        var other = VillageWorld.Create(friend, 1001, place, place == 50f ? 50f : 40f, role: 1);
        // In the last case 112 is 70 + 42, the plant at x = 42. The friend is already busy there,
        // so the player gets 46 although the friend has the lower ID.
        if (work > 0) other.castManager!.StartCast(3, 2f, false, 0f, work);
        foreach (var x in (float[])[46f, 42f]) Create(70 + (int)x, 2, x).IsMissionCollectObj = true;
        new GC_MISSION_UPDATEHandler().Execute(new GC_Mission_Update { MissionID = 3, State = 2, Num = 1 });
        GameManager.gameManager.MissionManager.MissionPathFinder(3, true);
        Assert.Equal(70 + (int)goal, AutoSearchManager.instance!.targetObjID);
        AssertLeadsBeside(goal, 40f);

        // The other player may start to gather the herb before the player arrives.
        other.castManager!.EndCast();
        other.castManager.StartCast(3, 2f, false, 0f, 70 + (int)goal);
        // The arrival handler is called directly, without running there. It must notice that the
        // goal is taken and choose the other herb: 46 + 42 - goal turns 46 into 42 and 42 into 46.
        GameManager.gameManager.MissionManager.FinishSearchHandler(ObjManager.Instance.GetObj<ClientCollectObj>(70 + (int)goal), 3, null);
        AssertLeadsBeside(46f + 42f - goal, 40f);
    }

    /// <summary>The ID of a plant can be the same as that of the mission giver.</summary>
    [Fact]
    public void A_mission_that_is_not_accepted_yet_leads_to_its_giver()
    {
        // No progress message is sent here, so the mission is not accepted. The marked plant
        // shares data ID 2 with the giver, so the search must also compare the object type.
        Create(70, 2).IsMissionCollectObj = true;
        GameManager.gameManager.MissionManager.MissionPathFinder(3, true);
        Assert.Equal(ObjType.OBJTYPE_CHA, AutoSearchManager.instance!.targetObjType);
        AssertLeadsBeside(44f, 45f);
    }

    /// <summary>Checks that the run ends beside the given place. Each player reaches it from a different side.</summary>
    static void AssertLeadsBeside(float x, float z) =>
        Assert.InRange(GlobalFunction.GetDistance2D(AutoSearchManager.instance!.targetPos, new Vector3(x, 0f, z)), 0.5f, 1.6f);

    [Fact]
    public void Scripts_are_called_once_per_frame_and_type_of_object()
    {
        // The script returns the kind it is given, so kind 1 yields 1, which means "needed", while
        // "asked" counts the calls.
        LuaManager.GetInstance().DoString("asked = 0  MissionManager = { CheckCollectMission = function(kind) asked = asked + 1 return kind end }");
        ClientCollectObj one = Create(70, 1), other = Create(71, 1), free = Create(72, 2);
        // Two plants of kind 1 share one call. Kind 2 lists no mission and is needed without
        // asking the script, so the count stays at 1.
        Assert.Equal((true, true, true), (one.CheckMission(), other.CheckMission(), free.CheckMission()));
        Assert.Equal(1, LuaManager.GetInstance().DoString<int>("return asked"));
        // The stored answer is valid for one frame only, so the next check after a step asks
        // again.
        world.Game.Step();
        one.CheckMission();
        Assert.Equal(2, LuaManager.GetInstance().DoString<int>("return asked"));
        Assert.Equal((true, false), (one.IsCollectLimit(), free.IsCollectLimit()));
    }
}
