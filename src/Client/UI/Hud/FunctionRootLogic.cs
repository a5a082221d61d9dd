/*
 * Runs the buttons beside the minimap and the rebirth window that one of them opens. In every
 * fixed step, FunctionRootLogic decides which of its dynamic buttons are needed, while the
 * countdown, the red points and the mail icon are refreshed about once a second through
 * UpdateExitTime. Both classes hand their buttons to the tutorial through GetGuideObj.
 * RevivalMenuLogic only sends the request for a rebirth, and RevivalSuccess plays the effect
 * separately.
 */
using System.Globalization;
using Engine;
using Games.KRReward;
using GCGame.Table;
using Rules;
using WidgetKit;
using static GlobalDefine;

/// <summary>The buttons beside the minimap. Some are only shown when they are needed.</summary>
public class FunctionRootLogic : Component, INewBieGuide
{
    /// <summary>
    /// The values are indexes into m_DynamicButtons, so the order of that array has to match them.
    /// </summary>
    public enum DynamicButton { EXISTFB = 0, TONGWAR = 1, LACKHPITEM = 2, LACKMPITEM = 3, REVIVAL = 4, PRECIOUS = 5, WAR = 6, WORLDBOSS = 7, ZHENQI = 8 }
    public enum playerGuideButtonId { Activity = 0, Revival = 1, Reward = 2 }

    const int LevelsOfALife = 100, RevivalGuide = 16, HurryFrom = 31, FullMailBox = 24;
    const int LeaveScene = 2;

    static FunctionRootLogic? m_Instance;
    /// <summary>
    /// The two detail buttons swap between these positions. The one not in use is moved far away
    /// and stays active.
    /// </summary>
    static readonly Vector3 m_DetailButtonOrgPos = new(-223f, -39f, 0f), m_DetailButtonDisablePos = new(10_000f, 10_000f, 0f);

    public Label? m_ExitTime;
    public SceneObject? m_FirstChild, m_BtnOpenDetail, m_BtnCloseDetail, m_BtnActivityButton, m_RewardButton, m_SpriteRewardRedPoint, m_SpriteMailRedPoint;
    public GridLayout? m_DynamicBtnGrid;
    public TweenPlayer? m_FuncTween;
    public Sprite? m_SpiritMailFull;
    public SceneObject?[] m_DynamicButtons = [];
    SceneObject? m_RedPointO, m_RedPointC;
    int m_nExitTime = -1;
    /// <summary>
    /// The number of the dictionary text for the countdown. CountDown wraps it, so that "5247"
    /// becomes "#{5247}", and passes the remaining time as the argument.
    /// </summary>
    string m_nExitStrKey = "5247";
    /// <summary>
    /// The time in seconds since the last refresh, including what was left over from it.
    /// </summary>
    float m_time;

    public static FunctionRootLogic? Instance() => m_Instance.Lives(out var buttons) ? buttons : null;

    /// <summary>The number of seconds until the player has to leave the scene, or -1 if there is no limit.</summary>
    public int ExitTime { get => m_nExitTime; set => m_nExitTime = value; }
    public string ExitStrKey { get => m_nExitStrKey; set => m_nExitStrKey = value; }

    /// <summary>
    /// The registration with the tutorial is undone in OnDestroyed under the same key, so both have
    /// to change together.
    /// </summary>
    public override void OnWake()
    {
        m_Instance = this;
        m_RedPointO = RedPointOf(m_BtnOpenDetail);
        m_RedPointC = RedPointOf(m_BtnCloseDetail);
        this.RegisterNewBieGuide(NewBieGuideManager.MainUIUpButtons);
    }

