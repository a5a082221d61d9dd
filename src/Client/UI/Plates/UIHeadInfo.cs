/*
 * Holds the widgets of one plate and turns data about its owner into texts, pictures, colours and
 * visibility. OnWake collects the widgets once, InitState clears the plate for each owner, and the
 * Refresh methods then fill in single parts. Showing or resizing a part can move the others, so
 * these methods end in UpdateLayout where needed; bRefreshLayout lets a caller change several
 * parts and lay them out once. Scales come from the static values of HeadInfoManager, and Resize
 * applies them again to active plates when they change.
 */
using Engine;
using LuaFramework;
using Scripting;
using WidgetKit;

/// <summary>
/// A name plate. Health, name, guild, title, a mark and a speech bubble are stacked, with small icons beside them. The manager creates and positions
/// plates, and holders set their contents.
/// </summary>
public partial class UIHeadInfo : Component
{
    const string FriendlyBlood = "headbloodHP", EnemyBlood = "headbloodFG";

    /// <summary>
    /// Hides the inherited member of the same name, so code that holds a UIHeadInfo gets the label
    /// here.
    /// </summary>
    public new Label Name = null!;
    public Label Title = null!, TongAndPost = null!;
    public Sprite Vip = null!, Capation = null!, OverHeadMarkSprite = null!, EscortIcon = null!;
    public UITongFlagEditorPreviewLogic? TongFlagPreview;
    public Button? OverHeadMarkButton;

    /// <summary>Created when it is first needed.</summary>
    public SceneObject? EscortSafe;
    public EngineObject? EscortSafePerfeb;
    public SceneObject SpeechBubbleRoot = null!;
    public Label SpeechBubbleLabel = null!;
    public Sprite? SpeechBubbleSprite;

    /// <summary>The opacity of the speech bubble's background.</summary>
    internal float BubbleAlpha { get; private set; } = 1f;

    /// <summary>Name, title and guild.</summary>
    internal Label[] Lines { get; private set; } = [];

    /// <summary>The icons beside the lines, each with all its widgets.</summary>
    internal Widget[][] Signs { get; private set; } = [];

    /// <summary>The mark and the health bar, each with all its widgets.</summary>
    internal Widget[][] Marks { get; private set; } = [];

    /// <summary>Used by the scripts that fill the speech bubble.</summary>
    public SceneObject? EmotionRoot, LinkRoot, LinkItem;

    public Sprite bloodBarForground = null!;
    public SceneObject NameInfoRoot = null!, BloodRoot = null!;
    public UILogicModule? uiLogicModule;

    /// <summary>The height above the target in metres.</summary>
    public float deltHeight;
    /// <summary>
    /// While this is missing or destroyed, the manager skips the plate in its frame update, and the
    /// plate stays where it was.
    /// </summary>
    public Transform? _target;

    /// <summary>
    /// Set in OnWake. The manager moves the plate through it, and gains are attached to it.
    /// </summary>
    public Transform CachedTranform { get; private set; } = null!;

    /// <summary>
    /// What NameSize needs to work out the size of the name again after a resize. A nameStyle of 0
    /// means that nameSize, an unscaled size, is used instead of a style from the table.
    /// </summary>
    int nameStyle, nameSize;

    static Vector3 PartScale => new(HeadInfoManager.ScaleVector.x, HeadInfoManager.ScaleVector.y, 0f);
    static Vector3 BloodScale => new(HeadInfoManager.ScaleVector.x, HeadInfoManager.ScaleVector.y, 1f);

    public override void OnWake()
    {
        CachedTranform = Transform;
        EscortSafe = null;
        if (SpeechBubbleSprite != null) BubbleAlpha = SpeechBubbleSprite.Alpha;
        Lines = [Name, Title, TongAndPost];
        // OfType drops a missing flag preview, so Signs has three or four entries and its indexes
        // are not tied to fixed icons beyond the first three.
        Signs = [.. new Component?[] { Vip, Capation, EscortIcon, TongFlagPreview }.OfType<Component>().Select(static sign => sign.Object.GetAllInTree<Widget>(true))];
        Marks = [OverHeadMarkSprite.Object.GetAllInTree<Widget>(true), BloodRoot.GetAllInTree<Widget>(true)];
    }

    /// <summary>Resets the plate for its next owner.</summary>
    public void InitState()
    {
        // CreateOneHeadInfo calls this for new and reused plates after it has set _target, so the
        // target must not be cleared here.
        foreach (var part in (Component?[])[Name, Title, TongAndPost, Capation, TongFlagPreview, Vip, OverHeadMarkSprite, EscortIcon])
            part.SetShown(false);
        SpeechBubbleRoot.Active = false;
        EscortSafe.SetShown(false);
        bloodBarForground.SpriteName = EnemyBlood;
        SetNameBoardAndBloodState(true, false);
        // The plate is activated before InitState runs, so OnEnabled may have restarted the gains
        // for the last owner. This stops them.
        SetNeedRunMoveUpLogic(false);
        deltHeight = 0f;
    }

