/*
 * Shows the main player's values on the portrait. UpdateData fills in everything at the start,
 * UpdateBars passes on later changes, and ChangeLev checks the level once a second. ChangeHP and
 * ChangeMP set the front bar at once, remember where the bar behind it stood and restart a timer,
 * and OnFrame then lets that bar catch up. The other parts of the class share its instance and
 * Player property for the PvP list and for folding the screen away.
 */
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>The main player's portrait, with health, mana, poise, rage, level, name and PvP mode. Clicking it hides the main screen.</summary>
public partial class PlayerFrameLogic : Component
{
    const int LevelText = 5222, RebornLevelText = 5133, LevelsPerLife = 100;
    const int PowerFlags = 22, PowerFlagBytes = 4;
    const int RagePerStep = 1000;

    static PlayerFrameLogic? m_Instance;

    bool m_bFold = true;

    public SceneObject? m_FirstChild, m_PlayerHeadButton;
    public Label? m_PlayerLevel;
    public int HPSpriteTotalLength, HPSpriteMinLength;
    public Sprite? m_PlayerHPSprite, m_PlayerHPBakSprite;
    public Label? m_PlayerHPText;
    public int MPSpriteTotalLength, MPMinSpriteLength;
    public Sprite? m_PlayerMPSprite, m_PlayerMPBakSprite;
    public Label? m_PlayerMPText, PlayerZhandouli;
    public Sprite? PZSprite;
    public int PZSpriteTotalLength;
    public Label? PZLabel;

    /// <summary>
    /// Shows the rage level. Its images are named after the levels. For each full level, one sprite of <see cref="RageLevelPrecentSprite"/> lights
    /// up.
    /// </summary>
    public Sprite? RageLevel;
    public Sprite?[] RageLevelPrecentSprite = [];
    public int RageLevelInt;

    /// <summary>The seconds since health and mana last changed, and how long the bars behind them take to follow.</summary>
    float _currentHPTime = float.MaxValue, _currentMPTime = float.MaxValue, _totalTime = 1f;
    /// <summary>
    /// Where the rear bars start their run. Health is a fill from 0 to 1, but mana is a width.
    /// </summary>
    float healthBefore, manaBefore;
    /// <summary>
    /// The level now on the label. The value -1 matches no real level, so the next ChangeLev writes
    /// the text even if the level has not changed.
    /// </summary>
    int levelShown = -1;

    public TweenWidth[] tw_List = [], twMp_List = [], twHp_List = [];
    public Sprite? m_PlayerHeadSprite;
    public Label? m_PlayerNameLabel;
    public SceneObject? m_GroupCaptain;
    public PopupList? m_PkModePopupList;
    public Sprite? m_VipImage;
    public Label? m_PkModeText;

    public static PlayerFrameLogic? Instance() => m_Instance.Lives(out var frame) ? frame : null;

    public bool Fold { get => m_bFold; set => m_bFold = value; }

    /// <summary>
    /// Looked up at each use, because the character may not exist yet or may be gone. Callers have
    /// to handle null.
    /// </summary>
    static ClientCha? Player => ObjManager.Instance.PlayerCha.Lives(out var player) ? player : null;

    public override void OnWake()
    {
        m_Instance = this;
        (tw_List, twMp_List, twHp_List) = (TweensOf(PZSprite), TweensOf(m_PlayerMPSprite), TweensOf(m_PlayerHPSprite));
    }

    /// <summary>
    /// A missing bar gives an empty array, which the list pattern in ChangeMP then skips.
    /// </summary>
    static TweenWidth[] TweensOf(Sprite? bar)
    {
        var found = new List<TweenWidth>();
        if (bar != null) bar.Object.GetAll(found);
        return [.. found];
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        // If the frame goes away while the main screen is hidden, the registration made in
        // OnClickMenu would otherwise stay behind.
        if (IsHidePlayerHead) StopWaiting();
    }

    public override void OnStart()
    {
        // The zeros must come first. UpdateData may find no player and return early, and then they
        // stay visible instead of whatever the widgets held before.
        InitHPAndMP2Zero();
        UpdateData();
        CallRepeatedly(nameof(ChangeLev), 1f, 1f);
    }

    public void InitHPAndMP2Zero()
    {
        m_PlayerLevel.SetText("0");
        levelShown = -1;
        m_PlayerHPText.SetText("0/0");
        if (m_PlayerHPBakSprite != null) m_PlayerHPBakSprite.FillAmount = 0f;
        m_PlayerMPSprite.SetShown(false);
    }

