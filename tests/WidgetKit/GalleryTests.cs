/*
 * Feeds pointer and key input to a stage and checks how the controls answer. stage.Gallery()
 * builds a window that holds them, and its GalleryWindow keeps Counted and Volume, which show
 * whether a control has reached its window. Input given through InputFeed takes effect when the
 * stage runs a step, so tests that use it directly must step before they assert. Focus, the open
 * list and the hovered object are static, which is why several tests check that they are cleared.
 * MainScreen adds a crowded screen for the drawing test.
 */
using Engine;
using WidgetKit;
using static WidgetKitTests.KitStage;

namespace WidgetKitTests;

/// <summary>Tests all controls with the game's real atlases, fonts and templates.</summary>
public class GalleryTests
{
    /// <summary>
    /// The three sizes are all 16:9, so the scale changes but the proportions do not.
    /// </summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(960, 540)]
    public void All_controls_can_be_drawn(int width, int height)
    {
        using var stage = new KitStage(width, height, visible: true);
        stage.Gallery();
        MainScreen.Build(stage);
        stage.Shoot($"gallery-{width}");
    }

    [Fact]
    public void The_loading_screen_needs_no_bundle()
    {
        using var stage = new KitStage(1440, 720, visible: true);
        var screen = SceneObject.Copy(BuiltIn.Load<Template>("Parts/LoadingScreen"), stage.Root.Transform)!;
        // The copy brings its template's layers, so the whole tree is moved to the layer that the
        // stage's camera draws.
        screen.SetLayer(Layer, true);
        Find(screen, "State").Get<Label>()!.Text = "正在点亮灯笼…  Lighting the lanterns";
        Find(screen, "Tip").Get<Label>()!.Text = "夜里灯湖最亮的那一盏，总是为晚归的人留着。";
        stage.Run.Step();
        Find(screen, "Fill").Get<Sprite>()!.FillAmount = 0.62f;
        stage.Shoot("loading");
        // The stage is 640 units high, so a window of 1440 by 720 is 1280 units wide. The backdrop
        // has to be 4 units wider than that.
        Assert.Equal(1284, Find(screen, "Backdrop").Get<Widget>()!.Width);
    }

    [Fact]
    public void Buttons_call_their_window()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        var window = gallery.Get<GalleryWindow>()!;
        SceneObject enter = Find(gallery, "Enter"), cancel = Find(gallery, "Cancel");

        stage.Tap(enter);
        Assert.Equal(1, window.Counted);
        // "Closed" is disabled, so tapping it must not count.
        stage.Tap(Find(gallery, "Closed"));
        Assert.Equal(1, window.Counted);

        // Releasing the finger outside the button is not a click.
        InputFeed.PointerDown(At(enter));
        stage.Run.Step();
        Assert.Equal("button_pressed", enter.Get<Sprite>()!.SpriteName);
        // The finger is let go over another button, so neither of the two may count a click, and
        // the first must get its normal picture back.
        InputFeed.PointerMoved(At(cancel));
        stage.Run.Step();
        InputFeed.PointerUp(At(cancel));
        stage.Run.Step();
        Assert.Equal(1, window.Counted);
        Assert.Equal("button", enter.Get<Sprite>()!.SpriteName);