    static SceneObject? RedPointOf(SceneObject? button) =>
        button != null && GlobalFunction.FindChildByName(button.Transform, "redPoint", true).Lives(out var point) ? point.Object : null;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        this.UnRegisterNewBieGuide(NewBieGuideManager.MainUIUpButtons);
    }

    public override void OnStart() => SetFunctionData();

    /// <summary>
    /// If the running scene has no entry in the scene table, only the three fixed parts are shown,
    /// and the countdown label is left as it is.
    /// </summary>
    void SetFunctionData()
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[m_FirstChild, m_BtnOpenDetail, m_BtnCloseDetail])
            part.SetShown(true);
        if (TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) == null) return;
        ShowNeeded();
        if (m_ExitTime != null)
        {
            m_ExitTime.Text = "";
            m_ExitTime.Object.Active = true;
        }
        // Forced, so that the countdown and the red points are right at once and not only after
        // the first second.
        UpdateExitTime(0f, true);
    }

    public override void OnFixedStep()
    {
        UpdateExitTime(Clock.Delta, false);
        ShowNeeded();
    }

    /// <summary>
    /// This runs in every fixed step. That is affordable because ShowDynamicButton returns early
    /// when a button is already in the wanted state.
    /// </summary>
    void ShowNeeded()
    {
        // Update the exit button too, because the buttons are kept when the scene changes.
        if (TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is { } scene)
            ShowDynamicButton(DynamicButton.EXISTFB, scene.ScnNum > 1 || SceneMng.IsTongScene(scene));
        ShowDynamicButton(DynamicButton.LACKHPITEM, Lacks(Potions.Health, Potions.HealthFlag, static player => (player.hitPoint, player.maxHitPoint)));
        ShowDynamicButton(DynamicButton.LACKMPITEM, Lacks(Potions.Mana, Potions.ManaFlag, static player => (player.manaPoint, player.maxManaPoint)));
        // The button appears at levels 100, 200 and so on up to 900. Level 250 leaves a remainder
        // of 50 and hides it, as does having no character data. Level 0 has to be excluded
        // explicitly, because its remainder is 0 too.
        ShowDynamicButton(DynamicButton.REVIVAL, ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_Level) is > 0 and < 1000 and var level && level % LevelsOfALife == 0);
    }

    /// <summary>Whether the player is low on health or mana and has no potion to restore it.</summary>
    static bool Lacks(int drink, int flag, Func<ClientCha, (float Current, float Max)> read)
    {
        // Without a character or its data, in a local copy scene, or while a potion is left, the
        // answer is no, whatever the health or mana.
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || ClientCI.GetClientCI() is not { } data || SceneMng.Instance.bLocalCopyScn || data.GetItemNum(drink) > 0)
            return false;
        var (current, max) = read(player);
        // The flag holds a percentage. With a flag of 50, 300 of 1000 points give 0.3, which is
        // below 0.5, so the button is needed; exactly 500 points are not low enough. The check of
        // max comes first to avoid dividing by zero.
        return max > 0f && current / max < data.GetFlag(flag) / 100f;
    }

    public void ShowDynamicButton(DynamicButton id, bool show)
    {
        // The cast to uint turns a negative id into a very large number, so one comparison covers
        // both ends of the array.
        if ((uint)id >= (uint)m_DynamicButtons.Length)
        {
            DebugLogger.LogError($"dynamic button is not define {id}");
            return;
        }
        // The rebirth tutorial starts the first time this button is wanted. It is marked as done
        // immediately, because ShowNeeded asks for the button again in the next step.
        if (id == DynamicButton.REVIVAL && show && !NewBieGuideManager.Instance.HasGuided(RevivalGuide))
        {
            NewBieGuideManager.Instance.StartGuideGroup(RevivalGuide);
            NewBieGuideManager.Instance.SetHasGuided(RevivalGuide);
        }
        // The grid is laid out again only when a button really changes. An empty slot in the array
        // is skipped without an error.
        if (!m_DynamicButtons[(int)id].Lives(out var button) || button.Active == show) return;
        button.Active = show;
        if (m_DynamicBtnGrid != null) m_DynamicBtnGrid.RepositionNow = true;
    }

    /// <summary>
    /// The part of a second left over is kept, so 1.02 leaves 0.02 and the countdown does not
    /// drift. A call takes off one second at most: after a step of 3.5 seconds, the refresh runs
    /// now and in each of the next two steps.
    /// </summary>
    void UpdateExitTime(float delta, bool force)
    {
        m_time += delta;
        if (!force)
        {
            if (m_time < 1f) return;
            m_time = MathF.Max(0f, m_time - 1f);
        }
        CountDown();
        m_SpriteRewardRedPoint.SetShown(IsAnyRewardWaiting);
        var mails = ClientMailManager.Instance;
        m_SpriteMailRedPoint.SetShown(mails.IsHavaUnreadMail());
        if (m_SpiritMailFull != null) m_SpiritMailFull.SpriteName = mails.m_List.Count > FullMailBox ? "icon_mianui_youxiang_2" : "icon_mianui_youxiang";
    }

    static bool IsAnyRewardWaiting =>
        RewardSignInItemManager.Instance.IsHaveNotice() || RewardOnlieItemManager.Instance.IsHaveNotice() || RewardLevelItemManager.Instance.IsHaveNotice();

    /// <summary>
    /// Shows the number first and then lowers it, so 90 appears as 00:01:30 and becomes 89. The
    /// text turns red from 30 downwards. At 0 the text is cleared and the number stays there, and
    /// below 0 nothing is touched. Without a label the number is not lowered either. Reaching 0
    /// does not leave the scene here.
    /// </summary>
    void CountDown()
    {
        if (m_nExitTime < 0 || m_ExitTime == null) return;
        if (m_nExitTime == 0)
        {
            m_ExitTime.Text = "";
            return;
        }
        m_ExitTime.Colour = m_nExitTime < HurryFrom ? Colour.Red : Colour.White;
        m_ExitTime.Text = StrDictionary.GetClientDictionaryString($"#{{{m_nExitStrKey}}}", TimeSpan.FromSeconds(m_nExitTime).ToString("c", CultureInfo.InvariantCulture));
        m_nExitTime--;
    }

    /// <summary>
    /// Marks both the open and the close button, because either of them can be the one in view.
    /// Nothing happens while there is no live instance.
    /// </summary>
    public static void ShowRedPoint(bool show)
    {
        if (!Instance().Lives(out var buttons)) return;
        foreach (var point in (ReadOnlySpan<SceneObject?>)[buttons.m_RedPointO, buttons.m_RedPointC])
            point.SetShown(show);
    }

    public static void OnExitFBClick() => ClientCI.GetClientCI()?.SendChangeScene(CG_ChangeScene.TYPE.ExitFB, LeaveScene, 0, -1, true);
    public static void OnLackHPItemButton() => Scripts.RaiseUIEvent("BackPackManager", "ShowUI", (int)BackPackActiveFuncType.SelfShop);
    public static void OnLackMPItemButton() => OnLackHPItemButton();

    public void OnShowDetailButtons() => ShowFunctionButtons(true);
    public void OnHideDetailButtions() => ShowFunctionButtons(false);

    /// <summary>
    /// When the buttons are shown, the close button takes the visible place and the open button
    /// moves away; otherwise it is the reverse. The tween receives the same value as its direction.
    /// </summary>
    void ShowFunctionButtons(bool isShown)
    {
        if (m_BtnCloseDetail != null) m_BtnCloseDetail.Transform.LocalPosition = isShown ? m_DetailButtonOrgPos : m_DetailButtonDisablePos;
        if (m_BtnOpenDetail != null) m_BtnOpenDetail.Transform.LocalPosition = isShown ? m_DetailButtonDisablePos : m_DetailButtonOrgPos;
        if (m_FuncTween != null) m_FuncTween.Play(isShown);
    }

    public static void OnShowRewardButtons() => UIManager.ShowUI(UIInfo.RewardUIRoot);
    public static void OnShowMailButton() => UIManager.ShowUI(UIInfo.MailMenu);
    public static void OnShowRankingListButton() => RankingListLogic.Show(-1);

    public static void OnRevivalButton()
    {
        NewBieGuideManager.Instance.ClickEvent_Trigger(RevivalGuide, 1);
        UIManager.ShowUI(UIInfo.RevivalMenu);
    }

    /// <summary>
    /// Asking for a button also folds the detail buttons away, even if the index is unknown and the
    /// result is null.
    /// </summary>
    public SceneObject? GetGuideObj(int nIndex)
    {
        ShowFunctionButtons(false);
        return (playerGuideButtonId)nIndex switch
        {
            playerGuideButtonId.Activity => m_BtnActivityButton,
            playerGuideButtonId.Revival => m_DynamicButtons.ElementAtOrDefault((int)DynamicButton.REVIVAL),
            playerGuideButtonId.Reward => m_RewardButton,
            _ => null,
        };
    }

    public void SkipPlayerGuide(object? guide) { }
    public void Show() => HudSlide.Show(Object);
    public void Hide() => HudSlide.Hide(Object);
}

