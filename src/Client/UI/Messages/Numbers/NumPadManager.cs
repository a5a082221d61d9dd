/*
 * Lets the player edit a label's number with on-screen keys or the keyboard. ShowNumPad packs its
 * arguments into a ShowUIParam, and OnOpen unpacks them when the window opens, connecting the
 * label before placing the pad beside it. Clicked and typed digits both pass through Add, which
 * enforces the length, and then Type, which keeps m_value and the label equal. OK leaves the value
 * in the label and notifies the caller, while cancel restores originValue.
 */
using Engine;
using WidgetKit;

/// <summary>A number pad that opens beside a label and enters digits into it.</summary>
public class NumPadManager : Component
{
    public delegate void OnInputFinish();

    public class ShowUIParam
    {
        public Label? lbNum;
        public OnInputFinish? NumPadFinishHandler;
        public int maxLength, interval;

        /// <summary>The size of the label in UI units.</summary>
        public Vector2 centerSize;
    }

    const int TooLong = 9588;

    public Label? DestUILabel;
    public Widget? BackGround;
    public string originValue = "", m_value = "";
    public int maxLength;
    public OnInputFinish? onInputFinishDel;

    public override void OnFrame()
    {
        if (!UIManager.IsAskedForNumber(UIInfo.NumPad)) return;
        for (var digit = '0'; digit <= '9'; digit++)
            if (InputState.KeyPressed(digit)) Add(digit.ToString());
        if (InputState.KeyPressed(Keys.Backspace)) OnBackspaceBtnClick();
        if (InputState.KeyPressed(Keys.Enter)) OnOkBtnClick();
    }

    public static void ShowNumPad(Label label, OnInputFinish? finish, int maxLength, Vector2 labelSize, int interval) => UIManager.ShowUI(UIInfo.NumPad, OnOpen,
        new ShowUIParam { lbNum = label, NumPadFinishHandler = finish, maxLength = maxLength, centerSize = labelSize, interval = interval });

    static void OnOpen(bool success, object? param)
    {
        // The label or the pad may be gone when the window opens, so nothing is set up unless both
        // still exist.
        if (!success || param is not ShowUIParam wanted || wanted.lbNum == null || !UIManager.Instance.Lives(out var windows)
            || !windows.GetUILogic<NumPadManager>(UIInfo.NumPad).Lives(out var pad)) return;
        pad.SetNumPadParam(wanted.lbNum, wanted.NumPadFinishHandler, wanted.maxLength);
        pad.PutNumPadInRightPlace(wanted.lbNum.Transform.Position, wanted.centerSize, wanted.interval);
    }

    public void SetNumPadParam(Label label, OnInputFinish? finish, int length)
    {
        (DestUILabel, onInputFinishDel, maxLength, originValue) = (label, finish, length, label.Text);
        // The old text must already be in originValue here, because this overwrites it and cancel
        // needs it.
        label.Text = m_value;
    }

    /// <summary>Returns the size in pixels.</summary>
    public Vector2 GetNumPadSize() => BackGround != null ? new Vector2(BackGround.Width, BackGround.Height) / UnitsPerPixel : Vector2.Zero;

    /// <summary>
    /// Dividing UI units by this gives pixels. Without a root the two count as equal.
    /// </summary>
    float UnitsPerPixel => KitRoot.Above(Object).Lives(out var root) ? root.UnitsPerPixel : 1f;

    /// <summary>
    /// Places the pad to the left of the label, or to the right if there is not enough space. If neither side has enough, the pad does not move.
    /// </summary>
    public void PutNumPadInRightPlace(Vector3 labelPosition, Vector2 labelSize, int interval)
    {
        if (!UIManager.Instance.Lives(out var windows) || !windows.UICamera.Lives(out var kit)) return;
        Vector3 label = kit.Camera.WorldToScreen(labelPosition), here = kit.Camera.WorldToScreen(Transform.Position);
        var half = labelSize.x / UnitsPerPixel / 2f;
        var pad = GetNumPadSize();
        if (PlaceBeside(label.x, half, pad.x, GameWindow.Width, interval) is not { } x) return;
        // The position is that of the pad's upper edge. All keys must be on the screen.
        var y = MathF.Max(pad.y, MathF.Min(GameWindow.Height, label.y + pad.y / 2f + half));
        // The pad keeps its own screen depth, so only x and y change.
        Transform.Position = kit.Camera.ScreenToWorld(new Vector3(x, y, here.z));
    }

    /// <summary>
    /// Returns the x of the pad's centre, or null if neither side has room. The gap is the
    /// interval, cut down to the space that is left. With label 500, half 50, pad 200, screen 1000
    /// and interval 20, the left side has 250 to spare, so x is 500 - 50 - 100 - 20 = 330. With
    /// label 100 the left side lacks 150, so x is 100 + 50 + 100 + 20 = 270.
    /// </summary>
    internal static float? PlaceBeside(float label, float half, float pad, float screen, float interval) =>
        label - half - pad >= 0f ? label - half - pad / 2f - MathF.Min(label - half - pad, interval)
        : label + half + pad <= screen ? label + half + pad / 2f + MathF.Min(screen - label - half - pad, interval) : null;

    /// <summary>Enters the text on the key.</summary>
    public void OnNumBtnClick(SceneObject button)
    {
        if (button.GetInTree<Label>().Lives(out var key)) Add(key.Text);
    }

    void Add(string digit)
    {
        if (m_value.Length >= maxLength)
        {
            CentreNoticeLogic.AddNotice(TooLong);
            return;
        }
        // A lone 0 is replaced, so 0 followed by 5 gives 5 and not 05.
        Type(m_value == "0" ? digit : m_value + digit);
    }

    public void OnBackspaceBtnClick()
    {
        if (m_value.Length > 0) Type(m_value[..^1]);
    }

    void Type(string value)
    {
        m_value = value;
        Show(value);
    }

    void Show(string text)
    {
        DestUILabel.SetText(text);
    }

    public void OnOkBtnClick()
    {
        Show(m_value);
        UIManager.CloseUI(UIInfo.NumPad);
        // The callback gets no argument, so the label must hold the final value before it is
        // called.
        onInputFinishDel?.Invoke();
    }

    public void OnCancelBtnClick()
    {
        Show(originValue);
        UIManager.CloseUI(UIInfo.NumPad);
    }
}
