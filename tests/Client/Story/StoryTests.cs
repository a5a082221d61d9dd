using Benchmarks;
using Engine;
using Games.Mission;
using Server;
using WidgetKit;

/// <summary>Plays the whole story with all its content. A server applies the rules, and the simulated player only uses what the game offers.</summary>
public sealed class StoryTests : IDisposable
{
    const float Frame = 1f / 30f, ReadingTime = 1.5f;
    const int Last = 8, Hollow = 103;

    Play play = new(draws: false, level: 12, settings: new ServerSettings());
    float idle, time;

    public void Dispose() => play.Dispose();

    static MissionManager Book => GameManager.gameManager.MissionManager;
    Server.Accounts.Character Hero => play.Server.Players[0].Character!;

    /// <summary>Plays until the condition holds.</summary>
    void PlayUntil(string what, Func<bool> condition, float patience = 480f)
    {
        for (var start = time; !condition(); time += Frame)
        {
            play.Step(Frame);
            Touch();
            if (time - start > patience) Assert.Fail($"{what} did not happen. Missions: {string.Join(", ", Book.GetAllMissionID().Select(id => $"{id} ({Book.GetMissionState(id)}, {Book.GetMissionParam(id, 0)})"))}; at {(Play.Self.Lives(out var self) ? self.Transform.Position : default)}, scene {GameManager.gameManager.RunningScene}.\n{string.Join('\n', play.Run.TakeErrors())}");
        }
    }

    static bool IsShown(UIPathData window) => UIManager.Instance.Lives(out var windows) && windows.IsUIShow(window);

    /// <summary>Answers or closes one window, or continues the story, after a short time for reading.</summary>
    void Touch()
    {
        var isBusy = !Play.Self.Lives(out var self) || self.IsMoving || ClientCI.GetClientCI() is { isAutoSearching: true } or { isAutoFighting: true } || self.castManager?.IsCasting() == true;
        if (Play.Self is { isDie: true } || Row("Next") != null || IsShown(UIInfo.MissionInfoController) || IsShown(UIInfo.StoryDialogRoot) || IsShown(UIInfo.OptionDialogRoot)) isBusy = false;
        idle = isBusy ? 0f : idle + Frame;
        if (idle < ReadingTime) return;
        idle = 0f;
        if (Play.Self is { isDie: true }) Revive();
        else if (GameManager.gameManager.RunningScene == Hollow) ClientCI.GetClientCI()!.BeginAutoFight(null);
        else if (IsShown(UIInfo.StoryDialogRoot)) StoryDialogLogic.Instance()!.ClickSkipHandler();
        else if (IsShown(UIInfo.MissionInfoController)) Answer(MissionInfoController.Instance()!);
        else if (IsShown(UIInfo.OptionDialogRoot)) OptionDialogLogic.Instance!.OnCloseClick();
        else if (UIManager.Instance!.GetUIPathDataByLayer(UIPathData.UIType.TYPE_POP) is { } read) UIManager.CloseUI(read); // The news and rewards.
        else if (Row("Next").Lives(out var row) || Row("Rows/Grid/MissionItem0").Lives(out row)) row.Get<Button>()!.OnClick();
    }

    static SceneObject? Row(string path) =>
        SceneObject.Find("GroupInMain(Clone)/Left/FirstChild/Tracker/" + path).Lives(out var row) && row.ActiveInTree ? row : null;

    static void Revive()
    {
        var request = CG_Char_Revive_Req.Take();
        request.NType = 1;
        request.SendPacket();
    }

    static void Answer(MissionInfoController talk)
    {
        if (talk.m_AcceptButton!.Active) talk.MissionAccept();
        else if (talk.m_CompleteButton!.Active) talk.MissionComplete();
        else talk.OnCloseClick();
    }