/// <summary>The rebirth window. Players can be reborn at every hundredth level.</summary>
public class RevivalMenuLogic : Component, INewBieGuide
{
    public enum playerGuideButtonId { RevivalButtonId = 1 }

    public static RevivalMenuLogic? instance;

    public SceneObject? playerModel, RevivalButton;
    public Label? curLevel, curPower, curIntelligence, curStrength, curSpirit, curEndurance, curPray;
    public Label? afterLevel, afterPower, afterIntelligence, afterStrength, afterSpirit, afterEndurance, afterPray;
    public Label? exp, money, curItemNum, itemcost;
    public SpriteAnimation? spa_zhuansheng;
    public EngineObject? m_itemCell_BackPack_Prefab, m_TopBarPrefab;
    TopBarLogic? m_TopBar;

    public override void OnWake() => instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(instance, this)) instance = null;
    }

    /// <summary>
    /// This runs whenever the window is enabled, so the existing top bar is passed to Ensure along
    /// with the prefab, and the title is set again.
    /// </summary>
    public override void OnEnabled()
    {
        m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.RevivalMenu);
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, StrDictionary.GetClientDictionaryString("#{5267}"));
    }

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
    }

    /// <summary>
    /// Only sends the request. The window stays open, and its labels are not changed here.
    /// </summary>
    public static void OnClickRevial() => CG_Revival.Take().SendPacket();
    public static void OnClickClose() => UIManager.CloseUI(UIInfo.RevivalMenu);

    /// <summary>
    /// The object of the animation is activated before it plays, and it is not deactivated here
    /// afterwards.
    /// </summary>
    public void RevivalSuccess()
    {
        if (spa_zhuansheng == null) return;
        spa_zhuansheng.Object.Active = true;
        spa_zhuansheng.Play();
    }

    public SceneObject? GetGuideObj(int nIndex) => nIndex == (int)playerGuideButtonId.RevivalButtonId ? RevivalButton : null;
    public void SkipPlayerGuide(object? guide) { }
}
