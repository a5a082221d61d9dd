/*
 * Tests how a character's goods are stacked, numbered, announced to the client and saved. Some
 * tests use a Goods object alone, and others need an account in the arena or an AccountStore with
 * a temporary file. The arena also supplies the item table, in which herbs form stacks of 10 and
 * each stone needs a place of its own.
 */
using Connection;
using GCGame.Table;
using Server.Accounts;
using Server.Items;
using Server.Tests.Combat;

namespace Server.Tests.Items;

public class GoodsTests
{
    const int Herb = 1, Stone = 2;

    readonly Arena arena = new() { ["ItemBase"] = """[{"Id": 1, "Type": 1601, "StackNum": 10, "Binding": 1}, {"Id": 2, "Type": 1601, "Level": 5}]""" };

    Tab_ItemBase KindOf(int id) => arena.Server.Content!.Items[id];

    [Fact]
    public void Items_of_a_kind_are_stacked_until_the_bag_is_full()
    {
        var goods = new Goods();
        Assert.Equal(0, goods.Add(KindOf(Herb), 7));
        Assert.Equal(0, goods.Add(KindOf(Herb), 15));
        // 7 + 15 = 22 herbs make stacks of 10, 10 and 2. The second call fills up the first stack
        // before it starts new ones.
        Assert.Equal([(1, 10), (2, 10), (3, 2)], goods.Items.Select(static item => ((int)item.Place, item.Count)));
        // The bag has 150 places and herbs use 3 of them, so 147 stones fit and 3 are left over.
        Assert.Equal(3, goods.Add(KindOf(Stone), 150));
        // The bag is full, but the last herb stack still has room for exactly 8.
        Assert.Equal((147, 0), (goods.Count(Stone), goods.Add(KindOf(Herb), 8)));

        // There are 30 herbs now. A request for more than that must fail without removing any.
        Assert.False(goods.Remove(Herb, 31));
        Assert.False(goods.Remove(Herb, -1));
        Assert.True(goods.Remove(Herb, 25));
        Assert.Equal((5, 1), (goods.Count(Herb), goods.Items.Count(static item => item.Kind == Herb)));
        // Removing 25 herbs left one stack of 5 and freed two places, so 3 of the 5 stones do not
        // fit.
        Assert.Equal(3, goods.Add(KindOf(Stone), 5));
        Assert.Equal(goods.Items.Count, goods.Items.DistinctBy(static item => item.Id).Count());
    }

    /// <summary>A client may still try to sell an item that has just been removed. This must not sell a new one instead.</summary>
    [Fact]
    public void Item_IDs_are_reused_as_late_as_possible()
    {
        var goods = new Goods();
        goods.Add(KindOf(Stone), 3);
        goods.LastId = ushort.MaxValue;
        goods.Take(goods.Items[0], 1);
        goods.Add(KindOf(Stone), 1);
        // ID 1 is free here, but the new stone must get 4.
        Assert.Equal([2, 3, 4], goods.Items.Select(static item => (int)item.Id));
        goods.LastId = ushort.MaxValue;
        goods.Add(KindOf(Stone), 1);
        // With LastId at its maximum again, numbering starts over, at 1 and not at 0.
        Assert.Equal(1, goods.Items[^1].Id);
    }

    [Fact]
    public void The_client_receives_each_change_and_all_items_on_the_next_login()
    {
        var ada = arena.Enter("ada");
        var goods = arena.Server.Accounts.Find("ada")!.Characters[0].Goods;
        goods.Add(KindOf(Herb), 3);
        goods.Add(KindOf(Herb), 2);
        goods.Add(KindOf(Stone), 1);
        goods.Remove(Stone, 1);
        arena.Pass(1);
        // The second value is a set of flags: 1 for a new item, 4 for a new count and 2 for an
        // item that is gone. Changes made within one step are sent one by one and not merged.
        Assert.Equal([(1u, 1u, 3u), (1, 4, 5), (2, 1, 1), (2, 2, 0)], Changes(ada));

        ada.Library.LeaveGame();
        arena.Pass(1);
        goods.Add(KindOf(Herb), 1);
        // The herb added while Ada was away is included: 3 + 2 + 1 = 6 arrive as one new item.
        Assert.Equal([(1u, 0x80001u, 6u)], Changes(new GameClient(arena.Server).Enter(arena.Server, "ada")));
    }

    static IEnumerable<(uint, uint, uint)> Changes(GameClient client) =>
        client.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED).Select(static change => (change.WID, change.NChangeDesc, change.BNewNum));

    [Fact]
    public void Items_are_kept_after_a_restart()
    {
        var file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            using var before = new AccountStore(file);
            var goods = before.AddHero("ada", "secret", 1, 0, 0).Goods;
            goods.Add(KindOf(Herb), 12);
            goods.Owed.Add(new Loot { Kind = Stone, Count = 1 });
            Assert.True(before.Save());
            // The file must be released before the next store opens it. The using declaration
            // disposes the store once more at the end, so a second call must do no harm.
            before.Dispose();
            using var next = new AccountStore(file);
            var after = next.Find("ada")!.Characters[0].Goods;
            // 12 herbs take two stacks, so the last ID is 2. It must be saved too, or IDs could be
            // reused early after a restart.
            Assert.Equal((12, 2), (after.Count(Herb), (int)after.LastId));
            Assert.Equal((Stone, 1), after.Owed.Select(static thing => (thing.Kind, thing.Count)).Single());
        }
        finally
        {
            File.Delete(file);
        }
    }
}
