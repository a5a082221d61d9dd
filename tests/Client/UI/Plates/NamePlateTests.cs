/*
 * Checks how name plates are created, placed, filled and reused. Most tests build a PlateWorld,
 * request a plate through a UIHeadInfoHolder and step the game before reading headInfoLogic, which
 * stays null until HeadInfoManager creates the plate in a later frame. Changes made earlier are
 * queued in the holder. Tables are read through the static TableManager, so a test that replaces
 * one calls Reset before it creates its plates.
 */
using Engine;
using SPacket.SocketInstance;
using WidgetKit;
using static GC_ShowAtbChangeEffect;

public class NamePlateTests
{
    [Fact]
    public void Name_plates_are_created_one_per_frame_newest_first_and_reused()
    {
        // Three requests are pending before the first frame, and the one whose actor is destroyed
        // must be dropped. The first frame serves last, the newest; the next two are enough to
        // pass over gone and serve first.
        using var world = new PlateWorld();
        var (_, first) = world.Item("first");
        var (gone, dropped) = world.Item("gone");
        var (_, last) = world.Item("last");
        EngineObject.DestroyNow(gone);
        world.Game.Step();
        Assert.Equal((false, "last"), (first.headInfoLogic != null, last.headInfoLogic!.Name.Text));
        world.Game.Step(2);
        Assert.Equal("first", first.headInfoLogic!.Name.Text);
        Assert.True(dropped.headInfoLogic == null);

        var plate = last.headInfoLogic;
        last.ReleaseHeadInfo();
        Assert.False(plate.Object.Active);
        // The plate is already cached and fills the cache, so this second release must report
        // exactly one error and leave the plate usable: the next request gets the same object.
        world.Manager._maxChachedHeadInfoNum = 1;
        world.Manager.ReleaseHeadInfo(plate);
        Assert.Contains("call release head info", Assert.Single(world.Game.TakeErrors()));
        var (_, next) = world.Item("next");
        world.Game.Step();
        Assert.Same(plate, next.headInfoLogic);
        Assert.Equal(2, world.Manager._allHeadInfoLogic.Count);

        // If a character leaves before its name plate has been created, the plate is released immediately.
        var (_, leaving) = world.Item("leaving");
        leaving.ReleaseHeadInfo();
        world.Game.Step();
        Assert.True(leaving.headInfoLogic == null);
        // Reusing the plate for next emptied the cache, so this single entry is the plate of
        // leaving.
        Assert.Single(world.Manager._allCachedHeadInfoLogic);
    }

    [Fact]
    public void Name_plates_are_above_their_characters()
    {
        using var world = new PlateWorld();
        var (actor, holder) = world.Item("here");
        world.Game.Step(2);
        // Plate positions are measured from the middle of the screen. The actor starts at (0, 0,
        // 10) on the camera's axis, so its plate belongs at (0, 0).
        var place = holder.headInfoLogic!.CachedTranform;
        Assert.Equal((0f, 0f), (place.LocalPosition.x, place.LocalPosition.y));
        actor.Transform.Position = new Vector3(2f, 1f, 10f);
        world.Game.Step();
        var seen = world.Manager.CachedMainCamera!.WorldToScreen(actor.Transform.Position) - HeadInfoManager.HalfScreenSize;
        Assert.Equal((seen.x, seen.y), (place.LocalPosition.x, place.LocalPosition.y));
        // Makes sure that the actor really left the centre; otherwise the comparison above could
        // pass with two zeros.
        Assert.True(seen.x > 0f && seen.y > 0f);
        // A point behind the camera has no useful screen position, so the plate is moved out of
        // view to x = 2000.
        actor.Transform.Position = new Vector3(0f, 0f, -3f);
        world.Game.Step();
        Assert.Equal(2000f, place.LocalPosition.x);
    }