    public void SetDeltHeight(float height) => deltHeight = height;
    public void SetHeadAttachTarget(Transform target) => _target = target;

    /// <summary>
    /// Does not move the lines to make room for the bar. That happens at the next layout, which
    /// InitBlood runs.
    /// </summary>
    public void SetNameBoardAndBloodState(bool bShowNameBoard, bool bShowBlood)
    {
        NameInfoRoot.Active = bShowNameBoard;
        if (BloodRoot.Active == bShowBlood) return;
        BloodRoot.Active = bShowBlood;
        // Resize only reaches active plates, so one that was in the pool when the window changed
        // gets the current scale here.
        if (bShowBlood) BloodRoot.Transform.LocalScale = BloodScale;
    }

    public void InitBlood(float percent)
    {
        RefreshBlood(percent);
        UpdateLayout();
    }

    /// <summary>
    /// The layout reads the height of the bar but not its fill, so a change in health needs no new
    /// layout.
    /// </summary>
    public void RefreshBlood(float percent) => bloodBarForground.FillAmount = percent;
    public void ChangeBloodToEnemy() => bloodBarForground.SpriteName = EnemyBlood;
    public void ChangeBloodToFriendly() => bloodBarForground.SpriteName = FriendlyBlood;

    public void RefreshName(string name, bool bRefreshLayout, int FontStyle, int depth, Colour targetColor)
    {
        var appeared = Appear(Name);
        Name.Text = name;
        Name.Depth = depth;
        RefreshFontStyle(Name, nameStyle = FontStyle);
        // Has to follow RefreshFontStyle, which sets the label to white. White as an argument
        // therefore means that the style's own colours are kept.
        if (targetColor != Colour.White) Name.Colour = targetColor;
        // A new text on a name that was already visible does not cause a layout.
        if (appeared && bRefreshLayout) UpdateLayout();
    }

    public void ChangeNameColorAndStyle(Colour targetColor, int FontStyle)
    {
        // Comes first because it resets the colour to white, which would undo the next line.
        RefreshFontStyle(Name, FontStyle);
        Name.Colour = targetColor;
    }

    public void SetNameAndNameColorSize(string name, Colour nameColor, int nameFontSize)
    {
        Appear(Name);
        Name.Text = name;
        // Removes the gradient and outline of an earlier style, which would otherwise mix with the
        // plain colour set below.
        ClearFontStyle(Name);
        (nameStyle, nameSize) = (0, nameFontSize);
        Name.Colour = nameColor;
        // NameSize reads the two fields set above, so they must be stored first. At a scale of
        // 1.5, a size of 20 becomes 30, and 30 would become 45 but is limited to 40.
        Name.FontSize = NameSize;
    }

    public void RefreshTitle(string? title, bool bRefreshLayout, int FontStyle, int depth)
    {
        if (!string.IsNullOrEmpty(title))
        {
            Title.Text = title;
            RefreshFontStyle(Title, FontStyle);
            Title.Depth = depth;
        }
        // An empty title closes its gap in the stack, so the layout is updated for hiding as well
        // as showing.
        Title.Object.Active = !string.IsNullOrEmpty(title);
        if (bRefreshLayout) UpdateLayout();
    }

    public void RefreshTongAndPost(ClientChaTongInfo? tongInfo, bool bRefreshLayout, int fongStyle, int depth)
    {
        // No guild data, or an id of 0 or less, means that the character has no guild.
        if (tongInfo is not { tongId: > 0 })
        {
            TongAndPost.Object.Active = false;
            return;
        }
        TongAndPost.Object.Active = true;
        if (tongInfo.officerLevel >= 0) TongAndPost.Text = GuildAndPost(tongInfo);
        RefreshFontStyle(TongAndPost, fongStyle);
        TongAndPost.Depth = depth;
        if (bRefreshLayout) UpdateLayout();
    }

    static string GuildAndPost(ClientChaTongInfo guild)
    {
        const int lowestPost = 11, stewardText = 4730, leaderText = 5925;
        // The caller only passes levels from 0 up. Level 0 gets the leader text, 1 to 10 the
        // office name, and 12 or more the guild name alone. Level 11 gets the steward text if
        // isDeno is above 0, and otherwise falls through to the office name.
        return guild.officerLevel switch
        {
            > lowestPost => guild.tongName,
            lowestPost when guild.isDeno > 0 => $"{guild.tongName} {GCGame.Utils.GetDicByID(stewardText)}",
            0 => $"{guild.tongName} {GCGame.Utils.GetDicByID(leaderText)}",
            _ => $"{guild.tongName} {guild.officeName}",
        };
    }