        // A picture set from outside becomes the new normal one. Pressing the button and then
        // leaving it must not bring back "button".
        enter.Get<Sprite>()!.SpriteName = "button_dark";
        stage.Tap(enter);
        stage.Tap(cancel);
        Assert.Equal("button_dark", enter.Get<Sprite>()!.SpriteName);
    }

    [Fact]
    public void Text_fields_accept_typed_text()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        InputField name = Find(gallery, "Name").Get<InputField>()!, password = Find(gallery, "Password").Get<InputField>()!;
        Assert.Equal("请输入姓名…", Text(name.Object).Text);

        stage.Tap(name.Object);
        Assert.True(name.IsSelected);
        stage.Type("沈青");
        // Text that an input method is still composing is shown in the field but is not yet part
        // of its value.
        InputFeed.Composition("deng");
        stage.Run.Step();
        Assert.Equal(("沈青", "沈青deng"), (name.Value, Text(name.Object).Text));
        stage.Type("灯x");
        // Backspace takes away the x, and Home moves the caret to the front, so the next character
        // lands before the others.
        stage.Run.PressKey(Keys.Backspace);
        stage.Run.PressKey(Keys.Home);
        stage.Type("小");
        Assert.Equal("小沈青灯", name.Value);
        Assert.False(InputState.KeyHeld('a'));

        // Tab moves on to the password field, which shows one dot per character while its value
        // keeps the text.
        stage.Run.PressKey(Keys.Tab);
        stage.Type("secret");
        Assert.Equal(("secret", "••••••"), (password.Value, Text(password.Object).Text));

        // Tapping a field that had lost the focus selects its whole text.
        stage.Tap(name.Object);
        Assert.Equal("小沈青灯", name.SelectedText);
        stage.Run.PressKey(Keys.Enter);
        // No button was tapped here, so the 10 comes from Enter alone. It also gives up the
        // keyboard.
        Assert.Equal(10, gallery.Get<GalleryWindow>()!.Counted);
        Assert.False(InputState.Typing);

        // The limit is 24 characters, and an emoji needs two.
        name.Value = new string('x', 23) + "😀";
        name.Insert("😀");
        Assert.Equal(new string('x', 23), name.Value);
    }

    [Fact]
    public void Typing_continues_when_a_covered_field_is_visible_again()
    {
        using var stage = new KitStage();
        var name = Find(stage.Gallery(), "Name").Get<InputField>()!;
        var eye = KitCamera.ForLayer(Layer)!.Camera;
        stage.Tap(name.Object);
        stage.Type("lanterns");
        // Shift and Left select the last letter, "s". This selection has to survive everything
        // below.
        InputFeed.KeyDown(Keys.LeftShift);
        stage.Run.PressKey(Keys.Left);
        InputFeed.KeyUp(Keys.LeftShift);

        // While the camera does not draw the field, the game receives the keys instead.
        eye.CullingMask = 0;
        stage.Run.Step();
        stage.Type("x");
        // The key stays down on purpose, to show who owns the keyboard: the game sees it held only
        // while the field is covered.
        InputFeed.KeyDown('w');
        stage.Run.Step();
        Assert.Equal(("lanterns", "s", true), (name.Value, name.SelectedText, InputState.KeyHeld('w')));
        eye.CullingMask = 1 << Layer;
        // The y is not entered either, but the field has the keyboard again, so w no longer counts
        // as held.
        stage.Type("y");
        Assert.Equal(("lanterns", "s", false), (name.Value, name.SelectedText, InputState.KeyHeld('w')));

        // While the camera is off, nothing else needs the keys, so the typed text is kept for the field.
        eye.Object.Active = false;
        stage.Type(" li");
        stage.Type("t");
        Assert.Equal(("lanterns", "s", false), (name.Value, name.SelectedText, InputState.KeyHeld('w')));
        eye.Object.Active = true;
        stage.Run.Step();
        // The kept text replaces the selected "s": "lantern" and " lit" make 11 characters, with
        // the caret behind the last.
        Assert.Equal(("lantern lit", 11), (name.Value, name.Caret));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_field_that_is_closed_releases_the_keyboard(bool isCovered)
    {
        // Four ways to leave a field: disabling it, hiding its object, destroying the whole tree
        // and tapping an empty corner. Each gets a stage of its own, since one of them destroys
        // the root.
        foreach (var leave in (Action<KitStage, InputField>[])[
            static (_, field) => field.Enabled = false, static (_, field) => field.Object.Active = false,
            static (stage, _) => EngineObject.DestroyNow(stage.Root), static (stage, _) => stage.Run.Tap(new Vector2(20f, 20f))])
        {
            using var stage = new KitStage();
            var name = Find(stage.Gallery(), "Name").Get<InputField>()!;
            stage.Tap(name.Object);
            if (isCovered) KitCamera.ForLayer(Layer)!.Camera.CullingMask = 0;
            stage.Run.Step();
            leave(stage, name);
            // Both are static, so a field that stayed focused would keep the keys from the game
            // after it is gone.
            Assert.Equal((null, false), (InputField.Focused, InputState.Typing));
        }
    }

    [Fact]
    public void Keystrokes_keep_their_order_at_low_frame_rates()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        InputField name = Find(gallery, "Name").Get<InputField>()!, password = Find(gallery, "Password").Get<InputField>()!;
        stage.Tap(name.Object);
        // The whole sequence arrives within one frame. The first field goes a, ab, a, ac, a, ad;
        // after the tab the second goes e, ef, e.
        foreach (var stroke in "ab<c<d\tef<")
        {
            var key = stroke switch { '<' => Keys.Backspace, '\t' => Keys.Tab, _ => stroke };
            InputFeed.KeyDown(key);
            // Like a keyboard, sends text only for printable keys; Backspace and Tab come as keys
            // alone.
            if (key == stroke && key != Keys.Tab) InputFeed.Text(stroke.ToString());
            InputFeed.KeyUp(key);
        }
        stage.Run.Step();
        Assert.Equal(("ad", "e"), (name.Value, password.Value));
        // Further frames must neither handle a stroke twice nor repeat a key that has been
        // released.
        stage.Run.Step(20);
        Assert.Equal(("ad", "e"), (name.Value, password.Value));

        // The tap selects "ad", c copies it, the first v replaces it and the second appends to it.
        // Then a selects "adad" and x cuts it, which leaves the field empty.
        stage.Tap(name.Object);
        // Control is pressed for each key. A and Q are swapped on some keyboards.
        foreach (var key in "qcvvax")
        {
            InputFeed.KeyDown(Keys.LeftControl);
            InputFeed.KeyDown(key);
            InputFeed.KeyUp(key);
            InputFeed.KeyUp(Keys.LeftControl);
        }
        stage.Run.Step();
        Assert.Equal(("", "adad"), (name.Value, GameWindow.Clipboard));
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        Toggle remember = Find(gallery, "Remember").Get<Toggle>()!, simple = Find(gallery, "Simple").Get<Toggle>()!, full = Find(gallery, "Full").Get<Toggle>()!;
        stage.Tap(remember.Object);
        // "Simple" and "Full" form a group, while "Remember" stands alone and is not affected by
        // them.
        stage.Tap(full.Object);
        Assert.Equal((true, false, true), (remember.Value, simple.Value, full.Value));
        // Tapping the chosen toggle of a group leaves it on, so the group is never without a
        // choice. The single one can be switched off.
        stage.Tap(full.Object);
        Assert.True(full.Value);
        stage.Tap(remember.Object);
        Assert.False(remember.Value);
    }

    [Fact]
    public void A_slider_follows_the_finger()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        var slider = Find(gallery, "Volume").Get<Slider>()!;
        var middle = At(slider.Object);
        // Pixels per unit of the stage, so that the drag covers the same part of the slider at any
        // window height.
        var unit = GameWindow.Height / 640f;
        // The slider is 240 units wide, so 60 to the right of the middle gives 0.5 + 60 / 240 =
        // 0.75 and a bar of 180. The movement upwards has no effect.
        stage.Run.Drag(middle, middle + new Vector2(60f * unit, 30f));
        Assert.Equal(0.75f, slider.Value, 0.01f);
        Assert.Equal(slider.Value, gallery.Get<GalleryWindow>()!.Volume);
        Assert.Equal(180, slider.foreground!.Width);
    }

    [Fact]
    public void A_drop_down_list_closes_on_a_touch_elsewhere()
    {
        using var stage = new KitStage(visible: true);
        var gallery = stage.Gallery();
        var region = Find(gallery, "Region").Get<PopupList>()!;
        // Puts the focus in a text field first, because opening the list has to take it away.
        stage.Tap(Find(gallery, "Name"));
        stage.Run.Step();
        stage.Tap(region.Object);
        Assert.True(PopupList.IsOpen);
        Assert.Null(InputField.Focused);
        stage.Shoot("gallery-popup", 12);
        stage.Tap(SceneObject.Find("Drop-down List/1")!);
        Assert.Equal(("二区 剑门雪", "二区 剑门雪"), (region.Value, Text(region.Object).Text));
        Assert.False(PopupList.IsOpen);

        // Lets the first list finish closing before it is opened again.
        stage.Run.Step(20);
        stage.Tap(region.Object);
        Assert.True(PopupList.IsOpen);
        // A touch in an empty corner closes the list without changing the choice.
        stage.Run.Tap(new Vector2(20f, 20f));
        stage.Run.Step(2);
        Assert.False(PopupList.IsOpen);
        Assert.Equal("二区 剑门雪", region.Value);
    }

    [Fact]
    public void A_list_scrolls_with_momentum_and_returns_to_its_limits()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        var panel = Find(gallery, "Rows").Get<Panel>()!;
        var start = panel.Transform.LocalPosition;
        var middle = At(panel.Object);
        stage.Run.Drag(middle, middle + new Vector2(0f, 60f), 4);
        var released = panel.Transform.LocalPosition.y;
        Assert.True(released > start.y + 30f);
        // The clip region moves against the panel by the same amount, so the visible window stays
        // in place while the rows move.
        Assert.Equal(start.y - released, panel.ClipOffset.y, 0.01f);
        stage.Run.Step(30);
        Assert.True(panel.Transform.LocalPosition.y > released + 5f, "The list stops dead when the finger leaves it.");

        // Pulls the list far beyond its upper limit; the 120 steps give it time to spring back.
        stage.Run.Drag(middle + new Vector2(0f, 80f), middle - new Vector2(0f, 100f), 3);
        stage.Run.Step(120);
        Assert.Equal(start.y, panel.Transform.LocalPosition.y, 1.5f);

        // The mouse wheel also scrolls the list.
        InputFeed.PointerMoved(middle);
        InputFeed.Wheel(-1f);
        stage.Run.Step(2);
        Assert.True(panel.Transform.LocalPosition.y > start.y + 20f);
    }

    [Fact]
    public void Copies_of_active_controls_work_independently()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        var enter = Find(gallery, "Enter");
        // Text and size are changed before copying, because a copy must take the present state and
        // not that of the template.
        Text(enter).Text = "再来";
        enter.Get<Sprite>()!.SetSize(150, 50);
        var copy = SceneObject.Copy(enter, enter.Transform.Parent)!;
        copy.Transform.LocalPosition = new Vector3(0f, 260f, 0f);
        Assert.Equal((150, 50, "button", "再来"), (copy.Get<Sprite>()!.Width, copy.Get<Sprite>()!.Height, copy.Get<Sprite>()!.SpriteName, Text(copy).Text));
        stage.Run.Step();
        stage.Tap(copy);
        // The copied button still calls the original window.
        Assert.Equal(1, gallery.Get<GalleryWindow>()!.Counted);

        var slider = Find(gallery, "Volume").Get<Slider>()!;
        slider.Value = 0.5f;
        var half = SceneObject.Copy(slider.Object, slider.Transform.Parent)!.Get<Slider>()!;
        stage.Tap(Find(gallery, "Full"));
        // "Full" is on at this point, so "Simple" is copied while off, and the copy must not
        // switch itself on when it starts.
        var simple = SceneObject.Copy(Find(gallery, "Simple"), enter.Transform.Parent)!.Get<Toggle>()!;
        stage.Run.Step();
        Assert.Equal((slider.foreground!.Width, false), (half.foreground!.Width, simple.Value));

        // A copy of a disabled button looks normal once it is enabled.
        var opened = SceneObject.Copy(Find(gallery, "Closed"), enter.Transform.Parent)!.Get<Button>()!;
        opened.Enabled = true;
        Assert.Equal((enter.Get<Sprite>()!.Colour, "button"), (opened.Get<Sprite>()!.Colour, opened.Get<Sprite>()!.SpriteName));
    }

    [Fact]
    public void A_window_can_be_destroyed_by_its_own_button()
    {
        using var stage = new KitStage();
        var gallery = stage.Gallery();
        stage.Tap(Find(gallery, "Close"));
        stage.Run.Step(2);
        Assert.True(gallery == null);
        // The tapped button was under the pointer, so the camera has to let go of it along with
        // the window.
        Assert.True(KitCamera.Hovered == null);
    }
}