    [Fact]
    public void A_guild_flag_is_hidden_behind_other_names_and_the_map()
    {
        using var world = new PlateWorld();
        var (actor, holder) = world.Item("Mina");
        var (friend, _) = world.Item("Oskar");
        Vector3 away = new(0f, 0f, -10f);
        friend.Transform.Position = away;
        world.Game.Step(3);
        var plate = holder.headInfoLogic!;
        plate.SetNameBoardAndBloodState(true, true);
        plate.RefreshTongFlagPreview(new ClientChaTongInfo { tongId = 1 }, true);
        Assert.Equal((1f, 1f, 1f), Alphas());

        var camera = world.Manager.CachedMainCamera!;
        // The camera is at the origin and faces along z, so a z of 10 gives a point at the actor's
        // depth.
        Vector3 On(Vector3 screen) => camera.ScreenToWorld(screen with { z = 10f });
        var flag = plate.TongFlagPreview!.Transform.LocalPosition;
        // The actor is in the middle of the screen, so half the screen size plus the flag's local
        // offset is the place of the flag. With the friend's plate there, only the flag may fade.
        friend.Transform.Position = On(HeadInfoManager.HalfScreenSize + flag);
        Assert.Equal((0f, 1f, 1f), Alphas());
        friend.Transform.Position = away;
        Assert.Equal((1f, 1f, 1f), Alphas());

        UIManager.ShowUI(UIInfo.MiniMap);
        Assert.True(world.Game.StepUntil(static () => SceneObject.Find("MiniMap(Clone)") != null));
        var map = SceneObject.Find("MiniMap(Clone)")!.Transform.Find("Corner/FirstChild/Frame")!;
        world.Game.Step(5);
        // The map is drawn by the camera of its own layer. Its position goes through that camera
        // to the screen and then through the main camera into the world, which puts the actor's
        // plate behind the map.
        actor.Transform.Position = On(KitCamera.ForLayer(map.Object.Layer)!.Camera.WorldToScreen(map.Position));
        Assert.Equal((0f, 0f, 0f), Alphas());

        (float Flag, float Name, float Health) Alphas()
        {
            // Gives the fades 20 frames to finish before the values are read, so each call also
            // advances the game.
            world.Game.Step(20);
            return (plate.TongFlagPreview!.Object.GetInTree<Sprite>()!.Alpha, plate.Name.Alpha, plate.bloodBarForground.Alpha);
        }
    }

    [Fact]
    public void Changes_are_applied_once_the_name_plate_exists()
    {
        using var world = new PlateWorld();
        var (_, holder) = world.Item("early");
        int[] errands = [7, 8];
        holder.RefreshMissionNPCMissionSprite(errands);
        holder.RefreshCaption(true);
        holder.SetNameBoardAndBloodState(true, true);
        // The name plate has no owner, so these two commands cannot run and are queued again.
        holder.ChangeAttachPointToModel(2f);
        holder.ChangeAttachPointToChaRoot();
        world.Game.Step();
        var plate = holder.headInfoLogic!;
        Assert.Equal(("early", true, true), (plate.Name.Text, plate.Capation.Object.Active, plate.BloodRoot.Active));
        // After the commands have run, the holder gives its data object to the static cache. It
        // must be empty there, or the next holder to take it would apply these commands too.
        Assert.Null(holder.headInfoData);
        Assert.Empty(Assert.Single(UIHeadInfoHolder.cacheHeadInfoData).Commands);
        // Emptying the commands must not change the array that the caller passed in.
        Assert.Equal([7, 8], errands);
    }

    [Fact]
    public void A_template_that_failed_to_load_is_loaded_again_in_the_next_scene()
    {
        using var world = new PlateWorld(withTemplate: false);
        // Sets the static state by hand to that of a failed load: the template was requested, but
        // null arrived.
        HeadInfoManager.hasLoadItem = true;
        HeadInfoManager.TakeTemplate(null);
        world.Item("nobody");
        world.Game.Step(5);
        Assert.True(HeadInfoManager.hasLoadItem);
        HeadInfoManager.OnChangeScene();
        Assert.False(HeadInfoManager.hasLoadItem);
    }

    /// <summary>
    /// The forced state wins over a request: even after true the camera stays off until the force
    /// ends. The request is remembered, so false keeps it off afterwards, while null makes no
    /// request and the initial visible state returns.
    /// </summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_close_camera_hides_all_name_plates_and_then_restores_the_last_setting(bool? request, bool shownAfterwards)
    {
        using var world = new PlateWorld(withTemplate: false);
        var camera = world.Manager.CameraForNameBoard!;
        HeadInfoManager.SetForceHideNameBoardForMainCamera();
        if (request is { } show) HeadInfoManager.ShowOrHideNameBoard(show);
        Assert.False(camera.Enabled);
        HeadInfoManager.ClearForceHideNameBoardState();
        Assert.Equal(shownAfterwards, camera.Enabled);
    }