    public void UpdateData()
    {
        if (!Player.Lives(out var player))
        {
            // Before the character exists, the name comes from the login list, using the role that
            // was last played. Everything else in this method waits for a later call.
            var last = PlayerPreferenceData.LastRoleGUID;
            if (LoginData.loginRoleList.Find(role => role.guid == last) is { } role) ChangeName(role.name);
            return;
        }
        UpdateBars();
        ChangeLev();
        ChangeHeadPic(player);
        ChangeName(player.Name);
        // This only turns the captain's mark on. Turning it off takes a call of SetGroupCaptain
        // with false.
        if (player.IsCaptain()) SetGroupCaptain(true);
        InitPkModeList();
    }

    /// <summary>Called by the window's script whenever one of the values has changed.</summary>
    public void UpdateBars()
    {
        if (!Player.Lives(out var player)) return;
        ChangeHP((int)player.hitPoint, (int)player.maxHitPoint);
        ChangeMP((int)player.manaPoint, (int)player.maxManaPoint);
        ChangeRage((int)player.ragePoint, (int)player.maxRagePoint);
        ChangePZ((int)player.pzPoint, (int)player.maxPZPoint);
        if (ClientCI.GetClientCI() is { } record) ChangeZhandouli(record.GetFlags(PowerFlags, PowerFlagBytes));
    }

    public void ChangeHP(int current, int maximum)
    {
        m_PlayerHPText.SetText(OutOf(current, maximum));
        // The text is already updated here, because 50/100 and 100/200 have the same share but
        // different numbers. An unchanged share does not restart the rear bar.
        if (m_PlayerHPSprite == null || m_PlayerHPSprite.FillAmount == Share(current, maximum)) return;
        // Has to run before Fill overwrites the front bar. With the front at 0.8, the rear still
        // at 0.9 and a hit down to 0.5, the rear bar carries on from 0.9 instead of jumping.
        if (m_PlayerHPBakSprite != null) (healthBefore, _currentHPTime) = (MathF.Max(m_PlayerHPBakSprite.FillAmount, m_PlayerHPSprite.FillAmount), 0f);
        Fill(m_PlayerHPSprite, current, maximum);
    }

    /// <summary>Changes the width of the mana bar instead of filling it, because it has shaped ends.</summary>
    public void ChangeMP(int current, int maximum)
    {
        m_PlayerMPText.SetText(OutOf(current, maximum));
        if (m_PlayerMPSprite == null) return;
        var share = Share(current, maximum);
        if (twMp_List is [var first, var second, ..]) first.from = second.to = (int)(share * (MPSpriteTotalLength + MPMinSpriteLength));
        // The minimum width leaves room for the shaped ends. With a minimum of 20 and a total of
        // 180, half the mana gives 20 + 90 = 110. No mana would still give 20, so the sprite is
        // deactivated instead.
        var width = MPMinSpriteLength + (int)(share * MPSpriteTotalLength);
        var shown = MPSpriteTotalLength >= 1 && share > 0f;
        if (m_PlayerMPBakSprite != null && (shown, width) != (m_PlayerMPSprite.Object.Active, m_PlayerMPSprite.Width))
            (manaBefore, _currentMPTime) = (MathF.Max(m_PlayerMPBakSprite.Width, m_PlayerMPSprite.Width), 0f);
        m_PlayerMPSprite.Object.Active = shown;
        if (shown) m_PlayerMPSprite.Width = width;
    }

    /// <summary>Lost health and mana stay visible behind the bars for a moment, and then shrink.</summary>
    public override void OnFrame()
    {
        // The timer starts at float.MaxValue, so nothing moves until the first change sets it to
        // 0.
        if (_currentHPTime < _totalTime && m_PlayerHPBakSprite != null && m_PlayerHPSprite != null)
            m_PlayerHPBakSprite.FillAmount = Follow(ref _currentHPTime, healthBefore, m_PlayerHPSprite.FillAmount);
        if (_currentMPTime >= _totalTime || m_PlayerMPBakSprite == null || m_PlayerMPSprite == null) return;
        // An inactive front bar keeps its last width, so an empty bar has to use 0 as the target
        // instead.
        var hasMana = m_PlayerMPSprite.Object.Active;
        m_PlayerMPBakSprite.Width = Maths.Nearest(Follow(ref _currentMPTime, manaBefore, hasMana ? m_PlayerMPSprite.Width : 0f));
        // With no mana left, the rear bar stays visible while it shrinks. It is hidden in the
        // frame in which the timer reaches _totalTime, the last one that gets this far.
        m_PlayerMPBakSprite.Visible = hasMana || _currentMPTime < _totalTime;
    }