    public void RefreshTongFlagPreview(ClientChaTongInfo? tongInfo, bool bRefreshLayout)
    {
        if (TongFlagPreview == null) return;
        if (tongInfo is not { tongId: > 0 })
        {
            // A flag that is already hidden takes no space, so the layout is still right.
            if (!TongFlagPreview.Object.Active) return;
            TongFlagPreview.Object.Active = false;
            if (bRefreshLayout) UpdateLayout();
            return;
        }
        Object.Active = true;
        var appeared = Appear(TongFlagPreview);
        TongFlagPreview.Transform.LocalScale = PartScale;
        TongFlagPreview.InitPreview(tongInfo.tongId, tongInfo.tongIcon, tongInfo.tongIconText);
        if (appeared && bRefreshLayout) UpdateLayout();
    }

    /// <summary>
    /// Level 3 selects the picture "zuanshi-3". Neither this nor ShowSign hides the icon.
    /// </summary>
    public void RefreshVIP(int vipLevel, bool bRefreshLayout) => ShowSign(Vip, "zuanshi-" + vipLevel, bRefreshLayout);

    public void RefreshEscortIcon(int EscortStatus, bool bIsSafe, bool bRefreshLayout)
    {
        ShowSign(EscortIcon, "biaoche_0" + EscortStatus, bRefreshLayout);
        if (EscortSafe != null)
        {
            EscortSafe.Active = bIsSafe;
        }
        else if (bIsSafe)
        {
            // Made once as a child of the escort icon, so it moves and scales with it. Later calls
            // only switch it on or off, and InitState keeps it for the next owner. If the copy
            // fails, the next safe escort tries again.
            EscortSafe = SceneObject.Copy(EscortSafePerfeb, EscortIcon.Transform);
            if (EscortSafe != null) EscortSafe.Transform.LocalPosition = new Vector3(0f, 26f, 0f);
        }
    }

    void ShowSign(Sprite sign, string picture, bool refreshLayout)
    {
        var appeared = Appear(sign);
        // A hidden icon may have missed a resize while its plate was in the pool.
        if (appeared) sign.Transform.LocalScale = PartScale;
        sign.SpriteName = picture;
        if (appeared && refreshLayout) UpdateLayout();
    }

    public void RefreshCaption(bool bShow, bool bRefreshLayout)
    {
        if (Capation.Object.Active == bShow) return;
        Capation.Object.Active = bShow;
        Capation.Transform.LocalScale = PartScale;
        if (bRefreshLayout) UpdateLayout();
    }

    public void RefreshNPCOverHeadMask(bool bShow, string spriteName, bool bRefreshLayout)
    {
        if (!bShow)
        {
            // The mark is the top of the stack and nothing is placed relative to it, so hiding it
            // needs no layout.
            OverHeadMarkSprite.Object.Active = false;
            return;
        }
        var appeared = Appear(OverHeadMarkSprite);
        OverHeadMarkSprite.SpriteName = spriteName;
        // Follows the change of picture, whose size it uses, and precedes the layout, which reads
        // the sprite's height.
        OverHeadMarkSprite.MakePixelPerfect();
        OverHeadMarkSprite.Transform.LocalScale = PartScale;
        if (appeared && bRefreshLayout) UpdateLayout();
    }

    public void RefreshNPCOverHeadButton(bool btnEnable, string spName)
    {
        if (OverHeadMarkButton == null) return;
        OverHeadMarkButton.Enabled = btnEnable;
        if (btnEnable) OverHeadMarkButton.normalSprite = spName;
    }

    /// <summary>
    /// Shows a speech bubble, or hides it if there is no text. Scripts format the text with its images and links. The caller has to hide the bubble
    /// again.
    /// </summary>
    public void RefreshSpeechBubble(string? speechText, ScriptTable? chatInfo)
    {
        RefreshFontStyle(SpeechBubbleLabel, SpeechStyle);
        // A table takes precedence over the text, so the bubble is only hidden if both are
        // missing.
        if (chatInfo is null && string.IsNullOrEmpty(speechText))
        {
            SpeechBubbleRoot.Active = false;
            return;
        }
        if (LuaManager.GetInstance().Lives(out var lua))
        {
            // Runs before the layout because the bubble's position depends on the height of the
            // filled label.
            lua.CallLuaFunctionScript("OnUIEvent", "GlobalFunction", null, chatInfo is null ? "SetChatTextByString" : "SetChatTextByTable",
                [chatInfo is null ? speechText : chatInfo, SpeechBubbleLabel, EmotionRoot, LinkRoot, LinkItem, SpeechWidth, SpeechBubbleRoot]);
        }
        // The layout skips an inactive bubble, so it has to be activated first.
        SpeechBubbleRoot.Active = true;
        UpdateLayout();
    }

    /// <returns>Whether the part was hidden before.</returns>
    static bool Appear(Component part)
    {
        // Callers use the result to update the layout only when a part starts to take up space,
        // not on each change of its content.
        if (part.Object.Active) return false;
        return part.Object.Active = true;
    }
}
