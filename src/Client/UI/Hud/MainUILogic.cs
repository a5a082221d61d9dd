using System.Collections;
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;

/// <summary>Stands in every game scene and opens the main screen, one window a frame.</summary>
public class MainUILogic : Component
{
    const int TutorialScene = (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE;
    const int RewardFunction = 14;
    const float RewardDelay = 0.1f, TextRepairDelay = 5f;

    /// <summary>Notices and small boxes, which the tutorial needs too.</summary>
    static readonly UIPathData[] everywhere =
    [
        UIInfo.BackGround, UIInfo.CentreNotice, UIInfo.SceneNotice, UIInfo.KRRollNotice, UIInfo.CastBar, UIInfo.PlayerFrameNotice, UIInfo.ServerReconnectsLabel,
    ];

    static readonly UIPathData[] mainScreen =
    [
        UIInfo.JoyStickRoot, UIInfo.SkillBarRoot, UIInfo.PlayerFrameRoot, UIInfo.GroupInMain, UIInfo.MiniMap, UIInfo.KRMenuBar, UIInfo.FunctionButtonRoot,
        UIInfo.ExpRoot, UIInfo.ChatMainUI, UIInfo.TargetFrameRoot,
    ];

    static readonly UIPathData[] alwaysReopened =
        [UIInfo.JoyStickRoot, UIInfo.SkillBarRoot, UIInfo.PlayerFrameRoot, UIInfo.MiniMap, UIInfo.KRMenuBar, UIInfo.ExpRoot];

    /// <summary>The full chat window takes the place of these.</summary>
    static readonly UIPathData[] reopenedWithoutChat = [UIInfo.GroupInMain, UIInfo.FunctionButtonRoot, UIInfo.ChatMainUI];

    static MainUILogic? m_Instance;

    static MainUILogic() => GameStatics.EndWithGame(offeredOn.Clear);

    /// <summary>Each takes a while: all at once would hold up the new scene.</summary>
    readonly Queue<UIPathData> coming = new();

    /// <summary>The news after the login come first, as soon as all this is there.</summary>
    bool isUp;

    /// <summary>The announcement was offered on this main screen.</summary>
    bool bHasShowHouGongGao;

    /// <summary>The reward window waits until nobody and nothing else wants the player.</summary>
    bool NeedTickToCheckShowRewardUI;

    readonly UncalledWindow rewards = new(OfferRewards, AreRewardsOpen, LeaveRewardsToFights);

    /// <summary>When each hero was offered his rewards: once a day is enough.</summary>
    static readonly Dictionary<long, DateTime> offeredOn = [];

    /// <summary>Questions that come by themselves, by what they are about.</summary>
    readonly Dictionary<int, UncalledWindow> questions = [];

    public static MainUILogic? Instance() => m_Instance.Lives(out var screen) ? screen : null;

    static int RunningScene => GameManager.gameManager.RunningScene;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public override void OnStart() => StartTask(OpenWindows());

    IEnumerator OpenWindows()
    {
        SDKCallback.Instance().GetGoodsList();
        Open(everywhere);
        yield return Wait.FrameEnd;
        if (RunningScene == TutorialScene) yield break;
        Open(mainScreen);
        while (coming.Count > 0) yield return Wait.FrameEnd;
        UIManager.SetCommonEffectState(EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.SceneSmallObjDisable) > 1);
        if (PlayerPreferenceData.EnableReplayKit && IOSReplayKit.APIAvailable) UIManager.ShowUI(UIInfo.ReplayKit);
        CallLater(nameof(RewardUIOpen), RewardDelay);
        CallLater(nameof(FixBrokenWord), TextRepairDelay);
    }

    void Open(IEnumerable<UIPathData> windows)
    {
        foreach (var window in windows)
            if (!coming.Contains(window)) coming.Enqueue(window);
    }

    public void FixBrokenWord() => Utils.Text.FixBrokenWord();