    /// <summary>
    /// Whether the player has been killed. Until then, this keeps the player at 1 health and the enemies at full health so that the player cannot
    /// kill them all first.
    /// </summary>
    bool IsBeaten()
    {
        if (play.Server.Players[0] is not { Figure.Fighter: { } self, Scene.Battle: { } battle }) return false;
        if (self.IsDead) return true;
        foreach (var fighter in battle.Fighters)
            if (!fighter.IsDead) fighter.Atbs[Rules.Atb.Health] = fighter == self ? 1 : fighter.Atbs[Rules.Atb.MaxHealth];
        return false;
    }

    void Finish(int mission) => PlayUntil($"the end of mission {mission}", () => Hero.Missions!.Done.Contains(mission));

    static (int, byte, int)[] Written => [.. Book.GetAllMissionID().Order().Select(static id => (id, Book.GetMissionState(id), Book.GetMissionParam(id, 0)))];
    static bool HasCompanion() => ObjManager.Instance.GetObj(Book.GetClientObjIDCurOwnMission(6)).Lives(out _);

    /// <summary>Simulates a lost connection, after which the player returns with a new client.</summary>
    void ComeBack()
    {
        var (before, server) = (Written, play.Server);
        play.Dispose();
        play = new Play(draws: false, host: server);
        play.Return("ada");
        play.Until("the same missions as before", () => Written.SequenceEqual(before));
        Assert.All(Hero.Missions!.Done, static mission => Assert.True(Book.IsMissionHaveDone(mission)));
    }

    /// <summary>Clicks elsewhere in the scene during the first dialog, which ends the close-up. The conversation must still continue.</summary>
    void FinishFirstDialog()
    {
        PlayUntil("the first story", static () => IsShown(UIInfo.StoryDialogRoot));
        Wait(0.5f);
        UIEventDefaultHandler.Instance!.OnClick();
        Wait(0.5f);
        StoryDialogLogic.Instance()!.ClickSkipHandler();
        Wait(1.5f);
        Assert.True(IsShown(UIInfo.MissionInfoController));
    }

    void Wait(float seconds)
    {
        for (var end = time + seconds; time < end; time += Frame) play.Step(Frame);
    }

    /// <summary>During the story, the player also ends a close-up early, abandons a mission, dies once and loses the connection.</summary>
    [Fact]
    public void The_story_can_be_completed_and_each_mission_is_rewarded_once()
    {
        play.Enter("ada");
        FinishFirstDialog();
        Finish(1);
        PlayUntil("the first Mossback", static () => Book.GetMissionParam(2, 0) == 1);
        Book.AbandonMission(2);
        PlayUntil("the end of the abandoned mission", static () => !Book.IsHaveMission(2));
        PlayUntil("the death of the player", IsBeaten);
        Finish(5);
        PlayUntil("a companion", HasCompanion);
        ComeBack();
        PlayUntil("the return of the companion", HasCompanion);
        var companion = ObjManager.Instance.GetObj(Book.GetClientObjIDCurOwnMission(6));
        // Players who are busy when they arrive must still see the dialog.
        PlayUntil("the start of the run", static () => AutoSearchManager.instance!.isAutoSearching);
        UIManager.ShowUI(UIInfo.BackPackMenu);
        PlayUntil("the arrival", static () => !AutoSearchManager.instance!.isAutoSearching);
        Wait(3f);
        Assert.DoesNotContain(6, Hero.Missions!.Done);
        Finish(6);
        Assert.False(Play.Self!.IsOnMount());
        Assert.InRange(Vector3.Distance(Play.Self.Transform.Position, companion!.Transform.Position), 0f, 5f);

        Finish(Last);
        PlayUntil("all rewards", () => Hero.Goods.Owed.Count == 0);
        Assert.Equal(60 + 90 + 90 + 120 + 100 + 150 + 400 + 800, Hero.Goods.Money);
        Assert.All(Enumerable.Range(1, Last), static mission => Assert.False(Book.CanAcceptMission(mission)));
        Assert.Empty(play.Run.TakeErrors());
    }
}
