/*
 * Tests how players gather crops, from the request to the item in the bag. Gather puts a player
 * beside a crop, sends the request and runs one step, so that requests reach the server in the
 * order of the calls. A cast takes 2 seconds, which is 50 steps, and the tests then run the arena
 * for long enough to see it end or fail. They check the goods on the server as well as the
 * messages that other players see.
 */
using Server.Items;
using Server.Net;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests.Items;

public class GatheringTests
{
    const int Herb = 1, Ore = 2, Leaf = 3;

    /// <summary>
    /// Ore needs level 5, and the mission counts leaves. Kind 999 has no row in CollectAttr, so the
    /// arena must also start with a plan that it cannot use.
    /// </summary>
    readonly Arena arena = new()
    {
        ["ItemBase"] = """[{"Id": 1, "StackNum": 20}, {"Id": 2, "StackNum": 20}]""",
        ["CastType"] = """[{"CastTypeID": 3, "MoveBreak": 1, "HitBreak": 1, "SkillBreak": 1}]""",
        ["CollectAttr"] = """
            [{"Id": 1, "CastTypeID": 3, "CollectTime": 2, "DropItemID": 1}, {"Id": 2, "CastTypeID": 3, "CollectTime": 2, "DropItemID": 2, "CollectLevel": 5},
             {"Id": 3, "CastTypeID": 3, "CollectTime": 2, "DropItemID": 1}]
            """,
        ["MissionBaseNew"] = """[{"Id": 6, "Type": 2, "AutoAccept": 1, "TarCount": 5}]""",
        ["MissionDictionary"] = """[{"Id": 6, "MissionType": 3, "TargetNpcDataID": 3}]""",
        Crops = [new CropPlan(Herb, 55, 50, 3), new CropPlan(Ore, 45, 50, 0), new CropPlan(Leaf, 40, 30, 0), new CropPlan(Leaf, 46, 30, 0), new CropPlan(999, 50, 50, 0)],
    };

    readonly GameClient ada, bea;

    public GatheringTests() => (ada, bea) = (arena.Enter("ada"), arena.Enter("bea"));

    Goods GoodsOf(string name) => arena.Server.Accounts.Find(name)!.Characters[0].Goods;

    /// <summary>
    /// Take removes the messages about other kinds too, so a second call for the same client sees
    /// only crops that have appeared since. Single fails for Leaf, which is planted twice.
    /// </summary>
    static GC_Create_CollectObj Find(GameClient who, int kind) =>
        who.Take<GC_Create_CollectObj>(MessageID.PACKET_GC_CREATE_COLLECTOBJ).Single(thing => thing.NAttrID == kind);

    void Gather(GameClient who, string name, GC_Create_CollectObj thing, bool isNear = true)
    {
        // Positions in messages are in units of 1/10,000. The player stands at a distance of 1
        // from the crop.
        if (isNear)
            Arena.Put(arena.FighterOf(name), thing.FPosX / 10_000f, thing.FPosY / 10_000f - 1);
        var request = new CG_InteractNPC();
        request.SetWID(thing.NID);
        request.SetMsg_Type(1);
        who.Send(request, MessageID.PACKET_CG_INTERACTNPC);
        arena.Pass(1);
    }

