/*
 * Runs the whole client up to the village and checks who receives a key, a click or typed text
 * when something lies on top. The constructor logs in and replaces two script functions, so that
 * shortcuts leave letters in a script variable, which TakeHeard returns and empties. WorkingKeys
 * turns the effects of all shortcuts into one string, and the other tests follow single inputs
 * through message boxes, cutscenes, power saving and text fields. Windows load over several
 * frames, so the tests wait with Until before they press anything.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for keys and clicks while windows, stories or power-saving mode cover the village.</summary>
public sealed class KeyTests : IDisposable
{
    const int Shots = 103;

    readonly LaunchWorld world = new();

    public KeyTests()
    {
        world.Start();
        world.LogIn("Fern");
        world.EnterVillage("Fern");
        // The replaced Packets.Send only records a letter: "r" if actionValue is 1, otherwise "h".
        // It does so for whatever is sent through it, so the variable must be emptied before a new
        // check.
        LuaManager.GetInstance().DoString("""
            heard = ""
            MountUpDown = function() heard = heard .. "m" end
            Packets.Send = function(_, record) heard = heard .. (record.actionValue == 1 and "r" or "h") end
            """);
    }

    public void Dispose() => world.Dispose();

    static UIManager Windows => UIManager.Instance!;
    static PowerSavingWatcher Saving => GameManager.gameManager.PowerSavingWatcher;

    static string TakeHeard() => LuaManager.GetInstance().DoString<string>("local all = heard heard = '' return all")!;

    /// <summary>
    /// The additional 20 frames let the window settle after it is first reported as shown.
    /// </summary>
    void Open(UIPathData window)
    {
        UIManager.ShowUI(window);
        Assert.True(world.Until(() => Windows.IsUIShow(window)), window.name);
        world.Run.Step(20);
    }

    /// <summary>Returns which of these keys have an effect: return home (h), rest (r), mount (m), chat (c), bag (b) and confirming a question (?).</summary>
    string WorkingKeys()
    {
        foreach (var key in "hrm") world.Run.PressKey(key);
        var heard = TakeHeard();
        world.Run.PressKey(Keys.Enter, 20);
        if (Windows.IsUIShow(UIInfo.ChatInfoRoot)) heard += "c";
        // An open chat would affect the keys that follow, so it is closed whether or not Enter
        // opened it.
        UIManager.CloseUI(UIInfo.ChatInfoRoot);
        var hadBag = Windows.IsUIShow(UIInfo.BackPackMenu);
        world.Run.PressKey('b');
        world.Run.Step(20);
        // The key toggles the bag, so any change counts. If the bag was open before, "b" means
        // that the key closed it.
        if (Windows.IsUIShow(UIInfo.BackPackMenu) != hadBag) heard += "b";
        if (Windows.IsUIShow(UIInfo.BackPackMenu) && !hadBag) UIManager.CloseUI(UIInfo.BackPackMenu);
        var isAnswered = false;
        MessageBoxLogic.OpenOKCancelBox("Well?", "", () => isAnswered = true);
        // The box must exist even if a story covers it. Only the answer to it depends on what is
        // visible.
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() != null));
        world.Run.Step(2);
        foreach (var key in "hrmb") world.Run.PressKey(key);
        // While a question is open, the shortcuts must not reach the scripts, in any of the
        // situations.
        Assert.Equal("", TakeHeard());
        world.Run.PressKey(Keys.Enter);
        // Removes the question if Enter did not answer it, so that it cannot spill over into the
        // next case.
        MessageBoxLogic.CloseBox();
        world.Run.Step(2);
        return heard + (isAnswered ? "?" : "");
    }

    [Fact]
    public void Keys_only_affect_what_is_visible()
    {
        foreach (var (name, begin, end, expected) in new (string, Action, Action, string)[]
        {
            ("the village", static () => { }, static () => { }, "hrmcb?"),
            ("the bag", () => Open(UIInfo.BackPackMenu), static () => UIManager.CloseUI(UIInfo.BackPackMenu), "b?"),
            ("another window", () => Open(UIInfo.SystemSetting), static () => UIManager.CloseUI(UIInfo.SystemSetting), "b?"),
            ("photo mode", () => Open(UIInfo.CameraUI), static () => UIManager.CloseUI(UIInfo.CameraUI), "?"),
            ("the death window", () => Open(UIInfo.RestartRoot), static () => UIManager.CloseUI(UIInfo.RestartRoot), "?"),
            ("a story", () => Open(UIInfo.StoryGuideLogic), static () => UIManager.CloseUI(UIInfo.StoryGuideLogic), ""),
            ("a cutscene", static () => DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1), static () => DramaAnimManager.Instance!.Skip(), ""),
        })
        {
            begin();
            // The name is part of both tuples only so that a failure shows which case it was.
            Assert.Equal((name, expected), (name, WorkingKeys()));
            end();
            // The next case may only begin when the window or cutscene is really gone, as closing
            // can take several frames.
            Assert.True(world.Until(static () => Windows.IsMainScreenFree && DramaAnimManager.Instance is { cutSceneType: DramaAnimManager.DramaType.None }), name);
            world.Run.Step(20);
        }
        // After all cases the village must respond to every key again, so nothing was left
        // blocked.
        Assert.Equal("hrmcb?", WorkingKeys());
    }

    [Fact]
    public void Escape_does_not_open_a_question_behind_a_cutscene()
    {
        DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1);
        // This key comes before the window for skipping has appeared. It must not be taken for a
        // key press in the village, where Escape opens a question.
        world.Run.PressKey(Keys.Escape);
        Assert.True(world.Until(static () => Windows.IsUIShow(UIInfo.CutSceneSkip)));
        Assert.True(MessageBoxLogic.Instance() == null);
        // Now that the window for skipping is there, Escape ends the cutscene.
        world.Run.PressKey(Keys.Escape);
        Assert.True(world.Until(static () => Windows.IsMainScreenFree));
        world.Run.Step(20);
        // With nothing on top, the same key opens the question, and pressing it once more closes
        // it.
        world.Run.PressKey(Keys.Escape);
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() != null));
        world.Run.Step(20);
        world.Run.PressKey(Keys.Escape);
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() == null));

        // Escape must skip the cutscene at once, even if a drop-down list is open behind it.
        world.Tap(PlayerFrameLogic.Instance()!.m_PkModePopupList!.Object);
        Assert.True(PopupList.IsOpen);
        DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1);
        Assert.True(world.Until(static () => Windows.IsUIShow(UIInfo.CutSceneSkip)));
        world.Run.PressKey(Keys.Escape);
        // Only a few frames are allowed here: if the hidden list took the key, the window would
        // still be there.
        world.Run.Step(5);
        Assert.False(Windows.IsUIShow(UIInfo.CutSceneSkip));
    }

    [Fact]
    public void The_input_that_ends_power_saving_mode_has_no_other_effect()
    {
        var answers = 0;
        MessageBoxLogic.OpenOKCancelBox("Well?", "", () => answers++);
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() != null));
        world.Run.Step(20);
        var yes = MessageBoxLogic.Instance()!.m_MessageBoxOKButton!;
        // Three ways to wake the game, each of which would normally answer the open question: a
        // key press, a key that goes down and up within one frame, and a tap on the button itself.
        foreach (var wake in (Action[])[() => world.Run.PressKey(Keys.Enter, 20), TapKey, () => world.Tap(yes)])
        {
            Saving.OnUserNoTouch();
            world.Run.Step(2);
            Assert.True(Saving.bHasInPowerSavingModel);
            wake();
            // The counter stays at 0 in every round, so the box is still open and unanswered for
            // the next one.
            Assert.Equal((false, 0), (Saving.bHasInPowerSavingModel, answers));
        }
        // The same tap works once the mode is off, which shows that the button was usable all
        // along.
        world.Tap(yes);
        Assert.Equal(1, answers);

        world.Run.Step(5);
        Saving.OnUserNoTouch();
        var place = ObjManager.Instance.PlayerCha!.Transform.Position;
        // The entire first key press is used up by waking, even though it lasts long enough to
        // walk. Only a new press moves the character.
        world.Run.PressKey('w', 60);
        Assert.Equal(place, ObjManager.Instance.PlayerCha.Transform.Position);
        world.Run.PressKey('w', 60);
        Assert.NotEqual(place, ObjManager.Instance.PlayerCha.Transform.Position);

        void TapKey()
        {
            // Both events are fed before the next step, so the game sees them in the same frame.
            // The steps afterwards leave time for a late answer to show up.
            InputFeed.KeyDown(Keys.Enter);
            InputFeed.KeyUp(Keys.Enter);
            world.Run.Step(20);
        }
    }

    [Fact]
    public void A_question_from_another_player_ignores_input_in_its_first_moments()
    {
        var answers = 0;
        // Tapping the button, Enter and Escape come too early in the first three cases and must
        // leave the box open. The last case waits 20 frames first, and then the tap counts.
        // Confirming adds 1 and cancelling subtracts 1, so a wrong Escape would show as -1. The
        // counter is not reset, which works because the early cases leave it at 0.
        foreach (var (answer, expected) in new (Action<SceneObject>, int)[]
        {
            (yes => world.Tap(yes), 0), (_ => world.Run.PressKey(Keys.Enter), 0), (_ => world.Run.PressKey(Keys.Escape), 0),
            (yes =>
            {
                world.Run.Step(20);
                world.Tap(yes);
            }, 1),
        })
        {
            MessageBoxLogic.OpenUnrequested(() => MessageBoxLogic.OpenOKCancelBox("Come along?", "", () => answers++, () => answers--));
            Assert.True(world.Until(static () => MessageBoxLogic.HasKeys));
            answer(MessageBoxLogic.Instance()!.m_MessageBoxOKButton!);
            Assert.Equal((expected, expected == 0), (answers, MessageBoxLogic.Instance() != null));
            MessageBoxLogic.CloseBox();
            world.Run.Step(2);
        }
    }

    [Fact]
    public void Text_cannot_be_typed_into_a_hidden_field()
    {
        Open(UIInfo.ChatInfoRoot);
        var field = Windows.GetUIGameObject(UIInfo.ChatInfoRoot)!.GetInTree<InputField>()!;
        field.IsSelected = true;
        world.Run.Step();
        InputFeed.Text("hm");
        // The field has the focus, so this key must not open the bag.
        world.Run.PressKey('b');
        Saving.OnUserNoTouch();
        world.Run.Step(2);
        // Power saving hides the field, so the question mark is lost. Enter then only wakes the
        // game and neither sends the text nor leaves the field, which is why the next character
        // gives "hm!".
        InputFeed.Text("?");
        world.Run.PressKey(Keys.Enter);
        Assert.False(Saving.bHasInPowerSavingModel);
        InputFeed.Text("!");
        world.Run.PressKey('b');
        Assert.Equal(("hm!", true, false), (field.Value, field.IsSelected, Windows.IsUIShow(UIInfo.BackPackMenu)));
        // A story receives all key presses while it is shown.
        Open(UIInfo.StoryGuideLogic);
        InputFeed.Text("unseen");
        world.Run.Step(2);
        // The field stays selected behind the story, but the game no longer counts as typing. That
        // is why typing can go on at once when the story closes.
        Assert.Equal(("hm!", true, false), (field.Value, field.IsSelected, InputState.Typing));
        UIManager.CloseUI(UIInfo.StoryGuideLogic);
        world.Run.Step();
        InputFeed.Text("!");
        world.Run.Step();
        Assert.Equal("hm!!", field.Value);
    }

    /// <summary>The player can continue typing behind the loading screen, and no message box interrupts them on arrival.</summary>
    [Fact]
    public void Typing_continues_across_a_scene_change()
    {
        LuaManager.GetInstance().DoString("ChatWindow.Open(Chat.Near, true)");
        Assert.True(world.Until(static () => InputState.Typing));
        var field = InputField.Focused!;
        InputFeed.Text("How ");
        world.Run.Step();
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, 102, 0, 0, true);
        Assert.True(world.Until(() => !KitCamera.Shows(field.Object)));
        // The word holds the key for the bag, and Escape would open a question in the village. All
        // events arrive without a step between them, so their order must be kept as well.
        foreach (var key in "brave" + (char)Keys.Escape)
        {
            InputFeed.KeyDown(key);
            if (key != Keys.Escape) InputFeed.Text(key.ToString());
            InputFeed.KeyUp(key);
        }
        world.Run.Step();
        // The field is hidden, so the letters are held back and do not appear yet.
        Assert.Equal(("How ", true), (field.Value, Windows.IsPlayerBusy));
        Assert.True(world.Until(() => KitCamera.Shows(field.Object) && GameManager.gameManager.RunningScene == 102));
        world.Run.Step();
        // On arrival the letters are entered first and then Escape leaves the field. Neither has
        // an effect outside it.
        Assert.Equal(("How brave", false, false), (field.Value, field.IsSelected, Windows.IsUIShow(UIInfo.BackPackMenu) || Windows.IsUIShow(UIInfo.MessageBox)));
    }

    [Fact]
    public void Pressing_enter_after_typing_does_not_accept_another_players_question()
    {
        Open(UIInfo.ChatInfoRoot);
        var field = Windows.GetUIGameObject(UIInfo.ChatInfoRoot)!.GetInTree<InputField>()!;
        // The first Enter only ends the typing. For a question from another player, a second Enter
        // 20 frames later is still ignored, but one after 50 frames counts. With more typing in
        // between, the 13 keys alone take at least 39 frames, and with the pause of 20 that is
        // over 50, yet Enter is still ignored: the wait starts again with each key. A question
        // that the player asked for needs no such wait.
        foreach (var (isUnrequested, nextLine, pause, expected) in new[] { (true, "", 20, false), (true, "on the bridge", 20, false), (true, "", 50, true), (false, "", 2, true) })
        {
            field.IsSelected = true;
            var isAnswered = false;
            var ask = () => MessageBoxLogic.OpenOKCancelBox("Come along?", "", () => isAnswered = true);
            if (isUnrequested) MessageBoxLogic.OpenUnrequested(ask);
            else ask();
            Assert.True(world.Until(static () => MessageBoxLogic.HasKeys));
            world.Run.Step(20);
            world.Run.PressKey(Keys.Enter);
            foreach (var key in nextLine)
            {
                world.Run.PressKey(key);
                world.Run.Step(3);
            }
            world.Run.Step(pause);
            // The first Enter went to the field: it has lost the focus, and the question is still
            // open.
            Assert.False(isAnswered || field.IsSelected);
            world.Run.PressKey(Keys.Enter);
            Assert.Equal(expected, isAnswered);
            MessageBoxLogic.CloseBox();
            world.Run.Step(2);
        }
    }

    [Fact]
    public void Escape_closes_the_topmost_window_first()
    {
        Open(UIInfo.SystemSetting);
        foreach (var small in (UIPathData[])[UIInfo.HelpInfoUI, UIInfo.PlayerSelector])
        {
            Open(small);
            world.Run.PressKey(Keys.Escape);
            // Only the small window closes. The settings stay open beneath it until Escape is
            // pressed again.
            Assert.Equal((small.name, false, true), (small.name, Windows.IsUIShow(small), Windows.IsUIShow(UIInfo.SystemSetting)));
        }
        world.Run.PressKey(Keys.Escape);
        Assert.False(Windows.IsUIShow(UIInfo.SystemSetting));
    }
}
