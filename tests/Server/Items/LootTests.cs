/*
 * Tests who gets the loot of a monster and that it survives whatever the player or server does
 * next. FellMonster lets Ada kill the monster with one hit and returns the item shown to her. Loot
 * that she does not pick up is given to her after a while, and until it is in the bag it is kept
 * in the Owed list of her goods. The tests therefore look at both the item count and that list.
 */
using GCGame.Table;
using Server.Items;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests.Items;

public sealed class LootTests : IDisposable
{
    const int Shell = 1;

    readonly string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    readonly Arena arena;
    readonly GameClient ada, bea;

    public LootTests()
    {
        arena = NewArena();
        (ada, bea) = (arena.Enter("ada"), arena.Enter("bea"));
    }

    /// <summary>
    /// Arenas made here share one data file, so a second one continues with what the first has
    /// saved. Item 999 is not in ItemBase and must not drop, which Single in FellMonster confirms.
    /// </summary>
    Arena NewArena() => new(new WandererPlan(201, 55, 50, 0))
    {
        ["ItemBase"] = """[{"Id": 1, "StackNum": 20}]""", Loot = [new LootPlan(201, Shell, 1), new LootPlan(201, 999, 1)], DataFile = file,
    };

    public void Dispose() => File.Delete(file);

    static Goods GoodsOf(GameServer server, string name) => server.Accounts.Find(name)!.Characters[0].Goods;
    int Shells(string name) => GoodsOf(arena.Server, name).Count(Shell);

    /// <summary>Makes Ada kill the monster, and returns the item that it drops.</summary>
    GC_Create_Item FellMonster()
    {
        // Gives the monster time to appear, also when it has been killed before.
        arena.Pass(30);
        var monster = arena.Monster!;
        // With a health of 1, Ada's single hit is enough.
        monster.Atbs[Rules.Atb.Health] = 1;
        Arena.Put(arena.FighterOf("ada"), monster.Figure.X, monster.Figure.Z - 1);
        Arena.Use(ada, 1);
        arena.Pass(11);
        return ada.Take<GC_Create_Item>(MessageID.PACKET_GC_CREATE_ITEM).Single();
    }

    static void PickUp(GameClient who, int id, long count = 1)
    {
        var request = new CG_PickUpItem();
        request.SetWID(id);
        request.SetModelID(Shell);
        request.SetNum(count);
        who.Send(request, MessageID.PACKET_CG_PICKUPITEM);
    }