    [Fact]
    public void Name_plates_are_distributed_over_several_panels()
    {
        using var world = new PlateWorld(withTemplate: false);
        var manager = world.Manager;
        string[] Take(int count, bool visible) => [.. Enumerable.Range(0, count).Select(_ => manager.GetAttachObj(visible).Name)];
        Assert.Equal(["Third", "Fourth", "Second", "First", "Third", "Fourth"], Take(6, true));
        manager.MaxChildCount = 2;
        // Starts counting from zero again, whatever the calls above left behind. Now one panel is
        // filled up to MaxChildCount before the next: two plates in each of four panels make
        // eight, and the ninth call returns to First.
        foreach (var panel in manager.childCount.Keys.ToArray()) manager.childCount[panel] = 0;
        Assert.Equal(["First", "First", "Second", "Second", "Third", "Third", "Fourth", "Fourth", "First"], Take(9, false));
    }

    [Fact]
    public void Gains_float_up_one_by_one_or_faster_if_many_are_queued()
    {
        using var world = new PlateWorld();
        var plate = world.Plate();
        int Rising() => plate.CachedTranform.Object.GetAllInTree<TweenPosition>(inactive: false).Length;
        for (var i = 1; i <= 5; i++) plate.ShowMoveUpLogicNew("Health", i, 41);
        plate.SetNeedRunMoveUpLogic(true);
        world.Game.Step();
        // Of five gains, three start in the first frame and two wait. With the shorter queue the
        // pace drops: 14 frames later only one more has started, and the first three are still
        // moving.
        Assert.Equal((3, 2), (Rising(), plate.moveUpQueue.Count));
        world.Game.Step(14);
        Assert.Equal((4, 1), (Rising(), plate.moveUpQueue.Count));
        world.Game.Step(80);
        Assert.Equal(0, Rising());

        // A reused name plate must not show the gains of its previous owner.
        plate.InitState();
        // InitState also withdraws the permission given by SetNeedRunMoveUpLogic, so this gain
        // does not rise, although the earlier ones started within one frame.
        plate.ShowMoveUpLogicNew("Health", 6, 41);
        world.Game.Step(30);
        Assert.Equal(0, Rising());
    }

    [Theory]
    [InlineData(34, false, true)]
    [InlineData(34, true, false)]
    [InlineData(36, false, false)]
    public void A_name_plate_shows_the_name_and_in_some_arenas_the_health(int scene, bool dead, bool healthShown)
    {
        using var world = new PlateWorld();
        ClientNetMng.GetInstance()!.CreateMainClientCI().iCurScnID = scene;
        var cha = MovementWorld.Create(7, GlobalDefine.ClientChaType.ClientCha_NPC, 0f, 10f);
        (cha.Name, cha.Title, cha.isDie) = ("Ada", "Keeper", dead);
        var holder = new UIHeadInfoHolder();
        holder.CreateHeadInfo(cha.Object, cha);
        holder.RefreshClientChaNameBoard();
        world.Game.Step(2);
        var plate = holder.headInfoLogic!;
        Assert.Equal(("Ada", "Keeper", healthShown), (plate.Name.Text, plate.Title.Text, plate.BloodRoot.Active));
    }

    // The expected font style of the name, whether it overrides the character's own style, and the expected style of the title.
    [Theory]
    [InlineData(NameBordType.MainPlayer, false, false, 1, false, 3)]
    [InlineData(NameBordType.MainPlayer, false, true, 15, true, 3)]
    [InlineData(NameBordType.OtherPlayer, false, false, 4, false, 6)]
    [InlineData(NameBordType.OtherPlayer, true, false, 7, false, 6)]
    [InlineData(NameBordType.OtherPlayer, false, true, 13, true, 6)]
    [InlineData(NameBordType.NPC, false, false, 8, false, 9)]
    [InlineData(NameBordType.NPC, true, false, 10, false, 11)]
    [InlineData(NameBordType.NPC, true, true, 13, true, 11)]
    [InlineData(NameBordType.Teleport, false, false, 12, true, -1)]
    [InlineData(NameBordType.Monster, false, false, -1, false, -1)]
    public void Names_are_styled_by_kind_and_relation(NameBordType type, bool foe, bool dead, int style, bool enforced, int titleStyle)
    {
        // Styles depend on the character and the player, so no plate is needed. Group 2 is the
        // player's, which makes group 3 a foe. Death outranks enmity for the name but not for the
        // title: a dead hostile NPC gets 13 instead of 10 and keeps title style 11.
        using var world = new MovementWorld();
        var cha = MovementWorld.Create(20, GlobalDefine.ClientChaType.ClientCha_NPC, 52f, 50f);
        (world.Player.GetGroup, cha.GetGroup, cha.isDie) = (2, foe ? 3 : 2, dead);
        var holder = new UIHeadInfoHolder { headInfoObtainObj = cha };
        var forced = false;
        Assert.Equal((style, titleStyle), (holder.GetDefaultNameFontStyle(type, ref forced), holder.GetDefaultTitleFontStyle(type)));
        Assert.Equal(enforced, forced);
    }

