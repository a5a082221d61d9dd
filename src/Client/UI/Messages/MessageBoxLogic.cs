using Engine;
using WidgetKit;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>The one box that asks or tells the player; further boxes wait until it is answered.</summary>
public partial class MessageBoxLogic : UIControllerBase<MessageBoxLogic>
{
    /// <summary>Who a box comes from. Boxes of the server stay when the message layer is cleared.</summary>
    public enum PASSWORD { INVALID = -1, SERVER = 0 }

    public Label? labelTitle, labelText;
    public SceneObject? m_MessageBoxOKButton, m_MessageBoxCancelButton, detailBandRoot, m_MessageInfo;
    public Sprite? sprBackGround;
    public KitFont? m_Font;
    public Vector3 btnLelfPos, btnCenterPos, btnRightPos;

    /// <summary>Without a title the text has its room too.</summary>
    public Vector3 textPos, textUntitledPos;

    static readonly Colour transColor = new(1f, 1f, 1f, 0f);

    /// <summary>Seconds. Whoever is about to press something has only then seen that a question lies over it.</summary>
    const float Surprise = 0.5f;

    readonly List<MsgBoxInfo> msgQueue = [];
    Action? deleOK, deleCancel, deleTimeOut, delWaitTimeOut;
    float m_waitTimer, m_delayTimer, m_fCountDown = -1f;
    PASSWORD m_ePassword = PASSWORD.INVALID;

    /// <summary>A key that was meant for the box before is not an answer.</summary>
    int shownIn;

    /// <summary>The player hasn't asked for the box himself.</summary>
    bool isUnasked;
    float seenAt;

    public PASSWORD EPassword { get => m_ePassword; set => m_ePassword = value; }

    public override void OnWake() => SetInstance(this);

    public override void OnFrame()
    {
        if (m_delayTimer > 0f)
        {
            if ((m_delayTimer -= Clock.Delta) <= 0f) ShowBox();
            return;
        }
        if (RunsOut(ref m_waitTimer)) Answer(delWaitTimeOut);
        if (RunsOut(ref m_fCountDown)) Answer(deleTimeOut);
        // A cutscene hides it.
        if (!HasKeys) seenAt = Clock.UnscaledNow;
        ReadKeys();
    }

    /// <summary>The player sees the box and can answer it, so the keys are for it.</summary>
    internal static bool HasKeys => Instance().Lives(out var box) && box.m_MessageBoxOKButton.Lives(out var ok) && KitCamera.Shows(ok);

    void ReadKeys()
    {
        if (!UIManager.IsAsked || shownIn == Clock.Frame || IsMeantElsewhere(Clock.UnscaledNow) || isUnasked && UIManager.HasJustWritten) return;
        if (InputState.KeyPressed(Keys.Escape) && m_MessageBoxCancelButton is { ActiveInTree: true }) MessageBoxCancel();
        else if (InputState.KeyPressed(Keys.Enter) || InputState.KeyPressed(Keys.Escape)) MessageBoxOK();
    }

    static bool RunsOut(ref float timer) => timer > 0f && (timer -= Clock.Delta) <= 0f;

    public void MessageBoxOK() => Press(deleOK);
    public void MessageBoxCancel() => Press(deleCancel);

    /// <summary>Counted from the moment when the finger came down.</summary>
    void Press(Action? callback)
    {
        if (KitCamera.Current is not { } touch || !IsMeantElsewhere(touch.PressTime)) Answer(callback);
    }

    bool IsMeantElsewhere(float pressedAt) => isUnasked && pressedAt < seenAt + Surprise;

    /// <summary>Tells whoever asked, then shows the next box; an error there must not leave the box standing.</summary>
    void Answer(Action? callback)
    {
        try { callback?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
        // The callback may have closed this window and opened a new box, which is not ours to close.
        if (!IsDoomed) RemoveOneBox();
    }

    public void RemoveOneBox()
    {
        if (msgQueue.Count == 0)
        {
            UIManager.CloseUI(UIInfo.MessageBox);
            return;
        }
        var next = msgQueue[0];
        msgQueue.RemoveAt(0);
        next.onOpenFunc(true, next.info);
    }

    /// <summary>Goes on to the next box that comes from the server; false when there is none.</summary>
    internal bool SkipToServer()
    {
        while (m_ePassword != PASSWORD.SERVER && msgQueue.Count > 0) RemoveOneBox();
        return m_ePassword == PASSWORD.SERVER;
    }

    public void CleanData()
    {
        deleOK = deleCancel = deleTimeOut = delWaitTimeOut = null;
        m_waitTimer = m_delayTimer = 0f;
        m_fCountDown = -1f;
        m_ePassword = PASSWORD.INVALID;
        ShowBox();
    }

    public void ShowBox() => SetBody(Colour.White, true);

    /// <summary>The box goes on blocking touches but shows nothing.</summary>
    public void HideBox() => SetBody(transColor, false);

    void SetBody(Colour colour, bool shown)
    {
        if (sprBackGround != null) sprBackGround.Colour = colour;
        detailBandRoot.SetShown(shown);
    }

    public void ShowMessageBox(string? title, string? text, MESSAGEBOX_TYPE type)
    {
        if (labelTitle != null)
        {
            labelTitle.Text = title ?? "";
            labelTitle.Object.Active = labelTitle.Text.Length > 0;
        }
        if (labelText != null) labelText.Transform.LocalPosition = string.IsNullOrEmpty(title) && type != MESSAGEBOX_TYPE.TYPE_WAIT ? textUntitledPos : textPos;
        SetTextAnalyseSymbol(text);
        switch (type)
        {
            case MESSAGEBOX_TYPE.TYPE_WAIT:
                Place(m_MessageBoxOKButton, null);
                Place(m_MessageBoxCancelButton, null);
                break;
            case MESSAGEBOX_TYPE.TYPE_OKCANCEL:
                Place(m_MessageBoxOKButton, btnRightPos);
                Place(m_MessageBoxCancelButton, btnLelfPos);
                m_waitTimer = 0f;
                break;
            case MESSAGEBOX_TYPE.TYPE_OK:
                Place(m_MessageBoxOKButton, btnCenterPos);
                Place(m_MessageBoxCancelButton, null);
                m_waitTimer = 0f;
                break;
        }
        shownIn = Clock.Frame;
        seenAt = Clock.UnscaledNow;
        Object.Active = true;
    }

    static void Place(SceneObject? button, Vector3? position)
    {
        if (button == null) return;
        button.Active = position is not null;
        if (position is { } p) button.Transform.LocalPosition = p;
    }
}
