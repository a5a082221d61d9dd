/*
 * Passes mail packets to their handler and checks what the mail manager stores and what the client
 * sends back. Receive delivers a letter and returns its key, the test then acts on the letter
 * through Mails, and Sent counts the frames that the action adds to the recording connection. The
 * constructor installs that connection and a Lua notice table before the first packet arrives. No
 * server answers here, so a sent request changes nothing until a test delivers the next packet
 * itself.
 */
using ClientTests.Net;
using Connection;
using Engine;
using Google.Protobuf;
using SPacket.SocketInstance;
using WidgetKit;

public sealed class MailTests : IDisposable
{
    readonly GameFixture game = new();
    readonly RecordedLibrary link = new();

    public MailTests()
    {
        ConnectionLibrary.Current = link;
        LuaManager.GetInstance().DoString("UICenterNoticeLogic = { AddStrNotice = function(_, text) notice = text end }");
    }

    public void Dispose() => game.Dispose();

    static ClientMailManager Mails => ClientMailManager.Instance;

    /// <summary>
    /// Server and creation time are fixed, so the number alone tells letters apart. Receiving a
    /// number again addresses the same letter, and the returned ID equals the key in m_List.
    /// </summary>
    static MailID Receive(int number, int type = 1, int money = 0, int ingots = 0, int item = 0)
    {
        var letter = new GC_Mail
        {
            MailID = new SMailIDPB { ServerID = 1, Createtime = 1000, Sequence = number }, Type = type, Money = money, YuanBao = ingots, ItemID3 = item, ItemNum3 = item,
            StrTitle = ByteString.CopyFrom(ConverUtil.utf8ToGbkString("燈")),
        };
        new GC_MAILHandler().Execute(letter);
        return new MailID(1, 1000, number);
    }

    int Sent(Action act)
    {
        var before = link.Frames.Count;
        act();
        return link.Frames.Count - before;
    }

    [Fact]
    public void Messages_are_added_changed_and_removed()
    {
        // Only two of these three letters are stored. Reading the first is enough to clear the
        // unread state, so the other stored letter does not count as unread.
        var first = Receive(1);
        Receive(2, type: 2);
        Receive(3, type: 5);
        Assert.Equal((2, "燈", true), (Mails.m_List.Count, Mails.m_List[first].title, Mails.IsHavaUnreadMail()));
        // The first reading sends one frame and the second none. The tuple is evaluated from left
        // to right, so the order matters.
        Assert.Equal((1, 0), (Sent(() => Mails.ReadMail(first)), Sent(() => Mails.ReadMail(first))));
        Assert.False(Mails.IsHavaUnreadMail());

        // An open message is updated immediately.
        var window = new SceneObject("letters").Add<MenuMailLogic>();
        (window.money, window.MailItemListGrid) = (new SceneObject("money").Add<Label>(), new SceneObject("things").Add<GridLayout>());
        Mails.curread = first;
        Receive(1, money: 7);
        Assert.Equal(("7", false), (window.money.Text, window.MailItemListGrid.Object.Active));

        // Type 4 removes the letter. Repeating it, or sending a packet without an ID, must leave
        // the other letter alone.
        Receive(1, type: 4);
        Receive(1, type: 4);
        new GC_MAILHandler().Execute(new GC_Mail { Type = 1 });
        Assert.Single(Mails.m_List);
    }

    /// <summary>When the attachments of a message have been taken, the server sends the message again, which clears its selection.</summary>
    [Fact]
    public void One_click_selects_all_messages_even_if_some_have_changed()
    {
        Receive(1);
        Receive(2, money: 5);
        var window = new SceneObject("letters").Add<MenuMailLogic>();
        var forMarked = new SceneObject("delete").Add<Button>();
        window.ForMarked = [forMarked];
        window.OnClickMultiChoose();
        Assert.True(forMarked.Enabled);
        Receive(2);
        // Now letter 1 is selected and letter 2 is not. The click has to select both, not toggle
        // each; only a click with everything selected clears the selection.
        window.OnClickMultiChoose();
        Assert.All(Mails.m_List.Values, static mail => Assert.True(mail.bChoose));
        window.OnClickMultiChoose();
        Assert.All(Mails.m_List.Values, static mail => Assert.False(mail.bChoose));
        Assert.False(forMarked.Enabled);
    }

    /// <summary>A message cannot be deleted until its attachments have been taken.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 1)]
    [InlineData(5, 0, 0, 1, 0)]
    [InlineData(0, 5, 0, 1, 0)]
    [InlineData(0, 0, 5, 1, 0)]
    public void Only_a_message_without_attachments_can_be_deleted(int money, int ingots, int item, int taken, int deleted)
    {
        var letter = Receive(1, 1, money, ingots, item);
        Mails.curread = letter;
        // Taking only sends a request, so the letter still holds its attachments when the deletion
        // is tried. Money 5 therefore gives (1, 0), an empty letter (0, 1).
        Assert.Equal((taken, deleted), (Sent(Mails.GetOneMailAttachment), Sent(Mails.DelOneMail)));
        Mails.SetChooseStatus(letter, true);
        // Deleting by selection follows the same rule as deleting the open letter.
        Assert.Equal(deleted, Sent(Mails.DelMutliMail));
    }
}