    [Fact]
    public void A_herb_can_be_gathered_once_and_grows_back_nearby()
    {
        var herb = Find(ada, Herb);
        Gather(ada, "ada", herb);
        arena.Pass(20);
        // Asking again must not start the cast anew. Only 53 steps pass from the first request to
        // the end of the next wait, which is enough for a cast that began then but not for one
        // that began here.
        Gather(ada, "ada", herb);
        Gather(bea, "bea", herb);
        arena.Pass(30);
        Assert.All(bea.Take<GC_Start_Cast>(MessageID.PACKET_GC_START_CAST), start => Assert.Equal(herb.NID, start.CastTargetID));
        Assert.Equal((1, 0), (GoodsOf("ada").Count(Herb), GoodsOf("bea").Count(Herb)));
        // Bea sees one broken cast and then a completed one. Only Ada has a herb, so the completed
        // cast is hers.
        Assert.Equal([1, 0], bea.Take<GC_End_Cast>(MessageID.PACKET_GC_END_CAST).Select(static end => end.BIsBreak));
        Assert.Contains(bea.Take<GC_Destroy_Obj>(MessageID.PACKET_GC_DESTROY_OBJ), gone => gone.WID == herb.NID);

        // The herb is already gone, so this request must not do anything.
        Gather(bea, "bea", herb);
        arena.Pass(1400);
        // Find has already taken the message about the first herb, so any message here would mean
        // that a new one grew within 56 seconds.
        Assert.Empty(ada.Take<GC_Create_CollectObj>(MessageID.PACKET_GC_CREATE_COLLECTOBJ));
        ada.Walk(50, 50); // Keeps Ada connected. Silent players are disconnected after a minute.
        arena.Pass(120);
        var next = Find(ada, Herb);
        Assert.NotEqual(herb.NID, next.NID);
        double x = next.FPosX / 10_000.0, z = next.FPosY / 10_000.0;
        // The plan allows a distance of 3 from (55, 50). The extra 0.01 is for rounding.
        Assert.InRange(Math.Sqrt((x - 55) * (x - 55) + (z - 50) * (z - 50)), 0, 3.01);
        // Two places in a circle with radius 3 are at most 6 apart, and the new one must be at
        // least 2 away from the old one.
        Assert.InRange(Math.Sqrt(Math.Pow(x - herb.FPosX / 10_000.0, 2) + Math.Pow(z - herb.FPosY / 10_000.0, 2)), 1.99, 6.01);
    }

    /// <summary>When the client receives the mission again, it leads the player to the next herb.</summary>
    [Fact]
    public void Players_who_are_too_late_for_a_herb_receive_their_mission_again()
    {
        GameClient late = arena.Enter("carl"), elsewhere = arena.Enter("dan");
        var leaf = ada.Take<GC_Create_CollectObj>(MessageID.PACKET_GC_CREATE_COLLECTOBJ).First(static thing => thing.NAttrID == Leaf);
        Gather(ada, "ada", leaf);
        Gather(bea, "bea", leaf);
        arena.Pass(50);
        var carl = arena.FighterOf("carl");
        var side = Rules.Sides.Of(carl.Figure.Id, Rules.Sides.AtHand);
        // Carl sends no request. Coming to the place where the leaf was must be enough.
        Arena.Put(carl, leaf.FPosX / 10_000f + side.X, leaf.FPosY / 10_000f + side.Y);
        arena.Pass(50);
        GameClient[] all = [ada, bea, late, elsewhere];
        // Ada's count rises to 1. Bea and Carl are told the unchanged 0, and Dan, who stayed away,
        // is told nothing.
        Assert.Equal(["1", "0", "0", ""], all.Select(static who => string.Join(' ', who.Take<GC_Mission_Update>(MessageID.PACKET_GC_MISSION_UPDATE).Select(static told => told.Num))));
    }

    [Fact]
    public void Gathering_requires_a_level_and_a_short_distance()
    {
        var ore = Find(ada, Ore);
        Gather(ada, "ada", ore);
        // This is longer than a cast, so a request that was wrongly accepted would have given the
        // ore by now.
        arena.Pass(60);
        Assert.Equal(0, GoodsOf("ada").Count(Ore));
        arena.FighterOf("ada").Figure.Level = 5;
        Arena.Put(arena.FighterOf("ada"), 70, 50);
        Gather(ada, "ada", ore, isNear: false);
        arena.Pass(60);
        Assert.Equal(0, GoodsOf("ada").Count(Ore));
        Gather(ada, "ada", ore);
        ada.Walk(arena.FighterOf("ada").Figure.X + 8, 50, type: MoveType.Confirm); // Ada goes on gathering, but is now too far away to complete it.
        arena.Pass(60);
        Assert.Equal(0, GoodsOf("ada").Count(Ore));
        // Success under the right conditions shows that the earlier attempts failed only because
        // of level or distance.
        Gather(ada, "ada", ore);
        arena.Pass(60);
        Assert.Equal(1, GoodsOf("ada").Count(Ore));
    }
}
