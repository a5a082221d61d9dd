/*
 * Drives script windows in the whole client and checks them through their labels, sprites and
 * buttons. ContentStage starts the client for each test, opens windows, taps and takes pictures,
 * and its Run steps the frames. Windows open and react over several frames, so a test first causes
 * something, by a script call or a changed character, then steps until the effect shows. When
 * nothing is supposed to happen, it steps for a fixed time and checks that nothing did.
 */
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>Tests for windows that are opened, filled and closed only by scripts, in the complete client with the real content.</summary>
public sealed class ScriptWindowTests : IDisposable
{
    readonly ContentStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_news_window_opens_shows_its_text_and_closes()
    {
        var lua = LuaManager.GetInstance();
        // Stands for the moment after login at which the scripts open the news by themselves.
        lua.BetterCallFunction("MissionManager.SetMissionLoginState", true);
        Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao)));
        var module = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.HouGongGao)!;
        stage.Run.Step(3);
        stage.Shoot("announcement");
        Assert.Contains("Lanternlake", module.List_Label[1].Text);

        // The toggle is what sets ShowHouGongGaoOnceInDay; the button closes the window and must
        // come second.
        stage.Tap(module.List_Toggle[0].Object);
        stage.Tap(module.List_Button[0].Object);
        stage.Run.Step(2);
        Assert.False(UIManager.Instance.IsUIShow(UIInfo.HouGongGao));
        Assert.True(PlayerPreferenceData.ShowHouGongGaoOnceInDay);
        // The script has to let go of the closed window, or it would go on using it.
        Assert.Equal("nil", lua.DoString<string>("return tostring(HouGongGao.window)"));

        // The window closes when a fight starts so that it does not get in the player's way.
        UIManager.ShowUI(UIInfo.HouGongGao);
        Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao)));
        var player = ClientNetMng.GetInstance().CreateMainClientCI();
        player.IsInBattleStatus = true;
        Assert.True(stage.Run.StepUntil(() => !UIManager.Instance!.IsUIShow(UIInfo.HouGongGao)));

        // Features unlocked during a fight are announced afterwards, because the window would block the keys.
        ObjManager.Instance.PlayerCha = MovementWorld.Create(7, GlobalDefine.ClientChaType.ClientCha_MainPlayer, 5f, 5f);
        lua.DoString("HandleFunctionFlagChanged(Functions.Bag, 1)");
        // Up to 120 steps go by with no announcement while the fight lasts. The unlock must be
        // remembered, since nothing triggers it again once the fight is over.
        Assert.False(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.SkillUnlockUIRoot), 120));
        player.IsInBattleStatus = false;
        Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.SkillUnlockUIRoot)));
    }

    [Fact]
    public void A_hint_disappears_behind_other_windows_and_returns()
    {
        ClientNetMng.GetInstance().CreateMainClientCI();
        // Kept in a variable because the character is taken away and put back further down.
        var hero = ObjManager.Instance.PlayerCha = MovementWorld.Create(7, GlobalDefine.ClientChaType.ClientCha_MainPlayer, 5f, 5f);
        stage.Open(UIInfo.PlayerFrameRoot);
        LuaManager.GetInstance().DoString("Hints.Wake()");
        NewBieGuideManager.Instance.StartGuideGroup(2);
        Assert.True(stage.Run.StepUntil(IsHinted));

        MessageBoxLogic.OpenOKBox("The wind rises");
        Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.MessageBox)));
        stage.Run.Step(2);
        Assert.False(IsHinted());
        // The hint must not run out while it is covered, however long the message box stays open.
        stage.Run.Step(1200);
        UIManager.CloseUI(UIInfo.MessageBox);
        Assert.True(stage.Run.StepUntil(IsHinted));

        // During a scene change, there is no player character.
        ObjManager.Instance.PlayerCha = null!;
        stage.Run.Step(2);
        Assert.False(IsHinted());
        ObjManager.Instance.PlayerCha = hero;
        Assert.True(stage.Run.StepUntil(IsHinted));

        static bool IsHinted() => UIManager.Instance!.IsUIShow(UtilsForLua.GetUIPathData("Prefab/UI/Hint")!);
    }

    [Fact]
    public void A_notice_disappears_after_a_while()
    {
        stage.Open(UIInfo.CentreNotice);
        CentreNoticeLogic.AddNotice("The wind rises");
        var module = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.CentreNotice)!;
        stage.Run.Step(3);
        stage.Shoot("notice");
        Assert.Equal(("The wind rises", true), (module.List_Label[0].Text, module.List_Object[0].Active));
        // Twelve steps of 0.3 seconds give the notice 3.6 seconds to go away.
        Assert.True(stage.Run.StepUntil(() => !module.List_Object[0].Active, 12, 0.3f));
    }

    [Fact]
    public void A_notice_does_not_cover_the_revive_window()
    {
        stage.Open(UIInfo.CentreNotice);
        CentreNoticeLogic.AddNotice("The wind rises");
        var board = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.CentreNotice)!.List_Sprite[0];
        // Remembered before the revive window opens, to check at the end that the notice returns
        // to exactly this place.
        var place = board.Transform.Position;
        var choice = stage.Open(UIInfo.RestartRoot).Transform.Find("Frame")!.Get<Sprite>()!;
        CentreNoticeLogic.AddNotice("The wind falls");
        stage.Run.Step(12);
        stage.Shoot("notice-fallen");
        // The top of the notice has to lie below the bottom edge of the window's frame.
        Assert.True(board.WorldCorners[2].y < choice.WorldCorners[0].y);
        UIManager.CloseUI(UIInfo.RestartRoot);
        stage.Run.Step(3);
        Assert.Equal(place, board.Transform.Position);
    }

    [Fact]
    public void New_levels_are_announced_together_and_never_to_the_next_character()
    {
        var lua = LuaManager.GetInstance();
        // Replaces two script functions: the test decides when it is calm, and each notice is
        // added to a text with a semicolon after it, so that counting semicolons counts notices.
        lua.DoString("""
            calm, announced = false, ""
            Hints.IsCalm = function() return calm end
            UICenterNoticeLogic = { AddStrNotice = function(_, news) announced = announced .. news .. ";" end }
            """);
        var hero = ClientNetMng.GetInstance().CreateMainClientCI();
        Reach(2, health: 110);
        stage.Run.Step(9);
        Reach(3, health: 125);
        stage.Run.Step(30);
        lua.DoString("calm = true");
        stage.Run.Step(30);
        // Exactly one notice, for level 3. The health is +125, the gain since before the first
        // change, not the 15 between 110 and 125.
        Assert.Matches(@"^[^;]*3\b[^;]*\+125;$", lua.DoString<string>("return announced"));

        Reach(4, health: 140);
        // No step lies between reaching level 4 and leaving the character, so the news is still
        // waiting and has to be dropped. It is calm by now, so nothing else would hold it back.
        lua.DoString("ReChooseRole()");
        stage.Run.Step(60);
        Assert.Single(lua.DoString<string>("return announced")!, ';');

        // Health is set only after the scripts have heard of the new level, so they must not read
        // the gain at once.
        void Reach(int level, int health)
        {
            hero.SetAtb((int)GlobalDefine.CharAtb.ChgAtb_Level, level, -1);
            lua.DoString("PlayerFrameLogic.ChangeLev()");
            hero.SetAtb((int)GlobalDefine.CharAtb.ChgAtb_MaxHP, health, -1);
        }
    }

    [Fact]
    public void The_target_frame_shows_the_selected_character()
    {
        var wolf = new SceneObject("wolf").Add<ClientCha>();
        (wolf.Name, wolf.objAttrID) = ("Grey wolf", 1);
        var target = GameManager.gameManager.ActiveScene!.TargetFrameLogic;
        target.ChangeTarget(wolf);
        Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.TargetFrameRoot)));
        target.ChangeHP(30, 120);
        target.ChangePZ(5, 10);
        stage.Run.Step(3);
        stage.Shoot("target");
        var frame = OneBloodBarLogic.Instance()!;
        Assert.Equal(("Grey wolf", "30/120"), (frame.List_Label[0].Text, frame.List_Label[2].Text));
        // 30 of 120 fills a quarter of the bar, 5 of 10 half of it.
        Assert.Equal((0.25f, 0.5f), (frame.List_Sprite[0].FillAmount, frame.List_Sprite[2].FillAmount));
        // The label has to follow the change at once, as no step comes before the check.
        wolf.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_Level, 7, false);
        Assert.Contains("7", frame.List_Label[1].Text);
        Assert.True(target.IsSameTarget(wolf));
        Assert.False(target.IsSameTarget(new SceneObject("other").Add<ClientCha>()));
        target.HideUI();
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.TargetFrameRoot));

        // The target is deselected while the frame is still opening.
        EngineObject.DestroyNow(UIManager.Instance.GetUIGameObject(UIInfo.TargetFrameRoot));
        target.ChangeTarget(wolf);
        target.ChangeTarget(wolf);
        target.HideUI();
        // Hiding does not stop the loading, so the window must still stay hidden when it arrives
        // during the 60 steps.
        Assert.True(UIManager.Instance.IsUILoading(UIInfo.TargetFrameRoot.name));
        stage.Run.Step(60);
        Assert.False(UIManager.Instance.IsUIShow(UIInfo.TargetFrameRoot));
    }

    [Fact]
    public void The_revive_window_reopens_until_the_player_answers()
    {
        var hero = new SceneObject("hero").Add<ClientCha>();
        hero.isDie = true;
        ObjManager.Instance.PlayerCha = hero;
        var lua = LuaManager.GetInstance();
        lua.CallFunction("ReviveManager.ShowUI");
        Assert.True(IsReviveOffered());
        UIManager.CloseUI(UIInfo.RestartRoot);
        // Makes sure that the window is really closed, since otherwise the next check could pass
        // on the old one.
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RestartRoot));
        Assert.True(IsReviveOffered());
        // This ends the offer, while UIManager.CloseUI only closed the window and let the scripts
        // bring it back.
        lua.CallFunction("ReviveManager.CloseUI");
        Assert.False(IsReviveOffered());

        // Waits up to 3.6 seconds, 12 steps of 0.3, for the window. When it is not expected, the
        // whole time passes.
        bool IsReviveOffered() => stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.RestartRoot), 12, 0.3f);
    }
}