    [Fact]
    public void Only_the_players_own_leader_mark_is_shown()
    {
        using var world = new PlateWorld();
        var player = ObjManager.Instance.PlayerCha = new SceneObject("player").Add<ClientCha>();
        player.SetIsMainPlayer(true);
        ClientGroupManager.Instance.AddUnit(player.GetcharID(), "player");
        Assert.Equal([true, false], new[] { player, new SceneObject("other").Add<ClientCha>() }.Select(cha =>
        {
            var holder = world.Item(cha.Object.Name).Holder;
            world.Game.Step(2);
            holder.headInfoObtainObj = cha;
            holder.RefreshClientChaNameBoard();
            return holder.headInfoLogic!.Capation.Object.Active;
        }));
    }

    [Theory]
    [InlineData(Atb_Type.HP, AtbChange_Type.Add, 41)]
    [InlineData(Atb_Type.HP, AtbChange_Type.DrainLife, 17)]
    [InlineData(Atb_Type.HP, AtbChange_Type.Thorns, 18)]
    [InlineData(Atb_Type.MP, AtbChange_Type.DrainLife, 40)]
    [InlineData(Atb_Type.HP, AtbChange_Type.Sub, 0)]
    public void Restored_health_and_mana_float_up_in_their_own_style(Atb_Type number, AtbChange_Type change, int style)
    {
        using var world = new PlateWorld();
        var player = ObjManager.Instance.PlayerCha = new SceneObject("player").Add<ClientCha>();
        player.headInfoHodler = world.Item("player").Holder;
        world.Game.Step(2);
        new GC_SHOWATBCHANGEEFFECTHandler().Execute(new GC_ShowAtbChangeEffect { EAtb_Type = (int)number, EAtbChange_Type = (int)change, IAtbChangeNum = 50 });
        // A style of 0 in the test data means that nothing may be queued. The queue is read before
        // another frame runs, so a gain is still waiting in it.
        Assert.Equal(style > 0 ? [(50, style)] : [], player.headInfoHodler!.headInfoLogic!.moveUpQueue.Select(static gain => (gain.nNum, gain.nColorID)));
    }

    /// <summary>
    /// At a height of 960, size 20 grows by half to 30, but size 30 only by a third to 40. At 640
    /// the size of 48 is kept.
    /// </summary>
    [Theory]
    [InlineData(640, 48, 48)]
    [InlineData(960, 30, 40)]
    [InlineData(960, 20, 30)]
    [InlineData(1440, 15, 30)]
    public void Text_grows_with_the_screen_up_to_a_limit(int height, int size, int expected)
    {
        using var world = new PlateWorld();
        world.Game.Run.Resize(height * 16 / 9, height);
        world.Game.Tables["FontStyle"] = $$"""[{"Id": 1, "FontSize": {{size}}}]""";
        GCGame.Table.TableManager.Reset();
        var plate = world.Plate();
        plate.RefreshName("Lantern", false, 1, 40, Colour.White);
        Assert.Equal(expected, plate.Name.FontSize);
    }

    /// <summary>When the screen is resized, the new root is notified last and only then adjusts its own height.</summary>
    [Fact]
    public void Name_plates_keep_their_size_with_the_ui_root_of_a_second_login()
    {
        using var world = new PlateWorld();
        var plate = world.Plate();
        plate.RefreshCaption(true, true);
        plate.SetNameBoardAndBloodState(true, true);
        GameManager.gameManager.ActiveScene.UIRoot = SceneObject.Copy(BuiltIn.Load("Prefab/Logic/UI Root"));
        world.Game.Run.Resize(1366, 768);
        world.Game.Step(2);
        const float scale = 768f / 720f;
        // The scale is 768 / 720, about 1.067, and fonts, caption and health bar must agree on it
        // exactly. The name's size of 20 becomes 21.33, which is used as 21.
        Assert.Equal((scale, scale, scale), (HeadInfoManager.FontScale, plate.Capation.Transform.LocalScale.x, plate.BloodRoot.Transform.LocalScale.y));
        Assert.Equal(21, plate.Name.FontSize);
    }