/// <summary>A main screen with about 60 widgets, for screenshots and measurements.</summary>
static class MainScreen
{
    public static void Build(KitStage stage)
    {
        // Places are in units from the middle of the screen. At 16:9 the stage is 640 high and
        // about 1138 wide, so an icon of 50 at x = 540 ends at 565, just inside the edge at 569.
        var hud = stage.Add<Panel>().Object;
        Atlas skin = Asset<Atlas>("logincommon", "skin"), heads = Asset<Atlas>("logincommon", "heads"), icons = Asset<Atlas>("common", "icons"), main = Asset<Atlas>("main", "hud");
        Sprite(heads, "head_2", -526, 266, 80, depth: 1);
        Sprite(main, "head_frame", -526, 266, 96, depth: 2);
        Write("27", -526, 228, 13);
        Write("沈青灯", -450, 290, 16);
        Sprite(main, "3", -438, 234, depth: 2);
        Sprite(main, "map_frame", 480, 240, 140, depth: 2);
        Sprite(main, "map_self", 480, 240, depth: 3);
        string[] menu = ["menu_bag", "menu_skill", "menu_guild", "menu_mount", "menu_setting"];
        // Runs from right to left in steps of 54: the bag is at 540 and the settings are at 324.
        for (var i = 0; i < menu.Length; i++)
        {
            Sprite(skin, "round", 540 - i * 54, 138, 50, depth: 1);
            Sprite(icons, menu[i], 540 - i * 54, 138, 30, depth: 2);
        }
        Sprite(main, "stick_base", -450, -200, depth: 0);
        Sprite(main, "stick", -430, -184, depth: 1);
        Skill("skill_attack", 490, -240, 96, "attack_frame");
        string[] skills = ["skill_flame", "skill_ice", "skill_wind", "skill_bolt", "skill_palm"];
        for (var i = 0; i < skills.Length; i++)
        {
            // Sets the skills on an arc of radius 124 around the attack button, from about 86 to
            // 198 degrees. The first lies almost straight above it at (498, -116), the last to the
            // left and slightly below at (372, -278). SinCos returns the sine first.
            var (s, c) = MathF.SinCos(MathF.PI * (0.48f + i * 0.155f));
            Skill(skills[i], 490 + c * 124f, -240 + s * 124f, 60, "skill_frame");
        }

        void Skill(string picture, float x, float y, int size, string frame)
        {
            // The icon is 10 smaller than its frame and lies below it, so the frame covers its
            // edge: a size of 60 gives 54 and 64.
            Sprite(icons, picture, x, y, size - 6, depth: 2);
            Sprite(main, frame, x, y, size + 4, depth: 4);
        }

        void Sprite(Atlas atlas, string picture, float x, float y, int size = 0, int depth = 0)
        {
            var sprite = stage.Add<Sprite>(hud, x, y);
            (sprite.Atlas, sprite.SpriteName, sprite.Depth) = (atlas, picture, depth);
            // Without a size the picture's own is used, so the atlas and name have to be set
            // before this.
            if (size > 0) sprite.SetSize(size, size);
            else sprite.MakePixelPerfect();
        }

        void Write(string text, float x, float y, int size)
        {
            var label = stage.Add<Label>(hud, x, y);
            (label.FontSize, label.Depth, label.Overflow, label.Text) = (size, 3, Overflow.Free, text);
        }
    }
}
