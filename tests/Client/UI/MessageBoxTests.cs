/*
 * Checks the message box window, which shows one question at a time and queues the others. The
 * constructor packs a minimal window from a template, so that boxes load as they do in the game,
 * and requests made before a step meet a window that is still loading. The tests request boxes
 * through static methods, answer through the instance or with keys, and collect the callbacks in a
 * list. The order in that list shows which boxes were answered and how.
 */
using Engine;

public sealed class MessageBoxTests : IDisposable
{
    /// <summary>
    /// The names after "@" refer to the children, which provide the labels and buttons that the
    /// component needs.
    /// </summary>
    const string Template = """
        { "name": "MessageBoxRoot", "components": [ { "type": "MessageBoxLogic", "labelText": "@Text", "labelTitle": "@Title",
            "m_MessageBoxOKButton": "@OK", "m_MessageBoxCancelButton": "@Cancel" } ],
          "children": [ { "name": "OK" }, { "name": "Cancel" }, { "name": "Text", "components": [ { "type": "Label" } ] }, { "name": "Title", "components": [ { "type": "Label" } ] } ] }
        """;

    readonly WindowWorld world = new();
    readonly List<string> heard = [];

    public MessageBoxTests() => WindowWorld.PackFile("messageboxroot", ("MessageBoxRoot", Template));
    public void Dispose() => world.Dispose();

    static MessageBoxLogic Box => MessageBoxLogic.Instance()!;
    /// <summary>
    /// The var pattern also matches null, so the second condition is needed before the label is
    /// read.
    /// </summary>
    static string Shown => MessageBoxLogic.Instance() is var box && box != null ? box.labelText!.Text : "";

    /// <param name="isThere">Whether the window has loaded when the other boxes are requested.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Boxes_are_shown_one_after_the_other(bool isThere)
    {
        MessageBoxLogic.OpenOKBox("one", "", () => heard.Add("one"));
        if (isThere) world.Step();
        MessageBoxLogic.OpenOKCancelBox("two", "", () => heard.Add("yes"), () => heard.Add("no"));
        MessageBoxLogic.OpenOKBox("three");
        world.Step();
        Assert.Equal("one", Shown);
        Box.MessageBoxOK();
        // There is no step before this check: an answer must bring up the next box immediately,
        // without loading the window again.
        Assert.Equal("two", Shown);
        Box.MessageBoxCancel();
        Assert.Equal("three", Shown);
        Box.MessageBoxOK();
        world.Step();
        Assert.Equal(["one", "no"], heard);
        Assert.True(MessageBoxLogic.Instance() == null);
    }

    [Fact]
    public void A_double_click_asks_only_once()
    {
        for (var i = 0; i < 2; i++)
        {
            // A copy for each round. The callbacks would otherwise share the loop variable and
            // both report 2.
            var price = i;
            MessageBoxLogic.OpenOKCancelBox("pay?", "", () => heard.Add($"paid {price}"));
        }
        MessageBoxLogic.OpenOKCancelBox("sell?", "", () => heard.Add("sold"));
        foreach (var question in (string[])["pay?", "sell?"])
        {
            world.Step();
            Assert.Equal(question, Shown);
            Box.MessageBoxOK();
        }
        world.Step();
        // The second request has the same text as the first and is dropped together with its
        // callback, so only "paid 0" is heard. The question with another text keeps its place in
        // the queue.
        Assert.Equal(["paid 0", "sold"], heard);
        Assert.False(MessageBoxLogic.IsAnyOpen);
    }

    [Theory]
    [InlineData(true, Keys.Enter, "yes")]
    [InlineData(true, Keys.Escape, "no")]
    [InlineData(false, Keys.Escape, "yes")]
    public void Keys_answer_the_box_and_do_not_move_the_character(bool canCancel, int key, string answer)
    {
        world.Step();
        // Proves that a movement key is found while no box is open. Otherwise the check for null
        // below would mean nothing.
        Assert.NotNull(GCGame.Utils.DetectSkillMoveKey());
        if (canCancel) MessageBoxLogic.OpenOKCancelBox("well?", "", () => heard.Add("yes"), () => heard.Add("no"));
        else MessageBoxLogic.OpenOKBox("well", "", () => heard.Add("yes"));
        world.Step();
        // The queued box must not be answered by the same key press, so its "next" must be missing
        // from the list.
        MessageBoxLogic.OpenOKBox("next", "", () => heard.Add("next"));
        Assert.Null(GCGame.Utils.DetectSkillMoveKey());
        world.Game.Run.PressKey(key);
        world.Step();
        Assert.Equal([answer], heard);
    }

