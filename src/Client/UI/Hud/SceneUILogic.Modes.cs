/*
 * Mirrors the automatic modes of the player's client record on the screen. OnFrame calls
 * ShowModes, which compares the record's four flags with those last drawn and changes the icons
 * only when they differ. The two combat methods merely pass the wish on to the record, and the
 * result comes back through that comparison. PlayerFrameLogic calls Hide and Show to slide the
 * buttons away and back.
 */
using Engine;
using WidgetKit;

// The automatic modes, with an icon for each, and the buttons that start and stop auto-combat.
public partial class SceneUILogic
{
    const string SearchPicture = "mainui_autoxunlu", FightPicture = "mainui_autofight";

    public Widget? AutoFightOn, AutoFightOff;

    /// <summary>The parent of the icons. It is scaled to 0 while no mode is active.</summary>
    public Sprite? AutoFightSprite;
    public SceneObject? AutoFight, AutoSearch, AutoMini, AutoFollow, EffectAutoFight;
    public SceneObject? m_Buttons;
    /// <summary>
    /// The flags as last drawn, not commands: setting one of them does not start a mode.
    /// </summary>
    public bool isAutoFighting, isAutoMining, isAutoSearching, isAutoFollowing;
    ClientCha? playerCha;

    /// <summary>
    /// The character is kept after the first lookup and looked up again only once it compares equal
    /// to null.
    /// </summary>
    public ClientCha? PlayerCha => playerCha != null ? playerCha : playerCha = ObjManager.Instance.PlayerCha;

    public void BeginAutoFight()
    {
        if (PlayerCha != null) ClientCI.GetClientCI()?.BeginAutoFight(null);
    }

    public void FinishAutoFight()
    {
        if (PlayerCha != null) ClientCI.GetClientCI()?.StopAutoFight();
    }

    public void Hide() => HudSlide.Hide(m_Buttons);
    public void Show() => HudSlide.Show(m_Buttons);

    void ShowModes()
    {
        // There is no auto-combat in the tutorial.
        var isByHand = GameManager.gameManager.RunningScene == (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE;
        // Equal values mean the wrong state: outside the tutorial isByHand is false, so inactive
        // buttons are switched on.
        if (m_Buttons != null && m_Buttons.Active == isByHand) m_Buttons.Active = !isByHand;
        if (isByHand || PlayerCha == null || ClientCI.GetClientCI() is not { } record) return;
        var now = (record.isAutoFighting, record.isAutoMining, record.isAutoSearching, record.isAutoFollowing);
        if (now == (isAutoFighting, isAutoMining, isAutoSearching, isAutoFollowing)) return;
        (isAutoFighting, isAutoMining, isAutoSearching, isAutoFollowing) = now;

        AutoLabel.Transform.LocalScale = Vector3.Zero;
        var isAnyOn = isAutoFighting || isAutoMining || isAutoSearching || isAutoFollowing;
        // With no mode active, no ShowSign call follows. The scale of 0 alone hides the icon that
        // was shown last.
        if (AutoFightSprite != null) AutoFightSprite.Transform.LocalScale = isAnyOn ? Vector3.One : Vector3.Zero;
        // If several modes are active, only the last of these is shown.
        if (isAutoSearching) ShowSign(AutoSearch, SearchPicture);
        if (isAutoMining) ShowSign(AutoMini, FightPicture);
        if (isAutoFighting) ShowSign(AutoFight, FightPicture);
        if (isAutoFollowing) ShowSign(AutoFollow, FightPicture);
        AutoFightOn.SetShown(!isAutoFighting);
        AutoFightOff.SetShown(isAutoFighting);
        if (isAutoFighting && EffectAutoFight != null)
            EffectAutoFight.Active = EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.SceneSmallObjDisable) > 1;
    }

    void ShowSign(SceneObject? shown, string picture)
    {
        if (AutoFightSprite != null) AutoFightSprite.SpriteName = picture;
        // Each call also switches off the other icons, so a later call replaces an earlier one:
        // searching and mining together end with AutoMini.
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[AutoSearch, AutoMini, AutoFight, AutoFollow])
            sign.SetShown(sign == shown);
    }

    public void RefreshEffectQuanlity(bool isClose)
    {
        // Outside auto-combat nothing needs changing, because ShowModes reads the quality setting
        // when combat starts.
        if (isAutoFighting && EffectAutoFight != null) EffectAutoFight.Active = !isClose;
    }
}