    [Fact]
    public void Only_the_player_who_killed_a_monster_gets_and_sees_its_loot()
    {
        var thing = FellMonster();
        Assert.Equal((Shell, 1), (thing.NModelID, thing.NNum));
        Assert.Empty(bea.Take<GC_Create_Item>(MessageID.PACKET_GC_CREATE_ITEM));

        PickUp(bea, thing.NID);
        // Ada asks for an item that does not exist, and Bea for one that is not hers.
        PickUp(ada, thing.NID + 1000);
        arena.Pass(1);
        Assert.Equal((0, 0), (Shells("ada"), Shells("bea")));

        // The count comes from the client and must not matter: neither -1 nor 50 may change that
        // Ada gets one shell.
        PickUp(ada, thing.NID, count: -1);
        PickUp(ada, thing.NID, count: 50);
        // Long enough for loot to be given automatically as well, so a second shell would be
        // noticed.
        arena.Pass(300);
        Assert.Equal((1, 0), (Shells("ada"), Shells("bea")));
        Assert.Equal(1u, ada.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED).Single().BNewNum);
    }

    /// <summary>Bea has also hit the monster, and then leaves. She may come back before it dies.</summary>
    [Theory]
    [InlineData("leaves", 0)]
    [InlineData("comes back", 1)]
    [InlineData("comes back too late", 0)]
    [InlineData("comes back as somebody else", 0)]
    public void Everyone_who_took_part_gets_loot_if_they_are_still_there(string what, int shells)
    {
        arena.Pass(30);
        Arena.Put(arena.FighterOf("bea"), arena.Monster!.Figure.X, arena.Monster.Figure.Z - 1);
        Arena.Use(bea, 1);
        arena.Pass(11);
        bea.Library.LeaveGame();
        arena.Pass(1);
        // The other two cases need nothing here: Bea stays away, or returns only after the
        // monster's death.
        switch (what)
        {
            case "comes back":
                new GameClient(arena.Server).Enter(arena.Server, "bea");
                break;
            case "comes back as somebody else":
                bea.Library.CreateReq(1, 1, 2, "eve"u8.ToArray(), 3);
                bea.Library.SelectReq(1);
                bea.Library.EnterGame();
                bea.Library.SendCmd([11, 23, 0], 3);
                arena.Pass(1);
                Assert.Equal("eve", arena.FighterOf("bea").Figure.Name);
                break;
        }
        FellMonster();
        if (what == "comes back too late")
            new GameClient(arena.Server).Enter(arena.Server, "bea");
        arena.Pass(300);
        // Counts the shells of all of Bea's characters, so a shell given to Eve by mistake would
        // be found.
        Assert.Equal((1, shells), (Shells("ada"), arena.Server.Accounts.Find("bea")!.Characters.Sum(static hero => hero.Goods.Count(Shell))));
    }

    [Theory]
    [InlineData("waits")]
    [InlineData("leaves")]
    [InlineData("logs in elsewhere")]
    [InlineData("server stops")]
    [InlineData("server crashes")]
    public void Dropped_items_are_never_lost(string what)
    {
        FellMonster();
        var goods = GoodsOf(arena.Server, "ada");
        switch (what)
        {
            case "waits":
                // The shell is given about 250 steps after it drops: not yet after 245, but before
                // 255 have passed.
                arena.Pass(245);
                Assert.Equal(0, Shells("ada"));
                arena.Pass(10);
                break;
            case "leaves":
                ada.Library.LeaveGame();
                arena.Pass(1);
                break;
            case "logs in elsewhere":
                new GameClient(arena.Server).Login("ada");
                arena.Pass(1);
                break;
            case "server stops":
                arena.Server.Stop();
                break;
            case "server crashes":
                // Closes the file without stopping the server, so only what was already saved is
                // left for the next one.
                arena.Server.Accounts.Dispose();
                var next = NewArena();
                // The shell is only owed at this point. Entering the game must turn it into a real
                // item.
                Assert.Equal(0, GoodsOf(next.Server, "ada").Count(Shell));
                new GameClient(next.Server).Enter(next.Server, "ada");
                // The old goods belong to the abandoned server and would not show the change.
                goods = GoodsOf(next.Server, "ada");
                break;
        }
        // An owed item must leave the list when it is given, or it would be given again.
        Assert.Equal((1, 0), (goods.Count(Shell), goods.Owed.Count));
    }

    [Fact]
    public void Items_that_do_not_fit_wait_for_space()
    {
        var goods = GoodsOf(arena.Server, "ada");
        Tab_ItemBase shell = arena.Server.Content!.Items[Shell];
        // Fills each place with a full stack, so not even one more shell fits.
        goods.Add(shell, Storage.Bag.Size * shell.StackNum);
        FellMonster();
        arena.Pass(600);
        Assert.Equal((Storage.Bag.Size * shell.StackNum, 1), (goods.Count(Shell), goods.Owed.Count));
        // The shell waits through many steps, but Ada must be told only once.
        Assert.Equal((int)global::Server.Notice.BagIsFull, ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Single().NNoticeID);
        FellMonster();
        arena.Pass(600);
        // The second shell is added to the waiting entry and does not make a new one.
        Assert.Equal(2, goods.Owed.Single().Count);
        goods.Remove(Shell, 7);
        arena.Pass(300);
        // Removing 7 makes room for the 2 owed shells, so the bag is 5 short of full.
        Assert.Equal((Storage.Bag.Size * shell.StackNum - 5, 0), (goods.Count(Shell), goods.Owed.Count));
    }
}
