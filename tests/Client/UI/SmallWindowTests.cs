/*
 * Opens small windows on a ContentStage and checks their text, position, reaction to input and
 * clean-up. Windows load over several frames, so a test steps until the window exists or is shown,
 * and often runs five more frames before it takes a picture with Shoot and reads values. Input
 * goes through Tap, PressKey or the pointer feed, which needs screen positions from the camera of
 * the widget's layer.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for the appearance of small windows such as help and number pads, even at the edges of the screen.</summary>
public sealed class SmallWindowTests : IDisposable
{
    readonly ContentStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Corner 0 is the lower left one and corner 2 the upper right. The camera must be the one for
    /// the widget's layer, or the coordinates would belong to another view.
    /// </summary>
    static Vector2 CornerOnScreen(Widget widget, int corner) => KitCamera.ForLayer(widget.Object.Layer)!.Camera.WorldToScreen(widget.WorldCorners[corner]);

    [Fact]
    public void A_help_page_opens_with_its_title_and_paragraphs()
    {
        HelpUILogic.SetHelpUIDictionaryID(20140);
        HelpUILogic.ShowHelpUI();
        Assert.True(stage.Run.StepUntil(static () => HelpUILogic.Instance != null));
        stage.Run.Step(5);
        stage.Shoot("help");
        Assert.Equal("Teams", HelpUILogic.Instance!.title!.Text);
        Assert.Equal(7, HelpUILogic.Instance.uiTable!.Transform.ChildCount);
    }

    [Theory]
    [InlineData("left", -530f, 0f)]
    [InlineData("right", 530f, 0f)]
    [InlineData("top", 100f, 300f)]
    [InlineData("bottom", 100f, -300f)]
    public void A_number_pad_is_always_completely_on_the_screen(string edge, float x, float y)
    {
        var board = stage.Open(UIInfo.CentreNotice);
        // The label takes the layer of the board, so that the same UI camera draws both.
        var label = new SceneObject("number") { Layer = board.Layer }.Add<Label>();
        label.Transform.SetParent(board.Transform, false);
        label.Transform.LocalPosition = new Vector3(x, y, 0f);
        (label.Text, label.Width, label.Height) = ("12", 60, 24);
        NumPadManager.ShowNumPad(label, null, 3, new Vector2(60f, 24f), 10);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.NumPad)));
        stage.Run.Step(5);
        stage.Shoot("number-pad-" + edge);
        var pad = UIManager.Instance!.GetUILogic<NumPadManager>(UIInfo.NumPad)!;
        // Each test position is close to one edge, so a pad simply placed beside the label could
        // stick out. Two opposite corners within the window prove that all of it is visible.
        Vector2 low = CornerOnScreen(pad.BackGround!, 0), high = CornerOnScreen(pad.BackGround!, 2);
        Assert.True(low.x >= 0f && low.y >= 0f && high.x <= GameWindow.Width && high.y <= GameWindow.Height, $"{low} to {high}");
    }

    [Fact]
    public void An_amount_can_be_chosen()
    {
        object? answer = null;
        UIManager.ShowUI(UIInfo.CountUI, (_, _) =>
            UINumberCounter.Instance()!.SetUp(5, 60, count => answer = count, null, "How many lanterns?", "{0} coins", 2.5f, ""));
        Assert.True(stage.Run.StepUntil(static () => UINumberCounter.Instance() != null));
        stage.Run.Step(5);
        stage.Tap(SceneObject.Find("CountUI(Clone)/More")!);
        stage.Run.Step(3);
        stage.Shoot("count");
        // One tap on More has raised the amount to 10, the value that Enter reports below, and 10
        // × 2.5 gives 25.
        Assert.Equal("25 coins", UINumberCounter.Instance()!.CurrentComment!.Text);

        // The first Enter only deselects the text field.
        stage.Tap(UINumberCounter.Instance()!.NumberInput!.Object);
        stage.Run.Step(3);
        stage.Run.PressKey(Keys.Enter);
        Assert.Null(answer);
        stage.Run.PressKey(Keys.Enter);
        Assert.Equal(10, answer);
        Assert.True(UINumberCounter.Instance() == null);
    }

    [Fact]
    public void A_reopened_picture_tip_gets_its_own_duration()
    {
        foreach (var seconds in (float[])[1f, 2f])
        {
            UIManager.ShowUI(UIInfo.SimpleSpriteTips, SimpleSpriteTips.OnOpenWindow, new SimpleSpriteTips.SimpleSpriteTipsInfo { SimpleSpriteTipsTime = seconds });
            Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.SimpleSpriteTips)));
        }
        // The tip was reopened with 2 seconds right after it appeared with 1 second. After 15 ×
        // 0.1 = 1.5 seconds the old duration would have closed it; after 2.5 seconds the new one
        // must have.
        stage.Run.Step(15, 0.1f);
        Assert.True(UIManager.Instance!.IsUIShow(UIInfo.SimpleSpriteTips));
        stage.Run.Step(10, 0.1f);
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.SimpleSpriteTips));
    }

    /// <summary>After scrolling to the end, the last four rows show the last four names.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(9)]
    public void Overlapping_characters_can_be_selected_from_a_list(int count)
    {
        string[] names = [.. Enumerable.Range(1, count).Select(static number => $"Friend {number}")];
        ClickedMultiChaUILogic.ShowClickedMultiChaUI([.. names.Select(static name =>
        {
            var friend = new SceneObject(name).Add<ClientCha>();
            friend.Name = name;
            return friend;
        })]);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.PlayerSelector)));
        stage.Run.Step(5);
        var window = UIManager.Instance!.GetUIGameObject(UIInfo.PlayerSelector)!.Get<ClickedMultiChaUILogic>()!;
        for (var i = 0; i < count; i++)
        {
            // Scrolls in small steps with a frame after each, so that the list can update its rows
            // on the way. Together that is 120 units for five names and 216 for nine.
            window.ScrollView!.MoveRelative(24f * Vector3.Up);
            stage.Run.Step();
        }
        // Takes back whatever the loop scrolled beyond the end, at once and without animation.
        window.ScrollView!.RestrictWithinBounds(true);
        stage.Run.Step(5);
        stage.Shoot($"who-of-{count}");
        // The order of Items need not be the order on the screen, so the rows are sorted by
        // height, highest first.
        var rows = window.Items.Where(static row => row.ActiveInTree).OrderByDescending(static row => row.Transform.LocalPosition.y);
        Assert.Equal(names[^4..], rows.TakeLast(4).Select(static row => row.GetInTree<Label>()!.Text));
    }

    [Fact]
    public void Villagers_and_players_look_different_in_the_list()
    {
        ClickedMultiChaUILogic.ShowClickedMultiChaUI([.. new[] { true, false }.Select(static isPlayer =>
        {
            var character = new SceneObject("character").Add<ClientCha>();
            character.SetIsPlayer(isPlayer);
            character.Name = isPlayer ? "Player" : "Villager";
            return character;
        })]);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.PlayerSelector)));
        stage.Run.Step(5);
        stage.Shoot("who-villager");
        var rows = UIManager.Instance!.GetUIGameObject(UIInfo.PlayerSelector)!.Get<ClickedMultiChaUILogic>()!.Items;
        // The player was passed in first but the villager is expected at the front, so Items does
        // not keep the order of the argument.
        Assert.Equal([("Villager", "Common_btn_08_02"), ("Player", "Common_btn_08_01")],
            rows.Take(2).Select(static row => (row.GetInTree<Label>()!.Text, row.Transform.Child(0).Object.Get<Sprite>()!.SpriteName)));
    }

    [Fact]
    public void Holding_a_button_shows_its_tip_even_the_first_time()
    {
        var board = stage.Open(UIInfo.CentreNotice);
        var button = new SceneObject("button") { Layer = board.Layer };
        button.Transform.SetParent(board.Transform, false);
        (button.Add<Widget>().Width, button.Get<Widget>()!.Height) = (44, 44);
        // The pointer finds objects through their colliders, so without this the press would miss
        // the button.
        button.Add<BoxCollider>().Size = new Vector3(44f, 44f, 0f);
        button.Add<BubbleTips>().dictionaryID = 20180;
        stage.Run.Step();
        var place = KitCamera.ForLayer(button.Layer)!.Camera.WorldToScreen(button.Transform.Position);
        InputFeed.PointerDown(place);
        // The pointer stays down while the bubble is loaded for the first time. Releasing it later
        // only switches the bubble off; the instance is kept.
        Assert.True(stage.Run.StepUntil(static () => BubbleTipsLogic.m_Instance != null));
        stage.Run.Step(5);
        stage.Shoot("bubble");
        Assert.True(BubbleTipsLogic.m_Instance!.Object.Active);
        InputFeed.PointerUp(place);
        stage.Run.Step();
        Assert.False(BubbleTipsLogic.m_Instance.Object.Active);
    }

    [Fact]
    public void The_mount_window_highlights_the_selected_stage()
    {
        GameManager.gameManager.MountDataMgr.UpdateMountData(2, 0, 0);
        var list = stage.Open(UIInfo.MountUI).Transform.Find("List/Grid")!;
        Assert.Equal([2], Marked());
        stage.Tap(list.Child(4).Object);
        stage.Run.Step();
        stage.Shoot("mount-stage");
        Assert.Equal([5], Marked());

        // Stages count from 1 and children from 0, so Child(4), tapped above, is reported as 5.
        int[] Marked() => [.. Enumerable.Range(1, list.ChildCount).Where(level => list.Child(level - 1).Find("Chosen")!.Object.Active)];
    }

    [Fact]
    public void Closed_windows_leave_no_objects_behind()
    {
        UIPathData[] windows = [UIInfo.ChatInfoRoot, UIInfo.Group, UIInfo.SystemSetting, UIInfo.RevivalMenu, UIInfo.HelpInfoUI, UIInfo.ClickMenu, UIInfo.PlayerSelector];
        var (objects, handlers) = (0, 0);
        for (var round = 0; round < 12; round++)
        {
            // Open every window before closing any of them.
            foreach (var window in windows)
            {
                stage.Open(window);
                if (round == 1) stage.Shoot("window-" + window.name);
            }
            foreach (var window in windows) UIManager.CloseUI(window);
            // Closed windows get five frames to disappear before the objects and click handlers
            // are counted.
            stage.Run.Step(5);
            var now = (SceneObject.FindAll<Transform>().Count(), UIEventDefaultHandler.allNeedClickEmptyAreaToCloseUI.Values.Sum(static list => list.Count));
            // The first two rounds may still create things that are kept for reuse. The third sets
            // the reference, and the remaining nine have to match it exactly, so even one object
            // left per round is found.
            if (round == 2) (objects, handlers) = now;
            if (round > 2) Assert.Equal((objects, handlers), now);
        }
        Assert.Empty(stage.Run.TakeErrors());
    }

    [Fact]
    public void Auto_combat_settings_can_be_changed_and_are_saved()
    {
        var window = stage.Open(UIInfo.SystemSetting);
        stage.Tap(window.Transform.Find("3/Normal")!.Object);
        stage.Run.Step(20);
        stage.Shoot("window-automatic-fight");
        var page = window.Transform.Find("Fight")!;
        stage.Tap(page.Find("Skills")!.Object);
        stage.Tap(page.Find("Finisher")!.Object);
        page.Find("Distance")!.Object.Get<Slider>()!.Value = 0.5f;
        stage.Run.Step();
        // Each tap flips its switch, and the slider at 0.5 gives a range of 23. The values are
        // read while the window is still open, so they must take effect without closing it.
        Assert.Equal((false, true, 23), (PlayerPreferenceData.AutoFightUseSkill, PlayerPreferenceData.AutoFightUseEX, PlayerPreferenceData.AutoFightRange));
        UIManager.CloseUI(UIInfo.SystemSetting);
        stage.Run.Step(5);
        // Five frames after closing, the new range must also be in the file, and a reopened window
        // has to show it.
        Assert.Contains("\"AutoFightRange\": 23", File.ReadAllText($"{Folders.Persistent}/preferences.json"));
        window = stage.Open(UIInfo.SystemSetting);
        Assert.Equal("23 m", window.Transform.Find("Fight/Range")!.Object.Get<Label>()!.Text);
    }

    /// <summary>A window must never be visible at the position it has in its template, not even for one frame.</summary>
    [Fact]
    public void A_window_is_in_its_final_position_in_its_first_frame()
    {
        UIManager.ShowUI(UIInfo.StoryDialogRoot);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.StoryDialogRoot) != null));
        var parts = UIManager.Instance!.GetUIGameObject(UIInfo.StoryDialogRoot)!.GetAllInTree<Widget>(inactive: false);
        Assert.DoesNotContain(parts, static part => part.Object.Name.StartsWith("KeyCap"));
        string[] Places() => [.. parts.Select(static part => $"{part.Object.Name} {part.WorldCorners[0]} {part.WorldCorners[2]}")];
        // StepUntil returns as soon as the window exists. The corners are stored as text at that
        // moment, so later movement cannot alter them, and any shift in the next three frames
        // makes the comparison fail.
        var first = Places();
        stage.Run.Step(3);
        Assert.Equal(Places(), first);
    }
}
