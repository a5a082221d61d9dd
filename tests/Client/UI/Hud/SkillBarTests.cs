using Engine;
using WidgetKit;
using static GlobalDefine;

/// <summary>Tests for the skill bar in the village, with the real window and touch input.</summary>
public sealed class SkillBarTests : IDisposable
{
    const int Treasure = 9;

    // Use new(level: 40, isDrawn: true) to save screenshots.
    readonly LaunchWorld world = new(level: 40);

    public SkillBarTests()
    {
        world.Start();
        world.LogIn("Maple");
        world.EnterVillage("Maple");
        Assert.True(world.Until(static () => Book.OwnSkillInfo[7] > 0), "The second half of the wheel is empty.");
    }

    public void Dispose() => world.Dispose();

    static ClientCha Self => ObjManager.Instance.PlayerCha;
    static ClientCI Data => ClientCI.GetClientCI()!;
    static SkillBarLogic Bar => SkillBarLogic.Instance()!;
    static SkillLogicManager Book => Data.SkillManager;
    static bool IsRequested => Self.GetCurrStateType() == RoleState.STATE_PREPARE_SKILL;

    void Rest()
    {
        // Wait until the server has responded to the last press, and until a rejected skill is no longer retried.
        Assert.True(world.Until(static () => !IsRequested && PlayerControl.Instance!.needReuseSkillIndex < 0, 120));
        for (var i = 0; i < SkillLogicManager.MAX_COOLDOWN_TIMER_NUM; i++) Book.SetCoolDown(i, 0f);
        Self.BreakCurMethod();
        Self.stateManager!.ChangeState(RoleState.STATE_IDLE, 0f, true);
        SetPower(1000, 3000);
    }

    /// <summary>Sets the player's mana and rage, and sets them again if the server changes them.</summary>
    void SetPower(int mana, int rage)
    {
        for (var i = 0; i < 20 && (i == 0 || Self.manaPoint != mana || Self.ragePoint != rage); i++)
        {
            Data.SetAtb((int)CharAtb.ChgAtb_MP, mana, -1);
            Data.SetAtb((int)CharAtb.ChgAtb_Dander, rage, -1);
            world.Run.Step(4);
        }
    }

    static Vector2 PlaceOf(SceneObject button) => KitCamera.ForLayer(button.Layer)!.Camera.WorldToScreen(button.Transform.Position);

    void Press(SceneObject button)
    {
        InputFeed.TouchBegan(1, PlaceOf(button));
        world.Run.Step();
    }

    void Release(SceneObject button)
    {
        InputFeed.TouchEnded(1, PlaceOf(button));
        world.Run.Step();
    }

    [Fact]
    public void Every_button_responds_in_the_frame_it_is_pressed() => PressAll();

    void PressAll()
    {
        for (var half = 0; half < 2; half++)
        {
            for (var slot = 0; slot < Bar.MySkillBarInfo.Length; slot++)
            {
                if (slot < 8 && slot / 4 != half || Bar.MySkillBarInfo[slot].SkillIndex < 0) continue;
                Rest();
                // The treasure button covers the finisher and has the same key, so it is only shown while it is being tested.
                if (slot == Treasure) Bar.ShowQiBaoButton(true);
                var button = Bar.MySkillBarInfo[slot].buttonInfo!;
                var size = button.Transform.LocalScale.x;
                Press(button);
                // On a busy machine, the server may respond before the frame ends, so the skill may have started already.
                Assert.True(IsRequested || Self.GetCurrStateType() == RoleState.STATE_SKILL, $"{button.Name} sends no request.");
                Assert.True(button.Transform.LocalScale.x < size, $"{button.Name} doesn't look pressed.");
                Release(button);
                if (slot == Treasure) Bar.ShowQiBaoButton(false);
            }
            Turn(byDrag: half > 0);
        }
    }

    void Turn(bool byDrag)
    {
        Rest();
        var gear = Bar.m_Turntable.Gears;
        if (byDrag) Drag(PlaceOf(Bar.m_FirstChild.Transform.Find("Hold")!.Object), new Vector2(8f, 8f));
        else world.Run.Tap(PlaceOf(Bar.m_TurnButton!));
        Assert.True(Bar.m_Turntable.Turning);
        Press(Bar.m_SkillSideWays!);
        Assert.False(IsRequested, "A skill is requested while the wheel turns.");
        Release(Bar.m_SkillSideWays!);
        Assert.True(world.Run.StepUntil(() => !Bar.m_Turntable.Turning, 12));
        Assert.Equal(gear == 0 ? 4 : 0, Bar.m_Turntable.Gears);
    }