    float Follow(ref float time, float before, float now)
    {
        // The cap makes the last step end at the target, however long the frame was.
        time = MathF.Min(time + Clock.Delta, _totalTime);
        var way = time / _totalTime;
        // The square makes the bar start slowly and finish fast. Going from 0.8 to 0.4, it has
        // covered only a quarter of the way at half time and stands at 0.7.
        return before + (now - before) * way * way;
    }

    public void ChangePZ(int current, int maximum)
    {
        Fill(PZSprite, current, maximum);
        PZLabel.SetText(OutOf(current, maximum));
    }

    public void ChangeRage(int current, int maximum)
    {
        // Whole steps only: 2500 gives level 2, which selects the image "2" and lights two
        // sprites.
        RageLevelInt = current / RagePerStep;
        // A level above the number of sprites lights none of them, and only the image shows it.
        var lit = RageLevelInt <= RageLevelPrecentSprite.Length ? RageLevelInt : 0;
        for (var i = 0; i < RageLevelPrecentSprite.Length; i++)
            if (RageLevelPrecentSprite[i].Lives(out var step)) step.Alpha = i < lit ? 1f : 0f;
        if (RageLevel != null) RageLevel.SpriteName = RageLevelInt.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }

    public void ChangeLev()
    {
        if (ClientNetMng.GetInstance() == null || ClientCI.GetClientCI() is not { } record) return;
        var level = record.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level);
        // The method runs every second, so the text is built only when the level differs.
        if (level == levelShown) return;
        levelShown = level;
        // Level 100 is still shown plainly. Level 101 becomes 1 and 1, level 200 becomes 1 and
        // 100, and level 201 becomes 2 and 1. Without subtracting 1 first and adding it back, 200
        // would come out as 2 and 0.
        m_PlayerLevel.SetText(level > LevelsPerLife
            ? Utils.GetDicByID(RebornLevelText, (level - 1) / LevelsPerLife, (level - 1) % LevelsPerLife + 1)
            : Utils.GetDicByID(LevelText, level));
    }

    public void SetLevelState(bool shown)
    {
        m_PlayerLevel.SetShown(shown);
    }

    public void ChangeHeadPic(ClientCha? cha)
    {
        if (cha == null || m_PlayerHeadSprite == null) return;
        // Without a table entry or a positive picture number, the previous portrait stays.
        if (TableManager.GetRoleModelByID(cha.objModelID, 0) is { HeadPic: > 0 and var picture }) m_PlayerHeadSprite.SpriteName = Utils.GetHeadNameByHeadPicID(picture);
    }

    public void ChangeName(string name) => m_PlayerNameLabel.SetText(name);

    /// <summary>Shows the combat power, or nothing if it is 0, because some servers do not calculate it.</summary>
    public void ChangeZhandouli(long power) =>
        PlayerZhandouli.SetText(power == 0 ? "" : power.ToString(System.Globalization.CultureInfo.InvariantCulture));

    public void SetGroupCaptain(bool bActive)
    {
        m_GroupCaptain.SetShown(bActive);
    }

    // Existing windows and scripts may still call these methods.
    public void PlayerFrameHeadOnClick() { }
    public void PlayTween(bool direction) { }
    public void AfterPlayTweenFold() { }
    public void OnItemClick() { }
    public void OnItemHPClick() { }
    public void OnItemMPClick() { }
    public void ChangeXPEnergy() { }
    public void OnVipCostChange() { }
    public void AddRemindNum() { }
    public void UpdateRemainNum() { }
    public void UpdateBuffIcon() { }
    public void SwitchAllWhenPopUIShow() { }
    public void SetTeamCaptain() { }

    static void Fill(Sprite? bar, int current, int maximum)
    {
        if (bar != null) bar.FillAmount = Share(current, maximum);
    }

    /// <summary>
    /// A maximum of 0 gives an empty bar instead of a division by zero. The cast comes before the
    /// division, because 30 / 100 in whole numbers would be 0. Values over the maximum, such as 120
    /// of 100, fill the bar exactly.
    /// </summary>
    static float Share(int current, int maximum) => maximum > 0 ? Maths.Clamp01((float)current / maximum) : 0f;
    static string OutOf(int current, int maximum) => $"{Utils.ConvertLargeNumToString(current)}/{Utils.ConvertLargeNumToString(maximum)}";
}
