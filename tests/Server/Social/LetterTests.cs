/*
 * Plays a mail client against a running server to check that the money and items in letters are
 * handed out once and survive a restart. The server hands a welcome letter to the new player Ada,
 * and both tests start from it. Ask sends a request, advances the server so that it gets handled,
 * and returns the letters sent back. News removes what it reads, so a test has to read old
 * messages before it can check the reply to a later request.
 */
using Server.Items;
using Server.Tests.Combat;
using Server.Tests.Items;
using Server.World;
using Operation = CG_Mail.CG_Mail_Operate_type;

namespace Server.Tests;

public sealed class LetterTests : IDisposable
{
    /// <summary>
    /// Removed is the Type in the reply to a deletion. A letter arrives with Type 1 and has Type 2
    /// once it has been emptied.
    /// </summary>
    const int Shell = 1, Removed = 4;

    readonly string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    readonly Arena arena;
    readonly GameClient ada;

    public LetterTests()
    {
        arena = NewArena();
        ada = arena.Enter("ada");
    }

    Arena NewArena() => new()
    {
        ["ItemBase"] = """[{"Id": 1, "StackNum": 1}]""", DataFile = file,
        Welcome = new LetterPlan("Welcome", "Take it", 50, [new PrizePlan(Shell, 2)]), LeftBehind = new LetterPlan("Left behind", "", 0, []),
    };

    public void Dispose()
    {
        // The server uses the file, so it stops first. The restart test has stopped this server
        // already, so Stop has to allow a second call.
        arena.Server.Stop();
        File.Delete(file);
    }

    Goods Goods => arena.Server.GoodsOf("ada");

    List<GC_Mail> News() => ada.Take<GC_Mail>(MessageID.PACKET_GC_MAIL);

    List<GC_Mail> Ask(Operation operation, params SMailIDPB[] letters)
    {
        var request = new CG_Mail { Type = (int)operation };
        foreach (var id in letters)
            request.AddMailID(new SMailIDPB { ServerID = id.ServerID, Createtime = id.Createtime, Sequence = id.Sequence });
        ada.Send(request, MessageID.PACKET_CG_MAIL);
        arena.Server.Step(0.1);
        return News();
    }

    [Fact]
    public void Attachments_can_be_taken_once_and_a_letter_deleted_afterwards()
    {
        var welcome = News().Single();
        Assert.Equal((1, 50, Shell, 2, 0), (welcome.Type, welcome.Money, welcome.ItemID1, welcome.ItemNum1, welcome.ItemID2));
        // A letter that still holds attachments is not deleted, and no reply comes. A request
        // without letter IDs does nothing either.
        Assert.Empty(Ask(Operation.Delete, welcome.MailID));
        Assert.Empty(Ask(Operation.GetAttachment));
        Assert.Equal((0, 0), (Goods.Money, Goods.Count(Shell)));

        // The same ID twice in one request gives one reply and one payment: 50 money and 2 shells,
        // not 100 and 4.
        var empty = Ask(Operation.GetAttachment, welcome.MailID, welcome.MailID).Single();
        Assert.Equal((2, 0, 0), (empty.Type, empty.Money, empty.ItemID1));
        Assert.Equal((50, 2), (Goods.Money, Goods.Count(Shell)));
        Assert.Equal(Removed, Ask(Operation.Delete, welcome.MailID).Single().Type);
        Assert.Empty(Ask(Operation.GetAttachment, welcome.MailID, new SMailIDPB { ServerID = 9, Createtime = 9, Sequence = 9 }));
        Assert.Equal((50, 2), (Goods.Money, Goods.Count(Shell)));

        ada.Library.ReleaseNetWork();
        arena.Server.Step(0.1);
        new GameClient(arena.Server).Enter(arena.Server, "ada");
        Assert.Empty(arena.Server.Accounts.Find("ada")!.Characters[0].Letters);
    }

    [Fact]
    public void Items_that_do_not_fit_in_the_bag_arrive_by_mail_and_are_kept_after_a_restart()
    {
        var welcome = News().Single();
        // Shells do not stack (StackNum is 1), so this leaves exactly one free slot for the two
        // shells in the letter.
        for (var i = 0; i < Storage.Bag.Size - 1; i++)
            arena.Server.Give("ada", Shell);
        // One item fits in the bag, and the other stays in the letter.
        Assert.Equal(1, Ask(Operation.GetAttachment, welcome.MailID).Single().ItemNum1);
        arena.Server.Players[0].Win(Shell, 3);
        arena.Server.Step(11);
        var left = News().Single();
        Assert.Equal((1, Shell, 3), (left.Type, left.ItemID1, left.ItemNum1));

        // Both servers use the same file, so the first has to stop before the second opens it.
        arena.Server.Stop();
        var again = NewArena();
        again.Enter("ada");
        var letters = again.Server.Accounts.Find("ada")!.Characters[0].Letters;
        Assert.Equal([1, 3], letters.Select(static letter => letter.Things.Single().Count));
        again.Server.Stop();
    }
}