    /// <summary>The scene changes while a finger is holding the attack button down and the wheel is turning.</summary>
    [Fact]
    public void No_button_stays_pressed_after_a_scene_change()
    {
        const int changes = 2;
        for (var i = 0; i < changes; i++)
        {
            Rest();
            var (scene, attack) = (GameManager.gameManager.RunningScene == 101 ? 102 : 101, PlaceOf(Bar.m_SkillAttackBt!));
            InputFeed.TouchBegan(1, attack);
            Bar.SwitchOverBtnHandler();
            world.Run.Step();
            Data.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, scene, 0, 0, true);
            Assert.True(world.Until(() => GameManager.gameManager.RunningScene == scene
                && Self != null && Self.modelObj != null && SkillBarLogic.Instance() is { m_Turntable.Turning: false }));
            InputFeed.TouchEnded(1, attack);
            world.Run.Step(10);
        }
        Rest();
        world.Run.Step(10);
        Assert.False(IsRequested, "The attack continues after the button was released.");
        PressAll();
    }

    [Fact]
    public void A_buff_highlights_the_button_of_its_skill()
    {
        const int effect = 60;
        var buff = new Buff();
        buff.allEffectLogicHandler.Add(new HighLightEffectHandler { highLightSkillID = [Book.OwnSkillInfo[2]], highLightEffectID = effect });
        Self.buffManager!.allCurrentBuffSortByTime.Add(buff);
        world.Run.Step(4);
        Assert.Equal([0, 0, effect, 0], Bar.MySkillBarInfo[..4].Select(static slot => slot.effectID));
        Assert.True(world.Until(static () => Light is { Width: > 72 } light && light.Panel != null), "The highlight is not visible.");
        Self.buffManager.allCurrentBuffSortByTime.Clear();
        world.Run.Step(4);
        Assert.Equal((0, 0), (Bar.MySkillBarInfo[2].effectID, Bar.MySkillBarInfo[2].effectGlobalID));
        Assert.Null(Light);
    }

    static Sprite? Light => Bar.MySkillBarInfo[2].buttonInfo!.GetInTree<EffectControl>().Lives(out var effect) ? effect.GetInTree<Sprite>() : null;

    /// <summary>Drags in several steps. None of them is long enough to turn the wheel on its own.</summary>
    void Drag(Vector2 from, Vector2 way)
    {
        InputFeed.TouchBegan(1, from);
        for (var i = 0; i < 5; i++, from += way)
        {
            world.Run.Step();
            InputFeed.TouchMoved(1, from + way);
        }
        world.Run.Step();
        InputFeed.TouchEnded(1, from);
        world.Run.Step();
    }

    [Fact]
    public void A_skill_that_cannot_be_used_looks_disabled_and_sends_no_request()
    {
        Rest();
        SetPower(0, 1999);
        var first = Bar.MySkillBarInfo[0];
        Assert.True(world.Until(() => first.grayPicInfo!.Active));
        var place = Self.Transform.Position;
        // A disabled finisher must not pass the click on to the ground.
        foreach (var button in (SceneObject[])[first.buttonInfo!, Bar.m_SkillBiSha1!])
        {
            Press(button);
            Assert.False(IsRequested, $"{button.Name} sends a request.");
            Release(button);
        }
        Assert.False(Self.PathFinderIns.IsAutoPath());
        Assert.Equal((false, 0.367f + 0.633f * 1999f / Data.GetAtb(CharAtb.ChgAtb_MaxDander)), (Bar.m_Effect!.Active, Bar.m_nuqiSp!.FillAmount));

        Bar.ChangeRage(5, 0);
        Assert.Equal(0.367f, Bar.m_nuqiSp.FillAmount);

        Rest();
        Assert.True(world.Until(() => !first.grayPicInfo!.Active && Bar.m_SkillBiSha1Btn!.Enabled));
        CoolDown(Treasure, Bar.m_SkillLightCDPic!);
        var timer = CoolDown(0, first.CDPicInfo!);
        Press(first.buttonInfo!);
        Assert.False(IsRequested, "A skill is requested during its cooldown.");
        Release(first.buttonInfo!);
        Assert.True(world.Until(static () => PlayerControl.Instance!.needReuseSkillIndex < 0));
        Book.SetCoolDown(timer, 0f);
        world.Run.Step(4);
        Assert.Equal((false, true), (first.CDPicInfo!.Object.Active, Bar.m_ReadyPics[0]!.Object.Active));
        world.Run.Step(15);
        Assert.False(Bar.m_ReadyPics[0]!.Object.Active);
    }

    /// <summary>Sets the cooldown to half its duration, and asserts that half of the button is covered. Returns the index of the cooldown.</summary>
    int CoolDown(int slot, Sprite cover)
    {
        var group = GameManager.gameManager.MethodManager.GetModelPlayerSkillByID(Bar.MySkillBarInfo[slot].SkillIndex)!.GetModelMethodGroup(0)!;
        Book.SetCoolDown(group.coolDownIndex, group.GetMethodGroupCoolDown(1) / 2f);
        world.Run.Step(4);
        Assert.Equal((true, 0.5f), (cover.Object.Active, MathF.Round(cover.FillAmount, 1)));
        return group.coolDownIndex;
    }
}
