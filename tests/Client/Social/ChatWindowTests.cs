/*
 * Sends chat messages through the Lua packet handler and checks the strip on the main screen, the
 * chat window and the notices that share the strip's place. Receive plays the server, and Do calls
 * the scripts of the chat window directly, for instance to choose a channel or a receiver. The
 * scripts keep unfinished texts between these calls, so in the whisper tests each check depends on
 * the calls before it. After an action that opens or moves something, the stage must step before
 * the result can be read.
 */
using Engine;
using Games.KRChat;
using GCGame;
using GCGame.Table;
using LuaFramework;
using WidgetKit;

/// <summary>Tests for the chat with the real windows and scripts.</summary>
public sealed class ChatWindowTests : IDisposable
{
    const int Near = 9, World = 6, Whisper = 2;

    readonly ContentStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The message is encoded by the game's own Lua protocol and then handled like a received
    /// packet. The text stands in a long bracket, so an apostrophe as in "It's me" needs no escape,
    /// but the name is in single quotes and must not contain one. The sender's id is 77 whatever
    /// the name is.
    /// </summary>
    static void Receive(int channel, string text, string name = "Bea") => LuaManager.GetInstance().DoString(
        $"RecNetPacket({(int)MessageID.PACKET_GC_CHAT}, require('protocol').encode('GC_CHAT', {{ chatType = {channel}, chatInfo = [==[{text}]==], senderGuid = int64.New('77'), senderName = '{name}', senderIcon = 2 }}))");

    [Fact]
    public void Swear_words_are_masked_but_ordinary_words_are_not()
    {
        // The whole word turns into a single star, and the punctuation after it stays.
        Assert.Equal("You *!", Utils.StrFilter_Chat("You Toadface!"));
        // None of the game's own strings may be masked.
        Assert.All(TableManager.GetStrDictionary().Values, static rows => Assert.Equal(rows[0].StrDictionary, Utils.StrFilter_Chat(rows[0].StrDictionary)));
    }

    [Fact]
    public void Rewards_without_an_icon_are_named()
    {
        stage.Open(UIInfo.CentreNotice);
        CentreNoticeLogic.AddTypeNotice((int)GC_AddPic_Notice.NTYPE.nType_AddPic_RaceI, "50", 0, 0);
        Assert.Equal("You received 50 honour.", LuaManager.GetInstance().DoString<string>("return UICenterNoticeLogic.label.Text"));
    }

    [Fact]
    public void New_lines_appear_on_the_main_screen_and_in_the_chat_window()
    {
        stage.Open(UIInfo.ChatMainUI);
        Receive(Near, "[ff0000]as typed #{5161}");
        Receive(World, "Another channel");
        for (var i = 0; i < 12; i++)
            Receive(Near, i % 3 == 0 ? $"{i}: a long line that has to be broken, since nobody would want to read it in letters so small that it fits." : $"Line {i}");
        var strip = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.ChatMainUI)!;
        stage.Run.Step(3);
        Assert.Equal("[Nearby] Bea: Line 11", strip.List_Label[3].Text);

        var window = stage.Open(UIInfo.ChatInfoRoot);
        stage.Run.Step(5);
        stage.Shoot("chat-window");
        var list = window.GetInTree<ChatLoopScrollView>()!;
        // Index 0 is taken before the first message. The coloured text has index 1 and the twelve
        // lines of the loop have 2 to 13; the message from the other channel is not counted, as it
        // does not belong in this list.
        Assert.Equal("Line 11", list.GetItemObject(13)!.Transform.Find("Text")!.Get<Label>()!.Text);