    [Fact]
    public void A_currency_tag_is_shown_as_text_if_the_font_or_width_is_missing()
    {
        MessageBoxLogic.OpenOKBox("12 #q1");
        world.Step();
        // Without a width there is no room to lay out a picture for the tag, so the text must
        // remain as it was passed.
        Box.labelText!.Width = 0;
        MessageBoxLogic.RefreshMessageBoxContent("13 #q1");
        Assert.Equal("13 #q1", Shown);
    }

    [Fact]
    public void A_box_opened_while_the_previous_one_closes_is_shown()
    {
        MessageBoxLogic.OpenWaitBox("please wait");
        world.Step();
        MessageBoxLogic.CloseBox();
        // No step lies between closing and opening, so the closing window must not take the new
        // box with it.
        MessageBoxLogic.OpenOKBox("it failed");
        world.Step();
        Assert.Equal("it failed", Shown);
    }

    [Fact]
    public void A_box_can_be_withdrawn_while_it_is_loading()
    {
        // Boxes are recognised by their callback, so the same delegates must be passed to IsOpen
        // and Withdraw.
        Action old = static () => { }, guide = () => heard.Add("guide");
        MessageBoxLogic.OpenOKBox("old", "", old);
        MessageBoxLogic.CloseBox();
        MessageBoxLogic.OpenOKBox("guide", "", guide);
        MessageBoxLogic.OpenOKBox("news");
        // Closing and asking both work before the window has loaded: the closed box is forgotten,
        // and the later one counts as open.
        Assert.Equal((false, true), (MessageBoxLogic.IsOpen(old), MessageBoxLogic.IsOpen(guide)));
        MessageBoxLogic.Withdraw(guide);
        world.Step();
        Assert.Equal("news", Shown);
        Box.MessageBoxOK();
        world.Step();
        Assert.False(MessageBoxLogic.IsAnyOpen);

        // Here the withdrawn box is the only one, so no empty window may appear when loading ends.
        MessageBoxLogic.OpenOKBox("guide", "", guide);
        MessageBoxLogic.Withdraw(guide);
        world.Step();
        Assert.False(MessageBoxLogic.IsAnyOpen);
    }

    [Fact]
    public void An_answer_can_close_all_boxes_and_open_a_new_one()
    {
        // The callback changes the queue while its own box is still being answered. The new box
        // must survive the clean-up that follows the answer.
        MessageBoxLogic.OpenOKBox("one", "", static () =>
        {
            MessageBoxLogic.CloseBox();
            MessageBoxLogic.OpenOKBox("another");
        });
        world.Step();
        Box.MessageBoxOK();
        world.Step();
        Assert.Equal("another", Shown);
    }

    /// <summary>
    /// In the second case the box from the server is still waiting behind the first. It must move
    /// up when the first is removed, and the window must stay open for it.
    /// </summary>
    [Theory]
    [InlineData(MessageBoxLogic.PASSWORD.SERVER, MessageBoxLogic.PASSWORD.INVALID, "one")]
    [InlineData(MessageBoxLogic.PASSWORD.INVALID, MessageBoxLogic.PASSWORD.SERVER, "two")]
    [InlineData(MessageBoxLogic.PASSWORD.INVALID, MessageBoxLogic.PASSWORD.INVALID, "")]
    public void Only_boxes_from_the_server_stay_open_when_their_layer_is_cleared(MessageBoxLogic.PASSWORD first, MessageBoxLogic.PASSWORD second, string left)
    {
        MessageBoxLogic.OpenOKBox("one", password: first);
        MessageBoxLogic.OpenOKBox("two", password: second);
        world.Step();
        world.Manager.HandleLayerFunction(LayerFunctionType.CloseAllUI, UIPathData.UIType.TYPE_MESSAGE);
        Assert.Equal((left, left.Length > 0), (Shown, world.Manager.IsUIShow(UIInfo.MessageBox)));
    }

    [Fact]
    public void Unanswered_boxes_time_out()
    {
        // When the time is up, the box acts as if it had been cancelled. There is no callback for
        // OK, and none is needed.
        MessageBoxLogic.OpenOKCancelBox("well?", "", null, () => heard.Add("cancel"), 2);
        world.Step();
        MessageBoxLogic.OpenWaitBox("waiting", 1f, 1f, () => heard.Add("waited"));
        world.Step(58);
        // The second box was requested while the first was open, but its time only runs out in the
        // next round of steps.
        Assert.Equal(["cancel"], heard);
        Assert.Equal("waiting", Shown);
        world.Step(64);
        Assert.Equal(["cancel", "waited"], heard);
    }
}