    /// <summary>Offers the announcement once, and the reward for today when it is closed or stays away. In a fight both wait.</summary>
    public void RewardUIOpen()
    {
        if (IsFighting)
        {
            CallLater(nameof(RewardUIOpen), RewardDelay);
            return;
        }
        Scripts.Call("MissionManager.SetMissionLoginState", true);
        isUp = true;
        if (!UIManager.Instance.Lives(out var windows)) return;
        if (bHasShowHouGongGao || windows.IsHideLayer(UIPathData.UIType.TYPE_POP) || !UtilsForLua.CheckCanShowHouGongGao())
        {
            NeedTickToCheckShowRewardUI = true;
            return;
        }
        bHasShowHouGongGao = true;
        PlayerPreferenceData.ShowHouGongGaoOnceTime = DateTime.Now.ToString(PlayerPreferenceData.DayFormat, CultureInfo.InvariantCulture);
        if (UtilsForLua.IsWindowsPlatform()) UIManager.ShowUI(UIInfo.HouGongGaoPC, (_, _) => NeedTickToCheckShowRewardUI = true);
        else NeedTickToCheckShowRewardUI = true;
    }

    public override void OnFrame()
    {
        if (coming.TryDequeue(out var window)) UIManager.ShowUI(window);
        foreach (var (subject, question) in questions)
            if (question.IsDone()) questions.Remove(subject);
        if (NeedTickToCheckShowRewardUI) NeedTickToCheckShowRewardUI = !rewards.IsDone();
    }

    /// <summary>Lets a question come by itself, unless it waits already. It ends with the scene.</summary>
    internal void Ask(int subject, UncalledWindow question) => questions.TryAdd(subject, question);

    static long Hero => ClientCI.GetClientCI()?.GetCharID() ?? 0;

    static void OfferRewards()
    {
        if (!FunctionOpenManager.Instance.IsFunctionOpen(RewardFunction) || Utils.IsTodaySigned()) return;
        if (offeredOn.GetValueOrDefault(Hero) == DateTime.Today) return;
        offeredOn[Hero] = DateTime.Today;
        UIManager.ShowUI(UIInfo.RewardUIRoot);
    }

    static bool AreRewardsOpen() => UIManager.Instance.Lives(out var windows)
        && (windows.IsUIShow(UIInfo.RewardUIRoot) || windows.IsUILoading(UIInfo.RewardUIRoot.name));

    /// <summary>The fight may lead to another scene: they come back there, too.</summary>
    static void LeaveRewardsToFights()
    {
        UIManager.CloseUI(UIInfo.RewardUIRoot);
        offeredOn.Remove(Hero);
    }

    /// <summary>Or goes from one fight to the next.</summary>
    internal static bool IsFighting => ClientCI.GetClientCI() is { IsInBattleStatus: true } or { isAutoFighting: true };

    /// <summary>
    /// Whether a window may open by itself. The server doesn't know who fights in a dungeon, and on the way into one nobody can tell yet.
    /// </summary>
    internal static bool MayInterrupt => UIManager.Instance.Lives(out var windows) && IsFree(windows) && !IsFighting
        && !DramaAnimManager.isPlayingCutscene && !ClientNetMng.IsLoadingScene && GameManager.gameManager.ActiveScene?.IsCopyScene() != true;

    /// <summary>Chat and the menu behind the portrait belong to the main screen, but whoever uses them is busy.</summary>
    static bool IsFree(UIManager windows) => windows.IsMainScreenFree && !windows.IsPlayerBusy && !windows.IsUIShow(UIInfo.ChatInfoRoot)
        && windows.GetUILogic<PlayerFrameLogic>(UIInfo.PlayerFrameRoot) is not { IsHidePlayerHead: true }
        && (!m_Instance.Lives(out var screen) || screen.isUp);

    /// <summary>The player's character was made again: parts of the main screen that went missing come back.</summary>
    public void CheckShowedUICollection()
    {
        if (RunningScene == TutorialScene || TableManager.GetSceneInfoByID(RunningScene, 0) is not { } scene || SceneMng.IsDuelScn(scene)) return;
        if (!UIManager.Instance.Lives(out var windows)) return;
        Open(alwaysReopened.Where(window => !windows.IsUIShow(window)));
        if (!windows.IsUIShow(UIInfo.ChatInfoRoot)) Open(reopenedWithoutChat.Where(window => !windows.IsUIShow(window)));
    }
}