        UIManager.CloseUI(UIInfo.ChatInfoRoot);
        stage.Run.Step(2);
        Receive(Near, "Meanwhile");
        stage.Tap(strip.List_Sprite[0].Transform.Parent!.Find("Touch")!.Object);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ChatInfoRoot)));
        stage.Run.Step(3);
        // The list is looked up again, because the window was closed and opened in between.
        list = UIManager.Instance.GetUIGameObject(UIInfo.ChatInfoRoot)!.GetInTree<ChatLoopScrollView>()!;
        Assert.Equal("Meanwhile", list.GetItemObject(14)!.Transform.Find("Text")!.Get<Label>()!.Text);
        Assert.Equal("[ff0000]as typed #{5161}", list.GetItemObject(1)!.Transform.Find("Text")!.Get<Label>()!.PlainText);
        // A tap on the lines opens the window without selecting the text field, unlike a tap on
        // the icon.
        Assert.True(InputField.Focused == null);
    }

    [Fact]
    public void When_the_last_lines_have_faded_only_the_chat_icon_accepts_clicks()
    {
        Transform strip = stage.Open(UIInfo.ChatMainUI).Transform.Find("Bottom/FirstChild")!, touch = strip.Find("Touch")!;
        Receive(Near, "Soon forgotten");
        stage.Run.Step(3);
        Assert.True(touch.Object.ActiveInTree);
        // The lines stay for a while before they fade, hence the high limit of 900.
        Assert.True(stage.Run.StepUntil(() => !touch.Object.ActiveInTree, 900));
        stage.Tap(strip.Find("Sign")!.Object);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ChatInfoRoot)));

        // A click on the icon also selects the text field if the window is already open, even in channels without replies.
        foreach (var page in new[] { "Near", "World", "System" })
        {
            stage.Run.Step(3);
            Assert.True(InputField.Focused is { Object.ActiveInTree: true }, page);
            // Without this, the next check would pass even if the tap on the icon did nothing.
            InputField.Focused.IsSelected = false;
            Do($"ChatWindow:Choose(Chat.{page})");
            stage.Tap(strip.Find("Sign")!.Object);
        }
        stage.Run.Step(3);
        Assert.True(InputField.Focused is { Object.ActiveInTree: true });
    }

    /// <summary>While a window is open, notices appear in the same place as the last chat lines, at the bottom of the screen.</summary>
    [Fact]
    public void The_last_lines_are_hidden_while_a_notice_is_shown()
    {
        var strip = stage.Open(UIInfo.ChatMainUI).Transform.Find("Bottom/FirstChild")!;
        Transform board = strip.Find("Board")!, touch = strip.Find("Touch")!, sign = strip.Find("Sign")!;
        var notice = stage.Open(UIInfo.CentreNotice).Transform.Find("Board")!;
        (bool, bool, bool) Chat() => (board.Get<Sprite>()!.Alpha > 0f, touch.Object.ActiveInTree, sign.Object.ActiveInTree);
        Receive(Near, "Soon covered");
        stage.Open(UIInfo.SystemSetting);
        // The values stand for the background of the lines, the area that opens the chat and the
        // icon.
        Assert.Equal((true, true, true), Chat());

        ShowNotice("Here the crossed swords fight for you. All other ways go on outside, and nobody follows you there before the last lantern is lit again.");
        Assert.Equal((false, false, false), Chat());
        // This line arrives while the strip is hidden and must be there when the strip returns.
        Receive(Near, "Meanwhile");
        ShowNotice("You can't mount now.");
        Assert.True(stage.Run.StepUntil(() => !notice.Object.Active, 12, 0.3f));
        stage.Run.Step(2);
        Assert.Equal((true, true, true), Chat());
        Assert.Equal("[Nearby] Bea: Meanwhile", board.Find("4")!.Get<Label>()!.Text);

        // Shows a notice and checks that its text fits on its background and on the screen.
        void ShowNotice(string text)
        {
            CentreNoticeLogic.AddNotice(text);
            stage.Run.Step(8);
            stage.Shoot($"notice-below-{text.Length}");
            // Corner 0 is at the bottom and corner 2 at the top. The text has to lie between the
            // edges of its background, and its lower edge above the bottom of the screen, where y
            // is 0.
            Vector3[] band = notice.Get<Sprite>()!.WorldCorners, words = notice.Find("Text")!.Get<Label>()!.WorldCorners;
            var below = KitCamera.ForLayer(notice.Object.Layer)!.Camera.WorldToScreen(words[0]).y;
            Assert.True(band[0].y < words[0].y && words[2].y < band[2].y && below > 0f, $"{band[0]} to {band[2]}, {words[0]} to {words[2]}, {below}");
        }
    }

    /// <summary>A whisper from another player must not change who receives the message.</summary>
    [Fact]
    public void An_unfinished_message_stays_with_its_receiver()
    {
        Receive(Whisper, "Psst");
        var window = stage.Open(UIInfo.ChatInfoRoot).Transform;
        stage.Run.Step(3);
        Assert.False(window.Find("Left/Write/To")!.Object.Active);
        // Nobody has been chosen yet, so the private channel takes Bea, who whispered last, as the
        // receiver.
        Do("ChatWindow.Open(Chat.Private)");
        var field = window.Find("Left/Write/Line")!.Get<InputField>()!;
        field.Value = "Where are you?";
        Receive(Whisper, "It's me", "Carl");
        Assert.Equal(("To Bea", "Where are you?"), Writes());
        Do("ChatWindow.Open(Chat.Near)");
        // The text for Bea is put aside with its channel and comes back when the private channel
        // is opened again.
        Assert.Equal("", field.Value);
        field.Value = "Hello, all";
        Receive(Whisper, "Me again", "Carl");
        Do("ChatWindow.Open(Chat.Private)");
        Assert.Equal(("To Bea", "Where are you?"), Writes());
        // Texts are also kept for each receiver: Dan starts with an empty field, and Bea's text
        // returns with her.
        Do("ChatWindow.Whisper(int64.New('78'), 'Dan')");
        Assert.Equal(("To Dan", ""), Writes());
        Do("ChatWindow.Whisper(int64.New('77'), 'Bea')");
        Assert.Equal(("To Bea", "Where are you?"), Writes());
        // Sending empties the field. With nothing unfinished left, the next whisper may change the
        // receiver, here to Carl.
        field.Submit();
        Receive(Whisper, "Only me", "Carl");
        Assert.Equal(("To Carl", ""), Writes());

        (string?, string) Writes() => (window.Find("Left/Write/To")!.Get<Label>()!.Text, field.Value);
    }

    /// <summary>Neither Enter nor a received whisper may send or remove the text.</summary>
    [Fact]
    public void A_message_without_a_receiver_goes_to_the_next_chosen_player()
    {
        var window = stage.Open(UIInfo.ChatInfoRoot).Transform;
        stage.Run.Step(3);
        Do("ChatWindow.Open(Chat.Private)");
        var field = window.Find("Left/Write/Line")!.Get<InputField>()!;
        field.Value = "Where are you?";
        field.Submit();
        Receive(Whisper, "Only me", "Carl");
        Assert.Equal("Where are you?", field.Value);
        Assert.False(window.Find("Left/Write/To")!.Object.Active);
        Do("ChatWindow.Open(Chat.Near)");
        Assert.Equal("", field.Value);
        Do("ChatWindow.Whisper(int64.New('78'), 'Dan')");
        // The text had no receiver, so it goes to the first player chosen. It is moved and not
        // copied, as the empty field for Bea shows below.
        Assert.Equal("Where are you?", field.Value);
        Do("ChatWindow.Whisper(int64.New('77'), 'Bea')");
        Assert.Equal("", field.Value);
    }

    static void Do(string script) => LuaManager.GetInstance().DoString(script);

    [Fact]
    public void New_lines_appear_below_the_others()
    {
        Receive(Near, "The first");
        var window = stage.Open(UIInfo.ChatInfoRoot);
        var list = window.GetInTree<ChatLoopScrollView>()!;
        stage.Run.Step(5);
        stage.Shoot("chat-first");
        for (var i = 0; i < 10; i++)
        {
            Receive(Near, $"Line {i}");
            stage.Run.Step(2);
        }
        stage.Shoot("chat-later");
        Assert.Empty(stage.Run.TakeErrors());
        var newest = list.GetItemObject(11)!.Transform.Find("Text")!.Get<Label>()!;
        Assert.Equal("Line 9", newest.Text);
        var seen = KitCamera.ForLayer(newest.Object.Layer)!.Camera.WorldToScreen(newest.Transform.ToWorld(newest.LocalCentre));
        Assert.InRange(seen.y, 90f, 440f);

        // A player who has scrolled up stays there, and sees the number of unread lines.
        var at = new Vector2(seen.x, seen.y);
        // The drag goes 100 pixels down the screen, which pulls older lines into view and takes
        // the list away from its end.
        stage.Run.Drag(at + new Vector2(0f, 100f), at);
        Receive(Near, "One more");
        stage.Run.Step(2);
        Assert.True(list.unReadMessageObject!.Active);
    }
}
