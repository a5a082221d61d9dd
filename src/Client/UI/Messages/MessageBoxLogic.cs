using Engine;
using WidgetKit;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>The message box, which informs the player or asks a question. There is only one, so further messages wait until it is answered.</summary>
public partial class MessageBoxLogic : UIControllerBase<MessageBoxLogic>
{
    /// <summary>The origin of a box. Boxes from the server stay open when the message layer is cleared.</summary>
    public enum PASSWORD { INVALID = -1, SERVER = 0 }

    public Label? labelTitle, labelText;
    public SceneObject? m_MessageBoxOKButton, m_MessageBoxCancelButton, detailBandRoot, m_MessageInfo;
    public Sprite? sprBackGround;
    public KitFont? m_Font;
    public Vector3 btnLelfPos, btnCenterPos, btnRightPos;

    /// <summary>The position of the text with and without a title.</summary>
    public Vector3 textPos, textUntitledPos;

    static readonly Colour transColor = new(1f, 1f, 1f, 0f);

    /// <summary>The time in seconds during which an unexpected box ignores input, because the player may have been about to press something else.</summary>
    const float ReactionTime = 0.5f;

    readonly List<MsgBoxInfo> msgQueue = [];
    Action? deleOK, deleCancel, deleTimeOut, delWaitTimeOut;
    float m_waitTimer, m_delayTimer, m_fCountDown = -1f;
    PASSWORD m_ePassword = PASSWORD.INVALID;

    /// <summary>The frame in which the box was shown. Keys pressed in that frame were meant for the previous box.</summary>
    int shownIn;

    /// <summary>Whether the box opened without a request from the player.</summary>
    bool isUnrequested;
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
        // A box that is hidden by a cutscene has not been seen yet, so restart the time during which it ignores input.
        if (!HasKeys) seenAt = Clock.UnscaledNow;
        ReadKeys();
    }

    /// <summary>Whether the player can see and answer the box, so it receives keyboard input.</summary>
    internal static bool HasKeys => Instance().Lives(out var box) && box.m_MessageBoxOKButton.Lives(out var ok) && KitCamera.Shows(ok);

    void ReadKeys()
    {
        if (!UIManager.KeysAnswerBox || shownIn == Clock.Frame || IsMeantElsewhere(Clock.UnscaledNow) || isUnrequested && UIManager.WasJustTyping) return;
        if (InputState.KeyPressed(Keys.Escape) && m_MessageBoxCancelButton is { ActiveInTree: true }) MessageBoxCancel();
        else if (InputState.KeyPressed(Keys.Enter) || InputState.KeyPressed(Keys.Escape)) MessageBoxOK();
    }

    static bool RunsOut(ref float timer) => timer > 0f && (timer -= Clock.Delta) <= 0f;

    public void MessageBoxOK() => Press(deleOK);
    public void MessageBoxCancel() => Press(deleCancel);

    /// <summary>Answers the box, unless the press began before the player could react to the box.</summary>
    void Press(Action? callback)
    {
        if (KitCamera.Current is not { } touch || !IsMeantElsewhere(touch.PressTime)) Answer(callback);
    }

    bool IsMeantElsewhere(float pressedAt) => isUnrequested && pressedAt < seenAt + ReactionTime;

    /// <summary>Calls the callback and shows the next box. An error in the callback must not leave the box open.</summary>
    void Answer(Action? callback)
    {
        try { callback?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
        // The callback may have closed this window and opened a new one, which must stay open.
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

    /// <summary>Skips boxes until one from the server is open. Returns false if there is none.</summary>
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

    /// <summary>Hides the box, but keeps blocking touches.</summary>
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