    /// <summary>If the text or the window size changes while a bubble is visible, the bubble must look the same as a new one.</summary>
    [Fact]
    public void A_speech_bubble_adapts_to_its_text()
    {
        const string yes = "Yes.", tale = "Forty-one, forty-two … forty-two. There were forty-three.";
        using var world = new PlateWorld();
        world.Game.Tables["FontStyle"] = """[{"Id": 39, "FontSize": 16}]""";
        GCGame.Table.TableManager.Reset();
        var (speaker, said) = (world.Plate(), "");
        List<int> heights = [];
        foreach (var (words, height) in new[] { (yes, 720), (tale, 720), (yes, 720), (yes, 1440), (tale, 1440), (tale, 480), (yes, 480), (tale, 720) })
        {
            world.Game.Run.Resize(height * 16 / 9, height);
            // The speaker is told only about new words. In the fourth and sixth rounds just the
            // window size changes, so its bubble has to adapt without a call.
            if (words != said) speaker.RefreshSpeechBubble(said = words, null);
            var other = world.Plate();
            other.RefreshSpeechBubble(words, null);
            world.Game.Step(2);
            Assert.Equal(Bubble(other), Bubble(speaker));
            heights.Add(speaker.SpeechBubbleSprite!.Height);
        }
        // Guards against bubbles that are equal but never change: the long text needs a taller one
        // than the short text at 720, and a still taller one at 1440.
        Assert.True(heights[1] > heights[0] && heights[4] > heights[1], string.Join(" ", heights));

        static (Vector3, int, Vector2, Vector2, int) Bubble(UIHeadInfo plate) => (plate.SpeechBubbleRoot.Transform.LocalPosition,
            Maths.Nearest(plate.SpeechBubbleSprite!.Transform.LocalPosition.y), plate.SpeechBubbleSprite.LocalSize, plate.SpeechBubbleLabel.LocalSize, plate.SpeechBubbleLabel.FontSize);
    }

    [Fact]
    public void An_incomplete_gradient_colour_becomes_white()
    {
        using var world = new PlateWorld();
        // TopColor has three parts and no alpha, so it is replaced by white instead of being
        // completed. BottomColor has all four and is used as given.
        world.Game.Tables["FontStyle"] = """[{"Id": 1, "FontSize": 20, "TopColor": [1, 0, 0], "BottomColor": [1, 0, 0, 1]}]""";
        GCGame.Table.TableManager.Reset();
        var plate = world.Plate();
        plate.RefreshName("Lantern", false, 1, 40, Colour.White);
        Assert.Equal((Colour.White, new Colour(1f, 0f, 0f, 1f)), (plate.Name.GradientTop, plate.Name.GradientBottom));
    }

    /// <summary>
    /// Level -1 gives no text, level 0 takes dictionary entry 5925, and levels 3 and 11 show the
    /// office name. At 11 a steward value of 1 replaces that with entry 4730, while at 12 only the
    /// guild name is left.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, "")]
    [InlineData(0, 0, "Willows #5925")]
    [InlineData(3, 0, "Willows Scout")]
    [InlineData(11, 0, "Willows Scout")]
    [InlineData(11, 1, "Willows #4730")]
    [InlineData(12, 1, "Willows")]
    public void A_guild_is_shown_with_the_members_rank(int level, int steward, string expected)
    {
        using var world = new PlateWorld();
        world.Game.Tables["StrDictionary"] = """[{"Id": 5925, "StrDictionary": "#5925"}, {"Id": 4730, "StrDictionary": "#4730"}]""";
        GCGame.Table.TableManager.Reset();
        var plate = world.Plate();
        plate.RefreshTongAndPost(new ClientChaTongInfo { tongId = 1, tongName = "Willows", officerLevel = level, isDeno = steward, officeName = "Scout" }, true, 1, 41);
        Assert.Equal(expected, plate.TongAndPost.Text);
        Assert.True(plate.TongAndPost.Transform.LocalPosition.y > plate.Name.Transform.LocalPosition.y);
    }
}
