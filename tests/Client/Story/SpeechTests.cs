/*
 * Checks when a character speaks, using table rows whose text is their own ID, so that a returned
 * string names the row that was chosen. On raises an event and Said reads the bubble, while idle
 * chatter is driven by passing time to OnUpdate. The constructor must write the tables before it
 * builds the speech map, and it gives the character its attribute ID and head display before the
 * speech manager is initialised. One further test covers the story dialog, with its speaker name
 * and its closing notification.
 */
using Engine;
using static GlobalDefine;
using static SpeechBubbleManager.SpeechEvent;

public sealed class SpeechTests : IDisposable
{
    const int Speaker = 40, Keeper = 50, Other = 51;

    readonly MovementWorld world = new();
    readonly ClientCha keeper;
    readonly SpeechBubbleManager speech;

    public SpeechTests()
    {
        string Line(int id, int kind, int param, int chance = 100) =>
            $$"""{ "Id": {{id}}, "RoleAttrID": {{Keeper}}, "TriggerType": {{kind}}, "TriggerParam": [{{param}}], "RandNum": {{chance}}, "Text": "{{id}}", "ExistTime": 2 }""";
        // TriggerParam depends on the trigger type: a mission ID for type 4 and a percentage of
        // health for type 6. Text 21 is not expected anywhere, so hearing it fails a test.
        world.Game.Tables["NPCSpeech"] = "[" + string.Join(", ", Line(10, 0, 0), Line(20, 2, 3), Line(21, 9, 0), Line(40, 4, 7), Line(50, 5, 0),
            Line(68, 6, 80), Line(65, 6, 50), Line(62, 6, 20), Line(70, 7, 0)) + "]";
        GCGame.Table.TableManager.Reset();
        SpeechBubbleManager.InitGlobalSpeechMap();
        keeper = MovementWorld.Create(Speaker, ClientChaType.ClientCha_NPC, 90f, 90f);
        keeper.objAttrID = Keeper;
        keeper.headInfoHodler = new UIHeadInfoHolder { headInfoObtainObj = keeper };
        speech = new SpeechBubbleManager(keeper);
        speech.Init();
        GameManager.gameManager.ClientNetType = ClientNetConnectType.Client_Local;
    }

    public void Dispose() => world.Dispose();

    /// <summary>Returns the last speech as the ID of its table row, and hides it.</summary>
    string Said()
    {
        // The text is read before it is hidden. If it stayed, a silent event could not be told
        // from one that repeats the last speech.
        var words = keeper.headInfoHodler!.ValidCommandQueue().speechBubbleText;
        speech.HideSpeechBubble();
        return words ?? "";
    }

    string On(SpeechBubbleManager.SpeechEvent what, int mission = 0)
    {
        speech.TriggerEvent(what, 0f, mission, 0);
        return Said();
    }

    [Fact]
    public void In_a_story_the_player_speaks_under_the_name_of_the_character()
    {
        var window = new SceneObject("story").Add<StoryDialogLogic>();
        window.m_SpeakerName = new SceneObject("who").Add<WidgetKit.Label>();
        world.Player.Name = "Ada";
        window.ShowStoryUI(false, "", "No.", -1);
        Assert.Equal("Ada", window.m_SpeakerName.Text);

        var isNotified = false;
        // An exception in one handler normally keeps the later handlers of a delegate from
        // running. The second handler must still be notified here, and the failure must end up as
        // a single reported error.
        StoryDialogLogic.StoryDialogClosed = static () => throw new InvalidOperationException("One fails.");
        StoryDialogLogic.StoryDialogClosed += () => isNotified = true;
        EngineObject.DestroyNow(window);
        Assert.True(isNotified);
        Assert.Single(world.Game.TakeErrors());
    }

    [Fact]
    public void Each_event_has_its_own_speech()
    {
        Assert.Equal("10", On(SPEECHEVENT_BORN));
        Assert.Equal("", On(SPEECHEVENT_BORN));
        // The row asks for mission 7, so mission 6 stays silent, and mission 7 is answered just
        // once.
        Assert.Equal("", On(SPEECHEVENT_MISSIONFINISH, 6));
        Assert.Equal("40", On(SPEECHEVENT_MISSIONFINISH, 7));
        Assert.Equal("", On(SPEECHEVENT_MISSIONFINISH, 7));
        Assert.Equal("50", On(SPEECHEVENT_INBATTLE));
        Assert.Equal("", On(SPEECHEVENT_INBATTLE));
        // Leaving the battle makes the battle speech available again. Without this event, the
        // second attempt above was silent.
        On(SPEECHEVENT_OUTBATTLE);
        Assert.Equal("50", On(SPEECHEVENT_INBATTLE));
    }

    [Fact]
    public void Health_thresholds_trigger_speeches_from_the_highest_down()
    {
        keeper.SetChaAtb((int)CharAtb.ChgAtb_MaxHP, 100, false);
        keeper.SetChaAtb((int)CharAtb.ChgAtb_HP, 45, false);
        // Each event yields one speech at most. A health of 45 out of 100 is below 80 and 50, so
        // two events give 68 and 65, and the third is silent because 20 is not reached.
        Assert.Equal(["68", "65", ""], Enumerable.Range(0, 3).Select(_ => On(SPEECHEVENT_UPDATEHPCENT)).ToArray());
        keeper.SetChaAtb((int)CharAtb.ChgAtb_HP, 20, false);
        // Exactly 20 percent already counts as reaching the threshold of 20.
        Assert.Equal("62", On(SPEECHEVENT_UPDATEHPCENT));
    }

    [Fact]
    public void Players_are_greeted_each_time_they_come_near()
    {
        Assert.Equal("", On(SPEECHEVENT_UPDATENEAROTHERNPC));
        for (var visit = 0; visit < 2; visit++)
        {
            // The player stands 2 units from the keeper here and about 57 units away after the
            // second move. The update made at that distance ends the visit, so the next approach
            // is greeted again.
            world.Player.SetPositionWLP(88f, 90f);
            Assert.Equal(["70", ""], new[] { On(SPEECHEVENT_UPDATENEAROTHERNPC), On(SPEECHEVENT_UPDATENEAROTHERNPC) });
            world.Player.SetPositionWLP(50f, 50f);
            Assert.Equal("", On(SPEECHEVENT_UPDATENEAROTHERNPC));
        }
    }

    [Fact]
    public void Idle_chatter_disappears_and_returns_after_a_pause()
    {
        speech.OnUpdate(0.1f);
        Assert.True(speech.GetBubleLastTime() > 0f);
        Assert.Equal("20", Said());
        // After 2.1 seconds the character is still silent. Four more steps of 0.6 make it 4.5
        // seconds, and by then the chatter is back.
        speech.OnUpdate(1.1f);
        speech.OnUpdate(1f);
        Assert.Equal("", Said());
        for (var i = 0; i < 4; i++) speech.OnUpdate(0.6f);
        Assert.Equal("20", Said());
        Assert.False(speech.ShowSpeechBubble("quick", 0f));
    }
}
