using System.Collections;
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;

/// <summary>Opens the windows of the main screen in every game scene, one per frame.</summary>
public class MainUILogic : Component
{
    const int TutorialScene = (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE;
    const int RewardFunction = 14;
    const float RewardDelay = 0.1f, TextRepairDelay = 5f;

    /// <summary>Notices and small windows, which the tutorial needs too.</summary>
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

    /// <summary>Windows that are replaced by the full chat window while it is open.</summary>
    static readonly UIPathData[] reopenedWithoutChat = [UIInfo.GroupInMain, UIInfo.FunctionButtonRoot, UIInfo.ChatMainUI];

    static MainUILogic? m_Instance;

    static MainUILogic() => GameStatics.EndWithGame(offeredOn.Clear);

    /// <summary>The windows that have yet to be opened. Opening them all at once would delay the new scene.</summary>
    readonly Queue<UIPathData> coming = new();

    /// <summary>
    /// Whether the main screen is complete. Other windows that open automatically wait for this so that the news after login comes first.
    /// </summary>
    bool isUp;

    /// <summary>Whether the announcement has been offered on this main screen.</summary>
    bool bHasShowHouGongGao;

    /// <summary>Whether the reward window is waiting until the player is not busy.</summary>
    bool NeedTickToCheckShowRewardUI;

    readonly AutomaticWindow rewards = new(OfferRewards, AreRewardsOpen, LeaveRewardsToFights);

    /// <summary>The day on which each character was last offered the daily reward.</summary>
    static readonly Dictionary<long, DateTime> offeredOn = [];

    /// <summary>Questions that open automatically, keyed by subject.</summary>
    readonly Dictionary<int, AutomaticWindow> questions = [];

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

    /// <summary>Offers the announcement once, and then the daily reward. Both wait until a fight is over.</summary>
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

    /// <summary>Adds a question that opens automatically, unless there is one on the same subject. It is discarded with the scene.</summary>
    internal void Ask(int subject, AutomaticWindow question) => questions.TryAdd(subject, question);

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

    /// <summary>Closes the reward window when a fight starts, and lets it open again later, even if the fight leads to another scene.</summary>
    static void LeaveRewardsToFights()
    {
        UIManager.CloseUI(UIInfo.RewardUIRoot);
        offeredOn.Remove(Hero);
    }

    /// <summary>Whether the player is fighting, or moving between fights in auto-combat.</summary>
    internal static bool IsFighting => ClientCI.GetClientCI() is { IsInBattleStatus: true } or { isAutoFighting: true };

    /// <summary>
    /// Whether a window may open automatically. It may not in a dungeon, because the server does not report fights there, or while a scene loads,
    /// because it could be a dungeon.
    /// </summary>
    internal static bool MayInterrupt => UIManager.Instance.Lives(out var windows) && IsFree(windows) && !IsFighting
        && !DramaAnimManager.isPlayingCutscene && !ClientNetMng.IsLoadingScene && GameManager.gameManager.ActiveScene?.IsCopyScene() != true;

    /// <summary>Whether the main screen is free. The chat and the menu behind the portrait are parts of it, but players who use them are busy.</summary>
    static bool IsFree(UIManager windows) => windows.IsMainScreenFree && !windows.IsPlayerBusy && !windows.IsUIShow(UIInfo.ChatInfoRoot)
        && windows.GetUILogic<PlayerFrameLogic>(UIInfo.PlayerFrameRoot) is not { IsHidePlayerHead: true }
        && (!m_Instance.Lives(out var screen) || screen.isUp);

    /// <summary>Reopens missing parts of the main screen after the player's character has been created again.</summary>
    public void CheckShowedUICollection()
    {
        if (RunningScene == TutorialScene || TableManager.GetSceneInfoByID(RunningScene, 0) is not { } scene || SceneMng.IsDuelScn(scene)) return;
        if (!UIManager.Instance.Lives(out var windows)) return;
        Open(alwaysReopened.Where(window => !windows.IsUIShow(window)));
        if (!windows.IsUIShow(UIInfo.ChatInfoRoot)) Open(reopenedWithoutChat.Where(window => !windows.IsUIShow(window)));
    }
}
